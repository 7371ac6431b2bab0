#include "Levels/3-HideAndSeek/Level_24_Hog_2.h"

#include "Levels/SceneKit/Scene.h"

namespace {

const SceneClass<CLevel_24_Hog_2> Joins{L"Back_24_Hog_2.xml"};

constexpr float ViewHeight = 820;

}

int CLevel_24_Hog_2::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { TapCamera(*this, ViewHeight); }},
                     {L"a_reload_minigame", [this] { RunAction(L"a_restart_H24_2"); }}});
}
