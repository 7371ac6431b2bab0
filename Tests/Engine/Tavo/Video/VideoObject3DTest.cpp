#include "Tavo/Video/VideoObject3D.h"
#include "Engine/Tavo/Sound/Wave.h"
#include "Engine/Tavo/Video/TestFilm.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Render/Window.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gtest/gtest.h>
#include <optional>
#include <tinyxml.h>

namespace {

// Ten grey pictures, one second. Each is brighter than the one before it by 20. The alpha film is white on its left
// half only.
class Films : public testing::Test
{
protected:
    Films()
    {
        Write("film.ogv", [](int picture, int) { return 20 + 20 * picture; });
        Write("film_alpha.ogv", [](int, int x) { return x < 32 ? 255 : 0; });
        Folder.Write("Data/Sounds.xml", R"(<Sounds><Sound Name="Voice" File="voice.wav"/></Sounds>)");
        Folder.Write("Data/voice.wav", Wave(0.6f, 0.1f));
        Files.emplace(Folder.Get());
        Sounds.LoadSounds(L"Data\\Sounds.xml");
        Window.Open(L"", {});
        Render.Init(&Window);
    }

    template <class F> void Write(const std::string& name, F grey) { Folder.Write("Data/" + name, TestFilm(10, grey)); }

    void Pass(float seconds, float dt = 0.02f)
    {
        for (int i = 0; i < int(seconds / dt + 0.5f); ++i)
        {
            Sounds.Update(dt);
            Film.Update(dt, nullptr);
        }
    }

    int Grey(int x = 0) // on the screen, from its middle
    {
        Render.BeginFrame();
        Film.Render();
        const std::vector<uint32_t> screen = Render.ReadScreen();
        Render.EndFrame();
        return screen[384 * 1024 + 512 + x] & 0xFF;
    }

    CTestFolder Folder;
    std::optional<kvtfile::CFileSystem> Files;
    kvtcore::CLogCapture Log;
    kvtcore::CWindow Window;
    kvtcore::CRenderSystem Render;
    kvtgame::CGameSoundSystem Sounds;
    kvtgame::CVideoObject3D Film;
};

TEST_F(Films, PlayToTheirEndAndKeepTheLastPicture)
{
    ASSERT_TRUE(Film.CreateClip(-1, -1, L"Film", L"film.ogv"));
    EXPECT_TRUE(Film.IsStopped());
    EXPECT_EQ(Grey(), 0);
    Film.Play();
    EXPECT_NEAR(Grey(), 20, 4);
    Pass(0.36f);
    EXPECT_NEAR(Grey(), 80, 4);

    Film.Pause();
    Pass(1);
    EXPECT_NEAR(Grey(), 80, 4);
    EXPECT_NEAR(Film.GetTimeToDisplay(), 0.36f, 0.001f);
    Film.UnPause();

    Pass(0.6f);
    EXPECT_FALSE(Film.IsStopped());
    Pass(0.1f);
    EXPECT_TRUE(Film.IsStopped());
    EXPECT_NEAR(Grey(), 200, 4);
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(Films, OfAnyWidthReachTheirRightEdge)
{
    Folder.Write("Data/film.ogv", TestFilm(
                                      2, [](int, int x) { return x < 35 ? 50 : 200; }, 70));
    ASSERT_TRUE(Film.CreateClip(-1, -1, L"Film", L"film.ogv"));
    Film.Play();
    EXPECT_NEAR(Grey(-34), 50, 4);
    EXPECT_NEAR(Grey(33), 200, 4);
}

TEST_F(Films, OfTheoraPlayTooAndGoOnWhileNothingMoves)
{
    // Nine pictures of grey 50 and one of 200; what repeats itself is not in the file. Not every ffmpeg makes such
    // films.
    std::filesystem::copy(STILL_FILM, Folder.Get() / "Data/film.ogv",
                          std::filesystem::copy_options::overwrite_existing);
    ASSERT_TRUE(Film.CreateClip(-1, -1, L"Film", L"film.ogv"));
    Film.Play();
    Pass(0.86f);
    EXPECT_NEAR(Grey(), 50, 4);
    Pass(0.08f);
    EXPECT_NEAR(Grey(), 200, 4);
    EXPECT_FALSE(Film.IsStopped());
}

TEST_F(Films, LoopAndLeaveOutLatePictures)
{
    ASSERT_TRUE(Film.CreateClip(-1, -1, L"Film", L"film.ogv"));
    Film.PlayLoop();
    Pass(0.75f, 0.25f); // slower than the film
    EXPECT_NEAR(Grey(), 160, 4);
    Pass(2.6f);
    EXPECT_FALSE(Film.IsStopped());
    EXPECT_NEAR(Film.GetTimeToDisplay(), 0.35f, 0.1f);
    EXPECT_NEAR(Grey(), 80, 24);
}

TEST_F(Films, TakeTheirAlphaFromASecondFilm)
{
    ASSERT_TRUE(Film.CreateClip(200, 100, L"Film", L"film.ogv", L"film_alpha.ogv"));
    Film.Play();
    Pass(0.96f);
    EXPECT_NEAR(Grey(-50), 200, 8);
    EXPECT_NEAR(Grey(50), 0, 8);
    EXPECT_EQ(Grey(-110), 0); // as wide as was asked for
}

TEST_F(Films, FollowTheirSoundWhileItIsHeard)
{
    ASSERT_TRUE(Film.CreateClip(-1, -1, L"Film", L"film.ogv"));
    Film.SetSound(L"Voice");
    Film.Play();
    Sounds.Update(0.4f); // a long stop of the whole program, which the sound card did not notice
    Film.Update(0.05f, nullptr);
    EXPECT_NEAR(Film.GetTimeToDisplay(), 0.4f, 0.01f);
    EXPECT_NEAR(Grey(), 100, 4);

    Film.Pause();
    EXPECT_EQ(Sounds.GetState(L"Voice"), 1);
    Film.UnPause();
    Pass(0.4f); // 0.2 s of it without the sound
    EXPECT_NEAR(Film.GetTimeToDisplay(), 0.8f, 0.03f);
    EXPECT_EQ(Sounds.GetState(L"Voice"), 2);

    Film.Play();
    EXPECT_EQ(Sounds.GetState(L"Voice"), 0);
    Film.Stop();
    EXPECT_EQ(Sounds.GetState(L"Voice"), 2);
}

TEST_F(Films, DamagedOnesEndEarlyAndMissingOnesAreNoClips)
{
    Write("film.ogv", [](int, int) { return kvt::Rand() & 255; }); // large pictures
    const std::string whole = Folder.Read("Data/film.ogv");
    std::string damaged = whole;
    for (size_t i = whole.size() * 3 / 4; i < whole.size(); i += 7)
    {
        damaged[i] ^= 0x55;
    }
    Folder.Write("Data/film.ogv", damaged);
    ASSERT_TRUE(Film.CreateClip(-1, -1, L"Film", L"film.ogv"));
    Film.Play();
    Pass(2);
    EXPECT_TRUE(Film.IsStopped());

    Log.Clear();
    Folder.Write("Data/film.ogv", whole.substr(0, whole.size() * 3 / 4));
    ASSERT_TRUE(Film.CreateClip(-1, -1, L"Film", L"film.ogv"));
    Film.PlayLoop();
    Pass(2);
    EXPECT_EQ(Log.CountProblems(), 1);

    Log.Clear();
    EXPECT_FALSE(Film.CreateClip(-1, -1, L"Film", L"missing.ogv"));
    EXPECT_FALSE(Film.CreateClip(-1, -1, L"Film", L"missing.ogv"));
    EXPECT_EQ(Log.CountProblems(), 1);
    Film.Play();
    Pass(0.1f);
    EXPECT_TRUE(Film.IsStopped());
    EXPECT_EQ(Grey(), 0);
}

TEST_F(Films, StandInScenesWhereTheirDescriptionSays)
{
    TiXmlDocument document;
    document.Parse(R"(<Properties><Video Name="Fire" File="film.ogv" FileAlpha=""/><Size SizeX="100" SizeZ="80"/>
                      <OpornPoint ValueX="-200" ValueZ="50"/></Properties>)");
    ASSERT_EQ(Film.Load(document.RootElement(), L"Back_1.KVTM", 0), 0);
    EXPECT_FALSE(Film.IsStopped());
    Film.SetPosition3D({1, 2, 3});
    Film.LoadTransformForMesh();
    EXPECT_EQ(Film.GetPosition3D(), kvtmath::Vec3(-200, 0, 50));
    EXPECT_EQ(Film.GetAABBox(kvtgame::ESpace::View).max, kvtmath::Vec3(-150, 0, 90));
}

}
