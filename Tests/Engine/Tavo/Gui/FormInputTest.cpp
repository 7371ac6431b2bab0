/*
 * Checks how a form turns the cursor and its button into clicks, hover and commands. The fixture
 * loads a form with one button and counts its command, its refused command and its click events.
 * The engine moves the cursor and runs the frame function it is given; Play turns a letter into
 * one such step, so a string describes a whole scene.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/ScriptFunctions.h"
#include "Tavo/Gui/GUICheckBox.h"
#include "Tavo/Gui/GUIForm.h"

#include <gtest/gtest.h>

using namespace kvtgame;

namespace {

// The button is 80 wide around -100, so it reaches from -140 to -60.
constexpr Vec3 OnButton{-100, 0, 0}, Beside{100, 0, 0};

class FormInput : public testing::Test
{
protected:
    FormInput()
    {
        Commands.AddCommand(L"Clicked", [this] { ++Clicked; });
        Commands.AddCommand(L"Refused", [this] { ++Refused; });
        Open(R"(<Form><Window>
            <Element Type="Button" Name="B" PosX="-100" Width="80" Height="40" Command="Clicked" CommandDisable="Refused"/>
            </Window></Form>)");
    }

    void Open(std::string_view xml)
    {
        Engine.Write(L"Form.xml", xml);
        ASSERT_EQ(Form.Load(L"Form.xml", 9), 0);
        Button = Form.GetChild(L"B");
    }

    // One frame of a window that first polls its button and then updates the whole form.
    void Frame(CMouseCursor* cursor)
    {
        Button->Update(0.016f, cursor);
        // The event is read before the form updates the button a second time; a frame adds at most
        // one.
        Events += (Button->GetEvent() & CGUIBaseObject::EventClick) != 0;
        Form.Update(0.016f, cursor);
    }

    // The small mouse letters b, x, d and u run frames, the capitals U and D change the mouse
    // button without one, 0 is a frame without a cursor and a dot a plain one. So bdu means: over
    // the button, press, release. An unknown letter does nothing.
    void Play(char step)
    {
        const CTestEngine::Frame frame = [this] { Frame(Engine.Cursor()); };
        switch (step)
        {
        case 'b':
            return Engine.Move(OnButton, frame);
        case 'x':
            return Engine.Move(Beside, frame);
        case 'd':
            return Engine.Press(frame);
        case 'u':
            return Engine.Release(frame);
        case 'U':
            return Engine.Release(); // while nobody looks
        case 'D':
            return Engine.Press();
        case '0':
            Engine.Step();
            return Frame(nullptr);
        case 'c':
            return Form.ClearState();
        case 'h':
            return Button->SetVisible(false);
        case 'v':
            return Button->SetVisible(true);
        case 'e':
            return Button->SetEnable(false);
        case '.':
            Engine.Step();
            return Frame(Engine.Cursor());
        }
    }

    CTestEngine Engine{L"FormInput"};
    CScriptFunctions& Commands = *CGlobalScriptSystemGetInstance();
    CGUIForm Form;
    CGUIBaseObject* Button = nullptr;
    int Clicked = 0, Refused = 0, Events = 0;
};

}

TEST_F(FormInput, AClickIsAPressAndItsReleaseOnTheWidget)
{
    const struct
    {
        const char* Steps;
        int Clicks;
        const char* Why;
    } cases[] = {
        {"bdu..", 1, "polling and then updating the form is still one click"},
        {"bd...u", 1, "a long press"},
        {"bdxbu", 1, "away and back again"},
        {"xdbu", 0, "pressed elsewhere"},
        {"bdxu", 0, "released elsewhere"},
        {"bdcu", 0, "the press was cleared"},
        {"bd0u", 0, "a frame without input forgets the press"},
        {"bdUDu", 0, "a release that nobody saw, then a press that nobody saw"},
        {"bdh.vu", 1, "hidden and shown again between press and release"},
        {"bdhu", 0, "hidden at the release"},
        {"bedu", 0, "disabled"},
    };
    for (const auto& c : cases)
    {
        // Refused is not reset: the whole table may add only one, from bedu, where the button is
        // disabled.
        Clicked = Events = 0;
        Button->SetVisible(true);
        Button->SetEnable(true);
        for (const char* step = c.Steps; *step; ++step)
        {
            Play(*step);
        }
        EXPECT_EQ(Clicked, c.Clicks) << c.Steps << ": " << c.Why;
        EXPECT_EQ(Events, c.Clicks) << c.Steps << ": " << c.Why;
        // Leaves the button before letting go, so that no press or hover passes on to the next
        // case.
        Play('x');
        Play('U');
        Play('x');
    }
    EXPECT_EQ(Refused, 1);
}

TEST_F(FormInput, HoverAndBitsLiveForTheFrameInWhichTheyWereTaken)
{
    Play('b');
    EXPECT_TRUE(Button->GetActive());
    Play('d');
    EXPECT_TRUE(Button->GetEvent() & CGUIBaseObject::EventDown);
    Engine.Step();
    EXPECT_EQ(Button->GetEvent(), 0) << "not updated in this frame";
    EXPECT_FALSE(Button->GetActive());

    Play('.');
    Form.ClearState();
    // No Step comes before this, so it is still the frame in which the state was cleared.
    Frame(Engine.Cursor());
    EXPECT_FALSE(Button->GetActive()) << "what was cleared does not come back in the same frame";
}

TEST_F(FormInput, ACommandRunsWhenAllWidgetsWereVisitedAndMayEvenLoadItsFormAnew)
{
    bool ticked = false;
    std::wstring sender;
    Commands.AddCommand(L"Again", [&](CGUIBaseObject* button, int) {
        sender = button->GetName();
        ticked = Form.GetChild<CGUICheckBox>(L"Below")->GetCheck();
        Form.Load(L"Form.xml", 9);
    });
    Open(R"(<Form><Window>
        <Element Type="Button" Name="B" Width="80" Height="40" Command="Again"/>
        <Element Type="CheckBox" Name="Below" Width="80" Height="40"/>
        </Window></Form>)");
    // Button and check box lie on the same place, so one click meets both. The box comes later in
    // the form, yet it is ticked before the command runs.
    Engine.Click({}, [&] { Form.Update(0.016f, Engine.Cursor()); });
    EXPECT_EQ(sender, L"B");
    EXPECT_TRUE(ticked);
    EXPECT_FALSE(Form.GetChild<CGUICheckBox>(L"Below")->GetCheck());
}

TEST_F(FormInput, WidgetsAreHitWhereTheFormWasMovedTo)
{
    Form.SetPosition3D({200, 0, 50});
    Form.SetScale({0.5f, 1, 0.5f});
    const Rect2 rect = Button->GetRectRender();
    // The scale halves the offset of -100, so the middle is 200 - 50 = 150 and the left edge 150 -
    // 20 = 130. In the same way the upper edge is 50 + 10 = 60.
    EXPECT_EQ(rect.x1, 130);
    EXPECT_EQ(rect.y1, 60) << "the upper edge";
    EXPECT_EQ(rect.width, 40);
    Engine.Click({165, 0, 55}, [this] { Form.Update(0.016f, Engine.Cursor()); });
    EXPECT_EQ(Clicked, 1);
    Engine.Click(OnButton, [this] { Form.Update(0.016f, Engine.Cursor()); });
    EXPECT_EQ(Clicked, 1);
}

TEST_F(FormInput, AHitMeshKeepsItsDistanceFromThePicture)
{
    Engine.Write(L"Data\\Win.KVTM",
                 R"(<Models><Model Name="B" Color="#FF000000" X="10" Width="20" Height="20"/></Models>)");
    Engine.Write(L"Data\\Win.KVTT", R"(<Meshes><Mesh Name="T" X="40" Width="20" Height="20"/></Meshes>)");
    Open(R"(<Form DefaultFileModel="Win.KVTM"><Window>
        <Element Type="Background" Name="B" Model="B" Trigger="T" PosX="110" Command="Clicked"/></Window></Form>)");
    // Mesh and picture are 40 - 10 = 30 apart in their files. With the picture at 110 the mesh
    // reaches from 130 to 150, beyond the picture's edge at 120, so 140 hits only the mesh. After
    // the shift by 50 the middle of the mesh is at 190.
    Engine.Move({140, 0, 0});
    EXPECT_TRUE(Button->TestPickCursor(Engine.Cursor()));
    Button->AddPositionX3D(50);
    EXPECT_FALSE(Button->TestPickCursor(Engine.Cursor()));
    Engine.Move({190, 0, 0});
    EXPECT_TRUE(Button->TestPickCursor(Engine.Cursor()));
}
