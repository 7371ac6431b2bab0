/*
 * Shows a figure that stands still for a while, plays an animation picked by chance, and stands
 * again. Loading fills Habits, from which Update picks, and Answer, which a click plays; both
 * point at parts that the base class holds. Begin sets Playing for either source, and Update
 * clears it when the animation ends. Drawing and hit tests go through GetShown, so what is seen is
 * also what can be hit.
 */
#include "Objects/source/ROModelAnimatoinList.h"

#include "Tavo/Animation/ModelAnimation3D.h"
#include "Tavo/Animation/ModelAnimationManager.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <tinyxml.h>

namespace {

constexpr int OnlyOnClick = 2; // value of Click
constexpr int Finished = 2;    // state of an animation

}

int32_t CROModelAnimatoinList::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    const TiXmlElement* still = kvt::FirstChildElementUpper(properties, "Model");
    AddModel(still, modelFile, flags);
    Waits.ReadAsGiven(still, "T1", "T2");
    LoadAnimations(properties, flags);
    PlaceFigure(properties, modelFile);
    SaveHome();
    return 0;
}

void CROModelAnimatoinList::LoadAnimations(const TiXmlElement* properties, unsigned flags)
{
    int count = 0, clickMode = 0;
    for (const TiXmlElement* element : kvt::ElementsUpper(properties, "Anim"))
    {
        // Null when the animation cannot be loaded; the element still counts, and may leave Answer
        // null.
        Animation* animation = AddAnimation(element, flags);
        const int click = kvt::IntValue(kvt::FindUpper(element, "Click"));
        // The first element answers a click until a later one has a Click other than 0; the last
        // such one wins.
        if (++count == 1 || click != 0)
        {
            Answer = animation;
            clickMode = click;
        }
        if (animation)
        {
            Habits.push_back(animation);
        }
    }
    // With two elements, the second with Click 2, Habits keeps just the first. A lone animation
    // stays in Habits even with Click 2, or the figure would never move by itself.
    if (clickMode == OnlyOnClick && count > 1)
    {
        std::erase(Habits, Answer);
    }
}

kvtgame::CModelAnimation3D* CROModelAnimatoinList::AddAnimation(const TiXmlElement* element, unsigned flags)
{
    std::wstring name, file;
    kvt::Read(element, "Name", name);
    kvtgame::CModelAnimationManager* manager = CGlobalModelAnimationManagerGetInstance();
    if (!manager || (kvt::Read(element, "File", file) && manager->Register(file) < 0))
    {
        return nullptr;
    }
    auto animation = std::make_unique<Animation>();
    return animation->LoadAnimation(name, flags | KVT_LM_TEXTURES) ? AddPart(std::move(animation)) : nullptr;
}

// Without Pos everything stands where it was drawn.
void CROModelAnimatoinList::PlaceFigure(const TiXmlElement* properties, const std::wstring& modelFile)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    std::wstring name;
    kvtmath::Mat4 placement;
    if (!render || !kvt::Read(kvt::FirstChildElementUpper(properties, "Pos"), "NameModel", name) ||
        render->LoadModelTransform(placement, modelFile, name) < 0)
    {
        return;
    }
    bool smooth = false;
    ReadSwitch(properties, "Smooth", smooth);
    SetModelsRender2D(!smooth);
    ForEachChild([&](CBaseGeometryObject& child) {
        // The origin sent through the matrix gives its shift, so position is all that is taken
        // from it.
        child.SetPosition3D(kvtmath::Transform({}, placement));
        child.SaveHome();
    });
}

int CROModelAnimatoinList::Load(unsigned flags)
{
    if (!GetModel()) // such figures only come by: not all of them at once when the scene opens
    {
        Playing = nullptr;
        Wait = Waits.Draw();
        Wait *= kvt::RandomUnit();
    }
    return CEffectObject::Load(flags);
}

void CROModelAnimatoinList::Release()
{
    Habits.clear();
    Answer = Playing = nullptr;
    Frozen = false;
    CEffectObject::Release();
}

void CROModelAnimatoinList::Begin(Animation* animation)
{
    // Drawn now but counted down only while nothing plays, so the pause follows the end of the
    // animation.
    Wait = Waits.Draw();
    Playing = animation;
    if (Playing)
    {
        Playing->Play();
    }
}

void CROModelAnimatoinList::Stop(int mode)
{
    // Once set, it stays set until Release; another mode cannot lift it.
    Frozen = Frozen || mode == 2;
}

int CROModelAnimatoinList::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    // Playing is left as it is, so a figure frozen in mid-animation goes on being drawn in that
    // pose.
    if (Frozen)
    {
        return 0;
    }
    if (Playing)
    {
        Playing->Update(dt, cursor);
        Playing = Playing->IsState() == Finished ? nullptr : Playing;
    }
    else if (Wait -= dt; Wait < 0 && !Habits.empty())
    {
        Begin(Habits[size_t(kvt::PickRandom(int(Habits.size())))]);
    }
    return 0;
}

kvtgame::CBaseGeometryObject* CROModelAnimatoinList::GetShown() const
{
    // Null between animations when there is no still model: nothing is drawn or hit then.
    return Playing ? static_cast<CBaseGeometryObject*>(Playing) : GetModel();
}

int CROModelAnimatoinList::Render()
{
    return GetShown() ? GetShown()->Render() : 0;
}

bool CROModelAnimatoinList::InRect(const kvtgame::Rect2& rect) const
{
    return GetShown() && GetShown()->InRect(rect);
}
