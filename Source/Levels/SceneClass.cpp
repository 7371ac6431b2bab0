/*
 * Keeps a map from scene files to the functions that make their scenes, and creates levels and
 * regions from it. A file without a class gets a plain Base, and so does one with two classes or
 * the wrong kind, after a line in the log, so the answer is never null.
 */
#include "Levels/SceneClass.h"

#include "Levels/BaseLevel.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Log.h"

#include <map>

namespace {

// Classes join before the program begins, in any order, and before there is a log.
std::multimap<std::wstring, FMakeScene, SLessNoCase>& GetClasses()
{
    // Built at the first call, so globals of any source can join.
    static std::multimap<std::wstring, FMakeScene, SLessNoCase> classes;
    return classes;
}

template <class Base> std::unique_ptr<Base> CreateByFile(Str file)
{
    const auto [first, end] = GetClasses().equal_range(file);
    if (first == end)
    {
        return std::make_unique<Base>();
    }
    std::unique_ptr<CBaseBack> scene = first->second();
    if (std::next(first) != end || !dynamic_cast<Base*>(scene.get()))
    {
        kvtcore::LogError(L"The scene %s has two classes, or one of the wrong kind", file);
        return std::make_unique<Base>();
    }
    return std::unique_ptr<Base>(static_cast<Base*>(scene.release()));
}

}

void AddSceneClass(Str file, FMakeScene make)
{
    GetClasses().emplace(file, make);
}

std::unique_ptr<CBaseLevel> CreateLevelByFile(Str file)
{
    return CreateByFile<CBaseLevel>(file);
}

std::unique_ptr<CBaseRegion> CreateRegionByFile(Str file)
{
    return CreateByFile<CBaseRegion>(file);
}
