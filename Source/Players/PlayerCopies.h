#pragma once

#include "Players/PlayerFile.h"

#include <filesystem>
#include <set>
#include <string>

// The files of one player: "anna.dat" is her save, "anna.olds" and "anna.oldr" are the two before it, "anna.tmp" is the
// next one. Whenever the machine stops, one of them is the newest whole save, and Recover finds it. CBasePlayers
// drives it.
class CPlayerCopies
{
public:
    enum class EFound
    {
        Nothing,
        Save,
        Broken,     // no copy is whole; the newest lies aside as "anna.bad"
        Untouchable // of a later version, or not readable for now: everything stays as it is
    };

    // The stem of a player's files. Two spellings of a name have the same, two names never; none leaves the folder.
    static std::string FileNameOf(Str playerName);
    static std::wstring PlayerNameOf(Str fileName); // the way back, in lower case: for a file that cannot be read
    static std::set<std::string> FindStems(const std::filesystem::path& folder);
    static void FinishDeletion(const std::filesystem::path& folder); // one that was broken off, if any

    CPlayerCopies(std::filesystem::path folder, std::string stem);

    void TakeTodaysName() const; // the files of "☾" were once called "%00263e"
    EFound Recover(PlayerFile::SSave& newest) const; // also puts the files in order again
    bool Write(const PlayerFile::SSave& save) const; // true: it is on the disk; else logged, and the old save stays
    void Delete() const;
    void Keep() const; // as "anna.kept", which no later save touches

    std::wstring GetFileName() const; // "anna.dat"

private:
    struct SSurvey;

    SSurvey Survey() const;
    void MakeCurrent(const SSurvey& survey) const;
    EFound SetAside() const;
    bool MoveNextIn() const;
    bool RemoveAll() const;

    std::filesystem::path GetPath(const char* ending) const;
    bool Exists(const char* ending) const;
    bool Rename(const char* from, const char* to) const; // a missing file is no failure, here and in Remove
    bool Remove(const char* ending) const;

    std::filesystem::path Folder;
    std::string Stem; // UTF-8
};
