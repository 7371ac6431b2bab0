#include "Levels/Extras/Level_Extras_MG.h"

#include "GameState.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/Extras/BonusRecord.h"
#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/Challenge.h"
#include "Tavo/Particles/ParticleEffect.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_Extras_MG> Joins{L"Back_Extras_MG.xml"};

constexpr auto Hatch = L"S_Zasov"; // its hood: the stones pass under it
constexpr auto StageDone = L"a_MGExtras_complete";
constexpr int Stages = 20, Merit = 22;

constexpr float Slack = 38;                          // a stone that is farther from its cells takes the next one
constexpr float SettleSpeed = 500, ExitSpeed = 1000; // units a second
constexpr Vec3 ExitWay{2 * ParcelTray::CellSize, 0, 0};
constexpr float SolvedAt = 0.75f; // of that way

constexpr float GaugeHeight = 145, GaugeRate = 0.65f; // over all stages; steps a second

constexpr Vec3 DustOffsets[] = {{40, 0, 0}, {45, 0, 5}}; // of the first two types, the overdue ones

int GetStage()
{
    return g_pExtrasMenuExt ? g_pExtrasMenuExt->GetMGStageIndex() + 1 : 1;
}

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

CLevel_Extras_MG::CLevel_Extras_MG()
    : CLevelPuzzle({{Hatch, Anchor::Before}},
                   {.ResetSound = L"Extras_M_Reset", .WinLists = {StageDone}, .WinsAfterSkip = true})
{}

void CLevel_Extras_MG::Start()
{
    g_NextGameState = GameState::InGame;
    FindLooks();
    Indicator = {{Model(*this, L"A_Alfa")}};
    Indicator.BaseZ = Indicator.GetPositionXZ().z;
    Indicator.Steps = std::min(TempPlayer.MachineStagesDone, Stages);
    Indicator.Update(0);
    Reset();
}

void CLevel_Extras_MG::FindLooks()
{
    for (int type = 0; SLook & look : Looks)
    {
        const std::wstring name = ParcelTray::GetLook(type);
        look = {{{Model(*this, L"S_%s", name)}, Mesh(*this, L"T_%s", name)}};
        if (type < std::ssize(DustOffsets))
        {
            look.DustOffset = DustOffsets[type];
            look.Dust = Effect<ParticleEngine::CParticleEffect>(*this, L"A_Effect_%s", name);
            look.Dust ? look.Dust->Start(true) : void();
        }
        type++;
    }
}

void CLevel_Extras_MG::Reset()
{
    Tray = ParcelTray::LoadStage(GetStage());
    Selected = None;
    Selection = Rests;
    Glide = {};
}

void CLevel_Extras_MG::Skip()
{
    if (Selection == Leaves) // she has just solved it: that counts
    {
        OnWin();
    }
    else if (Selection == Held)
    {
        Settle();
    }
}

// A stage is over a little before the stone is out.
bool CLevel_Extras_MG::Move(float dt)
{
    if (Glide.Running())
    {
        Glide.Step(dt);
        Position = Glide.Place();
    }
    return Glide.Running() && !IsSolved();
}

bool CLevel_Extras_MG::IsSolved() const
{
    return Selection == Leaves && Glide.T() >= SolvedAt;
}

void CLevel_Extras_MG::OnWin()
{
    const int next = GetStage() % Stages + 1; // under its number: only the count of the names matters
    RecordBonus(TempPlayer.BonusLevelsDone, kvt::Format(L"Back_MM_MG_%02i", next), Stages, Merit);
}

void CLevel_Extras_MG::Event(Str name)
{
    if (kvt::EqualNoCase(name, StageDone))
    {
        CountStage();
    }
    else if (kvt::EqualNoCase(name, L"Extras_MG_StepUp"))
    {
        Indicator.StepUp();
    }
}

// Won or skipped. The script then opens the scene anew, with the next stage.
void CLevel_Extras_MG::CountStage()
{
    PlaySound(L"Extras_M_OK");
    g_Challenge.FinishPuzzle(); // the panel keeps the rules for the next stage, and does not say so
    if (TempPlayer.MachineStagesDone < GetStage())
    {
        TempPlayer.MachineStagesDone++;
        RunAction(L"Extras_MG_fin_anim");
    }
    if (g_pExtrasMenuExt)
    {
        g_pExtrasMenuExt->NextMGStage();
    }
}

void CLevel_Extras_MG::StepAlways(float dt)
{
    Indicator.Update(dt);
    for (const SLook& look : Looks)
    {
        UpdateAll(dt, look.Dust);
    }
}

// ---- Her hand

void CLevel_Extras_MG::Step(float, const Pointer& pointer)
{
    if (Selection != Held)
    {
        pointer.Pressed ? Grab(pointer) : void();
        return;
    }
    if (pointer)
    {
        DragStone(pointer.At);
    }
    if (pointer.DragEnds && Selection == Held)
    {
        PlaySound(L"Extras_M_Otpuskaem_tochku");
        Settle();
    }
}

void CLevel_Extras_MG::Grab(const Pointer& pointer)
{
    for (int stone = 0; stone < std::ssize(Tray.GetStones()); stone++)
    {
        if (const SLook* look = PlaceLook(stone); look && pointer.Over(look->HitMesh))
        {
            PlaySound(L"Extras_M_Berem_tochku");
            Selected = stone;
            Selection = Held;
            Position = GetHome(stone);
            GrabOffset = Position - pointer.At;
            return;
        }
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
    if (pullFrom(Position) == 0 || LeaveByHatch())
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

bool CLevel_Extras_MG::LeaveByHatch()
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
    Selection = Leaves;
    Glide.StartSpeed(Position, GetHome(Selected) + ExitWay, ExitSpeed);
    return true;
}

void CLevel_Extras_MG::Settle()
{
    Selection = Rests;
    Glide.StartSpeed(Position, GetHome(Selected), SettleSpeed);
}

// ---- Its picture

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

void CLevel_Extras_MG::DrawPieces(const Anchor&)
{
    for (int stone = 0; stone < std::ssize(Tray.GetStones()); stone++)
    {
        if (const SLook* look = PlaceLook(stone))
        {
            look->SPiece::Render();
            RenderAll(look->Dust);
        }
    }
}
