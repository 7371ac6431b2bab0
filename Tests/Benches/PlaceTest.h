#pragma once

#include "Benches/Hand.h"
#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

// For tests of a place's script: the whole program, with a home of its own. False, of any member: it did not happen.
class CPlaceTest : public testing::Test
{
protected:
    bool BeginIn(const std::wstring& place); // a new story; what lies before the place has not happened
    void Restart();                          // ends the program, and goes on with the story that it has saved
    bool PlayUntil(const std::function<bool()>& goal, EPace pace = EPace::Patient); // by the hints
    CHand Hand();                                                                   // in what she looks at now

    static bool IsIn(const std::wstring& place);
    static int ValueOf(const std::wstring& kind, const std::wstring& name);

    std::wstring Episode = L"0"; // of BeginIn and Restart
    const CTestFolder Home;
    std::optional<CGameBench> Game{std::in_place, Home.Get()};
};

// The same, for tests that are played once solving and once skipping.
class CPacedPlaceTest : public CPlaceTest, public testing::WithParamInterface<EPace>
{};
