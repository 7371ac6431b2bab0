#include "MakeSounds/Music.h"

#include "Support/ChildProcess.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <numeric>

namespace fs = std::filesystem;

namespace {
constexpr auto Instruments = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";
constexpr double Loudness = 0.063; // root mean square: 24 dB below full level, which leaves room for a plucked string

// abc2midi tells its complaints among its chatter and reports success all the same.
std::string FindComplaint(const std::string& messages)
{
    const size_t start = std::min(messages.find("Error"), messages.find("Warning"));
    return start == std::string::npos ? "" : messages.substr(start, messages.find('\n', start) - start);
}
}

std::string PlayNotes(const fs::path& notes, const fs::path& played)
{
    if (!fs::exists(notes))
        return "there is no " + notes.filename().string() + " beside the list";

    const std::string midi = played.string() + ".mid";
    CChildProcess reader({"abc2midi", fs::absolute(notes), "-o", midi}, CChildProcess::EInput::None,
                         CChildProcess::EOutput::Kept);
    const bool read = reader.Finish();
    if (const std::string complaint = FindComplaint(reader.GetMessages()); !read || !complaint.empty())
        return notes.filename().string() + ": " + (complaint.empty() ? reader.GetMessages() : complaint);

    // Only the instruments that are played are unpacked. The room is left to the recipe.
    std::vector<std::string> arguments =
        SplitWords("fluidsynth --quiet --no-shell --no-midi-in --reverb=0 --chorus=0 --gain=0.5 --audio-file-type=raw "
                   "--audio-file-format=float -o synth.dynamic-sample-loading=1 -o synth.lock-memory=0");
    arguments.insert(arguments.end(), {"--sample-rate=" + std::to_string(GameRate), "--fast-render=" + played.string(),
                                       Instruments, midi});
    CChildProcess player(arguments);
    return player.Finish() && fs::exists(played) ? "" : "fluidsynth failed: " + player.GetMessages();
}

Samples ReadSamples(const fs::path& file)
{
    Samples samples(fs::file_size(file) / sizeof(float));
    std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(samples.data()), samples.size() * sizeof(float));
    return samples;
}

void WriteSamples(const fs::path& file, std::span<const float> samples)
{
    std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(samples.data()), samples.size_bytes());
}

Samples FoldIntoLoop(std::span<const float> samples, double seconds)
{
    Samples round(2 * std::lround(seconds * GameRate));
    for (size_t i = 0; i < samples.size(); ++i)
        round[i % round.size()] += samples[i];
    return round;
}

std::string MakeEquallyLoud(Samples& samples)
{
    const double power = std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0);
    if (power == 0)
        return "its notes are silent";
    const double gain = Loudness / std::sqrt(power / samples.size());
    for (float& sample : samples)
        sample *= gain;
    const bool clips = std::ranges::any_of(samples, [](float sample) { return std::abs(sample) >= 1; });
    return clips ? "its loudest notes stand too far above the others" : "";
}
