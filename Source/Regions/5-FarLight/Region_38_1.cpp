#include "Regions/5-FarLight/Region_38_1.h"

#include <algorithm>

namespace {

const SceneClass<CRegion_38_1> Joins{L"Back_38_Hog_reg_1.xml"};

constexpr int Code[] = {3, 2, 4, 1}; // anchor, fish, gull, moon
constexpr int PullsWithoutCode = 2;
constexpr float PauseTime = 2.f / 3; // seconds
constexpr auto LetGoSound = L"B38Hog_Nepravilno_reset_ili_skip";

}

void CRegion_38_1::Start()
{
    CodeKnown = FindValue(L"found_code_H38R1_MG") == ZoneActive;
    for (int number = 1; number <= std::ssize(HitMeshes); number++)
    {
        HitMeshes[number - 1] = Mesh(*this, L"TM_H38R1Tjanut_%.2d", number);
    }
    ResetWeights();
    State = EState::Pulling;
}

void CRegion_38_1::Skip()
{
    Play(LetGoSound);
    State = EState::Won;
}

void CRegion_38_1::Reset()
{
    Play(LetGoSound);
    ResetWeights();
}

void CRegion_38_1::Step(float dt, const Pointer& pointer)
{
    if (!pointer || State == EState::Won)
    {
        return;
    }
    if (State != EState::Pulling)
    {
        UpdatePullWait(dt);
    }
    else if (FindValue(L"start_H38R1_MG") == ZoneActive)
    {
        HandlePulls(pointer);
    }
}

void CRegion_38_1::HandlePulls(const Pointer& pointer)
{
    for (int number = 1; number <= std::ssize(HitMeshes); number++)
    {
        if (pointer.Over(HitMeshes[number - 1]))
        {
            if (pointer.OfferPress(L"cur_vzat"))
            {
                Pull(number);
            }
            return;
        }
    }
}

void CRegion_38_1::Pull(int number)
{
    Play(L"B38Hog_Tyanem_gruzik");
    if (std::ranges::count(Pulled, number) > 0)
    {
        return;
    }
    Pulled.push_back(number);
    RunAction(L"a_click_weight_" + std::to_wstring(number));
    if (!CodeKnown && Pulled.size() == PullsWithoutCode)
    {
        RunAction(L"a_show_top_text_h38r1");
        Pause(EState::Judging);
    }
    else if (Pulled.size() == HitMeshes.size())
    {
        Pause(EState::Judging);
    }
}

void CRegion_38_1::UpdatePullWait(float dt)
{
    Waited += dt;
    if (Waited >= PauseTime && std::exchange(State, EState::Pulling) == EState::Judging)
    {
        CheckPullOrder();
    }
}

void CRegion_38_1::CheckPullOrder()
{
    if (std::ranges::equal(Pulled, Code))
    {
        State = EState::Won;
        RunAction(L"a_win_H38R1_MG");
    }
    else
    {
        ResetWeights();
    }
}

void CRegion_38_1::ResetWeights()
{
    for (const int number : std::exchange(Pulled, {}))
    {
        RunAction(L"a_default_weight_" + std::to_wstring(number));
    }
    Pause(EState::Rising);
}

void CRegion_38_1::Pause(EState state)
{
    State = state;
    Waited = 0;
}
