#include "Levels/3-HideAndSeek/Level_15_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/MaxAnim2.h"

namespace {

const SceneClass<CLevel_15_MG> Joins{L"Back_15_MG.xml"};

constexpr auto Id = L"B15_MG";
constexpr auto Active = L"active_minigame_b15_mg";
constexpr auto Anchor = L"Back_1";

constexpr float ThinSpotScale = 1.5f;
constexpr GlowRule Glow{4, 4, 0.5f};

}

int CLevel_15_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetGraph(); }}});
}

void CLevel_15_MG::Start()
{
    TapCamera(*this);
    BuildGraph();
    SetCustomRender(Anchor, 1);
}

void CLevel_15_MG::Skip()
{
    if (!Over)
    {
        StopHammer();
        Win();
    }
}

void CLevel_15_MG::ResetGraph()
{
    if (!Over)
    {
        Play(L"B4MG_Reset");
        StopHammer();
        BuildGraph();
    }
}

// Sets every field: the same object serves all visits, all players and the replay.
void CLevel_15_MG::BuildGraph()
{
    Net = {};
    Struck = {};
    Over = false;
    Hammer = Effect<CMaxAnim2>(*this, L"A_Molotok2");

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
    for (int i = 0; i < std::ssize(Signs); i++)
    {
        Signs[i] = {Model(*this, L"S_Knock%d", i + 1)};
    }
    if (kvtgame::CStaticObject3D* thinSpot = Circles[HullNet::ThinSpot].Object)
    {
        thinSpot->SetScaleX(ThinSpotScale);
        thinSpot->SetScaleZ(ThinSpotScale);
    }
}

// A strike goes on without a pointer: that is gone whenever the mouse is over the panel.
void CLevel_15_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (FindValue(Active) == ZoneActive)
    {
        if (Hammer)
        {
            Hammer->Update(dt, cursor);
        }
        UpdateTaps(Pointer(*this, Over ? nullptr : cursor), dt);
        MoveHammer();
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_15_MG::UpdateTaps(const Pointer& pointer, float dt)
{
    for (int i = 0; i < std::ssize(Circles); i++)
    {
        const bool hovered = pointer.Over(Circles[i].HitMesh) && Net.ShowsCircle(i);
        StepGlow(Circles[i].OverlayAmount, hovered, dt, Glow, pointer.Finger);
        if (hovered && pointer.OfferPress(L"cur_click"))
        {
            Tap(i, pointer.At);
        }
    }
}

void CLevel_15_MG::Tap(int circle, const kvtmath::Vec3& place)
{
    if (circle != HullNet::ThinSpot)
    {
        Play(kvt::Format(L"B15MG_Stuk_%d", HullNet::GetKnock(circle)).c_str());
    }
    Net.Tap(circle);
    Struck = place;
    if (Hammer)
    {
        Hammer->MergeAttachedObjects(CMaxAnim2::ModePlay, true, true);
    }
    CheckThinSpot(circle);
}

void CLevel_15_MG::CheckThinSpot(int circle)
{
    if (circle == HullNet::ThinSpot)
    {
        Play(L"B15MG_Stuk_5_tonkoe_mesto");
        Win();
    }
}

void CLevel_15_MG::Win()
{
    Over = true;
    Complete(Id);
    RunAction(L"a_complite_minigame_b15_mg");
    RunAction(L"a_final_minigame_b15_mg");
}

// Its keyframes strike the origin, and each of them puts the model back there.
void CLevel_15_MG::MoveHammer()
{
    if (Hammer)
    {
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

void CLevel_15_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor) && FindValue(Active) == ZoneActive)
    {
        RenderPieces();
    }
}

void CLevel_15_MG::RenderPieces() const
{
    for (int i = 0; i < std::ssize(Circles); i++)
    {
        if (Net.ShowsCircle(i))
        {
            RenderCircle(i);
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

void CLevel_15_MG::RenderCircle(int circle) const
{
    const SCircle& ring = Circles[circle];
    ring.Render();
    kvtgame::CStaticObject3D* sign = Signs[HullNet::GetKnock(circle) - 1].Object;
    if (ring.Object && sign)
    {
        sign->SetPosition3D(ring.Object->GetPosition3D());
        sign->SetScale(ring.Object->GetScale());
        DrawGlowing(sign, ring.OverlayAmount);
    }
}
