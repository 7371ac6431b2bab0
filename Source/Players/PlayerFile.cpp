#include "Players/PlayerFile.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

namespace PlayerFile {
namespace {

// ---- The fields of each record, named once for writing and for reading.
// A new field raises Version and stands behind a question for that new version: older files leave it at its default.

constexpr std::uint32_t Version = 2;

void Fields(auto& a, SObjectSaveInfo& o)
{
    a(o.NameModel, o.TriangleModel, o.Visible, o.Open, o.State, o.PickAlways, o.Update, o.Render2D, o.Layer);
    a(o.Int, o.Float);
}

void Fields(auto& a, SBaseSaveInfo& o)
{
    a(o.Name, o.Objects);
}

void Fields(auto& a, SBackSaveInfo& o)
{
    a(o.Name, o.Lists);
}

void Fields(auto& a, SLogicSimpleObject& o)
{
    a(o.State, o.TipsText, o.PushCount, o.PushItems);
}

void Fields(auto& a, SLogicKusok& o)
{
    a(o.Number, o.Present, o.Slot, o.TipsText);
}

void Fields(auto& a, SLogicComplexObject& o)
{
    a(o.Name, o.State, o.Kuski, o.TipsText, o.PushItems);
}

void Fields(auto& a, SLogicCounter& o)
{
    a(o.Rest, o.Beg);
}

void Fields(auto& a, SLogicBackCounter& o)
{
    a(static_cast<SLogicCounter&>(o), o.Regions, o.Path);
}

void Fields(auto& a, SLogicSave& o)
{
    a(o.Name, o.CurrentBack, o.TransitionFlag, o.EndCount, o.Backs, o.Regions, o.Simple, o.Complex, o.Refs);
}

void Fields(auto& a, SPredmetInfo& o)
{
    a(o.Name, o.Count, o.Total);
}

void Fields(auto& a, SMapLocationState& o)
{
    a(o.Name, o.State);
}

void Fields(auto& a, SBackAction& o)
{
    a(o.Operation, o.Type, o.par1, o.par2, o.par3, o.par4, o.par5, o.par_i1, o.par_i2, o.par_i3, o.par_i4);
    a(o.par_f1, o.par_f2, o.par_f3, o.par_f4, o.Delay, o.Time, o.Time2, o.KeyTips, o.DoNotStopHint);
}

void Fields(auto& a, SDelayedAction& o)
{
    a(o.Action, o.Delay, o.ListName);
}

void Fields(auto& a, SOpenEnds::SScene& o)
{
    a(o.Name, o.Waiting);
}

void Fields(auto& a, SOpenEnds& o)
{
    a(o.Level, o.CloseUp, o.GlobalCloseUp, o.CloseUpZone, o.Waiting);
}

void Fields(auto& a, SProgressInfo& o)
{
    a(o.StepName, o.EpisodName, o.LogicSave, o.BackSaves, o.GlobalSaves, o.Predmets);
    a(o.BonusParts, o.BookPage, o.DiaryNotes, o.DiaryPage, o.MapOpened, o.DiaryOpened);
    a(o.Goals, o.GoalStates, o.MapLocationStates, o.MapLocation);
    a(o.MusicIndex, o.MusicVolume, o.MusicPause, o.FoundCount);
    a(o.PendingPredmet, o.PendingPredmetCount, o.PendingPredmetTotal, o.PendingAction, o.PendingRolik);
    a(o.FinishCount, o.PlotTime);
}

void Fields(auto& a, SCollectible& o)
{
    a(o.Count, o.Complete);
}

void Fields(auto& a, SInfoPlayer& o)
{
    a(o.Name, o.Progress, o.ProgressIndex);

    a(o.SoundVolume, o.EffectVolume, o.MusicVolume, o.VoiceoverVolume);
    a(o.CursorWindows, o.FullScreen, o.Width, o.Height);

    a(o.DifficultyMode, o.Tutorial, o.TutorialFeatures, o.TaskList, o.ActiveLocation, o.Morf, o.MorfCursor);
    a(o.ActiveZones, o.Hog, o.Hint, o.Skip, o.HintTime, o.SkipTime, o.HelpTips, o.HintTimer);
    a(o.PanelLocked, o.GuidePage);

    a(o.Achievements, o.Collectibles, o.CompletedMinigames, o.WatchedRoliki, o.FoundMorphs, o.FoundCollectionItems);
    a(o.BonusLevelsDone, o.BonusPuzzlesDone, o.MachineStagesDone, o.MagicMachineOpened, o.GlobalMapFlag);
    a(o.MainPartsReplayable, o.BonusPartsReplayable, o.ExtrasReplay, o.LastPredmet);

    a(o.HintUsedMain, o.HintUsedBonus, o.HogHintUsedMain, o.HogHintUsedBonus);
    a(o.SkippedScenesMain, o.SkippedScenesBonus, o.PuzzleSkippedMain, o.PuzzleSkippedBonus);
    a(o.NoHintMainDone, o.NoHintBonusDone, o.NoHogHintMainDone, o.NoHogHintBonusDone);
    a(o.NoSkipMainDone, o.NoSkipBonusDone, o.NoPuzzleSkipMainDone, o.NoPuzzleSkipBonusDone);
    a(o.ExpertRun, o.MainStoryEnded, o.BonusChapterEnded, o.BonusChapterOpen, o.AskDifficulty, o.MapOpenCount);
    a(o.PlayTime, o.BonusPlayTime, o.TotalTime);
    for (SProgressInfo& slot : o.Progress)
    {
        if (a.GetVersion() >= 2)
        {
            a(slot.OpenEnds);
        }
    }
}

// ---- Values as bytes

static_assert(std::endian::native == std::endian::little && sizeof(int) == 4);

constexpr size_t LongestText = 1000; // UTF-16 units

template <class T>
concept Number = std::is_arithmetic_v<T>;
template <class T>
concept FixedRow = std::ranges::range<T> && !requires(T row)
{
    row.clear();
}; // its length is not in the file
template <class T>
concept List = std::ranges::range<T> && !FixedRow<T>;

// Never writes what the reader refuses: one stray value must not cost the whole game.
class CWriter
{
public:
    explicit CWriter(std::vector<std::byte>& bytes) : Bytes(bytes) {}

    std::uint32_t GetVersion() const { return Version; }
    void operator()(const auto&... values) { (Write(values), ...); }

private:
    template <class T> void Write(const T& value)
    {
        if constexpr (Number<T>)
        {
            const T finite = std::isfinite(value) ? value : T();
            Append(&finite, sizeof finite);
        }
        else if constexpr (std::ranges::range<T>)
        {
            if constexpr (List<T>)
            {
                Write(int(value.size()));
            }
            for (const auto& element : value)
            {
                Write(element);
            }
        }
        else
        {
            Fields(*this, const_cast<T&>(value));
        }
    }

    void Write(const std::wstring& text)
    {
        const std::u16string units = kvt::ToUtf16(text);
        const size_t count = std::min(units.size(), LongestText);
        Write(int(count));
        Append(units.data(), count * sizeof(char16_t));
    }

    template <class T> void Write(const std::optional<T>& value)
    {
        Write(std::uint8_t(value.has_value()));
        if (value)
        {
            Write(*value);
        }
    }

    template <class K, class V> void Write(const std::pair<K, V>& entry) { (*this)(entry.first, entry.second); }

    void Append(const void* data, size_t size)
    {
        const size_t end = Bytes.size();
        Bytes.resize(end + size);
        std::memcpy(Bytes.data() + end, data, size);
    }

    std::vector<std::byte>& Bytes;
};

// After its first refusal it reads nothing more; the caller asks once, at the end.
class CReader
{
public:
    CReader(std::span<const std::byte> body, std::uint32_t version) : Rest(body), FileVersion(version) {}

    std::uint32_t GetVersion() const { return FileVersion; }
    void operator()(auto&... values) { (Read(values), ...); }
    bool HasReadAll() const { return !Refused && Rest.empty(); }

private:
    template <class T> void Read(T& value)
    {
        if constexpr (Number<T>)
        {
            Take(&value, sizeof value);
            Require(std::isfinite(value));
        }
        else if constexpr (FixedRow<T>)
        {
            for (auto& element : value)
            {
                Read(element);
            }
        }
        else if constexpr (List<T>)
        {
            for (size_t left = ReadCount(Rest.size()); left > 0 && !Refused; --left)
            {
                ReadElement(value);
            }
        }
        else
        {
            Fields(*this, value);
        }
    }

    void Read(std::wstring& text)
    {
        std::u16string units(ReadCount(LongestText), u'\0');
        Take(units.data(), units.size() * sizeof(char16_t));
        text = kvt::FromUtf16(units);
    }

    template <class T> void Read(std::optional<T>& value)
    {
        const auto present = Next<std::uint8_t>();
        Require(present <= 1);
        value = present ? std::optional(Next<T>()) : std::nullopt;
    }

    template <class T> void ReadElement(std::vector<T>& list) { Read(list.emplace_back()); }
    template <class T> void ReadElement(std::set<T>& set) { set.insert(Next<T>()); }
    template <class K, class V, class Less> void ReadElement(std::map<K, V, Less>& map) { Read(map[Next<K>()]); }

    size_t ReadCount(size_t most)
    {
        const int count = Next<int>();
        return Require(count >= 0 && size_t(count) <= most) ? size_t(count) : 0;
    }

    template <class T> T Next()
    {
        T value{};
        Read(value);
        return value;
    }

    void Take(void* to, size_t size)
    {
        if (Require(size <= Rest.size()))
        {
            std::memcpy(to, Rest.data(), size);
            Rest = Rest.subspan(size);
        }
    }

    bool Require(bool condition)
    {
        Refused = Refused || !condition;
        return !Refused;
    }

    std::span<const std::byte> Rest;
    std::uint32_t FileVersion;
    bool Refused = false;
};

// ---- The head. It stays as it is in all versions: only so a later file can be told from a damaged one.

constexpr std::array<char, 4> Signature = {'P', 'L', 'Y', 'R'};

struct SHead
{
    std::array<char, 4> Signature;
    std::uint32_t Version, SaveNumber, BodySize;
    std::uint32_t Checksum; // of all other bytes of the file
};
static_assert(sizeof(SHead) == 20);

constexpr auto CrcTable = [] {
    std::array<std::uint32_t, 256> table{};
    for (std::uint32_t byte = 0; byte < table.size(); ++byte)
    {
        std::uint32_t crc = byte;
        for (int bit = 0; bit < 8; ++bit)
        {
            crc = (crc >> 1) ^ (crc & 1 ? 0xEDB88320 : 0);
        }
        table[byte] = crc;
    }
    return table;
}();

std::uint32_t GetChecksum(std::span<const std::byte> file)
{
    std::uint32_t crc = ~0u;
    for (const auto part : {file.first(offsetof(SHead, Checksum)), file.subspan(sizeof(SHead))})
    {
        for (const std::byte byte : part)
        {
            crc = CrcTable[(crc ^ std::uint32_t(byte)) & 0xFF] ^ (crc >> 8);
        }
    }
    return ~crc;
}

// ---- Repair

void RepairSlot(SProgressInfo& slot)
{
    slot.GoalStates.resize(slot.Goals.size(), GoalActive);
    for (auto i = std::ssize(slot.Goals); i-- > 0;)
    {
        if (!IsNumberedName(slot.Goals[i], L'g'))
        {
            slot.Goals.erase(slot.Goals.begin() + i);
            slot.GoalStates.erase(slot.GoalStates.begin() + i);
        }
    }
    for (std::vector<std::wstring>* pages : {&slot.BonusParts, &slot.DiaryNotes})
    {
        std::erase_if(*pages, [](Str name) { return !IsNumberedName(name, L'p'); });
    }
}

}

std::vector<std::byte> Encode(const SSave& save)
{
    std::vector<std::byte> file(sizeof(SHead));
    CWriter write(file);
    write(save.Info);

    SHead head{Signature, Version, save.Number, std::uint32_t(file.size() - sizeof(SHead))};
    std::memcpy(file.data(), &head, sizeof head);
    head.Checksum = GetChecksum(file);
    std::memcpy(file.data(), &head, sizeof head);
    return file;
}

EResult Decode(std::span<const std::byte> file, SSave& out)
{
    if (file.size() < sizeof(SHead))
    {
        return EResult::Damaged;
    }
    SHead head;
    std::memcpy(&head, file.data(), sizeof head);
    const auto body = file.subspan(sizeof head);
    if (head.Signature != Signature || head.BodySize != body.size() || head.Checksum != GetChecksum(file))
    {
        return EResult::Damaged;
    }
    if (head.Version > Version)
    {
        return EResult::LaterVersion;
    }
    SSave save{.Number = head.SaveNumber};
    CReader read(body, head.Version);
    read(save.Info);
    if (!read.HasReadAll())
    {
        return EResult::Damaged;
    }
    out = std::move(save);
    return EResult::Whole;
}

void Repair(SInfoPlayer& info)
{
    info.ProgressIndex = std::clamp(info.ProgressIndex, 0, int(info.Progress.size()) - 1);
    for (float* volume : {&info.SoundVolume, &info.EffectVolume, &info.MusicVolume, &info.VoiceoverVolume})
    {
        *volume = std::clamp(*volume, 0.0f, 1.0f);
    }
    info.HintTime = std::max(info.HintTime, 1);
    info.SkipTime = std::max(info.SkipTime, 1);
    info.ExtrasReplay.clear(); // it would open an extras screen that nobody has prepared
    std::ranges::for_each(info.Progress, RepairSlot);
}

}
