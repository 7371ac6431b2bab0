#pragma once

#include "Players/BasePlayers.h"

#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"

#include <set>

#include <gtest/gtest.h>

// The nth save of a player. It says n at its beginning and at its end, and has a length of its own.
inline SInfoPlayer MakeSave(int n, Str name = L"Anna")
{
    SInfoPlayer info{.Name = name, .MapOpenCount = n};
    info.Progress[0].StepName = std::to_wstring(n) + std::wstring(size_t(n % 5), L'.');
    return info;
}

// Starts the game again and again over one folder, in which Anna saves.
class CPlayersFolder : public testing::Test
{
protected:
    static constexpr int Nobody = 0, Mixed = -1;

    CBasePlayers Start() const
    {
        CBasePlayers players(Folder.Get());
        players.Load();
        return players;
    }

    int StartAndFindSave(Str name = L"Anna") const
    {
        SInfoPlayer info;
        if (Start().FindPlayer(name, info) < 0)
        {
            return Nobody;
        }
        return info == MakeSave(info.MapOpenCount, name) ? info.MapOpenCount : Mixed;
    }

    // An empty folder in which Anna then saves that often.
    CBasePlayers BeginWithSaves(int count) const
    {
        for (const std::string& file : GetFiles())
        {
            std::filesystem::remove(Folder.Get() / file);
        }
        CBasePlayers players = Start();
        for (int n = 1; n <= count; ++n)
        {
            EXPECT_TRUE(players.SetInfoPlayer(MakeSave(n)));
        }
        return players;
    }

    std::set<std::string> GetFiles() const
    {
        std::set<std::string> files;
        for (const auto& file : std::filesystem::recursive_directory_iterator(Folder.Get()))
        {
            files.insert(file.path().lexically_relative(Folder.Get()).generic_string());
        }
        return files;
    }

    CTestFolder Folder{"Players"};
    kvtcore::CLogCapture Log;
};
