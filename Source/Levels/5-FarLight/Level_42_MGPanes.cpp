/*
 * Sorts eight panes round a disc by swapping two at a time. Choose gives both their new slots at
 * once, and SSector::Update turns them there frame by frame; when all are at home, Part1::Update
 * returns true, once. A pane knows the slot it heads for, and Slots knows the pane for each slot,
 * so Choose and SendToStart change both together. Build must run first.
 */
#include "Levels/5-FarLight/Level_42_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::FullTurn;

namespace {

constexpr int StartSlots[] = {2, 5, 7, 4, 1, 6, 0, 3}; // of each pane: one cycle, so it takes seven swaps

constexpr float TurnRate = FullTurn, GlowRate = 5; // in a second
constexpr float LockedGlow = 0.5f;

// The panes are told apart by their colours, and these are multiplied into them: a full green or yellow would leave
// none.
constexpr kvtmath::Vec3 HomeTint{0.82f, 1, 0.76f}, ChosenTint{1, 0.98f, 0.7f};

}

// ---- A pane

float CLevel_42_MG::SSector::GetTargetAngle() const
{
    // Angle 0 is the pane's own slot. SectorCount is added lest the difference be negative: pane 6
    // sent to slot 0 gives (0 - 6 + 8) % 8 = 2, a quarter turn.
    return float((TargetSlot - OwnSlot + SectorCount) % SectorCount) * FullTurn / SectorCount;
}

void CLevel_42_MG::SSector::MoveTo(int slot)
{
    // A pane still turning first jumps to the end of its old turn, so SettledSlot names a slot it
    // stands in. TargetSlot must not change before this.
    Angle = GetTargetAngle();
    SetAngleAxisY(Angle);
    SettledSlot = std::exchange(TargetSlot, slot);
}

void CLevel_42_MG::SSector::Turn(float dt)
{
    const float left = std::remainder(GetTargetAngle() - Angle, FullTurn); // the shorter way
    if (std::abs(left) <= TurnRate * dt)
    {
        Angle = GetTargetAngle();
        SettledSlot = TargetSlot;
    }
    else
    {
        Angle += std::copysign(TurnRate * dt, left);
    }
    SetAngleAxisY(Angle);
}

void CLevel_42_MG::SSector::Update(float dt)
{
    const float step = GlowRate * dt;
    if (Fading)
    {
        Glow = std::max(Glow - step, 0.f);
    }
    else if (Locked)
    {
        Glow = std::min(Glow + step, LockedGlow);
    }
    else
    {
        Turn(dt);
        Glow = std::clamp(Glow + (Selected ? step : -step), 0.f, 1.f);
        // The lock waits until the chosen glow is out, so Render changes tints at zero, without a
        // jump. Home here is still that of the last frame.
        Locked = Home && !Selected && Glow == 0;
        Home = IsSettled() && SettledSlot == OwnSlot;
    }
}

void CLevel_42_MG::SSector::Select()
{
    Selected = true;
    Play(L"B42MG_Vydelyaem_sektor");
}

void CLevel_42_MG::SSector::Deselect()
{
    Selected = false;
    Play(L"B42MG_Snimaem_vyderenie");
}

void CLevel_42_MG::SSector::Render() const
{
    SPiece::Render();
    if (Glow > 0)
    {
        RenderTinted(Locked ? HomeTint : ChosenTint, Glow);
    }
}

// ---- The disc

void CLevel_42_MG::Part1::Build(const CBaseBack& scene)
{
    Clear();
    for (int i = 0; i < SectorCount; i++)
    {
        Sectors[i] = {{Model(scene, L"S_B42MGSector%02i", i + 1)}, i, i, i};
        Slots[i] = &Sectors[i];
        SlotMeshes[i] = Mesh(scene, L"TM_B42MGSector%02i", i + 1);
    }
}

void CLevel_42_MG::Part1::SendToStart()
{
    for (SSector& sector : Sectors)
    {
        // Update does not turn a locked pane, so the lock has to go before the pane can leave
        // home.
        sector.Locked = sector.Home = false;
        sector.MoveTo(StartSlots[sector.OwnSlot]);
        Slots[sector.TargetSlot] = &sector;
    }
}

void CLevel_42_MG::Part1::Scramble()
{
    Active = true;
    SendToStart();
    for (SSector& sector : Sectors)
    {
        sector.Turn(1); // all the way
    }
}

void CLevel_42_MG::Part1::DeselectAll()
{
    std::ranges::for_each(Sectors, &SSector::Deselect);
    First = Second = nullptr;
}

void CLevel_42_MG::Part1::Reset()
{
    Blocked = false;
    DeselectAll();
    SendToStart();
}

void CLevel_42_MG::Part1::Skip()
{
    // This shuts off the input but leaves Active alone, so Update still sees the panes come home
    // and reports the win.
    Blocked = true;
    DeselectAll();
    for (SSector& sector : Sectors)
    {
        sector.MoveTo(sector.OwnSlot);
    }
}

bool CLevel_42_MG::Part1::Update(float dt, const Pointer& pointer)
{
    if (Second && pointer.Pressed) // who clicks on need not wait for the swap
    {
        // A pane has at most half a turn left and a second covers a whole one, so both arrive now.
        // EndSwap then frees the pair, and the same press can choose the next pane.
        First->Turn(1);
        Second->Turn(1);
    }
    for (SSector& sector : Sectors)
    {
        sector.Update(dt);
    }
    const bool solved = Active && std::ranges::all_of(Sectors, &SSector::Home);
    if (solved)
    {
        Active = false;
        std::ranges::for_each(Sectors, [](SSector& sector) { sector.Fading = true; });
    }
    if (Second)
    {
        EndSwap();
    }
    if (!Second && Active && !Blocked)
    {
        HandleInput(pointer);
    }
    return solved;
}

void CLevel_42_MG::Part1::EndSwap()
{
    if (First->IsSettled() && Second->IsSettled())
    {
        std::exchange(First, nullptr)->Deselect();
        std::exchange(Second, nullptr)->Deselect();
    }
}

void CLevel_42_MG::Part1::HandleInput(const Pointer& pointer)
{
    const auto mesh = std::ranges::find_if(SlotMeshes, [&](const auto* slot) { return pointer.Over(slot); });
    SSector* sector = mesh == SlotMeshes.end() ? nullptr : Slots[mesh - SlotMeshes.begin()];
    if (sector && !sector->Home && pointer.OfferPress(L"cur_click"))
    {
        Choose(*sector);
    }
}

void CLevel_42_MG::Part1::Choose(SSector& sector)
{
    if (First == &sector)
    {
        std::exchange(First, nullptr)->Deselect();
        return;
    }
    sector.Select();
    (First ? Second : First) = &sector;
    if (Second)
    {
        // From the start order, pane 0 in slot 2 and pane 2 in slot 7 change places, which brings
        // pane 2 home.
        const int firstSlot = First->TargetSlot, secondSlot = Second->TargetSlot; // a reset may still be turning them
        First->MoveTo(secondSlot);
        Second->MoveTo(firstSlot);
        std::swap(Slots[firstSlot], Slots[secondSlot]);
        Play(L"B42MG_Menyaem_mestami");
    }
}

void CLevel_42_MG::Part1::Render() const
{
    const auto render = [](const SSector* sector) { sector ? sector->Render() : void(); };
    // The chosen two are drawn a second time, over their neighbours, with the first on top.
    std::ranges::for_each(Slots, render);
    render(Second);
    render(First);
}
