/*
 * Counts one found thing of a kind and slides in a slip with that kind's picture and count. Show
 * counts first, so that the sums over all kinds include the new thing, and it may then open an
 * explaining window before the slip starts. CollectionKind is kept for IsDrawn, which picks the
 * picture.
 */
#include "Interface/Windows/CollectionMove.h"

#include "Interface/Menus/BeyondMenu.h"
#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"

using Collectibles::FirstKind;
using Collectibles::LastKind;

namespace {

constexpr const wchar_t* Section = L"k_collection";

}

CCollectionMove::CCollectionMove()
    : CSwirlNotice(
          {.Side = -1,
           .Line = L"CollectionText",
           .Count = L"CollectionCount",
           .Section = Section,
           .Pictures = {L"ICO_01", L"ICO_02", L"ICO_03", L"ICO_04", L"ICO_05", L"ICO_06", L"ICO_07", L"ICO_08"},
           .SoundsIn = {L"I_CollectionMoveMenuPredmet", L"I_CollectionMoveMenu"},
           .SoundOut = L"I_CollectionMoveMenu_close"},
          EThing::BelowDust)
{}

void CCollectionMove::Show(CBaseEpisod* owner, int kind)
{
    Owner = owner;
    if (kind < FirstKind || kind > LastKind)
    {
        return;
    }
    CollectionKind = kind;
    LineKey = kvt::Format(L"t_text_%d", kind);
    Count(kind);

    int found = 0;
    bool all = true;
    for (int counter = FirstKind; counter <= LastKind; ++counter)
    {
        found += TempPlayer.GetCollectibleCount(counter);
        all = all && TempPlayer.GetCollectibleCount(counter) == Collectibles::Totals[size_t(counter)];
    }
    // The sum runs over all kinds, so 1 means the very first thing, not the first of its kind.
    if (found == 1 || all)
    {
        Explain(g_pBeyondMenu, Section, all ? L"t_title_collection_all" : L"t_title_collection",
                all ? L"t_text_collection_all" : L"t_text_collection");
    }
    ShowCount(kind);
}

bool CCollectionMove::IsDrawn(const SMoveMenuElement& element) const
{
    // Pictures are numbered from 1 in the order of the constructor's list, so kind 3 draws ICO_03.
    return element.Id == 0 || element.Id == CollectionKind;
}
