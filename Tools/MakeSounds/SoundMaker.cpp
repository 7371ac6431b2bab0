#include "MakeSounds/SoundMaker.h"

#include "MakeSounds/Music.h"
#include "Support/ChildProcess.h"

#include <algorithm>
#include <iostream>
#include <sstream>
#include <thread>

namespace fs = std::filesystem;

static const std::string AtGameRate = "--rate=" + std::to_string(GameRate);

CSoundMaker::CSoundMaker(fs::path list, fs::path output)
    : List(std::move(list)), Output(std::move(output)), Copy(Output / List.filename()), Workshop(Output / ".new")
{}

bool CSoundMaker::Make()
{
    const auto recipes = ReadSoundList(List, std::cerr);
    if (!recipes)
        return false;

    const std::vector<SSoundRecipe> made = ReadMade();
    std::vector<SSoundRecipe> changed;
    std::ranges::copy_if(*recipes, std::back_inserter(changed),
                         [&](const auto& recipe) { return !IsMade(recipe, made); });

    fs::remove_all(Workshop);
    fs::create_directories(Workshop);
    const bool success = MakeFiles(changed);
    if (success)
        Replace(*recipes, made, changed);
    fs::remove_all(Workshop);
    return success;
}

std::vector<SSoundRecipe> CSoundMaker::ReadMade() const
{
    if (!fs::exists(Copy))
        return {};
    std::ostringstream ignored; // a copy that cannot be read only means that everything is made anew
    return ReadSoundList(Copy, ignored).value_or(std::vector<SSoundRecipe>{});
}

bool CSoundMaker::IsMade(const SSoundRecipe& recipe, const std::vector<SSoundRecipe>& made) const
{
    const bool sameRecipe = std::ranges::any_of(made, [&](const auto& old) {
        return old.File == recipe.File && old.Layers == recipe.Layers && old.Effects == recipe.Effects;
    });
    const fs::path file = Output / recipe.File;
    // A newer version of this program may make another file from the same recipe.
    return sameRecipe && recipe.Notes.empty() && fs::exists(file) &&
           fs::last_write_time(file) >= fs::last_write_time("/proc/self/exe");
}

bool CSoundMaker::MakeFiles(const std::vector<SSoundRecipe>& recipes)
{
    std::atomic<size_t> next = 0;
    std::atomic<bool> success = true;
    const auto work = [&] {
        for (size_t i; (i = next++) < recipes.size();)
            if (!MakeFile(recipes[i]))
                success = false;
    };

    const size_t cores = std::max(std::thread::hardware_concurrency(), 1u); // 0: not known
    std::vector<std::jthread> workers(std::min(cores, recipes.size()));
    for (std::jthread& worker : workers)
        worker = std::jthread(work);
    workers.clear();
    return success;
}

bool CSoundMaker::MakeFile(const SSoundRecipe& recipe)
{
    const std::string file = Workshop / recipe.File;
    Words output{AtGameRate};
    if (file.ends_with(".flac"))
        output.insert(output.end(), {"--bits", "16"}); // not the 24 of sox's own work, which nobody hears
    output.push_back(file);
    if (!recipe.Notes.empty())
        return MakeMusic(recipe, output);
    if (recipe.Layers.size() == 1 && recipe.Effects.empty())
    {
        output.insert(output.begin(), "-n");
        return RunSox(recipe, output, recipe.Layers[0]);
    }

    Words mix;
    for (const Words& layer : recipe.Layers)
    {
        const std::string part = file + '.' + std::to_string(mix.size()) + ".wav";
        Words stereo = layer;
        stereo.insert(stereo.end(), {"channels", "2"}); // a mono layer would sound on the left only
        if (!RunSox(recipe, {"-n", AtGameRate, part}, stereo))
            return false;
        mix.insert(mix.end(), {"--volume", "1", part}); // sox would divide each by the number of layers
    }
    if (recipe.Layers.size() > 1)
        mix.insert(mix.begin(), {"--combine", "mix"});
    mix.insert(mix.end(), output.begin(), output.end());
    return RunSox(recipe, mix, recipe.Effects);
}

bool CSoundMaker::MakeMusic(const SSoundRecipe& recipe, const Words& output)
{
    const auto passes = [&](const std::string& fault) {
        if (!fault.empty())
            Tell(recipe, fault);
        return fault.empty();
    };
    const std::string played = Workshop / (recipe.File + ".played.f32"), whole = Workshop / (recipe.File + ".f32");
    if (!passes(PlayNotes(List.parent_path() / recipe.Notes, played)) ||
        !RunSox(recipe, {AtGameRate, "--channels=2", played, whole}, recipe.Effects))
        return false;

    Samples samples = ReadSamples(whole);
    if (recipe.Loop > 0)
        samples = FoldIntoLoop(samples, recipe.Loop);
    if (!passes(MakeEquallyLoud(samples)))
        return false;
    WriteSamples(whole, samples);

    Words files{AtGameRate, "--channels=2", whole};
    files.insert(files.end(), output.begin(), output.end());
    return RunSox(recipe, files, {});
}

bool CSoundMaker::RunSox(const SSoundRecipe& recipe, const Words& files, const Words& effects)
{
    // -R: the same noise each time, or a short one would be up to 5 dB louder or softer than the Volume measured for it.
    // Without dither: sounds are kept compressed, and it would clip what is at full level.
    Words arguments{"sox", "-R", "--no-dither", "--single-threaded"};
    arguments.insert(arguments.end(), files.begin(), files.end());
    arguments.insert(arguments.end(), effects.begin(), effects.end());
    CChildProcess sox(arguments);
    const bool success = sox.Finish();
    if (!success || !sox.GetMessages().empty())
        Tell(recipe, sox.GetMessages());
    return success;
}

void CSoundMaker::Tell(const SSoundRecipe& recipe, const std::string& message)
{
    const std::lock_guard lock(ErrorLock);
    std::cerr << List.string() << ':' << recipe.Row << ": sound \"" << recipe.Sound << "\": " << message << '\n';
}

void CSoundMaker::Replace(const std::vector<SSoundRecipe>& recipes, const std::vector<SSoundRecipe>& made,
                          const std::vector<SSoundRecipe>& changed)
{
    // From here to the end the old list no longer tells the truth about the files beside it.
    fs::remove(Copy);
    for (const SSoundRecipe& old : made)
    {
        const bool stays = std::ranges::any_of(recipes, [&](const auto& recipe) { return recipe.File == old.File; });
        const bool ready = fs::exists(List.parent_path() / old.File); // copied here by another step of the build
        if (!stays && !ready)
            fs::remove(Output / old.File);
    }
    for (const SSoundRecipe& recipe : changed)
        fs::rename(Workshop / recipe.File, Output / recipe.File);
    fs::copy_file(List, Copy);
}
