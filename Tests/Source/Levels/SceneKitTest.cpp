/*
 * Tests the helpers for writing puzzle scenes, mostly on a small puzzle made with them. The
 * fixture writes model and mesh files, sets the logic value that makes the puzzle active and
 * starts the scene, whose start event fetches the stones. After that the tests move the pointer
 * and step the scene, or call helpers directly on the stones' models. One stone has neither model
 * nor mesh, so the helpers also meet null pointers.
 */
#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

#include <array>

using kvt::None;
using kvtmath::Vec3;

namespace {

// A puzzle as its classes are written: stones glow under the pointer, and the nearest one is dragged into the bowl.
class CStones : public CBaseLevel
{
public:
    struct SStone : SOverlayPiece
    {
        bool InBowl = false;
    };
    std::array<SStone, 3> Stones; // the scene lacks the last one
    int Starts = 0;

    int OnActionEvent(Str name, int type) override
    {
        // The helper matches the name and decides by the run type whether the function is called,
        // so the class needs no comparisons of its own.
        return RunEvent(name, type, {{L"a_back_start", [this] { Start(); }}});
    }
    void UpdateLogic(float dt, Cursor cursor) override
    {
        // Without a usable pointer, or while the puzzle is not active, the stones are left alone,
        // but the base class still gets its update.
        if (const Pointer pointer(*this, FreeCursor(*this, cursor)); pointer && FindValue(L"active_stones") == 1)
        {
            Step(dt, pointer);
        }
        CBaseLevel::UpdateLogic(dt, cursor);
    }
    void Zoom()
    {
        // Scene x becomes 2x + 100 and z becomes 2z - 50. The tests below calculate with these
        // numbers.
        SetViewOffset(kvtmath::ScaleMatrix4x4({2, 1, 2}) * kvtmath::TranslationMatrix4x4({100, 0, -50}));
        UpdateCameraMatrix();
    }

private:
    void Start()
    {
        Starts++;
        // Two rounds for three stones: the last keeps null pointers, and picking, glowing and
        // drawing have to cope with that.
        for (int i = 0; i < 2; i++)
        {
            Stones[size_t(i)].Object = Model(*this, L"S_Stone%d", i + 1);
            Stones[size_t(i)].HitMesh = Mesh(*this, L"T_Stone%d", i + 1);
        }
    }
    void Step(float dt, const Pointer& pointer)
    {
        // The condition leaves out stones already in the bowl, so they neither glow nor can be
        // taken again.
        const int hovered = PickNearest(Stones, pointer, [this](int stone) { return !Stones[stone].InBowl; });
        for (int i = 0; i < std::ssize(Stones); i++)
        {
            StepGlow(Stones[size_t(i)].OverlayAmount, i == hovered, dt, {2, 1, 0.5f}, pointer.Finger);
        }
        if (pointer.Pressed && hovered != None)
        {
            // Points into the array of the scene, which never moves its elements, so the pointer
            // stays good between steps.
            Held = &Stones[size_t(hovered)];
        }
        if (Held)
        {
            // Model and mesh move together; otherwise the stone would be picked where it no longer
            // is drawn.
            PlaceAll(pointer.At, Held->Object, Held->HitMesh);
            Held->InBowl = Hit(*this, Mesh(*this, L"T_Bowl"), pointer.At);
            // Let go only after placing and testing, so the step of the release still counts for
            // the bowl.
            Held = pointer.DragEnds ? nullptr : Held;
        }
    }

    SStone* Held = nullptr;
};

struct SceneKit : testing::Test
{
    // The pattern with Numbers stands for two objects, S_Stone1 and S_Stone2 with their meshes.
    // The bowl has a mesh and no model.
    SceneBench<CStones> Scene{L"Back_1.xml", R"(<Objects>
        <Object NameModel="S_Stone%d" TriangleModel="T_Stone%d" Numbers="1 2"/><Object TriangleModel="T_Bowl"/></Objects>)"};

    void SetUp() override
    {
        // The files must exist before the start below, which looks up models and meshes. The
        // stones reach from -60 to 20 and from -20 to 60, so they overlap between -20 and 20.
        Scene.Engine().Write(L"Back_1.KVTM", R"(<Models><Model Name="S_Stone1" X="-20" Y="7" Width="80" Height="80"/>
            <Model Name="S_Stone2" X="20" Width="80" Height="80"/></Models>)");
        Scene.Engine().Write(L"Back_1.KVTT", R"(<Meshes><Mesh Name="T_Stone1" X="-20" Width="80" Height="80"/>
            <Mesh Name="T_Stone2" X="20" Width="80" Height="80"/>
            <Mesh Name="T_Bowl" X="120" Z="100" Width="20" Height="20"/></Meshes>)");
        Scene.Set(L"active_stones", 1);
        Scene.Start();
    }

    // "plain S_Stone1, glow S_Stone1, "
    static std::wstring Draws(const std::function<void()>& render)
    {
        std::wstring text;
        for (const kvtcore::SDraw& draw : GetDraws(render))
        {
            using kvtcore::EDraw;
            text += draw.Kind == EDraw::Plain ? L"plain " : draw.Kind == EDraw::Overlay ? L"glow " : L"tinted ";
            text += draw.Model + L", ";
        }
        return text;
    }
};

}

TEST_F(SceneKit, AClassHearsItsNamesInAnySpellingButNoQuestions)
{
    // Asking answers 1 without running the function: Starts stays at the 1 from SetUp. A replay
    // does run it.
    EXPECT_EQ(Scene->RunAction(L"a_back_start", RunType::Ask), 1);
    EXPECT_EQ(Scene->RunAction(L"a_other"), 1);
    EXPECT_EQ(Scene->Starts, 1);
    Scene->RunAction(L"A_Back_Start", RunType::Replay);
    EXPECT_EQ(Scene->Starts, 2);
    EXPECT_FALSE(Scene->Stones[0].Object->GetRender2D());

    Complete(L"B4_MG");
    Complete(L"B4_MG");
    EXPECT_EQ(TempPlayer.CompletedMinigames.size(), 1u);
}

TEST_F(SceneKit, OfOverlappingPiecesTheNearestGlows)
{
    // Steps build on each other: 0.6 seconds are enough for a glow to reach 0.5 and for the
    // previous one to go out.
    const auto glows = [&](float x) {
        Scene.Engine().Move({x, 0, 0});
        Scene.Step(0.6f);
        return std::pair(Scene->Stones[0].OverlayAmount, Scene->Stones[1].OverlayAmount);
    };
    // At 5 the second stone's middle is 15 away and the first one's 25. At 0 both are 20 away, and
    // the first in the array wins.
    EXPECT_EQ(glows(5), std::pair(0.f, 0.5f));
    EXPECT_EQ(glows(0), std::pair(0.5f, 0.f)); // equally near
    EXPECT_EQ(glows(200), std::pair(0.f, 0.f));
    Scene->Stones[1].InBowl = true;
    EXPECT_EQ(glows(5), std::pair(0.5f, 0.f));
}

TEST_F(SceneKit, APieceStaysUnderThePointerInAZoomedScene)
{
    Scene->Zoom();
    Scene.Drag(Scene.PlaceOf(L"T_Stone2"), Scene.PlaceOf(L"T_Bowl"));
    // The drag is over, so this move must not take the stone along.
    Scene.Engine().Move({-300, 0, 0});
    Scene.Step(0.1f);
    EXPECT_TRUE(Scene->Stones[1].InBowl);
    EXPECT_LT(kvtmath::Distance2D(Scene->Stones[1].GetPositionXZ(), {120, 0, 100}), 0.1f);

    const auto inside = [&](const Vec3& point) {
        Scene.Engine().Move(point);
        return Pointer(*Scene, Scene.Engine().Cursor()).Inside(Scene->Stones[0].Object);
    };
    // The first stone's right edge at 20 is seen at 2 * 20 + 100 = 140, so 139 is inside, while
    // the edge itself does not count.
    EXPECT_TRUE(inside({139, 0, -50}));
    EXPECT_FALSE(inside({140, 0, -50})); // on its edge
    EXPECT_FALSE(Pointer(*Scene, nullptr).Over(Scene->Stones[0].HitMesh));
}

TEST_F(SceneKit, RecordsDrawWhatTheirStateSays)
{
    kvtgame::CStaticObject3D *first = Scene->Stones[0].Object, *second = Scene->Stones[1].Object;
    const auto all = [&](kvtgame::CStaticObject3D* model, bool on) {
        return Draws([&] {
            const SLineSegment line{{model}, on};
            line.RenderIfShown();
            line.RenderRed();
            line.RenderGreen();
            const SLinePoint point{{model}, nullptr, on};
            point.Render();
            point.RenderRed();
            SCloseBookButton{nullptr, model, second, on}.Render();
        });
    };
    // Switched off, the line and the point together leave one plain draw, and the button shows its
    // other model. Switched on, each of the six calls draws the first model.
    EXPECT_EQ(all(first, false), L"plain S_Stone1, plain S_Stone2, ");
    EXPECT_EQ(all(first, true),
              L"plain S_Stone1, tinted S_Stone1, tinted S_Stone1, tinted S_Stone1, tinted S_Stone1, plain S_Stone1, ");
    EXPECT_EQ(all(nullptr, true), L"");
    EXPECT_EQ(Draws([&] { SOverlayPiece{{first}, nullptr, 0.5f}.Render(); }), L"plain S_Stone1, glow S_Stone1, ");
}

TEST_F(SceneKit, APairMovesTogetherAlsoWhenOneIsMissing)
{
    // The third stone's model is null. The second pass uses another x, so values left from the
    // first pass cannot satisfy it.
    for (kvtgame::CStaticObject3D* first : {Scene->Stones[0].Object, Scene->Stones[2].Object})
    {
        const float x = first ? 3 : 4;
        const SPiecePair pair{{first}, Scene->Stones[1].HitMesh};
        pair.SetPosition3D({x, 7, -2});
        pair.SetAngleAxisY(x);
        EXPECT_EQ(pair.GetPositionXZ(), first ? Vec3(x, 0, -2) : Vec3());
        EXPECT_EQ(pair.GetSecondPositionXZ(), Vec3(x, 0, -2));
        EXPECT_EQ(pair.Second->GetAngleAxisY(), x);
    }
}

TEST_F(SceneKit, AFlyingPieceTakesWhatBelongsToItAlongAndMayBeSentOnWhereItLands)
{
    kvtgame::CStaticObject3D *model = Scene->Stones[0].Object, *shadow = Scene->Stones[1].Object;
    std::array pieces{CFlyingPiece(model, nullptr, {shadow, nullptr}), CFlyingPiece()};
    const Vec3 home{-20, 0, 0}, bowl{120, 0, 100};
    // Building the piece has already brought the shadow from its own place at 20 to the model's.
    // The null companion is skipped.
    EXPECT_EQ(PlaceOf(shadow), home);

    int landings = 0;
    const auto comesBack = [&](CFlyingPiece& piece) {
        if (landings++ == 0)
        {
            EXPECT_EQ(PlaceOf(model), bowl);
            // Sent on from inside the landing call, the piece is flying again before FlyAll
            // answers, so the first answer is true. The second landing sends it nowhere, and the
            // answer is false.
            piece.FlyTo(piece.GetHome(), 1);
        }
    };
    pieces[0].FlyTo(bowl, 1);
    EXPECT_TRUE(FlyAll(pieces, 1, comesBack));
    EXPECT_EQ(PlaceOf(shadow), bowl);
    EXPECT_FALSE(FlyAll(pieces, 1, comesBack));
    EXPECT_EQ(PlaceOf(model), home);
    EXPECT_EQ(landings, 2);
}

TEST_F(SceneKit, OwnObjectsAreNullWhenTheyCannotBeLoaded)
{
    EXPECT_TRUE(OwnModel(L"Back_1.KVTM", L"S_Stone1"));
    EXPECT_FALSE(OwnModel(L"Back_1.KVTM", L"S_Stone9"));
    // No points file was written here, so the result is null and the failure is logged.
    EXPECT_FALSE(OwnPoints(L"Back_1.KVTP", L"P_Way"));
    EXPECT_TRUE(Scene.Engine().Log().Contains(L"Load from Back_1.KVTP model P_Way"));
    Scene.Engine().Log().Clear();
}
