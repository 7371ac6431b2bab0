#include "Levels/4-StormOnLoan/Level_31.h"

#include "Levels/SceneKit/Scene.h"
#include "Levels/ZoneKind.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Random.h"

namespace {

const SceneClass<CLevel_31> Joins{L"Back_31.xml"};

constexpr int Lines = 7;
constexpr int ShortestPause = 5, LongestPause = 9; // seconds

bool IsSilenced()
{
    return IsDone(ToWord(EZoneKind::Push), L"B31ZeljeUmirotvorenije");
}

}

int CLevel_31::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type, {{L"a_back_start", [this] { Speak(); }}});
}

void CLevel_31::UpdateLogic(float dt, Cursor cursor)
{
    if (IsIbbySpeaking())
    {
        SpeakTimer = 0;
    }
    else if (!IsOpen(L"govorit_zeidan_B31"))
    {
        SpeakTimer += dt;
        if (SpeakTimer > float(SpeakInterval))
        {
            Speak();
        }
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_31::Speak()
{
    SpeakTimer = 0;
    SpeakInterval = ShortestPause + kvt::PickRandom(LongestPause - ShortestPause + 1);
    if (!IsSilenced())
    {
        RunAction(kvt::Format(L"a_speak_%d_B31", 1 + kvt::PickRandom(Lines)));
    }
}
