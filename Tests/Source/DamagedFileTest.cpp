// The built game with one file missing or cut in half: it never crashes or hangs, and the saved game stays what it was.
// ONE_BY_ONE=<pattern of paths> in the environment harms each of these files in turn, in place of the usual few.

#include "Benches/RandomPlayer.h"
#include "Benches/Shortcuts.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/BasePlayers.h"
#include "Support/BuiltGame.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <set>
#include <sys/wait.h>
#include <unistd.h>

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

namespace {

namespace fs = std::filesystem;

// "Data/Level/Back_14.S_Fon.png" belongs to Back_14. What belongs to no place is used in the first that names it.
std::wstring FindPlace(const fs::path& file)
{
    static const std::map<std::wstring, std::string> places = [] {
        std::map<std::wstring, std::string> all;
        for (const char* folder : {"Data/Level", "DataCE/Level", "Data/Regions", "DataCE/Regions"})
        {
            for (const fs::path& path : fs::directory_iterator(BuiltGameFolder() / folder))
            {
                if (path.extension() == ".xml" && path.filename().string().starts_with("Back_"))
                {
                    std::ostringstream text;
                    text << std::ifstream(path).rdbuf();
                    all[path.stem().wstring()] = text.str();
                }
            }
        }
        return all;
    }();
    const std::string name = file.filename(), stem = name.substr(0, name.find('.'));
    if (places.contains(kvt::FromUtf8(stem)))
    {
        return kvt::FromUtf8(stem) + L".xml";
    }
    const auto names = [&](const auto& place) { return place.second.find(stem) != std::string::npos; };
    const auto user = std::ranges::find_if(places, names);
    return (user == places.end() ? L"Back_2" : user->first) + L".xml";
}

// The game reads it anew each time. All others are harmed before the game starts.
bool IsReadWhenUsed(const fs::path& file)
{
    return std::set<std::string>{".png", ".jpg", ".ogg", ".flac", ".ogv"}.contains(file.extension()) &&
           file.string().find("Interface") == std::string::npos;
}

// Somebody visits the place anew, and hears, gets and sees whatever has the name of the file. False: she is not let in.
bool Use(CGameBench& game, const fs::path& file)
{
    const std::wstring place = FindPlace(file), name = file.stem().wstring();
    if (!game.IsRunning() || (!g_pLogic->GetEpisod() && !BeginEpisode(game, FindEpisodeOf(place))) ||
        !JumpTo(game, place, true))
    {
        return false;
    }
    CGlobalGameSoundSystemGetInstance()->Play(name);
    GiveItem(name.substr(0, name.find(L'.')));
    game.Run(0.5f);
    if (file.extension() == ".ogv" && g_pLogic->GetEpisod())
    {
        g_pLogic->GetEpisod()->ExecuteAction({.Operation = Op::Run, .Type = ActionType::Rolik, .par1 = name},
                                             RunType::Run, 0);
        game.Run(20);
    }
    return true;
}

SInfoPlayer ReadSave(const fs::path& home)
{
    SInfoPlayer player;
    CBasePlayers players(home / "Quillmoss Games" / "OverdueMoon_CE");
    players.Load();
    EXPECT_FALSE(players.HasBrokenFiles());
    EXPECT_GE(players.FindPlayer(L"Anna", player), 0);
    return player;
}

// In a process of its own, which may crash. Empty: nothing has happened to it, and no test failed there.
std::string FindEnd(const std::function<void()>& play)
{
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0)
    {
        play();
        std::fflush(nullptr);
        _exit(testing::Test::HasFailure());
    }
    int status = 0;
    waitpid(child, &status, 0);
    return WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : status == 0 ? "" : "failed";
}

struct DamagedFile : testing::Test
{
    DamagedFile() { LinkBuiltGame(Data.Get()); }

    void Harm(const fs::path& file, bool cut) const
    {
        const std::string bytes = Data.Read(file);
        fs::remove(Data.Get() / file); // or the writing would go through the link
        if (cut)
        {
            Data.Write(file, std::string_view(bytes).substr(0, bytes.size() / 2));
        }
    }

    void Restore(const fs::path& file) const
    {
        fs::remove(Data.Get() / file);
        fs::create_symlink(BuiltGameFolder() / file, Data.Get() / file);
    }

    // Every other file is cut, the rest is missing; in the second round it is the other way round.
    void Play(const std::vector<fs::path>& files, int round)
    {
        const SProgressInfo before = ReadSave(Home.Get()).Progress[0];
        std::optional<CGameBench> game;
        for (size_t i = 0; i < files.size(); i++)
        {
            constexpr int longest = 200; // seconds; then it counts as hung
            alarm(longest);
            const bool cut = (i + size_t(round)) % 2;
            Data.Write("Current", (cut ? "cut: " : "missing: ") + files[i].string());
            testing::TestPartResultArray
                complaints; // of the bench, when a button is missing or the game does not start
            const testing::ScopedFakeTestPartResultReporter deaf(&complaints);
            Harm(files[i], cut);
            if (!game || !IsReadWhenUsed(files[i]))
            {
                game.reset();
                game.emplace(Home.Get(), CGameBench::SOptions{.Data = Data.Get()});
            }
            const bool used = Use(*game, files[i]);
            game->Log().Clear(); // it may have much to say
            if (!used)
            {
                game.reset();
            }
            Restore(files[i]);
        }
        game.reset();
        const SProgressInfo after = ReadSave(Home.Get()).Progress[0];
        EXPECT_GE(after.Goals.size(), before.Goals.size());
        EXPECT_EQ(after.EpisodName, before.EpisodName);
        EXPECT_GE(after.LogicSave.Simple.size(), before.LogicSave.Simple.size());
    }

    const CTestFolder Data, Home;
};

TEST_F(DamagedFile, NeverEndsOrSpoilsTheGame)
{
    const char* chosen = std::getenv("ONE_BY_ONE");
    const testing::Matcher<std::string> pattern =
        testing::ContainsRegex(chosen ? chosen : R"(^Data/(Level/Back_3\.KVTM|Logic/Steps\.xml)$)");
    ASSERT_EQ(FindEnd([&] {
                  CGameBench game(Home.Get());
                  game.GoToGameAsNewPlayer();
                  CRandomPlayer(game, 1).ReturnToScene();
              }),
              "");
    std::map<std::wstring, std::vector<fs::path>> filesOfPlace;
    for (const fs::path& path : std::set<fs::path>(fs::recursive_directory_iterator(BuiltGameFolder()), {}))
    {
        const fs::path file = path.lexically_relative(BuiltGameFolder());
        if (!fs::is_directory(path) && pattern.Matches(file.string()))
        {
            filesOfPlace[FindPlace(file)].push_back(file);
        }
    }
    std::vector<std::string> ends;
    for (const int round : {0, 1})
    {
        for (const auto& [place, files] : filesOfPlace)
        {
            if (const std::string end = FindEnd([&] { Play(files, round); }); !end.empty())
            {
                ends.push_back(end + ", " + Data.Read("Current"));
                std::puts(ends.back().c_str());
            }
        }
    }
    EXPECT_THAT(ends, testing::IsEmpty());
}

}
