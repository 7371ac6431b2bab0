#include "Objects/source/ObjectTypes.h"

#include "Objects/source/MaxAnim.h"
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
    {L"DEREVO", Missing},
    {L"MOLNII_ELEKTR", Missing},
    {L"LUCHIPIL", Missing},
    {L"PARTICLE", As<kvtgame::CParticleSystem>},
    {L"STRUYA", Missing},
    {L"OBLAKA", Missing},
    {L"ANIMATION3D", Missing},
    {L"ANIMTEXTURE3D", Missing},
    {L"LAMPA", Missing},
    {L"BLESK", Missing},
    {L"KACHANIE", Missing},
    {L"MOVE_SPLINE", Missing},
    {L"ANIM_TEXTURE_LOOP", Missing},
    {L"ROBLIKI", Missing},
    {L"MODEL_ANIMATOIN_LIST", Missing},
    {L"LUCHI", Missing},
    {L"GLAZA", Missing},
    {L"ANIM_MODEL_LOOP", Missing},
    {L"FRAME_ANIM", Missing},
    {L"MOLNIA", Missing},
    {L"RAIN", Missing},
    {L"OTRAGENIE", Missing},
    {L"FIRE_PART", Missing},
    {L"PLAVAET", Missing},
    {L"LISTOPAD", Missing},
    {L"MAX_ANIM", As<CMaxAnim>},
    {L"MAX_ANIM2", Missing},
    {L"VIDEO_OBJ", As<kvtgame::CVideoObject3D>},
    {L"PARTICLE_EFFECT", As<ParticleEngine::CParticleEffect>},
    {L"MORFING", Missing},
    {L"MEDUZA_ANIM", Missing},
    {L"MOVE_TEXTURE", Missing},
    {L"MOVE_MASK", Missing},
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
