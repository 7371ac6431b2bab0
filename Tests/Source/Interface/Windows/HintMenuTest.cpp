/*
 * Loads a hint box from a small form, shows its messages by name and checks fading, queueing,
 * placing and the arrow. A message is first selected and then shown; UpdateQueue moves time on,
 * takes the cursor and reports Closed, and Render draws. The engine records draws and sounds into
 * the fixture's vectors, and the tests read the results from there and from the box's bounds. In
 * the view x runs to the right and z upwards.
 */
#include "Interface/Windows/HintMenu.h"

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>

namespace {

using kvtmath::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

class TipBox : public testing::Test
{
protected:
    TipBox()
    {
        WriteTexts(L"en", "Dig here.");
        Engine.SetLanguage(L"en");
        // DZ is half the height of 60, which puts the arrow's tip at the model's origin and its
        // tail at z = 60. The arrow test relies on these two points.
        Engine.Write(L"Tips.KVTM", "<Models><Model Name='S_Arrow' Width='20' Height='60' DZ='30'/>"
                                   "<Model Name='S_Frame' Width='9' Height='9'/></Models>");
        Load("<Arrow><Object3D NameModel='S_Arrow'/><Move Delta='10' Speed='1'/></Arrow>");
        CGlobalRenderSystemGetInstance2()->Record(&Draws);
        CGlobalGameSoundSystemGetInstance()->Record(&Sounds);
    }

    void WriteTexts(const std::wstring& language, const std::string& dig)
    {
        Engine.Write(L"Data/Localisation/" + language + L"/Tips.xml",
                     "<Texts><Section Name='k_tips'><Text Key='t_dig'>" + dig + "</Text></Section></Texts>");
    }

    // The check box stands in the row above the button, and both are 30 high.
    void Load(const std::string& arrow)
    {
        // With no margin and no gap, the rows can be clicked by their height above the bottom
        // edge. Dig is there twice and the first one counts: the tests find its text and not "Too
        // late."
        Engine.Write(L"TipBox.xml", R"(<HintMenu>
            <MessageBox DefaultFileModel="Tips.KVTM" DefaultKeyText="k_tips" Model="S_Frame" MarginZ="0" Gap="0">
              <Element Type="Label" Name="Text"/>
              <Element Type="CheckBox" Name="Check" Width="200" Height="30" Color="#FF0000FF"/>
              <Element Type="Button" Name="BOk" Width="200" Height="30" Color="#FF00FF00"/></MessageBox>
            <DefaultProperty ButtonOk="t_ok" CheckNameText="" SoundOpen="Ding" SoundClose="Dong"/>
            <Text Name="Dig" NameText="t_dig"/><Text Name="Dig" Value="Too late."/><Text Value="No name."/>
            <Text Name="Run" Value="Run!" SoundOpen=""/>)" +
                                        arrow + "</HintMenu>");
        ASSERT_GE(Tips.LoadFromXml(L"TipBox.xml"), 0);
    }

    // ShowMessage shows what SelectMessage chose, so the order matters, and a failed choice ends
    // the helper before anything is shown.
    void Show(const wchar_t* key, const CHintMenu::SPlace& place = {})
    {
        ASSERT_TRUE(Tips.SelectMessage(key) && Tips.ShowMessage(place));
    }
    void ClickAboveBottom(float height)
    {
        const kvtmath::AABBox3 box = Tips.GetAABBox();
        Engine.Click({(box.min.x + box.max.x) / 2, 0, box.min.z + height}, Frame);
    }
    // The middle of the button is at 30 / 2 = 15, and that of the check box above it at 30 + 15 =
    // 45.
    void ClickOk() { ClickAboveBottom(15); }
    // Renders anew and returns the first draw with this model or text, or null. The pointer leads
    // into Draws, so it holds only until the next call.
    const kvtcore::SDraw* Drawn(const std::wstring& modelOrText)
    {
        Draws.clear();
        Tips.Render();
        const auto draw = std::ranges::find(Draws, modelOrText, &kvtcore::SDraw::Model);
        return draw == Draws.end() ? nullptr : &*draw;
    }
    // The alpha is the frame's; the text only tells whether the message is drawn at all, and 0
    // means that it is not.
    float AlphaOf(const std::wstring& text) { return Drawn(text) ? Drawn(L"S_Frame")->Alpha : 0; }

    CTestEngine Engine{L"TipBox"};
    std::vector<kvtcore::SDraw> Draws;
    std::vector<std::wstring> Sounds;
    CHintMenu Tips;
    int Closings = 0;
    // Closings counts only what passes through here, not the tests' own calls of UpdateQueue.
    const CTestEngine::Frame Frame = [this] {
        Closings += Tips.UpdateQueue(CTestEngine::FrameTime, Engine.Cursor()) == CHintMenu::Closed;
    };
};

TEST_F(TipBox, FadesInWaitsForItsButtonAndFadesOut)
{
    Show(L"Dig");
    // The default fade takes half a second: after 0.25 the box is half visible.
    Tips.UpdateQueue(0.25f, nullptr);
    EXPECT_NEAR(AlphaOf(L"Dig here."), 0.5f, 0.01f);
    ClickOk(); // too early
    Engine.Run(2, Frame);
    EXPECT_TRUE(Tips.IsShown());
    EXPECT_EQ(Closings, 0);

    ClickAboveBottom(45);
    ClickOk();
    // Closed is reported with the click, while the box still fades. During the fade UpdateQueue
    // returns 0, and Closed comes again once 0.25 + 0.3 seconds have outlasted the half second.
    EXPECT_EQ(Closings, 1);
    EXPECT_FALSE(Tips.IsShown());
    EXPECT_TRUE(Tips.GetCheck());
    EXPECT_EQ(Tips.UpdateQueue(0.25f, nullptr), 0);
    EXPECT_NEAR(AlphaOf(L"Dig here."), 0.5f, 0.01f);
    Tips.UpdateQueue(0.3f, nullptr);
    EXPECT_EQ(Tips.UpdateQueue(0, nullptr), CHintMenu::Closed);
    EXPECT_THAT(Sounds, ElementsAre(L"Ding", L"Dong"));
}

TEST_F(TipBox, MessagesWaitInARowUnlessTheyReplace)
{
    Show(L"Dig", {.FadeSpeed = 0});
    // Without Replace the message waits behind the one on show.
    Show(L"Run", {.Replace = false, .FadeSpeed = 0});
    EXPECT_EQ(AlphaOf(L"Dig here."), 1);
    ClickOk();
    Engine.Run(1, Frame);
    EXPECT_FALSE(Drawn(L"Dig here.") || Drawn(L"Run!")); // without a fade the owner lets the next one in
    Tips.CloseMessage(false, 0);
    Frame();
    EXPECT_EQ(AlphaOf(L"Run!"), 1);

    // This Show has the default fade, so a fresh start would bring the alpha down from 1.
    Show(L"Run"); // the same again does not flicker
    EXPECT_EQ(AlphaOf(L"Run!"), 1);
    Show(L"Dig", {.FadeSpeed = 0});
    EXPECT_EQ(AlphaOf(L"Dig here."), 1);
    // At speed 4 the fade lasts a quarter of a second: 0.125 * 4 = 0.5 is gone at the first look,
    // and 0.2 seconds more end it.
    Tips.CloseMessage(false, 4);
    Tips.UpdateQueue(0.125f, nullptr);
    EXPECT_NEAR(AlphaOf(L"Dig here."), 0.5f, 0.01f);
    Tips.UpdateQueue(0.2f, nullptr);
    EXPECT_EQ(Tips.UpdateQueue(0, nullptr), CHintMenu::Closed); // the waiting copy was replaced too
}

TEST_F(TipBox, TheArrowPointsFromTheChosenEdgeAndBobs)
{
    using enum kvtgame::CTextBox::EAlignH;
    using enum kvtgame::CTextBox::EAlignV;
    constexpr float slant = 0.7071f;
    const struct
    {
        CHintMenu::EAlignH AlignH;
        CHintMenu::EAlignV AlignV;
        // Direction leads from the box to the point. Tip moves the arrow alone, and only at the
        // upper right corner.
        Vec3 Direction, Tip = {};
    } sides[] = {
        {Left, Top, {-slant, 0, slant}},
        {Centre, Top, {0, 0, 1}},
        {Right, Top, {slant, 0, slant}, {25, 0, 25}},
        {Left, Middle, {-1, 0, 0}},
        {Left, Bottom, {-slant, 0, -slant}},
        {Centre, Bottom, {0, 0, -1}},
        {Right, Bottom, {slant, 0, -slant}},
        {Right, Middle, {1, 0, 0}},
    };
    const Vec3 point{100, 0, -50};
    for (const auto& side : sides)
    {
        SCOPED_TRACE(testing::Message() << side.AlignH << ", " << side.AlignV);
        // The last message goes first, so that the bobbing below is timed from this side's own
        // Show.
        Tips.CloseMessage(true, 0);
        Show(L"Dig", {point, side.AlignH, side.AlignV});
        const kvtmath::AABBox3 box = Tips.GetAABBox();
        // The alignments serve as fractions of the box, from 0 at the left and top to 1 at the
        // right and bottom. The chosen spot must lie one arrow length from the point: for Left and
        // Middle the left edge is at 100 + 60 = 160.
        const Vec3 edge{std::lerp(box.min.x, box.max.x, float(side.AlignH) / 2), 0,
                        std::lerp(box.max.z, box.min.z, float(side.AlignV) / 8)};
        EXPECT_LT(kvtmath::Distance2D(edge, point - side.Direction * 60), 0.1f);

        // Checks both ends of the arrow, so a wrong turn is found as well as a wrong place.
        const auto expectTipAt = [&](float dt, const Vec3& tip) {
            Tips.UpdateQueue(dt, nullptr);
            const kvtcore::SDraw* arrow = Drawn(L"S_Arrow");
            ASSERT_TRUE(arrow);
            EXPECT_LT(kvtmath::Distance2D(kvtmath::Transform({}, arrow->World), tip), 0.1f);
            EXPECT_LT(kvtmath::Distance2D(kvtmath::Transform({0, 0, 60}, arrow->World), tip - side.Direction * 60),
                      0.1f);
        };
        expectTipAt(0.25f, point + side.Tip);
        // At 0.75 seconds in all, the arrow is drawn back by its Delta of 10: for Left and Middle
        // the tip goes from x = 100 to 110.
        expectTipAt(0.5f, point + side.Tip - side.Direction * 10);
    }
    // With no side chosen the box is centred on the point, and no arrow is drawn.
    Show(L"Run", {.Point = point, .FadeSpeed = 0});
    EXPECT_FALSE(Drawn(L"S_Arrow"));
    EXPECT_LT(kvtmath::Distance2D((Tips.GetAABBox().min + Tips.GetAABBox().max) / 2, point), 0.1f);
}

TEST_F(TipBox, OneThatPlacesItselfStaysInTheView)
{
    // The points lie near a corner, beyond the left edge, below the view and in its middle. The
    // view reaches 512 to each side and 384 up and down.
    for (const Vec3 point : {Vec3{500, 0, 380}, {-900, 0, 100}, {10, 0, -700}, {}})
    {
        for (const bool arrow : {true, false})
        {
            Tips.CloseMessage(true, 0);
            Show(L"Dig", {.Point = point, .WithArrow = arrow, .AutoPlace = true});
            const kvtmath::AABBox3 box = Tips.GetAABBox();
            EXPECT_TRUE(box.min.x >= -512 && box.max.x <= 512 && box.min.z >= -384 && box.max.z <= 384)
                << point.x << ", " << point.z << (arrow ? " with arrow" : "");
        }
    }
}

TEST_F(TipBox, WithoutItsArrowItKeepsTheOffset)
{
    Load("<Arrow Width='60'><Object3D NameModel='S_Gone'/></Arrow>");
    // The model S_Gone does not exist, so the arrow's Width of 60 adds nothing, and the left edge
    // is at 0 + 30.
    Show(L"Dig", {.AlignH = CHintMenu::Left, .Offset = 30});
    EXPECT_FLOAT_EQ(Tips.GetAABBox().min.x, 30);
    Engine.Log().Clear();
}

TEST_F(TipBox, TheTipOnShowFollowsTheLanguage)
{
    Show(L"Dig", {.AlignH = CHintMenu::Left, .WithArrow = false, .FadeSpeed = 0});
    const float right = Tips.GetAABBox().max.x;
    WriteTexts(L"de", "Hier sollte einmal jemand graben.");
    Engine.SetLanguage(L"de");
    // The box on show takes the new text and grows to the right only, because its left edge is
    // held at the point.
    Tips.ReLoadTexts();
    EXPECT_TRUE(Drawn(L"Hier sollte einmal jemand graben."));
    EXPECT_GT(Tips.GetAABBox().max.x, right);
    EXPECT_FLOAT_EQ(Tips.GetAABBox().min.x, 0);
}

TEST_F(TipBox, UnknownNamesAndDamagedFilesShowNothing)
{
    EXPECT_TRUE(Tips.SelectMessage(L"Dig"));
    // Names are case-sensitive. The failed choice also drops the earlier one, so Dig is not shown
    // in its place.
    EXPECT_FALSE(Tips.SelectMessage(L"dig") || Tips.ShowMessage({}));

    Show(L"Dig");
    Engine.Write(L"TipBox.xml", "<HintMenu><Text Name='Dig'/></HintMenu>");
    // A failed load leaves nothing of the form before it: the message on show, its names and the
    // check mark are gone, and the calls below must cope with an empty menu.
    EXPECT_LT(Tips.LoadFromXml(L"TipBox.xml"), 0);
    EXPECT_TRUE(Engine.Log().Contains(L"No find teg <MessageBox>"));
    EXPECT_FALSE(Tips.SelectMessage(L"Dig") || Tips.ShowMessage({}) || Tips.IsShown() || Tips.GetCheck());
    EXPECT_EQ(Tips.UpdateQueue(1, nullptr), CHintMenu::Closed);
    Tips.CloseMessage(true, 0);
    Tips.ReLoadTexts();
    Tips.Render();
    EXPECT_THAT(Draws, IsEmpty());
    Engine.Log().Clear();
}

}
