/*
 * Loads the level and region scenes named in the two list files and checks that each is complete.
 * The lists are read with a first scene's engine running; then each name gets a bench of its own,
 * and the log must be free of problems after loading.
 */
#include "Benches/SceneBench.h"
#include "Levels/BaseLevel.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"

#include <gtest/gtest.h>

#include <tinyxml.h>

namespace {

std::vector<std::wstring> ListScenes(const wchar_t* list, const char* root)
{
    TiXmlDocument document;
    EXPECT_TRUE(kvt::LoadXml(document, list));
    std::vector<std::wstring> names;
    for (const TiXmlElement* scene : kvt::ElementsUpper(kvt::FirstChildElementUpper(&document, root), ""))
    {
        kvt::Read(scene, "Xml", names.emplace_back());
    }
    return names;
}

// Each entry has the models that its description names, and nothing is logged.
template <class Scene> void ExpectWhole(const std::wstring& file)
{
    SCOPED_TRACE(kvt::ToUtf8(file));
    SceneBench<Scene> scene(file.c_str());
    scene->Load(1);
    for (int i = 0; i < int(scene->GetEntryCount()); i++)
    {
        const SBackObject& entry = *scene->GetEntry(i);
        // An entry without a model name passes; a named one needs its object, unless it comes from
        // the effects.
        EXPECT_TRUE(entry.NameModel.empty() || entry.Object || entry.FromEffects) << kvt::ToUtf8(entry.NameModel);
        EXPECT_TRUE(entry.TriangleModel.empty() || entry.Triangle) << kvt::ToUtf8(entry.TriangleModel);
    }
    EXPECT_EQ(scene.Engine().Log().CountProblems(), 0);
}

}

TEST(SampleScenes, AllStandOnTheirOwnFiles)
{
    // The names are copied out of the block, because its bench is gone before the next one is
    // built.
    std::vector<std::wstring> levels, regions;
    {
        SceneBench<CBaseLevel> first(L"Back_1.xml");
        levels = ListScenes(L"Data\\Level\\Levels.xml", "Levels");
        regions = ListScenes(L"Data\\Regions\\Regions.xml", "Regions");
    }
    // Empty lists would let both loops pass without checking a scene.
    EXPECT_FALSE(levels.empty() || regions.empty());
    for (const std::wstring& level : levels)
    {
        ExpectWhole<CBaseLevel>(level);
    }
    for (const std::wstring& region : regions)
    {
        ExpectWhole<CBaseRegion>(region);
    }
}
