#pragma once

#include "Benches/Directions.h"
#include "Benches/Solution.h"
#include "Benches/StoryWindows.h"

#include <functional>
#include <optional>
#include <string>

// Somebody who knows nothing of the story, and gets through it all the same. She presses the hint button and clicks on
// what it shows. At a puzzle she plays its Solution, or presses skip. She has only the mouse, and one favour: hint and
// skip are ready whenever she wants them.
//
// It is a failure of the test when the hints lead nowhere, when what they show cannot be clicked, when a puzzle is not
// won, and when anything is logged as a warning or an error.
class CStoryPlayer
{
public:
    static bool IsPuzzleOn();

    enum class EEnd
    {
        Arrived, // the goal holds, and it is her turn
        StoryOver,
        Interrupted,
        Failed
    };

    CStoryPlayer(CGameBench& game, EPace pace) : Game(game), Pace(pace) {}

    EEnd PlayUntil(const std::function<bool()>& goal); // from wherever the running game stands

    // ---- For those who know their way. False: it cannot be done.
    bool WaitForHerTurn();                    // answers the windows that come meanwhile
    bool ClickMesh(const std::wstring& mesh); // of what she looks at, on a part of it that nothing covers
    bool TakeFromPanel(const std::wstring& item);

    // When it is her turn, with the file of what she looks at; and with the name of each window that she answers.
    std::function<void(const std::wstring& what)> OnSight = [](const std::wstring&) {};
    // In each frame in which it is not her turn: the story goes on by itself, or somebody speaks. True: leave her to
    // it, and answer no window.
    std::function<bool()> Meanwhile = [] { return false; };
    // At each puzzle that she begins. True: she stops playing in the middle of it, with the button down.
    std::function<bool(const std::wstring& file)> OnPuzzle = [](const std::wstring&) { return false; };

private:
    struct SMark // where a hint circles
    {
        const CBaseBack* Scene; // null: on the panel or the map
        kvtmath::Vec3 Place;
    };

    bool IsOver() const;
    std::optional<EEnd> MakeMove();
    std::optional<EEnd> PlayPuzzle();
    void PlaySolution(Solution::FPlay play, bool stops);
    void PressWhenReady(const wchar_t* button);
    void FollowHint();
    void FollowDirections();
    std::vector<SMark> ReadMarks() const;
    void ClickMark(const SMark& mark);
    EEnd Fail(const std::wstring& why) const;

    CGameBench& Game;
    EPace Pace;
    CDirections Directions;
    int MovesInVain = 0; // since the story last went on
    std::wstring LastClicked;
};
