#include "Benches/SoundRecording.h"

#include "Engine/Tavo/Sound/Wave.h"
#include "GameState.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gtest/gtest.h>

namespace {

std::wstring GetPlace()
{
    const CBaseEpisod* episode = g_GameState == GameState::InGame ? g_pLogic->GetEpisod() : nullptr;
    if (!episode || !episode->GetLevel())
    {
        return L"-";
    }
    return episode->GetState() == CBaseEpisod::RolikPlays ? TempPlayer.GetCurrentProgress().PendingRolik
                                                          : episode->GetLevel()->GetName();
}

}

// Whatever loops goes on with the loopback device; single sounds that have begun before are not on the recording.
CSoundRecording::CSoundRecording(CGameBench& game, const std::filesystem::path& file) : Game(game)
{
    std::filesystem::create_directories(absolute(file).parent_path());
    Sound.open(file, std::ios::binary);
    Sound << WaveHeader(0);
    List.open(file.string() + ".txt");
    EXPECT_TRUE(Sound && List) << "Cannot write " << file;
    EXPECT_GE(CGlobalGameSoundSystemGetInstance()->InitForTest(), 0);
    Game.AfterFrame = [this] { AddFrame(); };
}

CSoundRecording::~CSoundRecording()
{
    Game.AfterFrame = [] {};
    Sound.seekp(0);
    Sound << WaveHeader(Size);
}

void CSoundRecording::AddFrame()
{
    const double before = std::exchange(Time, Game.GetTime() - Start);
    const std::vector<int16_t> samples = CGlobalGameSoundSystemGetInstance()->Mix(float(Time - before));
    const size_t bytes = samples.size() * sizeof(int16_t);
    Sound.write(reinterpret_cast<const char*>(samples.data()), std::streamsize(bytes));
    Size += uint32_t(bytes);
    if (Time >= NextList)
    {
        constexpr double every = 0.1; // seconds
        NextList += every;
        ListSounds();
    }
}

void CSoundRecording::ListSounds()
{
    const std::string moment = std::to_string(Time) + '\t' + kvt::ToUtf8(GetPlace()) + '\t';
    List << moment + "\t\t\n"; // silence, too, takes its time
    for (const auto& [file, channel, volume] : CGlobalGameSoundSystemGetInstance()->GetHeard())
    {
        List << moment << channel << '\t' << kvt::ToUtf8(file) << '\t' << volume << '\n';
    }
}
