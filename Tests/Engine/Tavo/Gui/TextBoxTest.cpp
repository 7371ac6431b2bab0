/*
 * Loads thoughts, tips, a message box and the mouse cursor from small pieces of XML and checks
 * where they stand, what they draw and when they go. The fixture writes the texts of two languages
 * and gives the render system the list Draws, in which each draw call leaves a record. A test
 * loads a box, lets time pass through Engine.Run with a step that updates the box, and then reads
 * the drawn texts back. Since Draws is shared, it has to be cleared before a frame that is to be
 * judged alone.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/GUIMessageBox.h"
#include "Tavo/Gui/Mislya.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

using namespace kvtgame;

namespace {

class TextBoxes : public testing::Test
{
protected:
    TextBoxes()
    {
        Engine.Write(L"Data\\Localisation\\en\\Texts.xml", R"(<Texts><Section Name="k_tips">
            <Text Key="t_wrong">That does not belong there.</Text><Text Key="t_ok">OK</Text></Section></Texts>)");
        // There is no t_ok in Russian, so only t_wrong can be used to check a change of language.
        Engine.Write(L"Data\\Localisation\\ru\\Texts.xml", R"(<Texts><Section Name="k_tips">
            <Text Key="t_wrong">Не сюда.</Text></Section></Texts>)");
        Engine.SetLanguage(L"en");
        CGlobalRenderSystemGetInstance2()->Record(&Draws);
    }

    template <class T> void Load(T& box, const char* xml)
    {
        TiXmlDocument document;
        document.Parse(xml);
        // ASSERT needs a function without a result, so the box comes in by reference. A failure
        // leaves only this helper, and the test itself goes on.
        ASSERT_EQ(box.Load(document.RootElement(), 9), 0);
    }

    // The texts that are drawn in a frame.
    template <class T> std::wstring Read(T& drawn)
    {
        // Only this one frame is kept. The records stay after the call, so a test can look at
        // Draws for the places and alphas of what it has just read.
        Draws.clear();
        drawn.Render();
        std::wstring texts;
        for (const kvtcore::SDraw& draw : Draws)
        {
            // Backgrounds and pictures add nothing. Several texts are joined in the order of
            // drawing without anything between them, so an old tip still fading under a new one
            // would show up in the result.
            texts += draw.Kind == kvtcore::EDraw::Text ? draw.Model : L"";
        }
        return texts;
    }

    CTestEngine Engine{L"TextBoxes"};
    std::vector<kvtcore::SDraw> Draws;
};

}

TEST_F(TextBoxes, TheAnchoredEdgeStandsAtTheBoxesPlace)
{
    CMislya box;
    Load(box, "<Mislya Color='#A0000000' MarginX='30' MarginZ='5'/>");
    box.SetPosition3D({100, 0, -200});
    const struct
    {
        CTextBox::EAlignH H;
        CTextBox::EAlignV V;
        float X, Z; // where the place lies in the box: 0 left and top, 1 right and bottom
    } cases[] = {{CTextBox::Left, CTextBox::Top, 0, 0},
                 {CTextBox::Centre, CTextBox::Middle, 0.5f, 0.5f},
                 {CTextBox::Right, CTextBox::Bottom, 1, 1},
                 {CTextBox::Left, CTextBox::Bottom, 0, 1}};
    for (const auto& c : cases)
    {
        box.GenMislya(L"What a dusty old place this is, and nobody has swept it for years.", c.H, c.V, 200);
        // y1 is the upper edge and z points upwards, so the lower edge is y1 - height. For Right
        // and Bottom this means x1 + width = 100 and y1 - height = -200.
        const Rect2 rect = box.GetRectRender();
        EXPECT_NEAR(rect.x1 + rect.width * c.X, 100, 0.01f);
        EXPECT_NEAR(rect.y1 - rect.height * c.Z, -200, 0.01f);
        // The text may be 200 wide and has a margin of 30 on either side: 200 + 2 * 30 = 260.
        EXPECT_LE(rect.width, 260);
        EXPECT_GT(rect.height, 60) << "several lines";
    }
}

TEST_F(TextBoxes, TheTextStandsInItsBoxWhereverThatIsAnchored)
{
    for (const auto anchor : {CTextBox::Top, CTextBox::Middle, CTextBox::Bottom})
    {
        CMislya box;
        Load(box, kvt::ToUtf8(kvt::Format(L"<Mislya AlignV='%i' MarginZ='5'/>", int(anchor))).c_str());
        box.GenMislya(L"Not here.", CTextBox::Centre, anchor, 200);
        // A fade of length 0 shows the text at once, without an Update in between.
        box.StartMislya(0);
        ASSERT_EQ(Read(box), L"Not here.");
        const Rect2 rect = box.GetRectRender();
        // m[14] is the z of the text's place. It has to be the middle of the box, half the height
        // below the upper edge, whichever edge the box is anchored by.
        EXPECT_NEAR(Draws.back().World.m[14], rect.y1 - rect.height / 2, 0.01f) << anchor;
    }
}

TEST_F(TextBoxes, AThoughtComesAndGoesSmoothly)
{
    CMislya box;
    Load(box, "<Mislya Color='#FF000000'/>");
    box.GenMislya(L"Hm.", CTextBox::Centre, CTextBox::Bottom, 980);
    EXPECT_EQ(Read(box), L"");
    const auto step = [&] { box.Update(CTestEngine::FrameTime, nullptr); };
    box.StartMislya(0.2f);
    Engine.Run(0.1f, step);
    EXPECT_EQ(Read(box), L"Hm.");
    // Half of the fade has passed, 0.1 of 0.2, so alpha is about 0.5. The tolerance is there
    // because time moves in whole frames.
    EXPECT_NEAR(Draws[0].Alpha, 0.5f, 0.1f);
    Engine.Run(0.2f, step);
    box.EndMislya(0.2f);
    Engine.Run(0.1f, step);
    // While it fades out the box still counts as shown; only after 0.1 + 0.2, which is more than
    // the fade of 0.2, is it gone.
    EXPECT_TRUE(box.IsShown());
    Engine.Run(0.2f, step);
    EXPECT_FALSE(box.IsShown());
}

TEST_F(TextBoxes, ATipGoesByItselfAndFollowsTheLanguage)
{
    Engine.Write(L"Data\\Interface\\GPDialogs.xml", R"(<Dialogs DefaultKeyText="k_tips">
        <Dialog Name="tips_gp" NameText="t_wrong" Width="620" Time="1" Fade="0.1"/>
        <Dialog Name="tips2_gp" Width="620" Time="1" Fade="0.1"/></Dialogs>)");
    CDialogManager dialogs;
    ASSERT_EQ(dialogs.Load(L"Data\\Interface\\GPDialogs.xml", 9), 0);
    const auto step = [&] { dialogs.Update(CTestEngine::FrameTime, nullptr); };

    const std::wstring text = L"Two are still missing.";
    // The text comes from the second argument or, through a key, from the third. When both are
    // null, as for tips_gp below, the NameText of the dialog is looked up in the section
    // DefaultKeyText.
    dialogs.StartDialog(L"tips2_gp", &text, nullptr);
    Engine.Run(0.5f, step);
    EXPECT_EQ(Read(dialogs), text);
    dialogs.StartDialog(L"tips_gp", nullptr, nullptr);
    Engine.Run(0.8f, step);
    EXPECT_EQ(Read(dialogs), L"That does not belong there.") << "the new one replaces the old one";
    Engine.Run(4.5f, step);
    EXPECT_EQ(Read(dialogs), L"");

    const std::wstring sentence(120, L'a');
    dialogs.StartDialog(L"tips2_gp", &sentence, nullptr);
    // Time is 1 for both dialogs and the short text above was gone after 0.8 + 4.5, but 120
    // letters still stand after 9. The length of the text counts, not Time alone.
    Engine.Run(9, step);
    EXPECT_EQ(Read(dialogs), sentence) << "a long one can be read";

    const SInitInfoKeyText key{L"k_tips", L"t_wrong"};
    dialogs.StartDialog(L"tips2_gp", nullptr, &key);
    Engine.Run(0.2f, step);
    Engine.SetLanguage(L"ru");
    // The tip that is already showing changes its language without being started again, because it
    // came with a key that can be looked up anew.
    dialogs.ReLoadTexts();
    EXPECT_EQ(Read(dialogs), L"Не сюда.");
    dialogs.StartDialog(L"tips2_gp", &text, nullptr);
    dialogs.ReLoadTexts();
    Engine.Run(0.2f, step);
    EXPECT_EQ(Read(dialogs), text) << "a text without a key stays";

    // The tip is only 0.2 old and ignores the call, which is not remembered either: 0.6 later it
    // still stands. The same call then takes it away, and 0.2 is enough for the fade of 0.1.
    dialogs.GiveWay();
    Engine.Run(0.6f, step);
    EXPECT_EQ(Read(dialogs), text) << "it came with what she looks at now";
    dialogs.GiveWay();
    Engine.Run(0.2f, step);
    EXPECT_EQ(Read(dialogs), L"");
}

TEST_F(TextBoxes, AMessageFitsItsPartsAndTellsOnceThatItWasClosed)
{
    CGUIMessageBox box;
    Load(box, R"(<MessageBox DefaultKeyText="k_tips" Color="#FF000000" MarginX="30" MarginZ="24">
        <Element Type="Label" Name="Title" Font="title"/><Element Type="Label" Name="Text"/>
        <Element Type="Button" Name="BOk" Width="120" Height="40"/><Element Type="Button" Name="BCancel" Width="120" Height="40"/>
        <Element Type="CheckBox" Name="Check" Width="20" Height="20"/></MessageBox>)");
    box.Clear();
    box.SetText(L"Click on things that look out of place. The moon shows how soon the next hint is ready.", 0, 260);
    box.SetTitle(L"Hints", 0, 300);
    box.SetButtonProperty(L"t_ok", L"", L"");
    box.SetCheckProperty(true, L"No more of these");
    box.SetPosition3D({0, 0, 100});
    box.VisibleBox(CTextBox::Centre, CTextBox::Top);
    const Rect2 rect = box.GetRectRender();
    EXPECT_EQ(rect.y1, 100);
    EXPECT_GE(rect.width, 220);
    // 260 for the text and a margin of 30 on either side make 320.
    EXPECT_LE(rect.width, 320);

    // From the upper edge down: title, text, check box, button, each with its distance.
    const float bottom = 100 - rect.height;
    // Counted upwards from the lower edge: margin 24 and half the button, 20, lead to the middle
    // of the button. Another 20 to its upper edge, a distance of 12 and half the check box, 10,
    // lead to the middle of the check box.
    const Vec3 ok{0, 0, bottom + 24 + 20}, check{0, 0, ok.z + 20 + 12 + 10};
    int answers = 0;
    // The answers of all frames are added up, so a box that answered twice would give 0x100 and
    // not 0x80.
    const auto frame = [&] { answers += box.UpdateBox(CTestEngine::FrameTime, Engine.Cursor()); };
    Engine.Click(check, frame);
    EXPECT_EQ(answers, 0);
    Engine.Click(ok, frame);
    Engine.Click(ok, frame);
    EXPECT_EQ(answers, 0x80);
    EXPECT_TRUE(box.GetCheck()) << "readable after closing";
    EXPECT_EQ(Read(box), L"");
    Draws.clear();
    box.RenderAlways();
    EXPECT_FALSE(Draws.empty()) << "for the fade";
}

TEST_F(TextBoxes, TheCursorsLookAndNameLastOneFrameAndStayInView)
{
    Engine.Write(L"Data\\Cursors.KVTM", R"(<Models><Model Name="Cur_def" Color="#FFFFFFFF" Width="10" Height="10"/>
        <Model Name="Cur_1" Color="#FFFFFFFF" Width="10" Height="10"/><Model Name="Cur_2" Color="#FFFFFFFF" Width="10" Height="10"/></Models>)");
    Engine.Write(L"Data\\Cursors\\Cursors.xml", R"(<Cursors DefaultFileModel="Cursors.KVTM" Default="cur_def">
        <Cursor Name="cur_def" Model="Cur_def"/><Cursor Name="cur_wheel" Model="Cur_%d" Count="2" Speed="10"/>
        <Hint Name="hint_def" Color="#FF000000"/></Cursors>)");
    CMouseCursor cursor;
    ASSERT_EQ(cursor.Load(L"Data\\Cursors\\Cursors.xml"), 0);
    const auto look = [&] {
        Draws.clear();
        cursor.Render();
        // The cursor is drawn last, above its hint, so the last record is its picture.
        return Draws.empty() ? L"" : Draws.back().Model;
    };
    cursor.NextFrame(0.11f);
    EXPECT_EQ(look(), L"") << "outside of the window";
    cursor.SetPosition3D({500, 0, 370});
    EXPECT_EQ(look(), L"Cur_def");
    cursor.SetCursor(L"cur_wheel");
    // Speed 10 and 0.11 of time make 1.1, so one picture has passed and the second is shown. The
    // time ran before SetCursor, so choosing a cursor does not start its animation anew.
    EXPECT_EQ(look(), L"Cur_2");
    cursor.SetHint({500, 0, 370}, L"hint_def", L"A rusty key", CTextBox::Left, CTextBox::Bottom);
    look();
    ASSERT_EQ(Draws[1].Model, L"A rusty key");
    // Left and Bottom would let the name run right and up from the place, beyond the edges at 512
    // and 384. It is pushed back to the left and down instead.
    EXPECT_LT(Draws[1].World.m[12], 480);
    EXPECT_LT(Draws[1].World.m[14], 370);

    cursor.NextFrame(0.1f);
    EXPECT_EQ(look(), L"Cur_def");
    EXPECT_EQ(Draws.size(), 1u) << "the name was for one frame";
    cursor.SetVisible(false);
    EXPECT_EQ(look(), L"");
    // A place set by hand outlasts NextFrame and hiding, as long as the mouse stands still.
    EXPECT_EQ(cursor.GetPosition3D(), (Vec3{500, 0, 370}));
    Engine.Move({-7, 0, 3});
    cursor.NextFrame(0);
    EXPECT_EQ(cursor.GetPosition3D(), (Vec3{-7, 0, 3})) << "the mouse has moved";
}
