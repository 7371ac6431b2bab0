#include "Regions/BaseRegion.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/EntryFades.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneHighlights.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Regions/RegionHints.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::QuarterTurn;

namespace {

constexpr float Speed = 3; // radians a second: it opens and closes in half a second
constexpr float End = QuarterTurn;
constexpr float OpensFromScale = 0.5f, ClosesToScale = 0.3f;

// 0 to 1, quick at first; 0 while the closing is still delayed.
float Ease(float angle)
{
    return angle >= End ? 1 : std::sin(std::max(0.f, angle));
}

}

CBaseRegion::CBaseRegion()
{
    Hints = std::make_unique<CRegionHints>(*this);
}

CBaseRegion::~CBaseRegion() = default;

int CBaseRegion::InitBack(CBaseEpisod* episode, CBaseBack* owner)
{
    ResetLook();
    if (!CBaseBack::InitBack(episode, owner))
    {
        return 0;
    }
    Form = g_pLogic ? g_pLogic->GetRegionForm(GetName()) : nullptr;
    if (!Form)
    {
        Form = owner ? g_pRegionForm.get() : g_pGlobalRegionForm.get();
    }
    CloseButton = Form ? Form->GetChild(L"B_Close") : nullptr;
    return Form != nullptr;
}

void CBaseRegion::ResetBack()
{
    CBaseBack::ResetBack();
    ResetLook();
}

void CBaseRegion::ResetLook()
{
    Form = nullptr;
    CloseButton = nullptr;
    ZoneName.clear();
    Closable = ShowFrame = true;
    RenderOwner = ClosePointSet = false;
}

void CBaseRegion::Release()
{
    Form = nullptr;
    CloseButton = nullptr;
    CBaseBack::Release();
}

void CBaseRegion::SetClosePoint(const std::optional<kvtmath::Vec3>& point)
{
    ClosePointSet = point.has_value();
    ClosePoint = point ? kvtmath::Vec3{point->x, 0, point->z} : kvtmath::Vec3{};
}

int CBaseRegion::GetOpenState() const
{
    switch (Life)
    {
    case ELife::Started:
        return Started;
    case ELife::Opening:
        return Opening;
    case ELife::Closing:
        return Closing;
    default:
        return Open;
    }
}

bool CBaseRegion::IsCursorOnCloseButton(Cursor cursor) const
{
    return CloseButton && IsClosable() && CloseButton->TestPickCursor(cursor);
}

std::optional<kvtmath::Vec3> CBaseRegion::GetCloseButtonPlace() const
{
    if (!CloseButton || !IsClosable())
    {
        return {};
    }
    const kvtmath::AABBox3 box = CloseButton->GetAABBox(kvtgame::ESpace::View);
    return kvtmath::Lerp(box.min, box.max, 0.5f);
}

// Close-ups over a scene stand a little higher, so that the panel does not cover them; more so in a low view.
float CBaseRegion::GetViewOffsetY() const
{
    constexpr float lift = 50, designHeight = 768, liftForEachUnitLess = 5.f / 128;
    return OwnerScene ? lift + std::max(0.f, designHeight - BaseAppSettings.ScreenHeight) * liftForEachUnitLess : 0;
}

bool CBaseRegion::CanInteract() const
{
    return GetOpenState() == Open && CBaseBack::CanInteract();
}

// ---- Opening

int CBaseRegion::StartBack(int flags)
{
    if (!(flags & StartFull))
    {
        return IsOpened() ? 1 : CBaseBack::StartBack(flags); // what close-ups share belongs to the open one
    }
    CloseRequest = false;
    Life = ClosePointSet ? ELife::Opening : ELife::Started;
    OpenAngle = 0;
    g_InfoRegionName = GetName();
    if (g_pGamePanel)
    {
        const bool global = IsGlobalRegion(); // it may lie over another one
        Sparkles->TakeSparkles(g_pGamePanel->GetRegionParticleSystemA(global),
                               g_pGamePanel->GetRegionParticleSystemB(global));
    }
    Queue->TakeHintBox(OwnerScene ? g_pHintMenu2 : g_pHintMenu3);

    const int result = CBaseBack::StartBack(flags);
    CloseResult = 0;
    if (Form)
    {
        Form->SetDecorPhase(ClosePointSet ? CBaseWindowAnimation::DecorOpened : CBaseWindowAnimation::DecorOpens);
    }
    if (CloseButton)
    {
        CloseButton->ClearState();
    }
    TakePose(0, OpensFromScale, ClosePointSet ? ClosePoint : kvtmath::Vec3{0, 0, GetViewOffsetY()});
    ClosePointSet = false;
    if (!OwnerScene)
    {
        Dimmer.Start(BackDimming);
    }
    return result;
}

bool CBaseRegion::IsCounterUsedUp() const
{
    const SLogicCounter* counter = FindCounter();
    return !counter || counter->Rest <= 0;
}

// The counter is the story's alone. Zones count by themselves, so a reward that still lies there needs no place in it.
bool CBaseRegion::HasNothingLeft()
{
    return IsCounterUsedUp() && Hints->CountTargets() == 0;
}

void CBaseRegion::UpdateOpening(float dt, Cursor cursor)
{
    if (Life == ELife::Started)
    {
        ClosePoint = cursor ? cursor->GetPosition3D() : kvtmath::Vec3{};
        ClosePoint.y = 0;
        Life = ELife::Opening;
        TakePose(0, OpensFromScale, ClosePoint);
        return;
    }
    OpenAngle = std::min(End, OpenAngle + Speed * dt);
    const float c = Ease(OpenAngle);
    if (OpenAngle >= End)
    {
        Life = ELife::Shown;
        if (Form)
        {
            Form->SetDecorPhase(CBaseWindowAnimation::DecorOpened);
        }
    }
    TakePose(c, std::lerp(OpensFromScale, 1.f, c), kvtmath::Lerp(ClosePoint, {0, 0, GetViewOffsetY()}, c));
    Fades->UpdateAlphaFades(0, c); // what a script lets appear later stays hidden
    UpdateEntryAnimations(dt);
    UpdateLogic(dt, nullptr);
    Sounds->UpdateSounds(dt);
    Dimmer.Update(dt);
}

// The scene, its frame and everything in it.
void CBaseRegion::TakePose(float alpha, float scale, const kvtmath::Vec3& place)
{
    OpenAlpha = alpha;
    Camera->Pose(scale, place);
    if (Form)
    {
        Form->SetAlphaWithDimmer(alpha, 0); // the opener dims what lies behind
        Form->SetWorldMatrix3D(Camera->GetMatrix());
    }
    SetAlphaAll(alpha);
    ApplyWorldMatrix();
    if (g_pGamePanel)
    {
        g_pGamePanel->SetFloatingTextHighlight(this, alpha);
    }
}

// ---- Closing

int CBaseRegion::StartClose(float delay)
{
    if (Life != ELife::Shown)
    {
        return 0;
    }
    OpenAngle = -Speed * delay;
    EndStory();
    if (!OwnerScene)
    {
        Dimmer.End(delay);
    }
    if (Form)
    {
        Form->SetDecorPhase(CBaseWindowAnimation::DecorCloses);
    }
    return 1;
}

float CBaseRegion::GetCloseDelay() const
{
    return std::max(0.f, -OpenAngle / Speed);
}

void CBaseRegion::CloseNow()
{
    if (Life != ELife::Closing)
    {
        EndStory();
    }
    CloseOverlays(); // no frame will come for what has been put off since
}

// Records that still wait may hold what the story needs.
void CBaseRegion::EndStory()
{
    Life = ELife::Closing;
    g_InfoRegionName.clear();
    CloseOverlays();
    ClearPlayersHand();
    if (!HasNothingLeft())
    {
        g_Challenge.TurnAway();
    }
    RunBackAction(L"close_region");
    Sounds->StopAmbientSounds(0);
    Sounds->StopMusic(0);
}

void CBaseRegion::ClearPlayersHand()
{
    if (!g_pGamePanel)
    {
        return;
    }
    if (g_pGamePanel->IsCarryingActiveItem())
    {
        g_pGamePanel->ReturnCarriedItem();
    }
    g_pGamePanel->StopHintParticles();
}

bool CBaseRegion::UpdateOpenClose(float dt, Cursor cursor)
{
    if (Life != ELife::Closing)
    {
        return false;
    }
    OpenAngle = std::min(End, OpenAngle + Speed * dt);
    const float c = Ease(OpenAngle);
    if (OpenAngle >= 0)
    {
        TakePose(1 - c, std::lerp(1.f, ClosesToScale, c), kvtmath::Lerp({0, 0, GetViewOffsetY()}, ClosePoint, c));
    }
    Fades->UpdateAlphaFades(dt, OpenAlpha);
    UpdateEntryAnimations(dt);
    Sparkles->UpdateZoneSparkles(dt);
    UpdateLogic(dt, nullptr);
    Highlights->UpdateZoneHighlights(dt);
    Dimmer.Update(dt);
    Queue->UpdateHintBox(dt, cursor);
    return OpenAngle < End;
}
