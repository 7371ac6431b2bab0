#include "Levels/SceneKit/PuzzleFrame.h"

#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Benches/Solution.h"
#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Puzzle.h"

#include <gmock/gmock.h>

using kvtmath::Vec3;
using testing::ElementsAre;

namespace {

// A whole small class: the key is carried to the lock, then the ring is turned a quarter.
class CLockBox : public CRegionPuzzle
{
public:
    CLockBox()
        : CRegionPuzzle({{L"S_Plate"}, {L"S_Lid", Anchor::Before}, {L"S_Mark", Anchor::Alone}},
                        {.ResetSound = L"Reset"})
    {}

    int Skips = 0, Steps = 0;
    std::vector<std::wstring> Heard;

protected:
    void Start() override
    {
        Key = {{Model(*this, L"S_Key")}, Mesh(*this, L"T_Key")};
        Held.Reset();
        Turning = false;
        Angle = 0;
    }
    void Skip() override { Skips++; }
    void Event(Str name) override { Heard.push_back(name); }
    void DrawPieces(const Anchor&) override { Key.Render(); }
    void Step(float dt, const Pointer& pointer) override
    {
        Steps++;
        StepGlow(Key.OverlayAmount, pointer.Over(Key.HitMesh), dt, {2, 2, 0.5f});
        if (Held.Holds())
        {
            Held.Step(pointer);
            PlaceAll(Held.Place(), Key.Object, Key.HitMesh);
        }
        else if (pointer.Pressed && pointer.Over(Key.HitMesh))
        {
            Held.Take(Key.GetPositionXZ(), pointer);
        }
        else if (kvtmath::Distance2D(Key.GetPositionXZ(), Lock) < 1)
        {
            TurnRing(pointer);
        }
    }

private:
    static constexpr Vec3 Lock{100, 0, -20};

    void TurnRing(const Pointer& pointer)
    {
        if (pointer.Pressed && pointer.Over(Mesh(*this, L"T_Ring")))
        {
            Turning = true;
            Ring.Begin(Lock, pointer.At);
        }
        Angle += Turning ? Ring.Delta(Lock, pointer.At) : 0;
        if (Turning && pointer.DragEnds)
        {
            Turning = false;
            RunAction(std::abs(Angle - 1.57f) < 0.01f ? L"a_win" : L"a_miss");
        }
    }

    SOverlayPiece Key;
    Carry Held{{.Threshold = 2}};
    TurnDrag Ring;
    bool Turning = false;
    float Angle = 0;
};

const SceneClass<CLockBox> Joins{L"LockBox.xml", L"LockBox_2.xml"};

const Solution KeyAndRing(L"LockBox.xml", [](CHand& hand) {
    hand.Put(L"T_Key", {100, -20});
    hand.Turn(L"T_Ring", {100, -20}, 90);
});

// A drawbridge: each press sends it down and up again, a second each way. It is solved with the third.
class CDrawbridge : public CLevelPuzzle
{
public:
    CDrawbridge()
        : CLevelPuzzle({}, {.Active = L"bridge_waits",
                            .ResetSound = L"Reset",
                            .ResetWaits = true,
                            .WinLists = {L"a_win", L"a_reward"},
                            .WinsAfterSkip = true,
                            .SkipName = L"Bridge_skip"})
    {}

    int Presses = 0, Merits = 0;

protected:
    void Start() override
    {
        Presses = 0;
        Leg = {};
    }
    void Skip() override { SetOut(); }
    bool Move(float dt) override
    {
        if (Leg.Step(dt) && std::exchange(ComesBack, false))
        {
            Leg.Start(1);
        }
        return Leg.Running();
    }
    bool IsSolved() const override { return Presses == 3; }
    void OnWin() override { Merits++; }
    void Step(float, const Pointer& pointer) override
    {
        if (pointer.Pressed)
        {
            Presses++;
            SetOut();
        }
    }

private:
    void SetOut()
    {
        ComesBack = true;
        Leg.Start(1);
    }

    Timer Leg;
    bool ComesBack = false;
};

struct ScenePuzzle : testing::Test
{
    SceneBench<CDrawbridge> Bridge{L"Bridge.xml", R"(<Objects><Object TriangleModel="T_Winch"/></Objects>)"};

    void SetUp() override { Bridge.StartWith(L"bridge_waits"); }
    void Press(int times)
    {
        for (int i = 0; i < times; i++)
        {
            Bridge.Click(L"T_Winch");
        }
    }
};

struct CloseUpPuzzle : testing::Test
{
    SceneBench<CLockBox> Box{L"LockBox.xml", R"(<Objects>
        <Object NameModel="S_Plate"/><Object NameModel="S_Lid"/><Object NameModel="S_Mark"/>
        <Object NameModel="S_Other" CustomRender="1"/>
        <Object NameModel="S_Key" TriangleModel="T_Key" Visible="0"/><Object TriangleModel="T_Ring"/></Objects>)"};

    CloseUpPuzzle()
    {
        Box.Engine().Write(L"LockBox.KVTT", R"(<Meshes><Mesh Name="T_Key" X="-225" Z="300" Width="40" Height="40"/>
            <Mesh Name="T_Ring" X="200" Z="-20" Width="30" Height="30"/></Meshes>)");
    }
};

}

TEST_F(CloseUpPuzzle, ItsSolutionWinsAtEveryVisitThoughTheCloseUpIsLifted)
{
    for (const int visit : {1, 2})
    {
        Box.Start();
        EXPECT_EQ(Box.Hand().OnScreen({0, 0}), Vec3(0, 0, 50));
        Box.Solve();
        EXPECT_EQ(Box.Ran(L"a_win"), visit);
    }
    EXPECT_EQ(Box.CountProblems(), 0);
}

TEST_F(CloseUpPuzzle, ItsSolutionWinsWithoutOwner)
{
    Box.WithoutOwner();
    Box.Start();
    EXPECT_EQ(Box.Hand().OnScreen({0, 0}), Vec3());
    Box.Solve();
    EXPECT_EQ(Box.Ran(L"a_win"), 1);
}

TEST_F(CloseUpPuzzle, PiecesAreDrawnAfterBeforeOrInPlaceOfTheirAnchors)
{
    Box.Start();
    EXPECT_THAT(Box.Drawn(), ElementsAre(L"S_Plate", L"S_Key", L"S_Key", L"S_Lid", L"S_Key", L"S_Other"));
    EXPECT_TRUE(Box.Drawn(kvtcore::EDraw::Overlay).empty());
    Box.Hover(L"T_Key");
    EXPECT_THAT(Box.Drawn(kvtcore::EDraw::Overlay), testing::Contains(L"S_Key"));
}

TEST_F(CloseUpPuzzle, AClosedOneHearsTheStoryButNeitherSkipNorReset)
{
    const auto tell = [&] {
        for (const wchar_t* name : {L"a_reload_minigame", L"A_Skip", L"a_put_item"})
        {
            Box->RunAction(name, RunType::Ask);
            Box.Run(name);
        }
    };
    Box.Start();
    EXPECT_LE(Box->Steps, 2) << "None while it opens";
    tell();
    Box.Leave();
    EXPECT_LE(Box->Steps, 2) << "None while it closes";
    tell();
    EXPECT_EQ(Box->Skips, 1);
    EXPECT_EQ(Box.Played(L"Reset"), 1);
    EXPECT_EQ(std::ranges::count(Box->Heard, L"a_put_item"), 2);
    EXPECT_EQ(std::ranges::count(Box->Heard, L"A_Skip"), 0);
    Box.Engine().Log().Clear(); // there is no such sound
}

TEST_F(CloseUpPuzzle, AClassServesExactlyItsFiles)
{
    const auto serves = [](const wchar_t* file) {
        return dynamic_cast<CLockBox*>(CreateRegionByFile(file).get()) != nullptr;
    };
    EXPECT_TRUE(serves(L"lockbox.XML"));
    EXPECT_TRUE(serves(L"LockBox_2.xml"));
    EXPECT_FALSE(serves(L"LockBox.xml2"));
    EXPECT_TRUE(CreateRegionByFile(L"Other.xml"));
    EXPECT_EQ(Box.CountProblems(), 0);
    EXPECT_TRUE(CreateLevelByFile(L"LockBox.xml"));
    EXPECT_EQ(Box.CountProblems(), 1);
    Box.Engine().Log().Clear();
}

// ---- The same frame round a full scene

TEST_F(ScenePuzzle, WhileSomethingMovesNoPressIsReadAndTheWinWaitsForTheLastLeg)
{
    Press(1);
    Bridge.Hand().ClickAtOnce(L"T_Winch");
    Bridge.Step(1.5f);
    Bridge.Hand().Press(); // and holds it until the bridge is up
    Bridge.Step(1);
    Bridge.Hand().Release();
    EXPECT_EQ(Bridge->Presses, 1);
    Press(2);
    EXPECT_EQ(Bridge->Presses, 3);
    Bridge.Step(1.5f);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 0);
    Bridge->UpdateLogic(1, nullptr); // the mouse is over the panel
    Bridge->UpdateLogic(0, nullptr);
    Bridge.Step(1);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 1);
    EXPECT_EQ(Bridge.Ran(L"a_reward"), 1);
    EXPECT_EQ(Bridge->Merits, 1);
}

TEST_F(ScenePuzzle, AResetMayLetTheMotionEndAndAWinThatComesOfItStands)
{
    constexpr auto reset = L"a_reload_minigame";
    Press(1);
    Bridge.Run(reset);
    EXPECT_EQ(Bridge.Played(L"Reset"), 1);
    Bridge.Step(1.5f);
    EXPECT_EQ(Bridge->Presses, 1);
    Bridge.Step(1);
    EXPECT_EQ(Bridge->Presses, 0);

    Press(3);
    Bridge.Run(reset);
    Bridge.Step(2.5f);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 1);
    EXPECT_EQ(Bridge->Presses, 3);
    Bridge.Engine().Log().Clear(); // there is no such sound
}

TEST_F(ScenePuzzle, OnceItIsWonOrSkippedNothingBeginsItAgainButAVisit)
{
    Press(1);
    Bridge.Run(L"Bridge_skip");
    Bridge.Step(1.9f);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 0);
    Bridge.Step(0.2f);
    for (const wchar_t* name : {L"Bridge_skip", L"a_reload_minigame"})
    {
        Bridge.Run(name);
        Bridge.Step(2.1f);
    }
    Press(2);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 1);
    EXPECT_EQ(Bridge.Played(L"Reset"), 0);
    EXPECT_EQ(Bridge->Presses, 1);
    EXPECT_EQ(Bridge->Merits, 0);

    Bridge.Leave();
    Bridge.Start();
    Press(3);
    Bridge.Step(2.1f);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 2);
}

TEST_F(ScenePuzzle, ASceneThatIsOnlyTakenUpToBeLeftDoesNotBegin)
{
    Press(1);
    Inside(*Bridge).TakeUp(SOpenEnds{});
    Bridge.Run(L"a_back_start"); // a list had put it off
    EXPECT_EQ(Bridge->Presses, 1);
}

TEST_F(ScenePuzzle, BeforeTheStoryHasComeToItNothingCounts)
{
    Press(2);
    Bridge.Set(L"bridge_waits", 0);
    Press(1);
    EXPECT_EQ(Bridge->Presses, 2);
    Bridge->Presses = 3;
    Bridge.Step(2.1f);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 0);
    Bridge.Set(L"bridge_waits", 1);
    Bridge.Step(0.1f);
    EXPECT_EQ(Bridge.Ran(L"a_win"), 1);
}
