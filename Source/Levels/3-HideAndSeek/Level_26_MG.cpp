#include "Levels/3-HideAndSeek/Level_26_MG.h"

#include "Levels/SceneKit/Scene.h"

namespace {

const SceneClass<CLevel_26_MG> Joins{L"Back_26_MG.xml"};

constexpr float ViewHeight = 820;

// The script holds each at 1 while it is true.
constexpr const wchar_t *Active = L"active_mg_b26mg", *LadleMoves = L"start_anim_polovnik_B26mg",
                        *JugPours = L"start_anim_vino_B26mg";

}

int CLevel_26_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { TapCamera(*this, ViewHeight); }},
                     {L"a_skip", [] { PlaySound(L"B26MG_Skip"); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

void CLevel_26_MG::Reset()
{
    if (IsOpen(Active) && !IsOpen(LadleMoves) && !IsOpen(JugPours))
    {
        RunAction(L"a_restart_b26mg");
        PlaySound(L"B26MG_Reset");
    }
}
