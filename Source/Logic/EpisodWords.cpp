/*
 * Gathers the pieces of a hidden-object scene into lines by their displayed word and deals waiting
 * words out to freed lines. BuildHogWordList finds the scene's complex object, lets GroupHogPieces
 * sort its pieces, then hands vacant lines to PlaceHogWord. Slot and Present are kept in the
 * pieces, not in the list, so a later build continues from them: the Slot of a word's first piece
 * gives its line, 0 meaning none yet.
 */
#include "Logic/BaseEpisod.h"

#include "Levels/BaseLevel.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/NumberedName.h"

#include <algorithm>

// The word list of a hidden-object scene. Things of one name share a line; words without a line wait, and their things
// cannot be found meanwhile.

namespace {

std::wstring GetHogKey(Str scene, int piece)
{
    return L"HK_" + scene + kvt::NumberedName(L"_%.2d", piece);
}

std::wstring GetHogWord(Str key)
{
    if (!g_pLogic)
    {
        return key;
    }
    const SHogPredmet* word = kvt::Lookup(g_pLogic->GetPredmets().HogPredmets, key);
    // A thing without a text falls back to its key, which holds its number, so it gets a line of
    // its own.
    return word && !word->Text.empty() ? word->Text : key;
}

SLogicComplexObject* FindHogObject(Str scene)
{
    SLogicComplexObject* object = CurrentLogic().FindComplexObject(ToWord(EZoneKind::Hog), scene);
    return object ? object : CurrentLogic().FindComplexObject(ToWord(EZoneKind::Hog2), scene);
}

}

void CBaseEpisod::BuildHogWordList(std::vector<SHogWordSlot>& list, Str scene)
{
    list.clear();
    SLogicComplexObject* object = FindHogObject(scene);
    if (!object)
    {
        return;
    }
    GroupHogPieces(scene, *object, list);
    for (int slot = 1; slot <= g_HogListCount; slot++)
    {
        const auto takes = [slot](const SHogWordSlot& word) { return word.Slot == slot && !word.ShownIds.empty(); };
        SHogWordSlot* waiting = kvt::Find(list, 0, &SHogWordSlot::Slot);
        // A line is free when no word holding it has a piece left to show. PlaceHogWord changes
        // the word's Slot, so the next search finds another one.
        if (waiting && std::ranges::none_of(list, takes))
        {
            PlaceHogWord(scene, *object, *waiting, slot);
        }
    }
    for (const SHogWordSlot& word : list)
    {
        // Pieces of a word that still waits lose Present here; the next build then files them
        // under WaitingIds until PlaceHogWord sets them back to 1.
        for (int number : word.Slot == 0 ? word.ShownIds : std::vector<int>())
        {
            object->FindKusok(number)->Present = 0;
        }
    }
}

void CBaseEpisod::GroupHogPieces(Str scene, SLogicComplexObject& object, std::vector<SHogWordSlot>& list)
{
    // Numbers must run from 1 without a gap, since the first missing one ends the loop.
    for (int number = 1; SLogicKusok* piece = object.FindKusok(number); number++)
    {
        const std::wstring key = GetHogKey(scene, number);
        const std::wstring word = GetHogWord(key);
        SHogWordSlot* line = kvt::Find(list, word, &SHogWordSlot::Word);
        if (!line)
        {
            if (piece->Slot == 0 && int(list.size()) < g_HogListCount)
            {
                piece->Slot = int(list.size()) + 1;
            }
            line = &list.emplace_back(SHogWordSlot{.Slot = piece->Slot, .Word = word, .Timer = 1});
        }
        if (line->Slot == 0)
        {
            SwitchHogObject(key, 0);
        }
        (piece->Present ? line->ShownIds : line->WaitingIds).push_back(number);
    }
}

void CBaseEpisod::PlaceHogWord(Str scene, SLogicComplexObject& object, SHogWordSlot& word, int slot)
{
    constexpr float appearsLater = -3; // seconds
    word.Slot = slot;
    word.Timer = appearsLater;
    word.ShownIds.insert(word.ShownIds.end(), word.WaitingIds.begin(), word.WaitingIds.end());
    word.WaitingIds.clear();
    for (int number : word.ShownIds)
    {
        SLogicKusok* piece = object.FindKusok(number);
        piece->Present = 1;
        piece->Slot = slot;
        SwitchHogObject(GetHogKey(scene, number), 1);
    }
}

void CBaseEpisod::SwitchHogObject(Str name, int on)
{
    if (Level)
    {
        Level->SetObjectUpdateEverywhere(name, on);
    }
    if (HasGlobalRegion())
    {
        GetGlobalRegion()->SetObjectUpdate(name, on);
    }
}
