/*
 * Runs objects that move, bend or exchange their models and compares their draws with values
 * worked out by hand. Each test starts an object from an XML string, lets time pass with Run or
 * Update and then reads the place, the names or the whole draws. The seconds add up within a test,
 * so the checks depend on the order of the steps. Where chance plays a part, the tests fix it
 * through equal limits, wait for an event or check only a range.
 */
#include "Engine/Objects/source/EffectStage.h"
#include "Objects/source/Derevo.h"
#include "Objects/source/Glaza.h"
#include "Objects/source/LuchiPil.h"
#include "Objects/source/Morfing.h"
#include "Objects/source/MoveMask.h"
#include "Objects/source/ROMoveSpline.h"
#include "Objects/source/ROOtragenie.h"
#include "Objects/source/ROPlavaet.h"
#include "Objects/source/ROSimpleDerevo.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <numbers>

using kvtmath::Vec3;

namespace {

using MovedModels = CEffectStage;

// Builds a tree of two bones, a trunk that carries a crown, under the given forces. An empty
// string for them makes a tree without wind.
std::string Tree(const std::string& forces, const std::string& resistance = "0.02")
{
    return "<P KoefSopr='" + resistance + "'>" + forces +
           "<Korni><Koren NameModel='Trunk' KoefUprugosti='0.5' SilaUprugosti='20'><Child NameModel='Crown'/></Koren>"
           "</Korni></P>";
}

const std::string Gusts = "<Veter MinDTime='4' MinTimeSila='4' MinSila='0.02'><Dir x='1'/></Veter>";

}

TEST_F(MovedModels, ASignSwingsAboutItsPivotAndNoFurther)
{
    CROSimpleDerevo sign;
    Start(sign, "<P NameModel='A' Amplituda='10' Chastota='2' dAlpha='0'/>");
    float widest = 0;
    for (int i = 0; i < 100; ++i)
    {
        Run(sign, 0.1f);
        // The matrix element is the sine of the angle, so asin gives radians, turned into degrees
        // below. The tolerance leaves room for a peak that falls between two samples.
        widest = std::max(widest, std::abs(std::asin(Draw(sign).at(0).World.m[2])));
        // Checked at every step: turning about any point but the pivot would shift this place.
        ASSERT_EQ(Where(sign), (Vec3{100, 0, 50}));
    }
    EXPECT_NEAR(widest * 180 / std::numbers::pi, 10, 0.05);
}

TEST_F(MovedModels, ABoatFloatsOnTwoWavesBetweenThePixels)
{
    CROPlavaet boat;
    Start(boat, "<P NameModel='A'><PropertiesX dAlpha='0'/><PropertiesZ Amplituda='3' Chastota='1' dAlpha='1'/></P>");
    Run(boat, 1);
    // The X wave takes its size of 4 and its phase of 0.5 after one second from defaults. For Z
    // the phase is 1 * 1 + dAlpha = 2, so z is 50 + 3 * 0.909 = 52.73, not rounded to a whole
    // pixel.
    EXPECT_NEAR(Where(boat).x, 100 + 4 * std::sin(0.5f), 0.01);
    EXPECT_NEAR(Where(boat).z, 50 + 3 * std::sin(2.f), 0.01);
}

TEST_F(MovedModels, AReflectionIsStillAtTheWaterlineAndRipplesBelow)
{
    CROOtragenie water;
    Start(water, "<P NameModel='Water' Amplituda='4' StopProcent='200' Skorost='1' KoefSdvigAmplituda='1'/>");
    Run(water, 0.04f);
    const kvtcore::SDraw draw = Draw(water).at(0);
    EXPECT_EQ(draw.Alpha, 0.85f);
    // The upper left corner lies on the waterline and must not move at all.
    EXPECT_EQ(draw.Vertices.front().Place, (Vec3{90, 0, 0}));
    // 60 corners make 13 half waves; at the lower edge the ripple has half of its strength.
    EXPECT_NEAR(draw.Vertices.back().Place.x, 110 + 2 * std::sin(0.04 - 13 * std::numbers::pi), 0.001);
    EXPECT_EQ(draw.Vertices.back().Place.z, -100);
}

TEST_F(MovedModels, AMaskFollowsThePointerSlowlyAndWithinItsLimits)
{
    CMoveMask mask;
    Start(mask, "<P NameModel='A' IsReg='1' MaxX='30'/>");
    Engine.Cursor()->SetPosition3D({1000, 0, 0});
    mask.Update(0.04f, Engine.Cursor());
    // One short update brings the mask only 10 nearer to a pointer that is 900 away.
    EXPECT_NEAR(Where(mask).x, 110, 0.01);
    // The last pointer place stays the goal when no cursor is given. MaxX stops x at 100 + 30,
    // while z arrives at the pointer's 0.
    Run(mask, 1); // without a cursor
    EXPECT_EQ(Where(mask), (Vec3{130, 0, 0}));
}

TEST_F(MovedModels, AFidgetFlitsUntilItIsCaught)
{
    CMorfing fidget;
    Start(fidget, "<P NameModel='A' NameModel2='B' T1='4' T2='4'/>");
    Run(fidget, 1.9f);
    EXPECT_EQ(Shown(fidget), L"A");
    Run(fidget, 1.1f);
    fidget.SetAlpha(0.5f);
    // At 3 s the change from A to B is half done. Each has 0.5, and SetAlpha makes that 0.25.
    EXPECT_NEAR(Draw(fidget).at(0).Alpha, 0.25, 0.01);
    EXPECT_NEAR(Draw(fidget).at(1).Alpha, 0.25, 0.01);
    fidget.SetAlpha(1);
    Run(fidget, 1.5f);
    EXPECT_EQ(Shown(fidget), L"B");

    // Once caught, B is at full strength after 0.5 s, A alone is half faded after 2.5 s, and after
    // 3.1 s nothing is left. The place can still be asked for then.
    fidget.PlayFoundEffect();
    Run(fidget, 0.5f);
    EXPECT_NEAR(Draw(fidget).back().Alpha, 1, 0.01);
    EXPECT_EQ(Draw(fidget).back().Model, L"B");
    Run(fidget, 2);
    EXPECT_EQ(Shown(fidget), L"A");
    EXPECT_NEAR(Draw(fidget).at(0).Alpha, 0.5, 0.01);
    Run(fidget, 0.6f);
    EXPECT_EQ(Shown(fidget), L"");
    EXPECT_EQ(fidget.GetModelPosition3D(), (Vec3{100, 0, 50}));
}

TEST_F(MovedModels, EyesBlinkByBothClocksAndKeepTheirPlaces)
{
    CGlaza eyes;
    Start(eyes, "<P NameModel='A' NameModelOpen='B' TimeStartMax='1' TimeBlinkMax='2' TimeDoubleBlinkMin='2.3' "
                "TimeDoubleBlinkMax='2.3' TimeEyesCloseMin='0.1' TimeEyesCloseMax='0.1'/>");
    // The seconds add up: the eyes are shut at 3.05, 3.35 and 5.07 s and open in between. The
    // first and last belong to blinks 2 s apart, the middle one to the double blink. Shut lasts
    // only 0.1 s, so a changed step easily misses it.
    for (const auto& [seconds, shown] :
         {std::pair{2.95f, L"B"}, {0.1f, L"A"}, {0.15f, L"B"}, {0.15f, L"A"}, {1.5f, L"B"}, {0.22f, L"A"}})
    {
        Run(eyes, seconds);
        EXPECT_EQ(Shown(eyes), shown) << seconds;
        // Each picture keeps its own x, 100 for the shut and 110 for the open eyes.
        EXPECT_EQ(Where(eyes).x, shown[0] == L'A' ? 100 : 110);
    }
}

TEST_F(MovedModels, DustDriftsThroughRaysThatWaver)
{
    Engine.WritePicture(L"dust.png", 4, 4, 0xFFFFFFFF);
    CLuchiPil rays;
    Start(rays, "<P NameModel='A' TexturePil='dust.png'><Pil du='0.5' su='3' Speed='0.25'/><Pil/>"
                "<Luchi MinDTime='5' MaxDTime='6' MinAlpha='0.2' MaxAlpha='0.21' Speed='0.5'/></P>");
    Run(rays, 1);
    rays.SetAlpha(0.5f);
    const std::vector<kvtcore::SDraw> draws = Draw(rays);
    ASSERT_EQ(draws.size(), 3u);
    // The rays sink by 0.5 per second from 1 to 0.5, and SetAlpha halves that for the dust as
    // well.
    EXPECT_NEAR(draws[1].Alpha, 0.25, 0.001);
    EXPECT_EQ(draws[1].World, draws[0].World);
    EXPECT_EQ(draws[1].Vertices[1].U, 1);
    // The dust has its own texture coordinates: du + su * U = 0.5 + 3 * 1 = 3.5, and V drifts by
    // 0.25 in one second.
    EXPECT_EQ(draws[1].Vertices[1].SecondU, 3.5f);
    EXPECT_NEAR(draws[1].Vertices[1].SecondV, -0.25, 0.001);
    Run(rays, 2);
    // By now the rays have reached their goal between 0.2 and 0.21, which is halved too.
    EXPECT_NEAR(Draw(rays).at(0).Alpha, 0.1, 0.006);
}

TEST_F(MovedModels, ATreeBendsWithTheWindAndCarriesItsCrown)
{
    // The same 3 s in short and in long frames must both end in a moderate bend.
    for (const float frame : {0.01f, 0.05f})
    {
        CDerevo tree;
        Start(tree, Tree(Gusts, "0.5")); // so much resistance would throw a bone back in a long frame
        EXPECT_EQ(Shown(tree), L"CrownTrunk");
        for (float time = 0; time < 3; time += frame)
        {
            tree.Update(frame, nullptr);
        }
        // The crown is drawn first, so this is its place, the upper end of the trunk.
        const Vec3 joint = Where(tree);
        EXPECT_LT(joint.x, 98); // the direction is where the wind comes from
        EXPECT_GT(joint.x, 85);
        // The trunk turns but does not stretch: its end stays 100 from the foot.
        EXPECT_NEAR(kvtmath::Distance2D(joint, {100, 0, 0}), 100, 0.01);
    }
}

TEST_F(MovedModels, ATreeSeenFromNearBendsNoFurther)
{
    CDerevo tree, near;
    Start(tree, Tree(Gusts));
    Start(near, Tree(Gusts));
    near.SetWorldMatrix3D(kvtmath::ScaleMatrix4x4({2, 1, 2}));
    Run(tree, 3);
    Run(near, 3);
    // The scene is scaled by two, so the crown is twice as far across, but the bend itself must be
    // the same.
    EXPECT_NEAR(Where(near).x, Where(tree).x * 2, 0.01);
}

TEST_F(MovedModels, APushedTreeComesToRest)
{
    CDerevo tree;
    Start(tree, Tree(""));
    // No bone has this name. The push is ignored, and asking for its matrix below gives a default
    // one.
    tree.PushBone(L"Nobody", {1, 0, 0}, 1, 1);
    tree.PushBone(L"Trunk", {-1, 0, 0}, 0.03f, 1);
    Run(tree, 1);
    // A push with direction -1 moves the crown to larger x, since the direction tells where the
    // force comes from, as with the wind.
    EXPECT_GT(tree.GetBoneMatrix(L"Crown").m[12], 105);
    Run(tree, 10);
    EXPECT_NEAR(tree.GetBoneMatrix(L"Crown").m[12], 100, 0.1);
    EXPECT_EQ(tree.GetBoneMatrix(L"Nobody"), kvtmath::Mat4{});
}

TEST_F(MovedModels, ABirdFliesItsPathStaysAwayAndComesAgain)
{
    CROMoveSpline bird;
    Start(bird, "<P><Model Model='F' CountKadr='3' TimeAnim='0.3' Spline='Way'/>"
                "<Move TimeMove='1' Rand='0' TimeStop1='2' TimeStop2='2' MinScale='1' MaxScale='2'/></P>");
    // Flies the first pass to its end in steps of 0.01 s, so the 2 s of absence that follow are
    // timed as finely.
    while (!Shown(bird).empty())
    {
        Run(bird, 0.01f);
    }
    Run(bird, 1.9f);
    EXPECT_EQ(Shown(bird), L"");
    Run(bird, 0.6f);
    // At 2.5 s the bird is 0.5 s into a new pass, halfway along the first leg; TimeMove counts for
    // one leg, not for the whole path.
    EXPECT_NEAR(Where(bird).x, 50, 2);
    const std::wstring frame = Shown(bird);
    Run(bird, 1);
    // A round of three pictures takes 0.3 s. One second is three rounds and a third, so the
    // picture must differ.
    EXPECT_NE(Shown(bird), frame);
    EXPECT_NEAR(Where(bird).z, 50, 2);
    // At 1.5 s of a 3 s pass the scale is halfway from 1 to 2.
    EXPECT_NEAR(Draw(bird).at(0).World.m[0], 1.5, 0.02);
    Run(bird, 1.6f);
    EXPECT_EQ(Shown(bird), L"");
}

TEST_F(MovedModels, ABirdOfOneModelFliesByItsPictures)
{
    for (const wchar_t* picture : {L"wing1.tga", L"wing2.tga"})
    {
        Engine.WritePicture(picture, 2, 2, 0xFFFFFFFF);
    }
    CROMoveSpline bird;
    Start(bird, "<P><Model Model='A' Texture='wing' CountKadr='2' TimeAnim='1' Spline='Way'/><Move Loop='1'/></P>");
    Run(bird, 0.3f);
    // TimeAnim is the time for both pictures together, 0.5 s each: 0.3 s shows the first, 0.7 s
    // the second.
    EXPECT_EQ(Draw(bird).at(0).Texture, L"wing1.tga");
    Run(bird, 0.4f);
    EXPECT_EQ(Draw(bird).at(0).Texture, L"wing2.tga");
}

TEST_F(MovedModels, ABirdThatFliesEitherWayFacesItsWay)
{
    CROMoveSpline bird;
    // Without pauses there is always something to draw, which the at(0) below needs.
    Start(bird, "<P><Model Model='A' Spline='Uneven'/><Move TimeMove='0.2' TimeStop1='0' TimeStop2='0'/></P>");
    int there = 0, back = 0;
    for (int step = 0; step < 400; ++step)
    {
        const kvtmath::Mat4 before = Draw(bird).at(0).World;
        Run(bird, 0.03f);
        const kvtmath::Mat4 after = Draw(bird).at(0).World;
        const float way = after.m[12] - before.m[12];
        if (before.m[0] == after.m[0] && std::abs(way) < 500) // else a new pass has begun
        {
            // The sign of m[0] tells which way the bird is mirrored and must agree with its step;
            // a step of zero passes.
            ASSERT_GE(way * after.m[0], 0);
            ++(way > 0 ? there : back);
        }
    }
    // Without these two counts the test would also pass if the bird flew only one way.
    EXPECT_GT(there, 50);
    EXPECT_GT(back, 50);
}

TEST_F(MovedModels, AClosedPathHasNoEndAndIsFlownHeadFirst)
{
    CROMoveSpline fish;
    Start(fish, "<P><Model Model='A' Spline='Way'/><Move TimeMove='1' Loop='1' SmoothDir='1'/></P>");
    Run(fish, 0.98f);
    const Vec3 place = Where(fish);
    Run(fish, 0.01f);
    const kvtmath::Mat4 world = Draw(fish).at(0).World;
    const Vec3 way = Where(fish) - place;
    // The step is not normalised, so the product tests its length as well as its direction.
    EXPECT_GT(kvtmath::Dot({world.m[8], 0, world.m[10]}, way), 0.99);
    // 0.98 + 0.01 + 3.99 = 4.98 s, one full round of 4 s after the first place was taken.
    Run(fish, 3.99f);
    EXPECT_LT(kvtmath::Distance2D(Where(fish), place), 0.5);
}

TEST_F(MovedModels, AScriptSendsAnotherObjectAlongOnce)
{
    CROMoveSpline mover;
    Start(mover, "<P><Model Model='A' Spline='Uneven'/><Move TimeMove='1'/></P>");
    auto parcel = std::make_unique<kvtgame::CStaticObject3D>();
    parcel->LoadModel(L"Stage.KVTM", L"B", 0);
    mover.SetTargetModel(parcel.get());
    // Refused: the parcel stays the target, or B would not be shown below.
    mover.SetTargetModel(&mover);
    mover.PlayMode(0);
    Run(mover, 1.05f);
    EXPECT_EQ(Shown(mover), L"B");
    // With a first leg of 1000 and a second of 100, 0.05 s at the plain pace add 5, at twice the
    // pace about 10, and at ten times 50.
    EXPECT_NEAR(Where(mover).x, 1009, 1.5); // the short leg begins at twice its pace, not at ten times
    // The stop does not break off the pass; the parcel flies on to the end of the path and stays
    // there.
    mover.StopMode(0);
    Run(mover, 10);
    EXPECT_EQ(Where(mover), (Vec3{2100, 0, 0}));
    mover.LoadTransformForMesh(); // the scene begins anew
    EXPECT_EQ(Where(mover), (Vec3{110, 0, 50}));
    // With the parcel deleted the mover must not touch it again and shows its own model.
    parcel.reset();
    EXPECT_EQ(Shown(mover), L"A");
}
