/*
 * Runs a place's script in the whole program: starts, resumes or skips into its story, plays it by
 * hints, and reads back where it stands.
 */
#include "Benches/PlaceTest.h"

#include "Levels/BaseBack.h"
#include "Logic/Logic.h"

bool CPlaceTest::BeginIn(const std::wstring& place)
{
    return BeginEpisode(*Game, Episode) && JumpTo(*Game, place);
}

void CPlaceTest::Restart()
{
    // emplace ends the old program before it builds the next on the same home.
    ASSERT_TRUE(BeginEpisode(Game.emplace(Home.Get()), Episode));
}

bool CPlaceTest::PlayUntil(const std::function<bool()>& goal, EPace pace)
{
    return CStoryPlayer(*Game, pace).PlayUntil(goal) == CStoryPlayer::EEnd::Arrived;
}

CHand CPlaceTest::Hand()
{
    return {*GetView(), [this] { Game->Step(); }, CGameBench::FrameTime};
}

bool CPlaceTest::IsIn(const std::wstring& place)
{
    return GetView() && GetView()->GetName() == place;
}

int CPlaceTest::ValueOf(const std::wstring& kind, const std::wstring& name)
{
    return CurrentLogic().GetLogicValue(kind, name);
}
