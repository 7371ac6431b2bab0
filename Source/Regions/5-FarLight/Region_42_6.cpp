#include "Regions/5-FarLight/Region_42_6.h"

#include "Logic/Logic.h"
#include "Tavo/Render/MaskedPass.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>

using kvt::None;

namespace {

const SceneClass<CRegion_42_6> Joins{L"Back_42_Hog_reg_6.xml"};

constexpr auto Value = L"active_minigame_Back_42_Hog_reg_6";
constexpr auto Completed = L"a_complite_minigame_Back_42_Hog_reg_6";

constexpr kvtmath::Vec3 Scattered[] = {
    {-231, 0, 160}, {202, 0, 142}, {230, 0, -180}, {-260, 0, -170}}; // from the second
constexpr float JoinReachSquared = 45;
constexpr float HalfWidth = 428, HalfHeight = 268; // of what the frame leaves of the picture
constexpr float LowestLayer = 300;
constexpr kvtmath::Vec3 SettledShade{0.85f, 0.62f,
                                     0.78f}; // of mother-of-pearl: a black one makes what is right look wrong
constexpr float FlightRate = 5, LiftRate = 3.33f, FadeRate = 3.33f; // in a second
constexpr GlowRule Glow{1, 3, 0.67f};
constexpr CarryRule Carrying{.Threshold = 2.24f, .Latched = false, .DropPhase = Mouse::Pressed, .Shift = {50, 0, 50}};

}

void CRegion_42_6::SShellPiece::Put(const kvtmath::Vec3& place)
{
    Place = {place.x, 0, place.z};
    PlaceAll(Place, HitMesh);
    SetPosition3D({Place.x, Object ? Object->GetPosition3D().y : 0, Place.z});
}

CRegion_42_6::CRegion_42_6() : CRegionPuzzle({{L"S_H42R5"}}), Hand(Carrying) {}

void CRegion_42_6::Start()
{
    Active = FindValue(Value) == ZoneActive;
    Masked = Active || FindValue(L"H42Key02") == ZoneActive;
    Skipping = false;
    CarriedPiece = None;
    Hand.Reset();
    FadeIn = {};
    MaskModel = GetStaticObject(L"ALPHA");
    BuildPieces();
}

void CRegion_42_6::BuildPieces()
{
    for (int i = 0; i < PieceCount; i++)
    {
        SShellPiece& piece = Pieces[i] = {};
        piece.Object = Model(*this, L"S_H42Shell%.2d", i + 1);
        piece.HitMesh = Mesh(*this, L"T_H42Shell%.2d", i + 1);
        piece.GoHome();
        piece.Home = piece.Place = piece.GetPositionXZ();
        if (piece.HitMesh)
        {
            piece.HitMesh->LoadPos();
            piece.Home = piece.Place = PlaceOf(piece.HitMesh);
        }
    }
    if (Masked)
    {
        ScatterPieces();
    }
    if (Masked || CurrentLogic().GetLogicValue(L"hpush", L"H42Shell") == ZoneActive)
    {
        Pieces.front().State = SShellPiece::Missing;
    }
    std::iota(DrawOrder.begin(), DrawOrder.end(), 0);
    UpdateLayers();
}

void CRegion_42_6::ScatterPieces()
{
    for (size_t i = 0; i < std::size(Scattered); i++)
    {
        Pieces[i + 1].Put(Scattered[i]);
    }
    Pieces.back().State = SShellPiece::Joined;
}

void CRegion_42_6::UpdateLayers()
{
    for (int i = 0; i < PieceCount; i++)
    {
        const SShellPiece& piece = Pieces[DrawOrder[i]];
        piece.SetPosition3D({piece.Place.x, LowestLayer + 2 * float(i), piece.Place.z});
    }
}

void CRegion_42_6::Skip()
{
    if (Skipping || IsAssembled())
    {
        return;
    }
    Play(L"B42Hog_Skip");
    Active = false;
    Skipping = true;
    CarriedPiece = None;
    Hand.Reset();
    for (SShellPiece& piece : Pieces)
    {
        piece.Way.Start(piece.Place, piece.Home, FlightRate, Path::Arc);
    }
    LockPieces();
    RunAction(Completed);
    RunAction(L"a_final_minigame_Back_42_Hog_reg_6_skip");
}

void CRegion_42_6::Reset()
{
    Play(L"B42Hog_Reset");
    Start();
}

void CRegion_42_6::Event(Str name)
{
    RunEvent(name, RunType::Run,
             {{L"a_start_minigame_Back_42_Hog_reg_6", [this] { Active = Active || FindValue(Value) == ZoneActive; }},
              {L"a_hpush_H42Shell_Back_42_Hog_reg_6", [this] { FadeIn.Start({}, {}, FadeRate); }}});
}

// ---- Playing

void CRegion_42_6::Step(float dt, const Pointer& pointer)
{
    if (Skipping)
    {
        UpdateSkipFlight(dt);
    }
    else if (Hand.Holds())
    {
        UpdateCarry(dt, pointer);
    }
    else if (CarriedPiece != None)
    {
        UpdateReturnFlight(dt);
    }
    else if (Active && IsSceneFree())
    {
        UpdateHoverAndPick(dt, pointer);
    }
    UpdateFadeIn(dt);
}

void CRegion_42_6::UpdateHoverAndPick(float dt, const Pointer& pointer)
{
    int hovered = None;
    for (const int i : DrawOrder)
    {
        if (Pieces[i].State == SShellPiece::Loose && pointer.Over(Pieces[i].HitMesh))
        {
            hovered = i;
        }
    }
    for (int i = 0; i < PieceCount; i++)
    {
        StepGlow(Pieces[i].OverlayAmount, i == hovered && !pointer.Down, dt, Glow);
    }
    if (hovered != None && pointer.OfferPress(L"cur_vzat"))
    {
        Take(hovered, pointer);
    }
}

void CRegion_42_6::Take(int piece, const Pointer& pointer)
{
    Play(L"B42Hog_Berem_kusochek");
    for (SShellPiece& one : Pieces)
    {
        one.OverlayAmount = 0;
    }
    CarriedPiece = piece;
    Lift = 0;
    Hand.Take(Pieces[piece].Place, pointer);
    const auto layer = std::ranges::find(DrawOrder, piece);
    std::rotate(layer, layer + 1, DrawOrder.end());
    UpdateLayers();
}

void CRegion_42_6::UpdateCarry(float dt, const Pointer& pointer)
{
    SShellPiece& piece = Pieces[CarriedPiece];
    const CarryEvent event = Hand.Step(pointer);
    piece.Put(Hand.Place());
    Approach(Lift, 1, LiftRate * dt);
    const bool outside = std::abs(piece.Place.x) > HalfWidth || std::abs(piece.Place.z) > HalfHeight;
    if (event == CarryEvent::Cancel || (event == CarryEvent::Drop && outside))
    {
        piece.Way.Start(piece.Place, Hand.Home(), FlightRate, Path::Arc);
    }
    else if (event == CarryEvent::Drop)
    {
        LetGo();
    }
}

void CRegion_42_6::UpdateReturnFlight(float dt)
{
    SShellPiece& piece = Pieces[CarriedPiece];
    const bool arrives = piece.Way.Step(dt);
    piece.Put(piece.Way.Place());
    Lift = 1 - piece.Way.T();
    if (arrives)
    {
        Play(L"B42Hog_Otpuskaem_kusochek");
        CarriedPiece = None;
    }
}

void CRegion_42_6::LetGo()
{
    Play(L"B42Hog_Otpuskaem_kusochek");
    SShellPiece& piece = Pieces[std::exchange(CarriedPiece, None)];
    const kvtmath::Vec3 off = piece.Place - piece.Home;
    if (off.x * off.x + off.z * off.z >= JoinReachSquared)
    {
        return;
    }
    Play(L"B42Hog_Soedinyayutsya");
    piece.Put(piece.Home);
    piece.State = SShellPiece::Joined;
    if (IsAssembled())
    {
        Active = false;
        LockPieces();
        RunAction(Completed);
        RunAction(L"a_final_minigame_Back_42_Hog_reg_6");
    }
}

// The skip has run the win already. The script hears of it once more when the ribs have landed.
void CRegion_42_6::UpdateSkipFlight(float dt)
{
    for (SShellPiece& piece : Pieces)
    {
        Skipping = !piece.Way.Step(dt);
        piece.Put(piece.Way.Place());
    }
    if (!Skipping)
    {
        RunAction(Completed);
    }
}

void CRegion_42_6::UpdateFadeIn(float dt)
{
    if (FadeIn.Running() && FadeIn.Step(dt))
    {
        Pieces.front().State = SShellPiece::Locked;
    }
}

void CRegion_42_6::LockPieces()
{
    for (SShellPiece& piece : Pieces)
    {
        piece.OverlayAmount = 0;
        if (piece.State != SShellPiece::Missing)
        {
            piece.State = SShellPiece::Locked;
        }
    }
}

bool CRegion_42_6::IsAssembled() const
{
    return std::ranges::none_of(Pieces, [](const SShellPiece& piece) { return piece.State == SShellPiece::Loose; });
}

// ---- Drawing

void CRegion_42_6::DrawPiece(const SShellPiece& piece, float lift) const
{
    const bool missing = piece.State == SShellPiece::Missing;
    if (missing && !FadeIn.Running())
    {
        return;
    }
    const float alpha = GetOpenAlpha() * (missing ? FadeIn.T() : 1);
    piece.SetAlpha(alpha);
    piece.RenderShadow(std::lerp(1.f, 6.f, lift), std::lerp(-2.f, -10.f, lift), 0.47f * alpha);
    piece.Render();
    if (piece.State == SShellPiece::Joined)
    {
        piece.RenderShadow(0, 0, 0.33f, SettledShade);
    }
}

// The mask cuts off what hangs over the edge of the picture.
void CRegion_42_6::DrawPieces(const Anchor&)
{
    std::optional<kvtcore::CMaskedPass> pass;
    if (Masked && MaskModel)
    {
        pass.emplace();
        MaskModel->RenderTruncateTexture();
    }
    for (const int i : DrawOrder)
    {
        if (i != CarriedPiece)
        {
            DrawPiece(Pieces[i], 0);
        }
    }
}

// What she carries lies above the frame.
int CRegion_42_6::RenderOverlay()
{
    if (CarriedPiece != None && IsOpened())
    {
        DrawPiece(Pieces[CarriedPiece], Lift);
    }
    return CRegionPuzzle::RenderOverlay();
}
