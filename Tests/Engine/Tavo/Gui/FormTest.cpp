/*
 * Checks the widgets of a form, from the loaded XML to their texts, boxes, meshes and draws. The
 * fixture writes texts in two languages and three models, then chooses English. Open wraps the
 * given elements in a form whose defaults point to those files, so the tests name only models and
 * text keys. One test records the render system's draws; the others ask the form and its widgets.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUIButton.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/GUIProgressBar.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

using namespace kvtgame;
using kvtcore::EDraw;

namespace {

class Forms : public testing::Test
{
protected:
    Forms()
    {
        for (const auto& [language, word] : {std::pair{"en", "Yes"}, std::pair{"ru", "Да"}})
        {
            Engine.Write(L"Data\\Localisation\\" + kvt::FromUtf8(language) + L"\\Texts.xml",
                         "<Texts><Section Name='k_exit'><Text Key='t_yes'>" + std::string(word) +
                             "</Text></Section></Texts>");
        }
        Engine.Write(L"Data\\Win.KVTM", R"(<Models>
            <Model Name="S_Frame" Color="#FF102030" X="5" Z="7" Width="100" Height="100"/>
            <Model Name="B_Yes_def" Color="#FF102030" X="-60" Width="80" Height="30"/>
            <Model Name="B_Yes_sel" Color="#FF102030" X="-60" Width="84" Height="34"/></Models>)");
        Engine.SetLanguage(L"en");
    }

    void Open(std::string_view widgets)
    {
        Engine.Write(L"Form.xml", "<Form DefaultFileModel='Win.KVTM' DefaultKeyText='k_exit'><Window>" +
                                      std::string(widgets) + "</Window><Pages/></Form>");
        ASSERT_EQ(Form.Load(L"Form.xml", 9), 0);
    }

    CTestEngine Engine{L"Forms"};
    CGUIForm Form;
};

}

TEST_F(Forms, AMissingFileIsAFailureAndAMissingWidgetIsNone)
{
    EXPECT_LT(Form.Load(L"Nothing.xml", 9), 0);
    EXPECT_TRUE(Engine.Log().Contains(L"Nothing.xml"));
    Engine.Log().Clear();
    Open("<Element Type='button' Name='BYes'/>");
    // Widget names are matched with their case, unlike the type name button above.
    EXPECT_EQ(Form.GetChild(L"byes"), nullptr);
    EXPECT_EQ(Form.GetChild<CGUIProgressBar>(L"BYes"), nullptr);
    EXPECT_EQ(Form.GetChild(L"BYes")->GetChild(L"BYes"), Form.GetChild(L"BYes")) << "widgets know their form";
    EXPECT_EQ(Form.GetDefaultTriggerModel(), L"Win.KVTT");
}

TEST_F(Forms, TextsFollowTheLanguage)
{
    Open("<Element Type='Label' Name='L' NameText='t_yes'/><Element Type='Label' Name='Free'/>");
    auto* label = Form.GetChild<CGUILabel>(L"L");
    EXPECT_EQ(label->GetText(), L"Yes");
    Form.GetChild<CGUILabel>(L"Free")->SetText(7);
    // Only the Russian folder gets a font of its own, and Free has no text key, so its height
    // shows that the font changes though the text does not.
    const float height = Form.GetChild(L"Free")->GetRectRender().height;
    Engine.Write(L"Data\\Localisation\\ru\\Fonts.xml", "<Fonts><Font Name='text' Size='60'/></Fonts>");
    Engine.SetLanguage(L"ru");
    Form.ReLoadTexts();
    EXPECT_GT(Form.GetChild(L"Free")->GetRectRender().height, 2 * height) << "the font follows, whatever the text";
    EXPECT_EQ(label->GetText(), L"Да");
    EXPECT_EQ(Form.GetChild<CGUILabel>(L"Free")->GetText(), L"7");
}

TEST_F(Forms, ATextHangsBelowItsPlaceOrStandsOnIt)
{
    Open("<Element Type='Label' Name='Hangs' TextAlignV='0' NameText='t_yes'/>"
         "<Element Type='Label' Name='Stands' TextAlignV='8' NameText='t_yes'/>"
         "<Element Type='Label' Name='Middle' NameText='t_yes'/>");
    const auto box = [this](const wchar_t* label) { return Form.GetChild(label)->GetAABBoxPr(); };
    // A label is centred by default, so the top of its box is half the height. The checks below
    // would also hold for an empty box, hence the test for more than 0.
    const float height = box(L"Middle").max.z * 2;
    EXPECT_GT(height, 0);
    EXPECT_FLOAT_EQ(box(L"Hangs").max.z, 0);
    EXPECT_FLOAT_EQ(box(L"Hangs").min.z, -height);
    EXPECT_FLOAT_EQ(box(L"Stands").min.z, 0);
}

TEST_F(Forms, ACloneBelongsToItsCallerAlone)
{
    Open("<Element Type='Button' Name='B' Model='B_Yes' NameText='t_yes' Visible='0'/>");
    const auto* widget = Form.GetChild<CGUIButton>(L"B");
    // The form is moved before the clone is made and faded after it; the clone must take over
    // neither.
    Form.SetPosition3D({300, 0, 0});
    const std::unique_ptr<CGUIButton> clone = KVTFactory::Clone(widget);
    EXPECT_EQ(KVTFactory::Clone<CGUIButton>(nullptr), nullptr);

    Form.SetAlpha(0);
    Engine.SetLanguage(L"ru");
    Form.ReLoadTexts();
    EXPECT_TRUE(clone->GetVisible()) << "templates are hidden in their forms";
    EXPECT_EQ(clone->GetAlpha(), 1);
    EXPECT_EQ(KVTFactory::Clone(widget)->GetAlpha(), 1) << "also when it is made while its window has faded out";
    EXPECT_EQ(clone->GetText(), L"Yes");
    EXPECT_EQ(clone->GetSavePosX(), -60);
    // The model puts the button at -60 with a width of 80, so its left edge is at -60 - 40 = -100;
    // with the form's 300 it would be 200.
    EXPECT_EQ(clone->GetRectRender().x1, -100) << "it does not stand where the form is";
    Form.Release();
    EXPECT_EQ(clone->GetChild(L"B"), nullptr);
}

TEST_F(Forms, AButtonShowsItsStateWithOrWithoutAPictureForIt)
{
    Open("<Element Type='Button' Name='B' Model='B_Yes'/>");
    auto* button = Form.GetChild(L"B");
    std::vector<kvtcore::SDraw> draws;
    CGlobalRenderSystemGetInstance2()->Record(&draws);
    // Only the newest frame stays in draws, and at(0) throws if that frame drew nothing.
    const auto look = [&] {
        draws.clear();
        button->Update(0, Engine.Cursor());
        button->Render();
    };

    look();
    EXPECT_EQ(draws.at(0).Model, L"B_Yes_def");
    Engine.Move({-60, 0, 0}, look);
    EXPECT_EQ(draws.at(0).Model, L"B_Yes_sel");
    Engine.Press(look);
    // Win.KVTM has pictures for def and sel only, so a pressed button falls back to def, set
    // lower, and a disabled one is told apart by its colour.
    EXPECT_EQ(draws.at(0).Model, L"B_Yes_def");
    EXPECT_EQ(draws.at(0).World.m[14], -1) << "a little lower";
    button->SetEnable(false);
    Engine.Release(look);
    EXPECT_EQ(draws.at(0).Kind, EDraw::Color) << "darker";
}

TEST_F(Forms, AStretchedFrameKeepsItsEdges)
{
    Open("<Element Type='Background' Name='S' Model='S_Frame' Border='20' Width='300' Height='30'/>");
    CGUIBaseObject* frame = Form.GetChild(L"S");
    EXPECT_EQ(frame->GetPosition3D(), (Vec3{5, 0, 7}));
    EXPECT_EQ(frame->GetAABBoxPr(), (AABBox3{{-150, 0, -15}, {150, 0, 15}}));
    int inner = 0;
    for (const kvtcore::SVertex& corner : frame->GetModel()->GetMesh().GetVertices())
    {
        // The corner lies at -150 + 20 = -130. In height a border of 20 would pass the middle,
        // which is only 15 away, so it stops at 0. The picture is 100 wide, and its border still
        // ends at 20 / 100 = 0.2.
        inner += corner.Place == Vec3{-130, 0, 0} && corner.U == 0.2f && corner.V == 0.2f;
    }
    EXPECT_EQ(inner, 1) << "too low for both edges: they meet in the middle";
}

TEST_F(Forms, NothingIsPaintedWithinAHollowFrame)
{
    Open("<Element Type='Background' Name='S' Model='S_Frame' Border='20' Hollow='1'/>");
    const kvtcore::CMesh& net = Form.GetChild(L"S")->GetModel()->GetMesh();
    // Nine fields without the middle one leave 8, with 2 triangles of 3 corners each, which makes
    // 48.
    ASSERT_EQ(net.GetTriangles().size(), 8u * 2 * 3);
    for (size_t i = 0; i < net.GetTriangles().size(); i += 3)
    {
        Vec3 middle;
        for (const size_t corner : {i, i + 1, i + 2})
        {
            middle = middle + net.GetVertices()[net.GetTriangles()[corner]].Place * (1 / 3.0f);
        }
        EXPECT_GT(std::max(std::abs(middle.x), std::abs(middle.z)), 30) << "half the frame, less the border";
    }
}

TEST_F(Forms, AProgressBarEndsAtItsProgress)
{
    Open("<Element Type='ProgressBar' Name='P' Model='S_Frame'/>");
    auto* bar = Form.GetChild<CGUIProgressBar>(L"P");
    bar->SetProgress(0.25f);
    // A quarter of the width 100 is 25, so the bar ends at -50 + 25 = -25. The box is relative to
    // the bar's own place.
    EXPECT_EQ(bar->GetAABBoxPr(), (AABBox3{{-50, 0, -50}, {-25, 0, 50}}));
    // Progress beyond 1 ends at the full width.
    bar->SetProgress(7);
    EXPECT_EQ(bar->GetAABBoxPr().max.x, 50);
}
