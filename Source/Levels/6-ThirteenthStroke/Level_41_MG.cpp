#include "Levels/6-ThirteenthStroke/Level_41_MG.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>

using kvt::None;
using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_41_MG> Joins{L"Back_41_MG.xml"};

constexpr auto Id = L"B41_MG";
constexpr auto Active = L"active_mg_b41_mg";
constexpr auto Anchor = L"S_Baza";
constexpr float ViewHeight = 820;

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

void CLevel_41_MG::STile::Pose(float angle, float lift) const
{
    SetAngleAxisY(angle);
    Shadow.SetAngleAxisY(angle);
    ScaleAll(std::lerp(1.f, LiftedScale, lift), Object, Shadow.Object);
    Shadow.SetPosition3D(ShadowHome + LiftedShadow * lift);
}

int CLevel_41_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

// Sets every field: the same object serves all visits, all players and the replay.
void CLevel_41_MG::Start()
{
    TapCamera(*this, ViewHeight);
    BuildPieces();
    SetCustomRender(Anchor, 1);

    const int state = FindValue(Active);
    Current = None;
    Turning = Skipping = {};
    Over = state == ZoneDone;
    SetFadeIn(Over || state == ZoneActive ? 1 : 0);
    if (!Over)
    {
        StartArrangement();
    }
}

// The script runs the win list when the tiles have turned back.
void CLevel_41_MG::Skip()
{
    if (std::exchange(Over, true))
    {
        return;
    }
    Play(L"B41MG_Skip");
    Complete(Id);
    Turning = {};
    Current = None;
    Skipping.Start({}, {}, SkipRate);
}

void CLevel_41_MG::Reset()
{
    if (!Over)
    {
        Play(L"B41MG_Reset");
        ResetWanted = true;
    }
}

void CLevel_41_MG::BuildPieces()
{
    for (int i = 0; i < TileCount; i++)
    {
        STile& tile = Tiles[i];
        tile = {};
        tile.Object = Model(*this, L"S_Pitnashka_%.2dA", i + 1);
        tile.HitMesh = Mesh(*this, L"T_Pitnashka_%.2d", i + 1);
        tile.Shadow = {Model(*this, L"S_PitnashkaTen_%.2d", i + 1)};
        tile.ShadowHome = tile.GetPositionXZ();
        tile.Pose(0);
    }
}

void CLevel_41_MG::StartArrangement()
{
    Countdown = SecondsForMerit;
    ResetWanted = false;
    Current = None;
    for (int i = 0; i < TileCount; i++)
    {
        STile& tile = Tiles[i];
        tile.Rotation.Step = StartSteps[i];
        tile.OverlayAmount = 0;
        tile.Pose(tile.Rotation.Angle());
    }
}

void CLevel_41_MG::SetFadeIn(float alpha)
{
    FadeIn = std::min(alpha, 1.f);
    for (const int i : BroughtTiles)
    {
        Tiles[i].SetAlpha(FadeIn);
        Tiles[i].Shadow.SetAlpha(FadeIn);
    }
}

// What moves goes on without a pointer: that is gone whenever the mouse is over the panel.
void CLevel_41_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (FadeIn < 1)
    {
        SetFadeIn(FindValue(Active) == ZoneActive ? FadeIn + FadeRate * dt : FadeIn);
    }
    else if (Skipping.Running())
    {
        UpdateSkip(dt);
    }
    else if (!Over)
    {
        UpdatePlay(dt, cursor);
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_41_MG::UpdatePlay(float dt, Cursor cursor)
{
    if (cursor)
    {
        Countdown = std::max(Countdown - dt, 0.f);
    }
    const Pointer pointer(*this, cursor);
    if (Turning.Running())
    {
        UpdateTurn(Hurry(dt, pointer));
    }
    else if (ResetWanted)
    {
        StartArrangement();
    }
    if (!Turning.Running() && !Over)
    {
        UpdateHover(dt, pointer);
    }
}

void CLevel_41_MG::UpdateHover(float dt, const Pointer& pointer)
{
    Current = LightNearest(Tiles, pointer, dt, Glow);
    if (Current != None && pointer.OfferPress(L"cur_click"))
    {
        Play(L"B41MG_Povorachivaem_treugolnik");
        Turning.Start({}, {}, TurnRate);
    }
}

// Three equal phases: up, round, down.
void CLevel_41_MG::UpdateTurn(float dt)
{
    STile& tile = Tiles[Current];
    if (Turning.Step(dt))
    {
        tile.Rotation.Turn();
        tile.Pose(tile.Rotation.Angle());
        return CheckWin();
    }
    const float phase = 3 * Turning.T();
    tile.Pose(tile.Rotation.Angle(std::clamp(phase - 1, 0.f, 1.f)), std::min({phase, 3 - phase, 1.f}));
}

// Every tile takes the short way back.
void CLevel_41_MG::UpdateSkip(float dt)
{
    Skipping.Step(dt);
    for (const STile& tile : Tiles)
    {
        tile.Pose(std::remainder(tile.Rotation.Angle(), FullTurn) * (1 - Skipping.T()));
    }
}

void CLevel_41_MG::CheckWin()
{
    if (std::ranges::any_of(Tiles, [](const STile& tile) { return tile.Rotation.Step != 0; }))
    {
        return;
    }
    Over = true;
    Current = None;
    if (Countdown > 0)
    {
        TempPlayer.AddAchievement(Merit);
    }
    Complete(Id);
    RunAction(L"a_win_mg_b41_mg");
}

void CLevel_41_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        RenderPieces();
    }
}

// The current tile comes last, so that it and its shadow lie over the others. Only it glows.
void CLevel_41_MG::RenderPieces() const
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
