#include "Logic/BaseEpisod.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"

#include <algorithm>

// A game may be saved at any moment. What still waits then is kept with it, and happens when the game goes on.

bool CBaseEpisod::IsSettled() const
{
    const auto waits = [](const SDelayedAction& waiting) { return waiting.Action.DoNotStopHint == 0; };
    if (!PendingPieces.empty() || std::ranges::any_of(DelayedActions, waits))
    {
        return false;
    }
    const auto rests = [&](const CBaseRegion* region) { // the story is about to hear of one that closes
        return !region || !region->IsOpened() || (region->FlushDeferredActions() && !region->IsAboutToClose());
    };
    return !Level || (Level->FlushDeferredActions() && rests(Level->GetCurrentRegion()) && rests(GetGlobalRegion()));
}

bool CBaseEpisod::IsGiftComing() const
{
    const auto gives = [](const SDelayedAction& waiting) { return waiting.Action.Operation == Op::Add; };
    const auto brings = [&](const CBaseBack* view) { return std::ranges::any_of(view->DelayedActions, gives); };
    const CBaseRegion* closeUp = Level ? Level->GetCurrentRegion() : nullptr;
    return std::ranges::any_of(DelayedActions, gives) || std::ranges::any_of(GetViews(), brings) ||
           (closeUp && closeUp->IsOpened() && brings(closeUp));
}

void CBaseEpisod::SaveState()
{
    if (g_pGamePanel)
    {
        g_pGamePanel->ReturnCarriedItem();
    }
    constexpr int mostRounds = 10; // what ends in a scene may begin something here, and the other way round
    int rounds = 0;
    do
    {
        if (Level)
        {
            CloseGlobalRegionNow(); // first: what it gives goes to the level
            Level->CloseOverlays();
        }
        ProcessComplexPieces(RunType::Replay);
        FlushDelayedActions();
        rounds++;
    } while (rounds < mostRounds && (!IsSettled() || IsGiftComing()));
    TempPlayer.GetCurrentProgress().OpenEnds = {};
}

SOpenEnds CBaseEpisod::GetOpenEnds() const
{
    const auto describe = [](const CBaseBack* scene) {
        return scene && scene->IsOpened() ? SOpenEnds::SScene{scene->GetName(), scene->GetWaiting()}
                                          : SOpenEnds::SScene{};
    };
    const CBaseRegion* closeUp = Level ? Level->GetCurrentRegion() : nullptr;
    SOpenEnds ends{.Level = describe(Level),
                   .CloseUp = describe(closeUp),
                   .GlobalCloseUp = describe(GetGlobalRegion()),
                   .CloseUpZone = closeUp ? closeUp->GetZoneName() : L"",
                   .Waiting = DelayedActions};
    for (const SComplexPieceChange& piece : PendingPieces)
    {
        ends.Waiting.push_back({{.Operation = Op::Delete,
                                 .Type = ActionType::Sadanie_complex_kusok,
                                 .par1 = piece.Category,
                                 .par2 = piece.Name,
                                 .par_i1 = piece.Value}});
    }
    return ends;
}
