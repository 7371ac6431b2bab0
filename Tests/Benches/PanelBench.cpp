#include "Benches/PanelBench.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "GameState.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Windows/HintMenu.h"
#include "Logic/Logic.h"
#include "Objects/source/ObjectTypes.h"
#include "Support/BuiltGame.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>

#include <gtest/gtest.h>

using kvtmath::Vec3;

namespace {

namespace fs = std::filesystem;

constexpr const char* Pictures[] = {"B1Sovok",   "B1Key", "B2Opener", "H3Shvabra",
                                    "H3Lantern", "B3Oil", "B3Specs",  "B2Badge"};
constexpr const char* Words[CPanelBench::HiddenCount] = {
    "owl",   "owl",  "teapot",    "violin", "globe", "top hat", "feather",   "candlestick", "drum",
    "shell", "bell", "toy whale", "fan",    "kite",  "glove",   "hourglass", "ink"};

constexpr const char* RoomScripts = R"(
    <Action Name="a_back_beg"><Open Type="Sadanie_simple" par1="find" par2="Scoop"/>
        <Open Type="Sadanie_simple" par1="push" par2="Lock"/><Open Type="Sadanie_simple" par1="portal" par2="Back"/></Action>
    <Action Name="del_find_Scoop"><Add Type="Predmet" par1="Scoop" par_i1="1" par2="predmet_menu"/>
        <Open Type="Sadanie_simple" par1="push" par2="Scoop"/></Action>
    <Action Name="del_push_Scoop"><Delete Type="Predmet" par1="Scoop" par_i1="1"/></Action>
    <Action Name="del_hpush_Mop"><Delete Type="Predmet" par1="Mop" par_i1="1"/></Action>
    <Action Name="mc_THK_Shelf_03"><if Ret="0"><Open Type="Sadanie_simple" par1="mouse" par2="Cover"/></if></Action>)";

void CopyBuiltData(const fs::path& to, const std::vector<std::string>& without)
{
    const fs::path data = BuiltGameFolder() / "Data";
    for (const char* folder : {"Interface", "Cursors", "Localisation", "Particles", "Logic", "XML", "Level", "Regions"})
    {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(data / folder))
        {
            const std::string name = entry.path().filename().string();
            const bool large = name.starts_with("Main_Menu") ||
                               (name.starts_with("Back_") && !name.ends_with(".Texts.xml")) ||
                               name.starts_with("ProjectMap");
            if (entry.is_regular_file() && !large && std::ranges::count(without, name) == 0)
            {
                const fs::path copy = to / "Data" / entry.path().lexically_relative(data);
                fs::create_directories(copy.parent_path());
                fs::copy_file(entry.path(), copy);
            }
        }
    }
}

void WriteItems(CTestEngine& engine)
{
    std::string items, words, texts;
    const auto add = [&](const std::string& name, size_t picture, const std::string& more) {
        items +=
            "<push Name='" + name + "' Model='" + Pictures[picture % std::size(Pictures)] + ".KVTM' " + more + "/>";
    };
    add("Scoop", 0, "TextPanel='t_sovok' TextLevelHintCursorWrongPredmet='t_sovok'");
    add("Mop", 3, "TextPanel='t_shvabra'");
    add("Gear", 7, "");
    add("Count", 0, "");
    for (size_t number = 1; number <= 60; ++number)
    {
        add("Item" + std::to_string(number), number, number == 9 || number == 60 ? "MiniGamePush='1'" : "");
    }
    engine.Write(L"Data\\Logic\\predmets.xml",
                 "<Panel><Predmets Def_Key_Text='k_predmet' Def_Key_Text_CursorWrongPredmet='k_predmet_wrong'>" +
                     items +
                     "<region Name='Box' Model='B3Oil.KVTM' RegionName='Box.xml'/>"
                     "<back Name='Ladder' Model='B3Oil.KVTM' BackName='Attic.xml'/></Predmets></Panel>");

    for (int number = 1; number <= CPanelBench::HiddenCount; ++number)
    {
        const std::string word = Words[number - 1];
        words += kvt::ToUtf8(kvt::Format(L"<Predmet Name='HK_Shelf_%.2d' NameText='w%d'/>", number, number));
        texts += "<Text Key='w" + std::to_string(number) + "'>" + word + "</Text>";
    }
    engine.Write(L"Data\\Logic\\hog_predmets.xml", "<Predmets DefKeyValue='k_bench'>" + words + "</Predmets>");
    engine.Write(L"Data\\Localisation\\en\\Bench.xml", "<Texts><Section Name='k_bench'>" + texts + R"(</Section>
        <Section Name="k_minigame"><Text Key="t_rings">Turn the rings until the heron stands upright, then press the middle.</Text>
        <Text Key="t_long">Turn the rings until the heron stands upright. Every ring drags its neighbour along, so begin with the widest one and work inwards. When the moon shows, press the middle.</Text></Section>
        <Section Name="k_game_text"><Text Key="t_owls">Find all the paper owls</Text></Section></Texts>)");
}

void WriteRoom(CTestEngine& engine)
{
    std::string objects = "<Object NameModel='S_Fon'/>", zones, pieces, meshes;
    std::string models = "<Model Name='S_Fon' Width='1366' Height='900' Color='#FF34507A'/>";
    const auto add = [&](const std::string& model, const std::string& mesh, const Vec3& at) {
        const std::string place = kvt::ToUtf8(kvt::Format(L"' X='%g' Z='%g' Width='40' Height='40'", at.x, at.z));
        objects += "<Object NameModel='" + model + "' TriangleModel='" + mesh + "'/>";
        models += "<Model Name='" + model + place + " Color='#FFC9913C'/>";
        meshes += "<Mesh Name='" + mesh + place + "/>";
    };
    const auto addZone = [&](const std::string& prefix, const std::string& kind, const std::string& name,
                             const Vec3& at) {
        add(prefix + name, "T" + prefix + name, at);
        zones += "<Simple Kind='" + kind + "' Name='" + name + "' Triangle='T" + prefix + name + "'/>";
    };
    addZone("F_", "find", "Scoop", CPanelBench::Scoop);
    addZone("FP_", "push", "Scoop", CPanelBench::ScoopPlace);
    addZone("FP_", "push", "Lock", CPanelBench::Lock);
    addZone("SF_", "sfind", "Book", CPanelBench::Book);
    addZone("SP_", "spush", "Book", CPanelBench::Stand);
    addZone("F_", "find", "Mop", CPanelBench::Mop);
    addZone("HP_", "hpush", "Mop", CPanelBench::MopPlace);
    addZone("M_", "morph", "Fidget", CPanelBench::Fidget);
    addZone("T_", "free", "Poster", CPanelBench::Poster);
    addZone("H_", "hog", "Heap", CPanelBench::Heap);
    addZone("R_", "region", "Drawer", CPanelBench::Drawer);
    addZone("PO_", "portal", "Back", {0, 0, -300});
    for (int number = 1; number <= CPanelBench::HiddenCount; ++number)
    {
        const std::string name = kvt::ToUtf8(kvt::Format(L"HK_Shelf_%.2d", number));
        add(name, "T" + name, CPanelBench::Hidden(number));
        pieces += "<Piece Number='" + std::to_string(number) + "' Triangle='T" + name + "'/>";
    }
    engine.Write(L"Data\\Level\\Levels.xml", "<Levels><Level Xml='Room.xml'/><Level Xml='Attic.xml'/></Levels>");
    engine.Write(L"Data\\Level\\Attic.xml", "<Back/>");
    engine.Write(L"Data\\Level\\Room.xml", "<Back><Objects>" + objects + "</Objects><Logic>" + zones +
                                               "<Complex Kind='hog' Name='Shelf' Lines='15'>" + pieces +
                                               "</Complex><Complex Kind='hog2' Name='Shelf'>" + pieces +
                                               "</Complex></Logic></Back>");
    engine.Write(L"Data\\Level\\Room.KVTM", "<Models>" + models + "</Models>");
    engine.Write(L"Data\\Level\\Room.KVTT", "<Meshes>" + meshes + "</Meshes>");
    engine.Write(L"Data\\Regions\\Regions.xml", "<Regions><Region Xml='Box.xml'/><Region Xml='Drawer.xml'/></Regions>");
    engine.Write(L"Data\\Regions\\Box.xml", "<Back/>");
    engine.Write(L"Data\\Regions\\Drawer.xml",
                 "<Back><Objects><Object NameModel='S_Slot' TriangleModel='TS_Slot'/></Objects>"
                 "<Logic><Simple Kind='push' Name='Item1' Triangle='TS_Slot'/></Logic></Back>");
    engine.Write(L"Data\\Regions\\Drawer.KVTM", "<Models><Model Name='S_Slot' Width='40' Height='40'/></Models>");
    engine.Write(L"Data\\Regions\\Drawer.KVTT", "<Meshes><Mesh Name='TS_Slot' Width='40' Height='40'/></Meshes>");
    engine.Write(L"Data\\Regions\\FormRegion.xml", "<Form/>");
}

void WriteStory(CTestEngine& engine, const CPanelBench::SOptions& options)
{
    engine.Write(L"Data\\Logic\\Steps.xml", R"(<Steps><Level NameStep="S1" NameState="InitEpisod" Value="0"/>
        <Level NameStep="S2" NameState="CalculateEpisod" Value="0"/></Steps>)");
    engine.Write(L"Data\\Logic\\Episod_0.xml", R"(<Episod Name="0"><End Value="1"/>
        <Actions><Action Name="a_episod_start"><Open Type="Level" par1="Room.xml"/></Action></Actions>
        <Region Name="Box.xml"><End Value="1"/></Region>
        <Back Name="Attic.xml"><End Value="1"/></Back>
        <Back Name="Room.xml"><End Value="0"/><Beg Value="1"/><Actions>)" +
                                                   (RoomScripts + options.Scripts) +
                                                   "</Actions><Region Name='Drawer.xml'><End Value='1'/><Actions>" +
                                                   options.DrawerScripts + "</Actions></Region></Back></Episod>");
    engine.Write(L"Data\\Logic\\logic.xml",
                 R"(<Logic><Episodes><Episode Path="Data\Logic\" XML="Episod_0.xml"/></Episodes></Logic>)");
}

}

struct CPanelBench::SGame
{
    kvtgame::CFabrikObject<kvtgame::CBaseObject> Factory;
    kvtgame::CCamera Camera;
    CGamePanel Panel;
    CDialogInterface DialogFrame;
    CGameMsgWnd Message;
    CHintMenu Tips;
    CLogic Logic;
};

CPanelBench::CPanelBench() : CPanelBench(SOptions{}) {}

CPanelBench::CPanelBench(const SOptions& options)
    : Services(options.Width
                   ? std::make_unique<CTestEngine>(L"panel", CTestEngine::WithWindow{options.Width, options.Height})
                   : std::make_unique<CTestEngine>(L"panel")),
      Game(std::make_unique<SGame>())
{
    CopyBuiltData(Services->GetFolder(), options.Without);
    WriteItems(*Services);
    WriteRoom(*Services);
    WriteStory(*Services, options);
    Services->SetLanguage(L"en");
    CGlobalRenderSystemGetInstance2()->LoadSettings(L"Data/XML/BaseSettings_WinPC.xml");
    CGlobalGameSoundSystemGetInstance()->Record(&Sounds);
    Services->Cursor()->Load(L"Data\\Cursors\\Cursors.xml");

    RegisterObjectTypes(Game->Factory);
    Game->Camera.Update();
    BaseAppSettings = {.MouseCursor = Services->Cursor(), .Camera = &Game->Camera, .ObjectFactory = &Game->Factory};
    if (options.Width)
    {
        BaseAppSettings.ScreenWidth = float(options.Width);
        BaseAppSettings.ScreenHeight = float(options.Height);
        BaseAppSettings.InterfaceOffsetX = float(options.Width - 1024) / 2;
        BaseAppSettings.InterfaceOffsetY = float(options.Height - 768) / 2;
    }
    TempPlayer = {};

    CLogic& logic = Game->Logic;
    g_pLogic = &logic;
    EXPECT_TRUE(logic.LoadSteps(L"Data\\Logic\\Steps.xml", true) && logic.LoadLevels(L"Data\\Level", true) &&
                logic.LoadRegions(L"Data\\Regions", true) && logic.LoadPredmets(L"Data\\Logic\\predmets.xml", true) &&
                logic.LoadHogPredmets(L"Data\\Logic\\hog_predmets.xml", true) && logic.LoadGamePanelDialogs() &&
                logic.LoadLogic(L"Data\\Logic\\logic.xml", true));

    const auto load = [](auto*& pointer, auto& window, const std::wstring& file) {
        pointer = &window;
        EXPECT_GE(static_cast<kvtgame::CGUIForm&>(window).Load(L"Data\\Interface\\" + file, KVT_LM_GEOMETRY), 0);
    };
    load(g_pGamePanel, Game->Panel, L"GamePanel.xml");
    load(g_pDialogInterface, Game->DialogFrame, L"DialogInterface.xml");
    load(g_pGameMsgWnd2, Game->Message, L"GameMessageWindow.xml");

    g_GameState = g_NextGameState = GameState::InGame;
    EXPECT_TRUE(logic.StartSteps());
    Move(Nothing);
    Run(2);
}

CPanelBench::~CPanelBench()
{
    Game.reset();
    g_pLogic = nullptr;
    g_pGamePanel = nullptr;
    g_pDialogInterface = nullptr;
    g_pGameMsgWnd2 = nullptr;
    g_pHintMenu1 = nullptr;
    TempPlayer = {};
    BaseAppSettings = {};
    g_GameState = g_NextGameState = GameState::MainMenu;
    g_AutoPlayMode = g_AutoPlayTargetPending = 0;
    g_HogListCount = int(CHogWords::LineCount);
}

// ---- The story

std::string CPanelBench::Counting(const std::string& action)
{
    return "<Action Name='" + action + "'><Add Type='Predmet' par1='Count' par_i1='1'/></Action>";
}

void CPanelBench::Give(const std::wstring& item, int count, int total, const wchar_t* origin)
{
    Episode().AddPredmet(item, count, total);
    Episode().PlacePredmet(item, count, total, origin);
}

void CPanelBench::GiveMany(int count)
{
    for (int number = 1; number <= count; ++number)
    {
        Give(L"Item" + std::to_wstring(number));
    }
}

void CPanelBench::ShowTip(const std::wstring& name)
{
    Services->Write(L"Tip.xml", "<HintMenu><MessageBox/><Text Name='" + kvt::ToUtf8(name) + "'/></HintMenu>");
    g_pHintMenu1 = &Game->Tips;
    EXPECT_TRUE(Game->Tips.LoadFromXml(L"Tip.xml") >= 0 && Game->Tips.SelectMessage(name) &&
                Game->Tips.ShowMessage({}));
}

void CPanelBench::OpenShelf()
{
    Episode().OpenComplexObject(L"hog", L"Shelf", {}, {}, false);
    g_pGamePanel->SetMode(L"hog", L"Shelf");
    Run(1);
}

const SPanelItem* CPanelBench::FindInInventory(const std::wstring& name) const
{
    const std::vector<SPanelItem>& items = Parts().Inventory.GetItems();
    const auto item = std::ranges::find(items, name, &SPanelItem::Name);
    return item == items.end() ? nullptr : &*item;
}

Vec3 CPanelBench::PlaceOf(const wchar_t* widget) const
{
    const kvtmath::Rect2 rect = g_pGamePanel->GetChild(widget)->GetRectRender();
    return {(rect.x1 + rect.x2) / 2, 0, (rect.y1 + rect.y2) / 2};
}

int CPanelBench::CountPlayed(const wchar_t* sound) const
{
    return int(std::ranges::count(Sounds, sound));
}

// ---- Playing

void CPanelBench::Frame()
{
    Game->Logic.Update(CTestEngine::FrameTime, Services->Cursor());
    Game->Logic.Render();
}

void CPanelBench::Run(float seconds)
{
    Services->Run(seconds, [this] { Frame(); });
}

void CPanelBench::Move(const Vec3& point)
{
    Services->Move(point, [this] { Frame(); });
}

void CPanelBench::Click(const Vec3& point)
{
    Services->Click(point, [this] { Frame(); });
}

void CPanelBench::RightClick()
{
    constexpr int right = 1;
    Services->Press([this] { Frame(); }, right);
    Services->Release([this] { Frame(); }, right);
}

void CPanelBench::Take(const std::wstring& item)
{
    Move(LowerEdge - Vec3{0, 0, BaseAppSettings.InterfaceOffsetY});
    Run(0.5f);
    Click(SlotOf(item));
}

STestPicture CPanelBench::Picture()
{
    return Services->Draw([this] {
        Game->Logic.Render();
        Services->Cursor()->Render();
    });
}
