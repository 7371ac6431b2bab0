#include "Interface/Windows/GhostObjectMove.h"

#include "Interface/Menus/BeyondMenu.h"
#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"

using Collectibles::Fidgets;

CGhostObjectMove::CGhostObjectMove()
    : CSwirlNotice({.Side = -1,
                    .Line = L"GhostText",
                    .Count = L"GhostCount",
                    .Section = L"k_ghost_window",
                    .Pictures = {L"ICO_01", L"ICO_02"},
                    .SoundsIn = {L"I_MorfingMoveMenuPredmet", L"I_MorfingMoveMenu"},
                    .SoundOut = L"I_MorfingMoveMenu_close"},
                   EThing::AboveDust)
{}

void CGhostObjectMove::Show(CBaseEpisod* owner)
{
    Owner = owner;
    Count(Fidgets);
    const bool first = TempPlayer.GetCollectibleCount(Fidgets) == 1;
    const bool last = TempPlayer.GetCollectibleCount(Fidgets) == Collectibles::Totals[Fidgets];
    if (first)
    {
        RunAction(L"a_hide_HintMorph");
    }
    if (first || last)
    {
        Explain(g_pBeyondMenu, L"k_ghost_window", first ? L"t_titleFirst" : L"t_titleAll",
                first ? L"t_textFirst" : L"t_textAll");
    }
    Blink = {};
    UpdateIconBlink(0);
    ShowCount(Fidgets);
}

int CGhostObjectMove::Update(float dt, Cursor cursor)
{
    if (GetVisible() && !IsWaiting())
    {
        UpdateIconBlink(dt);
    }
    return CSwirlNotice::Update(dt, cursor);
}

void CGhostObjectMove::UpdateIconBlink(float dt)
{
    constexpr float rate = 1.5f; // changes a second
    Blink.Step(dt, rate);
    Blink.Apply(GetChild(L"ICO_01"), GetChild(L"ICO_02"));
}
