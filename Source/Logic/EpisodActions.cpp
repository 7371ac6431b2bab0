/*
 * Runs the named action lists of the episode and carries out their records. A request goes to the
 * episode's lists, or by scene and region name to the list of one scene. ExecuteAction takes one
 * record at a time: it puts the record off, starts another list, changes an object of a scene, or
 * looks up operation and type in a table whose row does the work. The run type travels along with
 * the request, so that a mere question changes nothing in FinishAction and only a real run starts
 * sounds. Conditions, counters and nested lists share FindScene for turning names into scenes.
 */
#include "Logic/BaseEpisod.h"

#include "GameState.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Logic/ActionSounds.h"
#include "Logic/Merits.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

#include <algorithm>

// What the lists of the episode do, and whom they concern. Windows, panel and story ask the episode for a list by its
// name; all scenes hear it.

// ---- Running a list

int CBaseEpisod::RunAction(Str name, int type, const SActionQuery* query)
{
    return RunList(name, type, query);
}

// Before anything runs, the list is asked with RunType::Ask and no query; an answer of 0 ends it
// there. A caller that only asks goes straight to the second call, so its query is used and the
// list is asked once.
int CBaseEpisod::RunOwnAction(Str name, int type, const SActionQuery* query)
{
    const bool refused = type != RunType::Ask && !RunList(name, RunType::Ask, nullptr, false);
    return refused ? 0 : RunList(name, type, query, false);
}

int CBaseEpisod::RunActionIn(Str scene, Str region, Str name, int type, const SActionQuery* query)
{
    // An empty scene name means the episode itself, and the region name is then ignored. To reach
    // a region of the episode, the scene has to be called "global".
    if (scene.empty())
    {
        return RunAction(name, type, query);
    }
    CBaseBack* back = FindScene(scene, region);
    // A scene that is not found answers 0, which callers cannot tell from a refusal.
    return back ? back->RunAction(name, type, query) : 0;
}

// Routes by name as RunActionIn does, but ends in RunOwnAction or the scene's RunBackAction.
int CBaseEpisod::RunBackActionIn(Str scene, Str region, Str name, int type, const SActionQuery* query)
{
    if (scene.empty())
    {
        return RunOwnAction(name, type, query);
    }
    CBaseBack* back = FindScene(scene, region);
    return back ? back->RunBackAction(name, type, query) : 0;
}

int CBaseEpisod::RunLevelAction(Str name, int type, const SActionQuery* query)
{
    // The answer shrinks to 0 or 1: a list that returns 5 gives 1. Without a level nobody can
    // refuse, so that gives 1 too.
    return !Level || Level->RunAction(name, type, query);
}

int CBaseEpisod::RunActionInViews(Str name)
{
    // The order counts: level, global region, then the episode's own list. A 0 from one keeps the
    // later ones from hearing the name, but what an earlier list has done by then stays done.
    const bool allowed = RunLevelAction(name) && (!HasGlobalRegion() || GetGlobalRegion()->RunAction(name));
    return allowed ? RunOwnAction(name) : 0;
}

bool CBaseEpisod::HasAction(Str name) const
{
    const auto has = [&](const CBaseBack* scene) { return scene->HasAction(name); };
    return FindAction(name) || std::ranges::any_of(Levels, has) || std::ranges::any_of(Regions, has);
}

const SBackActionList* CBaseEpisod::FindAction(Str name) const
{
    const SLogicActions* actions = CurrentLogic().Actions.get();
    return actions ? actions->FindActionList(name) : nullptr;
}

// Goes through the scenes until one decides. In a search the first answer other than 0 decides and
// the result is 1; otherwise the first 0 decides and the result is 0. With scenes answering 1, 0,
// 1 a search stops at the first with 1, while a run stops at the second with 0 and the third never
// hears it. If nobody decides, the result is Undecided, which leaves the matter to the caller.
int CBaseEpisod::OfferAction(Str name, int type, const SActionQuery* query)
{
    const bool search = type == RunType::Ask && query && query->Match; // 0 only means: not here
    const auto decides = [&](CBaseBack* scene) { return (scene->RunAction(name, type, query) != 0) == search; };
    const bool decided = std::ranges::any_of(Levels, decides) || std::ranges::any_of(Regions, decides);
    return decided ? search : Undecided;
}

const wchar_t* CBaseEpisod::GetRecursionMessage() const
{
    return L"Recursive action. EpisodName = %s ActionName = %s";
}

// ---- Names that code knows

int CBaseEpisod::FinishAction(Str name, int type)
{
    // A question must leave no trace, so it returns before the marks below are set. Each other run
    // type sets them, also when the scene is being left.
    if (type == RunType::Ask)
    {
        return 1;
    }
    if (name == L"a_OpenMap")
    {
        TempPlayer.GetCurrentProgress().MapOpened = 1;
    }
    else if (name == L"a_OpenDnevnik")
    {
        TempPlayer.GetCurrentProgress().DiaryOpened = 1;
    }
    else if (name == L"a_MagicMashine")
    {
        // Kept with the player and not with the current progress, unlike the two marks above.
        TempPlayer.MagicMachineOpened = 1;
    }
    else if (name == L"a_LastPuzzleInGame")
    {
        Merits::EndChanceOfHelp(Merits::NoPuzzleSkipped);
    }
    else if (name == L"a_LastHogInGame")
    {
        Merits::EndChanceOfHelp(Merits::NoHogHint);
    }
    return 1;
}

// ---- Conditions

bool CBaseEpisod::CheckCondition(const SBackCondition& condition, const SBackActionList& list) const
{
    // par2 names the scene and par3 the region. A scene that is not found goes on as null to
    // CheckObjectCondition.
    return CBaseBack::IsObjectCondition(condition)
               ? CBaseBack::CheckObjectCondition(FindScene(condition.par2, condition.par3), condition)
               : CheckStoryCondition(condition, list);
}

// ---- What a record does

struct CBaseEpisod::SActionRow
{
    // A row serves a record only when both numbers match.
    int Operation, Type;
    // A plain function pointer: the lambdas in the table cannot capture anything and get all they
    // need from the two parameters.
    void (*Do)(CBaseEpisod& episode, const SBackAction& action);
    // Rows with this mark are passed over when the run type is not Run.
    bool StartsSound = false;

    static const SActionRow* Find(const SBackAction& action);

    // Members of a nested struct, so they may use private parts of the episode, which the free
    // functions below cannot.
    static void GiveItem(CBaseEpisod& episode, const SBackAction& action);
    static void EndFirstVisit(CBaseEpisod& episode, const SBackAction& action);
    static void CountDone(CBaseEpisod& episode, const SBackAction& action);
};

namespace {

// ---- The item in the player's hand

void PutDownItem(EPutBack how)
{
    if (g_pGamePanel)
    {
        g_pGamePanel->ReturnCarriedItem(how);
    }
}

void TakeItem(Str name)
{
    // An empty name stands for an empty hand: what is carried goes back at once.
    if (name.empty())
    {
        PutDownItem(EPutBack::AtOnce);
    }
    else if (g_pGamePanel)
    {
        g_pGamePanel->TakeItemOnCursor(name);
    }
}

void ClearHand(CBaseEpisod&, const SBackAction& action)
{
    // Only the word "Clear", in upper or lower case, has an effect. par_i1 is then the number of
    // an EPutBack value.
    if (kvt::EqualNoCase(action.par1, L"Clear"))
    {
        PutDownItem(EPutBack(action.par_i1));
    }
}

void UseItem(CBaseEpisod&, const SBackAction& action)
{
    if (g_pGamePanel)
    {
        g_pGamePanel->UseItem(action.par1, action.par_i1);
    }
}

void SetCursor(CBaseEpisod&, const SBackAction& action)
{
    if (g_pGamePanel)
    {
        g_pGamePanel->SetCursorByName(action.par1);
    }
}

}

void CBaseEpisod::SActionRow::GiveItem(CBaseEpisod& episode, const SBackAction& action)
{
    // The player's record comes first. When it answers 0, as for an item that no table knows,
    // nothing is shown either.
    if (episode.AddPredmet(action.par1, action.par_i1, action.par_i2))
    {
        episode.PlacePredmet(action.par1, action.par_i1, action.par_i2, action.par2);
    }
}

// ---- Counters of things left to do

void CBaseEpisod::SActionRow::EndFirstVisit(CBaseEpisod&, const SBackAction& action)
{
    // The empty name is caught here because FindScene would take it for a region of the episode.
    if (CBaseBack* scene = action.par1.empty() ? nullptr : FindScene(action.par1, action.par2))
    {
        scene->DecBegCount();
    }
}

void CBaseEpisod::SActionRow::CountDone(CBaseEpisod&, const SBackAction& action)
{
    // Here an empty name does count: it means the episode, just as "Episode" does. Any other name
    // lowers the counter of that scene, and an unknown one lowers nothing.
    if (action.par1.empty() || kvt::EqualNoCase(action.par1, L"Episode"))
    {
        CurrentLogic().EndCount--;
    }
    else if (CBaseBack* scene = FindScene(action.par1, action.par2))
    {
        scene->DecRestCount();
    }
}

const CBaseEpisod::SActionRow* CBaseEpisod::SActionRow::Find(const SBackAction& action)
{
    using E = CBaseEpisod;
    using A = const SBackAction;
    constexpr bool isSound = true;
    // Static, because Find returns a pointer into this table that has to outlive the call.
    static constexpr SActionRow rows[] = {
        // Objects of the story
        {Op::Visible, ActionType::Sadanie_simple,
         [](E& e, A& a) { e.ShowSimpleZone(a.par1, a.par2, a.par_i1, a.par3); }},
        {Op::Visible, ActionType::Sadanie_complex,
         [](E& e, A& a) { e.ShowComplexZone(a.par1, a.par2, a.par_i1, a.par3); }},
        {Op::Open, ActionType::Sadanie_simple,
         [](E& e, A& a) { e.OpenSimpleObject(a.par1, a.par2, a.KeyTips, a.par3, false, a.par_i1); }},
        {Op::Open, ActionType::Sadanie_complex,
         [](E& e, A& a) { e.OpenComplexObject(a.par1, a.par2, a.KeyTips, a.par3, false); }},
        {Op::OpenAlwaysPick, ActionType::Sadanie_simple,
         [](E& e, A& a) { e.OpenSimpleObject(a.par1, a.par2, a.KeyTips, a.par3, true, 0); }},
        {Op::OpenAlwaysPick, ActionType::Sadanie_complex,
         [](E& e, A& a) { e.OpenComplexObject(a.par1, a.par2, a.KeyTips, a.par3, true); }},
        {Op::Delete, ActionType::Sadanie_simple, [](E& e, A& a) { e.SetLogicComplete(a.par1, a.par2); }},
        {Op::Delete, ActionType::Sadanie_complex, [](E& e, A& a) { e.CompleteComplexObject(a.par1, a.par2); }},
        {Op::Delete, ActionType::Sadanie_complex_kusok,
         [](E& e, A& a) { e.QueueComplexPiece(a.par1, a.par2, a.par_i1); }},
        {Op::SetTextTips, ActionType::Sadanie_simple,
         [](E&, A& a) { CurrentLogic().SetSimpleObjectTips(a.par1, a.par2, a.KeyTips); }},
        {Op::SetTextTips, ActionType::Sadanie_complex,
         [](E&, A& a) { CurrentLogic().SetComplexObjectTips(a.par1, a.par2, a.KeyTips); }},
        {Op::SetTextTips, ActionType::Sadanie_complex_kusok,
         [](E&, A& a) { CurrentLogic().SetKusokTips(a.par1, a.par2, a.par_i1, a.KeyTips); }},

        // Items
        {Op::Add, ActionType::Predmet, GiveItem},
        {Op::Delete, ActionType::Predmet, UseItem},
        {Op::Add, ActionType::InteractivePredmet,
         [](E& e, A& a) { e.SetInteractivePredmet(a.par1, a.par4, a.par2, a.par3, true); }},
        {Op::Delete, ActionType::InteractivePredmet,
         [](E& e, A& a) { e.SetInteractivePredmet(a.par1, a.par4, a.par2, a.par3, false); }},
        {Op::Cursor, ActionType::Predmet, ClearHand},
        {Op::Cursor, ActionType::SetPredmet, [](E&, A& a) { TakeItem(a.par1); }},
        {Op::Cursor, ActionType::SetType, SetCursor},

        // Where the story goes
        {Op::Open, ActionType::Level, [](E& e, A& a) { e.OpenLevel(a.par1, a.par2); }},
        {Op::Run, ActionType::Region,
         [](E& e, A& a) {
             // With par_i1 and par_i2 both 0 the two switches are on. The first goes off at any
             // other number, the second only at 1, so a par_i2 of 2 leaves it on.
             e.OpenGlobalRegion(a.par1, {a.par_f1, a.par_f2, a.par_f3}, a.par_i1 == 0, a.par_i2 != 1);
         }},
        {Op::Run, ActionType::Rolik, [](E& e, A& a) { e.SetRolik(a.par1, 0); }},
        {Op::Run, ActionType::BackMainMenu, [](E&, A&) { g_NextGameState = GameState::LeaveGame; }},
        {Op::Run, ActionType::Beg, EndFirstVisit},
        {Op::Run, ActionType::End, CountDone},

        // Sounds
        {Op::Run, ActionType::Sound, [](E& e, A& a) { AddSoundOf(a, *e.Sounds); }, isSound},
        {Op::Run, ActionType::AmbientSound, [](E& e, A& a) { AddAmbientOf(a, *e.Ambience); }, isSound},
        {Op::Run, ActionType::Musik, [](E& e, A& a) { AddAmbientOf(a, *e.Music); }, isSound},
        {Op::Run, ActionType::Music, [](E& e, A& a) { e.PlayMusic(a.par1); }, isSound},
        {Op::Stop, ActionType::AmbientSound, [](E& e, A& a) { e.Ambience->DelSound(a.par1, a.par_f1); }},
        {Op::Stop, ActionType::Musik, [](E& e, A& a) { e.Music->DelSound(a.par1, a.par_f1); }},
        {Op::Stop, ActionType::Music, [](E& e, A& a) { e.StopMusic(a.par_f1, true); }},
        {Op::Update, ActionType::Music, [](E& e, A& a) { e.FadeMusic(a.par_f1, a.par_f2); }},
        {Op::Add, ActionType::Music, [](E& e, A& a) { e.AddMusic(a.par1); }},
        {Op::Add, ActionType::GlobalAmbientSound, [](E& e, A& a) { e.AddGlobalAmbientSound(a.par1); }},
    };
    return kvt::FindIf(
        rows, [&](const SActionRow& row) { return row.Operation == action.Operation && row.Type == action.Type; });
}

int CBaseEpisod::ExecuteAction(const SBackAction& action, int type, bool mayWait)
{
    // A record that is put off answers 1, the same as one that has been done.
    if (IsForLater(action, type, mayWait))
    {
        return 1;
    }
    if (RunsList(action))
    {
        // The only place where the answer can be 0: a nested list passes on its own. The nested
        // list gets the run type but no query.
        return action.Type == ActionType::Action ? RunActionIn(action.par2, action.par3, action.par1, type)
                                                 : RunBackActionIn(action.par2, action.par3, action.par1, type);
    }
    // When this returns true the record has been dealt with and the table is not searched.
    if (CBaseBack::ChangeObject(action, FindScene))
    {
        return 1;
    }
    const SActionRow* row = SActionRow::Find(action);
    const bool silent = type != RunType::Run; // nobody would hear it: the scene is being left
    // Records without a row do nothing and still answer 1. In a silent run a sound is not started,
    // but rows that stop or fade one have no mark and still work.
    if (row && !(silent && row->StartsSound))
    {
        row->Do(*this, action);
    }
    return 1;
}

// ---- Objects and zones of scenes by name

CBaseBack* CBaseEpisod::FindScene(Str scene, Str region)
{
    // Both spellings mean the episode's own regions: "" with "box" gives its region box. "hall"
    // alone gives the level hall, and "hall" with "box" the region box inside that level.
    if (scene.empty() || scene == L"global")
    {
        return FindRegion(region);
    }
    CBaseLevel* level = FindLevel(scene);
    // The cast gives both branches a common type, since a region and a level pointer have none by
    // themselves. An unknown level gives null, whatever region was named.
    return level && !region.empty() ? static_cast<CBaseBack*>(level->FindRegion(region)) : level;
}

void CBaseEpisod::SetObjectVisibleIn(Str scene, Str region, Str name, int value, Str fade)
{
    if (CBaseBack* back = FindScene(scene, region))
    {
        back->SetObjectVisible(name, value, fade);
    }
}
