// What scripts name must be there: a slip of the pen would otherwise show only to the player who comes by.

#include "Benches/SceneBench.h"
#include "Levels/BaseLevel.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Core/Xml.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

#include <algorithm>
#include <set>

namespace {

// The tables of the game as the build has made it.
struct StoryFiles : testing::Test
{
    SceneBench<CBaseLevel> Game{L"Back_1.xml"};
    CLogic Logic;
    std::set<std::wstring> Sounds;

    StoryFiles()
    {
        Game.Engine().SetLanguage(L"en");
        for (const std::wstring folder : {L"Data\\", L"DataCE\\"})
        {
            const bool replace = folder == L"Data\\";
            EXPECT_TRUE(Logic.LoadSteps(folder + L"Logic\\Steps.xml", replace));
            EXPECT_TRUE(Logic.LoadLevels(folder + L"Level", replace));
            EXPECT_TRUE(Logic.LoadRegions(folder + L"Regions", replace));
            EXPECT_TRUE(Logic.LoadRoliki(folder + L"Roliki\\Roliki.xml", replace));
            EXPECT_TRUE(Logic.LoadPredmets(folder + L"Logic\\predmets.xml", replace));
            EXPECT_TRUE(Logic.LoadHogPredmets(folder + L"Logic\\hog_predmets.xml", replace));
            EXPECT_TRUE(Logic.LoadLogic(folder + L"Logic\\logic.xml", replace));

            TiXmlDocument document;
            EXPECT_TRUE(kvt::LoadXml(document, folder + L"Sounds\\Sounds.xml"));
            for (const TiXmlElement* sound : kvt::ElementsUpper(document.RootElement(), "Sound"))
            {
                Sounds.insert(kvt::ValueUnicode(kvt::FindUpper(sound, "Name")));
            }
        }
    }
};

template <class T> const CBaseBack* FindScene(const std::vector<std::unique_ptr<T>>& scenes, Str name)
{
    for (const auto& scene : scenes)
    {
        if (kvt::EqualNoCase(scene->GetName(), name))
        {
            return scene.get();
        }
    }
    return nullptr;
}

bool IsZone(Str kind, Str name)
{
    const auto has = [&](const auto& scenes) {
        for (const auto& scene : scenes)
        {
            if (scene->FindZoneEx(kind, name) || scene->FindComplexZoneEx(kind, name))
            {
                return true;
            }
        }
        return false;
    };
    return has(g_Levels) || has(g_Regions);
}

// Empty: all is well.
std::wstring FindMistake(const SBackAction& action, const CBaseBack* scene, const StoryFiles& story)
{
    const auto is = [&](std::initializer_list<int> operations, std::initializer_list<int> types) {
        return std::ranges::find(operations, action.Operation) != operations.end() &&
               std::ranges::find(types, action.Type) != types.end();
    };
    const auto unless = [&](bool right, const wchar_t* what) { return right ? L"" : what + action.par1; };

    if (is({Op::Open}, {ActionType::Level}))
    {
        return unless(FindScene(g_Levels, action.par1), L"no level ");
    }
    if (is({Op::Run}, {ActionType::Region}))
    {
        return unless(FindScene(g_Regions, action.par1), L"no close-up ");
    }
    if (is({Op::Visible, Op::Update, Op::Render2D, Op::TopRender}, {ActionType::Obj, ActionType::ObjTri}))
    {
        const bool elsewhere =
            !(action.Type == ActionType::Obj && action.Operation == Op::Visible ? action.par3 : action.par2).empty();
        return unless(elsewhere || (scene && scene->FindEntry(action.par1) >= 0), L"no object ");
    }
    if (is({Op::Open, Op::Delete, Op::OpenAlwaysPick}, {ActionType::Sadanie_simple, ActionType::Sadanie_complex}) &&
        action.par1 != L"find") // which is also where scripts keep their own values
    {
        return unless(IsZone(action.par1, action.par2), (L"no zone " + action.par2 + L" of kind ").c_str());
    }
    if (is({Op::Run}, {ActionType::MaxAnim}))
    {
        return unless(scene && scene->FindEntry(action.par1) >= 0, L"no effect ");
    }
    if (is({Op::Run}, {ActionType::Tips})) // without its text a tip is silently left out
    {
        const std::wstring section = action.par2.empty() ? L"k_game_text" : action.par2;
        return unless(!CGlobalTextManagerGetInstance()->GetText(section, action.par1).empty(), L"no text ");
    }
    if (is({Op::Add, Op::Delete}, {ActionType::Predmet}))
    {
        return unless(story.Logic.GetPredmets().PushPredmets.contains(action.par1), L"no item ");
    }
    if (is({Op::Run, Op::Add},
           {ActionType::Sound, ActionType::Music, ActionType::AmbientSound, ActionType::GlobalAmbientSound}))
    {
        return unless(story.Sounds.contains(action.par1), L"no sound ");
    }
    return {};
}

void Check(const NoCaseMap<SBackActionList>& lists, const CBaseBack* scene, const StoryFiles& story)
{
    for (const auto& [name, list] : lists)
    {
        std::vector<SBackAction> actions = list.Actions;
        for (const SBackActionIf& branch : list.Branches)
        {
            actions.insert(actions.end(), branch.Actions.begin(), branch.Actions.end());
        }
        for (const SBackAction& action : actions)
        {
            EXPECT_EQ(kvt::ToUtf8(FindMistake(action, scene, story)), "") << kvt::ToUtf8(list.Key);
        }
    }
}

}

TEST_F(StoryFiles, ScriptsNameOnlyWhatExists)
{
    for (const SLogicStep& step : Logic.GetSteps())
    {
        if (step.Kind == SLogicStep::Rolik)
        {
            EXPECT_TRUE(g_RolikMap.contains(step.Value)) << kvt::ToUtf8(step.NameStep);
            continue;
        }
        const SLogicSave* episode = Logic.GetEpisodStart(step.Value);
        ASSERT_TRUE(episode) << kvt::ToUtf8(step.NameStep);
        Check(episode->Actions->Episode, nullptr, *this);
        for (const auto& [name, back] : episode->Actions->Backs)
        {
            const CBaseBack* level = FindScene(g_Levels, name);
            EXPECT_TRUE(level) << kvt::ToUtf8(name);
            Check(back.Lists, level, *this);
            for (const auto& [region, lists] : back.Regions)
            {
                Check(lists, FindScene(g_Regions, region), *this);
            }
        }
        for (const auto& [region, lists] : episode->Actions->Regions)
        {
            Check(lists, FindScene(g_Regions, region), *this);
        }
    }
    EXPECT_EQ(Game.Engine().Log().CountProblems(), 0);
}

TEST_F(StoryFiles, ItemsAndWordsHaveTheirTexts)
{
    for (const auto& [name, item] : Logic.GetPredmets().PushPredmets)
    {
        EXPECT_FALSE(item.Model.IsEmpty()) << kvt::ToUtf8(name);
        EXPECT_NE(item.TextPanel, L"") << kvt::ToUtf8(name);
        EXPECT_NE(item.TextLevelHint, L"") << kvt::ToUtf8(name);
        EXPECT_NE(item.TextLevelHintCursorWrongPredmet, L"") << kvt::ToUtf8(name);
    }
    for (const auto& [name, word] : Logic.GetPredmets().HogPredmets)
    {
        EXPECT_NE(word.Text, L"") << kvt::ToUtf8(name);
    }
}
