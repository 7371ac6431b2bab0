/*
 * Checks ReadXaf, which turns an animation file of a modelling program into tracks with one value
 * per frame. The fixture writes a file with a node and its parent and reads it into Tracks, which
 * the tests then inspect. They cover the change of axes, the behaviour outside the keys, the
 * choice between tracks of the same kind, and damaged files.
 */
#include "Objects/source/Keyframes.h"

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

using kvtmath::Vec3;

namespace {

class Keyframes : public testing::Test
{
protected:
    // A node "Box" with this many frames, standing at (frame, 3, 2) in the game's space.
    void Write(int frames, const std::string& controllers, const std::string& parent = "")
    {
        // The twelve numbers of a sample are four rows of three. The second row becomes Direction,
        // the third Up and the last, which starts with the frame number, Position.
        std::string samples;
        for (int i = 0; i < frames; ++i)
        {
            samples += "<S t='0' v='9 9 9  1 2  3 4 5 6 " + std::to_string(i) + " 2 3'/>";
        }
        // Ten frames a second and five ticks a frame, so a key at t='25' belongs to frame 5. The
        // count of 999 is wrong on purpose.
        Engine.Write(L"Data\\a.xaf", "<MaxAnimation><SceneInfo frameRate='10' ticksPerFrame='5'/><Node name='Dad'>" +
                                         parent + "</Node><Node name='Box' parentNode='Dad'><Samples count='999'>" +
                                         samples + "</Samples>" + controllers + "</Node></MaxAnimation>");
        // A failed ASSERT leaves only this helper; the test that called it runs on.
        ASSERT_TRUE(ReadXaf(L"Data\\a.xaf", L"Box", Tracks, Twins::Last));
    }
    static std::string Visibility(const std::string& keys, const std::string& ranges = "")
    {
        return "<Controller name='Box Visibility' " + ranges + "><Keys count='2'>" + keys + "</Keys></Controller>";
    }

    CTestEngine Engine{L"Keyframes"};
    KeyTracks Tracks;
};

}

TEST_F(Keyframes, SamplesAreTurnedIntoTheGamesSpace)
{
    Write(3, "");
    EXPECT_EQ(Tracks.Count, 3); // whatever the file says
    // Three frames have two steps between them, a tenth of a second each.
    EXPECT_FLOAT_EQ(Tracks.Duration, 0.2f);
    // The second and third coordinates change places: (2, 2, 3) in the file becomes (2, 3, 2).
    EXPECT_EQ(Tracks.Position[2], (Vec3{2, 3, 2}));
    EXPECT_EQ(Tracks.Direction[0], (Vec3{1, 3, 2}));
    EXPECT_EQ(Tracks.Up[0], (Vec3{4, 6, 5}));
    EXPECT_TRUE(Tracks.Alpha.empty());
}

TEST_F(Keyframes, TracksGoOnBeyondTheirKeys)
{
    // Keys of value 0 and 1 in the frames 5 and 15 of 40.
    const struct
    {
        // A loop starts again at 0 in frame 16, just after the last key, so it reaches 1 in frame
        // 26 and has 0.1 in frame 27. The relative repeat adds the last value once and not once
        // more per round, so frame 27 has 1.1 again. Linear goes on by 0.1 a frame: 1 + 24 * 0.1 =
        // 3.4 in frame 39.
        const char* Range;
        std::vector<std::pair<int, float>> Frames;
    } cases[] = {
        {"constant", {{0, 0}, {10, 0.5f}, {16, 1}, {39, 1}}},
        {"loop", {{4, 1}, {3, 0.9f}, {16, 0}, {17, 0.1f}, {26, 1}, {27, 0.1f}}},
        {"oscillate", {{4, 0.1f}, {3, 0.2f}, {16, 0.9f}, {25, 0}, {26, 0.1f}}},
        {"linear", {{4, -0.1f}, {0, -0.5f}, {16, 1.1f}, {39, 3.4f}}},
        {"relativeRepeat", {{4, -0.1f}, {16, 1}, {17, 1.1f}, {26, 2}, {27, 1.1f}}},
        {"Loop", {{4, 0}, {16, 1}}}, // words of the modelling program compare exactly
    };
    for (const auto& c : cases)
    {
        const std::string range = c.Range;
        Write(40, Visibility("<Key t='25' v='0'/><Key t='75' v='1'/>",
                             "outOfRangeBefore='" + range + "' outOfRangeAfter='" + range + "'"));
        // The list is filled for all frames, not just for those between the keys.
        ASSERT_EQ(Tracks.Alpha.size(), 40u);
        for (const auto& [frame, value] : c.Frames)
        {
            EXPECT_NEAR(Tracks.Alpha[size_t(frame)], value, 1e-5) << range << " " << frame;
        }
    }
}

TEST_F(Keyframes, ControllersAreKnownByTheirLastWords)
{
    Write(2, "<Controller name='X Scale'><Keys><K t='0' v='9 9 9'/></Keys></Controller>"
             "<Controller name='Box / Scale'><Keys><K t='0' v='1 2 3'/></Keys></Controller>"
             "<Controller name='U Offset'><Keys><Key t='0' v='0.5'/></Keys></Controller>"
             "<Controller name='Position'><Keys><K t='0' v='1 2 3'/></Keys></Controller>"
             "<Controller name='Vertex 7'><Keys><K t='5' v='1 2 3'/></Keys></Controller>");
    EXPECT_EQ(Tracks.Scale[1], (Vec3{1, 3, 2}));
    EXPECT_EQ(Tracks.U[1], 0.5f);
    EXPECT_TRUE(Tracks.V.empty());
    ASSERT_EQ(Tracks.Vertices.size(), 1u);
    // Vertices are numbered from 1 in the file and from 0 here. The key at tick 5 makes frame 1
    // the first one of the track.
    EXPECT_EQ(Tracks.Vertices[0].Number, 6);
    EXPECT_EQ(Tracks.Vertices[0].First, 1);
    EXPECT_EQ(Tracks.Vertices[0].Places[0], (Vec3{1, 3, 2}));
}

TEST_F(Keyframes, TheParentsTracksReplaceTheNodes)
{
    Write(2,
          Visibility("<Key t='0' v='0.1'/>") +
              "<Controller name='U Offset'><Keys><Key t='0' v='0.5'/></Keys></Controller>",
          Visibility("<Key t='0' v='0.2'/>") + Visibility("<Key t='50' v='0.3'/>"));
    // The parent has two visibility tracks, and Twins::Last picks the second. Its only key lies in
    // frame 10 of 2, which is reported, but its value holds for the frames there are.
    EXPECT_EQ(Tracks.Alpha[0], 0.3f);
    // The parent has no such track, so the node keeps its own.
    EXPECT_EQ(Tracks.U[0], 0.5f);
    EXPECT_TRUE(Engine.Log().Contains(L"AnimKeyAlpha out of range"));
    // Must be asked before the second read, because the log is not emptied in between and that
    // read adds the line with this name.
    EXPECT_FALSE(Engine.Log().Contains(L"CMaxAnim2"));
    ASSERT_TRUE(ReadXaf(L"Data\\a.xaf", L"Box", Tracks, Twins::First));
    EXPECT_EQ(Tracks.Alpha[0], 0.2f);
    EXPECT_TRUE(Engine.Log().Contains(L"CMaxAnim2::LoadControlersAnimFromXAF. AnimKeyAlpha out of range"));
    Engine.Log().Clear();
}

TEST_F(Keyframes, DamagedFilesCostTheirAnimation)
{
    Write(3, Visibility("<Key t='-50' v='1'/><Key t='5000' v='0'/>"));
    // The keys fall on frames -10 and 1000 and are pulled to the first and last of the three, with
    // the middle halfway between.
    EXPECT_EQ(Tracks.Alpha, (std::vector<float>{1, 0.5f, 0}));
    EXPECT_TRUE(Engine.Log().Contains(L"AnimKeyAlpha out of range"));
    Engine.Log().Clear();

    // Keys in the wrong order.
    Write(3, "<Controller name='Vertex 1'><Keys><K t='10' v='1 1 1'/><K t='0' v='2 2 2'/></Keys></Controller>");
    // The range comes from the smallest and largest key, not from the first and last in the file.
    EXPECT_EQ(Tracks.Vertices.at(0).First, 0);
    EXPECT_EQ(Tracks.Vertices.at(0).Last, 2);

    Write(0, Visibility("<Key t='0' v='1'/>"));
    EXPECT_EQ(Tracks.Count, 0);
    // Without samples the duration must be 0, and not the minus one step that counting gaps would
    // give.
    EXPECT_EQ(Tracks.Duration, 0);

    // Rates of zero would divide by zero, and two keys at the same time leave no distance to
    // interpolate over. The samples have too few numbers but still count as frames.
    Engine.Write(L"Data\\zero.xaf", "<MaxAnimation><SceneInfo frameRate='0' ticksPerFrame='0'/>"
                                    "<Node name='A'><Samples><S v='1'/><S v=''/></Samples>" +
                                        Visibility("<Key t='160' v='1'/><Key t='160' v='0'/>") +
                                        "</Node></MaxAnimation>");
    EXPECT_TRUE(ReadXaf(L"Data\\zero.xaf", L"A", Tracks, Twins::Last));
    // Two frames with one step between them: a rate of 30 takes the place of the zero.
    EXPECT_FLOAT_EQ(Tracks.Duration, 1 / 30.f);
    // A node that is not there is no failure: the read succeeds and empties the tracks left from
    // before. Only a missing file gives false.
    EXPECT_TRUE(ReadXaf(L"Data\\zero.xaf", L"Nobody", Tracks, Twins::Last));
    EXPECT_EQ(Tracks.Count, 0);
    EXPECT_FALSE(ReadXaf(L"Data\\gone.xaf", L"A", Tracks, Twins::Last));
}
