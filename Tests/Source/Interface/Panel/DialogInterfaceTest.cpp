#include "Interface/Panel/DialogInterface.h"
#include "Engine/Tavo/TestEngine.h"
#include "Logic/Dialog.h"

#include <gtest/gtest.h>

namespace {

class DialogFrame : public testing::Test
{
protected:
    DialogFrame()
    {
        Engine.Write(L"DialogInterface.xml", R"(<Form><Window>
            <Element Type="Background" Name="BottomSubstrate" PosZ="-334" Width="1366" Height="100" Color="#FF0000FF"/>
            <Element Type="Background" Name="Top" PosZ="384" Width="1366" Height="2" Color="#FFFF0000"/>
            <Element Type="Background" Name="Bottom" PosZ="-384" Width="1366" Height="2" Color="#FFFF0000"/>
            <Element Type="Button" Name="BSkip" PosX="400" PosZ="300" Width="80" Height="40" Color="#FF00FF00"/></Window>
            <Component><DefultTopSizeZ Value="100"/><DefultBottomSizeZ Value="60"/><Mislya Color="#FFFFFFFF"/></Component></Form>)");
        EXPECT_GE(Window.Load(L"DialogInterface.xml", 9), 0);
    }

    void Pass(float seconds) { Engine.Run(seconds, Frame); }
    uint32_t Color(float x, float z)
    {
        return Engine.Draw([this] { Window.Render(); }).At(x, z) & 0xFFFFFF;
    }

    CTestEngine Engine{L"DialogFrame", CTestEngine::WithWindow{}};
    CDialogInterface Window;
    const CTestEngine::Frame Frame = [this] { Window.Update(CTestEngine::FrameTime, Engine.Cursor()); };
};

TEST_F(DialogFrame, ShowsSubtitlesAndTakesOneSkip)
{
    Pass(0.1f);
    EXPECT_EQ(Color(400, 300), 0u); // hidden until the panel shows it
    Window.SetLook(CDialogInterface::Talk);
    Window.SetThought(L"The moon is gone.");
    Pass(0.1f);
    EXPECT_EQ(Color(400, 300), 0x00FF00u);
    EXPECT_NE(Color(0, -374 + 5), 0u);

    int skips = 0;
    const CTestEngine::Frame frame = [&] {
        Frame();
        skips += Window.IsSkipClicked();
    };
    Engine.Click({400, 0, 300}, frame);
    Engine.Click({400, 0, 300}, frame);
    EXPECT_EQ(skips, 1);
    Window.SetThought(L"");
    Pass(0.6f);
    EXPECT_EQ(Color(0, -374 + 5), 0u);
    Window.Hide();
    EXPECT_EQ(Color(400, 300), 0u);
}

TEST_F(DialogFrame, KeepsTheSubtitleThatIsHandedOverInEveryFrame)
{
    Window.SetLook(CDialogInterface::Talk);
    Window.SetThought(L"The moon is gone.");
    Pass(0.1f);
    const uint32_t shown = Color(0, -369);
    Window.SetThought(L"The moon is gone.");
    EXPECT_EQ(Color(0, -369), shown); // a new one would begin transparent

    CDialog dialog;
    dialog.ClickGuard = 0.1f; // the click came too early
    Window.OnDialogClick(&dialog);
    Pass(0.1f);
    EXPECT_EQ(Color(0, -369), shown);
    dialog.ClickGuard = 0;
    Window.OnDialogClick(&dialog);
    Pass(0.1f);
    EXPECT_EQ(Color(0, -369), 0u);
}

TEST_F(DialogFrame, StripRisesAndBarsGrowAndShrinkWithinASecond)
{
    struct SCase
    {
        CDialogInterface::ELook Look;
        float Z;
        bool Begin, End; // drawn there
    };
    for (const SCase& step :
         {SCase{CDialogInterface::Strip, -290, false, true}, SCase{CDialogInterface::Dark, 300, true, true},
          SCase{CDialogInterface::DarkUp, 300, false, true}, SCase{CDialogInterface::DarkUp, -335, false, true},
          SCase{CDialogInterface::DarkDown, 300, true, false}})
    {
        Window.SetLook(step.Look);
        EXPECT_EQ(Color(0, step.Z) != 0, step.Begin) << step.Look;
        Pass(1.05f);
        EXPECT_EQ(Color(0, step.Z) != 0, step.End) << step.Look;
    }
}

}
