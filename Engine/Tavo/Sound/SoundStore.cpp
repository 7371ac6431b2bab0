#include "Tavo/Sound/SoundStore.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Sound/MediaReader.h"

#include <algorithm>

namespace kvtgame {

namespace {

constexpr float ShortLength = 10;                     // seconds; longer sounds are read while they play
constexpr size_t Room = (16 << 20) / sizeof(int16_t); // samples

}

CSoundSamples::CSoundSamples(Kept samples) : Samples(std::move(samples)) {}
CSoundSamples::CSoundSamples(std::unique_ptr<CMediaReader> file) : File(std::move(file)) {}
CSoundSamples::~CSoundSamples() = default;

size_t CSoundSamples::Read(std::span<int16_t> samples)
{
    if (File)
    {
        return File->ReadSamples(samples);
    }
    const size_t count = std::min(samples.size(), Samples->size() - Place);
    std::copy_n(Samples->begin() + Place, count, samples.begin());
    Place += count;
    return count;
}

bool CSoundSamples::Rewind()
{
    Place = 0;
    return !File || File->Rewind();
}

size_t CSoundSamples::GoBack(size_t count)
{
    const size_t possible = File ? 0 : std::min(count, Place);
    Place -= possible;
    return possible;
}

std::unique_ptr<CSoundSamples> CSoundStore::Open(const std::wstring& file)
{
    if (auto* entry = kvt::Lookup(Entries, file))
    {
        entry->LastUse = ++Uses;
        return std::make_unique<CSoundSamples>(entry->Samples);
    }
    auto reader = std::make_unique<CMediaReader>();
    if (!reader->OpenSound(file))
    {
        return nullptr;
    }
    const float length = reader->GetLength();
    if (length > 0 && length < ShortLength)
    {
        return std::make_unique<CSoundSamples>(Keep(file, *reader));
    }
    return std::make_unique<CSoundSamples>(std::move(reader));
}

CSoundSamples::Kept CSoundStore::Keep(const std::wstring& file, CMediaReader& reader)
{
    // Room for what the file says and a little more, taken at once: fresh memory takes longer than the decoding. A file
    // may be longer than it says: what goes beyond ten seconds is cut off.
    constexpr size_t second = size_t(CMediaReader::Rate) * 2, most = size_t(ShortLength) * second;
    auto samples = std::make_shared<std::vector<int16_t>>();
    size_t count = 0, room = size_t(reader.GetLength() * float(CMediaReader::Rate)) * 2 + second / 10;
    do
    {
        samples->resize(room);
        count += reader.ReadSamples(std::span(*samples).subspan(count));
        room += second;
    } while (count == samples->size() && count < most);
    samples->resize(std::min(count, most));
    if (samples->capacity() > count + second) // it is shorter than it says
    {
        samples->shrink_to_fit();
    }
    MakeRoom(samples->size());
    Size += samples->size();
    Entries[file] = {samples, ++Uses};
    return samples;
}

void CSoundStore::MakeRoom(size_t count)
{
    while (Size + count > Room && !Entries.empty())
    {
        const auto oldest =
            std::ranges::min_element(Entries, {}, [](const auto& entry) { return entry.second.LastUse; });
        Size -= oldest->second.Samples->size();
        Entries.erase(oldest);
    }
}

}
