#include "Objects/source/ObjectTypes.h"

#include "App/Source/BaseAppSettings.h"
#include "Objects/source/AnimObject3D.h"
#include "Objects/source/AnimTexture3D.h"
#include "Objects/source/Blesk.h"
#include "Objects/source/Derevo.h"
#include "Objects/source/Fire.h"
#include "Objects/source/FirePart.h"
#include "Objects/source/Glaza.h"
#include "Objects/source/Lampa.h"
#include "Objects/source/LuchiPil.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/MaxAnim2.h"
#include "Objects/source/Meduza.h"
#include "Objects/source/MolniiElektr.h"
#include "Objects/source/Morfing.h"
#include "Objects/source/MoveMask.h"
#include "Objects/source/Oblaka.h"
#include "Objects/source/ROAnimModelLoop.h"
#include "Objects/source/ROAnimTextureLoop.h"
#include "Objects/source/ROBliki.h"
#include "Objects/source/ROListopad.h"
#include "Objects/source/ROLuchi.h"
#include "Objects/source/ROModelAnimatoinList.h"
#include "Objects/source/ROMolnia.h"
#include "Objects/source/ROMoveSpline.h"
#include "Objects/source/ROMoveTexture.h"
#include "Objects/source/ROOtragenie.h"
#include "Objects/source/ROPlavaet.h"
#include "Objects/source/RORain.h"
#include "Objects/source/ROSimpleDerevo.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Objects/source/Struya.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Particles/ParticleEffect.h"
#include "Tavo/Particles/ParticleSystem.h"
#include "Tavo/Video/VideoObject3D.h"

namespace {

using Factory = kvtgame::CFabrikObject<kvtgame::CBaseObject>;

struct ObjectType
{
    const wchar_t* Word; // exactly as the data files write it
    int32_t (*Register)(Factory& factory, const std::wstring& word);
};

template <class X> int32_t As(Factory& factory, const std::wstring& word)
{
    return factory.RegisterType<X>(word);
}

constexpr ObjectType Types[] = {
    {L"FIRE", As<CFire>},
    {L"DEREVO", As<CDerevo>},
    {L"MOLNII_ELEKTR", As<CMolniiElektr>},
    {L"LUCHIPIL", As<CLuchiPil>},
    {L"PARTICLE", As<kvtgame::CParticleSystem>},
    {L"STRUYA", As<CStruya>},
    {L"OBLAKA", As<COblaka>},
    {L"ANIMATION3D", As<CAnimObject3D>},
    {L"ANIMTEXTURE3D", As<CAnimTexture3D>},
    {L"LAMPA", As<CLampa>},
    {L"BLESK", As<CBlesk>},
    {L"KACHANIE", As<CROSimpleDerevo>},
    {L"MOVE_SPLINE", As<CROMoveSpline>},
    {L"ANIM_TEXTURE_LOOP", As<CROAnimTextureLoop>},
    {L"ROBLIKI", As<CROBliki>},
    {L"MODEL_ANIMATOIN_LIST", As<CROModelAnimatoinList>},
    {L"LUCHI", As<CROLuchi>},
    {L"GLAZA", As<CGlaza>},
    {L"ANIM_MODEL_LOOP", As<CROAnimModelLoop>},
    {L"FRAME_ANIM", As<CSimpleFrameAnim>},
    {L"MOLNIA", As<CROMolnia>},
    {L"RAIN", As<CRORain>},
    {L"OTRAGENIE", As<CROOtragenie>},
    {L"FIRE_PART", As<CFirePart>},
    {L"PLAVAET", As<CROPlavaet>},
    {L"LISTOPAD", As<CROListopad>},
    {L"MAX_ANIM", As<CMaxAnim>},
    {L"MAX_ANIM2", As<CMaxAnim2>},
    {L"VIDEO_OBJ", As<kvtgame::CVideoObject3D>},
    {L"PARTICLE_EFFECT", As<ParticleEngine::CParticleEffect>},
    {L"MORFING", As<CMorfing>},
    {L"MEDUZA_ANIM", As<CMeduza>},
    {L"MOVE_TEXTURE", As<CROMoveTexture>},
    {L"MOVE_MASK", As<CMoveMask>},
};

}

void RegisterObjectTypes(Factory& factory)
{
    for (const ObjectType& type : Types)
    {
        type.Register(factory, type.Word);
    }
}

std::unique_ptr<kvtgame::CBaseGeometryObject> MakeObjectOfType(const std::wstring& type)
{
    if (!BaseAppSettings.ObjectFactory)
    {
        return nullptr;
    }
    std::unique_ptr<kvtgame::CBaseObject> made = BaseAppSettings.ObjectFactory->CreateObject(type);
    std::unique_ptr<kvtgame::CBaseGeometryObject> object(dynamic_cast<kvtgame::CBaseGeometryObject*>(made.get()));
    if (object)
    {
        made.release();
    }
    return object;
}

bool LoadProperties(kvtgame::CBaseGeometryObject& effect, const TiXmlElement* description,
                    const std::wstring& modelFile, unsigned flags)
{
    const TiXmlElement* properties = kvt::FirstChildElementUpper(description, "Properties");
    return properties && effect.Load(properties, modelFile, flags) >= 0;
}

std::unique_ptr<kvtgame::CBaseGeometryObject>
LoadObjectOfType(const std::wstring& type, const TiXmlElement* description, const std::wstring& modelFile)
{
    std::unique_ptr<kvtgame::CBaseGeometryObject> object = MakeObjectOfType(type);
    return object && LoadProperties(*object, description, modelFile) ? std::move(object) : nullptr;
}
