#pragma once

#include "Logic/LogicDefine.h"

#include <initializer_list>
#include <memory>

class CBaseBack;
class CBaseLevel;
class CBaseRegion;

// Which class plays which scene file. A class joins the game by one line in its own source, and nobody else knows it:
//
//   const SceneClass<CLevel_4_MG> Joins{L"Back_4_MG.xml"};

// A scene of the class that serves this file, else a plain one. Whole names are compared, without regard to case.
std::unique_ptr<CBaseLevel> CreateLevelByFile(Str file);
std::unique_ptr<CBaseRegion> CreateRegionByFile(Str file);

using FMakeScene = std::unique_ptr<CBaseBack> (*)();
void AddSceneClass(Str file, FMakeScene make);

template <class Scene> struct SceneClass
{
    SceneClass(std::initializer_list<const wchar_t*> files)
    {
        for (const wchar_t* file : files)
        {
            AddSceneClass(file, []() -> std::unique_ptr<CBaseBack> { return std::make_unique<Scene>(); });
        }
    }
};
