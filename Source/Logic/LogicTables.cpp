#include "Logic/Logic.h"

#include "App/Source/BaseLoadProgress.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Levels/BaseLevel.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/DialogManager.h"

#include <algorithm>
#include <span>
#include <tinyxml.h>

std::vector<std::unique_ptr<CBaseLevel>> g_Levels;
std::vector<std::unique_ptr<CBaseRegion>> g_Regions;
Map<std::unique_ptr<CBaseRolik>> g_RolikMap;
std::unique_ptr<CBaseWindowAnimation> g_pRegionForm, g_pGlobalRegionForm;
std::unique_ptr<kvtgame::CDialogManager> g_pDialogManager;

namespace {

// Scenes whose classes have not joined the game yet are played by the plain one. A class joins by including its header
// above and leaving this list.
using CLevel = CBaseLevel;
typedef CLevel CLevel_1_MG, CLevel_1, CLevel_2_MG, CLevel_2, CLevel_3_MG, CLevel_3, CLevel_3_Hog, CLevel_4_MG,
    CLevel_5_MG3, CLevel_5_MG2, CLevel_5_MG, CLevel_6_MG, CLevel_13, CLevel_14_MG, CLevel_14_MG2_1, CLevel_15_MG,
    CLevel_16, CLevel_15_MG2, CLevel_18_MG, CLevel_19_MG, CLevel_19_Dialog, CLevel_20_MG, CLevel_21_MG, CLevel_23_MG,
    CLevel_24_Hog_2, CLevel_25_MG, CLevel_26_MG, CLevel_28_MG, CLevel_29, CLevel_29_MG, CLevel_31_MG, CLevel_31,
    CLevel_33_MG, CLevel_34_MG, CLevel_36_MG, CLevel_37, CLevel_38_MG, CLevel_38, CLevel_39_MG, CLevel_41_MG,
    CLevel_42_MG, CLevel_MMBookVH, CLevel_Extras_MG, CLevel_Extras_Puzzle;

using CRegion = CBaseRegion;
typedef CRegion CRegion_1_1, CRegion_1_3, CRegion_2_1, CRegion_3_7, CRegion_3_3, CRegion_3_5, CRegion_3_2, CRegion_6_4,
    CRegion_9_4, CRegion_9_1, CRegion_10_5, CRegion_10_3, CRegion_14_1, CRegion_16_3, CRegion_17_4, CRegion_21_3,
    CRegion_22_1, CRegion_23_6, CRegion_24_3, CRegion_24_4, CRegion_25_1, CRegion_29_3, CRegion_29_1, CRegion_32_2,
    CRegion_34_2, CRegion_34_5, CRegion_34_6, CRegion_37_4, CRegion_37_2, CRegion_37_3, CRegion_38_4, CRegion_38_2,
    CRegion_38_1, CRegion_40_2, CRegion_42_6, CRegion_42_1, CRegion_27_2, CLevel_100_reg_Geksagon,
    CLevel_101_reg_SupNabor, CLevel_100_reg_ChasyPesok, CLevel_102_reg_Svechi, CLevel_101_reg_Svetilnik;

template <class Base> struct SSceneClass
{
    const wchar_t* File;
    std::unique_ptr<Base> (*Make)();
};

template <class Base, class T = Base> std::unique_ptr<Base> Make()
{
    return std::make_unique<T>();
}
template <class T> constexpr auto Level = Make<CBaseLevel, T>;
template <class T> constexpr auto Region = Make<CBaseRegion, T>;

constexpr SSceneClass<CBaseLevel> LevelClasses[] = {
    {L"Back_1_MG.xml", Level<CLevel_1_MG>},
    {L"Back_1.xml", Level<CLevel_1>},
    {L"Back_2_MG.xml", Level<CLevel_2_MG>},
    {L"Back_2.xml", Level<CLevel_2>},
    {L"Back_3_MG.xml", Level<CLevel_3_MG>},
    {L"Back_3.xml", Level<CLevel_3>},
    {L"Back_3_Hog.xml", Level<CLevel_3_Hog>},
    {L"Back_4_MG.xml", Level<CLevel_4_MG>},
    {L"Back_5_MG3.xml", Level<CLevel_5_MG3>},
    {L"Back_5_MG2.xml", Level<CLevel_5_MG2>},
    {L"Back_5_MG.xml", Level<CLevel_5_MG>},
    {L"Back_6_MG.xml", Level<CLevel_6_MG>},
    {L"Back_13.xml", Level<CLevel_13>},
    {L"Back_14_MG.xml", Level<CLevel_14_MG>},
    {L"Back_14_MG2_1.xml", Level<CLevel_14_MG2_1>},
    {L"Back_14_MG2_2.xml", Level<CLevel_14_MG2_1>},
    {L"Back_14_MG2_3.xml", Level<CLevel_14_MG2_1>},
    {L"Back_14_MG2_4.xml", Level<CLevel_14_MG2_1>},
    {L"Back_15_MG.xml", Level<CLevel_15_MG>},
    {L"Back_16.xml", Level<CLevel_16>},
    {L"Back_15_MG2.xml", Level<CLevel_15_MG2>},
    {L"Back_18_MG.xml", Level<CLevel_18_MG>},
    {L"Back_19_MG.xml", Level<CLevel_19_MG>},
    {L"Back_19_Dialog.xml", Level<CLevel_19_Dialog>},
    {L"Back_20_MG.xml", Level<CLevel_20_MG>},
    {L"Back_21_MG.xml", Level<CLevel_21_MG>},
    {L"Back_23_MG.xml", Level<CLevel_23_MG>},
    {L"Back_24_Hog_2.xml", Level<CLevel_24_Hog_2>},
    {L"Back_25_MG.xml", Level<CLevel_25_MG>},
    {L"Back_26_MG.xml", Level<CLevel_26_MG>},
    {L"Back_28_MG.xml", Level<CLevel_28_MG>},
    {L"Back_29.xml", Level<CLevel_29>},
    {L"Back_29_MG.xml", Level<CLevel_29_MG>},
    {L"Back_31_MG.xml", Level<CLevel_31_MG>},
    {L"Back_31.xml", Level<CLevel_31>},
    {L"Back_33_MG.xml", Level<CLevel_33_MG>},
    {L"Back_34_MG.xml", Level<CLevel_34_MG>},
    {L"Back_36_MG.xml", Level<CLevel_36_MG>},
    {L"Back_37.xml", Level<CLevel_37>},
    {L"Back_38_MG.xml", Level<CLevel_38_MG>},
    {L"Back_38.xml", Level<CLevel_38>},
    {L"Back_39_MG.xml", Level<CLevel_39_MG>},
    {L"Back_41_MG.xml", Level<CLevel_41_MG>},
    {L"Back_42_MG.xml", Level<CLevel_42_MG>},
    {L"Back_MM.xml", Level<CLevel_MMBookVH>},
    {L"Back_Extras_MG.xml", Level<CLevel_Extras_MG>},
    {L"Back_Extras_Puzzle.xml", Level<CLevel_Extras_Puzzle>},
};

constexpr SSceneClass<CBaseRegion> RegionClasses[] = {
    {L"Back_1_reg_1.xml", Region<CRegion_1_1>},
    {L"Back_1_reg_3.xml", Region<CRegion_1_3>},
    {L"Back_2_reg_1.xml", Region<CRegion_2_1>},
    {L"Back_3_Hog_reg_7.xml", Region<CRegion_3_7>},
    {L"Back_3_reg_3.xml", Region<CRegion_3_3>},
    {L"Back_3_reg_5.xml", Region<CRegion_3_5>},
    {L"Back_3_reg_2.xml", Region<CRegion_3_2>},
    {L"Back_6_Hog_reg_4.xml", Region<CRegion_6_4>},
    {L"Back_9_reg_4.xml", Region<CRegion_9_4>},
    {L"Back_9_reg_1.xml", Region<CRegion_9_1>},
    {L"Back_10_Hog_reg_5.xml", Region<CRegion_10_5>},
    {L"Back_10_reg_3.xml", Region<CRegion_10_3>},
    {L"Back_14_reg_1.xml", Region<CRegion_14_1>},
    {L"Back_16_Hog_reg_3.xml", Region<CRegion_16_3>},
    {L"Back_17_reg_4.xml", Region<CRegion_17_4>},
    {L"Back_21_Hog_reg_3.xml", Region<CRegion_21_3>},
    {L"Back_22_reg_1.xml", Region<CRegion_22_1>},
    {L"Back_23_reg_6.xml", Region<CRegion_23_6>},
    {L"Back_24_reg_3.xml", Region<CRegion_24_3>},
    {L"Back_24_Hog_reg_4.xml", Region<CRegion_24_4>},
    {L"Back_25_reg_1.xml", Region<CRegion_25_1>},
    {L"Back_29_Hog_reg_3.xml", Region<CRegion_29_3>},
    {L"Back_29_Hog_reg_1.xml", Region<CRegion_29_1>},
    {L"Back_32_reg_2.xml", Region<CRegion_32_2>},
    {L"Back_34_Hog_reg_2.xml", Region<CRegion_34_2>},
    {L"Back_34_Hog_reg_5.xml", Region<CRegion_34_5>},
    {L"Back_34_Hog_reg_6.xml", Region<CRegion_34_6>},
    {L"Back_37_reg_4.xml", Region<CRegion_37_4>},
    {L"Back_37_reg_2.xml", Region<CRegion_37_2>},
    {L"Back_37_reg_3.xml", Region<CRegion_37_3>},
    {L"Back_38_Hog_reg_4.xml", Region<CRegion_38_4>},
    {L"Back_38_reg_2.xml", Region<CRegion_38_2>},
    {L"Back_38_Hog_reg_1.xml", Region<CRegion_38_1>},
    {L"Back_40_reg_2.xml", Region<CRegion_40_2>},
    {L"Back_42_Hog_reg_6.xml", Region<CRegion_42_6>},
    {L"Back_42_Hog_reg_1.xml", Region<CRegion_42_1>},
    {L"Back_27_reg_2.xml", Region<CRegion_27_2>},
    {L"Back_100_reg_Geksagon.xml", Region<CLevel_100_reg_Geksagon>},
    {L"Back_101_reg_SupNabor.xml", Region<CLevel_101_reg_SupNabor>},
    {L"Back_100_reg_ChasyPesok.xml", Region<CLevel_100_reg_ChasyPesok>},
    {L"Back_102_reg_Svechi.xml", Region<CLevel_102_reg_Svechi>},
    {L"Back_101_reg_Svetilnik.xml", Region<CLevel_101_reg_Svetilnik>},
};

template <class Base> std::unique_ptr<Base> CreateByFile(std::span<const SSceneClass<Base>> classes, Str file)
{
    const auto found =
        std::ranges::find_if(classes, [&](const SSceneClass<Base>& row) { return kvt::EqualNoCase(row.File, file); });
    return found == classes.end() ? std::make_unique<Base>() : found->Make();
}

// A document that lists things of one kind below one root. Null, with a line in the log, when either is missing.
const TiXmlElement* LoadList(TiXmlDocument& document, Str path, const char* root, const wchar_t* noFile,
                             const wchar_t* noRoot)
{
    if (!kvt::LoadXml(document, path))
    {
        kvtcore::LogError(noFile);
        return nullptr;
    }
    const TiXmlElement* list = kvt::FirstChildElementUpper(&document, root);
    if (!list)
    {
        kvtcore::LogError(noRoot);
    }
    return list;
}

bool LoadRegionForm(std::unique_ptr<CBaseWindowAnimation>& form)
{
    if (!form)
    {
        form = std::make_unique<CBaseWindowAnimation>();
        if (form->Load(L"Data\\Regions\\FormRegion.xml", KVT_LM_GEOMETRY | KVT_LM_TEXTURES) < 0)
        {
            form.reset();
        }
    }
    return form != nullptr;
}

}

std::unique_ptr<CBaseLevel> CreateLevelByFile(Str file)
{
    return CreateByFile<CBaseLevel>(LevelClasses, file);
}

std::unique_ptr<CBaseRegion> CreateRegionByFile(Str file)
{
    return CreateByFile<CBaseRegion>(RegionClasses, file);
}

bool CLogic::StepLoading()
{
    return !LoadProgress || LoadProgress->Step(0);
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
        const auto kind =
            std::ranges::find_if(kinds, [&](const auto& k) { return kvt::EqualNoCase(k.first, element->Value()); });
        SLogicStep step;
        if (kind == std::end(kinds) || !kvt::Read(element, "NameStep", step.NameStep))
        {
            continue;
        }
        step.Kind = kind->second;
        kvt::Read(element, "Name", step.Name);
        kvt::Read(element, "NameState", step.NameState);
        kvt::Read(element, "Value", step.Value);
        kvt::Read(element, "Value2", step.Value2);
        kvt::Read(element, "GamePart", step.GamePart);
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
        DamagedScenes.insert(file);
        return false;
    }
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
    if (!list)
    {
        return false;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(list, "Level"))
    {
        std::wstring file;
        if (!kvt::Read(element, "Xml", file))
        {
            continue;
        }
        if (std::unique_ptr<CBaseLevel> level = CreateLevelByFile(file);
            LoadScene(*level, folder, file, L"Load level %s"))
        {
            g_Levels.push_back(std::move(level));
        }
        if (!StepLoading())
        {
            return false;
        }
    }
    return true;
}

bool CLogic::LoadRegions(Str folder, bool replace)
{
    if (replace)
    {
        g_pRegionForm.reset();
        g_pGlobalRegionForm.reset();
        RegionForms.clear();
        g_Regions.clear();
    }
    if (!LoadRegionForm(g_pRegionForm) || !LoadRegionForm(g_pGlobalRegionForm))
    {
        kvtcore::LogError(g_pRegionForm ? L"Load form for global regions" : L"Load form for regions");
        return false;
    }
    TiXmlDocument document;
    const TiXmlElement* list = LoadList(document, folder + L"\\Regions.xml", "Regions",
                                        L"No load file for info regions.", L"No find teg Regions.");
    if (!list)
    {
        return false;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(list, "Region"))
    {
        std::wstring file, form;
        if (!kvt::Read(element, "Xml", file))
        {
            continue;
        }
        if (std::unique_ptr<CBaseRegion> region = CreateRegionByFile(file);
            LoadScene(*region, folder, file, L"Load region %s"))
        {
            if (kvt::Read(element, "Form", form))
            {
                LoadOwnRegionForm(*region, folder + L"\\" + form);
            }
            g_Regions.push_back(std::move(region));
        }
        if (!StepLoading())
        {
            return false;
        }
    }
    return true;
}

void CLogic::LoadOwnRegionForm(const CBaseRegion& region, Str file)
{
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

CBaseWindowAnimation* CLogic::GetRegionForm(Str region) const
{
    const auto form = RegionForms.find(region);
    return form == RegionForms.end() ? nullptr : form->second.get();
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
        if (name.empty() || file.empty())
        {
            continue;
        }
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

CBaseRolik* FindRolik(Str name)
{
    const auto rolik = g_RolikMap.find(name);
    if (rolik == g_RolikMap.end())
    {
        kvtcore::LogError(L"Load rolik %s", name);
        return nullptr;
    }
    return rolik->second.get();
}

bool CLogic::LoadGamePanelDialogs()
{
    g_pDialogManager = std::make_unique<kvtgame::CDialogManager>();
    if (g_pDialogManager->Load(L"Data\\Interface\\GPDialogs.xml", KVT_LM_GEOMETRY) < 0)
    {
        kvtcore::LogError(L"No load dialog for gamepanel personages.");
        return false;
    }
    return true;
}
