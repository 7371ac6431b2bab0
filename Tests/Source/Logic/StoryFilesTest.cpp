// The lists that the build has joined, as the game reads them. What they name is the affair of CheckContent.

#include "Benches/SceneBench.h"
#include "Levels/BaseLevel.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"

#include <gtest/gtest.h>

TEST(StoryFiles, AreReadWithoutComplaintAndEveryStepHasWhatItPlays)
{
    SceneBench<CBaseLevel> game{L"Back_1.xml"};
    game.Engine().SetLanguage(L"en");
    CLogic logic;
    for (const std::wstring folder : {L"Data\\", L"DataCE\\"})
    {
        // The first folder replaces what is held and the second adds to it, so Data has to be read
        // before DataCE. The checks below then see both together.
        const bool replace = folder == L"Data\\";
        EXPECT_TRUE(logic.LoadSteps(folder + L"Logic\\Steps.xml", replace));
        EXPECT_TRUE(logic.LoadLevels(folder + L"Level", replace));
        EXPECT_TRUE(logic.LoadRegions(folder + L"Regions", replace));
        EXPECT_TRUE(logic.LoadRoliki(folder + L"Roliki\\Roliki.xml", replace));
        EXPECT_TRUE(logic.LoadPredmets(folder + L"Logic\\predmets.xml", replace));
        EXPECT_TRUE(logic.LoadHogPredmets(folder + L"Logic\\hog_predmets.xml", replace));
        EXPECT_TRUE(logic.LoadLogic(folder + L"Logic\\logic.xml", replace));
    }

    for (const SLogicStep& step : logic.GetSteps())
    {
        // The value of a step means two things: for a film it is a name in the map of films, for
        // any other kind the name of an episode, which must have a start.
        EXPECT_TRUE(step.Kind == SLogicStep::Rolik ? g_RolikMap.contains(step.Value)
                                                   : logic.GetEpisodStart(step.Value) != nullptr)
            << kvt::ToUtf8(step.NameStep);
    }
    for (const auto& [name, item] : logic.GetPredmets().PushPredmets)
    {
        EXPECT_FALSE(item.Model.IsEmpty()) << kvt::ToUtf8(name);
        EXPECT_NE(item.TextPanel, L"") << kvt::ToUtf8(name);
    }
    // Stands last, so that it counts what the reading has logged as well as what the lookups above
    // may have added.
    EXPECT_EQ(game.Engine().Log().CountProblems(), 0);
}
