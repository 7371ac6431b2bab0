#pragma once

#include "Benches/GameBench.h"

#include <functional>
#include <string>

// Somebody who knows the first chapter plays it by clicks alone. She looks at the game to see what is still to do, so
// she goes on from wherever a saved game begins.
class CFirstChapterWalk
{
public:
    static const int MoveCount;

    explicit CFirstChapterWalk(CGameBench& game) : Game(game) {}

    static int CountMovesDone();
    static bool HasMoveLeft();
    static bool IsOnQuayStreet();
    static void ExpectTheChapterIsDone();

    bool MakeMove();       // the first that is still to do. False, and a failure of the test: it has no effect
    bool GoToQuayStreet(); // all moves, then out of the door
    void SkipFilm();

    // Called when there is something new to look at.
    std::function<void(const std::wstring& what)> OnSight = [](const std::wstring&) {};

private:
    struct SMove;
    static const SMove Moves[];

    bool GoTo(const std::wstring& scene);
    bool LookInto(const wchar_t* zone); // null: at the scene itself
    bool TakeFromPanel(const std::wstring& item);
    bool ClickMesh(const std::wstring& mesh);
    bool WaitForHerTurn(); // listens to people, and takes what is handed to her

    CGameBench& Game;
};
