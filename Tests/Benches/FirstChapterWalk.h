#pragma once

#include "Benches/StoryPlayer.h"

#include <string>

// Somebody who knows the first chapter plays it by clicks alone, without a hint and with all its small things. She
// looks at the game to see what is still to do, so she goes on from wherever a saved game begins.
class CFirstChapterWalk
{
public:
    static const int MoveCount, MovesToTheHall; // its door is open then, and she has not been inside

    explicit CFirstChapterWalk(CGameBench& game) : Game(game), Player(game, EPace::Patient) {}

    static int CountMovesDone();
    static bool HasMoveLeft();
    static bool IsOnQuayStreet();
    static void ExpectTheChapterIsDone(); // she may have gone on into the next

    bool MakeMove();       // the first that is still to do. False, and a failure of the test: it has no effect
    bool GoToQuayStreet(); // all moves, then out of the door
    void SkipFilm();

private:
    struct SMove;
    static const SMove Moves[];

    bool GoTo(const std::wstring& scene);
    bool LookInto(const wchar_t* zone); // null: at the scene itself
    bool ClickUntilDone(const SMove& move);
    bool ClickMesh(const std::wstring& mesh);

    CGameBench& Game;
    CStoryPlayer Player;
};
