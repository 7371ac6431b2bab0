/*
 * Plays a single scene, either from the built game or from a description that a test gives. Play
 * loads it and has to come first, since Open, Start and Run work on Scene; Set, Open and Script
 * prepare the story around it, and Start enters it. Built scenes and close-ups then live in a
 * small episode, while other described scenes are updated directly. Step drives Frame in both
 * cases, and what was recorded or is drawn can be asked for afterwards.
 */
#include "Benches/SceneBench.h"

#include "App/Source/BaseAppSettings.h"
#include "Benches/SceneInside.h"
#include "Benches/SmallEpisode.h"
#include "Benches/Solution.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackZones.h"
#include "Objects/source/ObjectTypes.h"
#include "Support/BuiltGame.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gtest/gtest.h>

namespace {

// "Data\\Level\\Back_1.xml"; empty: there is no such scene.
std::wstring FindScene(const std::wstring& file)
{
    // The first folder that has the file wins. Described scenes are written to the first one, so
    // they are found at once, close-ups among them.
    for (const wchar_t* folder : {L"Data\\Level\\", L"Data\\Regions\\", L"DataCE\\Level\\", L"DataCE\\Regions\\"})
    {
        if (CGlobalFileSystemGetInstance2()->Exists(folder + file))
        {
            return folder + file;
        }
    }
    return {};
}

void LoadWhatScenesShare(CTestEngine& engine)
{
    engine.SetLanguage(L"en");
    engine.Cursor()->Load(L"Data\\Cursors\\Cursors.xml");
    for (const wchar_t* list : {L"Data\\Sounds\\Sounds.xml", L"DataCE\\Sounds\\Sounds.xml"})
    {
        CGlobalGameSoundSystemGetInstance()->LoadSounds(list);
    }
}

// A described close-up has no built game behind it, so a bare form and a container with one model
// are written for its episode.
void WriteWhatScenesShare(CTestEngine& engine)
{
    engine.Write(L"Data\\Regions\\FormRegion.xml", "<Form/>");
    engine.Write(L"I_Game_panel.KVTM", R"(<Models><Model Name="S_ScreenAlpha"/></Models>)");
}

}

// What the program keeps for all scenes.
struct CSceneBench::SWorld
{
    explicit SWorld(CTestEngine& engine)
    {
        RegisterObjectTypes(Factory);
        Camera.Update();
        // Emptied before it is filled, so that nothing of an earlier bench remains.
        BaseAppSettings = {};
        BaseAppSettings.ObjectFactory = &Factory;
        BaseAppSettings.Camera = &Camera;
        BaseAppSettings.MouseCursor = engine.Cursor();
        TempPlayer = {};
        TempPlayer.Name = L"Ibby";
        // Shared, not copied: lists that Script adds later reach the logic too.
        CurrentLogic().Actions = Actions;
        g_MouseOwner = {};
    }
    ~SWorld()
    {
        // The settings point to Factory and Camera, which end with this struct.
        BaseAppSettings = {};
        TempPlayer = {};
    }

    kvtgame::CFabrikObject<kvtgame::CBaseObject> Factory;
    kvtgame::CCamera Camera;
    std::shared_ptr<SLogicActions> Actions = std::make_shared<SLogicActions>();
};

// Without a description the engine works on the folder of the built game. With one, the text
// becomes the content of a new scene file of the given name.
CSceneBench::CSceneBench(const wchar_t* file, const char* description)
    : Services(description ? std::make_unique<CTestEngine>(L"scene")
                           : std::make_unique<CTestEngine>(L"scene", BuiltGameFolder())),
      World(std::make_unique<SWorld>(*Services)), File(file), IsBuilt(!description)
{
    CGlobalGameSoundSystemGetInstance()->Record(&Sounds);
    if (description)
    {
        Services->Write(L"Data\\Level\\" + File, "<Back>" + std::string(description) + "</Back>");
    }
    else
    {
        CGlobalRenderSystemGetInstance2()->LoadSettings(L"Data\\XML\\BaseSettings_WinPC.xml");
    }
}

CSceneBench::~CSceneBench()
{
    Episode.reset(); // before the services that they stand on
    Alone.reset();
}

void CSceneBench::Play(std::unique_ptr<CBaseBack> scene)
{
    Alone = std::move(scene);
    // Start may move Alone into the episode; this pointer stays good, because the scene itself
    // does not move.
    Scene = Alone.get();
    Scene->SetName(File);
    // A failed assertion leaves Play only, and the test goes on unless it checks for that.
    ASSERT_TRUE(Inside(*Scene).LoadBackObjects(FindScene(File)))
        << kvt::ToUtf8(File) << " cannot be read. Is the target GameContent built?";
    CurrentLogic().Backs[File].Rest = 1;
}

// Objects of 40 by 40, row by row; a hit mesh lies on its model.
void CSceneBench::WriteContainers() const
{
    std::wstring models, meshes;
    for (int i = 0; i < int(Scene->GetEntryCount()); i++)
    {
        const SBackObject& entry = *Scene->GetEntry(i);
        // Eighteen to a row, 50 apart, from X -425 to 425. Entry 20 is the third of the second
        // row: X = 2 * 50 - 425 = -325, Z = 300 - 50 = 250. Its number as Y gives each entry a
        // depth of its own.
        const std::wstring place = kvt::Format(L"X=\"%d\" Y=\"%d\" Z=\"%d\" Width=\"40\" Height=\"40\"/>",
                                               i % 18 * 50 - 425, i, 300 - i / 18 * 50);
        models += entry.NameModel.empty() ? L"" : L"<Model Name=\"" + entry.NameModel + L"\" " + place;
        meshes += entry.TriangleModel.empty() ? L"" : L"<Mesh Name=\"" + entry.TriangleModel + L"\" " + place;
    }
    const auto write = [&](const wchar_t* ending, const std::wstring& content) {
        const std::wstring file = File.substr(0, File.rfind(L'.')) + ending;
        // A container that the test has written itself is kept.
        if (!CGlobalFileSystemGetInstance2()->Exists(file))
        {
            Services->Write(file, kvt::ToUtf8(content));
        }
    };
    write(L".KVTM", L"<Models>" + models + L"</Models>");
    write(L".KVTT", L"<Meshes>" + meshes + L"</Meshes>");
}

// ---- The story around the scene

void CSceneBench::Set(const wchar_t* key, int value)
{
    Set(L"find", key, value);
}

void CSceneBench::Set(const wchar_t* kind, const wchar_t* zone, int value)
{
    CurrentLogic().SetLogicValue(kind, zone, value);
}

void CSceneBench::Open(const wchar_t* kind, const wchar_t* zone)
{
    // A complex zone consists of pieces: they are put into the object before the logic gets it,
    // and the zone is enabled last. Any other zone needs only its state.
    if (Scene->GetZones().FindComplexZoneEx(ToZoneKind(kind), zone))
    {
        SLogicComplexObject object{.Name = zone, .State = 1};
        Scene->GetZones().AddComplexZonePieces(ToZoneKind(kind), object);
        CurrentLogic().AddComplexObject(kind, zone, object);
        Scene->GetZones().EnableComplexZone(ToZoneKind(kind), zone, L"", 0);
        return;
    }
    CurrentLogic().AddSimpleObject(kind, zone, {.State = 1});
    ASSERT_TRUE(Scene->GetZones().EnableZone(ToZoneKind(kind), zone, L"", 0))
        << "There is no zone " << kvt::ToUtf8(zone);
}

void CSceneBench::Script(const wchar_t* action, std::vector<SBackAction> records, int ret)
{
    SBackActionList list;
    list.Name = action;
    list.Ret = ret;
    list.Actions = std::move(records);
    Script(list);
}

void CSceneBench::Script(const SBackActionList& list)
{
    SBackActionList added = list;
    // The list is filed as one of a level, of a close-up in the episode's room and of a region, so
    // the caller need not know which the scene is. A later list of the same name replaces the
    // earlier one.
    added.Key = File + L"||" + list.Name;
    World->Actions->Backs[File].Lists[list.Name] = added;
    World->Actions->Backs[CSmallEpisode::Room].Regions[File][list.Name] = added;
    World->Actions->Regions[File][list.Name] = added;
}

// ---- Playing

void CSceneBench::Start()
{
    if (!IsBuilt)
    {
        // Before the scene is loaded, which reads these files.
        WriteContainers();
    }
    // Made once; another Start enters the same episode again. Alone is empty from then on.
    if (!Episode && (IsBuilt || dynamic_cast<CBaseRegion*>(Scene)))
    {
        IsBuilt ? LoadWhatScenesShare(*Services) : WriteWhatScenesShare(*Services);
        Episode = std::make_unique<CSmallEpisode>(*Services, std::move(Alone), Global);
    }
    if (Episode)
    {
        Episode->Enter();
    }
    else
    {
        Scene->Load(KVT_LM_GEOMETRY);
        Inside(*Scene).StartBack(CBaseBack::StartFull);
    }
    // One frame, so that the scene has been updated when the test goes on.
    Step(CTestEngine::FrameTime);
}

void CSceneBench::StartWith(const wchar_t* key, int value)
{
    Set(key, value);
    Start();
}

void CSceneBench::Leave()
{
    // The cast gives both branches the type void, which the operator needs.
    Episode ? Episode->Leave() : void(Scene->UnLoad(KVT_LM_GEOMETRY | KVT_LM_TEXTURES));
}

void CSceneBench::Run(const wchar_t* action)
{
    Scene->RunAction(action);
}

void CSceneBench::Frame()
{
    if (Episode)
    {
        Episode->Update();
        Episode->Render();
        return;
    }
    // Decided before the update, so that the scene works with this frame's owner of the mouse.
    g_MouseOwner.Decide(&*Scene, Services->Cursor(), CTestEngine::FrameTime);
    Scene->Update(CTestEngine::FrameTime, Services->Cursor());
}

void CSceneBench::Step(float seconds)
{
    Services->Run(seconds, [this] { Frame(); });
}

CHand CSceneBench::Hand()
{
    return {*Scene, [this] { Step(CTestEngine::FrameTime); }, CTestEngine::FrameTime};
}

void CSceneBench::Solve()
{
    const Solution::FPlay play = Solution::Find(File);
    ASSERT_TRUE(play) << "Nobody has written the solution of " << kvt::ToUtf8(File);
    CHand hand = Hand();
    play(hand);
}

// ---- What came of it

int CSceneBench::Ran(const wchar_t* action) const
{
    const auto count = Counts.find(action);
    // An action that has not run has no entry.
    return count == Counts.end() ? 0 : count->second;
}

int CSceneBench::Played(const wchar_t* sound) const
{
    return int(std::ranges::count(Sounds, sound));
}

std::vector<kvtcore::SDraw> CSceneBench::Draws()
{
    return GetDraws([this] { Episode ? Episode->Render() : void(Scene->Render()); });
}

std::vector<std::wstring> CSceneBench::Drawn(kvtcore::EDraw kind)
{
    std::vector<std::wstring> models;
    for (const kvtcore::SDraw& draw : Draws())
    {
        // What is drawn with no opacity cannot be seen and does not count.
        if (draw.Kind == kind && draw.Alpha > 0)
        {
            models.push_back(draw.Model);
        }
    }
    return models;
}

std::vector<int> CSceneBench::DrawnNumbers(const std::wstring& start, const std::wstring& end)
{
    std::vector<int> numbers;
    for (const std::wstring& model : Drawn())
    {
        if (model.starts_with(start) && model.ends_with(end))
        {
            // The conversion stops at the first character that is no digit: with the start "Card_"
            // and the end "_a", "Card_12_a" leaves "12_a" and gives 12. Something numeric must
            // follow the start, or stoi throws. The numbers keep the order of drawing.
            numbers.push_back(std::stoi(model.substr(start.size())));
        }
    }
    return numbers;
}

bool CSceneBench::Shows(const std::wstring& model)
{
    return std::ranges::count(Drawn(), model) > 0;
}

int CSceneBench::CountProblems()
{
    return Services->Log().CountProblems();
}
