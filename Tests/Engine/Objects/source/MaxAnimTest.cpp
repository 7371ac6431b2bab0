/*
 * Checks the animation player CMaxAnim: its ways of playing, its target model, moving corners,
 * baked files and overlay drawing. The fixture writes a small model and an animation, and the
 * render system records draws into Draws instead of the tests looking at a screen; only the test
 * of the corners opens a window. A test loads, starts a mode, moves the time on and then asks
 * DrawnAt for the x of the first draw, which equals 100 times the position in the one-second
 * track.
 */
#include "Objects/source/MaxAnim.h"

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

using kvtmath::Vec3;

namespace {

class MaxAnim : public testing::Test
{
protected:
    MaxAnim()
    {
        WriteFiles(Engine);
        CGlobalRenderSystemGetInstance2()->Record(&Draws);
    }

    // Eleven frames, one second: the box goes from x = 0 to 100 and fades to half; its upper left corner rises and
    // falls back in the middle.
    static void WriteFiles(CTestEngine& engine)
    {
        std::string samples;
        for (int i = 0; i <= 10; ++i)
        {
            samples += "<S v='1 0 0  0 1 0  0 0 1  " + std::to_string(i * 10) + " 0 0'/>";
        }
        // The model's own X of 5 must not show in the results: the samples replace its place, so
        // the first frame is drawn at 0.
        engine.Write(L"Data\\Room.KVTM", "<Models><Model Name='S_Box' X='5' Width='20' Height='20'/></Models>");
        // The dot in the folder name is there on purpose. A baked file's name found by cutting at
        // the first dot of the path would be wrong.
        engine.Write(L"Data\\v1.2\\door.xaf",
                     "<MaxAnimation><SceneInfo frameRate='10' ticksPerFrame='1'/><Node name='Box'><Samples>" + samples +
                         "</Samples><Controller name='Visibility'><Keys><Key t='0' v='1'/><Key t='10' v='0.5'/></Keys>"
                         "</Controller><Controller name='Vertex 0'><Keys><K t='2' v='-10 10 0'/>"
                         "<K t='4' v='-10 30 0'/></Keys></Controller></Node></MaxAnimation>");
    }

    // The attributes go into the Anim element, not into Properties. The result is that of
    // Anim.Load, with 0 for success.
    int32_t Load(const std::string& attributes = "", const std::string& file = "Data/v1.2/door.xaf")
    {
        TiXmlDocument document;
        document.Parse(("<Properties NameModel='S_Box'><Anim FileAnim='" + file + "' NameAnim='Box' " + attributes +
                        "/></Properties>")
                           .c_str());
        return Anim.Load(document.RootElement(), L"Room.KVTM", 0);
    }
    // Clears the record first, so only this one Render counts. The value -1 means that nothing was
    // drawn; the box itself never goes below 0.
    float DrawnAt()
    {
        Draws.clear();
        Anim.Render();
        return Draws.empty() ? -1 : Draws[0].World.m[12];
    }

    CTestEngine Engine{L"MaxAnim"};
    std::vector<kvtcore::SDraw> Draws;
    CMaxAnim Anim;
};

}

TEST_F(MaxAnim, PlaysOnceThenIsGone)
{
    ASSERT_EQ(Load(), 0);
    // Loading alone shows nothing; the model appears with Play.
    EXPECT_EQ(DrawnAt(), -1);
    Anim.Play();
    EXPECT_EQ(DrawnAt(), 0);
    Anim.SetAlpha(0.5f);
    Anim.Update(0.25f, nullptr);
    EXPECT_NEAR(DrawnAt(), 25, 1e-3);
    // A quarter of the fade from 1 to 0.5 leaves 0.875, and SetAlpha halves that to 0.4375.
    EXPECT_NEAR(Draws[0].Alpha, 0.4375f, 1e-4);
    Anim.Update(0.75f, nullptr);
    EXPECT_EQ(DrawnAt(), -1);
    EXPECT_EQ(Anim.GetAnimPosition(), Vec3{});
}

TEST_F(MaxAnim, HoldsLoopsAndRunsBack)
{
    ASSERT_EQ(Load("Speed='2'"), 0);
    // A negative speed is ignored and the loaded 2 stays, as the positions below show.
    Anim.SetSpeed(-1);
    Anim.PlayAndHold();
    Anim.Update(0.7f, nullptr);
    EXPECT_NEAR(DrawnAt(), 100, 1e-3);
    Anim.LoadTransformForMesh(); // the scene starts anew
    EXPECT_NEAR(DrawnAt(), 100, 1e-3);

    Anim.PlayLoop();
    Anim.Update(2.1f, nullptr);
    // 2.1 s at double speed are 4.2 s of the track, which is 0.2 s into a new pass.
    EXPECT_NEAR(DrawnAt(), 20, 1e-2);
    Anim.PlayMode(CMaxAnim::ModeLastPass);
    Anim.Update(5, nullptr);
    // The last pass runs to its end and holds there, however long the update is.
    EXPECT_NEAR(DrawnAt(), 100, 1e-3);

    Anim.PlayBack();
    EXPECT_NEAR(DrawnAt(), 100, 1e-3);
    Anim.Update(0.1f, nullptr);
    EXPECT_NEAR(DrawnAt(), 80, 1e-3);
    Anim.Stop();
    EXPECT_EQ(DrawnAt(), -1);
}

TEST_F(MaxAnim, MovesAndDrawsAnotherObjectUntilThatIsDeleted)
{
    ASSERT_EQ(Load(), 0);
    auto bird = std::make_unique<kvtgame::CStaticObject3D>();
    bird->LoadModel(L"Room.KVTM", L"S_Box", 0);
    Anim.SetTargetModel(bird.get());
    // Were the player its own target, moving it would call itself without end. The bird stays the
    // target.
    Anim.SetTargetModel(&Anim); // refused
    Anim.SetToEnd();
    EXPECT_NEAR(bird->GetPosition3D().x, 100, 1e-3);
    EXPECT_NEAR(DrawnAt(), 100, 1e-3);
    Anim.SetRenderModel(false);
    EXPECT_EQ(DrawnAt(), -1);

    // The calls after this must not reach the deleted bird. The player does not fall back on its
    // own model and draws nothing.
    bird.reset();
    Anim.SetRenderModel(true);
    Anim.SetAlpha(1);
    Anim.SetWorldMatrix3D({});
    EXPECT_EQ(DrawnAt(), -1);
}

TEST_F(MaxAnim, CornersMoveBetweenTheirKeys)
{
    CTestEngine window(L"MaxAnim", CTestEngine::WithWindow{});
    WriteFiles(window);
    ASSERT_EQ(Load(), 0);
    // PlayLoop starts a new pass on each call, so the time counts from zero. The box's centre is
    // at time * 100 and its left edge 10 further left; the pixel lies just inside that edge, at a
    // height of 14, above the resting corner at 10. The pixel at 300, 0 serves as background.
    const auto isRaised = [&](float time) {
        Anim.PlayLoop();
        Anim.Update(time, nullptr);
        const STestPicture picture = window.Draw([&] { Anim.Render(); });
        return picture.At(time * 100 - 9, 14) != picture.At(300, 0); // above the upper left corner
    };
    EXPECT_FALSE(isRaised(0.1f));
    EXPECT_TRUE(isRaised(0.4f));
    // The last key is at 0.4 s; after it the corner is back at the model's own height, not held at
    // 30.
    EXPECT_FALSE(isRaised(0.5f));
}

TEST_F(MaxAnim, ABakedFileWinsAndADamagedOneDoesNot)
{
    const auto number = [](auto value) { return std::string(reinterpret_cast<const char*>(&value), sizeof value); };
    std::string frame;
    for (const float value : {7.f, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, 1.f, 0.f, 1.f, 1.f, 1.f, 1.f, 0.f, 0.25f, 0.5f})
    {
        frame += number(value);
    }
    // Six corners, though the model has only four.
    const std::string whole = number(1) + number(0) + number(0) + number(1) + number(0.f) + frame + number(1) +
                              number(6) + std::string(72, '\0');
    Engine.Write(L"Data\\v1.2\\door.Box.anim", whole);
    ASSERT_EQ(Load(), 0);
    Anim.PlayLoop(); // one frame, no time: must end
    // The baked frame lies at x = 7, which the text never gives at its end, so the number tells
    // which file was read.
    EXPECT_EQ(DrawnAt(), 7);

    ASSERT_EQ(Load("", "Data/v1.2/door.Box.anim"), 0); // named itself
    Anim.SetToEnd();
    EXPECT_EQ(DrawnAt(), 7);

    const std::string huge = number(0x7FFFFFFF);
    // In turn: cut within the frame, a huge number of frames, a negative one, and a huge number of
    // corners at byte 88. An empty second member means that no further message is expected.
    const std::pair<std::string, const wchar_t*> damaged[] = {
        {whole.substr(0, 70), L"Error reading Skadr Alpha from .anim file."},
        {huge + whole.substr(4), L"Error reading Skadr Dir from .anim file."},
        {number(-1) + whole.substr(4), L""},
        {whole.substr(0, 88) + huge + whole.substr(92), L""},
    };
    for (const auto& [content, missing] : damaged)
    {
        Engine.Write(L"Data\\v1.2\\door.Box.anim", content);
        // Unlike a file that cannot be found, a damaged baked file does not make loading fail: the
        // text is read and ends at 100.
        ASSERT_EQ(Load(), 0);
        EXPECT_TRUE(Engine.Log().Contains(L"Damaged animation file") && Engine.Log().Contains(missing));
        EXPECT_EQ(Engine.Log().CountProblems(), *missing ? 2 : 1);
        Anim.SetToEnd();
        EXPECT_NEAR(DrawnAt(), 100, 1e-3);
        Engine.Log().Clear();
    }
}

TEST_F(MaxAnim, ItsOwnerMayLetItGlowOrCutAnother)
{
    ASSERT_EQ(Load(), 0);
    Anim.RenderAsOverlay(1);
    Anim.RenderTruncateTexture();
    EXPECT_TRUE(Draws.empty()) << "It has not begun";
    Anim.SetToEnd();
    Anim.SetAlpha(0.5f);
    Anim.RenderAsOverlay(0.8f);
    Anim.RenderAsOverlay(2); // as bright as the frame
    Anim.RenderTruncateTexture();
    ASSERT_EQ(Draws.size(), 3u);
    EXPECT_EQ(Draws[0].Kind, kvtcore::EDraw::Overlay);
    // The argument 0.8 is halved once, to 0.4. The argument 2 gives the frame's own alpha, 0.5
    // from the track times 0.5 from SetAlpha, and so the fainter glow.
    EXPECT_EQ(Draws[0].Alpha, 0.4f);
    EXPECT_EQ(Draws[1].Alpha, 0.25f);
    EXPECT_EQ(Draws[2].Kind, kvtcore::EDraw::Mask);
}

TEST_F(MaxAnim, FailsWithoutItsFile)
{
    EXPECT_EQ(Load("", "gone.xaf"), KVT_FAIL);
    EXPECT_EQ(Load("", ""), KVT_FAIL);
    EXPECT_TRUE(Engine.Log().Contains(L"FileAnim or NameAnim in MaxAnim is empty"));
    Engine.Log().Clear();
    // Playing and drawing after a failed load must do no harm; there is nothing to check but that
    // it returns.
    Anim.Play();
    Anim.Render();
}

TEST_F(MaxAnim, PlayersDoNotMoveEachOtherInACircle)
{
    ASSERT_EQ(Load(), 0);
    CMaxAnim second, third;
    second.SetTargetModel(&Anim);
    third.SetTargetModel(&second);
    // This link would close the circle through second and back to Anim. It is refused, so third
    // stays at its place and Anim still draws itself.
    Anim.SetTargetModel(&third);
    Anim.SetToEnd();
    EXPECT_EQ(DrawnAt(), 100);
    EXPECT_EQ(third.GetPosition3D(), Vec3{});
}
