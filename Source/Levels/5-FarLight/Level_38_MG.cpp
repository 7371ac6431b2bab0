#include "Levels/5-FarLight/Level_38_MG.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::FullTurn;

namespace {

const SceneClass<CLevel_38_MG> Joins{L"Back_38_MG.xml"};

constexpr float HomingRate = 2; // in a second
constexpr GlowRule Glow{2, 2, 0.7f};

struct SCircleParts
{
    std::vector<const wchar_t*> Fittings, WedgeIn, WedgeOut;
};

const SCircleParts Parts[RatchetRings::Count] = {
    {{L"S_ZamokBox"},
     {L"S_PruzhiniStart", L"S_ShadowPruzhiniStart", L"S_Zamok"},
     {L"S_PruzhiniFinish", L"S_ShadowPruzhiniFinish", L"S_ZamokFinish"}},
    {{L"S_Viemka", L"S_Bortik", L"S_ZamokBox2"},
     {L"S_PruzhiniStart2", L"S_ShadowPruzhiniStart2", L"S_Zamok2"},
     {L"S_PruzhiniFinish2", L"S_Zamok2Finish"}},
    {{L"S_Viemka2", L"S_Bortik2"}, {}, {}},
};

std::vector<SPiece> FindPieces(const CBaseBack& scene, const std::vector<const wchar_t*>& names)
{
    std::vector<SPiece> pieces;
    for (const wchar_t* name : names)
    {
        pieces.push_back({Model(scene, name)});
    }
    return pieces;
}

}

// The hit mesh is a ring, which looks the same at every angle.
void CLevel_38_MG::SCircle::SetAngle(float angle) const
{
    SetAngleAxisY(angle);
    for (const auto* pieces : {&Fittings, &WedgeIn, &WedgeOut})
    {
        std::ranges::for_each(*pieces, [angle](const SPiece& piece) { piece.SetAngleAxisY(angle); });
    }
}

void CLevel_38_MG::SCircle::Render(bool engaged) const
{
    SOverlayPiece::Render();
    std::ranges::for_each(Fittings, &SPiece::Render);
    std::ranges::for_each(engaged ? WedgeIn : WedgeOut, &SPiece::Render);
}

CLevel_38_MG::CLevel_38_MG()
    : CLevelPuzzle({{L"S_DemonlBliki"}}, {.Id = L"B38_MG",
                                          .Active = L"start_b38_mg",
                                          .ResetSound = L"B38MG_Reset",
                                          .SkipSound = L"B38MG_Skip",
                                          .WinLists = {L"a_win_b38_mg"},
                                          .ViewHeight = 800})
{}

// The drawing counts the boss as circle 1. All parts are entries of the scene, and so follow its zoom.
void CLevel_38_MG::Start()
{
    Boss = {Model(*this, L"S_Circle_01")};
    for (int i = 0; i < RatchetRings::Count; i++)
    {
        Circles[i] = {{{Model(*this, L"S_Circle_%.2d", i + 2)}, Mesh(*this, L"TM_B38MGB38_Circle_%.2d", i + 2)},
                      FindPieces(*this, Parts[i].Fittings),
                      FindPieces(*this, Parts[i].WedgeIn),
                      FindPieces(*this, Parts[i].WedgeOut)};
    }
    Rings = {};
    Homing = {};
    Hand.Reset();
    ShowAngles();
}

// The script runs the win list when the rings are home.
void CLevel_38_MG::Skip()
{
    BeginHoming();
}

void CLevel_38_MG::BeginHoming()
{
    Hand.Reset();
    Homing.Start(HomingRate);
}

bool CLevel_38_MG::Move(float dt)
{
    if (Homing.Running())
    {
        Homing.Step(dt);
        ShowAngles();
    }
    return Homing.Running();
}

void CLevel_38_MG::Step(float, const Pointer& pointer)
{
    const TurnEvent event = Hand.Step(pointer, PickFirst(Circles, pointer), PlaceOf(Circles[0].HitMesh));
    if (event == TurnEvent::Taken)
    {
        PlaySound(L"B38MG_Berem_krug");
    }
    else if (event == TurnEvent::Turned)
    {
        if (Rings.Turn(Hand.Piece(), Hand.Turn()))
        {
            PlaySound(L"B38MG_Klinyshek_vstavlyaetsya_ili_vozvraschaetsya");
        }
        ShowAngles();
    }
    else if (event == TurnEvent::LetGo)
    {
        PlaySound(L"B38MG_Otpuskaem_krug");
        if (Rings.IsNearHome())
        {
            BeginHoming();
        }
    }
}

// Each ring goes home the shorter way round.
void CLevel_38_MG::ShowAngles() const
{
    for (int i = 0; i < RatchetRings::Count; i++)
    {
        Circles[i].SetAngle(std::remainder(Rings.GetAngle(i), FullTurn) * (1 - Homing.T()));
    }
}

void CLevel_38_MG::StepAlways(float dt)
{
    LightOnly(Circles, Hand.Piece(), dt, Glow);
}

void CLevel_38_MG::DrawPieces(const Anchor&)
{
    for (int i = RatchetRings::Count - 1; i >= 0; i--) // a wedge reaches over the ring outside its own
    {
        const bool hasWedge = i < RatchetRings::Count - 1;
        Circles[i].Render(hasWedge && Rings.IsEngaged(i));
    }
    Boss.Render();
}
