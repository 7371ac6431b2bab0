// Nobody plays just as the story would like it. One player never clicks while somebody speaks, one looks at things all
// the time, and one is through the next door by then. Whoever plays: words that only answer her clicks hold nothing up
// for long, what was due first is said first, no voice comes without its words, and a door leads where it leads.
// All but the first chapter need SAVES=<folder>, that of the whole story.

#include "Benches/Evenings.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/BaseBack.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Story/Chapters.h"
#include "Support/TestFolder.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"

#include <gtest/gtest.h>

namespace {

// The values serve as indices into the names in GetTitle, so both lists must keep the same order.
enum ETemper
{
    Patient,
    Curious,
    Restless
};

// A copy of one delayed action with the name of the scene it waits in, so that it can be compared
// with what a later frame finds.
struct SWaiting
{
    // A record is recognised by scene, list and action. If its age has gone down, the same action
    // was set off anew: the earlier record then counts as gone and gets its check.
    bool IsSameAs(const SWaiting& earlier) const
    {
        return Scene == earlier.Scene && Record.ListName == earlier.Record.ListName &&
               Record.Action == earlier.Record.Action && Record.GetAge() >= earlier.Record.GetAge();
    }
    bool IsWords() const
    {
        const int type = Record.Action.Type;
        return Record.Action.Operation == Op::Run && (type == ActionType::Tips || type == ActionType::HelpMessage);
    }
    bool IsVoice() const
    {
        return Record.Action.Type == ActionType::Sound && Record.Action.par1.find(L"_Golos_") != std::wstring::npos;
    }

    std::wstring Scene;
    SDelayedAction Record;
    double HeldUp = 0; // seconds, by words that answer a click which came after it was due
};

std::ostream& operator<<(std::ostream& out, const SWaiting& one)
{
    return out << kvt::ToUtf8(one.Record.Action.par1 + L" of " + one.Record.ListName + L" in " + one.Scene);
}

// Looks at each frame what the story has set off, and what of it happens.
class CStoryWatch
{
public:
    explicit CStoryWatch(const CGameBench& game) : Game(game) {}

    // Compares the queue of the last frame with the present one. A record that is no longer there
    // has happened or was dropped, and is checked; one that still waits takes its HeldUp along,
    // since FindWaiting returns fresh copies that start at zero.
    void PassFrame()
    {
        // Must come first: the sums below need the click and the remark of this very frame.
        NoteWords();
        std::vector<SWaiting> now = FindWaiting();
        for (const SWaiting& before : Waiting)
        {
            const auto still = std::ranges::find_if(now, [&](const SWaiting& one) { return one.IsSameAs(before); });
            if (still == now.end())
            {
                CheckWhatHappens(before, now);
                continue;
            }
            // Time plus Delay is the moment the record was due. With Time 10 and Delay -2 that is
            // 8: a click at 9 came after it, as 8 < 8.6, but one at 8.3 did not.
            const bool hasClickedSince = Time + still->Record.Delay < LastClick - AnswersWithin;
            // Time still holds the last frame's time here, so the difference is the length of one
            // frame.
            still->HeldUp = before.HeldUp + (AnswersClick && hasClickedSince ? Game.GetTime() - Time : 0);
        }
        Waiting = std::move(now);
        Time = Game.GetTime();
    }
    // The vector is replaced in each frame, so take what you need from it before the game runs on.
    const std::vector<SWaiting>& GetWaiting() const { return Waiting; }

private:
    static constexpr double AnswersWithin = 0.4; // seconds

    static std::vector<SWaiting> FindWaiting()
    {
        std::vector<SWaiting> all;
        const CBaseEpisod* episode = g_pLogic->GetEpisod();
        const SOpenEnds ends = episode ? episode->GetOpenEnds() : SOpenEnds();
        // The level comes first, so its records stand before those of the close-ups. Leave relies
        // on the front one.
        for (const SOpenEnds::SScene* scene : {&ends.Level, &ends.CloseUp, &ends.GlobalCloseUp})
        {
            std::ranges::transform(scene->Waiting, std::back_inserter(all), [&](const SDelayedAction& one) {
                return SWaiting{scene->Name, one};
            });
        }
        return all;
    }

    // A new remark is noticed by its box changing; an empty box means that nothing is said. Words
    // answer a click if they appear less than 0.4 seconds after it: for a click at 10, those at
    // 10.3 do and those at 10.5 do not.
    void NoteWords()
    {
        if (CGlobalMouseGetInstance2()->IsButton(Mouse::Left, Mouse::Down))
        {
            LastClick = Game.GetTime();
        }
        if (const kvtmath::AABBox3 box = g_pDialogManager->GetBox(); box != Words)
        {
            Words = box;
            AnswersClick = box != kvtmath::AABBox3{} && Game.GetTime() < LastClick + AnswersWithin;
        }
    }

    static void CheckWhatHappens(const SWaiting& one, const std::vector<SWaiting>& others)
    {
        // That is 5.5 seconds. It holds even if she has left the scene; the checks after the
        // return need her to be there still.
        constexpr double most = 5 + AnswersWithin + 0.1;
        EXPECT_LE(one.HeldUp, most) << one;
        if (!GetView() || GetView()->GetName() != one.Scene) // she has left, and nobody speaks
        {
            return;
        }
        EXPECT_TRUE(!one.IsVoice() || g_pHelpMessageWindow->GetVisible()) << one << " is a voice without words";
        for (const SWaiting& other : others)
        {
            // A smaller Delay means due earlier. If this one had -0.1 and another still waits with
            // -1, the order is wrong, as -1 < -0.5; a lead of 0.4 seconds or less is let pass.
            const bool isOlder = other.Scene == one.Scene && other.Record.Delay < one.Record.Delay - AnswersWithin;
            EXPECT_FALSE(one.IsWords() && other.IsWords() && isOlder) << one << " comes before " << other;
        }
    }

    const CGameBench& Game;
    std::vector<SWaiting> Waiting;
    kvtmath::AABBox3 Words;    // the remark on show
    bool AnswersClick = false; // the remark
    double LastClick = 0, Time = 0;
};

class Temperament : public testing::TestWithParam<std::tuple<size_t, ETemper>>
{
protected:
    // The next state counts too: once the episode is about to leave Playing, a click would come
    // too late. The view is asked last, when an episode is known to be playing.
    static bool HasFreeHand()
    {
        const CBaseEpisod* episode = g_pLogic->GetEpisod();
        return episode && episode->GetState() == CBaseEpisod::Playing &&
               episode->GetNextState() == CBaseEpisod::Playing && GetView()->CanPick();
    }

    // While it is not her turn. True: she does as she likes, and closes no window.
    bool Interfere()
    {
        constexpr double pause = 3, longestSpeech = 20; // seconds
        const double now = Game->GetTime();
        const bool speaks = HasFreeHand() && g_pHelpMessageWindow->GetVisible();
        // Stands still while somebody speaks, and so keeps the last moment of silence. If that was
        // 100, she listens until 120; after that the result no longer holds the player back, even
        // if the window stays.
        SilentUntil = speaks ? SilentUntil : now;
        const bool listens = speaks && now < SilentUntil + longestSpeech;
        if (Temper == Patient || !HasFreeHand() || now < LastDeed + pause || !(speaks || !Watch->GetWaiting().empty()))
        {
            return listens;
        }
        const bool done = Temper == Curious ? LookAtSomething() : Leave();
        // Read anew, because the deed itself lets game time pass. A deed that failed counts as
        // well, so attempts stay three seconds apart.
        LastDeed = Game->GetTime();
        return done || listens;
    }

    // Returns copies of the names, which stay valid when a click changes the view.
    std::vector<std::wstring> FindMeshes(const wchar_t* start) const
    {
        std::vector<std::wstring> meshes;
        const CBaseBack& view = *GetView();
        for (int i = 0; i < int(view.GetEntryCount()); i++)
        {
            if (const std::wstring& mesh = view.GetEntry(i)->TriangleModel; mesh.starts_with(start))
            {
                meshes.push_back(mesh);
            }
        }
        return meshes;
    }

    // Another thing each time.
    bool LookAtSomething()
    {
        std::vector<std::wstring> things = FindMeshes(L"TT_");
        if (!things.empty())
        {
            // Each call starts one thing further on: of three things, the calls begin with the
            // first, second, third and first again. Things that cannot be clicked are passed over.
            // Without the check for an empty list this would divide by zero.
            std::ranges::rotate(things, things.begin() + Deeds++ % std::ssize(things));
        }
        return std::ranges::any_of(things, [this](const std::wstring& thing) { return Player->ClickMesh(thing); });
    }

    // Once from each part of the story.
    bool Leave()
    {
        const std::wstring from = GetView()->GetName();
        // The key is the scene with the list of the front record. It is noted before a door is
        // tried, so a place without a usable door is not tried again for that list.
        if (Watch->GetWaiting().empty() || !Left.insert(from + Watch->GetWaiting().front().Record.ListName).second)
        {
            return false;
        }
        for (const std::wstring& door : FindMeshes(L"TPO_"))
        {
            // Asked before the click, while the view with the door is still the current one.
            const std::wstring target = FindTarget(door);
            if (target.empty() || !Player->ClickMesh(door))
            {
                continue;
            }
            Game->Run(8);
            const CBaseBack* view = GetView(); // there is none in a film
            // Staying where she was is fine too. The message reads the view only on failure, and
            // then there is one.
            EXPECT_TRUE(!view || view->GetName() == from || view->GetName() == target)
                << kvt::ToUtf8(from + L": " + door + L" led to " + view->GetName());
            return true;
        }
        return false;
    }

    // Empty: it is closed, or the story says where it leads.
    static std::wstring FindTarget(const std::wstring& door)
    {
        constexpr int operationAndType = 3;
        const SBackAction opens{.Operation = Op::Open, .Type = ActionType::Level};
        SBackAction found;
        const SActionQuery query{&opens, operationAndType, &found};
        // Asks what the door's list would open. TPO_Hall becomes mc_portal_Hall; if no action
        // matches, found stays as it was made and its target is empty.
        GetView()->RunAction(L"mc_portal_" + door.substr(door.find(L'_') + 1), RunType::Ask, &query);
        return found.par1;
    }

    const SChapter& Chapter = Chapters[std::get<size_t>(GetParam())];
    const ETemper Temper = std::get<ETemper>(GetParam());
    // Members are destroyed from the last to the first: the watch, which refers to the game, goes
    // before it, and the folder goes after the game.
    const CTestFolder Home;
    std::optional<CGameBench> Game;
    std::optional<CStoryPlayer> Player;
    std::optional<CStoryWatch> Watch;
    double LastDeed = 0, SilentUntil = 0;
    int Deeds = 0;
    std::set<std::wstring> Left;
};

TEST_P(Temperament, HoldsNothingUpAndMissesNothing)
{
    CopySaveOf(Chapter, Home.Get());
    Game.emplace(Home.Get(), CGameBench::SOptions{.ReadsPictures = false});
    ASSERT_TRUE(Chapter.IsBonus() ? GoToBonusChapter(*Game) : Game->GoToGame());
    Watch.emplace(*Game);
    // The pace is patient for all three tempers; they differ only in what Interfere does
    // meanwhile.
    Player.emplace(*Game, EPace::Patient);
    Player->Meanwhile = [this] { return Interfere(); };
    // Runs after the frames that Interfere brings about as well, so what her own clicks set off is
    // watched too.
    Game->AfterFrame = [this] { Watch->PassFrame(); };
    // Both arriving and the end of the story are accepted, since the last chapter may end the
    // tale.
    EXPECT_NE(Player->PlayUntil([this] { return Chapter.IsOver(); }), CStoryPlayer::EEnd::Failed);
    Game->AfterFrame = [] {};
}

// GoogleTest needs a distinct name for each combination, made of letters, digits and underscores.
std::string GetTitle(const testing::TestParamInfo<std::tuple<size_t, ETemper>>& one)
{
    constexpr const char* tempers[] = {"Patient", "Curious", "Restless"};
    return Chapters[std::get<size_t>(one.param)].Name + std::string("_") + tempers[std::get<ETemper>(one.param)];
}

INSTANTIATE_TEST_SUITE_P(, Temperament,
                         testing::Combine(testing::Range(size_t(0), std::size(Chapters)),
                                          testing::Values(Patient, Curious, Restless)),
                         GetTitle);

}
