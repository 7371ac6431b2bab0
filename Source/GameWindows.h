#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// One window and its global pointer, which is null before and after.
struct SGameWindow
{
    virtual ~SGameWindow() = default;
    virtual int32_t Load(const std::wstring& file, unsigned flags) = 0;
    virtual int32_t ReInit() = 0;
    virtual void ReInitLayout() = 0;
    virtual void ReLoadTexts() = 0;

    std::wstring Name; // for the log
};

// All windows of the game, made once at the start. Everybody reaches them through their global pointers.
class CGameWindows
{
public:
    ~CGameWindows() { Release(); }

    bool Load();    // false ends the start: one has failed, or the player has closed the program
    void Release(); // the last one first

    void ReInit();       // after a change of display mode
    void ReInitLayout(); // after a change of the view's size
    void ReLoadTexts();  // after a change of language

private:
    std::vector<std::unique_ptr<SGameWindow>> Windows;
};
