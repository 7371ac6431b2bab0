/*
 * Turns key chords and console words into jumps between story steps, and passes what it does not
 * know on to the running episode. RunDebugCommand picks the command and ApplyDebugCommand
 * interprets it; a move then stops the current step, looks for a target with FindStepGroup and
 * starts it through JumpToStep. CurrentStep and TempPlayer are the shared state, and a jump also
 * clears episode saves and the Predmets of the current progress.
 */
#include "Logic/Logic.h"

#include "App/Source/DevConsole.h"
#include "GameState.h"
#include "Helpers/source/TextTools.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/Dnevnik.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Input/Key.h"

#include <algorithm>

// What developers can ask of the story, by words in the console and by keys with F1 held.

namespace {

constexpr int AnyKind = -1;

std::wstring ReadKeys()
{
    struct SKeyWord
    {
        int With, Pressed;
        const wchar_t* Words;
    };
    // The first match wins, so entries with a second key stand before the plain ones; otherwise E
    // with Add would already answer "next".
    constexpr SKeyWord keys[] = {{'E', Key::Add, L"next episod"},
                                 {'R', Key::Add, L"next rolik"},
                                 {'E', Key::Subtract, L"prew episod"},
                                 {'R', Key::Subtract, L"prew rolik"},
                                 {0, Key::Add, L"next"},
                                 {0, Key::Subtract, L"prew"},
                                 {0, Key::Numpad0, L"beg"},
                                 {0, 'L', L"reload"}};
    if (IsDebugKeyHeld())
    {
        for (const SKeyWord& key : keys)
        {
            if ((key.With == 0 || KeyHeld(key.With)) && KeyPressed(key.Pressed))
            {
                return key.Words;
            }
        }
    }
    return {};
}

bool IsLogicCommand(Str command) // "achreset" does nothing, but is no word for the scenes either
{
    constexpr const wchar_t* known[] = {L"next",        L"prew",       L"beg",         L"reload",
                                        L"next episod", L"next rolik", L"prew episod", L"prew rolik",
                                        L"allach",      L"delach",     L"achreset"};
    return std::ranges::any_of(known, [&](const wchar_t* words) { return kvt::EqualNoCase(words, command); });
}

}

bool CLogic::RunDebugCommand()
{
    if (g_GameState != GameState::InGame || !AreCheatsOn())
    {
        return false;
    }
    std::wstring command = ReadKeys();
    // A key beats the console, whose text counts here only if it equals a known command as a
    // whole: "next episod" does, while "next door" goes to the episode.
    if (command.empty() && IsLogicCommand(g_CheatCommand))
    {
        command = g_CheatCommand;
    }
    std::vector<std::wstring> words;
    SplitString(command.empty() ? g_CheatCommand : command, L" ", words);
    if (command.empty())
    {
        // RunState is tested first because Episod is used without a null check.
        return RunState == EpisodRuns && Episod->ExecuteDebugCommand(words);
    }
    // Padding to two words makes words[1] valid: "reload" becomes "reload" and an empty string.
    words.resize(2);
    ApplyDebugCommand(words[0], words[1]);
    return true;
}

void CLogic::ApplyDebugCommand(Str word, Str what)
{
    const auto is = [&](const wchar_t* known) { return kvt::EqualNoCase(word, known); };
    if (is(L"next") || is(L"prew"))
    {
        const int kind = what.empty()                        ? AnyKind
                         : kvt::EqualNoCase(what, L"episod") ? SLogicStep::Level
                                                             : SLogicStep::Rolik;
        MoveStep(is(L"next") ? EMove::Forwards : EMove::Backwards, kind);
    }
    else if (is(L"beg"))
    {
        TempPlayer.Collectibles = {};
        MoveStep(EMove::Restart, AnyKind);
    }
    else if (is(L"reload"))
    {
        ReloadEpisode();
    }
    else if (is(L"allach") || is(L"delach"))
    {
        TempPlayer.Achievements.clear();
        // The list is empty by now; for "delach" the count stays 0, so nothing is added back.
        const int count = is(L"allach") && g_pAchievement ? g_pAchievement->GetCount() : 0;
        for (int id = 1; id <= count; id++)
        {
            TempPlayer.AddAchievement(id);
        }
    }
}

void CLogic::MoveStep(EMove move, int kind)
{
    StopCurrentStep();
    const int target = FindStepGroup(move, kind);
    if (target >= 0)
    {
        JumpToStep(target);
    }
}

// An episode's two steps are one group. -1: there is none in this direction.
int CLogic::FindStepGroup(EMove move, int kind) const
{
    const int step = move == EMove::Forwards ? 1 : -1;
    bool passesEpisod = move == EMove::Backwards; // the one that plays, or that a film has followed
    // Restart looks at the current step itself, then backwards. With step 4 preparing an episode
    // and step 5 playing it, Restart at 5 skips 5 and answers 4.
    for (int i = CurrentStep + (move == EMove::Restart ? 0 : step); GetStep(i); i += step)
    {
        const SLogicStep& candidate = *GetStep(i);
        if ((kind != AnyKind && candidate.Kind != kind) || candidate.PlaysEpisod())
        {
            continue;
        }
        // Going back from 5 with any kind, step 4 is passed over once as the episode being left,
        // and a cut-scene at 3 is the answer. Without this, going back would only begin the same
        // episode again.
        if (passesEpisod && candidate.PreparesEpisod())
        {
            passesEpisod = false;
            continue;
        }
        return i;
    }
    return -1;
}

void CLogic::JumpToStep(int target)
{
    // Both ends are included, whatever the direction: a jump from 5 to 1 clears 1 to 5, one from 2
    // to 4 clears 2 to 4.
    for (int i = std::min(CurrentStep, target); i <= std::max(CurrentStep, target); i++)
    {
        ClearEpisodeSaves(i);
    }
    TempPlayer.GetCurrentProgress().Predmets.clear();
    CurrentStep = target;
    StartStep();
}

// The episode begins anew, with its files as they are now.
void CLogic::ReloadEpisode()
{
    StopCurrentStep();
    TempPlayer.ResetCurrentProgress();
    const SLogicStep* step = GetStep(CurrentStep);
    if (!step || CurrentStep == 0)
    {
        return;
    }
    if (step->Kind == SLogicStep::Level)
    {
        // The first load replaces and the second adds, so their order matters. The step is read
        // again afterwards, so loading must leave the list it points into alone.
        LoadLogic(L"Data\\Logic\\Logic.xml", true);
        LoadLogic(L"DataCE\\Logic\\Logic.xml", false);
    }
    MoveStep(EMove::Restart, step->Kind);
}

// ---- Words for the episode: names of its lists first, then the words of the scenes

bool CBaseEpisod::ExecuteDebugCommand(const std::vector<std::wstring>& words)
{
    if (words.empty())
    {
        return false;
    }
    // Three words form one action name, "use key door" giving use_key_door; further words are left
    // out of it. The result is not looked at, and the shorter names are tried as well.
    if (words.size() >= 3)
    {
        RunAction(words[0] + L"_" + words[1] + L"_" + words[2]);
    }
    RunAction(L"a_open_back_" + words[0]);
    RunAction(words[0]);

    // State is read after the actions have run, so a change they make to it decides who receives
    // the words.
    if (State == DiaryOpen)
    {
        return g_pDnevnik->ExecuteCommand(words);
    }
    if (State != Playing)
    {
        return false;
    }
    if (HasGlobalRegion() && GetGlobalRegion()->ExecuteCommand(words))
    {
        if (kvt::EqualNoCase(words[0], L"add"))
        {
            GetGlobalRegion()->GetZones().UpdatePushZones();
        }
        return true;
    }
    return Level && Level->ExecuteCommand(words);
}
