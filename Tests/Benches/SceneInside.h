#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/EntryFades.h"
#include "Levels/Parts/LevelHints.h"
#include "Levels/Parts/ZoneHighlights.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Regions/BaseRegion.h"

#include <utility>

// Lets a test stand in for the episode, or look at what a scene keeps to itself: Inside(scene).StartBack(flags). The
// test of a scene's own class should not need it.
template <class Scene> class SceneInside
{
public:
    explicit SceneInside(Scene& scene) : Own(scene) {}

#define OPEN_CALL(Name)                                                                                                \
    template <class... A> decltype(auto) Name(A&&... arguments) const                                                  \
    {                                                                                                                  \
        return Own.Name(std::forward<A>(arguments)...);                                                                \
    }
#define OPEN_FIELD(Name)                                                                                               \
    auto& Name() const                                                                                                 \
    {                                                                                                                  \
        return Own.Name;                                                                                               \
    }

    // clang-format off
    OPEN_CALL(AddPredmet)
    OPEN_CALL(CancelDelayedActions)
    OPEN_CALL(ClearBackSave)
    OPEN_CALL(CloseOverlays)
    OPEN_CALL(DecRestCount)
    OPEN_CALL(FindAction)
    OPEN_CALL(FlushDeferredActions)
    OPEN_CALL(GetClosePoint)
    OPEN_CALL(GetNamedValue)
    OPEN_CALL(GetPlotTime)
    OPEN_CALL(GetRegions)
    OPEN_CALL(GetRenderOwner)
    OPEN_CALL(GetShowFrame)
    OPEN_CALL(GetZoneName)
    OPEN_CALL(HasPendingRunAction)
    OPEN_CALL(IsInputToRegion)
    OPEN_CALL(LoadBackObjects)
    OPEN_CALL(OnPause)
    OPEN_CALL(OnUnPause)
    OPEN_CALL(OpenRegion)
    OPEN_CALL(PauseObjects)
    OPEN_CALL(RegionZoneHasTargets)
    OPEN_CALL(RenderEntries)
    OPEN_CALL(ResetBack)
    OPEN_CALL(RestoreBack)
    OPEN_CALL(SetLevelFlag)
    OPEN_CALL(SetObjectLayer)
    OPEN_CALL(SetObjectRender2D)
    OPEN_CALL(SetObjectUpdateEverywhere)
    OPEN_CALL(SetObjectsVisibleByPattern)
    OPEN_CALL(ShowHint)
    OPEN_CALL(StartBack)
    OPEN_CALL(TakeUp)
    OPEN_CALL(UnPauseObjects)

    OPEN_FIELD(Dimmer)
    OPEN_FIELD(CloseResult)
    OPEN_FIELD(Fades)
    OPEN_FIELD(Highlights)
    OPEN_FIELD(OwnerScene)
    OPEN_FIELD(ResolvedRegionName)
    OPEN_FIELD(Sparkles)
    OPEN_FIELD(Tips)
    // clang-format on

#undef OPEN_CALL
#undef OPEN_FIELD

    // Written out, so that their arguments may stand in braces.
    int ExecuteAction(const SBackAction& action, int type, bool mayWait) const
    {
        return Own.ExecuteAction(action, type, mayWait);
    }
    bool ExecuteCommand(const std::vector<std::wstring>& words) const
    {
        return Own.ExecuteCommand(words);
    }

    void AddRegion(CBaseRegion& region) const // to a level
    {
        Own.Regions[region.GetName()] = &region;
        region.InitBack(Own.GetEpisod(), &Own);
    }

    // For a level that overrides it.
    template <class... A> void ShowHintAsLevel(A... arguments) const
    {
        Own.CBaseLevel::ShowHint(arguments...);
    }

private:
    Scene& Own;
};

template <class Scene> SceneInside<Scene> Inside(Scene& scene)
{
    return SceneInside<Scene>(scene);
}
