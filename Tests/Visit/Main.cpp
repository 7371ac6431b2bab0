// Puts the whole program into any place, makes some moves there and takes pictures. It needs no display.

#include "App/Source/BaseAppSettings.h"
#include "Benches/Shortcuts.h"
#include "Benches/Solution.h"
#include "Benches/SoundRecording.h"
#include "Benches/StoryPlayer.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/System.h"
#include "Tavo/Render/RenderSystem.h"

#include <cstdio>
#include <stdexcept>

#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;
using CWords = std::span<const std::wstring>;

constexpr const char* Usage =
    R"(Visit [OPTION...] WORD...     such as: Visit give B1Sovok go Back_1_reg_1 picture boat.png

  --size WIDTHxHEIGHT   of the screen (1366x768)
  --from FOLDER         goes on from the game that is saved there; else a new player begins
  --save FOLDER         leaves the saved game there in the end: what XDG_DATA_HOME must name to go on with it
  --episode NAME        else the first that has the first place; in that of the extras this place is replayed
  --tutorial on | few   few: only what is special here; it is off otherwise
  --walk on             after the end, for the small things

A SPOT is the name of a hit mesh or a model, or X,Y in pixels of the picture.
)";

// What holds when an option is not given. An empty From begins a new player, an empty Save leaves
// nothing behind, and an empty Episode is chosen by the place.
struct SOptions
{
    CGameBench::SOptions Screen{.Width = 1366, .Height = 768};
    fs::path From, Save;
    std::wstring Episode;
    bool Tutorial = false, FewTips = false, Walk = false;
};

// A step that fails throws, so the words after it are not played; main prints the problem and
// returns 1.
void Require(bool holds, const std::wstring& problem)
{
    if (!holds)
    {
        throw std::runtime_error(kvt::ToUtf8(problem));
    }
}

// Back_4_MG becomes Back_4_MG.xml, and a name that has the ending stays as it is.
std::wstring AsFile(Str place)
{
    return place.ends_with(L".xml") ? place : place + L".xml";
}

// "B4Door" or "push:B4Door"
std::pair<std::wstring, std::wstring> AsZone(Str word)
{
    // Only the first colon parts the word. Without one, npos + 1 wraps round to 0, so the second
    // part is the whole word: B4Door gives find and B4Door.
    const size_t colon = word.find(L':');
    return {colon == word.npos ? L"find" : word.substr(0, colon), word.substr(colon + 1)};
}

// One visit, from the start of the game to its end. Words is the table of the language, and Play
// looks each word up there and runs its function; these functions reach the game through the
// private helpers below.
class CVisit
{
public:
    struct SWord
    {
        const char *Name, *Arguments, *Meaning;
        void (*Do)(CVisit& visit, CWords arguments);

        // Counts the spaces: "SPOT SPOT" has one and so makes two arguments, and an empty text
        // makes none. Arguments must therefore have single spaces between its parts and none
        // elsewhere.
        size_t CountArguments() const
        {
            return *Arguments ? 1 + size_t(std::ranges::count(std::string(Arguments), ' ')) : 0;
        }
    };
    static const SWord Words[];

    CVisit(const fs::path& home, const SOptions& options) : Game(home, options.Screen), Options(options) {}
    void Play(CWords words);

private:
    void Begin(Str place);
    CStoryPlayer Player(EPace pace) { return {Game, pace}; }
    void PlayTo(Str place, EPace pace);
    static CBaseEpisod& Episode();
    static CBaseBack& View();
    // Each word gets a new hand, so press and release come from two different ones. The hand moves
    // the game on through Step, a frame at a time.
    CHand Hand()
    {
        return {View(), [this] { Game.Step(); }, CGameBench::FrameTime};
    }
    CHand::SSpot Spot(Str word) const;
    static void Record(int operation, int type, Str a, Str b, int number = 0);
    static void Zone(int operation, Str word);

    CGameBench Game;
    SOptions Options;
    // Declared after Game and so destroyed before it: a recording that still runs in the end is
    // closed while its game exists.
    std::unique_ptr<CSoundRecording> Recording;
};

// Main prints the help from this table, in this order. A function gets all the words that follow
// its name, not just its own; Play has made sure that there are enough for a[0] and a[1].
const CVisit::SWord CVisit::Words[] = {
    {"open", "[KIND:]NAME", "sets a logic value to 1, or opens a zone; the kind is \"find\" unless named",
     [](CVisit&, CWords a) { Zone(Op::Open, a[0]); }},
    {"end", "[KIND:]NAME", "sets it to 3", [](CVisit&, CWords a) { Zone(Op::Delete, a[0]); }},
    {"give", "ITEM", "one of it", [](CVisit&, CWords a) { Record(Op::Add, ActionType::Predmet, a[0], {}, 1); }},
    {"go", "PLACE", "a scene or a close-up, such as Back_4_MG",
     [](CVisit& v, CWords a) {
         // A jump that fails ends the visit. After one that succeeds, the game runs for half a
         // second before the next word.
         Require(JumpTo(v.Game, AsFile(a[0])), L"She does not arrive at " + a[0]);
         v.Game.Run(0.5f);
     }},
    {"run", "LIST", "in the scene or close-up on show, as skip and reset do: a_skip, a_reload_minigame",
     [](CVisit&, CWords a) { View().RunAction(a[0]); }},
    {"tell", "LIST", "in the whole episode", [](CVisit&, CWords a) { Episode().RunAction(a[0]); }},
    {"film", "NAME", "begins it, such as R05", [](CVisit&, CWords a) { Record(Op::Run, ActionType::Rolik, a[0], {}); }},
    {"click", "SPOT", "", [](CVisit& v, CWords a) { v.Hand().Click(v.Spot(a[0])); }},
    {"right", "", "clicks the right button", [](CVisit& v, CWords) { v.Hand().RightClick(); }},
    {"hover", "SPOT", "", [](CVisit& v, CWords a) { v.Hand().MoveTo(v.Spot(a[0]), 20); }},
    {"drag", "SPOT SPOT", "", [](CVisit& v, CWords a) { v.Hand().Drag(v.Spot(a[0]), v.Spot(a[1])); }},
    {"press", "", "holds the left button", [](CVisit& v, CWords) { v.Hand().Press(); }},
    {"release", "", "", [](CVisit& v, CWords) { v.Hand().Release(); }},
    {"solve", "", "plays the solution of the puzzle on show",
     [](CVisit& v, CWords) {
         const Solution::FPlay play = Solution::Find(View().GetName());
         // Solutions are looked up by the name of the scene or close-up on show. An empty function
         // cannot be called, so this comes before play.
         Require(play, L"Nobody has written the solution of " + View().GetName());
         CHand hand = v.Hand();
         play(hand);
     }},
    {"take", "ITEM", "from the panel onto the cursor",
     [](CVisit& v, CWords a) { Require(v.Player(EPace::Patient).TakeFromPanel(a[0]), L"She cannot take " + a[0]); }},
    {"settle", "", "answers windows and skips films and talks, until it is her turn",
     [](CVisit& v, CWords) { Require(v.Player(EPace::Hurried).WaitForHerTurn(), L"It is never her turn"); }},
    {"play", "PLACE", "follows the hints and solves the puzzles until she is there",
     [](CVisit& v, CWords a) { v.PlayTo(a[0], EPace::Patient); }},
    {"hurry", "PLACE", "the same, but skips all she can", [](CVisit& v, CWords a) { v.PlayTo(a[0], EPace::Hurried); }},
    {"wait", "SECONDS", "no other word waits for what it has set going",
     [](CVisit& v, CWords a) { v.Game.Run(std::stof(a[0])); }},
    {"record", "FILE", "all that is heard from here on, as WAV; Tests/Visit/hear measures it",
     [](CVisit& v, CWords a) {
         // The assignment alone would build the new recording first and end the old one only
         // afterwards, so that both would run at once for a moment.
         v.Recording.reset(); // the last one ends
         v.Recording = std::make_unique<CSoundRecording>(v.Game, kvt::ToUtf8(a[0]));
     }},
    {"picture", "FILE", "PNG", [](CVisit& v, CWords a) { v.Game.Picture().Save(kvt::ToUtf8(a[0])); }},
};

void CVisit::Play(CWords words)
{
    // The episode has to be chosen before the first word is done, so the first go is looked up
    // ahead. Its distance to the end is 0 if there is none and 1 if it has no place behind it;
    // both leave the place empty.
    const auto go = std::ranges::find(words, L"go");
    Begin(words.end() - go >= 2 ? AsFile(go[1]) : L"");
    while (!words.empty())
    {
        const auto word = std::ranges::find(Words, kvt::ToUtf8(words[0]), &SWord::Name);
        // The size still counts the word itself, hence "less than": drag needs two arguments and
        // so at least three words.
        Require(word != std::end(Words) && word->CountArguments() < words.size(), L"What does this mean: " + words[0]);
        word->Do(*this, words.subspan(1));
        // Steps over the name and its arguments, so drag moves on by three. What comes next is
        // read as a name again.
        words = words.subspan(1 + word->CountArguments());
    }
}

void CVisit::Begin(Str place)
{
    Require(Game.IsRunning(), L"The game does not start");
    // A named episode wins over the place. With neither, episode 0 begins; a place that belongs to
    // no episode gives an empty name, which the next line refuses.
    const std::wstring episode = !Options.Episode.empty() ? Options.Episode
                                 : place.empty()          ? L"0"
                                                          : FindEpisodeOf(place);
    Require(!episode.empty(), L"No episode has the place " + place);
    const std::wstring replayed = episode == L"2" ? GetReplayName(place) : L""; // else the album would open at the end
    Require(BeginEpisode(Game, episode, {.Replayed = replayed, .Tutorial = Options.Tutorial, .Walk = Options.Walk}),
            L"The episode does not begin: " + episode);
    // Only ever adds to the features: without "few" they stay as they were when the episode began.
    TempPlayer.TutorialFeatures |= Options.FewTips;
    // Counted from the middle of the screen: at a width of 1366 this is 681, two short of the
    // right edge.
    Game.Move({BaseAppSettings.ScreenWidth / 2 - 2, 0, 0}); // out of the picture's way
}

void CVisit::PlayTo(Str place, EPace pace)
{
    // Both names carry the ending .xml, and case does not matter, so a place may be typed in small
    // letters.
    const auto isThere = [&] { return kvt::EqualNoCase(GetView()->GetName(), AsFile(place)); };
    // Any end of the play other than arriving counts as a failure.
    Require(Player(pace).PlayUntil(isThere) == CStoryPlayer::EEnd::Arrived, L"She does not come to " + place);
}

CBaseEpisod& CVisit::Episode()
{
    // The episode is asked for before its level, as it may be null. Record and View come through
    // here and need no test of their own.
    Require(g_pLogic->GetEpisod() && g_pLogic->GetEpisod()->GetLevel(), L"No scene is on show");
    return *g_pLogic->GetEpisod();
}

CBaseBack& CVisit::View()
{
    // Called only for its test: without a scene it throws before GetView is followed.
    Episode();
    return *GetView();
}

CHand::SSpot CVisit::Spot(Str word) const
{
    float x = 0, y = 0;
    // The answer is 2 only if both numbers and the comma between them were read. A name such as
    // B4Door gives 0 and goes on as it is.
    if (std::swscanf(word.c_str(), L"%f,%f", &x, &y) != 2)
    {
        return word;
    }
    // Pixels count from the upper left corner with y downwards, the view from its middle with z
    // upwards. At 1366x768, 683,384 becomes 0, 0, 0 and 0,0 becomes -683, 0, 384, before the pixel
    // scale divides them.
    const kvtmath::Vec3 inView =
        kvtmath::Vec3{x - float(Options.Screen.Width) / 2, 0, float(Options.Screen.Height) / 2 - y} /
        CGlobalRenderSystemGetInstance2()->GetPixelScale();
    // The camera's matrix leads from the scene to the view, so its inverse finds the place in the
    // scene. The call is bound to the matrix of CBaseBack itself, even if the scene has one of its
    // own.
    kvtmath::Mat4 toView;
    View().CBaseBack::GetCameraMatrix(toView);
    return kvtmath::Transform(inView, kvtmath::InverseMatrix4x4(toView));
}

// Does one record as if it stood in a list of the episode, so the words go the same way as the
// story's own actions.
void CVisit::Record(int operation, int type, Str a, Str b, int number)
{
    Episode().ExecuteAction({.Operation = operation, .Type = type, .par1 = a, .par2 = b, .par_i1 = number},
                            RunType::Run, false);
}

void CVisit::Zone(int operation, Str word)
{
    // All loaded levels and regions are searched, not just the scene on show. A name without a
    // complex zone is taken as simple and is not refused, which is how a bare logic value can be
    // set.
    const auto [kind, name] = AsZone(word);
    const auto hasPieces = [&](const auto& scene) {
        return scene->GetZones().FindComplexZoneEx(ToZoneKind(kind), name) != nullptr;
    };
    const bool complex = std::ranges::any_of(g_Levels, hasPieces) || std::ranges::any_of(g_Regions, hasPieces);
    Record(operation, complex ? ActionType::Sadanie_complex : ActionType::Sadanie_simple, kind, name);
}

// Takes the options from the front of the words.
SOptions ReadOptions(CWords& words)
{
    SOptions options;
    // Options come in pairs and end at the first word without dashes. The caller's span moves
    // along, so after --size 800x600 go X it begins at go.
    for (; words.size() >= 2 && words[0].starts_with(L"--"); words = words.subspan(2))
    {
        const std::wstring &name = words[0], &value = words[1];
        // Built anew for each pair, because the functions hold references to the name and value of
        // this turn.
        const std::map<std::wstring, std::function<void()>> readers = {
            {L"--size", [&] { std::swscanf(value.c_str(), L"%dx%d", &options.Screen.Width, &options.Screen.Height); }},
            {L"--from", [&] { options.From = kvt::ToUtf8(value); }},
            {L"--save", [&] { options.Save = kvt::ToUtf8(value); }},
            {L"--episode", [&] { options.Episode = value; }},
            {L"--tutorial",
             [&] {
                 // Sets both, so the last --tutorial counts, and any other value turns both off.
                 options.Tutorial = value == L"on";
                 options.FewTips = value == L"few";
             }},
            {L"--walk", [&] { options.Walk = value == L"on"; }}};
        Require(readers.contains(name), L"No such option: " + name);
        readers.at(name)();
    }
    return options;
}

void Visit(CWords words)
{
    // Must come first: it takes the options off the words, and Play would not know them.
    const SOptions options = ReadOptions(words);
    const CTestFolder home("Visit");
    if (!options.From.empty())
    {
        // Before the game is built, since it starts from this folder.
        CopySavedGames(options.From, home.Get());
    }
    // The visit is a temporary and ends with this statement, before the copy below. As a named
    // variable it would live on, and the copy would miss what the end saves. If a word throws,
    // nothing is copied to Save.
    CVisit(home.Get(), options).Play(words); // its end closes the program, which saves
    if (!options.Save.empty())
    {
        CopySavedGames(home.Get(), options.Save);
    }
}

}

int main(int argc, char** argv)
{
    kvt::PrepareProcess();
    // The std::string makes this compare the text; two plain pointers would compare addresses.
    if (argc < 2 || argv[1] == std::string("--help"))
    {
        std::puts(Usage);
        for (const CVisit::SWord& word : CVisit::Words)
        {
            std::printf("  %-7s %-13s %s\n", word.Name, word.Arguments, word.Meaning);
        }
        return 2;
    }
    std::vector<std::wstring> words;
    std::transform(argv + 1, argv + argc, std::back_inserter(words),
                   [](const char* word) { return kvt::FromUtf8(word); });
    try
    {
        Visit(words);
    }
    catch (const std::exception& problem)
    {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
    // Checks of the benches run outside any test, and this is where the library gathers their
    // failures. True becomes the exit code 1.
    return testing::UnitTest::GetInstance()->ad_hoc_test_result().Failed(); // the benches have told why
}
