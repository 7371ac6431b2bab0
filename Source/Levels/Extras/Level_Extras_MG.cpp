#include "Levels/Extras/Level_Extras_MG.h"

#include "GameState.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/Extras/BonusRecord.h"
#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Particles/ParticleEffect.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_Extras_MG> Joins{L"Back_Extras_MG.xml"};

constexpr auto Anchor = L"S_Zasov"; // the hood of the hatch: the stones pass under it
constexpr int Stages = 20, Merit = 22;

constexpr float CellSize = 74;
constexpr Vec3 FirstCell{-284, 0, 339};
constexpr float Slack = 38;                          // a stone that is farther from its cells takes the next one
constexpr float SettleSpeed = 500, ExitSpeed = 1000; // units a second
constexpr Vec3 ExitWay{2 * CellSize, 0, 0};
constexpr float SolvedAt = 0.75f; // of that way

constexpr float GaugeHeight = 145, GaugeRate = 0.65f; // over all stages; steps a second

struct SLightStone
{
    const wchar_t* Name;
    Vec3 DustOffset;
};
constexpr SLightStone LightStones[] = {{L"KristalDv", {40, 0, 0}}, {L"KristalTr", {45, 0, 5}}}; // the first two types

int GetStage()
{
    return g_pExtrasMenuExt ? g_pExtrasMenuExt->GetMGStageIndex() + 1 : 1;
}

}

Vec3 CLevel_Extras_MG::GetCellPlace(int cell)
{
    const int column = cell % ParcelTray::Side, row = cell / ParcelTray::Side;
    return FirstCell + Vec3{float(column), 0, float(-row)} * CellSize;
}

void CLevel_Extras_MG::SStageIndicator::Update(float dt)
{
    Approach(Progress, 0, GaugeRate * dt);
    if (Object)
    {
        Object->SetPositionZ3D(BaseZ + GaugeHeight * (float(Steps) - Progress) / Stages);
    }
}

void CLevel_Extras_MG::SStageIndicator::StepUp()
{
    Progress = 1;
    Steps = std::min(Steps + 1, Stages);
}

// Unlike other scenes it acts on a question too.
int CLevel_Extras_MG::OnActionEvent(Str name, int)
{
    return RunEvent(name, RunType::Run,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"Extras_MG_StepUp", [this] { Indicator.StepUp(); }},
                     {L"a_reload_minigame", [this] { Reload(); }}});
}

void CLevel_Extras_MG::Start()
{
    g_NextGameState = GameState::InGame;
    SetCustomRender(Anchor, 1);

    auto look = Looks.begin();
    for (const auto& [name, offset] : LightStones)
    {
        const auto dust = Effect<ParticleEngine::CParticleEffect>(*this, L"A_Effect_%s", name);
        *look++ = {{{Model(*this, L"S_%s", name)}, Mesh(*this, L"T_%s", name)}, dust, offset};
        if (dust)
        {
            dust->Start(true);
        }
    }
    for (int number = 1; look != Looks.end(); number++)
    {
        *look++ = {{{Model(*this, L"S_Kamen_%02d", number)}, Mesh(*this, L"T_Kamen_%02d", number)}};
    }

    Indicator = {{Model(*this, L"A_Alfa")}};
    Indicator.BaseZ = Indicator.GetPositionXZ().z;
    Indicator.Steps = std::min(TempPlayer.MachineStagesDone, Stages);
    Indicator.Update(0);

    Skipped = false;
    LoadLevel();
}

// A stage that is leaving or done cannot be skipped: that would complete the next one unseen.
void CLevel_Extras_MG::Skip()
{
    if (State >= EState::Leaving)
    {
        return;
    }
    if (State == EState::Dragging)
    {
        GlideTo(GetHome(Selected), SettleSpeed);
    }
    Skipped = true;
    State = EState::Complete;
}

void CLevel_Extras_MG::Reload()
{
    Play(L"Extras_M_Reset");
    LoadLevel();
}

void CLevel_Extras_MG::LoadLevel()
{
    Tray = ParcelTray::LoadStage(GetStage());
    State = EState::Idle;
    Selected = None;
    Glide = {};
}

void CLevel_Extras_MG::UpdateLogic(float dt, Cursor cursor)
{
    Indicator.Update(dt);
    for (const SLook& look : Looks)
    {
        UpdateAll(dt, look.Dust);
    }
    const Pointer pointer(*this, cursor);
    if (Glide.Running())
    {
        UpdateGlide(dt);
    }
    else if (State == EState::Dragging && pointer)
    {
        UpdateDrag(pointer);
    }
    else if (State == EState::Idle && pointer.Pressed)
    {
        Grab(pointer);
    }
    if (State == EState::Complete)
    {
        CompleteStage();
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_Extras_MG::Grab(const Pointer& pointer)
{
    for (int stone = 0; stone < std::ssize(Tray.GetStones()); stone++)
    {
        if (const SLook* look = PlaceLook(stone); look && pointer.Over(look->HitMesh))
        {
            Play(L"Extras_M_Berem_tochku");
            State = EState::Dragging;
            Selected = stone;
            Position = GetHome(stone);
            GrabOffset = Position - pointer.At;
            return;
        }
    }
}

void CLevel_Extras_MG::UpdateDrag(const Pointer& pointer)
{
    DragStone(pointer.At);
    if (pointer.DragEnds && State == EState::Dragging)
    {
        Play(L"Extras_M_Otpuskaem_tochku");
        State = EState::Settling;
        GlideTo(GetHome(Selected), SettleSpeed);
    }
}

void CLevel_Extras_MG::DragStone(const Vec3& at)
{
    const bool vertical = Tray.GetStones()[Selected].IsVertical();
    const Vec3 axis = vertical ? Vec3{0, 0, -1} : Vec3{1, 0, 0}; // of the way +1
    const auto pullFrom = [&](const Vec3& place) {
        const Vec3 pull = GrabOffset + at - place;
        return vertical ? -pull.z : pull.x;
    };
    if (pullFrom(Position) == 0 || CheckExit())
    {
        return;
    }

    for (;;)
    {
        Position = GetHome(Selected);
        const float pull = pullFrom(Position);
        const int way = pull > 0 ? 1 : -1;
        if (!Tray.CanMove(Selected, way))
        {
            GrabOffset = Position - at; // the hand slips: it has the stone again as soon as it turns back
            return;
        }
        if (std::abs(pull) <= Slack)
        {
            Position = Position + axis * pull;
            return;
        }
        Tray.MoveStone(Selected, way);
    }
}

bool CLevel_Extras_MG::CheckExit()
{
    const std::optional<int> stone = Tray.FindStoneAtExit();
    if (!stone)
    {
        return false;
    }
    if (*stone != Selected)
    {
        Selected = *stone;
        Position = GetHome(Selected);
    }
    State = EState::Leaving;
    GlideTo(GetHome(Selected) + ExitWay, ExitSpeed);
    return true;
}

void CLevel_Extras_MG::GlideTo(const Vec3& place, float speed)
{
    Glide.StartSpeed(Position, place, speed);
}

void CLevel_Extras_MG::UpdateGlide(float dt)
{
    const bool arrives = Glide.Step(dt);
    Position = Glide.Place();
    if (State == EState::Settling && arrives)
    {
        State = EState::Idle;
    }
    else if (State == EState::Leaving && Glide.T() >= SolvedAt)
    {
        State = EState::Complete;
    }
}

void CLevel_Extras_MG::CompleteStage()
{
    State = EState::Over;
    Play(L"Extras_M_OK");
    RunAction(L"a_MGExtras_complete");
    if (TempPlayer.MachineStagesDone < GetStage())
    {
        TempPlayer.MachineStagesDone++;
        RunAction(L"Extras_MG_fin_anim");
    }
    if (g_pExtrasMenuExt)
    {
        g_pExtrasMenuExt->NextMGStage();
    }
    if (!Skipped) // under the number of the stage that follows: only the count of the names matters
    {
        RecordBonus(TempPlayer.BonusLevelsDone, kvt::Format(L"Back_MM_MG_%02i", GetStage()), Stages, Merit);
    }
}

const CLevel_Extras_MG::SLook* CLevel_Extras_MG::PlaceLook(int stone) const
{
    const int type = Tray.GetStones()[stone].Type;
    if (type < 0 || type >= ParcelTray::Types)
    {
        return nullptr;
    }
    const SLook& look = Looks[type];
    const Vec3 place = stone == Selected ? Position : GetHome(stone);
    PlaceAll(place, look.Object, look.HitMesh);
    PlaceAll(place + look.DustOffset, look.Dust);
    return &look;
}

void CLevel_Extras_MG::RenderEntry(SBackObject& entry)
{
    const bool isAnchor = kvt::EqualNoCase(entry.NameModel, Anchor);
    for (int stone = 0; isAnchor && stone < std::ssize(Tray.GetStones()); stone++)
    {
        if (const SLook* look = PlaceLook(stone))
        {
            look->SPiece::Render();
            RenderAll(look->Dust);
        }
    }
    CBaseLevel::RenderEntry(entry);
}
