#include "Objects/source/ObjectTypes.h"

#include "Objects/source/AnimObject3D.h"
#include "Objects/source/Derevo.h"
#include "Objects/source/Glaza.h"
#include "Objects/source/LuchiPil.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/MaxAnim2.h"
#include "Objects/source/Meduza.h"
#include "Objects/source/Morfing.h"
#include "Objects/source/MoveMask.h"
#include "Objects/source/ROAnimModelLoop.h"
#include "Objects/source/ROModelAnimatoinList.h"
#include "Objects/source/ROMoveSpline.h"
#include "Objects/source/ROOtragenie.h"
#include "Objects/source/ROPlavaet.h"
#include "Objects/source/ROSimpleDerevo.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Particles/ParticleEffect.h"
#include "Tavo/Particles/ParticleSystem.h"
#include "Tavo/Video/VideoObject3D.h"

#include <algorithm>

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

// No class yet: scenes show the plain model in its place.
int32_t Missing(Factory&, const std::wstring&)
{
    return 0;
}

constexpr ObjectType Types[] = {
    {L"FIRE", Missing},
    {L"DEREVO", As<CDerevo>},
    {L"MOLNII_ELEKTR", Missing},
    {L"LUCHIPIL", As<CLuchiPil>},
    {L"PARTICLE", As<kvtgame::CParticleSystem>},
    {L"STRUYA", Missing},
    {L"OBLAKA", Missing},
    {L"ANIMATION3D", As<CAnimObject3D>},
    {L"ANIMTEXTURE3D", Missing},
    {L"LAMPA", Missing},
    {L"BLESK", Missing},
    {L"KACHANIE", As<CROSimpleDerevo>},
    {L"MOVE_SPLINE", As<CROMoveSpline>},
    {L"ANIM_TEXTURE_LOOP", Missing},
    {L"ROBLIKI", Missing},
    {L"MODEL_ANIMATOIN_LIST", As<CROModelAnimatoinList>},
    {L"LUCHI", Missing},
    {L"GLAZA", As<CGlaza>},
    {L"ANIM_MODEL_LOOP", As<CROAnimModelLoop>},
    {L"FRAME_ANIM", As<CSimpleFrameAnim>},
    {L"MOLNIA", Missing},
    {L"RAIN", Missing},
    {L"OTRAGENIE", As<CROOtragenie>},
    {L"FIRE_PART", Missing},
    {L"PLAVAET", As<CROPlavaet>},
    {L"LISTOPAD", Missing},
    {L"MAX_ANIM", As<CMaxAnim>},
    {L"MAX_ANIM2", As<CMaxAnim2>},
    {L"VIDEO_OBJ", As<kvtgame::CVideoObject3D>},
    {L"PARTICLE_EFFECT", As<ParticleEngine::CParticleEffect>},
    {L"MORFING", As<CMorfing>},
    {L"MEDUZA_ANIM", As<CMeduza>},
    {L"MOVE_TEXTURE", Missing},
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

bool IsObjectType(std::wstring_view word)
{
    return std::ranges::find(Types, word, &ObjectType::Word) != std::end(Types);
}
