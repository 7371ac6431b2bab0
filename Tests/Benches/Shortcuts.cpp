#include "Benches/Shortcuts.h"

#include "Benches/Evenings.h"
#include "Benches/SceneInside.h"
#include "Benches/StoryPlayer.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"

#include <gtest/gtest.h>

namespace {

void ChangeZone(int operation, Str kind, Str name)
{
    g_pLogic->GetEpisod()->ExecuteAction(
        {.Operation = operation, .Type = ActionType::Sadanie_simple, .par1 = kind, .par2 = name}, RunType::Run, false);
}

// Empty: no scene of the episode has this close-up.
std::wstring FindOwner(const SLogicSave& episode, Str closeUp)
{
    const auto owner =
        std::ranges::find_if(episode.Backs, [&](const auto& back) { return back.second.Regions.contains(closeUp); });
    return owner == episode.Backs.end() ? L"" : owner->first;
}

// The record by which the scene opens it: that knows its zone and its frame.
SBackAction FindOpening(Str owner, Str closeUp)
{
    const auto opens = [&](const SBackAction& action) {
        return action.Operation == Op::Run && action.Type == ActionType::Region &&
               kvt::EqualNoCase(action.par1, closeUp);
    };
    if (!owner.empty())
    {
        for (const auto& [name, list] : CurrentLogic().Actions->Backs.at(owner).Lists)
        {
            if (const auto action = std::ranges::find_if(list.Actions, opens); action != list.Actions.end())
            {
                return *action;
            }
        }
    }
    return {.Operation = Op::Run, .Type = ActionType::Region, .par1 = closeUp, .par3 = owner.empty() ? L"global" : L""};
}

bool Resume(CGameBench& game)
{
    TempPlayer.GetCurrentProgress().PendingRolik.clear();
    const auto plays = [] {
        return g_pLogic->GetEpisod() && g_pLogic->GetEpisod()->GetState() == CBaseEpisod::Playing;
    };
    constexpr float longest = 120; // seconds: a first visit may begin with a film
    return g_pLogic->StartSteps() && game.WaitFor(plays, longest);
}

bool IsIn(Str scene)
{
    const CBaseLevel* level = g_pLogic->GetEpisod()->GetLevel();
    return level && kvt::EqualNoCase(level->GetName(), scene);
}

bool ResumeIn(CGameBench& game, Str scene)
{
    g_pLogic->SaveProgress();
    CurrentLogic().CurrentBack = scene;
    return Resume(game) && IsIn(scene);
}

// The walk after the end is never resumed: it would begin anew.
bool WalkTo(CGameBench& game, Str scene)
{
    CStoryPlayer(game, EPace::Hurried).WaitForHerTurn();
    g_pLogic->GetEpisod()->OpenLevel(scene);
    return game.WaitFor([&] { return IsIn(scene); }) && CStoryPlayer(game, EPace::Hurried).WaitForHerTurn();
}

}

bool BeginEpisode(CGameBench& game, Str episode, const SBeginning& how)
{
    const std::vector<SLogicStep>& steps = g_pLogic->GetSteps();
    const auto first = std::ranges::find_if(
        steps, [&](const SLogicStep& step) { return step.PreparesEpisod() && step.Value == episode; });
    // Once the story has ended, its own button begins it anew.
    const auto enter = [&game] { return TempPlayer.BonusChapterOpen ? GoToBonusChapter(game) : game.GoToGame(); };
    if (first == steps.end() || !enter())
    {
        return false;
    }
    constexpr int slotOfPart[] = {ProgressSlot::MainStory, ProgressSlot::BonusChapter, ProgressSlot::Extras};
    constexpr int slotOfWalk[] = {ProgressSlot::StoryReplay, ProgressSlot::BonusReplay, ProgressSlot::Extras};
    TempPlayer.ProgressIndex = (how.Walk ? slotOfWalk : slotOfPart)[first->GamePart];
    TempPlayer.ExtrasReplay = how.Replayed;
    TempPlayer.Tutorial = TempPlayer.TutorialFeatures = how.Tutorial;
    if (TempPlayer.IsExtras() || TempPlayer.GetCurrentProgress().EpisodName != episode)
    {
        TempPlayer.GetCurrentProgress().StepName = first->NameStep;
    }
    return Resume(game);
}

std::wstring GetReplayName(Str place)
{
    const std::wstring name = place.starts_with(L"Back_") ? place.substr(5, place.rfind(L'.') - 5) : L"";
    return name == L"Extras_MG" ? L"BMM_MG" : name == L"Extras_Puzzle" ? L"Jigsaw" : L"B" + name;
}

std::wstring FindEpisodeOf(Str place)
{
    for (const SLogicStep& step : g_pLogic->GetSteps())
    {
        const SLogicSave* episode = step.PlaysEpisod() ? g_pLogic->GetEpisodStart(step.Value) : nullptr;
        if (episode &&
            (episode->Backs.contains(place) || episode->Regions.contains(place) || !FindOwner(*episode, place).empty()))
        {
            return step.Value;
        }
    }
    return {};
}

bool JumpTo(CGameBench& game, Str place, bool anew)
{
    const CBaseRegion* closeUp = CBaseEpisod::FindRegion(place);
    const std::wstring scene = closeUp ? FindOwner(CurrentLogic(), place) : place;
    if (!scene.empty() && (anew || !IsIn(scene)))
    {
        if (!(TempPlayer.IsPartReplay() ? WalkTo(game, scene) : ResumeIn(game, scene)))
        {
            return false;
        }
    }
    if (!closeUp)
    {
        return true;
    }
    CBaseLevel* level = g_pLogic->GetEpisod()->GetLevel();
    game.Run(2); // its first words would cover the close-up
    CStoryPlayer(game, EPace::Hurried).WaitForHerTurn();
    level->ClearTips(true);
    Inside(*level).ExecuteAction(FindOpening(scene, closeUp->GetName()), RunType::Run, false);
    return game.WaitFor([closeUp] { return closeUp->IsOpened() && closeUp->GetOpenState() == CBaseRegion::Open; }, 5);
}

void OpenZone(Str kind, Str name)
{
    ChangeZone(Op::Open, kind, name);
}

void EndZone(Str kind, Str name)
{
    ChangeZone(Op::Delete, kind, name);
}

void GiveItem(Str item)
{
    Inside(*GetView())
        .ExecuteAction({.Operation = Op::Add, .Type = ActionType::Predmet, .par1 = item, .par_i1 = 1}, RunType::Run,
                       false);
}
