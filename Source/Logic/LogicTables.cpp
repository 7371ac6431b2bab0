/*
 * Reads the XML lists of steps, levels, regions and roliki into the tables that the game looks
 * things up in, and holds the global ones. When asked to replace, a loader empties its table
 * before it opens the file, so an unreadable file leaves it empty. Levels and regions share one
 * path: LoadList finds the root, ForEachScene walks the elements, and LoadScene reads a
 * description. A damaged scene is left out and noted while loading goes on. Frames for regions are
 * loaded before the regions themselves.
 */
#include "Logic/Logic.h"

#include "App/Source/BaseLoadProgress.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneClass.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/DialogManager.h"

#include <tinyxml.h>

// These own the scenes, so emptying a list destroys them; plain pointers held elsewhere must be
// dropped first.
std::vector<std::unique_ptr<CBaseLevel>> g_Levels;
std::vector<std::unique_ptr<CBaseRegion>> g_Regions;
Map<std::unique_ptr<CBaseRolik>> g_RolikMap;
std::unique_ptr<CBaseWindowAnimation> g_pRegionForm, g_pGlobalRegionForm;
std::unique_ptr<kvtgame::CDialogManager> g_pDialogManager;

namespace {

// A document that lists things of one kind below one root. Null, with a line in the log, when either is missing.
const TiXmlElement* LoadList(TiXmlDocument& document, Str path, const char* root, const wchar_t* noFile,
                             const wchar_t* noRoot)
{
    if (!kvt::LoadXml(document, path))
    {
        kvtcore::LogError(L"%s %s", noFile, path);
        return nullptr;
    }
    const TiXmlElement* list = kvt::FirstChildElementUpper(&document, root);
    if (!list)
    {
        kvtcore::LogError(L"%s %s", noRoot, path);
    }
    // The element belongs to `document`, so the caller must keep that alive as long as it uses the
    // list.
    return list;
}

// Calls with each element that names the file of a scene. False: the program is closing.
template <class F> bool ForEachScene(const TiXmlElement* list, const char* name, F load)
{
    for (const TiXmlElement* element : kvt::ElementsUpper(list, name))
    {
        std::wstring file;
        if (!kvt::Read(element, "Xml", file))
        {
            // An element without a file is skipped and does not count as a loading step.
            continue;
        }
        load(element, file);
        if (!StepLoading())
        {
            return false;
        }
    }
    return true;
}

bool LoadRegionForm(std::unique_ptr<CBaseWindowAnimation>& form)
{
    // A form that is already there is kept, so adding regions without replacing does not load it
    // again.
    if (!form)
    {
        form = std::make_unique<CBaseWindowAnimation>();
        if (form->Load(L"Data\\Regions\\FormRegion.xml", KVT_LM_GEOMETRY | KVT_LM_TEXTURES) < 0)
        {
            // Leaves null rather than a half-loaded form: the caller sees the failure and a later
            // call tries again.
            form.reset();
        }
    }
    return form != nullptr;
}

}

bool CLogic::LoadSteps(Str path, bool replace)
{
    constexpr std::pair<const char*, int> kinds[] = {
        {"Rolik", SLogicStep::Rolik}, {"Level", SLogicStep::Level}, {"Map", SLogicStep::Map}};
    if (replace)
    {
        Steps.clear();
    }
    TiXmlDocument document;
    if (!kvt::LoadXml(document, path))
    {
        kvtcore::LogError(L"Load file xml %s info steps logic.", path);
        return false;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(kvt::FirstChildElementUpper(&document, "Steps"), ""))
    {
        const auto* kind =
            kvt::FindIf(kinds, [&](const auto& k) { return kvt::EqualNoCase(k.first, element->Value()); });
        SLogicStep step;
        // NameStep is required because the progress slot remembers a step by it and
        // BeginOrResumePart searches for it. Elements with an unknown tag or no such name are
        // skipped without a log line.
        if (!kind || !kvt::Read(element, "NameStep", step.NameStep))
        {
            continue;
        }
        step.Kind = kind->second;
        kvt::Read(element, "Name", step.Name);
        kvt::Read(element, "NameState", step.NameState);
        kvt::Read(element, "Value", step.Value);
        kvt::Read(element, "Value2", step.Value2);
        kvt::Read(element, "GamePart", step.GamePart);
        // The order in the file is the order of play, since the next step is simply the next
        // index. Steps of one part must therefore stand together.
        Steps.push_back(std::move(step));
    }
    return true;
}

// A description that cannot be read costs the episodes that play in this scene, not the whole game.
bool CLogic::LoadScene(CBaseBack& scene, Str folder, Str file, const wchar_t* problem)
{
    if (!scene.LoadBackObjects(folder + L"\\" + file))
    {
        kvtcore::LogError(problem, file);
        // Noted by bare file name, without the folder.
        DamagedScenes.insert(file);
        return false;
    }
    // The name is set only after a successful load; LoadOwnRegionForm relies on it as its key.
    scene.SetName(file);
    return true;
}

bool CLogic::LoadLevels(Str folder, bool replace)
{
    if (replace)
    {
        g_Levels.clear();
    }
    TiXmlDocument document;
    const TiXmlElement* list = LoadList(document, folder + L"\\Levels.xml", "Levels", L"No load file for info levels.",
                                        L"No find teg levels.");
    // A missing list gives false at once. A level that fails is only left out: the lambda returns
    // nothing, so the loop carries on.
    return list && ForEachScene(list, "Level", [&](const TiXmlElement*, Str file) {
               std::unique_ptr<CBaseLevel> level = CreateLevelByFile(file);
               if (LoadScene(*level, folder, file, L"Load level %s"))
               {
                   g_Levels.push_back(std::move(level));
               }
           });
}

bool CLogic::LoadRegions(Str folder, bool replace)
{
    if (replace)
    {
        // The forms must be emptied first, or LoadRegionForm would keep the old ones. Clearing
        // RegionForms also keeps the same region names from being taken for duplicates.
        g_pRegionForm.reset();
        g_pGlobalRegionForm.reset();
        RegionForms.clear();
        g_Regions.clear();
    }
    if (!LoadRegionForm(g_pRegionForm) || !LoadRegionForm(g_pGlobalRegionForm))
    {
        // The second form is not tried if the first fails, so a g_pRegionForm that is set means
        // that the global one failed.
        kvtcore::LogError(g_pRegionForm ? L"Load form for global regions" : L"Load form for regions");
        return false;
    }
    TiXmlDocument document;
    const TiXmlElement* list = LoadList(document, folder + L"\\Regions.xml", "Regions",
                                        L"No load file for info regions.", L"No find teg Regions.");
    return list && ForEachScene(list, "Region", [&](const TiXmlElement* element, Str file) {
               std::unique_ptr<CBaseRegion> region = CreateRegionByFile(file);
               if (!LoadScene(*region, folder, file, L"Load region %s"))
               {
                   return;
               }
               if (std::wstring form; kvt::Read(element, "Form", form))
               {
                   // Must come before the region is moved into the list, because the pointer is
                   // empty afterwards.
                   LoadOwnRegionForm(*region, folder + L"\\" + form);
               }
               g_Regions.push_back(std::move(region));
           });
}

void CLogic::LoadOwnRegionForm(const CBaseRegion& region, Str file)
{
    // Inserts an empty entry that is filled below. For a name that is already there the first form
    // stays and the new file is not loaded.
    const auto [form, isNew] = RegionForms.try_emplace(region.GetName());
    if (!isNew)
    {
        kvtcore::LogError(L"Duplicate name region %s", region.GetName());
        return;
    }
    form->second = std::make_unique<CBaseWindowAnimation>();
    if (form->second->Load(file, KVT_LM_GEOMETRY | KVT_LM_TEXTURES) < 0)
    {
        kvtcore::LogError(L"Load form %s for region %s", file, region.GetBackPath());
        form->second.reset(); // it gets the shared frame: without a close button the player would be shut in
    }
}

// Null both for a region without an entry and for one whose form failed to load, so callers handle
// the two alike.
CBaseWindowAnimation* CLogic::GetRegionForm(Str region) const
{
    const auto* form = kvt::Lookup(RegionForms, region);
    return form ? form->get() : nullptr;
}

bool CLogic::LoadRoliki(Str path, bool replace)
{
    if (replace)
    {
        g_RolikMap.clear();
    }
    TiXmlDocument document;
    const TiXmlElement* list =
        LoadList(document, path, "Roliki", L"No load file for info roliki.", L"No find teg Roliki.");
    if (!list)
    {
        return false;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(list, "Rolik"))
    {
        std::wstring name, file;
        kvt::Read(element, "Name", name);
        kvt::Read(element, "File", file);
        // Both are needed: steps find a rolik by its name, and the file is what it is made from.
        if (name.empty() || file.empty())
        {
            continue;
        }
        // The first rolik of a name wins. A new entry starts as null and is filled below in the
        // same pass.
        const auto [rolik, isNew] = g_RolikMap.try_emplace(name);
        if (!isNew)
        {
            kvtcore::LogError(L"Duplicate name rolik %s", name);
            continue;
        }
        rolik->second = std::make_unique<CBaseRolik>(name, file);
    }
    return true;
}

// Logs an unknown name and returns null, which StartRolik treats as a step to skip. The map keeps
// ownership.
CBaseRolik* FindRolik(Str name)
{
    const auto* rolik = kvt::Lookup(g_RolikMap, name);
    if (!rolik)
    {
        kvtcore::LogError(L"Load rolik %s", name);
    }
    return rolik ? rolik->get() : nullptr;
}

bool CLogic::LoadGamePanelDialogs()
{
    // Replaces any earlier manager on every call. If the load fails, the new manager stays in
    // place and only the result tells of it.
    g_pDialogManager = std::make_unique<kvtgame::CDialogManager>();
    if (g_pDialogManager->Load(L"Data\\Interface\\GPDialogs.xml", KVT_LM_GEOMETRY) < 0)
    {
        kvtcore::LogError(L"No load dialog for gamepanel personages.");
        return false;
    }
    return true;
}
