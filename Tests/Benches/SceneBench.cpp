#include "Benches/SceneBench.h"

#include "App/Source/BaseAppSettings.h"
#include "Objects/source/ObjectTypes.h"
#include "Support/BuiltGame.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

// "Data\\Level\\Back_1.xml"; empty: there is no such scene.
std::wstring FindScene(const std::wstring& file)
{
    for (const wchar_t* folder : {L"Data\\Level\\", L"Data\\Regions\\", L"DataCE\\Level\\", L"DataCE\\Regions\\"})
    {
        if (CGlobalFileSystemGetInstance2()->Exists(folder + file))
        {
            return folder + file;
        }
    }
    return {};
}

}

// What the program keeps for all scenes.
struct CSceneBench::SWorld
{
    explicit SWorld(CTestEngine& engine)
    {
        RegisterObjectTypes(Factory);
        Camera.Update();
        BaseAppSettings = {};
        BaseAppSettings.ObjectFactory = &Factory;
        BaseAppSettings.Camera = &Camera;
        BaseAppSettings.MouseCursor = engine.Cursor();
        TempPlayer = {};
        TempPlayer.Name = L"Ibby";
        CurrentLogic().Actions = Actions;
    }
    ~SWorld()
    {
        BaseAppSettings = {};
        TempPlayer = {};
    }

    kvtgame::CFabrikObject<kvtgame::CBaseObject> Factory;
    kvtgame::CCamera Camera;
    std::shared_ptr<SLogicActions> Actions = std::make_shared<SLogicActions>();
};

CSceneBench::CSceneBench(const wchar_t* file, const char* description)
    : Services(description ? std::make_unique<CTestEngine>(L"scene")
                           : std::make_unique<CTestEngine>(L"scene", BuiltGameFolder())),
      World(std::make_unique<SWorld>(*Services)), File(file)
{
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
    Played.reset(); // before the services it stands on
}

void CSceneBench::Play(std::unique_ptr<CBaseBack> scene)
{
    Played = std::move(scene);
    Played->SetName(File);
    ASSERT_TRUE(Played->LoadBackObjects(FindScene(File)))
        << kvt::ToUtf8(File) << " cannot be read. Is the target GameContent built?";
    // Something is left to do, or a close-up closes by itself.
    CurrentLogic().Backs[File].Rest = 1;
    CurrentLogic().Regions[File].Rest = 1;
}

// Objects of 40 by 40, row by row; a hit mesh lies on its model.
void CSceneBench::WriteContainers() const
{
    std::wstring models, meshes;
    for (int i = 0; i < int(Played->GetEntryCount()); i++)
    {
        const SBackObject& entry = *Played->GetEntry(i);
        const std::wstring place = kvt::Format(L"X=\"%d\" Y=\"%d\" Z=\"%d\" Width=\"40\" Height=\"40\"/>",
                                               i % 18 * 50 - 425, i, 300 - i / 18 * 50);
        models += entry.NameModel.empty() ? L"" : L"<Model Name=\"" + entry.NameModel + L"\" " + place;
        meshes += entry.TriangleModel.empty() ? L"" : L"<Mesh Name=\"" + entry.TriangleModel + L"\" " + place;
    }
    const auto write = [&](const wchar_t* ending, const std::wstring& content) {
        const std::wstring file = File.substr(0, File.rfind(L'.')) + ending;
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
    if (Played->FindComplexZoneEx(kind, zone))
    {
        SLogicComplexObject object{.Name = zone, .State = 1};
        Played->AddComplexZonePieces(kind, object);
        CurrentLogic().AddComplexObject(kind, zone, object);
        Played->EnableComplexZone(kind, zone, L"", 0);
        return;
    }
    CurrentLogic().AddSimpleObject(kind, zone, {.State = 1});
    ASSERT_TRUE(Played->EnableZone(kind, zone, L"", 0)) << "There is no zone " << kvt::ToUtf8(zone);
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
    added.Key = File + L"||" + list.Name;
    World->Actions->Backs[File].Lists[list.Name] = added;
    World->Actions->Regions[File][list.Name] = added;
}

// ---- Playing

void CSceneBench::Start()
{
    WriteContainers();
    Played->Load(KVT_LM_GEOMETRY);
    Played->StartBack(1);
    const auto* region = dynamic_cast<CBaseRegion*>(Played.get());
    for (float time = 0; region && region->GetOpenState() != CBaseRegion::Open && time < 3; time += 0.1f)
    {
        Step(0.1f);
    }
    Step(CTestEngine::FrameTime);
}

void CSceneBench::Leave()
{
    Played->UnLoad(KVT_LM_GEOMETRY | KVT_LM_TEXTURES);
}

void CSceneBench::Run(const wchar_t* action)
{
    Played->RunAction(action);
}

void CSceneBench::Frame()
{
    Played->Update(CTestEngine::FrameTime, Services->Cursor());
}

void CSceneBench::Step(float seconds)
{
    Services->Run(seconds, [this] { Frame(); });
}

void CSceneBench::Hover(const wchar_t* mesh)
{
    Services->Move(PlaceOf(mesh), [this] { Frame(); });
}

void CSceneBench::Click(const wchar_t* mesh)
{
    Click(PlaceOf(mesh));
}

void CSceneBench::Click(const kvtmath::Vec3& at)
{
    Services->Click(at, [this] { Frame(); });
}

void CSceneBench::Drag(const kvtmath::Vec3& from, const kvtmath::Vec3& to, int frames)
{
    const auto frame = [this] { Frame(); };
    Services->Move(from, frame);
    Services->Press(frame);
    for (int i = 1; i <= frames; i++)
    {
        Services->Move(from + (to - from) * (float(i) / float(frames)), frame);
    }
    Services->Release(frame);
}

int CSceneBench::Ran(const wchar_t* action) const
{
    const auto count = Counts.find(action);
    return count == Counts.end() ? 0 : count->second;
}

kvtmath::Vec3 CSceneBench::PlaceOf(const wchar_t* mesh)
{
    const kvtgame::CTriangleObject3D* triangle = Played->GetTriangleObject(mesh);
    if (!triangle)
    {
        ADD_FAILURE() << "There is no hit mesh " << kvt::ToUtf8(mesh);
        return {};
    }
    const kvtmath::AABBox3 box = triangle->GetAABBox(1);
    return (box.min + box.max) * 0.5f;
}
