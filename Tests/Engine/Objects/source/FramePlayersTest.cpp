/*
 * Checks the effects that show one model after another: flip books, loops with rests, animations
 * from a file, figures with several habits, and the jellyfish that swims by strokes. Most tests
 * compare a film, a string with one digit for the frame seen after each equal step of time. The
 * steps are chosen to fall inside a frame and not on its edge, so small rounding errors do not
 * change the film.
 */
#include "Engine/Objects/source/EffectStage.h"
#include "Objects/source/AnimObject3D.h"
#include "Objects/source/Meduza.h"
#include "Objects/source/ROAnimModelLoop.h"
#include "Objects/source/ROModelAnimatoinList.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <set>

using kvtmath::Vec3;

namespace {

struct FramePlayers : CEffectStage
{
    // The last digit of the frame on show, or '-', after each of so many steps.
    static std::wstring Film(kvtgame::CBaseObject& effect, int steps, float seconds)
    {
        std::wstring film;
        for (int i = 0; i < steps; ++i)
        {
            Run(effect, seconds);
            // The dash in front keeps back() valid when nothing is drawn, and is then itself the
            // answer.
            film += (L"-" + Shown(effect)).back();
        }
        return film;
    }
};

}

TEST_F(FramePlayers, AFlipBookPlaysAsItsPropertiesSay)
{
    // Each step of 0.39 seconds leads one frame on. Played back, the book starts at 3, so the
    // first step already shows 2. Up and down shows the end frame twice, 1 2 3 3 2, while the loop
    // goes from 3 straight to 1. The last case shows that words compare exactly, and that even an
    // unknown OnStart keeps Infinity from starting the book.
    const std::pair<const char*, const wchar_t*> cases[] = {
        {"OnStart='Play'", L"2333"}, {"OnStart='PlayBack'", L"2111"},
        {"Infinity='1'", L"2312"},   {"OnStart='PlayLoopUpDown'", L"2332"},
        {"Infinity='3'", L"2132"},   {"OnStart='play' Infinity='1'", L"1111"},
    };
    for (const auto& [start, film] : cases)
    {
        CSimpleFrameAnim book;
        Start(book, std::string("<P TemplateModelName='F' NumOfFrames='3' SetFactorSpeed='1' ") + start + "/>");
        EXPECT_EQ(Film(book, 4, 0.39f), film) << start;
    }
}

TEST_F(FramePlayers, ScriptsStopAndResumeAFlipBook)
{
    CSimpleFrameAnim book;
    Start(book, "<P TemplateModelName='F' NumOfFrames='3' SetFactorSpeed='1' Overlay='0.5'/>");
    book.PlayMode(0);
    Run(book, 0.5f);
    book.PlayMode(0); // plays already
    // Half a second led to frame 2. Had the second PlayMode(0) started the book again, it would
    // stop at frame 1.
    book.StopMode(0);
    EXPECT_EQ(Film(book, 1, 1), L"2");
    book.PlayMode(4);
    // Mode 4 goes on from where the book stopped: 0.5 + 0.3 seconds at three frames a second is
    // the third frame. From the beginning it would still be the first.
    EXPECT_EQ(Film(book, 1, 0.3f), L"3");
    book.StopMode(2);
    book.PlayMode(-1);
    // StopMode(2) goes back to the first frame, and PlayMode(-1) sets nothing going.
    EXPECT_EQ(Film(book, 1, 1), L"1");

    book.SetAlpha(0.5f);
    EXPECT_EQ(Draw(book).at(0).Kind, kvtcore::EDraw::Overlay);
    // The book's alpha multiplies the overlay from its properties: 0.5 * 0.5.
    EXPECT_EQ(Draw(book).at(0).Alpha, 0.25f);
}

TEST_F(FramePlayers, AFlipBookTakesFurtherFramesAndShinesAsMuchAsItsOwnerSays)
{
    kvtgame::CStaticObject3D bird;
    ASSERT_TRUE(bird.LoadModel(L"Stage.KVTM", L"A", 0));
    CSimpleFrameAnim book;
    Start(book, "<P TemplateModelName='F' NumOfFrames='2'/>");
    book.AddFrameCopy(&bird);
    book.AddFrameCopy(nullptr);
    book.StopAtEnd();
    // The copy stands last, after F01 and F02, and the null pointer has added no empty frame
    // behind it.
    EXPECT_EQ(Shown(book), L"A");

    book.SetOverlayAlpha(0.5f);
    // A value out of range is ignored and not cut to 1, so the 0.5 set before remains.
    book.SetOverlayAlpha(1.5f);
    EXPECT_EQ(book.GetOverlayAlpha(), 0.5f);
    EXPECT_EQ(Draw(book).at(0).Kind, kvtcore::EDraw::Overlay);
}

TEST_F(FramePlayers, MirroredFramesAndHitMeshesGoWithTheBook)
{
    Engine.Write(L"Stage.KVTT", "<Meshes><Mesh Name='T' Width='10' Height='10' DX='10'/></Meshes>");
    Engine.Write(L"Wings.xml", "<Animation><Frames FileName='Stage.KVTM'><F ModelName='A' FlipX=''/></Frames>"
                               "<hitFrames FileName='Stage.KVTT'><F ModelName='T' FlipX=''/></hitFrames></Animation>");
    CSimpleFrameAnim book;
    book.LoadAnimationFile(L"Wings.xml", 0);
    book.LoadTransformForMesh();
    EXPECT_EQ(Draw(book).at(0).World.m[0], -1);
    book.SetScaleFactor(2);
    book.SetPosition3D({30, 0, 0});
    book.SetWorldMatrix3D(kvtmath::TranslationMatrix4x4({0, 0, 200}));
    EXPECT_EQ(Draw(book).at(0).World.m[0], -2);
    EXPECT_EQ(Where(book), (Vec3{30, 0, 200}));
    // The hit mesh is centred on 10 and 10 wide. Mirrored and doubled it lies from -30 to -10, and
    // with the book at 30 from 0 to 20. Without the mirroring it would begin at 40, the point
    // tried next.
    EXPECT_TRUE(book.HitTest({20, 0, 200}));
    EXPECT_FALSE(book.HitTest({40, 0, 200}));

    Engine.Write(L"Things.xml",
                 "<Objects><Object Type='frame_anim' NameObj='Moth'><Properties>"
                 "<Frames FileName='Stage.KVTM'><F ModelName='B'/></Frames></Properties></Object></Objects>");
    // The name is found whatever its case, and the frames loaded replace those the book had.
    EXPECT_TRUE(book.LoadFromFile(L"Things.xml", L"moth", 0));
    EXPECT_EQ(Shown(book), L"B");
    EXPECT_FALSE(book.LoadFromFile(L"Things.xml", L"Bat", 0));
    EXPECT_TRUE(Engine.Log().Contains(L"Bat not found"));
    Engine.Log().Clear();
}

TEST_F(FramePlayers, ALoopRestsAfterEachPassInEitherDirection)
{
    CROAnimModelLoop vane;
    Start(vane, "<P NameModel='F' CountKadr='3' CountKadrSek='1' TimeStop='2'/>");
    // Half a second ahead, so that the steps of one second look at the middle of each frame.
    Run(vane, 0.5f);
    // Frames 2 and 3, two seconds of rest with nothing drawn, and then the next pass from frame 1.
    EXPECT_EQ(Film(vane, 6, 1), L"23--12");
    EXPECT_EQ(Where(vane).x, 102);
    vane.Pause();
    EXPECT_EQ(Film(vane, 2, 1), L"22");
    vane.UnPause();
    EXPECT_EQ(Film(vane, 1, 1), L"3");

    vane.StopMode(1);
    vane.Pause();
    vane.UnPause();
    // A pause and its end do not wake a loop that was stopped; it stays on its first frame.
    EXPECT_EQ(Film(vane, 2, 1), L"11");
    vane.PlayMode(1);
    Run(vane, 0.5f);
    // Mode 1 runs backwards: frame 3 was on show before the film began, and the rest now follows
    // frame 1.
    EXPECT_EQ(Film(vane, 6, 1), L"21--32");
}

TEST_F(FramePlayers, ALoopOfLightIsDrawnTwice)
{
    CROAnimModelLoop flame;
    Start(flame, "<P NameModel='F' CountKadr='3' CountKadrSek='1' Overlay='1' Alpha='0.5'/>");
    ASSERT_EQ(Shown(flame), L"F01F01");
    // The first draw is the plain frame; the second lays the same frame over it as light, with
    // Overlay times Alpha as its strength.
    EXPECT_EQ(Draw(flame)[1].Kind, kvtcore::EDraw::Overlay);
    EXPECT_EQ(Draw(flame)[1].Alpha, 0.5f);
}

TEST_F(FramePlayers, AnAnimationPlaysWhereItsModelStands)
{
    CAnimObject3D crane;
    ASSERT_EQ(Start(crane, "<P NameModel='B' NameAnimXml='Habits.xml' NameAnim='Stretch'/>"), 0);
    EXPECT_EQ(Where(crane), (Vec3{110, 0, 50}));
    crane.StopMode(0); // it is endless
    EXPECT_EQ(Film(crane, 4, 0.35f), L"2312");
    // Model B gives the starting place and the frames keep their distances to each other: F02
    // stands 102 - 100 = 2 beyond F01, so 110 becomes 112.
    EXPECT_EQ(Where(crane), (Vec3{112, 0, 50}));
    crane.StopMode(1);
    EXPECT_EQ(Film(crane, 1, 0.35f), L"2");
    crane.PlayMode(1);
    // Mode 1 begins again from the first frame and plays a single time, staying on the last.
    EXPECT_EQ(Film(crane, 4, 0.35f), L"2333");
}

TEST_F(FramePlayers, ABlendedAnimationLeavesTheGridOfPixelsAndTellsWhenItHasEnded)
{
    constexpr int plays = 0, ended = 2;
    CAnimObject3D crane;
    EXPECT_EQ(crane.IsState(), ended) << "There is nothing to play yet";
    Start(crane, "<P NameModel='B' NameAnimXml='Habits.xml' NameAnim='Stretch' Infinity='0' Blend='1'/>");
    crane.AddPositionX3D(0.25f);
    // At rest the quarter is lost, as the model is drawn on whole pixels; once the blended
    // animation plays, it shows.
    EXPECT_EQ(Where(crane).x, 110);
    crane.PlayMode(3);
    EXPECT_EQ(Where(crane).x, 110.25f);
    EXPECT_EQ(crane.IsState(), plays);
    EXPECT_EQ(Film(crane, 4, 0.35f), L"2333");
    EXPECT_EQ(crane.IsState(), ended);

    std::vector<kvtcore::SDraw> glow;
    // Recorded by hand, since Draw would call Render and not RenderAsOverlay.
    CGlobalRenderSystemGetInstance2()->Record(&glow);
    crane.RenderAsOverlay(0.5f);
    CGlobalRenderSystemGetInstance2()->Record(nullptr);
    EXPECT_EQ(glow.at(0).Model, L"F03");
    EXPECT_EQ(glow.at(0).Kind, kvtcore::EDraw::Overlay);
    EXPECT_EQ(glow.at(0).Alpha, 0.5f);
}

TEST_F(FramePlayers, AFigureKeepsItsAnswerForTheClickAndSurvivesALostHabit)
{
    CROModelAnimatoinList porter;
    Start(porter, "<P><Pos NameModel='B'/><Model NameModel='A' T1='1' T2='1'/><Anim Name='Lost'/>"
                  "<Anim Name='Yawn' File='Data/Animation/Habits.xml' Click='2'/><Anim Name='Stretch'/></P>");
    Engine.Log().Clear();
    EXPECT_EQ(Where(porter), (Vec3{110, 0, 50}));
    std::set<std::wstring> seen;
    for (int i = 0; i < 200; ++i)
    {
        Run(porter, 0.1f);
        seen.insert(Shown(porter));
    }
    // Twenty seconds hold many turns of rest and play. G01 must not appear, as Yawn answers the
    // click only, and with Lost missing Stretch is the one habit left to play by itself.
    EXPECT_EQ(seen, (std::set<std::wstring>{L"A", L"F01", L"F02", L"F03"}));
    // The answer comes at once and at the porter's place, though G01 stands at 0 in its file.
    porter.PlayMode(0);
    EXPECT_EQ(Shown(porter), L"G01");
    EXPECT_EQ(Where(porter), (Vec3{110, 0, 50}));
    Run(porter, 1.1f);
    porter.StopMode(2);
    // Yawn lasts one second and is over by now. The film of 3.5 seconds is longer than the rest of
    // one second, so without the stop Stretch would show in it.
    EXPECT_EQ(Film(porter, 5, 0.7f), L"AAAAA");
}

TEST_F(FramePlayers, AJellyfishCrossesInStrokesAndGoesWithItsScene)
{
    CMeduza jellyfish;
    Start(jellyfish, "<P TemplateModelName='F' NumOfFrames='3'><PropertiesCMeduza Scale='2' PauseTime='3'/></P>");
    EXPECT_EQ(Draw(jellyfish).at(0).World.m[0], 2);
    Run(jellyfish, 2.9f);
    // At 2.9 seconds the PauseTime of 3 is not yet over, so no stroke has been made.
    EXPECT_EQ(jellyfish.GetStrokeCounter(), 0);
    Run(jellyfish, 0.6f);
    const Vec3 first = Where(jellyfish);
    Run(jellyfish, 1.26f);
    // 1.26 seconds take it one stroke further: 100 up and about 10 to the side.
    EXPECT_NEAR(Where(jellyfish).z - first.z, 100, 2);
    EXPECT_NEAR(Where(jellyfish).x - first.x, 10, 0.2);
    Run(jellyfish, 15);
    // Twelve strokes lead from -384 to 816, where it rests for a while. Two seconds further on it
    // is near the bottom again, on a new crossing.
    EXPECT_EQ(Where(jellyfish).z, -384 + 12 * 100);

    jellyfish.SetAlpha(0.5f);
    jellyfish.SetWorldMatrix3D(kvtmath::TranslationMatrix4x4({0, 0, 7}));
    EXPECT_EQ(Where(jellyfish).z, -384 + 12 * 100 + 7);
    EXPECT_EQ(Draw(jellyfish).at(0).Alpha, 0.5f);
    Run(jellyfish, 2);
    EXPECT_LT(Where(jellyfish).z, -250);
}

TEST_F(FramePlayers, ASceneGivesTheJellyfishAnotherBodyAndItComesAtOnce)
{
    CMeduza jellyfish;
    Start(jellyfish, "<P TemplateModelName='F' NumOfFrames='3'/>");
    auto body = std::make_unique<CSimpleFrameAnim>();
    Start(*body, "<P TemplateModelName='G' NumOfFrames='1'/>");
    // The jellyfish takes over the body, so the pointer here is empty afterwards.
    EXPECT_EQ(jellyfish.AttachFrameAnim(std::move(body)), 8);
    jellyfish.SetAnimScale(3);
    Run(jellyfish, 0.5f);
    // Half a second is enough for the first stroke, so with a new body it does not wait out a
    // pause first.
    EXPECT_EQ(jellyfish.GetStrokeCounter(), 1);
    EXPECT_EQ(Shown(jellyfish), L"G01");
    EXPECT_EQ(Draw(jellyfish).at(0).World.m[0], 3);
    EXPECT_EQ(jellyfish.SetStep(200), 4);
    // The number returned falls as the step grows, 8 before and 4 for a step of 200. A step of 0
    // must still give an ordinary number and not divide by zero.
    EXPECT_GT(jellyfish.SetStep(0), 700);
}
