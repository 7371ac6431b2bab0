#include "Benches/FirstChapterWalk.h"

#include "Benches/SceneInside.h"
#include "Benches/StoryWindows.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"

#include <algorithm>

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t *Landing = L"Back_1.xml", *Hall = L"Back_2.xml", *ReturnsRoom = L"Back_3.xml";
constexpr const wchar_t *LongShelf = L"Back_3_Hog.xml", *QuayStreet = L"Back_4.xml";

// The ways form a tree, with the hall at its root.
struct SWay
{
    std::wstring_view Scene, Before;
    const wchar_t *There, *Back; // hit meshes
};
constexpr SWay Ways[] = {
    {Landing, Hall, L"TPO_B2B1", L"TPO_B1B2"},
    {ReturnsRoom, Hall, L"TPO_B2B3", L"TPO_B3B2"},
    {QuayStreet, Hall, L"TPO_B2B4", L"TPO_B4B2"},
    {LongShelf, ReturnsRoom, L"TH_B3Hog", L"TPO_H3B3"},
};

const wchar_t* FindExit(std::wstring_view from, std::wstring_view to)
{
    const auto wayInto = [](std::wstring_view scene) { return std::ranges::find(Ways, scene, &SWay::Scene); };
    for (const SWay* way = wayInto(to); way != std::end(Ways); way = wayInto(way->Before))
    {
        if (way->Before == from)
        {
            return way->There;
        }
    }
    return wayInto(from)->Back;
}

CBaseLevel* GetPlayedLevel() // null while one scene turns into another
{
    const CBaseEpisod* episode = g_pLogic->GetEpisod();
    const bool plays =
        episode && episode->GetState() == CBaseEpisod::Playing && episode->GetNextState() == CBaseEpisod::Playing;
    return plays ? episode->GetLevel() : nullptr;
}

}

struct CFirstChapterWalk::SMove
{
    const wchar_t* Scene;
    const wchar_t* CloseUp; // its zone; null: in the scene itself
    std::wstring_view Kind, Zone;
    int Piece = 0;                 // of a list of hidden things
    const wchar_t* Mesh = nullptr; // unless it is the zone's own

    bool UsesItem() const { return Kind == L"push" || Kind == L"hpush"; } // of the zone's name
    bool UsesThing() const { return Kind == L"spush"; }                   // likewise, from the same scene

    std::wstring GetMesh() const
    {
        if (Mesh)
        {
            return Mesh;
        }
        constexpr std::pair<std::wstring_view, const wchar_t*> prefixes[] = {
            {L"find", L"TF_"}, {L"push", L"TFP_"}, {L"hpush", L"THP_"}, {L"collection", L"TCO_"}, {L"morph", L"TMO_"},
            {L"hog", L"THK_"}, {L"hint", L"THI_"}, {L"mouse", L"TM_"},  {L"spush", L"TSP_"}};
        const auto prefix = std::ranges::find_if(prefixes, [this](const auto& one) { return one.first == Kind; });
        return prefix->second + std::wstring(Zone) + (Piece ? kvt::Format(L"_%.2d", Piece) : L"");
    }

    bool IsDone() const
    {
        if (!Piece)
        {
            return CurrentLogic().GetLogicValue(Kind, Zone) == ZoneDone;
        }
        const SLogicComplexObject* list = CurrentLogic().FindComplexObject(Kind, Zone);
        const auto isFound = [this](const SLogicKusok& piece) { return piece.Number == Piece && !piece.Present; };
        return list && (list->State == ZoneDone || std::ranges::any_of(list->Kuski, isFound));
    }

    // What was overlooked on the long shelf stays there: the way to it closes with its list.
    bool IsDue() const
    {
        const SMove shelf{ReturnsRoom, nullptr, L"hog", L"B3Hog"};
        return !IsDone() && !(std::wstring_view(Scene) == LongShelf && shelf.IsDone());
    }
};

const CFirstChapterWalk::SMove CFirstChapterWalk::Moves[] = {
    {Landing, nullptr, L"collection", L"B1Kite"},
    {Landing, nullptr, L"collection", L"B1Boat"},
    {Landing, nullptr, L"morph", L"B1"},
    {Landing, L"B1R3", L"morph", L"B1_reg_3"},
    {Landing, L"B1R3", L"find", L"B1Dnevnik"},
    {Landing, nullptr, L"hint", L"B1Boat", 0, L"TT_Boat"},
    {Landing, nullptr, L"hint", L"B1Heron", 0, L"TT_Heron"},
    {Landing, nullptr, L"find", L"B1Sovok"},
    {Landing, L"B1R1", L"push", L"B1Sovok"},
    {Landing, L"B1R1", L"mouse", L"B1Bail2"},
    {Landing, L"B1R1", L"mouse", L"B1Bail3"},
    {Landing, L"B1R1", L"find", L"B1Key"},
    {Landing, nullptr, L"push", L"B1Key"},
    {Hall, nullptr, L"find", L"B2Opener"},
    {Hall, nullptr, L"find", L"p001", 0, L"TF_B2Page"},
    {Hall, nullptr, L"collection", L"B2Umbrella"},
    {Hall, nullptr, L"collection", L"B2Teacup"},
    {Hall, nullptr, L"morph", L"B2"},
    {ReturnsRoom, nullptr, L"collection", L"B3Umbrella"},
    {ReturnsRoom, nullptr, L"collection", L"B3Teacup"},
    {ReturnsRoom, nullptr, L"collection", L"B3Glove"},
    {ReturnsRoom, nullptr, L"morph", L"B3"},
    {ReturnsRoom, L"B3R2", L"push", L"B2Opener"},
    {ReturnsRoom, L"B3R2", L"mouse", L"B3SideDrawer"},
    {ReturnsRoom, L"B3R2", L"mouse", L"B3Stamp"},
    {ReturnsRoom, L"B3R2", L"find", L"B3Specs"},
    {LongShelf, nullptr, L"find", L"H3Shvabra"},
    {LongShelf, nullptr, L"hpush", L"H3Shvabra"},
    {LongShelf, nullptr, L"hint", L"H3Dust"},
    {LongShelf, nullptr, L"morph", L"B3_Hog"},
    {LongShelf, nullptr, L"mouse", L"H3Accordion"},
    {LongShelf, nullptr, L"spush", L"H3Bow"},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 15},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 7},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 1},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 12},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 4},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 9},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 2},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 11},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 5},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 8},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 3},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 13},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 10},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 14},
    {LongShelf, nullptr, L"hog", L"H3Shelf", 6},
    {Hall, nullptr, L"push", L"H3Lantern"},
    {ReturnsRoom, nullptr, L"hint", L"B3Moth", 0, L"TT_Lamp"},
    {ReturnsRoom, nullptr, L"find", L"B3Oil"},
    {Hall, nullptr, L"push", L"B3Oil"},
    {Hall, nullptr, L"push", L"B3Specs"},
    {Hall, L"B2R3", L"mouse", L"B2Trail"},
    {Hall, L"B2R3", L"find", L"B2Badge"},
    {Hall, nullptr, L"push", L"B2Badge"},
    {Hall, L"B2R2", L"hint", L"B2NightLight", 0, L"TT_DoorNightLight"},
    {Hall, L"B2R2", L"hint", L"B2Star1", 0, L"TT_DoorStar1"},
    {Hall, L"B2R2", L"hint", L"B2Star2", 0, L"TT_DoorStar2"},
    {Hall, L"B2R2", L"hint", L"B2Star3", 0, L"TT_DoorStar3"},
    {Hall, L"B2R2", L"hint", L"B2Star4", 0, L"TT_DoorStar4"},
    {Hall, L"B2R2", L"hint", L"B2Star5", 0, L"TT_DoorStar5"},
    {Hall, L"B2R2", L"hint", L"B2Star6", 0, L"TT_DoorStar6"},
};
const int CFirstChapterWalk::MoveCount = int(std::size(Moves));
const int CFirstChapterWalk::MovesToTheHall =
    int(std::ranges::find(Moves, std::wstring_view(Hall), &SMove::Scene) - std::begin(Moves));

int CFirstChapterWalk::CountMovesDone()
{
    return int(std::ranges::count_if(Moves, &SMove::IsDone));
}

bool CFirstChapterWalk::HasMoveLeft()
{
    return std::ranges::any_of(Moves, &SMove::IsDue);
}

bool CFirstChapterWalk::IsOnQuayStreet()
{
    const CBaseEpisod* episode = g_pLogic->GetEpisod();
    return episode && episode->GetLevel() && episode->GetLevel()->GetName() == QuayStreet;
}

void CFirstChapterWalk::ExpectTheChapterIsDone()
{
    const SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    const auto first = [](const auto& all, size_t count) {
        return std::vector(all.begin(), all.begin() + std::ptrdiff_t(std::min(count, all.size())));
    };
    for (const SMove& move : Moves)
    {
        EXPECT_TRUE(!move.UsesItem() || (move.IsDone() && TempPlayer.GetPredmetCount(std::wstring(move.Zone)) == 0))
            << "Every item is given once and used once: " << kvt::ToUtf8(move.GetMesh());
    }
    EXPECT_EQ(first(progress.DiaryNotes, 2), (std::vector<std::wstring>{L"p001", L"p002"}));
    EXPECT_EQ(first(progress.Goals, 3), (std::vector<std::wstring>{L"g001", L"g002", L"g003"}));
    EXPECT_EQ(first(progress.GoalStates, 2), (std::vector<int>{2, 2}));
}

bool CFirstChapterWalk::MakeMove()
{
    const SMove& move = *std::ranges::find_if(Moves, &SMove::IsDue);
    const std::wstring mesh = move.GetMesh();
    const bool made = Player.WaitForHerTurn() && GoTo(move.Scene) && Player.WaitForHerTurn() &&
                      LookInto(move.CloseUp) && (!move.UsesItem() || Player.TakeFromPanel(std::wstring(move.Zone))) &&
                      (!move.UsesThing() || ClickMesh(L"TSF_" + std::wstring(move.Zone))) && ClickUntilDone(move);
    EXPECT_TRUE(made) << "Nothing comes of " << kvt::ToUtf8(mesh);
    return made;
}

bool CFirstChapterWalk::GoToQuayStreet()
{
    while (HasMoveLeft())
    {
        if (!MakeMove())
        {
            return false;
        }
    }
    return GoTo(QuayStreet);
}

void CFirstChapterWalk::SkipFilm()
{
    Game.Run(3);
    Game.Click(g_pRolikInterfaceMenu, L"BSkip");
}

bool CFirstChapterWalk::GoTo(const std::wstring& scene)
{
    const auto isThere = [&] { return GetPlayedLevel() && GetPlayedLevel()->GetName() == scene; };
    while (!isThere() && Player.WaitForHerTurn())
    {
        const CBaseLevel* level = GetPlayedLevel();
        const auto hasArrived = [level] {
            return GetPlayedLevel() && GetPlayedLevel() != level;
        }; // after a film, if any
        if (!LookInto(nullptr) || !ClickMesh(FindExit(level->GetName(), scene)) || !Game.WaitFor(hasArrived, 20))
        {
            break;
        }
    }
    EXPECT_TRUE(isThere()) << "No way leads to " << kvt::ToUtf8(scene);
    return isThere();
}

bool CFirstChapterWalk::LookInto(const wchar_t* zone)
{
    const CBaseLevel& level = *GetPlayedLevel();
    if (zone && level.IsRegionOpen() && Inside(*level.GetCurrentRegion()).GetZoneName() == zone)
    {
        return true;
    }
    if (level.IsRegionOpen())
    {
        Game.Click(g_pRegionForm.get(), L"B_Close");
    }
    if (!Game.WaitFor([&] { return !level.IsRegionOpen(); }, 5) || !Player.WaitForHerTurn())
    {
        return false;
    }
    if (!zone)
    {
        return true;
    }
    return ClickMesh(std::wstring(L"TR_") + zone) && Player.WaitForHerTurn() && level.IsRegionOpen();
}

bool CFirstChapterWalk::ClickUntilDone(const SMove& move)
{
    const int most = move.Kind == L"hint" ? 12 : 1; // dust is wiped away patch by patch
    for (int click = 0; click < most && ClickMesh(move.GetMesh()); click++)
    {
        if (Game.WaitFor([&] { return move.IsDone(); }, 1))
        {
            return true;
        }
    }
    return false;
}

bool CFirstChapterWalk::ClickMesh(const std::wstring& mesh)
{
    AnswerTips(Game);
    return Game.WaitFor([&] { return GetView()->IsObjectOpen(mesh); }, 5) && Player.ClickMesh(mesh);
}
