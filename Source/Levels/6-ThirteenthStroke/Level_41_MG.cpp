#include "Levels/6-ThirteenthStroke/Level_41_MG.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>

using kvt::None;
using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_41_MG> Joins{L"Back_41_MG.xml"};

// Thirds of a turn by which each tile lies wrong, in the floor's rows of 5, 7, 7 and 5.
constexpr std::array<int, CLevel_41_MG::TileCount> StartSteps = {1, 1, 2, 2, 0, 1, 2, 1, 2, 1, 0, 1,
                                                                 2, 0, 0, 2, 2, 2, 0, 1, 0, 0, 1, 0};
constexpr int BroughtTiles[] = {7, 8, 9, 14, 15, 16};

constexpr int Merit = 20;
constexpr float SecondsForMerit = 120;
constexpr float FadeRate = 2, TurnRate = 1, SkipRate = 3; // in a second
constexpr float LiftedScale = 1.3f;
constexpr Vec3 LiftedShadow{30, 0, -30};
constexpr GlowRule Glow{2, 2, 0.5f};

}

CLevel_41_MG::CLevel_41_MG()
    : CLevelPuzzle({{L"S_Baza"}}, {.Id = L"B41_MG",
                                   .Active = L"active_mg_b41_mg",
                                   .ResetSound = L"B41MG_Reset",
                                   .SkipSound = L"B41MG_Skip",
                                   .ResetWaits = true,
                                   .WinLists = {L"a_win_mg_b41_mg"},
                                   .ViewHeight = 820})
{}

// ---- The tiles

void CLevel_41_MG::STile::Pose(float angle, float lift) const
{
    SetAngleAxisY(angle);
    Shadow.SetAngleAxisY(angle);
    ScaleAll(std::lerp(1.f, LiftedScale, lift), Object, Shadow.Object);
    Shadow.SetPosition3D(ShadowHome + LiftedShadow * lift);
}

CLevel_41_MG::STile CLevel_41_MG::BuildTile(int number) const
{
    STile tile;
    tile.Object = Model(*this, L"S_Pitnashka_%.2dA", number);
    tile.HitMesh = Mesh(*this, L"T_Pitnashka_%.2d", number);
    tile.Shadow = {Model(*this, L"S_PitnashkaTen_%.2d", number)};
    tile.ShadowHome = tile.GetPositionXZ();
    return tile;
}

// Found solved, they lie as they were painted.
void CLevel_41_MG::Start()
{
    Current = None;
    Turning = Skipping = {};
    Countdown = SecondsForMerit;
    Snores = false;
    for (int i = 0; i < TileCount; i++)
    {
        Tiles[i] = BuildTile(i + 1);
        Tiles[i].Rotation.Step = IsDone() ? 0 : StartSteps[i];
        Tiles[i].Pose(Tiles[i].Rotation.Angle());
    }
    ShowBrought(IsDone() || IsActive() ? 1 : 0);
}

void CLevel_41_MG::ShowBrought(float alpha)
{
    Brought = alpha;
    for (const int i : BroughtTiles)
    {
        Tiles[i].SetAlpha(alpha);
        Tiles[i].Shadow.SetAlpha(alpha);
    }
}

bool CLevel_41_MG::IsSolved() const
{
    return std::ranges::all_of(Tiles, [](const STile& tile) { return tile.Rotation.Step == 0; });
}

// ---- What moves

// The script runs the win list when the tiles have turned back.
void CLevel_41_MG::Skip()
{
    Turning = {};
    Current = None;
    Skipping.Start(SkipRate);
}

bool CLevel_41_MG::Move(float dt)
{
    if (IsActive() && Brought < 1)
    {
        ShowBrought(std::min(Brought + FadeRate * dt, 1.f));
        return true;
    }
    if (Turning.Running())
    {
        MoveTurning(dt);
    }
    if (Skipping.Running())
    {
        MoveSkipped(dt);
    }
    return Turning.Running() || Skipping.Running();
}

// Three equal phases: up, round, down.
void CLevel_41_MG::MoveTurning(float dt)
{
    STile& tile = Tiles[Current];
    if (Turning.Step(dt))
    {
        tile.Rotation.Turn();
        tile.Pose(tile.Rotation.Angle());
        return CheckFace();
    }
    const float phase = 3 * Turning.T();
    tile.Pose(tile.Rotation.Angle(std::clamp(phase - 1, 0.f, 1.f)), std::min({phase, 3 - phase, 1.f}));
}

// It is heard once, before all the rest is whole.
void CLevel_41_MG::CheckFace()
{
    if (!Snores && !IsSolved() && std::ranges::all_of(BroughtTiles, [&](int i) { return Tiles[i].Rotation.Step == 0; }))
    {
        Snores = true;
        RunAction(L"a_face_B41MG");
    }
}

// Every tile takes the short way back.
void CLevel_41_MG::MoveSkipped(float dt)
{
    Skipping.Step(dt);
    for (const STile& tile : Tiles)
    {
        tile.Pose(std::remainder(tile.Rotation.Angle(), FullTurn) * (1 - Skipping.T()));
    }
}

// ---- Her turn

void CLevel_41_MG::Step(float dt, const Pointer& pointer)
{
    Current = LightNearest(Tiles, pointer, dt, Glow);
    if (Current != None && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B41MG_Povorachivaem_treugolnik");
        Turning.Start(TurnRate);
    }
}

void CLevel_41_MG::StepAlways(float dt)
{
    if (Brought == 1 && IsSceneFree())
    {
        Approach(Countdown, 0, dt);
    }
}

void CLevel_41_MG::OnWin()
{
    if (Countdown > 0)
    {
        TempPlayer.AddAchievement(Merit);
    }
}

// The current tile comes last, so that it and its shadow lie over the others. Only it glows.
void CLevel_41_MG::DrawPieces(const Anchor&)
{
    for (const bool shadows : {true, false})
    {
        for (int i = 0; i < TileCount; i++)
        {
            if (i != Current)
            {
                shadows ? Tiles[i].Shadow.Render() : Tiles[i].SPiece::Render();
            }
        }
    }
    if (Current != None)
    {
        Tiles[Current].Shadow.Render();
        Tiles[Current].Render();
    }
}
