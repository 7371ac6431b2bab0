#include "Levels/5-FarLight/Level_42_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/ROLuchi.h"

namespace {

const SceneClass<CLevel_42_MG> Joins{L"Back_42_MG.xml"};

constexpr auto Id = L"B42_MG";
constexpr auto PanesActive = L"active_mg_B42_MG_1", SparkActive = L"active_mg_B42_MG_2";
constexpr auto PanesAnchor = L"S_B42mg", SparkAnchor = L"A_effectCrystal4";
constexpr auto StageWon = L"B42_MG_complete";

}

int CLevel_42_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"B42_MG_2_may_play", [this] { Spark.AllowPlay(); }},
                     {L"B42_MG_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

void CLevel_42_MG::Start()
{
    TapCamera(*this);
    Rays = Effect<CROLuchi>(*this, L"A_effectPoint01");
    SetCustomRender(PanesAnchor, 1);
    Panes.Build(*this);
    if (FindValue(PanesActive) == ZoneActive)
    {
        Panes.Scramble();
    }
    SetCustomRender(SparkAnchor, 1);
    Spark.Start(*this, FindValue(SparkActive) == ZoneActive);
}

// One stage at a time. Each then wins as if she had played it.
void CLevel_42_MG::Skip()
{
    if (Panes.IsActive())
    {
        Play(L"B42MG_Skip_1");
        Panes.Skip();
    }
    else
    {
        Play(L"B42MG_Skip");
        Spark.Skip();
        Complete(Id);
    }
}

void CLevel_42_MG::Reset()
{
    if (FindValue(PanesActive) == ZoneActive)
    {
        Play(L"B42MG_Reset_1");
        Panes.Reset();
    }
    else
    {
        Play(L"B42MG_Reset");
        Spark.Reset();
    }
}

void CLevel_42_MG::UpdateLogic(float dt, Cursor cursor)
{
    cursor = FreeCursor(*this, cursor);
    const Pointer pointer(*this, cursor);
    if (Panes.Update(dt, pointer))
    {
        RunAction(StageWon);
    }
    if (Spark.Update(dt, pointer))
    {
        RunAction(StageWon);
        Complete(Id);
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

int CLevel_42_MG::UpdateAnimations(float dt, Cursor)
{
    UpdateAll(dt, Rays);
    Spark.UpdateEffects(dt);
    return 0;
}

void CLevel_42_MG::RenderEntry(SBackObject& entry)
{
    if (kvt::EqualNoCase(entry.NameModel, SparkAnchor))
    {
        Spark.Render();
    }
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, PanesAnchor))
    {
        Panes.Render();
    }
}
