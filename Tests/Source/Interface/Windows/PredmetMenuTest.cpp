#include "Interface/Windows/PredmetMenu.h"

#include "App/Source/DevConsole.h"
#include "Engine/Tavo/TestEngine.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>
#include <set>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ItemWindow : public testing::Test
{
protected:
    ItemWindow()
    {
        WriteName(L"en", "shell");
        Engine.Write(L"Shell.KVTM", "<Models><Model Name='Shell' X='300' Width='60' Height='60'/></Models>");
        Engine.Write(L"Box.KVTM", "<Models><Model Name='Box' Width='60' Height='60'/></Models>");
        Engine.Write(L"predmets.xml", R"(<Panel><Predmets Def_Key_Text="k_items">
            <push Name="Shell" Model="Shell.KVTM" TextPanel="t_shell"/>
            <region Name="Box" Model="Box.KVTM" Region="Box.xml"/></Predmets></Panel>)");
        Engine.Write(L"Objects_found_window.KVTT",
                     "<Meshes><Mesh Name='ObjectPlace_T' X='10' Z='20' Width='9' Height='9'/></Meshes>");
        Engine.Write(L"PredmetMenu.xml", R"(<Form><Component ItemScale="2"/><Window>
            <Element Type="Label" Name="Text"/><Element Type="Label" Name="LTextCountPredmets"/></Window></Form>)");
        g_pLogic = &Logic;
        EXPECT_TRUE(Logic.LoadPredmets(L"predmets.xml", true));
        EXPECT_GE(Window.Load(L"PredmetMenu.xml", 9), 0);
        Engine.Log().Clear(); // it has no dimmer
        CGlobalRenderSystemGetInstance2()->Record(&Draws);
    }
    ~ItemWindow() override
    {
        g_pLogic = nullptr;
        g_AutoPlayMode = 0;
        TempPlayer = {};
    }

    void WriteName(const std::wstring& language, const std::string& name)
    {
        Engine.Write(L"Data/Localisation/" + language + L"/Items.xml",
                     "<Texts><Section Name='k_items'><Text Key='t_shell'>" + name + "</Text></Section></Texts>");
        Engine.SetLanguage(language);
    }
    void Open(const wchar_t* item, int count = 1)
    {
        ASSERT_TRUE(Window.SetPredmet(item, count));
        Engine.Run(0.3f, Frame);
    }
    std::vector<std::wstring> Drawn()
    {
        Draws.clear();
        Window.Render();
        std::vector<std::wstring> names;
        for (const kvtcore::SDraw& draw : Draws)
        {
            names.push_back(draw.Model);
        }
        return names;
    }

    CTestEngine Engine{L"ItemWindow"};
    CLogic Logic;
    CPredmetMenu Window;
    std::vector<kvtcore::SDraw> Draws;
    std::vector<int> Answers; // each change
    const CTestEngine::Frame Frame = [this] {
        const int answer = Window.Update(CTestEngine::FrameTime, Engine.Cursor());
        if (Answers.empty() || Answers.back() != answer || answer == CPredmetMenu::Dismissed)
        {
            Answers.push_back(answer);
        }
    };
};

TEST_F(ItemWindow, ShowsTheItemUntilAWholeClickAndSaysSoOnce)
{
    EXPECT_FALSE(Window.GetVisible());
    Frame();
    ASSERT_TRUE(Window.SetPredmet(L"Shell", 1));
    Engine.Click({}, Frame);
    Engine.Press(Frame); // still opening
    Engine.Run(0.3f, Frame);
    Engine.Release(Frame);
    ASSERT_THAT(Drawn(), ElementsAre(L"shell", L"Shell"));
    EXPECT_EQ(kvtmath::Transform({}, Draws[1].World), Window.GetItemPoint());
    EXPECT_EQ(kvtmath::Transform({1, 0, 1}, Draws[1].World), (kvtmath::Vec3{12, 0, 122}));

    Engine.Click({400, 0, -300}, Frame);
    EXPECT_THAT(Drawn(), ElementsAre(L"shell")); // the item is on its way to the panel
    Engine.Run(0.3f, Frame);
    EXPECT_THAT(Drawn(), IsEmpty());
    EXPECT_THAT(Answers, ElementsAre(CPredmetMenu::Gone, CPredmetMenu::Shown, CPredmetMenu::Dismissed,
                                     CPredmetMenu::Shown, CPredmetMenu::Gone));
}

TEST_F(ItemWindow, CountsPiecesOverTheItem)
{
    const struct
    {
        const wchar_t* Item;
        int Count, Total;
        const wchar_t* OnTop;
    } cases[] = {{L"Shell", 3, 5, L"3/5"}, {L"Shell", 1, 5, L"1/5"},   {L"Shell", 5, 5, L"5"},
                 {L"Shell", 2, 0, L"2"},   {L"Shell", 1, 1, L"Shell"}, {L"Box", 3, 5, L"Box"}};
    for (const auto& c : cases)
    {
        TempPlayer.GetCurrentProgress().Predmets = {{c.Item, c.Count, c.Total}};
        Open(c.Item, 1); // the last of them
        const std::vector<std::wstring> drawn = Drawn();
        EXPECT_EQ(drawn.back(), c.OnTop);
        EXPECT_EQ(std::ranges::count(drawn, c.OnTop), 1);
    }
}

TEST_F(ItemWindow, AnUnknownItemOpensNothing)
{
    EXPECT_FALSE(Window.SetPredmet(L"shell", 1));
    EXPECT_FALSE(Window.GetVisible());
    EXPECT_TRUE(Engine.Log().Contains(L"SetPredmet. No find"));
    Engine.Log().Clear();
}

TEST_F(ItemWindow, TheNameFollowsTheLanguage)
{
    Open(L"Shell");
    WriteName(L"de", "Muschel");
    Logic.ReLoadTexts();
    Window.ReLoadTexts();
    EXPECT_EQ(Drawn().front(), L"Muschel");
}

TEST_F(ItemWindow, AutomaticPlayNeedsNoClick)
{
    g_AutoPlayMode = 1;
    Open(L"Shell");
    Engine.Run(0.3f, Frame);
    EXPECT_FALSE(Window.GetVisible());
}

TEST_F(ItemWindow, NoVoiceSpeaksTwiceInARow)
{
    Engine.Write(L"Sounds.xml", R"(<Sounds><Sound Name="I_Poluchenie_obekta_2" File="a.ogg"/>
        <Sound Name="I_Poluchenie_obekta_3" File="a.ogg"/><Sound Name="I_Poluchenie_obekta_5" File="a.ogg"/></Sounds>)");
    std::vector<std::wstring> played;
    CGlobalGameSoundSystemGetInstance()->LoadSounds(L"Sounds.xml");
    CGlobalGameSoundSystemGetInstance()->Record(&played);
    for (int i = 0; i < 30; ++i)
    {
        Open(L"Shell");
    }
    std::erase(played, L"I_Otkrytie_okna");
    EXPECT_EQ(played.size(), 30u);
    EXPECT_EQ(std::ranges::adjacent_find(played), played.end());
    EXPECT_EQ(std::set(played.begin(), played.end()).size(), 3u);
    CGlobalGameSoundSystemGetInstance()->Record(nullptr);
    Engine.Log().Clear();
}

}
