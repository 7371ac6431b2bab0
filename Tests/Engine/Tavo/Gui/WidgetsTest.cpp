/*
 * Drives single widgets with a mouse and keyboard fed by the test engine and checks their state
 * and the script commands they run. Open puts a piece of XML into the only window of a form and
 * returns the widget named W. Engine.Click, Move, Type and Key then play the input, calling Frame
 * so that the form sees it. The last test updates a row in place of the form.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/ScriptFunctions.h"
#include "Tavo/Gui/GUICheckBox.h"
#include "Tavo/Gui/GUIEditBox.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Gui/GUIProgressBar.h"
#include "Tavo/Gui/GUIPropertyViewerVoid.h"
#include "Tavo/Gui/GUISlider.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Key.h"

#include <gtest/gtest.h>

using namespace kvtgame;

namespace {

class Widgets : public testing::Test
{
protected:
    // The element has to carry the name W. The widget stays with Form and the caller only gets a
    // pointer to it. More elements may follow in the same string and are fetched from Form by
    // their own names.
    template <class T> T* Open(std::string_view element)
    {
        Engine.Write(L"Form.xml", "<Form><Window>" + std::string(element) + "</Window></Form>");
        Form.Load(L"Form.xml", 9);
        return Form.GetChild<T>(L"W");
    }

    CTestEngine Engine{L"Widgets"};
    CGUIForm Form;
    CTestEngine::Frame Frame = [this] { Form.Update(0.016f, Engine.Cursor()); };
};

}

TEST_F(Widgets, ACheckBoxChangesWithEachClickAndOnItsCaptionToo)
{
    auto* box = Open<CGUICheckBox>("<Element Type='CheckBox' Name='W' Width='20' Height='20'/>");
    box->SetText(L"Full screen");
    Engine.Click({}, Frame);
    EXPECT_TRUE(box->GetCheck());
    // The box is 20 wide around 0 and ends at 10, so at 60 only the caption can take the click.
    Engine.Click({60, 0, 0}, Frame);
    EXPECT_FALSE(box->GetCheck());
}

TEST_F(Widgets, ASliderFollowsTheMouseAlsoBesideItsRail)
{
    auto* slider = Open<CGUISlider>("<Element Type='Slider' Name='W' PosX='50' Width='200' Height='20'/>");
    Engine.Move({100, 0, 0}, Frame);
    EXPECT_EQ(slider->GetPos(), 0);
    Engine.Press(Frame);
    // The rail is 200 wide around 50, from -50 to 150. At 100 this gives (100 + 50) / 200 = 0.75,
    // and at 0 it gives 50 / 200 = 0.25. Before the press the mouse alone moves nothing.
    EXPECT_FLOAT_EQ(slider->GetPos(), 0.75f);
    Engine.Move({0, 0, 300}, Frame);
    EXPECT_FLOAT_EQ(slider->GetPos(), 0.25f);
    // Beyond the end of the rail the value stops at 1. Height does not matter while the button is
    // held.
    Engine.Move({900, 0, 300}, Frame);
    EXPECT_EQ(slider->GetPos(), 1);
    Engine.Release(Frame);
    Engine.Move({0, 0, 0}, Frame);
    EXPECT_EQ(slider->GetPos(), 1);
}

TEST_F(Widgets, AListSelectsScrollsAndDeletes)
{
    int deleted = -1;
    CGlobalScriptSystemGetInstance()->AddCommand(L"Delete", [&](CGUIBaseObject*, int line) { deleted = line; });
    auto* list = Open<CGUIListBox>(
        "<Element Type='ListBox' Name='W' Width='100' Height='60' LineHeight='20' Command='Delete'>"
        "<Image Name='Lang_en' Width='8' Height='8'/><Image Name='Lang_ru' Width='8' Height='8'/></Element>");
    for (const wchar_t* name : {L"Ann", L"Ben", L"Cleo", L"Dora", L"Eli"})
    {
        list->AddLine(name);
    }
    EXPECT_EQ(list->FindIndexImage(L"Lang_ru"), 1);
    EXPECT_EQ(list->FindIndexImage(L"Lang_de"), -1);
    Engine.Key(Key::Delete, Frame);
    EXPECT_EQ(deleted, -1) << "nothing is selected";

    Engine.Click({0, 0, 0}, Frame);
    // Three lines of 20 fit into the height of 60, so the middle of the list is its second line,
    // index 1.
    EXPECT_EQ(list->GetSelIndex(), 1);
    CGlobalMouseGetInstance2()->FeedWheel(-5);
    // What is fed to the wheel counts from the next step of the input on, so the step has to come
    // before the frame in which the list reads it.
    Engine.Step();
    Frame();
    // Five lines with three in view can scroll by two at most. The click lies in the lowest line
    // in view, 2 + 2 = 4, although the wheel asked for five.
    Engine.Click({0, 0, -25}, Frame);
    EXPECT_EQ(list->GetLineStr(list->GetSelIndex()), L"Eli") << "it stops at the end";
    Engine.Key(Key::Delete, Frame);
    EXPECT_EQ(deleted, 4);
    // An index behind the last line clears the selection.
    list->SetSelIndex(9);
    EXPECT_EQ(list->GetSelIndex(), -1);
    EXPECT_EQ(list->GetLineStr(9), L"");
}

TEST_F(Widgets, AnEditBoxTakesWhatMayStandInTheNameOfAFile)
{
    int entered = 0;
    CGlobalScriptSystemGetInstance()->AddCommand(L"Enter", [&] { ++entered; });
    auto* edit = Open<CGUIEditBox>(
        "<Element Type='EditBox' Name='W' Width='200' Height='30' MaxLength='8' CommandEnter='Enter'/>");
    edit->SetEnabledOnlySymbolFileSystem(true);
    Engine.Type(L"unseen", Frame);
    EXPECT_EQ(edit->GetText(), L"") << "it has no focus";

    Engine.Click({}, Frame);
    Engine.Type(L" ..A/n:n\t <a> ", Frame);
    // Spaces and dots at the start are left out, as are the slash, the colon, the tab and the
    // angle brackets. The spaces after the first letter stay, which leaves six letters of eight.
    EXPECT_EQ(edit->GetText(), L"Ann a ");
    Engine.Type(L"Ж\U0001F319зефина", Frame);
    // The moon counts as one letter, even where wchar_t has 16 bits and it takes two of them.
    EXPECT_EQ(edit->GetText(), L"Ann a Ж\U0001F319") << "eight letters";
    // Delete takes the A, three steps right lead behind "nn ", and Backspace takes that space. At
    // the end Backspace takes the whole moon.
    for (const int key :
         {Key::Home, Key::Delete, Key::Right, Key::Right, Key::Right, Key::Backspace, Key::End, Key::Backspace})
    {
        Engine.Key(key, Frame);
    }
    EXPECT_EQ(edit->GetText(), L"nna Ж");
    CGlobalKeyboardGetInstance2()->Feed(Key::Backspace, true);
    Engine.Run(1, Frame);
    CGlobalKeyboardGetInstance2()->Feed(Key::Backspace, false);
    EXPECT_EQ(edit->GetText(), L"") << "a held key repeats";
    Engine.Key(Key::Enter, Frame);
    EXPECT_EQ(entered, 1);

    Engine.Click({0, 0, 200}, Frame);
    EXPECT_FALSE(edit->GetFocus());
    Engine.Key(Key::Enter, Frame);
    EXPECT_EQ(entered, 1);
}

TEST_F(Widgets, ARowShowsCopiesAtItsOwnPlaceAndSpeaksForItsButtons)
{
    const auto* play =
        Open<CGUIButton>("<Element Type='Button' Name='W' PosX='40' Width='20' Height='20' Command='Play' Visible='0'/>"
                         "<Element Type='ProgressBar' Name='P' PosX='-50' Width='80' Height='4'/>");
    int track = 7;
    float progress = 0.5f;
    const void* played = nullptr;
    CGlobalScriptSystemGetInstance()->AddCommand(
        L"Play", [&](CGUIBaseObject* row, int) { played = dynamic_cast<CGUIPropertyViewerVoid*>(row)->GetRecord(); });
    CGUIPropertyViewerVoid row(&track);
    // The button in the form is hidden, but its copy in the row is shown by the value true and can
    // be clicked.
    row.AddView(play, true);
    row.AddView(Form.GetChild<CGUIProgressBar>(L"P"), &progress);
    // No element has this name, so the row has to manage without a widget to copy.
    row.AddView(Form.GetChild<CGUILabel>(L"Missing"), std::wstring(L"Song"));
    row.SetPosition3D({0, 0, 100});
    Engine.Click({40, 0, 100}, [&] { row.Update(0.016f, Engine.Cursor()); });
    // The command gets the row and not the button, and so finds the record the row stands for.
    EXPECT_EQ(played, &track);
    row.Render();
    // The bar is 80 wide around -50, so its left edge is at -90.
    EXPECT_EQ(row.GetRectRender().x1, -90);
    progress = 0;
    row.Render();
    // With an empty bar the box still reaches to the right edge of the button, 40 + 10.
    EXPECT_EQ(row.GetAABBoxPr().max.x, 50);
}
