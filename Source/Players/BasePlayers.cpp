#include "Players/BasePlayers.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Letters.h"
#include "Tavo/Core/Log.h"

#include <algorithm>
#include <cwctype>

std::unique_ptr<CBasePlayers> BaseP;

namespace {

std::wstring_view Trim(std::wstring_view text)
{
    while (!text.empty() && std::iswspace(wint_t(text.front())))
    {
        text.remove_prefix(1);
    }
    while (!text.empty() && std::iswspace(wint_t(text.back())))
    {
        text.remove_suffix(1);
    }
    return text;
}

Str GetName(const PlayerFile::SSave& player)
{
    return player.Info.Name;
}

}

std::wstring CBasePlayers::TidyName(Str typed)
{
    return std::wstring(Trim(kvt::FromLetters(kvt::ToLetters(Trim(typed)).substr(0, MaxNameLength))));
}

CBasePlayers::CBasePlayers(std::filesystem::path folder) : Folder(std::move(folder)) {}

void CBasePlayers::Load()
{
    FinishWriting();
    Players.clear();
    BrokenFiles.clear();
    UntouchableStems.clear();
    CPlayerCopies::FinishDeletion(Folder);
    for (const std::string& stem : CPlayerCopies::FindStems(Folder))
    {
        CPlayerCopies(Folder, stem).TakeTodaysName();
    }
    for (const std::string& stem : CPlayerCopies::FindStems(Folder))
    {
        const CPlayerCopies copies(Folder, stem);
        PlayerFile::SSave save;
        switch (copies.Recover(save))
        {
        case CPlayerCopies::EFound::Save:
            Players.push_back(std::move(save));
            break;
        case CPlayerCopies::EFound::Broken:
            BrokenFiles.push_back(copies.GetFileName());
            break;
        case CPlayerCopies::EFound::Untouchable:
            BrokenFiles.push_back(copies.GetFileName()); // the player must know, though the file stays where it is
            UntouchableStems.insert(stem);
            break;
        case CPlayerCopies::EFound::Nothing:
            break;
        }
    }
    std::ranges::sort(Players, SLessNoCase(), GetName);
}

void CBasePlayers::GetPlayerNames(std::vector<std::wstring>& names) const
{
    names.resize(Players.size());
    std::ranges::transform(Players, names.begin(), GetName);
}

int CBasePlayers::FindPlayer(Str name, SInfoPlayer& out) const
{
    const int index = FindIndex(name);
    if (index != kvt::None)
    {
        out = Players[index].Info;
    }
    return index;
}

bool CBasePlayers::HasPlayerName(Str name) const
{
    const std::wstring tidy = TidyName(name);
    return FindIndex(tidy) != kvt::None || UntouchableStems.contains(CPlayerCopies::FileNameOf(tidy));
}

bool CBasePlayers::SetInfoPlayer(const SInfoPlayer& info)
{
    StartWriting(info);
    return FinishWriting();
}

// When writing fails the list still takes the record: the game goes on, and the next save tries again.
void CBasePlayers::StartWriting(const SInfoPlayer& info)
{
    FinishWriting();
    Written = false;
    if (info.Name.empty() || UntouchableStems.contains(CPlayerCopies::FileNameOf(info.Name)))
    {
        kvtcore::LogError(L"The game cannot be saved under the name \"%s\".", info.Name);
        return;
    }
    const int index = FindIndex(info.Name);
    if (index == kvt::None)
    {
        CPlayerCopies::FinishDeletion(Folder); // or the next start might take the new player for a deleted namesake
    }
    PlayerFile::SSave& player = index == kvt::None ? Players.emplace_back() : Players[index];
    player.Info = info;
    player.Number++;
    // Without a thread to be had, FinishWriting does it.
    Writer = std::async(std::launch::async | std::launch::deferred,
                        [copies = GetCopies(info.Name), &player] { return copies.Write(player); });
}

bool CBasePlayers::IsWriting() const
{
    return Writer.valid() && Writer.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

bool CBasePlayers::FinishWriting()
{
    if (Writer.valid())
    {
        Written = Writer.get();
    }
    return Written;
}

void CBasePlayers::DeletePlayer(Str name)
{
    FinishWriting();
    const int index = FindIndex(name);
    if (index != kvt::None)
    {
        GetCopies(name).Delete();
        Players.erase(Players.begin() + index);
    }
}

void CBasePlayers::KeepFile(Str name)
{
    FinishWriting();
    GetCopies(name).Keep();
}

std::wstring CBasePlayers::GetFirstBrokenFile() const
{
    return HasBrokenFiles() ? BrokenFiles.front() : L"";
}

void CBasePlayers::DeleteFirstBrokenFile()
{
    if (HasBrokenFiles())
    {
        BrokenFiles.erase(BrokenFiles.begin());
    }
}

int CBasePlayers::FindIndex(Str name) const
{
    return kvt::IndexIf(Players, [&](const auto& player) { return kvt::EqualNoCase(GetName(player), name); });
}

CPlayerCopies CBasePlayers::GetCopies(Str name) const
{
    return {Folder, CPlayerCopies::FileNameOf(name)};
}
