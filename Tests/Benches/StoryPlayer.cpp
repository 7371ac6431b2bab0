#include "Benches/StoryPlayer.h"

#include "App/Source/BaseAppSettings.h"
#include "GameState.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"

#include <gtest/gtest.h>

using kvtmath::Vec3;

namespace {

constexpr int MostMovesInVain = 40;      // the longest way to the next thing to do has fewer steps
constexpr float LongestWait = 240;       // seconds: films and conversations, one after the other
constexpr float LongestWin = 30;         // seconds from the last move of a puzzle to its end
constexpr float PanelSlides = 0.7f;      // seconds
constexpr int PressesBeforeStopping = 3; // the middle of a puzzle

bool IsEpisodeAtRest(int state)
{
    const CBaseEpisod* episode = g_pLogic->GetEpisod();
    return g_GameState == GameState::InGame && episode && episode->GetState() == state &&
           episode->GetNextState() == state;
}

// Whoever has looked around has also seen what is given at a scene's start.
bool IsHerTurn()
{
    return IsEpisodeAtRest(CBaseEpisod::Playing) && g_pLogic->GetEpisod()->CanInteract() && GetView()->CanPick() &&
           g_pLogic->IsSettled() && !g_pLogic->GetEpisod()->IsGiftComing();
}

// In a race against the clock people chatter, and the race goes on. Closing each line would take her eyes off it for a
// second, so she closes only one that is under her hand.
bool IsChatterAside()
{
    return g_pHelpMessageWindow->IsBlocking() && !g_pHelpMessageWindow->IsCursorOver(BaseAppSettings.MouseCursor);
}

// Grows with whatever she gets done.
int CountDone()
{
    int done = 0;
    for (const auto& [kind, objects] : CurrentLogic().Simple)
    {
        done += int(std::ranges::count_if(objects, [](const auto& one) { return one.second.State == ZoneDone; }));
    }
    for (const auto& [kind, objects] : CurrentLogic().Complex)
    {
        for (const auto& [name, object] : objects)
        {
            constexpr int morePiecesThanAny = 100;
            done += object.State == ZoneDone ? morePiecesThanAny
                                             : int(std::ranges::count(object.Kuski, 0, &SLogicKusok::Present));
        }
    }
    return done;
}

int CountFinishedParts()
{
    return TempPlayer.Progress[ProgressSlot::MainStory].FinishCount +
           TempPlayer.Progress[ProgressSlot::BonusChapter].FinishCount;
}

// Empty: there is none.
std::wstring FindProblem(kvtcore::CLogCapture& log)
{
    const auto isProblem = [](const kvtcore::CLogCapture::SEntry& entry) {
        const bool ofTheBench = entry.Text == L"No sound device" || entry.Text == L"Init sound system.";
        return entry.Kind != kvtcore::ELogKind::Info && !ofTheBench;
    };
    const auto problem = std::ranges::find_if(log.GetEntries(), isProblem);
    return problem == log.GetEntries().end() ? L"" : problem->Text;
}

bool TakesClicks(const SBackObject& entry)
{
    return entry.CanBePicked() && entry.Update && entry.Triangle;
}

bool GetsClickAt(const CBaseBack& scene, const SBackObject& entry, const Vec3& point)
{
    float own = 0;
    if (std::abs(point.x) >= BaseAppSettings.ScreenWidth / 2 || std::abs(point.z) >= BaseAppSettings.ScreenHeight / 2 ||
        !entry.Triangle->PickOrthoPointY(point, own))
    {
        return false;
    }
    for (int i = 0; i < int(scene.GetEntryCount()) && !entry.PickAlways; i++)
    {
        const SBackObject& other = *scene.GetEntry(i);
        float y = 0;
        if (TakesClicks(other) && other.Triangle->PickOrthoPointY(point, y) &&
            (y > own || (y == own && &other < &entry)))
        {
            return false;
        }
    }
    return true;
}

// Points of the view at which no other mesh lies over this one, from its middle outwards.
std::vector<Vec3> FindOpenPoints(const CBaseBack& scene, const SBackObject& entry)
{
    constexpr int half = 8; // steps from the middle to the edge
    const kvtmath::AABBox3 box = entry.Triangle->GetAABBox(kvtgame::ESpace::View);
    const Vec3 middle = (box.min + box.max) / 2, step = (box.max - middle) / (half + 0.5f);
    std::vector<Vec3> points;
    for (int row = -half; row <= half; row++)
    {
        for (int column = -half; column <= half; column++)
        {
            const Vec3 point{middle.x + step.x * float(column), 0, middle.z + step.z * float(row)};
            if (GetsClickAt(scene, entry, point))
            {
                points.push_back(point);
            }
        }
    }
    std::ranges::stable_sort(points, {}, [&](const Vec3& point) { return kvtmath::Distance2D(point, middle); });
    return points;
}

// The meshes of the things that stand where a hint circles.
std::vector<std::wstring> FindMeshesAt(const CBaseBack& scene, const Vec3& place)
{
    const auto standsThere = [&](const kvtgame::CBaseGeometryObject* object) {
        return object && kvtmath::Distance2D(object->GetPosition3D(), place) < 1;
    };
    std::vector<std::wstring> meshes;
    for (int i = 0; i < int(scene.GetEntryCount()); i++)
    {
        const SBackObject& entry = *scene.GetEntry(i);
        if (TakesClicks(entry) && (standsThere(entry.Object.get()) || standsThere(entry.Triangle.get())))
        {
            meshes.push_back(entry.TriangleModel);
        }
    }
    return meshes;
}

}

bool CStoryPlayer::IsPuzzleOn()
{
    return g_pGamePanel->GetMode() == CGamePanel::Minigame || g_pGamePanel->GetMode() == CGamePanel::MinigamePush;
}

CStoryPlayer::EEnd CStoryPlayer::PlayUntil(const std::function<bool()>& goal)
{
    const int finishedBefore = CountFinishedParts();
    int mostDone = -1;
    for (;;)
    {
        const bool herTurn = WaitForHerTurn();
        if (const std::wstring problem = FindProblem(Game.Log()); !problem.empty())
        {
            return Fail(L"The log says: " + problem);
        }
        if (!herTurn)
        {
            const bool finished = IsOver() && CountFinishedParts() > finishedBefore;
            return finished ? EEnd::StoryOver : Fail(L"It is never her turn again");
        }
        OnSight(GetView()->GetName());
        if (goal())
        {
            return EEnd::Arrived;
        }
        MovesInVain = CountDone() > mostDone ? 0 : MovesInVain + 1;
        mostDone = std::max(mostDone, CountDone());
        if (MovesInVain > MostMovesInVain)
        {
            return Fail(L"The hints lead nowhere");
        }
        if (const std::optional<EEnd> end = MakeMove())
        {
            return *end;
        }
    }
}

std::optional<CStoryPlayer::EEnd> CStoryPlayer::MakeMove()
{
    if (!IsHerTurn()) // whoever has looked with her has taken his time
    {
        return {};
    }
    if (IsPuzzleOn())
    {
        return PlayPuzzle();
    }
    FollowHint();
    return {};
}

bool CStoryPlayer::IsOver() const
{
    return Game.IsRunning() && g_GameState == GameState::MainMenu;
}

CStoryPlayer::EEnd CStoryPlayer::Fail(const std::wstring& why) const
{
    ADD_FAILURE() << kvt::ToUtf8(kvt::Format(L"%s. She is in %s, and has last clicked on %s", why,
                                             GetView() ? GetView()->GetName() : L"no scene", LastClicked));
    return EEnd::Failed;
}

bool CStoryPlayer::WaitForHerTurn()
{
    constexpr int framesAtRest = 6; // what was won in the scene before comes a frame late
    const int last = Game.GetFrameCount() + int(LongestWait / CGameBench::FrameTime);
    for (int atRest = 0; Game.IsRunning() && !IsOver() && Game.GetFrameCount() < last; Game.Step())
    {
        if (!IsHerTurn() && Meanwhile())
        {
            atRest = 0;
        }
        else if (const wchar_t* window = FindWindow(Pace))
        {
            OnSight(window);
            AnswerWindow(Game, Pace);
            atRest = 0;
        }
        else if (atRest = IsHerTurn() ? atRest + 1 : 0; atRest > framesAtRest)
        {
            return true;
        }
    }
    return false;
}

// ---- Puzzles

// Until its end, until the puzzle is gone with its objects, or until she stops.
void CStoryPlayer::PlaySolution(Solution::FPlay play, bool stops)
{
    struct SStopped
    {};
    CBaseBack* puzzle = GetView();
    const auto frame = [&] {
        Game.Step();
        const kvtcore::CInputMouseWinPC& mouse = *CGlobalMouseGetInstance2();
        if (FindWindow(Pace) && !IsChatterAside() && GetView() == puzzle && !mouse.IsButton(Mouse::Left, Mouse::Down))
        {
            const Vec3 before = mouse.GetPoint();
            AnswerWindow(Game, Pace);
            Game.Move(before);
        }
        if (GetView() != puzzle)
        {
            throw SStopped();
        }
    };
    CHand hand(*puzzle, frame, CGameBench::FrameTime);
    hand.AfterPress = [stops, presses = 0]() mutable {
        if (stops && ++presses == PressesBeforeStopping)
        {
            throw SStopped();
        }
    };
    try
    {
        play(hand);
    }
    catch (const SStopped&)
    {}
}

std::optional<CStoryPlayer::EEnd> CStoryPlayer::PlayPuzzle()
{
    const CBaseBack* puzzle = GetView();
    const bool stops = OnPuzzle(puzzle->GetName());
    const int doneBefore = CountDone();
    if (Pace == EPace::Hurried)
    {
        PressWhenReady(L"BSkip");
    }
    else if (const Solution::FPlay play = Solution::Find(puzzle->GetName()))
    {
        PlaySolution(play, stops);
    }
    else
    {
        return Fail(L"Nobody has written the solution");
    }
    if (stops)
    {
        return EEnd::Interrupted;
    }
    // One with stages may still be on afterwards; then she plays it again.
    const auto isOver = [&] { return GetView() != puzzle || !IsPuzzleOn() || FindWindow(Pace); };
    if (!Game.WaitFor(isOver, LongestWin) && CountDone() == doneBefore)
    {
        return Fail(Pace == EPace::Hurried ? L"The skip does not end the puzzle" : L"The solution does not win");
    }
    return {};
}

// ---- Hints

void CStoryPlayer::PressWhenReady(const wchar_t* button)
{
    std::ranges::fill(TempPlayer.HintTimer, float(std::max(TempPlayer.HintTime, TempPlayer.SkipTime) + 1));
    Game.Step();
    Game.Click(g_pGamePanel, button);
}

void CStoryPlayer::FollowHint()
{
    g_pGamePanel->HideHintMarkers(); // rather than to wait until those of the last one are gone
    PressWhenReady(L"BHint");
    const bool onMap = Game.WaitFor([] { return g_pLogic->GetEpisod() && g_pLogic->GetEpisod()->IsMapState(); }, 0.03f);
    if (onMap)
    {
        Game.WaitFor([this] { return IsEpisodeAtRest(CBaseEpisod::MapOpen) && !ReadMarks().empty(); }, 5);
    }
    const std::vector<SMark> marks = ReadMarks();
    if (marks.empty())
    {
        Game.Run(1); // something may be about to happen
        FollowDirections();
    }
    for (const SMark& mark : marks)
    {
        if (onMap || WaitForHerTurn()) // a close-up may close for the hint
        {
            ClickMark(mark);
        }
    }
}

void CStoryPlayer::FollowDirections()
{
    if (!IsEpisodeAtRest(CBaseEpisod::Playing))
    {
        return;
    }
    const CBaseLevel* scene = g_pLogic->GetEpisod()->GetLevel();
    const std::wstring way = Directions.FindWay(scene->GetName());
    if (way.empty() || !WaitForHerTurn())
    {
        return;
    }
    if (GetView() != scene)
    {
        Game.Click(g_pRegionForm.get(), L"B_Close");
    }
    if (WaitForHerTurn())
    {
        ClickMesh(way);
    }
}

std::vector<CStoryPlayer::SMark> CStoryPlayer::ReadMarks() const
{
    std::vector<SMark> marks;
    for (int i = 0; i < CHintMarkers::MarkerCount; i++)
    {
        if (const CHintMarkers::SHintMarker& marker = g_pGamePanel->GetParts().HintMarkers.GetMarker(i); marker.Active)
        {
            marks.push_back({marker.Owner, marker.Position});
        }
    }
    return marks;
}

void CStoryPlayer::ClickMark(const SMark& mark)
{
    if (!mark.Scene)
    {
        LastClicked = L"the panel or the map";
        Game.Move(mark.Place);
        Game.Run(PanelSlides);
        Game.Click(mark.Place);
        return;
    }
    if (mark.Scene != GetView())
    {
        return;
    }
    std::vector<std::wstring> meshes = FindMeshesAt(*mark.Scene, mark.Place);
    if (!meshes.empty()) // of several, each in its turn
    {
        std::ranges::rotate(meshes, meshes.begin() + MovesInVain % std::ssize(meshes));
    }
    if (std::ranges::none_of(meshes, [this](const std::wstring& mesh) { return ClickMesh(mesh); }))
    {
        LastClicked = L"a hint that shows nothing within reach";
        Game.Click(CHand(*GetView(), {}, 0).OnScreen(mark.Place));
    }
}

// ---- Her hand

bool CStoryPlayer::ClickMesh(const std::wstring& mesh)
{
    const CBaseBack* scene = GetView();
    const SBackObject* entry = scene->GetEntry(scene->GetEntryIndexByTriangleName(mesh));
    if (!entry || !TakesClicks(*entry))
    {
        return false;
    }
    const auto isFree = [] { // the tip of the arrow that leads back is no part of the panel, but an item there is
        return !g_pGamePanel->IsCursorOverInterface(BaseAppSettings.MouseCursor) &&
               g_pGamePanel->ClaimCursor(BaseAppSettings.MouseCursor) != EMouseOwner::Panel;
    };
    float patience = PanelSlides; // the panel may make way; for the other points it has done so by then
    for (const Vec3& point : FindOpenPoints(*scene, *entry))
    {
        Game.Move(point);
        if (Game.WaitFor(isFree, std::exchange(patience, 0)))
        {
            LastClicked = mesh;
            Game.Click(point);
            return true;
        }
    }
    return false;
}

bool CStoryPlayer::TakeFromPanel(const std::wstring& item)
{
    Game.Move({200, 0, 5 - BaseAppSettings.ScreenHeight / 2}); // the lower edge calls it into view
    Game.Run(2);                                               // what she has just found may still be on its way
    const Vec3 slot = g_pGamePanel->GetItemScreenPos(item, true);
    Game.Run(PanelSlides);
    Game.Click(slot);
    return g_pGamePanel->IsCarrying(item);
}
