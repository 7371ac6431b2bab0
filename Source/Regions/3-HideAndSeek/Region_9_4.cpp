#include "Regions/3-HideAndSeek/Region_9_4.h"

#include "Tavo/Core/Find.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_9_4> Joins{L"Back_9_reg_4.xml"};

constexpr auto Drawn = L"fake_active_minigame_b9_mg_reg_4";
constexpr const wchar_t* TurnActions[MagnetField::Count] = {L"Left_magnit_ON_B9_r4", L"Down_magnit_ON_B9_r4",
                                                            L"Top_magnit_ON_B9_r4", L"Right_magnit_ON_B9_r4"};

constexpr int FramesEach = 8, PullingFrame = 4; // at frame 0 a magnet pushes
constexpr int CentrePoint = 9;                  // of the ball's path, which begins where it lies at the start
constexpr float TurnRate = 4;                   // in a second
constexpr GlowRule Glow{4, 4, 0.4f};

}

CRegion_9_4::CRegion_9_4()
    : CRegionPuzzle({{L"Reg_6"}}, {.Active = L"active_minigame_b9_mg_reg_4",
                                   .ResetSound = L"B9_Reset_magnity",
                                   .WinLists = {L"a_complite_minigame_b9_mg_reg_4", L"a_final_minigame_b9_mg_reg_4"},
                                   .WinsAfterSkip = true})
{}

void CRegion_9_4::Start()
{
    BuildMagnets();
    Field = {};
    Turning = {};
    Ball.Put(BallStart);
    for (int side = 0; side < MagnetField::Count; side++)
    {
        Magnets[side].Frames.Shown = GetRestFrame(side);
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

void CRegion_9_4::Skip()
{
    Turning = {};
    Ball.Put(PathCentre);
    for (SMagnet& magnet : Magnets)
    {
        magnet.Frames.Shown = PullingFrame;
    }
}

void CRegion_9_4::Step(float dt, const Pointer& pointer)
{
    if (const int side = PressLit(Magnets, pointer, dt, Glow, L"cur_click"); side != None)
    {
        PlaySound(L"B9_Povorachivaem_magnit");
        Field.Flip(side);
        Ball.FlyTo(Field.GetRest(PathCentre), TurnRate);
        TurningMagnet = side;
        Turning.Start(TurnRate);
        RunAction(TurnActions[side]);
    }
}

bool CRegion_9_4::Move(float dt)
{
    constexpr int FramesBetween = PullingFrame - 1;
    if (!Turning.Running())
    {
        return false;
    }
    Ball.Step(dt);
    LookRing& frames = Magnets[TurningMagnet].Frames;
    frames.Shown = GetRestFrame(TurningMagnet);
    if (!Turning.Step(dt))
    {
        frames.Turn(int(Turning.T() * FramesBetween) - FramesBetween); // so many frames before its rest
    }
    return Turning.Running();
}

int CRegion_9_4::GetRestFrame(int side) const
{
    return Field.Attracts(side) ? PullingFrame : 0;
}

void CRegion_9_4::DrawPieces(const Anchor&)
{
    if (!IsOpen(Drawn))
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
