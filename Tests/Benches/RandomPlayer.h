#pragma once

#include "Benches/GameBench.h"
#include "Players/InfoPlayer.h"
#include "Support/TestVariables.h"

#include <functional>
#include <random>
#include <string>

// An impatient child at the built game. She clicks, drags, types and resizes at any moment, waits for nothing, and her
// frames are of uneven length. The same seed makes the same mischief.
class CRandomPlayer
{
public:
    CRandomPlayer(CGameBench& game, unsigned seed);

    void Play(int deeds); // fewer when she quits the program
    bool ReturnToScene(); // a grown-up takes over: from any screen into the story, with empty hands

    int Story = ProgressSlot::MainStory; // or the bonus chapter: the one to which the grown-up returns
    std::function<void()> AfterFrame = [] {};

private:
    int Pick(size_t count); // 0 to count - 1
    bool Chance(int percent) { return Pick(100) < percent; }
    float Between(float least, float most);
    kvtmath::Vec3 AnyPoint();

    void Wait(int frames);
    void Press(const kvtmath::Vec3& point, int button = 0);
    void Click(const kvtmath::Vec3& point); // now and then twice
    void ClickWidgetOf(const kvtgame::CGUIForm* form);
    kvtmath::Vec3 AnyMesh(std::wstring_view prefix); // its middle; any point when there is none

    // Her deeds
    void ClickZone() { Click(AnyMesh(L"")); }
    void ClickItem();
    void UseItem();
    void ClickPanel();
    void AskForHint();
    void CloseCloseUp();
    void ClickWindow();
    void ClickAnywhere() { Click(AnyPoint()); }
    void RightClick() { Press(AnyPoint(), 1); }
    void Drag(); // from wherever the mouse is
    void DragPiece();
    void TurnWheel();
    void PressEscape();
    void PressKey();
    void TypeName();
    void Dawdle() { Wait(Pick(90)); }
    void ResizeWindow();
    void LookElsewhere();
    void SwapMouseAndFinger();

    CGameBench& Game;
    std::mt19937 Dice; // her own: the game's chance stays the game's
    const CTestVariables Desk;
};
