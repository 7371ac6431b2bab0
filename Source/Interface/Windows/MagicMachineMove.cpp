/*
 * Sets up a CCountingNotice with its own texts, picture and sounds, and has it count EngineParts.
 */
#include "Interface/Windows/MagicMachineMove.h"

#include "Interface/Menus/CongratulationsMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Players/Collectibles.h"

using Collectibles::EngineParts;

CMagicMachineMove::CMagicMachineMove()
    : CCountingNotice({.Side = 1,
                       .Line = L"MagicMachineText",
                       .Count = L"MagicMachineCount",
                       .Section = L"k_mm_bonus",
                       .Pictures = {L"ICO"},
                       .SoundsIn = {L"I_MagicMashineMoveMenuPredmet", L"I_MagicMashineMoveMenu"},
                       .SoundOut = L"I_MagicMashineMoveMenu_close"})
{}

void CMagicMachineMove::Show(CBaseEpisod* owner)
{
    // Set before the count starts, so that whatever CountForEngine does can already rely on it.
    Owner = owner;
    CountForEngine(EngineParts);
}

bool CMagicMachineMove::IsWaiting() const
{
    // True for as long as the congratulations menu is on show.
    return IsShown(g_pCongratulationsMenu);
}
