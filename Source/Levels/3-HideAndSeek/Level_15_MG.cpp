#include "Levels/3-HideAndSeek/Level_15_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/MaxAnim2.h"

namespace {

const SceneClass<CLevel_15_MG> Joins{L"Back_15_MG.xml"};

constexpr GlowRule Glow{4, 4, 0.5f};

}

CLevel_15_MG::CLevel_15_MG()
    : CLevelPuzzle({{L"Back_1"}}, {.Id = L"B15_MG",
                                   .Active = L"active_minigame_b15_mg",
                                   .ResetSound = L"B4MG_Reset",
                                   .WinLists = {L"a_complite_minigame_b15_mg", L"a_final_minigame_b15_mg"},
                                   .WinsAfterSkip = true})
{}

void CLevel_15_MG::Start()
{
    for (int i = 0; i < std::ssize(Circles); i++)
    {
        if (i != HullNet::Gap)
        {
            Circles[i] = {{Model(*this, L"S_Krug%d", i + 1)}, Mesh(*this, L"T_Krug%d", i + 1)};
        }
    }
    for (int i = 0; i < std::ssize(Sticks); i++)
    {
        Sticks[i] = {Model(*this, L"S_Stick%d", i + 1)};
    }
    for (int i = 0; i < std::ssize(Knocks); i++)
    {
        Knocks[i] = {Model(*this, L"S_Knock%d", i + 1)};
    }
    Net = {};
    Struck = {};
    Hammer = Effect<CMaxAnim2>(*this, L"A_Molotok2");
    StopHammer();
}

void CLevel_15_MG::Step(float dt, const Pointer& pointer)
{
    const int tapped =
        PressLit(Circles, pointer, dt, Glow, L"cur_click", [this](int circle) { return Net.ShowsCircle(circle); });
    if (tapped != kvt::None)
    {
        Tap(tapped, pointer.At);
    }
}

void CLevel_15_MG::Tap(int circle, const kvtmath::Vec3& place)
{
    Net.Tap(circle);
    Struck = place;
    if (Hammer)
    {
        Hammer->MergeAttachedObjects(CMaxAnim2::ModePlay, true, true);
    }
    if (circle == HullNet::ThinSpot)
    {
        Play(L"B15MG_Stuk_5_tonkoe_mesto");
        Win();
    }
    else
    {
        Play(kvt::Format(L"B15MG_Stuk_%d", HullNet::GetKnock(circle)).c_str());
    }
}

// The hammer's keyframes strike the origin, and each of them puts the model back there.
void CLevel_15_MG::StepAlways(float dt)
{
    if (Hammer)
    {
        Hammer->Update(dt, nullptr);
        PlaceAll(Struck + Hammer->GetAnimPosition(), Hammer->GetModel());
    }
}

void CLevel_15_MG::StopHammer()
{
    if (Hammer)
    {
        Hammer->Stop(0);
    }
}

// ---- Its picture. After the win the script shows the cross.

void CLevel_15_MG::DrawPieces(const Anchor&)
{
    if (!IsActive())
    {
        return;
    }
    for (int i = 0; i < std::ssize(Circles); i++)
    {
        if (Net.ShowsCircle(i))
        {
            Circles[i].Render();
        }
        if (Net.HasHeard(i))
        {
            DrawKnock(i);
        }
    }
    for (int i = 0; i < std::ssize(Sticks); i++)
    {
        if (Net.ShowsStick(i))
        {
            Sticks[i].Render();
        }
    }
    RenderAll(Hammer);
}

void CLevel_15_MG::DrawKnock(int circle) const
{
    const SOverlayPiece& ring = Circles[circle];
    kvtgame::CStaticObject3D* knock = Knocks[HullNet::GetKnock(circle) - 1].Object;
    if (ring.Object && knock)
    {
        knock->SetPosition3D(ring.Object->GetPosition3D());
        DrawGlowing(knock, ring.OverlayAmount);
    }
}
