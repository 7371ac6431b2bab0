/*
 * Runs the map from opening to closing: its fade, the mouse on its places, and the order in which
 * its layers are drawn. Open and Close only start the fade. UpdateAnimations then moves TweenTime
 * between 0 and 1, and UpdateOpenTween spreads it over sheet, places, legend and icons. Update
 * reads input only while the fade rests, and returns 1 in the frame in which it calls Close. A
 * click on a place leaves its action in PendingTravel, and RunPendingTravel hands that to the
 * episode in a separate call.
 */
#include "Interface/Windows/Map.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/WayBack.h"
#include "Interface/Windows/WindowTips.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float Invisible = 0.01f; // alpha

// For a player who does without the tutorial, once.
void ShowFirstTip()
{
    const std::wstring tip = L"MapFeatures";
    const bool wanted = TempPlayer.TutorialFeatures && !TempPlayer.Tutorial && g_AutoPlayMode == 0;
    if (wanted && IsOpen(tip))
    {
        WindowTips::Show(tip, {.Point = {0, 0, 100}, .AlignV = CHintMenu::Bottom, .WithArrow = false});
    }
    // Set whether or not the tip was shown, and only after IsOpen has been asked about it.
    CurrentLogic().SetLogicValue(L"find", tip, ZoneDone);
}

void SayWhyItIsClosed(const SMapLocation& location)
{
    if (!g_pDialogManager)
    {
        return;
    }
    // There is no break: each condition that is open starts its dialog, in the order of the list.
    for (const SMapCloseCondition& reason : location.CloseConditions)
    {
        if (IsOpen(reason.TypeCondition, reason.Condition))
        {
            const kvtgame::SInitInfoKeyText key{reason.TextGroup, reason.Text};
            g_pDialogManager->StartDialog(L"tips2_gp", nullptr, &key);
        }
    }
}

}

// ---- Opening and closing

void CMap::Open(CBaseEpisod* episode)
{
    ++TempPlayer.MapOpenCount;
    PlaySound(L"I_Perehod_na_kartu");
    Episod = episode;
    // A journey chosen on an earlier visit must not start from this one.
    PendingTravel.clear();
    std::ranges::for_each(Vignettes, &CMapVignette::ResetHover);
    ShowFirstTip();
    RefreshLocations(episode);

    // UpdateOpenTween reads both state and time, so they are set before it. At time 0 the alpha is
    // 0, and Render draws nothing yet.
    TweenState = ETween::Opens;
    TweenTime = 0;
    UpdateOpenTween();
    // Hands the current view to sheets, places and name plate before the first frame. It does
    // nothing when the panel has no tap move.
    UpdateDragPan(nullptr);
    if (SPart* part = GetCurrentPart())
    {
        part->Scenery.RestartLoops();
        part->Page.RestartLoops();
    }
}

// The textures stay until UpdateAnimations has brought the fade down to 0, since the map is still
// drawn meanwhile.
void CMap::Close()
{
    MarkerPoint.reset();
    if (g_pGamePanel)
    {
        g_pGamePanel->SetCursorByName({});
        g_pGamePanel->StopHintParticles();
    }
    PlaySound(L"I_Zakrytie_karty");
    TweenState = ETween::Closes;
    TweenTime = 1;
    if (g_pDialogManager)
    {
        g_pDialogManager->Stop();
    }
}

void CMap::SPart::UpdateScenery(float dt)
{
    Scenery.Update(dt);
    Page.UpdateScenery(dt);
}

// Answers 1 in a frame in which a fade reaches its end, in either direction, and 0 at rest or
// under way.
int CMap::UpdateAnimations(float dt)
{
    if (SPart* part = GetCurrentPart())
    {
        part->UpdateScenery(dt);
    }
    if (TweenState == ETween::Rests)
    {
        return 0;
    }
    const bool opens = TweenState == ETween::Opens;
    // At 3 a second a fade lasts a third of a second; in the bonus chapter it takes twice as long.
    const float rate = TempPlayer.IsBonusChapter() ? 1.5f : 3; // fades a second
    const float time = TweenTime + (opens ? rate : -rate) * dt;
    // Tested before the clamp, which would hide the overshoot: 0.9 + 3 * 0.05 gives 1.05, so the
    // opening is over and the time becomes 1.
    const bool over = opens ? time > 1 : time < 0;
    TweenTime = std::clamp(time, 0.f, 1.f);
    if (over && opens)
    {
        TweenState = ETween::Rests;
    }
    UpdateOpenTween();
    if (over && !opens)
    {
        // Without a hinted place the next UpdateMarker sets HintTime back to 0, so the ring of a
        // later hint starts afresh.
        Hinted = nullptr;
        UnLoad(KVT_LM_TEXTURES);
    }
    return over;
}

// The marks come later than the paper, and go sooner.
void CMap::UpdateOpenTween()
{
    ShownAlpha = TweenTime;
    // A higher power keeps the marks fainter: at 0.5 they have 0.06 when opening and 0.03 when
    // closing. From 0.8 on the opening uses the cube, so 0.9 gives 0.73.
    const float power = TweenState == ETween::Closes ? 5 : ShownAlpha < 0.8f ? 4 : 3;
    const float eased = std::pow(ShownAlpha, power);

    if (SPart* part = GetCurrentPart())
    {
        part->Page.SetPageAlpha(ShownAlpha);
        part->Scenery.SetAlpha(ShownAlpha);
    }
    for (CMapVignette& vignette : Vignettes)
    {
        vignette.SetAlpha(ShownAlpha);
    }
    Legend.SetLegendAlpha(TempPlayer.IsBonusChapter() ? eased : ShownAlpha);
    Icons.SetAlpha(eased);
}

void CMap::RunPendingTravel()
{
    if (Episod && !PendingTravel.empty())
    {
        // The exchange empties PendingTravel before the action runs, so an action that leads back
        // here finds nothing to run twice.
        Episod->RunAction(std::exchange(PendingTravel, {}));
    }
}

// ---- Input

int CMap::Update(float dt, Cursor cursor)
{
    Icons.Update(dt);
    if (SPart* part = GetCurrentPart())
    {
        part->UpdateScenery(dt);
    }
    // The tip is asked only once the fade rests. While it answers true, everything below waits,
    // but icons and scenery have already moved on.
    if (TweenState != ETween::Rests || WindowTips::Update(dt, cursor))
    {
        return 0;
    }
    UpdateMarker(dt); // not behind a tip: it would be gone before she has read it
    UpdateDragPan(cursor);
    if (g_pDialogManager)
    {
        g_pDialogManager->Update(dt, cursor);
    }
    if (!UpdateInput(dt, cursor))
    {
        return 0;
    }
    Close();
    return 1;
}

void CMap::UpdateMarker(float dt)
{
    // Time starts to count in the frame after the marker was handed over: as long as MarkerPoint
    // is set, it is held at 0.
    HintTime = Hinted && !MarkerPoint ? HintTime + dt : 0;
    if (const auto point = std::exchange(MarkerPoint, {}); point && g_pGamePanel)
    {
        g_pGamePanel->ShowHintMarkerMap(*point, nullptr, CHintSearch::FirstMarker);
    }
}

void CMap::UpdateDragPan(Cursor cursor)
{
    if (!g_pGamePanel || !g_pGamePanel->IsTapMove())
    {
        return;
    }
    View.Step(cursor, true);
    // Limits the view after the step and before the matrix is read, so that no frame shows the
    // sheet beyond its bounds.
    View.KeepInside(BaseAppSettings.ScreenWidth, BaseAppSettings.ScreenHeight);

    const kvtmath::Mat4 world = View.GetMatrix();
    // Both sheets get the matrix, not only the current one, so that a change of sheet keeps the
    // view.
    for (SPart* part : {&MainPart, &BonusPart})
    {
        part->Page.SetPageWorldMatrix(world);
        part->Scenery.SetSceneryWorldMatrix(world);
    }
    for (CMapVignette& vignette : Vignettes)
    {
        vignette.SetWorldMatrix(world);
    }
    NamePlate.SetWorldMatrix(world);
    SetWorldMatrix3D(world);
}

// Answers true when the map is to close. A place under the cursor takes precedence over the way
// back, and the page and Escape are asked only if neither has closed it.
bool CMap::UpdateInput(float dt, Cursor cursor)
{
    if (g_pGamePanel)
    {
        // Cleared before the rest, so that a cursor name set further on in this frame stands.
        g_pGamePanel->SetCursorByName({});
    }
    const SMapLocation* hovered = UpdateVignettes(dt, cursor);
    if (hovered ? UpdatePlace(*hovered) : PointsAtWayBack(cursor, BackArrow.get()) && MousePressed())
    {
        return true;
    }
    SPart* part = GetCurrentPart();
    return (part && part->Page.Update(dt, cursor) == CMapPage::CloseClicked) || KeyPressed(Key::Escape);
}

const SMapLocation* CMap::UpdateVignettes(float dt, Cursor cursor)
{
    const SMapLocation* hovered = nullptr;
    for (CMapVignette& vignette : Vignettes)
    {
        const SMapLocation& location = vignette.GetLocation();
        if (!location.IsOnShow(SMapLocation::Active) && !location.IsOnShow(SMapLocation::Closed))
        {
            continue;
        }
        // A place on the other sheet is still updated, as not under the cursor, so that its hover
        // can end.
        const bool isUnder = IsOnSheet(location) && vignette.IsUnder(cursor);
        vignette.UpdateEffect(dt);
        vignette.UpdateHover(dt, isUnder);
        // Where places overlap the last one wins, which is also the one drawn on top within a
        // layer.
        hovered = isUnder ? &location : hovered;
    }
    return hovered;
}

// The press gives the sound and, on a closed place, the reasons. Only the release can close the
// map.
bool CMap::UpdatePlace(const SMapLocation& location)
{
    const bool closed = location.GetState() == SMapLocation::Closed;
    if (MousePressed())
    {
        PlaySound(L"I_Nazhimaem_knopku_2");
    }
    if (MousePressed() && closed)
    {
        SayWhyItIsClosed(location);
    }
    if (!MouseReleased())
    {
        return false;
    }
    PlaySound(L"I_Otpuskanie_knopki_2");
    // An action name of one character or less counts as none, and the click leaves the map open.
    if (closed || location.ActionBackOpen.size() <= 1)
    {
        return false;
    }
    // The map closes even when no journey is wanted, so a click on the place where the player
    // already is simply leads back.
    if (IsTravelWanted(location))
    {
        PendingTravel = L"a_open_back_" + location.ActionBackOpen;
    }
    return true;
}

bool CMap::IsTravelWanted(const SMapLocation& location) const
{
    const std::wstring scene = Episod && Episod->GetLevel() ? Episod->GetLevel()->GetName() : L"";
    const bool shutIn = scene == L"Back_30_MG.xml" && IsOpen(L"close_all_back_b30");
    // Being at the location is not enough to refuse: from another of its scenes the journey still
    // goes ahead.
    return !shutIn && !(location.PlayerHere && location.IsScene(scene));
}

// ---- Drawing

int CMap::Render()
{
    SPart* part = GetCurrentPart();
    if (ShownAlpha < Invisible || !part)
    {
        return 0;
    }
    Icons.SetWorldMatrix(GetTempMatrix3D());
    part->Page.RenderWithIcons(Icons);
    // These plain models lie under the places, while the moving objects are drawn over them.
    part->Scenery.RenderStatic(1);
    part->Scenery.RenderStatic(2);
    RenderPlaces(part->Page);
    part->Scenery.RenderObjects();
    Legend.RenderLegend(Icons);
    RenderNames();
    WindowTips::Render();
    if (g_pDialogManager)
    {
        g_pDialogManager->Render();
    }
    return 0;
}

void CMap::RenderPlaces(CMapPage& page)
{
    // Each call goes through all places before the next layer begins, so that the picture of one
    // place cannot cover the marks of its neighbour.
    const auto layer = [this](auto render) {
        for (CMapVignette& vignette : Vignettes)
        {
            if (IsOnSheet(vignette.GetLocation()))
            {
                render(vignette);
            }
        }
    };
    layer([](CMapVignette& vignette) { vignette.RenderPlace(); });
    page.RenderArrows();
    layer([this](CMapVignette& vignette) {
        if (Table.IsWayShown(vignette.GetLocation()))
        {
            vignette.RenderWay();
        }
    });
    layer([this](CMapVignette& vignette) { vignette.RenderMarks(Icons); });
    RenderHintRing();
    layer([this](CMapVignette& vignette) { vignette.RenderFinds(Icons); });
}

// The comets of a hint are pale on paper and soon gone. Where they arrive, a red pencil draws what stays.
void CMap::RenderHintRing()
{
    constexpr float flight = 0.7f, drawing = 0.35f; // seconds
    if (Hinted && IsOnSheet(Hinted->GetLocation()))
    {
        // The ring waits for the flight and then grows: 0 up to 0.7 seconds, half at 0.875 and
        // whole from 1.05.
        Hinted->RenderHintRing(Icons, std::clamp((HintTime - flight) / drawing, 0.f, 1.f));
    }
}

// A loop of its own after all the layers, so that a name and its miniature are not covered by
// another place.
void CMap::RenderNames()
{
    for (CMapVignette& vignette : Vignettes)
    {
        if (vignette.GetNameAlpha() > Invisible)
        {
            vignette.RenderMiniature();
            NamePlate.Render(vignette.GetLocation(), vignette.GetNamePosition(), vignette.GetNameAlpha());
        }
    }
}
