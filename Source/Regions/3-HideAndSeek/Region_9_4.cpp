#include "Regions/3-HideAndSeek/Region_9_4.h"

#include "Levels/SceneKit/Hurry.h"
#include "Tavo/Core/Find.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_9_4> Joins{L"Back_9_reg_4.xml"};

constexpr auto Bowl = L"Reg_6";
constexpr auto Active = L"active_minigame_b9_mg_reg_4";
constexpr auto Drawn = L"fake_active_minigame_b9_mg_reg_4";
constexpr const wchar_t* TurnActions[MagnetField::Count] = {L"Left_magnit_ON_B9_r4", L"Down_magnit_ON_B9_r4",
                                                            L"Top_magnit_ON_B9_r4", L"Right_magnit_ON_B9_r4"};

constexpr int FramesEach = 8, PullingFrame = 4; // at frame 0 a magnet pushes
constexpr int CentrePoint = 9;                  // of the ball's path, which begins where it lies at the start
constexpr float TurnRate = 4;                   // in a second
constexpr GlowRule Glow{4, 4, 0.4f};

}

CRegion_9_4::CRegion_9_4() : CRegionPuzzle({{Bowl}}) {}

void CRegion_9_4::Start()
{
    BuildMagnets();
    ResetMagnets();
    Won = false;
}

void CRegion_9_4::Skip()
{
    if (Won)
    {
        return;
    }
    Ball.Put(PathCentre);
    for (SMagnet& magnet : Magnets)
    {
        magnet.Frames.Shown = PullingFrame;
    }
    Win();
}

void CRegion_9_4::Reset()
{
    if (!Won)
    {
        Play(L"B9_Reset_magnity");
        ResetMagnets();
    }
}

void CRegion_9_4::BuildMagnets()
{
    int number = 0;
    for (SMagnet& magnet : Magnets)
    {
        number++;
        magnet = {{{Model(*this, L"S_Knopka_%.2d", number)}, Mesh(*this, L"TM_Knopka_%.2d", number)}, {}};
        for (int frame = 1; frame <= FramesEach; frame++)
        {
            magnet.Frames.Looks.push_back(Model(*this, L"O_B9Magnit_%d_%.2d", number, frame));
        }
    }
    Ball = CFlyingPiece(Model(*this, L"A_Sharik"));

    const auto path = OwnPoints(L"Back_9_reg_4.KVTP", L"P_B29R4Sharik");
    const auto point = [&](int index) {
        const Vec3 place = path->GetPoint(index, false);
        return Vec3{place.x, 0, place.z};
    };
    BallStart = path ? point(0) : Ball.GetHome();
    PathCentre = path ? point(CentrePoint) : Vec3{};
}

void CRegion_9_4::ResetMagnets()
{
    Field = {};
    Turning = {};
    Ball.Put(BallStart);
    for (int side = 0; side < MagnetField::Count; side++)
    {
        Magnets[side].Frames.Shown = GetRestFrame(side);
    }
}

void CRegion_9_4::Step(float dt, const Pointer& pointer)
{
    if (Won || FindValue(Active) != ZoneActive)
    {
        return;
    }
    if (Turning.Running())
    {
        UpdateTurn(Hurry(dt, pointer));
    }
    if (!Turning.Running() && !Won)
    {
        UpdateMagnets(dt, pointer);
    }
}

void CRegion_9_4::UpdateMagnets(float dt, const Pointer& pointer)
{
    if (const int side = PressLit(Magnets, pointer, dt, Glow, L"cur_click"); side != None)
    {
        Click(side);
    }
}

void CRegion_9_4::Click(int side)
{
    Play(L"B9_Povorachivaem_magnit");
    Field.Flip(side);
    TurningMagnet = side;
    Turning.Start({}, {}, TurnRate);
    Ball.FlyTo(Field.GetRest(PathCentre), TurnRate);
    RunAction(TurnActions[side]);
}

void CRegion_9_4::UpdateTurn(float dt)
{
    constexpr int FramesBetween = PullingFrame - 1;
    Ball.Step(dt);
    const bool arrives = Turning.Step(dt);
    LookRing& frames = Magnets[TurningMagnet].Frames;
    frames.Shown = GetRestFrame(TurningMagnet);
    if (!arrives)
    {
        frames.Turn(int(Turning.T() * FramesBetween) - FramesBetween); // so many frames before its rest
    }
    else if (Field.IsBalanced())
    {
        Win();
    }
}

int CRegion_9_4::GetRestFrame(int side) const
{
    return Field.Attracts(side) ? PullingFrame : 0;
}

void CRegion_9_4::Win()
{
    Won = true;
    for (SMagnet& magnet : Magnets)
    {
        magnet.OverlayAmount = 0;
    }
    RunAction(L"a_complite_minigame_b9_mg_reg_4");
    RunAction(L"a_final_minigame_b9_mg_reg_4");
}

void CRegion_9_4::DrawPieces(const Anchor&)
{
    if (FindValue(Drawn) != ZoneActive)
    {
        return;
    }
    for (const SMagnet& magnet : Magnets)
    {
        magnet.Frames.Render(magnet.OverlayAmount);
        Ball.RenderShadow(-20, -20, 0.2f * GetOpenAlpha()); // with each magnet, so the four shadows add up
        Ball.Render();
        magnet.Render();
    }
}
