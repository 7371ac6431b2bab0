/*
 * Plays a cut scene frame by frame in a test engine and checks its picture, voice, subtitles,
 * closing black and the player's record. The fixture writes a short film, sounds, texts and window
 * forms into the engine's files and hands the overlay menu to the game through a global pointer. A
 * test calls LoadFile, then Start, then lets Pass drive Update, while Brightness and GetTexts
 * render once and read back what was drawn. TempPlayer is global, so it is reset for each test
 * before watched and skipped scenes are counted in it.
 */
#include "Roliki/BaseRolik.h"
#include "Engine/Tavo/Sound/Wave.h"
#include "Engine/Tavo/TestEngine.h"
#include "Engine/Tavo/Video/TestFilm.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Panel/DialogInterface.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

constexpr kvtmath::Vec3 OnSkip{400, 0, 300};

// A film of one second with a voice, played as story, episode and extras do.
class CutScenes : public testing::Test
{
protected:
    // Engine, Overlay and Rolik are members and exist before this body runs, so R01.xml is not
    // there yet when Rolik is constructed; it has to be read in LoadFile. Within the body a file
    // is written before the call that loads it.
    CutScenes()
    {
        // Each picture is 10 brighter than the one before: picture 0 has 100, picture 9 has 190.
        // The brightness on the screen thus tells how far the film has run.
        Engine.Write(L"film.ogv", TestFilm(10, [](int picture, int) { return 100 + 10 * picture; }));
        Engine.Write(L"voice.wav", Wave(3, 0.1f));
        Engine.Write(
            L"Sounds.xml",
            R"(<Sounds><Sound Name="Voice" File="voice.wav"/><Sound Name="Waltz" File="voice.wav"/></Sounds>)");
        Engine.Write(L"Data\\Localisation\\en\\Video.xml", R"(<Texts><Section Name="Video"><Text Key="t_1">One</Text>
            <Text Key="t_2">Two</Text><Text Key="skip">Skip</Text></Section></Texts>)");
        Engine.SetLanguage(L"en");
        Engine.Write(L"RolikInterfaceMenu.xml",
                     R"(<Form><Window><Element Type="Button" Name="BSkip" PosX="400" PosZ="300"
            Width="80" Height="40"/></Window><Component><Mislya Color="#A0000000"/></Component></Form>)");
        Engine.Write(L"DialogInterface.KVTM",
                     R"(<Models><Model Name="S_GlobalDark" Color="#FF000000" Width="1366" Height="900"/></Models>)");
        Engine.Write(L"R01.xml", R"(<Rolik><Video Name="R01" File="film.ogv"/><Voiceover Name="Voice"/>
            <Text Key="t_1" Time1="0" Time2="0.5"/><Text Key="t_2" Time1="0.4" Time2="0.8"/></Rolik>)");
        Sounds().LoadSounds(L"Sounds.xml");
        EXPECT_GE(Overlay.Load(L"RolikInterfaceMenu.xml", 1), 0);
        g_pRolikInterfaceMenu = &Overlay;
        TempPlayer = {};
    }
    // The pointer is global but Overlay dies with the fixture, so it must not outlive this test.
    ~CutScenes() override { g_pRolikInterfaceMenu = nullptr; }

    static kvtgame::CGameSoundSystem& Sounds() { return *CGlobalGameSoundSystemGetInstance(); }

    void Pass(float seconds)
    {
        Engine.Run(seconds, [this] { Rolik.Update(CTestEngine::FrameTime, Engine.Cursor()); });
    }

    float Brightness()
    {
        // The lowest byte of one pixel, scaled to 0..1: a picture of 120 gives about 0.47.
        return (Engine.Draw([this] { Rolik.Render(); }).At(10, 0) & 0xFF) / 255.0f;
    }

    std::vector<std::wstring> GetTexts()
    {
        std::vector<std::wstring> texts;
        // Everything sent to the renderer is recorded, and the texts are kept in the order of
        // drawing. This is why the button's "Skip" comes before the subtitle in the tests.
        for (const kvtcore::SDraw& draw : GetDraws([this] { Engine.Draw([this] { Rolik.Render(); }); }))
        {
            if (draw.Kind == kvtcore::EDraw::Text)
            {
                texts.push_back(draw.Model);
            }
        }
        return texts;
    }

    CTestEngine Engine{L"CutScenes", CTestEngine::WithWindow{}};
    CRolikInterfaceMenu Overlay;
    CBaseRolik Rolik{L"R01", L"R01.xml"};
};

TEST_F(CutScenes, PlayWithVoiceAndSubtitlesAndEndInBlack)
{
    ASSERT_TRUE(Rolik.LoadFile(0x10001));
    Rolik.Start();
    EXPECT_FALSE(Rolik.IsEnd());
    Pass(0.3f);
    // A playing sound answers 0; the tests below show 1 after a pause and 2 after a skip.
    EXPECT_EQ(Sounds().GetState(L"Voice"), 0);
    // The tolerance of 0.05 is about 13 of 255 steps, so picture 2 with 120 and picture 3 with 130
    // both pass.
    EXPECT_NEAR(Brightness(), 120 / 255.f, 0.05f);
    EXPECT_THAT(GetTexts(), ElementsAre(L"Skip", L"One"));
    // Now at 0.45 seconds, where the spans 0 to 0.5 and 0.4 to 0.8 overlap.
    Pass(0.15f);
    EXPECT_THAT(GetTexts(), ElementsAre(L"Skip", L"Two")); // of two at once the later one
    Pass(0.65f);
    // After 1.1 seconds the film has run out, yet the scene counts as watched only once it has
    // ended, black included.
    EXPECT_TRUE(TempPlayer.WatchedRoliki.empty());
    Pass(0.5f);
    EXPECT_LT(Brightness(), 0.5f); // the black comes at once, also after so short a film
    EXPECT_FALSE(Rolik.IsEnd());
    Pass(0.6f);
    EXPECT_TRUE(Rolik.IsEnd());
    // Asking again must not record the scene again: the list below holds R01 once.
    EXPECT_TRUE(Rolik.IsEnd());
    EXPECT_THAT(TempPlayer.WatchedRoliki, ElementsAre(L"R01"));
}

TEST_F(CutScenes, EndSoonerWhenThePlayerSkipsThem)
{
    Rolik.PlayMusic = 1;
    ASSERT_TRUE(Rolik.LoadFile(0x10001));
    Rolik.Start();
    Sounds().PlayLoop(L"Waltz");
    Pass(0.2f);
    Engine.Click(OnSkip, [this] { Rolik.Update(CTestEngine::FrameTime, Engine.Cursor()); });
    EXPECT_EQ(Sounds().GetState(L"Voice"), 2);
    // The skip silences the voice but leaves the music running.
    EXPECT_EQ(Sounds().GetState(L"Waltz"), 0);
    EXPECT_EQ(TempPlayer.SkippedScenesMain, 1);
    // The end comes between 0.9 and 1.1 seconds after the click, so a skipped scene still takes
    // its time to close.
    Pass(0.9f);
    EXPECT_FALSE(Rolik.IsEnd());
    Pass(0.2f);
    EXPECT_TRUE(Rolik.IsEnd());
}

TEST_F(CutScenes, StandStillWithTheirVoiceWhilePaused)
{
    ASSERT_TRUE(Rolik.LoadFile(0x10001));
    Rolik.Start();
    Pass(0.3f);
    Rolik.Pause();
    EXPECT_EQ(Sounds().GetState(L"Voice"), 1);
    // Twice the length of the film; without the pause the scene would have run out.
    Pass(2);
    EXPECT_FALSE(Rolik.IsEnd());
    Rolik.UnPause();
    EXPECT_EQ(Sounds().GetState(L"Voice"), 0);
    EXPECT_NEAR(Brightness(), 120 / 255.f, 0.05f);
}

TEST_F(CutScenes, ThatCannotPlayAreOverAtOnceAndNotWatched)
{
    CBaseRolik missing(L"R02", L"R02.xml");
    EXPECT_FALSE(missing.LoadFile(0x10001));
    EXPECT_FALSE(missing.IsLoad());

    Engine.Write(L"R03.xml", R"(<Rolik><Video Name="R03" File="R03.ogv"/></Rolik>)");
    CBaseRolik noFilm(L"R03", L"R03.xml");
    // A film that is absent does not fail the loading. It shows in the first Update, after which
    // the scene is over.
    EXPECT_TRUE(noFilm.LoadFile(0x10001));
    noFilm.Start();
    noFilm.Update(0.016f, nullptr);
    EXPECT_TRUE(noFilm.IsEnd());
    EXPECT_TRUE(TempPlayer.WatchedRoliki.empty());
    EXPECT_EQ(Engine.Log().CountProblems(), 1);
    Engine.Log().Clear();
}

TEST_F(CutScenes, KeepTheirShapeInEveryView)
{
    Engine.Write(L"R04.xml", R"(<Rolik><Video Name="R04" File="film.ogv" Width="2" Height="1"/></Rolik>)");
    CBaseRolik wide(L"R04", L"R04.xml");
    ASSERT_TRUE(wide.LoadFile(0x10001));
    wide.Start();
    wide.Update(0.016f, nullptr);
    const STestPicture picture = Engine.Draw([&] { wide.Render(); });
    EXPECT_NEAR(picture.At(-510, -380) & 0xFF, 100, 10); // the whole height
    EXPECT_EQ(wide.ReInitLayout(), 1);
}

TEST_F(CutScenes, ARestingPointerMakesWayForThePicture)
{
    kvtgame::CMouseCursor cursor;
    CDialogInterface talk;
    talk.SetLook(CDialogInterface::Talk);
    Overlay.StartRolik(L"", L"");
    for (kvtgame::CGUIForm* window : std::initializer_list<kvtgame::CGUIForm*>{&Overlay, &talk})
    {
        const auto isShownAfter = [&](float seconds) {
            // Made visible before each Update, so the answer tells whether this Update hid it.
            cursor.SetVisible(true);
            window->Update(seconds, &cursor);
            return cursor.IsVisible();
        };
        cursor.SetPosition3D({});
        EXPECT_TRUE(isShownAfter(1));
        // Four seconds at rest by now. The move to the button below shows the pointer again.
        EXPECT_FALSE(isShownAfter(3));
        cursor.SetPosition3D(OnSkip);
        EXPECT_TRUE(isShownAfter(0.1f));
        EXPECT_TRUE(isShownAfter(1)) << "she may want to click";
    }
}

}
