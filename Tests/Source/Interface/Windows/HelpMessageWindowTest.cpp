/*
 * Shows help messages in a window loaded from a small form, and checks which face is drawn, when
 * the message leaves and how it answers clicks. The fixture writes models, form, texts and sounds
 * into the test engine before anything loads them, then publishes the window through
 * g_pHelpMessageWindow. Time passes only through Bench, so a test shows a message, runs some
 * seconds and then looks at the window or at what it draws. The last test plays a conversation
 * through a script action and counts how often its end is told.
 */
#include "Interface/Windows/HelpMessageWindow.h"

#include "Benches/PanelBench.h"
#include "Benches/SceneInside.h"
#include "Engine/Tavo/Sound/Wave.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>

namespace {

class HelpMessage : public testing::Test
{
protected:
    HelpMessage()
    {
        std::string models, faces;
        // Counting from 101 and dropping the first digit keeps the leading zero: 101 gives ICO_01
        // and 123 gives ICO_23.
        for (int i = 101; i <= 123; ++i)
        {
            const std::string name = "ICO_" + std::to_string(i).substr(1);
            models += "<Model Name='" + name + "' Width='9' Height='9'/>";
            faces += "<Element Type='Background' Color='#FFFFFFFF' Name='" + name + "' Model='" + name + "'/>";
        }
        CTestEngine& engine = Bench.Engine();
        engine.Write(L"Data/Faces.KVTM",
                     "<Models>" + models + "<Model Name='S_Paper' Width='200' Height='90'/></Models>");
        engine.Write(L"Data/Interface/Corner.xml", "<Form DefaultFileModel='Faces.KVTM'><Window>" + faces + R"(
            <Element Type="Background" Color="#FFFFFFFF" Name="Window_01" Model="S_Paper"/>
            <Element Type="Label" Name="LHelpMessage_01"/>
            <Element Type="Button" Name="BClose_01" PosX="-400" PosZ="300" Width="40" Height="40" Command="CloseHelpMessage"/>
            </Window></Form>)");
        engine.Write(L"Data/Localisation/en/Help.xml", R"(<Texts>
            <Section Name="k_help_message_window"><Text Key="t_tea">Tea is ready, dear.</Text></Section>
            <Section Name="k_help_message_window_cut"><Text Key="t_tea">Tea.</Text></Section></Texts>)");
        engine.SetLanguage(L"en");
        engine.Write(L"Data/Voices.xml", R"(<Sounds><Sound Name="Hum" File="hum.wav"/></Sounds>)");
        engine.Write(L"Data/hum.wav", Wave(1, 0.1f));
        CGlobalGameSoundSystemGetInstance()->LoadSounds(L"Data/Voices.xml");
        // An ASSERT cannot stand in a constructor because it returns, so a failed load is only
        // recorded here.
        EXPECT_GE(Window.Load(L"Data/Interface/Corner.xml", 9), 0);
        g_pHelpMessageWindow = &Window;
    }
    // The pointer is cleared before the members go, so it does not outlive the window it points
    // to.
    ~HelpMessage() override { g_pHelpMessageWindow = nullptr; }

    void Show(int number, Str voice = {}) { Window.Show(&Bench.Episode(), number, L"t_tea", {}, voice, false); }
    // Lets 0.4 seconds pass, then takes the first drawn name that is not the sheet's. It is empty
    // when only the sheet, or nothing at all, is drawn. Each call moves time on.
    std::wstring Face()
    {
        Bench.Run(0.4f);
        const std::vector<std::wstring> drawn = GetDrawn([this] { Window.Render(); });
        const auto face = std::ranges::find_if(drawn, [](Str model) { return model != L"S_Paper"; });
        return face == drawn.end() ? L"" : *face;
    }

    // Declared before the window, so the engine is there when the window is built and is still
    // there when it is destroyed.
    CPanelBench Bench{{.Scripts = CPanelBench::Counting("a_dialog_end")}};
    CHelpMessageWindow Window;
};

}

TEST_F(HelpMessage, FacesWearWhatTheStorySaysAndTheSameMessageDoesNotBeginAgain)
{
    CurrentLogic().SetLogicValue(L"find", L"irena_umilas_magie_pereodelas_krestyankoi_B21_MG", 1);
    CurrentLogic().SetLogicValue(L"find", L"irena_umilas_magie_no_ne_pereodelas_B19", 1);
    CurrentLogic().SetLogicValue(L"find", L"tolvo_teper_bez_slema_B22", ZoneDone);
    CurrentLogic().SetLogicValue(L"find", L"B31Drowsy", 1);
    // With the story values above, 3 and 9 show the face of their own number, while 15 shows
    // ICO_23 and 23 shows ICO_21. The numbers -5 and 1 have no face of their own here and show
    // ICO_21 too.
    for (const auto& [number, face] :
         {std::pair{3, L"ICO_03"}, {9, L"ICO_09"}, {15, L"ICO_23"}, {23, L"ICO_21"}, {-5, L"ICO_21"}, {1, L"ICO_21"}})
    {
        Show(number);
        EXPECT_EQ(Face(), face) << number;
        EXPECT_TRUE(Window.IsSameMessage(number, L"t_tea", L"k_help_message_window", {}));
    }
    // This is the text of the section ending in _cut, though the message was known above by the
    // section without that ending.
    EXPECT_EQ(Window.GetChild<kvtgame::CGUILabel>(L"LHelpMessage_01")->GetText(), L"Tea.");
    // The voice is part of what makes a message the same: this one was shown without Hum.
    EXPECT_FALSE(Window.IsSameMessage(1, L"t_tea", {}, L"Hum"));
    EXPECT_EQ(Face(), L"");
}

TEST_F(HelpMessage, GoesWithItsVoiceAndStaysWithoutOne)
{
    const struct
    {
        const wchar_t* Voice;
        // Both are counted from Show, so the second run below lasts only the difference: 2.2 - 1.2
        // = 1 second for Hum. A voice that is not in Voices.xml still ends the message, between 15
        // and 16 seconds.
        float Stays, Gone; // seconds
    } cases[] = {{L"Hum", 1.2f, 2.2f}, {L"Unknown", 15, 16}};
    for (const auto& c : cases)
    {
        Show(1, c.Voice);
        Bench.Run(c.Stays);
        EXPECT_TRUE(Window.GetVisible()) << c.Voice;
        Bench.Run(c.Gone - c.Stays);
        EXPECT_FALSE(Window.GetVisible()) << c.Voice;
    }
    Show(1);
    Bench.Run(30);
    ASSERT_TRUE(Window.GetVisible());
    // The button is 40 by 40, so 20 from its lowest corner in x and z is its middle.
    Bench.Click(Window.GetChild(L"BClose_01")->GetAABBox(kvtgame::ESpace::View).min + kvtmath::Vec3{20, 0, 20});
    EXPECT_FALSE(Window.GetVisible());
}

TEST_F(HelpMessage, AClickOnTheSheetSendsItAwayUnlessItMustBeHeardOut)
{
    for (const bool blocking : {false, true})
    {
        Window.Show(&Bench.Episode(), 3, L"t_tea", {}, {}, blocking);
        Bench.Run(1);
        const kvtmath::AABBox3 sheet = Window.GetChild(L"Window_01")->GetAABBox(kvtgame::ESpace::View);
        // The click beside the sheet comes first, since one on the sheet may end the message. It
        // must change nothing in either case.
        Bench.Click(sheet.max + kvtmath::Vec3{60, 0, 60});
        Bench.Run(1);
        EXPECT_TRUE(Window.GetVisible()) << "Beside it";
        Bench.Click((sheet.min + sheet.max) * 0.5f);
        Bench.Run(1);
        EXPECT_EQ(Window.GetVisible(), blocking);
    }
}

TEST_F(HelpMessage, TheEndOfItsConversationIsToldOnce)
{
    Bench.Engine().Write(L"Data/Talk.xml", R"(<Dialog EndTime="1"><Talk Time1="0.1" Time2="0.5"/></Dialog>)");
    Show(3);
    const auto run = [&](int operation) { // as scripts do it
        const SBackAction record{
            .Operation = operation, .Type = ActionType::DialogHelpMessage, .par1 = L"Data/Talk.xml", .par_i1 = 1};
        Inside(*Bench.Episode().GetLevel()).ExecuteAction(record, RunType::Run, false);
    };
    run(Op::Run); // there is none yet
    run(Op::Add);
    Bench.Run(1);
    // With EndTime at 1, a conversation begun afresh here could not be over 0.7 seconds later, so
    // the count of 1 below shows that the first one went on.
    run(Op::Run); // it goes on, and does not begin again
    Bench.Run(0.7f);
    EXPECT_EQ(CPanelBench::CountRuns(), 1);
    Bench.Run(3);
    EXPECT_EQ(CPanelBench::CountRuns(), 1);
}
