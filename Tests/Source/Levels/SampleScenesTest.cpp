#include "Levels/BaseLevel.h"
#include "SceneBench.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

TEST(SampleScenes, TheFirstSceneStandsOnItsOwnFiles)
{
    SceneBench<CBaseLevel> landing(L"Back_1.xml");
    landing.Start();
    for (int i = 0; i < int(landing->GetEntryCount()); i++)
    {
        const SBackObject& entry = *landing->GetEntry(i);
        EXPECT_TRUE(entry.NameModel.empty() || entry.Object);
        EXPECT_TRUE(entry.TriangleModel.empty() || entry.Triangle);
    }
    EXPECT_EQ(landing.Engine().Log().CountProblems(), 0);
}
