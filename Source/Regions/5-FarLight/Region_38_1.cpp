#include "Regions/5-FarLight/Region_38_1.h"

#include "Levels/SceneKit/Puzzle.h"

#include <algorithm>

namespace {

const SceneClass<CRegion_38_1> Joins{L"Back_38_Hog_reg_1.xml"};

constexpr int Code[] = {3, 2, 4, 1}; // anchor, fish, gull, moon
constexpr int PullsWithoutCode = 2;
constexpr float PauseRate = 1.5f; // in a second
constexpr auto LetGoSound = L"B38Hog_Nepravilno_reset_ili_skip";

}

CRegion_38_1::CRegion_38_1()
    : CRegionPuzzle({}, {.Active = L"start_H38R1_MG",
                         .ResetSound = LetGoSound,
                         .SkipSound = LetGoSound,
                         .WinLists = {L"a_win_H38R1_MG"}})
{}

void CRegion_38_1::Start()
{
    CodeKnown = IsOpen(L"found_code_H38R1_MG");
    for (int number = 1; number <= std::ssize(HitMeshes); number++)
    {
        HitMeshes[number - 1] = Mesh(*this, L"TM_H38R1Tjanut_%.2d", number);
    }
    LetGo();
    Pause = {};
}

void CRegion_38_1::Skip()
{
    Pause = {};
    for (int number = 1; number <= std::ssize(HitMeshes); number++)
    {
        Pull(number);
    }
}

bool CRegion_38_1::Move(float dt)
{
    if (Pause.Step(dt) && IsTryOver() && !IsSolved())
    {
        LetGo();
        if (CodeKnown)
        {
            Comment(*this, L"wrong");
        }
    }
    return Pause.Running();
}

bool CRegion_38_1::IsSolved() const
{
    return std::ranges::equal(Pulled, Code);
}

void CRegion_38_1::Step(float, const Pointer& pointer)
{
    for (int number = 1; number <= std::ssize(HitMeshes); number++)
    {
        if (pointer.Over(HitMeshes[number - 1]))
        {
            if (pointer.OfferPress(L"cur_vzat"))
            {
                PlaySound(L"B38Hog_Tyanem_gruzik");
                Pull(number);
            }
            return;
        }
    }
}

void CRegion_38_1::Pull(int number)
{
    if (std::ranges::count(Pulled, number) > 0)
    {
        return;
    }
    Pulled.push_back(number);
    RunAction(L"a_click_weight_" + std::to_wstring(number));
    if (IsOver() || !IsTryOver())
    {
        return;
    }
    if (!CodeKnown)
    {
        RunAction(L"a_show_top_text_h38r1");
    }
    Pause.Start(PauseRate);
}

void CRegion_38_1::LetGo()
{
    for (const int number : std::exchange(Pulled, {}))
    {
        RunAction(L"a_default_weight_" + std::to_wstring(number));
    }
    Pause.Start(PauseRate);
}

bool CRegion_38_1::IsTryOver() const
{
    return std::ssize(Pulled) == (CodeKnown ? std::ssize(HitMeshes) : PullsWithoutCode);
}
