/*
 * Plays a one-second animation of a box and checks how its tracks change the drawn model, a target
 * and an attached object. The fixture writes the animation as text; a test that writes a baked
 * file under the same name and node must do so before Load, which then reads that file instead.
 * Anim is the player under test, and Follower serves as attached object or as a model to copy.
 */
#include "Objects/source/MaxAnim2.h"

#include "Engine/Objects/source/EffectStage.h"
#include "Tavo/Objects/StaticObject3D.h"

using kvtgame::CStaticObject3D;
using kvtmath::Vec3;

namespace {

// Joins the raw bytes of the values, so the type of each argument sets its width: 1 and 0.f take
// four bytes, '\1' takes one. Changing a literal's type shifts everything behind it in the baked
// file.
template <class... T> std::string Bytes(T... values)
{
    return (std::string(reinterpret_cast<const char*>(&values), sizeof values) + ...);
}

struct MaxAnim2 : CEffectStage
{
    // One second from x = 0 to 100, fading out; the upper left corner rises by 20.
    MaxAnim2()
    {
        // Frame rate and ticks are 1, so key times are seconds. The keys without a place must be
        // passed over, and "Vertex 1" drives Vertices[0].
        Engine.Write(L"door.xaf", R"(<MaxAnimation><SceneInfo frameRate="1" ticksPerFrame="1"/><Node name="Box">
            <Samples><S v="1 0 0 0 1 0 0 0 1 0 0 0"/><S v="1 0 0 0 1 0 0 0 1 100 0 0"/></Samples>
            <Controller name="Visibility"><Keys><Key t="0" v="1"/><Key t="1" v="-1"/></Keys></Controller>
            <Controller name="Vertex 1"><Keys><K t="0"/><K t="0" v="-10 10 0"/><K t="1" v="-10 30 0"/><K t="1"/></Keys>
            </Controller></Node></MaxAnimation>)");
        Follower.LoadModel(L"Stage.KVTM", L"B", 0);
    }
    int32_t Load()
    {
        return Start(Anim, "<P NameModel='A'><Anim FileAnim='door.xaf' NameAnim='Box' AlwaysVisible='1'/></P>");
    }

    CMaxAnim2 Anim;
    // Declared after Anim and so destroyed before it; the player has to cope with losing this
    // object first.
    CStaticObject3D Follower;
};

// Two frames at no rate: z from 0 to 40, the picture half its height down, and a vertex track without places.
const std::string Baked = "KVTANIM2" + Bytes(2, 0, 160, 1.f / 30) + Bytes('\1', 0.f, 0.f, 0.f, 0.f, 0.f, 40.f) +
                          Bytes('\0', '\0', '\2', '\0', '\0') + Bytes('\1', 0.f, 0.5f) + Bytes(1, 0, '\0');

}

TEST_F(MaxAnim2, ChangesOnlyWhatItHasTracksFor)
{
    ASSERT_EQ(Load(), 0);
    Anim.GetModel()->SetScale({2, 1, 2});
    Anim.PlayMode(CMaxAnim2::ModeBackLoop);
    Run(Anim, 1.25f);
    const kvtcore::SDraw draw = Draw(Anim).at(0);
    // The back loop has run 1.25 s and stands at 0.75 s of the track. The last key of -1 counts as
    // 0, so alpha is 1 - 0.75 = 0.25; a straight line down to -1 would give -0.5.
    EXPECT_NEAR(draw.Alpha, 0.25, 0.01);
    // The model's scale doubles the corner's offset of -10 but not the distance travelled. The
    // corner's height is 10 + 0.75 * 20 = 25, doubled to 50, while the next corner has no track
    // and keeps 10 * 2.
    EXPECT_NEAR(draw.Vertices[0].Place.x, 75 - 20, 0.1);
    EXPECT_NEAR(draw.Vertices[0].Place.z, 50, 0.1);
    EXPECT_EQ(draw.Vertices[1].Place.z, 20);
    Anim.SetOverlayAlpha(2); // may brighten a faint frame
    EXPECT_NEAR(Draw(Anim).at(0).Alpha, 0.5, 0.02);

    Anim.Stop(1);
    Run(Anim, 0.5f);
    // A model that is AlwaysVisible stays drawn where Stop left it.
    EXPECT_NEAR(Where(Anim).x, 75, 0.1);
    Anim.StopMode(2); // scripts always stop it at its start
    EXPECT_EQ(Where(Anim).x, 0);
}

TEST_F(MaxAnim2, AttachedObjectsFollowFromTheNextStartByTheirMasks)
{
    ASSERT_EQ(Load(), 0);
    Anim.PlayLoop();
    Anim.AttachObject(&Follower, CMaxAnim2::TakesPosition, true);
    Run(Anim, 0.5f);
    // Still at its own place, because it was attached after the start.
    EXPECT_EQ(Follower.GetPosition3D().x, 110);

    auto gone = std::make_unique<CMaxAnim2>();
    Anim.SetTargetModel(gone.get());
    gone->SetTargetModel(&Anim); // refused: they would fade each other for ever
    gone->PlayMode(CMaxAnim2::ModeLoop);
    Anim.PlayMode(CMaxAnim2::ModeLoop);
    Anim.SetAlpha(1.5f);
    // The target is deleted in mid-play. The player must drop it and go back to its own model A.
    gone.reset();
    Run(Anim, 0.5f);
    EXPECT_NEAR(Follower.GetPosition3D().x, 50, 0.1);
    // The mask names only the position, so neither the track's fade nor the alpha of 1.5 reaches
    // the follower.
    EXPECT_EQ(Follower.GetAlpha(), 1);
    EXPECT_EQ(Shown(Anim), L"A");

    Anim.AttachObject(&Follower, CMaxAnim2::TakesAll, false);
    Run(Anim, 0.25f);
    // Attaching again with another mask also waits for a start: the track has moved on to 75 but
    // the follower has not.
    EXPECT_NEAR(Follower.GetPosition3D().x, 50, 0.1);
    Anim.MergeAttachedObjects(CMaxAnim2::ModeEnd, false, true);
    // Merging applies the end of the track at once with the new mask, alpha included.
    EXPECT_EQ(Follower.GetPosition3D().x, 100);
    EXPECT_EQ(Follower.GetAlpha(), 0);
}

TEST_F(MaxAnim2, WithoutXmlItTakesAnotherModelWhileItMoves)
{
    ASSERT_TRUE(Anim.Init(L"Stage.KVTM", L"A", L"door.xaf", L"Box", 0));
    Anim.PlayLoop();
    Anim.SetModelCopy(&Follower);
    Anim.SetTime(0.5f);
    EXPECT_EQ(Shown(Anim), L"B");
    EXPECT_NEAR(Where(Anim).x, 50, 0.1);
    EXPECT_EQ(Anim.GetAnimUp(), (Vec3{0, 1, 0}));

    const std::vector<kvtcore::SDraw> draws = GetDraws([this] {
        Anim.RenderAsOverlay(0.5f);
        Anim.RenderAsOverlay(2);
        Anim.Stop(1);
        Anim.RenderTruncateTexture(); // it is gone
        Anim.SetAlwaysVisible(true);
        Anim.RenderTruncateTexture();
    });
    ASSERT_EQ(draws.size(), 3u);
    EXPECT_NEAR(draws[0].Alpha, 0.25, 0.01);
    // An argument of 2 gives no more than the frame's own 0.5 here, unlike SetOverlayAlpha, which
    // may go above it.
    EXPECT_NEAR(draws[1].Alpha, 0.5, 0.01);
    EXPECT_EQ(draws[2].Kind, kvtcore::EDraw::Mask);
}

TEST_F(MaxAnim2, ABakedFileIsTakenInPlaceOfTheText)
{
    Engine.Write(L"door.Box.anim2", Baked);
    ASSERT_EQ(Load(), 0);
    Anim.SetToEnd();
    EXPECT_NEAR(Where(Anim).z, 40, 0.01);
    EXPECT_NEAR(Draw(Anim).at(0).Vertices[0].V, -0.5, 0.001);
}

TEST_F(MaxAnim2, ADamagedBakedFileCostsOneLine)
{
    // The three edited files have another signature, a huge number of frames, and a huge count in
    // place of the last nine bytes. The loop adds the file cut at each possible length, the empty
    // one included.
    std::vector<std::string> files = {"KVTANIM1" + Baked.substr(8), "KVTANIM2" + Bytes(INT32_MAX) + Baked.substr(12),
                                      Baked.substr(0, Baked.size() - 9) + Bytes(INT32_MAX)};
    for (size_t size = 0; size < Baked.size(); ++size)
    {
        files.push_back(Baked.substr(0, size));
    }
    for (const std::string& file : files)
    {
        Engine.Write(L"door.Box.anim2", file);
        // All of them must fail with exactly one problem in the log; the text is not used as a
        // substitute.
        EXPECT_EQ(Load(), KVT_FAIL) << file.size();
        EXPECT_EQ(Engine.Log().CountProblems(), 1);
        Engine.Log().Clear();
    }
}
