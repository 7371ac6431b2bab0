#pragma once

#include "Players/InfoPlayer.h"
#include "Players/PlayerCopies.h"

#include <filesystem>
#include <future>
#include <memory>
#include <set>
#include <string>
#include <vector>

// The players of this computer and their files. No save is ever lost: a file is replaced only by a whole new one, the
// two saves before it stay beside it, and the start repairs whatever a crash has left.
class CBasePlayers
{
public:
    static constexpr int MaxPlayers = 7; // tested by every window that creates players
    static constexpr int MaxNameLength = 32;

    static std::wstring TidyName(Str typed); // without white space at its ends, and not too long

    explicit CBasePlayers(std::filesystem::path folder);

    void Load(); // all players, sorted by name without case
    void GetPlayerNames(std::vector<std::wstring>& names) const;
    bool IsFull() const { return std::ssize(Players) >= MaxPlayers; }
    int FindPlayer(Str name, SInfoPlayer& out) const; // without case; -1 leaves `out` alone
    bool HasPlayerName(Str name) const;               // trimmed, without case; also true for files of a later version
    bool SetInfoPlayer(const SInfoPlayer& info);      // replaces or appends, writes the file
    void DeletePlayer(Str name);                      // record and files
    void KeepFile(Str name); // a copy stays beside it as "anna.kept": its game could not be continued and begins anew

    // SetInfoPlayer in two halves, between which the game goes on: no frame waits for the disk.
    void StartWriting(const SInfoPlayer& info);
    bool IsWriting() const;
    bool FinishWriting(); // waits; true: what was started last is on the disk

    bool HasBrokenFiles() const { return !BrokenFiles.empty(); }
    std::wstring GetFirstBrokenFile() const; // "anna.dat"
    void DeleteFirstBrokenFile();            // the name leaves the list; the file stays where it lies

private:
    int FindIndex(Str name) const;
    CPlayerCopies GetCopies(Str name) const;

    std::filesystem::path Folder;
    std::vector<PlayerFile::SSave> Players;
    std::vector<std::wstring> BrokenFiles;
    std::set<std::string> UntouchableStems; // files of a later version: their names stay taken
    bool Written = true;
    std::future<bool> Writer; // reads its record in Players: whatever changes the list or the files waits for it
};

extern std::unique_ptr<CBasePlayers> BaseP;
