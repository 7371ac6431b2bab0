/*
 * Turns one XML element into one thing of the scenery and decides at each frame whether it runs
 * and is drawn. The constructor cuts the chance prefix off the type first, because the bare type
 * picks the object to make. Update lets the timers of a chance entry start or stop it, then steps
 * the object itself. If no object could be made the entry remains with a null one, and Update and
 * Render pass it over.
 */
#include "Interface/Menus/MenuAnimObject.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Objects/source/KeyframePlayer.h"
#include "Players/Ending.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <tinyxml.h>

#include <utility>

using kvtgame::CStaticObject3D;

namespace {

constexpr std::wstring_view RandomPrefix = L"RANDOM_";
constexpr float FirstWait = 1.17f; // seconds before anything comes by chance
constexpr float SpinRate = 0.5f;   // radians a second
constexpr float FramesAhead = 15;  // an effect that comes by chance is already under way
constexpr int StopAtOnce = 1, StopBirths = 3;

// The modes are those of particles; keyframes go back to their first frame.
void StopObject(kvtgame::CBaseObject& object, int mode)
{
    object.Stop(dynamic_cast<CKeyframePlayer*>(&object) ? 0 : mode);
}

}

float CMenuAnimObject::SChance::Draw() const
{
    return Least + More * kvt::RandomUnit();
}

CMenuAnimObject::CMenuAnimObject(const TiXmlElement* element, unsigned flags)
{
    kvt::Read(element, "NameObj", Name);
    kvt::Read(element, "Type", Type);
    kvt::Read(element, "Delete", Delete);
    kvt::Read(element, "InterfacePart", InterfacePart);
    for (const auto& [name, wanted] : {std::pair{"StoryEnded", &StoryEnded}, std::pair{"BonusEnded", &BonusEnded}})
    {
        // The field is set only if the attribute was read; otherwise it stays empty, which
        // IsForPlayer takes as no condition.
        if (bool ended = false; kvt::Read(element, name, ended))
        {
            *wanted = ended;
        }
    }
    Random = Type.starts_with(RandomPrefix);
    Type.erase(0, Random ? RandomPrefix.size() : 0);

    if (const TiXmlElement* properties = kvt::FirstChildElementUpper(element, "Properties"))
    {
        LoadObject(properties, flags);
        LoadTimes(properties);
    }
    if (std::wstring spot; Random && kvt::Read(element, "NameTri", spot))
    {
        Spot = std::make_unique<kvtgame::CTriangleObject3D>();
        Spot->LoadModel(MainMenuMeshes, spot, flags);
    }
}

void CMenuAnimObject::LoadObject(const TiXmlElement* properties, unsigned flags)
{
    if (IsStatic())
    {
        Object = std::make_unique<CStaticObject3D>();
        // Overlay and RotateDir are read for pictures alone. Update and Render rely on this when
        // they cast the object without a check.
        kvt::Read(properties, "Overlay", Overlay);
        kvt::Read(properties, "RotateDir", RotateDir);
    }
    else if (BaseAppSettings.ObjectFactory)
    {
        Object = BaseAppSettings.ObjectFactory->CreateObject(Type);
    }
    if (Object && Object->Load(properties, MainMenuModels, flags) < 0)
    {
        Object.reset();
    }
}

void CMenuAnimObject::LoadTimes(const TiXmlElement* properties)
{
    if (!Random)
    {
        return;
    }
    kvt::Read(properties, "TimeRestart", TimeRestart.Least);
    kvt::Read(properties, "TimeRestart2", TimeRestart.More);
    kvt::Read(properties, "TimeStop", TimeStop.Least);
    kvt::Read(properties, "TimeStop2", TimeStop.More);
    // The first wait has its own least time but the same spread: with TimeRestart 20 and
    // TimeRestart2 5 it is 1.17 to 6.17 seconds, later ones 20 to 25.
    RestartTimer = SChance{FirstWait, TimeRestart.More}.Draw();
}

void CMenuAnimObject::Reset()
{
    if (!Random)
    {
        Start(true, 0);
    }
    else if (Object)
    {
        StopObject(*Object, StopAtOnce);
    }
}

// All other types run by themselves.
void CMenuAnimObject::Start(bool loop, float ahead)
{
    // Here loop matters to keyframes alone and ahead to particles alone. A null object gives null
    // from both casts, so Reset need not test for it before a start.
    auto* animation = dynamic_cast<CKeyframePlayer*>(Object.get());
    if (auto* effect = dynamic_cast<ParticleEngine::CParticleEffect*>(Object.get()))
    {
        effect->Start(true, ahead);
    }
    else if (animation)
    {
        animation->PlayMode(loop ? CKeyframePlayer::ModeLoop : CKeyframePlayer::ModePlay);
    }
}

void CMenuAnimObject::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (!Object || Disabled)
    {
        return;
    }
    if (Random)
    {
        // A zero timer makes the step below act in this same update.
        RestartTimer = IsSpotClicked(cursor) ? 0 : RestartTimer;
        IsStatic() ? StepRandomStatic(dt) : StepRandomAnim(dt);
    }
    if (RotateDir != 0)
    {
        static_cast<CStaticObject3D&>(*Object).RotateAxisY(float(RotateDir) * SpinRate * dt);
    }
    Object->Update(dt, cursor);
}

bool CMenuAnimObject::IsSpotClicked(const kvtgame::CMouseCursor* cursor) const
{
    return Spot && cursor && MousePressed() && Spot->PickOrthoPointY(cursor->GetPosition3D());
}

void CMenuAnimObject::StepRandomAnim(float dt)
{
    if (RestartTimer <= 0)
    {
        // Both times count from the start: with 8 and 3 seconds drawn, it stops after about 3 and
        // starts again after about 8.
        RestartTimer = TimeRestart.Draw();
        StopTimer = TimeStop.Draw();
        Running = true;
        Start(false, FramesAhead * dt);
        return;
    }
    RestartTimer -= dt;
    StopTimer -= dt;
    // Running lets the stop happen once, as StopTimer goes on falling below zero.
    if (Running && StopTimer <= 0)
    {
        Running = false;
        StopObject(*Object, StopBirths);
    }
}

void CMenuAnimObject::StepRandomStatic(float dt)
{
    if (RestartTimer > 0)
    {
        RestartTimer -= dt;
        return;
    }
    // One timer serves both ways, so shown and hidden spells are drawn from the same range and
    // TimeStop plays no part.
    Running = !Running;
    RestartTimer = TimeRestart.Draw();
}

bool CMenuAnimObject::IsForPlayer() const
{
    const auto fits = [](std::optional<bool> wanted, int ending) {
        // With "0" wanted and the story ended, false == true fails and the entry is not drawn.
        return !wanted || *wanted == (ending != Ending::NotReached);
    };
    return fits(StoryEnded, TempPlayer.MainStoryEnded) && fits(BonusEnded, TempPlayer.BonusChapterEnded);
}

void CMenuAnimObject::Render(bool withInterface)
{
    // Running hides pictures alone; other kinds are still drawn after their stop.
    const bool away = (Random && IsStatic() && !Running) || !IsForPlayer();
    if (!Object || Disabled || away || (InterfacePart && !withInterface))
    {
        return;
    }
    Object->Render();
    if (Overlay > 0)
    {
        static_cast<CStaticObject3D&>(*Object).RenderAsOverlay(Overlay);
    }
}
