// The built game with one file missing or cut in half: it never crashes or hangs, and the saved game keeps what it
// holds. ONE_BY_ONE=<pattern of paths> in the environment harms each of these files in turn, in place of the usual few.
//
// A start is most of the work, so there is one for all: each file is harmed in a copy of the process, made just before
// the program would read it.

#include "Benches/RandomPlayer.h"
#include "Benches/SceneInside.h"
#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/BasePlayers.h"
#include "Players/PlayerSaver.h"
#include "Support/BuiltGame.h"
#include "Support/OpenedFiles.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Particles/ParticleEffect.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <set>
#include <sys/wait.h>
#include <unistd.h>

#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

namespace {

namespace fs = std::filesystem;

// "Data/Level/Back_14.S_Fon.png" and "Back_14_anim.xml" belong to Back_14. What belongs to no place is used in the
// first that names it.
std::wstring FindPlace(const fs::path& file)
{
    static const std::map<std::string, std::string> places = [] {
        std::map<std::string, std::string> all;
        for (const char* folder : {"Data/Level", "DataCE/Level", "Data/Regions", "DataCE/Regions"})
        {
            for (const fs::path& path : fs::directory_iterator(BuiltGameFolder() / folder))
            {
                const std::string name = path.stem();
                if (path.extension() == ".xml" && name.starts_with("Back_") && !name.ends_with("_anim") &&
                    !name.ends_with("_form"))
                {
                    std::ostringstream text;
                    text << std::ifstream(path).rdbuf();
                    all[name] = text.str();
                }
            }
        }
        return all;
    }();
    const std::string name = file.filename(), stem = name.substr(0, name.find('.'));
    const auto owns = [&](const auto& place) { return stem == place.first || stem.starts_with(place.first + "_"); };
    const auto names = [&](const auto& place) { return place.second.find(stem) != std::string::npos; };
    if (const auto owner = std::find_if(places.rbegin(), places.rend(), owns); owner != places.rend())
    {
        return kvt::FromUtf8(owner->first) + L".xml"; // the longest of such names: it comes last
    }
    const auto user = std::ranges::find_if(places, names);
    return kvt::FromUtf8(user == places.end() ? "Back_2" : user->first) + L".xml";
}

bool IsOfWindow(const fs::path& file)
{
    return file.string().find("/Interface/") != std::string::npos;
}

// True in a copy of this process, which goes on alone. The other one waits until it ends, and hears of what.
bool IsCopy(std::string& end)
{
    std::fflush(nullptr);
    const pid_t copy = fork();
    if (copy == 0)
    {
        // In a copy OpenGL does nothing until it gets the window anew.
        SDL_Window* window = SDL_GL_GetCurrentWindow();
        const SDL_GLContext context = SDL_GL_GetCurrentContext();
        SDL_GL_MakeCurrent(nullptr, nullptr);
        SDL_GL_MakeCurrent(window, context);
        return true;
    }
    int status = 0;
    waitpid(copy, &status, 0);
    end = WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : status == 0 ? "" : "failed";
    return false;
}

// It has none of the threads that closing the program waits for.
[[noreturn]] void EndCopy()
{
    std::fflush(nullptr);
    _exit(testing::Test::HasFailure());
}

constexpr std::wstring_view Extras = L"2"; // the episode

void HearSound(CGameBench&, const fs::path& file)
{
    kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance();
    const int owner = 0;
    sounds->Play(file.stem().wstring(), {.Owner = &owner});
    while (sounds->IsPlaying(file.stem().wstring(), &owner)) // to its end, where a cut file is noticed
    {
        sounds->Mix(1);
    }
}

void WatchFilm(CGameBench& game, const fs::path& file)
{
    g_pLogic->GetEpisod()->ExecuteAction(
        {.Operation = Op::Run, .Type = ActionType::Rolik, .par1 = file.stem().wstring()}, RunType::Run, false);
    game.Run(20);
}

void HearDialog(CGameBench& game, const fs::path& file)
{
    Inside(*GetView())
        .ExecuteAction({.Operation = Op::Add, .Type = ActionType::Dialog, .par1 = file.wstring()}, RunType::Run, false);
    game.Run(20);
}

void ReadNote(CGameBench& game, const fs::path& file)
{
    SProgressInfo& story = TempPlayer.GetCurrentProgress();
    story.DiaryOpened = 1;
    const std::wstring name = file.stem().wstring();
    story.DiaryNotes = {name.substr(name.find(L'p'), std::size(L"p003") - 1)}; // "p003", "Note_p003.S_Map"
    CStoryPlayer(game, EPace::Hurried).WaitForHerTurn();
    constexpr kvtmath::Vec3 diaryButton{-452, 0, -290};
    game.Click(diaryButton);
    game.Run(2);
}

void SeeParticles(CGameBench&, const fs::path& file)
{
    ParticleEngine::CParticleEffect effect;
    effect.LoadEffect((file.parent_path() / file.stem()).wstring(), KVT_LM_GEOMETRY | KVT_LM_TEXTURES);
}

// What a file is for, by its folder.
struct SKind
{
    std::string_view Folder;
    void (*Use)(CGameBench& game, const fs::path& file);
};
constexpr SKind Kinds[] = {{"Sounds", HearSound},   {"Video", WatchFilm}, {"Roliki", WatchFilm},
                           {"Dialogs", HearDialog}, {"Note", ReadNote},   {"Particles", SeeParticles}};

// Somebody visits the place anew, and hears, gets and sees whatever has the name of the file.
void Use(CGameBench& game, const fs::path& file)
{
    if (!game.IsRunning())
    {
        return;
    }
    const std::wstring place = FindPlace(file), episode = FindEpisodeOf(place), name = file.stem().wstring();
    const bool extra = episode == Extras; // begins in its place
    if ((!g_pLogic->GetEpisod() && !BeginEpisode(game, episode, {.Replayed = extra ? GetReplayName(place) : L""})) ||
        (!extra && !JumpTo(game, place, true)))
    {
        return;
    }
    GiveItem(name.substr(0, name.find(L'.')));
    game.Run(0.5f);
    const std::string folder = name.starts_with(L"Note_") ? "Note" : file.parent_path().filename().string();
    const auto kind = std::ranges::find(Kinds, folder, &SKind::Folder);
    if (kind != std::end(Kinds) && GetView())
    {
        kind->Use(game, file);
    }
}

struct DamagedFile : testing::Test
{
    // When the program reads a file for the first time.
    enum EReading
    {
        BeforeStart, // before it has a window
        BeforeMenu,
        BeforePlay,
        InPlay,
        ReadingCount
    };
    using Files = std::vector<fs::path>;

    struct SHarm
    {
        fs::path File;
        bool Cut; // else it is missing
        std::shared_ptr<COpenedFiles> Opened;
    };

    DamagedFile()
    {
        setenv("LP_NUM_THREADS", "0", 1); // the copy of a process has only one thread
        const uint32_t dot = 0xFFFFFFFF;
        STestPicture{.Width = 1, .Height = 1, .Pixels = {dot}}.Save(Notes.Get() / "Dot.png");
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(Data.Get()))
        {
            if (!entry.is_directory())
            {
                Restore(entry.path().lexically_relative(Data.Get()));
            }
        }
    }

    // All other pictures are a dot: unpacking them would be nine tenths of the work.
    void Restore(const fs::path& file) const
    {
        const bool picture = file.extension() == ".png" || file.extension() == ".jpg";
        Data.Remove(file);
        LinkFile(picture ? Notes.Get() / "Dot.png" : BuiltGameFolder() / file, Data.Get() / file);
    }

    fs::path GetSaves() const { return Home.Get() / "Quillmoss Games" / "OverdueMoon_CE"; }

    void RestoreSaves() const
    {
        fs::remove_all(GetSaves());
        fs::copy(Notes.Get() / "Saves", GetSaves(), fs::copy_options::recursive);
    }

    // A new player, who plays a little. Leaves her game, and lists of what was read until then.
    void BeginStory() const
    {
        COpenedFiles opened(BuiltGameFolder());
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(BuiltGameFolder()))
        {
            if (entry.is_directory())
            {
                opened.Watch(entry);
            }
        }
        const auto note = [&](EReading when) {
            std::string files;
            for (const fs::path& file : opened.Take())
            {
                files += file.string() + '\n';
            }
            Notes.Write(std::to_string(when), files);
        };
        CGameBench game(Home.Get(), {.BeforeStart = [&] { note(BeforeStart); }});
        game.GoToMainMenu();
        note(BeforeMenu);
        game.GoToGameAsNewPlayer();
        CRandomPlayer(game, 1).ReturnToScene();
    }

    std::array<Files, ReadingCount> FindFiles(const std::string& pattern) const
    {
        std::array<std::string, BeforePlay> read;
        std::ranges::generate(read, [&, when = 0]() mutable { return '\n' + Notes.Read(std::to_string(when++)); });
        std::array<Files, ReadingCount> files;
        const testing::Matcher<std::string> chosen = testing::ContainsRegex(pattern);
        for (const fs::path& path : std::set<fs::path>(fs::recursive_directory_iterator(BuiltGameFolder()), {}))
        {
            const std::string file = path.lexically_relative(BuiltGameFolder());
            if (!fs::is_directory(path) && file.starts_with("Data") && chosen.Matches(file))
            {
                const auto lists = [&](const std::string& list) { return list.find('\n' + file + '\n') != list.npos; };
                auto when = size_t(std::ranges::find_if(read, lists) - read.begin());
                when = when == BeforePlay && !IsOfWindow(file) ? size_t(InPlay) : when;
                files[when].push_back(file);
            }
        }
        return files;
    }

    void Note(const std::string& fault) const
    {
        std::puts(fault.c_str());
        std::ofstream(Notes.Get() / "Faults", std::ios::app) << fault << '\n';
    }
    void Note(const SHarm& harm, const std::string& what) const
    {
        Note((harm.Cut ? "cut: " : "missing: ") + harm.File.string() + ": " + what);
    }

    // Each harm is done in a copy of this process, and only there answered.
    std::optional<SHarm> HarmEach(const Files& files) const
    {
        for (const fs::path& file : files)
        {
            for (const bool cut : {true, false})
            {
                SHarm harm{file, cut, {}};
                std::string end;
                if (IsCopy(end))
                {
                    constexpr int longest = 200; // seconds; then it counts as hung
                    alarm(longest);
                    const std::string bytes = ReadWhole(file);
                    Data.Remove(file);
                    if (cut)
                    {
                        Data.Write(file, std::string_view(bytes).substr(0, bytes.size() / 2));
                    }
                    else
                    {
                        ForgetMissingFiles();
                    }
                    harm.Opened = std::make_shared<COpenedFiles>(Data.Get() / file.parent_path());
                    return harm;
                }
                Restore(file);
                RestoreSaves();
                if (!end.empty())
                {
                    Note(harm, end);
                }
            }
        }
        return {};
    }

    // As if the program had been started without them.
    void ForgetMissingFiles() const
    {
        if (const kvtfile::CFileSystem* old = kvtfile::CFileSystem::Get())
        {
            auto* files = new kvtfile::CFileSystem(Data.Get()); // for good: it is in the old one's place
            files->SetLanguage(old->GetLanguage());
            files->SetUserFolder(old->GetUserFolder());
        }
    }

    static std::string ReadWhole(const fs::path& file)
    {
        std::ostringstream bytes;
        bytes << std::ifstream(BuiltGameFolder() / file, std::ios::binary).rdbuf();
        return bytes.str();
    }

    // In each episode that has places which use these files.
    std::optional<SHarm> HarmInPlay(CGameBench& game, const Files& files) const
    {
        std::map<std::wstring, Files> filesOfEpisode;
        for (const fs::path& file : files)
        {
            filesOfEpisode[FindEpisodeOf(FindPlace(file))].push_back(file);
        }
        for (const auto& [episode, itsFiles] : filesOfEpisode)
        {
            std::string end;
            if (IsCopy(end))
            {
                // Of the extras each is an episode of its own, which begins after the harm.
                if (episode != Extras && !BeginEpisode(game, episode))
                {
                    Note("Episode " + kvt::ToUtf8(episode) + " does not begin");
                }
                game.Log().Clear();
                return HarmEach(itsFiles);
            }
            if (!end.empty())
            {
                Note("Episode " + kvt::ToUtf8(episode) + ": " + end);
            }
        }
        return {};
    }

    void Play(CGameBench& game, const SHarm& harm) const
    {
        Use(game, harm.File);
        if (g_pLogic && g_pLogic->IsStarted())
        {
            g_pLogic->SaveProgress();
        }
        SavePlayerInfo();
        if (const std::string loss = FindLoss(); !loss.empty())
        {
            Note(harm, loss);
        }
        if (IsOfWindow(harm.File))
        {
            constexpr int deeds = 50; // among them each button of the panel
            CRandomPlayer(game, 1).Play(deeds);
        }
        if (harm.Cut)
        {
            CheckLog(game.Log(), harm);
        }
    }

    // Whoever reads a cut file says so.
    void CheckLog(const kvtcore::CLogCapture& log, const SHarm& harm) const
    {
        const std::wstring name = harm.File.stem().wstring(), stem = name.substr(0, name.find(L'.'));
        const auto tells = [&](const auto& entry) {
            return entry.Kind != kvtcore::ELogKind::Info && entry.Text.find(stem) != std::wstring::npos;
        };
        if (!harm.Opened->Take().contains(harm.File.filename()))
        {
            std::printf("nobody has read %s\n", harm.File.c_str());
        }
        else if (std::ranges::none_of(log.GetEntries(), tells))
        {
            Note(harm, "nothing in the log");
        }
    }

    static SInfoPlayer ReadPlayer(const fs::path& saves)
    {
        SInfoPlayer player;
        CBasePlayers players(saves);
        players.Load();
        return players.HasBrokenFiles() || players.FindPlayer(L"Anna", player) < 0 ? SInfoPlayer{} : player;
    }

    // In the saved game; empty: nothing.
    std::string FindLoss() const
    {
        const SProgressInfo before = ReadPlayer(Notes.Get() / "Saves").Progress[ProgressSlot::MainStory];
        const SProgressInfo after = ReadPlayer(GetSaves()).Progress[ProgressSlot::MainStory];
        const auto count = [](const SProgressInfo& story) {
            return std::array{story.Goals.size(), story.LogicSave.Simple.size(), story.LogicSave.Backs.size()};
        };
        const bool kept = after.EpisodName == before.EpisodName &&
                          std::ranges::equal(count(after), count(before), std::greater_equal());
        return kept ? "" : "the saved game has lost something";
    }

    const CAlteredGame Data;
    const CTestFolder Home, Notes;
};

TEST_F(DamagedFile, NeverEndsOrSpoilsTheGame)
{
    std::string end;
    if (IsCopy(end))
    {
        BeginStory();
        EndCopy();
    }
    ASSERT_EQ(end, "");
    ASSERT_THAT(Notes.Read(std::to_string(BeforeMenu)), testing::HasSubstr("Steps.xml"));
    fs::copy(GetSaves(), Notes.Get() / "Saves", fs::copy_options::recursive);
    ASSERT_NE(ReadPlayer(GetSaves()).Progress[ProgressSlot::MainStory].EpisodName, L"");
    const char* chosen = std::getenv("ONE_BY_ONE");
    const auto files = FindFiles(chosen ? chosen : R"(/(Back_3\.(KVTM|S_Fon\.png)|(Steps|Map)\.xml|B42_Bell\.ogg)$)");
    if (IsCopy(end))
    {
        testing::TestPartResultArray complaints; // of the bench, when a button is missing or the game does not start
        const testing::ScopedFakeTestPartResultReporter deaf(&complaints);
        std::optional<SHarm> harm = HarmEach(files[BeforeStart]);
        const auto beforeStart = [&] { harm = harm ? harm : HarmEach(files[BeforeMenu]); };
        CGameBench game(Home.Get(), {.Data = Data.Get(), .BeforeStart = beforeStart});
        if (!harm)
        {
            if (!game.GoToMainMenu())
            {
                Note("The whole game does not start");
            }
            harm = HarmEach(files[BeforePlay]);
        }
        if (!harm)
        {
            harm = HarmInPlay(game, files[InPlay]);
        }
        if (harm)
        {
            Play(game, *harm);
        }
        EndCopy();
    }
    EXPECT_EQ(end, "");
    EXPECT_EQ(Notes.Read("Faults"), "");
}

}
