#include "Levels/3-HideAndSeek/Level_15_MG.h"

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/MaxAnim2.h"

namespace {

const SceneClass<CLevel_15_MG> Joins{L"Back_15_MG.xml"};

constexpr GlowRule Glow{4, 4, 0.5f};
constexpr float ThinSpotScale = 1.5f;
constexpr kvtmath::Vec3 LastTwo{1, 0.8f, 0.3f}; // their neighbours are what she sees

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
            Circles[i] = {{{Model(*this, L"S_Krug%d", i + 1)}, Mesh(*this, L"T_Krug%d", i + 1)}};
        }
    }
    for (int i = 0; i < std::ssize(Sticks); i++)
    {
        Sticks[i] = {{{Model(*this, L"S_Stick%d", i + 1)}}};
    }
    for (int i = 0; i < std::ssize(Knocks); i++)
    {
        Knocks[i] = {Model(*this, L"S_Knock%d", i + 1)};
    }
    Scuff = {{{Model(*this, L"S_Scuff")}}};
    Planks = Mesh(*this, L"T_Hull");
    Net = {};
    Circles[HullNet::FirstCircle].Seen = 1;
    Struck = {};
    Beckoning = 0;
    Hammer = Effect<CMaxAnim2>(*this, L"A_Molotok2");
    StopHammer();
}

// While the mallet strikes, she has only the chalk left to show. It also leaves the dots free that it has written.
void CLevel_15_MG::Step(float dt, const Pointer& pointer)
{
    const auto isShown = [this](int circle) { return Net.ShowsCircle(circle); };
    const int under = PickNearest(Circles, pointer, isShown);
    const bool strikes = Hammer && Hammer->IsPlaying(), isWritten = under != kvt::None && Net.HasHeard(under);
    const wchar_t* look = strikes || isWritten ? L"cur_chalk" : L"cur_mallet";
    const int tapped = PressLit(Circles, pointer, dt, Glow, look, isShown);
    if (tapped != kvt::None)
    {
        Strike(pointer.At);
        Tap(tapped);
    }
    else if (pointer.Over(Planks) && pointer.OfferPress(look))
    {
        Strike(pointer.At);
        KnockBeside();
    }
}

void CLevel_15_MG::Strike(const kvtmath::Vec3& place)
{
    Struck = place;
    if (Hammer)
    {
        Hammer->MergeAttachedObjects(CMaxAnim2::ModePlay, true, true);
    }
}

void CLevel_15_MG::Tap(int circle)
{
    const bool isNew = !Net.HasHeard(circle);
    Net.Tap(circle);
    if (circle == HullNet::ThinSpot)
    {
        PlaySound(L"B15MG_Stuk_5_tonkoe_mesto");
        Win();
    }
    else
    {
        PlaySound(kvt::Format(L"B15MG_Stuk_%d", HullNet::GetKnock(circle)).c_str());
        if (isNew && HullNet::IsOnlyDamp(circle))
        {
            Comment(*this, L"damp");
        }
    }
}

void CLevel_15_MG::KnockBeside()
{
    Scuff.SetPosition3D(Struck);
    Scuff.Seen = Beckoning = 1;
    PlaySound(L"B15MG_Beside");
    RunAction(L"a_beside_b15_mg");
}

// The hammer's keyframes strike the origin, and each of them puts the model back there.
void CLevel_15_MG::StepAlways(float dt)
{
    for (int i = 0; i < std::ssize(Circles); i++)
    {
        Circles[i].Fade(Net.ShowsCircle(i), dt);
    }
    for (int i = 0; i < std::ssize(Sticks); i++)
    {
        Sticks[i].Fade(Net.ShowsStick(i), dt);
    }
    Scuff.Fade(false, dt / 3);
    StepFlare(Beckoning, !Net.HasHeard(HullNet::FirstCircle), dt);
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
        DrawCircle(i);
        if (Net.HasHeard(i) && Circles[i].Seen > 0)
        {
            DrawKnock(i);
        }
    }
    for (const SChalk& stick : Sticks)
    {
        if (stick.Seen > 0)
        {
            stick.Render();
        }
    }
    if (Scuff.Seen > 0)
    {
        Scuff.Render();
    }
    RenderAll(Hammer);
}

void CLevel_15_MG::DrawCircle(int circle) const
{
    const SChalk& ring = Circles[circle];
    if (ring.Seen > 0)
    {
        const float swells = EaseCos(1 - std::abs(2 * Beckoning - 1)); // and shrinks again
        ScaleAll((circle == HullNet::ThinSpot ? ThinSpotScale : 1) + swells / 3, ring.Object);
        ring.Render();
        if (Net.IsSelected(circle))
        {
            ring.RenderTinted(LastTwo);
        }
    }
}

void CLevel_15_MG::DrawKnock(int circle) const
{
    const SChalk& ring = Circles[circle];
    kvtgame::CStaticObject3D* knock = Knocks[HullNet::GetKnock(circle) - 1].Object;
    if (ring.Object && knock)
    {
        knock->SetPosition3D(ring.Object->GetPosition3D());
        knock->SetAlpha(ring.Seen);
        DrawGlowing(knock, ring.OverlayAmount);
    }
}

void CLevel_15_MG::SChalk::Fade(bool isShown, float dt)
{
    constexpr float rate = 3; // a second
    Approach(Seen, isShown, rate * dt);
    SetAlpha(Seen);
}
