#include "Players/PlayerCopies.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Letters.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"

#include <cctype>
#include <fstream>

namespace fs = std::filesystem;
using PlayerFile::EResult;
using PlayerFile::SSave;

namespace {

constexpr const char* Current = ".dat";
constexpr const char* Before = ".olds";
constexpr const char* Oldest = ".oldr";
constexpr const char* Next = ".tmp";
constexpr const char* HalfWritten = ".tmp.new"; // what a stop within kvtfile::ReplaceFile leaves
constexpr const char* Bad = ".bad";
constexpr const char* Kept = ".kept";
constexpr const char* Copies[] = {Current, Next, Before, Oldest}; // of two with the same number the first wins

// Exists only while a player is being deleted: else a backup would bring her back after a crash.
constexpr const char* Journal = "last_operation.idat";
constexpr std::string_view DeleteWord = "delete ";

// On Windows these are no files but devices, whatever ending follows: "con.dat" is the console.
bool IsDevice(std::u32string_view name)
{
    constexpr std::u32string_view numbers = U"123456789¹²³";
    const bool port = name.size() == 4 && (name.starts_with(U"com") || name.starts_with(U"lpt"));
    return port ? numbers.find(name.back()) != numbers.npos
                : name == U"con" || name == U"prn" || name == U"aux" || name == U"nul";
}

bool Check(const std::error_code& error, const wchar_t* doing, const fs::path& file)
{
    if (!error || error == std::errc::no_such_file_or_directory)
    {
        return true;
    }
    kvtcore::LogError(L"Cannot %s the player file %s: %s", doing, kvt::FromPath(file), kvt::FromUtf8(error.message()));
    return false;
}

std::optional<std::vector<std::byte>> ReadFile(const fs::path& file)
{
    std::error_code error;
    const auto size = fs::file_size(file, error);
    std::vector<std::byte> content(error ? 0 : size);
    std::ifstream in(file, std::ios::binary);
    if (error || !in.read(reinterpret_cast<char*>(content.data()), std::ssize(content)))
    {
        return std::nullopt;
    }
    return content;
}

}

struct CPlayerCopies::SSurvey
{
    const char* Winner = nullptr; // ending of the newest whole copy
    SSave Newest;
    bool CurrentIsWhole = false;
    bool Untouchable = false;
    bool Foreign = false; // a whole save of another name: somebody's own safety copy
};

// A save opens wherever it is brought. Only the small letters are the system's, and they differ in rare alphabets.
std::string CPlayerCopies::FileNameOf(Str playerName)
{
    const std::u32string name = kvt::ToLetters(kvt::ToLower(playerName));
    std::u32string stem;
    for (size_t i = 0; i < name.size(); ++i)
    {
        const char32_t letter = name[i];
        const bool innerSpace = letter == U' ' && i > 0 && i + 1 < name.size();
        const bool plain =
            letter >= 0x80 || std::isalnum(int(letter)) || letter == U'-' || letter == U'_' || innerSpace;
        const bool stays = plain && !(i == 0 && IsDevice(name));
        // Always six digits, or a letter behind the code could be taken for a part of it.
        stem += stays ? std::u32string(1, letter) : kvt::ToLetters(kvt::Format(L"%%%06x", unsigned(letter)));
    }
    return kvt::ToUtf8(kvt::FromLetters(stem));
}

std::wstring CPlayerCopies::PlayerNameOf(Str fileName)
{
    constexpr size_t digits = 6;
    std::wstring name = fileName.substr(0, fileName.find(L'.'));
    for (size_t at = name.find(L'%'); at != name.npos; at = name.find(L'%', at + 1))
    {
        const int code = kvt::ToInt(L"0x" + name.substr(at + 1, digits));
        if (code >= L' ')
        {
            name.replace(at, 1 + digits, kvt::FromLetters(std::u32string(1, char32_t(code))));
        }
    }
    return name;
}

std::set<std::string> CPlayerCopies::FindStems(const fs::path& folder)
{
    std::set<std::string> stems;
    std::error_code error;
    for (fs::directory_iterator file(folder, error), end; !error && file != end; file.increment(error))
    {
        const std::string name = kvt::ToUtf8(kvt::FromPath(file->path().filename()));
        for (const std::string_view ending : {Current, Next, Before, Oldest, HalfWritten})
        {
            if (name.ends_with(ending))
            {
                stems.insert(name.substr(0, name.size() - ending.size()));
            }
        }
    }
    return stems;
}

CPlayerCopies::CPlayerCopies(fs::path folder, std::string stem) : Folder(std::move(folder)), Stem(std::move(stem)) {}

// ---- Writing

bool CPlayerCopies::Write(const SSave& save) const
{
    std::error_code ignored;
    fs::create_directories(Folder, ignored); // the player may have deleted it during play
    if (!kvtfile::ReplaceFile(GetPath(Next), PlayerFile::Encode(save)))
    {
        kvtcore::LogError(L"The game of %s is not saved: cannot write %s. Is the disk full or the folder read-only?",
                          save.Info.Name, kvt::FromPath(GetPath(Next)));
        return false;
    }
    return MoveNextIn();
}

bool CPlayerCopies::MoveNextIn() const
{
    const bool placeIsFree = !Exists(Current) || (Rename(Before, Oldest) && Rename(Current, Before));
    if (!placeIsFree || !Rename(Next, Current))
    {
        return false;
    }
    kvt::FlushToDisk(Folder);
    return true;
}

void CPlayerCopies::Keep() const
{
    std::error_code error;
    fs::copy_file(GetPath(Current), GetPath(Kept), fs::copy_options::overwrite_existing, error);
    Check(error, L"keep a copy of", GetPath(Current));
}

// ---- Deleting

void CPlayerCopies::Delete() const
{
    // On a full disk there is no room for the journal, and deleting is just what helps then.
    const std::string line = std::string(DeleteWord) + Stem + '\n';
    kvtfile::ReplaceFile(Folder / Journal, std::as_bytes(std::span(line)));
    kvt::FlushToDisk(Folder);
    if (RemoveAll())
    {
        FinishDeletion(Folder);
    }
}

void CPlayerCopies::FinishDeletion(const fs::path& folder)
{
    std::ifstream journal(folder / Journal);
    if (!journal)
    {
        return;
    }
    std::string line;
    std::getline(journal, line);
    journal.close(); // Windows deletes no open file, and a journal that stays would take her namesake's saves too
    const std::string stem = line.starts_with(DeleteWord) ? line.substr(DeleteWord.size()) : "";
    // Only stems of this folder: the line may say anything.
    if (FindStems(folder).contains(stem) && !CPlayerCopies(folder, stem).RemoveAll())
    {
        return;
    }
    kvt::FlushToDisk(folder);
    std::error_code error;
    kvt::Remove(folder / Journal, error);
    Check(error, L"delete", folder / Journal);
}

// The oldest first: whatever stays is the newest.
bool CPlayerCopies::RemoveAll() const
{
    return Remove(Oldest) && Remove(Before) && Remove(HalfWritten) && Remove(Next) && Remove(Current);
}

// ---- The start

void CPlayerCopies::TakeTodaysName() const
{
    const std::wstring name = PlayerNameOf(kvt::FromUtf8(Stem));
    const CPlayerCopies today(Folder, FileNameOf(name));
    if (today.Stem == Stem || today.Exists(Current))
    {
        return;
    }
    SSave save;
    const auto file = ReadFile(GetPath(Current));
    if (!file || PlayerFile::Decode(*file, save) != EResult::Whole || !kvt::EqualNoCase(save.Info.Name, name))
    {
        return;
    }
    for (const char* ending : {Kept, Oldest, Before, Next, Current}) // last the one that leads here again after a stop
    {
        if (Exists(ending))
        {
            std::error_code error;
            kvt::Rename(GetPath(ending), today.GetPath(ending), error);
            Check(error, L"rename", GetPath(ending));
        }
    }
}

CPlayerCopies::EFound CPlayerCopies::Recover(SSave& newest) const
{
    SSurvey survey = Survey();
    if (survey.Untouchable)
    {
        return EFound::Untouchable;
    }
    if (!survey.Winner)
    {
        return survey.Foreign ? EFound::Nothing : SetAside();
    }
    MakeCurrent(survey);
    newest = std::move(survey.Newest);
    PlayerFile::Repair(newest.Info);
    return EFound::Save;
}

CPlayerCopies::SSurvey CPlayerCopies::Survey() const
{
    SSurvey survey;
    for (const char* ending : Copies)
    {
        if (!Exists(ending))
        {
            continue;
        }
        SSave save;
        const auto file = ReadFile(GetPath(ending));
        const EResult result = file ? PlayerFile::Decode(*file, save) : EResult::Damaged;
        if (!file || result == EResult::LaterVersion)
        {
            kvtcore::LogWarning(L"The player file %s is left alone: %s.", kvt::FromPath(GetPath(ending)),
                                file ? L"it is of a later version of the game" : L"it cannot be read");
            return {.Untouchable = true};
        }
        if (result != EResult::Whole)
        {
            continue;
        }
        if (FileNameOf(save.Info.Name) != Stem)
        {
            survey.Foreign = true;
            continue;
        }
        survey.CurrentIsWhole |= ending == Current;
        if (!survey.Winner || save.Number > survey.Newest.Number)
        {
            survey.Winner = ending;
            survey.Newest = std::move(save);
        }
    }
    return survey;
}

void CPlayerCopies::MakeCurrent(const SSurvey& survey) const
{
    const char* winner = survey.Winner;
    const bool fromBackup = winner == Before || winner == Oldest;
    if (fromBackup || !survey.CurrentIsWhole)
    {
        Rename(Current, Bad); // or the next saves would push it over the good ones
    }
    if (fromBackup)
    {
        kvtcore::LogWarning(L"The newest save of %s is damaged: the game goes on from %s.", survey.Newest.Info.Name,
                            kvt::FromPath(GetPath(winner)));
        Rename(winner, Current);
    }
    if (winner == Next)
    {
        MoveNextIn();
    }
    else
    {
        Remove(Next);
    }
    Remove(HalfWritten);
}

CPlayerCopies::EFound CPlayerCopies::SetAside() const
{
    for (const char* ending : {Current, Before, Oldest})
    {
        if (Exists(ending))
        {
            kvtcore::LogError(L"No copy of the player file %s is whole: it is set aside.",
                              kvt::FromPath(GetPath(Current)));
            if (Rename(ending, Bad))
            {
                RemoveAll();
            }
            return EFound::Broken;
        }
    }
    RemoveAll(); // a first save that was never finished
    return EFound::Nothing;
}

// ---- Single files

std::wstring CPlayerCopies::GetFileName() const
{
    return kvt::FromUtf8(Stem + Current);
}

fs::path CPlayerCopies::GetPath(const char* ending) const
{
    return Folder / kvt::ToPath(Stem + ending);
}

bool CPlayerCopies::Exists(const char* ending) const
{
    std::error_code ignored;
    return fs::exists(GetPath(ending), ignored);
}

bool CPlayerCopies::Rename(const char* from, const char* to) const
{
    if (!Exists(from))
    {
        return true; // asked beforehand, for on Windows the error would not say that this is all
    }
    std::error_code error;
    kvt::Rename(GetPath(from), GetPath(to), error);
    return Check(error, L"rename", GetPath(from));
}

bool CPlayerCopies::Remove(const char* ending) const
{
    std::error_code error;
    kvt::Remove(GetPath(ending), error);
    return Check(error, L"delete", GetPath(ending));
}
