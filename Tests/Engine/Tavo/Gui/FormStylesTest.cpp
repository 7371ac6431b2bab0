/*
 * Checks that elements take attributes from a named style and that a group is replaced by its
 * elements. Open writes a file of styles and a form that names it, then loads the form. One group
 * there holds another and one holds itself, and a form that uses them must still load.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUIButton.h"
#include "Tavo/Gui/GUIForm.h"

#include <gtest/gtest.h>

using namespace kvtgame;

namespace {

class FormStyles : public testing::Test
{
protected:
    void Open(const std::string& elements)
    {
        Engine.Write(L"Styles.xml", R"(<Styles>
            <Style Name="Wide" Type="Button" PosX="10" PosZ="20" Width="80" Height="40"/>
            <Group Name="Pair"><Element Style="Wide" Name="First"/><Element Group="Rest"/></Group>
            <Group Name="Rest"><Element Style="Wide" Name="Second"/></Group>
            <Group Name="Loop"><Element Group="Loop"/></Group></Styles>)");
        Engine.Write(L"Form.xml", "<Form Styles='Styles.xml'><Window>" + elements + "</Window></Form>");
        ASSERT_EQ(Form.Load(L"Form.xml", 9), 0);
    }

    CTestEngine Engine{L"FormStyles"};
    CGUIForm Form;
};

TEST_F(FormStyles, AnElementTakesFromItsStyleWhatItDoesNotSayItself)
{
    // The element's posz beats the style's PosZ of 20 in spite of its case, while X 10 and the
    // type come from the style.
    Open("<Element Style='Wide' Name='B' posz='-5'/><Element Style='Wide'/>");
    ASSERT_TRUE(Form.GetChild<CGUIButton>(L"B"));
    EXPECT_EQ(Form.GetChild(L"B")->GetPosition3D(), (Vec3{10, 0, -5}));
    EXPECT_FALSE(Form.GetChild(L"Wide")); // the name of a style is no widget's
}

TEST_F(FormStyles, AGroupStandsForItsElementsAndABadOneCostsOnlyItself)
{
    kvtcore::CLogCapture log;
    // Pair stands last, so its buttons prove that loading went on after the two bad groups.
    Open("<Element Group='Loop'/><Element Group='Misspelt'/><Element Group='Pair'/>");
    EXPECT_TRUE(Form.GetChild<CGUIButton>(L"First"));
    EXPECT_TRUE(Form.GetChild<CGUIButton>(L"Second"));
    EXPECT_TRUE(log.Contains(L"Misspelt"));
}

}
