/*
 * Turns typed words into changes of the player's record, notices and switches. Update splits the
 * command: a single word is sought in the Gifts table and then among the switches, two words go to
 * the overload with an argument, and any other number of words does nothing. The run of help
 * messages has its own countdown, which Update steps last, whatever was typed. Gifts write
 * straight into TempPlayer first and then show their notice, so the notice finds the new values.
 */
#include "Interface/Panel/Parts/PanelCheats.h"

#include "App/Source/DevConsole.h"
#include "Helpers/source/TextTools.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/TaskMove.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Input/Key.h"

#include <algorithm>

namespace {

// Kinds of the collection notice
constexpr int FirstCollection = 1, MachinePart = 6;

// Like the other Announce functions, this does nothing while its window does not exist; a gift
// still changes the record then.
void AnnounceMorph(CBaseEpisod& episode)
{
    if (g_pGhostObjectMove)
    {
        g_pGhostObjectMove->Show(&episode);
    }
}

void AnnouncePage(CBaseEpisod& episode)
{
    if (g_pBookVHMove)
    {
        g_pBookVHMove->StartNotice(&episode);
    }
}

void AnnounceCollection(CBaseEpisod& episode, int kind)
{
    if (g_pCollectionMove)
    {
        g_pCollectionMove->Show(&episode, kind);
    }
}

void AnnounceGoal(Str goal, bool isNew)
{
    if (g_pTaskMove)
    {
        g_pTaskMove->Show(goal, isNew);
    }
}

void AnnounceEverything(CBaseEpisod& episode)
{
    AnnounceMorph(episode);
    AnnouncePage(episode);
    AnnounceCollection(episode, FirstCollection);
    AnnounceCollection(episode, MachinePart);
    // The list is emptied first, so achievement 1 goes into an empty list even if the player
    // already had it. Whatever else was earned is dropped from the list.
    TempPlayer.Achievements.clear();
    TempPlayer.AddAchievement(1);
}

void GiveMorphs(CBaseEpisod& episode)
{
    // One short of the full set, so that finding one more completes it: a total of 10 gives a
    // count of 9.
    TempPlayer.Collectibles[Collectibles::Fidgets].Count = Collectibles::Totals[Collectibles::Fidgets] - 1;
    AnnounceMorph(episode);
}

void GivePages(CBaseEpisod& episode)
{
    constexpr int pageCount = Collectibles::Totals[Collectibles::Pages];
    // Both stories get the full set, not just the one being played. Their old pages are dropped
    // first, so none is there twice.
    for (const size_t slot : {ProgressSlot::MainStory, ProgressSlot::BonusChapter})
    {
        SProgressInfo& progress = TempPlayer.Progress[slot];
        progress.BonusParts.clear();
        for (int page = 1; page <= pageCount; ++page)
        {
            // The number is padded to three digits: page 7 becomes p007, the same form that MakeId
            // gives to addvh.
            progress.BonusParts.push_back(kvt::Format(L"p%.3i", page));
        }
        progress.BookPage = pageCount;
    }
    AnnouncePage(episode);
}

void GiveCollections(CBaseEpisod& episode)
{
    // Pairs of a counter's index and its new count: {2, 7} sets counter 2 to 7. Counters that are
    // not listed, such as 5, keep their value.
    constexpr std::pair<size_t, int> counts[] = {{1, 6}, {2, 7}, {3, 8}, {4, 8}, {6, 0}, {7, 0}, {8, 0}};
    for (const auto& [counter, count] : counts)
    {
        TempPlayer.Collectibles[counter].Count = count;
    }
    AnnounceCollection(episode, FirstCollection);
}

void GiveMachine(CBaseEpisod& episode)
{
    TempPlayer.Collectibles[Collectibles::EngineParts].Count = -1;
    AnnounceCollection(episode, MachinePart);
}

void TakeCollections(CBaseEpisod&)
{
    // The counters and the lists of found things are emptied together, so that they keep agreeing
    // with each other. No notice is shown.
    TempPlayer.Collectibles = {};
    TempPlayer.FoundMorphs.clear();
    TempPlayer.FoundCollectionItems.clear();
    TempPlayer.MagicMachineOpened = 0;
}

// A word must be written in lower case here, because Update lowers the typed one before the
// lookup. The function is a plain pointer, so a lambda in the table cannot capture anything.
struct SGift
{
    const wchar_t* Word;
    void (*Give)(CBaseEpisod& episode);
};

constexpr SGift Gifts[] = {
    {L"addmenu", AnnounceEverything},
    {L"addmorf", AnnounceMorph},
    {L"allmorf", GiveMorphs},
    {L"allvh", GivePages},
    {L"addcoll", [](CBaseEpisod& episode) { AnnounceCollection(episode, FirstCollection); }},
    {L"allcoll", GiveCollections},
    {L"addmm", [](CBaseEpisod& episode) { AnnounceCollection(episode, MachinePart); }},
    {L"allmm", GiveMachine},
    {L"delcoll", TakeCollections},
};

// "g" and "7" give "g007".
std::wstring MakeId(const wchar_t* letter, Str number)
{
    // The min keeps the unsigned subtraction from wrapping around: "42" gets one zero, while
    // "1234" gets none and stays whole.
    constexpr size_t digits = 3;
    return letter + std::wstring(digits - std::min(number.size(), digits), L'0') + number;
}

}

void CPanelCheats::Update(float dt, CBaseEpisod& episode)
{
    // In a level named "attic" this runs the action end_hog_attic.
    if (KeyPressed('O') && episode.GetLevel()) // a search of hidden objects is over
    {
        episode.RunAction(L"end_hog_" + episode.GetLevel()->GetName());
    }
    std::vector<std::wstring> words;
    SplitString(g_CheatCommand, L" ", words);
    // A toggle flips once in every call that finds its word, so a command must last for one step
    // only. The argument of a two-word command keeps its letter case.
    if (words.size() == 1)
    {
        ProcessCheatCommand(kvt::ToLower(words[0]), episode);
    }
    else if (words.size() == 2)
    {
        ProcessCheatCommand(kvt::ToLower(words[0]), words[1], episode);
    }
    // Comes after the commands, so that "help 1" shows its first message, and "stophelp" ends the
    // run, in this same step.
    ShowHelpByIndex(dt, episode);
}

void CPanelCheats::ProcessCheatCommand(Str command, CBaseEpisod& episode)
{
    // The table comes first: a switch below with the same word would never be reached.
    if (const SGift* gift = kvt::Find(Gifts, command, &SGift::Word))
    {
        gift->Give(episode);
    }
    else if (command == L"hint3")
    {
        DevFlag = !DevFlag;
        // Follows the flip, so that the difficulty is applied with the new DevFlag in place.
        g_pGamePanel->ApplyDifficulty();
    }
    else if (command == L"gpoff" || command == L"gpon")
    {
        Hidden = command == L"gpoff";
    }
    else if (command == L"tapmove")
    {
        TapMove = !TapMove;
        episode.RestartLevel();
    }
    else if (command == L"logs")
    {
        LogTexts = !LogTexts;
    }
    else if (command == L"stophelp")
    {
        ShowHelpMessage(0);
    }
}

void CPanelCheats::ProcessCheatCommand(Str command, Str argument, CBaseEpisod& episode)
{
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    if (command == L"addg")
    {
        progress.Goals.push_back(MakeId(L"g", argument));
        // Goals and GoalStates run in parallel, so each goal needs a state at the same index.
        progress.GoalStates.push_back(1);
        AnnounceGoal(progress.Goals.back(), true);
    }
    else if (command == L"delg")
    {
        AnnounceGoal(MakeId(L"g", argument), false);
    }
    else if (command == L"addvh")
    {
        progress.BonusParts.push_back(MakeId(L"p", argument));
        // The page follows from how many parts are held, not from the number typed: with two parts
        // held, "addvh 9" adds p009 and sets page 3.
        progress.BookPage = int(progress.BonusParts.size());
        AnnouncePage(episode);
    }
    else if (command == L"help" && argument == L"1")
    {
        ShowHelpMessage(1);
    }
}

// ---- The help messages in a row

void CPanelCheats::ShowHelpMessage(int index)
{
    CloseHelpMessage(); // with its voice
    HelpIndex = index;
    // No time left means that the next ShowHelpByIndex shows the message at once. With index 0 the
    // open message is closed and none follows.
    HelpTime = 0;
}

void CPanelCheats::ShowHelpByIndex(float dt, CBaseEpisod& episode)
{
    constexpr int portrait = 1, last = 16;
    constexpr float messageTime = 3; // seconds
    // The order matters: while no message is to come, the countdown is not touched.
    if (HelpIndex == 0 || (HelpTime -= dt) > 0)
    {
        return;
    }
    CloseHelpMessage();
    // After message 16 the index is 17, so the last message also stays for its three seconds and
    // is closed above before the run ends.
    if (HelpIndex > last || !g_pHelpMessageWindow)
    {
        HelpIndex = 0;
        return;
    }
    // The number is taken before the index moves on: index 1 gives "001" for both the text and the
    // voice and leaves 2 for the next turn.
    const std::wstring number = kvt::Format(L"%.3i", HelpIndex++);
    HelpTime = messageTime;
    g_pHelpMessageWindow->Show(&episode, portrait, L"tt_irena_help_" + number, {}, L"sound_irena_help_" + number, true);
}
