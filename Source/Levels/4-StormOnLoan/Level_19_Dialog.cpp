#include "Levels/4-StormOnLoan/Level_19_Dialog.h"

#include "Levels/SceneKit/Scene.h"

namespace {

const SceneClass<CLevel_19_Dialog> Joins{L"Back_19_Dialog.xml"};

}

int CLevel_19_Dialog::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type, {{L"a_skip", [this] { RunAction(L"a_final_minigame_###_skip"); }}});
}
