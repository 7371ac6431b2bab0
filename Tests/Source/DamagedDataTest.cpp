// The built game with files missing or damaged. It may refuse to start and the story may end early, but it never
// crashes or hangs; and without mere pictures, sounds and words the chapter can still be finished.
// DAMAGE=<pattern of paths> in the environment adds cases for these files; --gtest_random_seed harms them anew.

#include "App/Source/DevConsole.h"
#include "Benches/FirstChapterWalk.h"
#include "Benches/RandomPlayer.h"
#include "Support/BuiltGame.h"
#include "Support/TestFolder.h"

#include <set>

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;

enum class EHarm
{
    Deleted,
    Cut,
    Scrambled,
    Edited // still XML, but elements are missing and values make no sense
};

struct SCase
{
    const char* Name;
    const char* Files;         // a pattern
    std::optional<EHarm> Harm; // none: for each file by chance
    bool CanBeFinished = false;
};

void Scramble(std::string& bytes, std::mt19937& dice)
{
    constexpr size_t head = 256; // sizes and counts stand there
    for (int hit = 0; hit < 8 && !bytes.empty(); ++hit)
    {
        char& byte = bytes[dice() % (hit < 2 ? std::min(head, bytes.size()) : bytes.size())];
        byte = std::isdigit(byte & 0x7F) ? "-09"[dice() % 3] : char(dice());
    }
}

void Edit(std::string& text, std::mt19937& dice)
{
    constexpr size_t bytesPerEdit = 400;
    constexpr const char* values[] = {"", "0", "-1", "99999", "2147483647", "1e30", "nan", "x", "%s%n"};
    for (size_t edits = 1 + text.size() / bytesPerEdit; edits > 0 && !text.empty(); --edits)
    {
        const bool element = dice() % 2;
        const size_t mark = text.find(element ? "/>" : "=\"", dice() % text.size());
        if (mark != text.npos && element)
        {
            const size_t start = text.rfind('<', mark);
            text.erase(start, mark + 2 - start);
        }
        else if (mark != text.npos)
        {
            text.replace(mark + 2, text.find('"', mark + 2) - mark - 2, values[dice() % std::size(values)]);
        }
    }
}

void Harm(const CAlteredGame& game, const fs::path& file, EHarm harm, std::mt19937& dice)
{
    std::string bytes = game.Read(file);
    if (harm == EHarm::Deleted)
    {
        game.Remove(file);
        return;
    }
    if (harm == EHarm::Cut)
    {
        bytes.resize(dice() % (bytes.size() + 1));
    }
    else
    {
        harm == EHarm::Edited&& bytes.starts_with('<') ? Edit(bytes, dice) : Scramble(bytes, dice);
    }
    game.Write(file, bytes);
}

int HarmFiles(const CAlteredGame& game, const SCase& damage, std::mt19937& dice) // answers how many
{
    const testing::Matcher<std::string> files = testing::ContainsRegex(damage.Files);
    int harmed = 0;
    for (const fs::path& path : std::set<fs::path>(fs::recursive_directory_iterator(game.Get()), {}))
    {
        const fs::path file = path.lexically_relative(game.Get());
        if (!fs::is_directory(path) && files.Matches(file.string()))
        {
            Harm(game, file, damage.Harm.value_or(EHarm(dice() % 4)), dice);
            harmed++;
        }
    }
    return harmed;
}

bool PlayToQuayStreet(const fs::path& data, float seconds)
{
    testing::TestPartResultArray complaints; // of the bench, about a game that does not start or lacks a button
    const testing::ScopedFakeTestPartResultReporter deaf(&complaints);
    const CTestFolder home;
    CGameBench game(home.Get(), {.Data = data});
    CRandomPlayer child(game, 1);
    bool arrived = false;
    if (child.ReturnToScene())
    {
        g_AutoPlayMode = 1;
        arrived = game.WaitFor(CFirstChapterWalk::IsOnQuayStreet, seconds);
        g_AutoPlayMode = 0;
    }
    child.Play(100);
    game.Log().Clear(); // it has much to say
    return arrived;
}

class DamagedData : public testing::TestWithParam<SCase>
{};

TEST_P(DamagedData, NeitherCrashesNorHangs)
{
    std::mt19937 dice(GTEST_FLAG_GET(random_seed));
    const CAlteredGame data;
    ASSERT_GT(HarmFiles(data, GetParam(), dice), 0);
    const float patience = GetParam().CanBeFinished ? 600 : 100; // seconds of the game
    EXPECT_TRUE(PlayToQuayStreet(data.Get(), patience) || !GetParam().CanBeFinished);
}

std::vector<SCase> GetCases()
{
    std::vector<SCase> cases = {
        {"Pictures", R"(\.(png|tga)$)", {}, true},
        {"FilmsSoundsAndParticles", R"(\.(ogv|ogg|flac|xaf)$|/Particles/|/Sounds/)", {}, true},
        {"Texts", "/Localisation/", {}, true},
        {"Models", R"(\.KVT[MP]$)"},
        {"HitMeshes", R"(\.KVTT$)"},
        {"Forms", R"(/Interface/.*\.xml$)", EHarm::Edited},
        {"Scenes", R"(/Back_.*\.xml$)", EHarm::Edited},
    };
    if (const char* files = std::getenv("DAMAGE"))
    {
        cases.push_back({"Chosen", files});
        cases.push_back({"ChosenEdited", files, EHarm::Edited});
    }
    return cases;
}

INSTANTIATE_TEST_SUITE_P(, DamagedData, testing::ValuesIn(GetCases()), [](const auto& one) { return one.param.Name; });

}
