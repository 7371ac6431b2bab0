#include "Players/PlayerFile.h"

#include <cstring>
#include <filesystem>
#include <fstream>
#include <limits>

#include <gmock/gmock.h>

using namespace PlayerFile;
using testing::ElementsAre;

namespace {

// ---- A record in which every field has a value of its own. No field is named here, so a new one is filled too.

template <class T> T MakeFilled(int& counter);

struct SAnyValue
{
    int* Counter;
    template <class T> operator T() const { return MakeFilled<T>(*Counter); }
};

// As many values as the record takes.
template <class T> T FillRecord(int& counter, auto... values)
{
    if constexpr (requires { T{values..., SAnyValue{}}; })
    {
        return FillRecord<T>(counter, values..., SAnyValue{&counter});
    }
    else
    {
        return T{values...};
    }
}

template <class T> T MakeFilled(int& counter)
{
    const SAnyValue any{&counter};
    T value{};
    if constexpr (std::is_arithmetic_v<T>)
    {
        value = T(++counter);
    }
    else if constexpr (std::is_same_v<T, std::wstring>)
    {
        value = L"Луна\U0001F319" + std::to_wstring(++counter);
    }
    else if constexpr (std::is_aggregate_v<T>)
    {
        value = FillRecord<T>(counter);
    }
    else if constexpr (requires { typename T::mapped_type; })
    {
        const std::wstring key = any;
        value.emplace(key, MakeFilled<typename T::mapped_type>(counter));
    }
    else if constexpr (std::ranges::range<T>)
    {
        value.insert(value.end(), MakeFilled<typename T::value_type>(counter));
        value.insert(value.end(), MakeFilled<typename T::value_type>(counter));
    }
    else if constexpr (requires { value.has_value(); })
    {
        value = MakeFilled<typename T::value_type>(counter);
    }
    return value;
}

SSave MakeFullSave()
{
    int counter = 100; // above every default
    SSave save = MakeFilled<SSave>(counter);
    // All that is not kept:
    save.Info.PlotTimeChange = 0;
    for (SProgressInfo& slot : save.Info.Progress)
    {
        slot.LogicSave.PushInfo = {};
    }
    return save;
}

// ---- Files whose head is right although their body is not.

using Bytes = std::vector<std::byte>;
constexpr size_t VersionAt = 4, SizeAt = 12, ChecksumAt = 16, BodyAt = 20;

template <class T> void Put(Bytes& file, size_t at, T value)
{
    std::memcpy(&file.at(at), &value, sizeof value);
}

Bytes Sealed(Bytes file)
{
    Put(file, SizeAt, uint32_t(file.size() - BodyAt));
    uint32_t crc = ~0u;
    for (size_t i = 0; i < file.size(); i = i + 1 == ChecksumAt ? BodyAt : i + 1)
    {
        crc ^= uint32_t(file[i]);
        for (int bit = 0; bit < 8; ++bit)
        {
            crc = crc & 1 ? (crc >> 1) ^ 0xEDB88320 : crc >> 1;
        }
    }
    Put(file, ChecksumAt, ~crc);
    return file;
}

}

TEST(PlayerFile, EveryFieldComesBack)
{
    const SSave save = MakeFullSave();
    SSave read;
    ASSERT_EQ(Decode(Encode(save), read), EResult::Whole);
    EXPECT_EQ(read.Number, save.Number);
    EXPECT_TRUE(read.Info == save.Info) << "A field of the player's records is missing in Fields of PlayerFile.cpp";
}

TEST(PlayerFile, LayoutOfVersion2StaysAsPlayersHaveItOnTheirDisks)
{
    const Bytes file = Encode(MakeFullSave());
    uint32_t checksum = 0;
    std::memcpy(&checksum, &file[ChecksumAt], sizeof checksum);
    EXPECT_EQ(checksum, 1682039098u) << "Another layout needs another version. Put a save of the old one into the "
                                        "folder Saves: it must still be read";
}

TEST(PlayerFile, TheSavesOfAllVersionsOpen)
{
    for (const auto& entry : std::filesystem::directory_iterator(SAVES_FOLDER))
    {
        std::ifstream file(entry.path(), std::ios::binary);
        const std::string content(std::istreambuf_iterator<char>(file), {});
        SSave read;
        EXPECT_EQ(Decode(std::as_bytes(std::span(content)), read), EResult::Whole) << entry.path();
        EXPECT_EQ(read.Info.Name, L"Anna");
        EXPECT_GT(read.Info.TotalTime, 0);
    }
}

TEST(PlayerFile, LaterVersionIsToldFromDamage)
{
    Bytes file = Encode({});
    SSave read;
    Put(file, VersionAt, 1000);
    EXPECT_EQ(Decode(file, read), EResult::Damaged);
    EXPECT_EQ(Decode(Sealed(file), read), EResult::LaterVersion);
}

TEST(PlayerFile, NonsenseUnderARightChecksumIsRefusedAndNothingOfItUsed)
{
    const double totalTime = 7;
    const Bytes good = Encode({{.Name = L"Anna", .TotalTime = totalTime}});
    const size_t totalTimeAt =
        std::ranges::search(good, std::as_bytes(std::span(&totalTime, 1))).begin() - good.begin();
    const std::function<void(Bytes&)> faults[] = {
        [](Bytes& file) { file.pop_back(); },
        [](Bytes& file) { file.push_back({}); },
        [](Bytes& file) { Put(file, BodyAt, -1); },
        [](Bytes& file) { Put(file, BodyAt, std::numeric_limits<int>::max()); },
        [&](Bytes& file) { Put(file, totalTimeAt, std::numeric_limits<double>::infinity()); },
        [](Bytes& file) {
            Put(file, BodyAt, 1001);
            file.insert(file.begin() + BodyAt + 4, (1001 - 4) * sizeof(char16_t), std::byte('a'));
        },
    };
    SSave read;
    for (const auto& putIn : faults)
    {
        Bytes file = good;
        putIn(file);
        EXPECT_EQ(Decode(Sealed(file), read), EResult::Damaged) << "fault " << &putIn - faults;
        EXPECT_EQ(read.Info.Name, L"");
    }
    EXPECT_EQ(Decode(Sealed(good), read), EResult::Whole);
}

TEST(PlayerFile, StrayValueDoesNotCostTheGame)
{
    SSave save{{.Name = L"Anna", .LastPredmet = std::wstring(5000, L'x')}};
    save.Info.SetBackFloat(L"Back_1.xml", L"S_Wheel", L"", std::numeric_limits<float>::quiet_NaN());
    SSave read;
    ASSERT_EQ(Decode(Encode(save), read), EResult::Whole);
    EXPECT_EQ(read.Info.Name, L"Anna");
}

TEST(PlayerFile, RepairLeavesNothingThatCouldHurt)
{
    SInfoPlayer info{.ProgressIndex = 5, .SoundVolume = -1, .MusicVolume = 7, .HintTime = 0, .SkipTime = -3};
    info.ExtrasReplay = L"BonusPart";
    SProgressInfo& slot = info.Progress[3];
    slot.Goals = {L"../x", L"g002", L"g003"};
    slot.GoalStates = {1, 2};
    slot.DiaryNotes = {L"p001", L"p/..", L"", L"g001"};
    slot.BonusParts = {L"p00%s", L"p009"};

    Repair(info);

    EXPECT_EQ(info.ProgressIndex, 4);
    EXPECT_THAT((std::array{info.SoundVolume, info.MusicVolume, info.EffectVolume}), ElementsAre(0, 1, 0.8f));
    EXPECT_THAT((std::array{info.HintTime, info.SkipTime}), ElementsAre(1, 1));
    EXPECT_EQ(info.ExtrasReplay, L"");
    EXPECT_THAT(slot.Goals, ElementsAre(L"g002", L"g003"));
    EXPECT_THAT(slot.GoalStates, ElementsAre(2, 1));
    EXPECT_THAT(slot.DiaryNotes, ElementsAre(L"p001"));
    EXPECT_THAT(slot.BonusParts, ElementsAre(L"p009"));
}
