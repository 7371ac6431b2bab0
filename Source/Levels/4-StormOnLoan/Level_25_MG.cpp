#include "Levels/4-StormOnLoan/Level_25_MG.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_25_MG> Joins{L"Back_25_MG.xml"};

constexpr float DragLength = 40; // a longer one tips the tray
constexpr float SlideRate = 2;   // in a second, however far it goes
constexpr float SkipHop = 1.5f;

ChalkTray::SCell GetStep(const Vec3& drag)
{
    if (std::abs(drag.x) > std::abs(drag.z))
    {
        return drag.x < 0 ? ChalkTray::Left : ChalkTray::Right;
    }
    return drag.z < 0 ? ChalkTray::Down : ChalkTray::Up;
}

}

void CLevel_25_MG::SStone::Render() const
{
    Bottom.Render();
    Middle.Render();
    SPiece::Render();
}

CLevel_25_MG::CLevel_25_MG()
    : CLevelPuzzle({{L"S_Zaglushka_06"}}, {.Id = L"B25_MG",
                                           .Active = L"active_minigame_B25_MG",
                                           .ResetSound = L"B25MG_Reset",
                                           .WinLists = {L"a_win_minigame_B25_MG"}})
{}

void CLevel_25_MG::Start()
{
    Tray = {};
    Pressed = false;
    for (int i = 0; i < std::ssize(Places); i++)
    {
        Places[i] = Mesh(*this, L"T_Place_%.2d", i + 1);
    }
    for (int i = 0; i < std::ssize(Stones); i++)
    {
        const auto layer = [&](int number) { return Model(*this, L"A_Kam_sin%d_%d", i + 1, number); };
        const SPiece middle{layer(2)}, bottom{i == ChalkTray::Chalk ? nullptr : layer(3)};
        Stones[i] = {CFlyingPiece(layer(1), nullptr, {middle.Object, bottom.Object}), middle, bottom};
        Stones[i].Put(GetPlace(Tray.GetCell(i), Stones[i]));
    }
}

// Only the chalk's picture hops into the hole. The script runs the win list when it has landed.
void CLevel_25_MG::Skip()
{
    SStone& chalk = Stones[ChalkTray::Chalk];
    chalk.FlyTo(GetPlace(ChalkTray::Hole, chalk), SlideRate, SkipHop);
}

// All arrive together.
bool CLevel_25_MG::Move(float dt)
{
    return FlyAll(Stones, dt, [this](const SStone& stone) {
        if (&stone == &Stones[ChalkTray::Chalk] && !IsOver())
        {
            StopStones();
        }
    });
}

// The hole counts even beside a coal.
void CLevel_25_MG::StopStones()
{
    PlaySound(L"B25MG_Kameshki_ostanavlivayutsya");
    if (Tray.IsSmudged() && !Tray.IsSolved())
    {
        RunAction(L"a_smudged_B25MG");
        Start();
    }
}

void CLevel_25_MG::Step(float, const Pointer& pointer)
{
    if (pointer.Pressed)
    {
        Pressed = std::ranges::any_of(Places, [&](const auto* place) { return pointer.Over(place); });
        PressPoint = pointer.At;
    }
    else if (pointer.DragEnds)
    {
        Pressed = false;
    }
    else if (Pressed && kvtmath::Distance2D(PressPoint, pointer.At) > DragLength)
    {
        Pressed = false;
        SlideStones(GetStep(pointer.At - PressPoint));
    }
}

void CLevel_25_MG::SlideStones(ChalkTray::SCell step)
{
    PlaySound(L"B25MG_Kameshki_nachinayut_dvigatsya");
    Tray.Tip(step);
    for (int i = 0; i < std::ssize(Stones); i++)
    {
        Stones[i].FlyTo(GetPlace(Tray.GetCell(i), Stones[i]), SlideRate);
    }
}

// Without the cell's mesh the stone stays where it is.
Vec3 CLevel_25_MG::GetPlace(ChalkTray::SCell cell, const SStone& stone) const
{
    const kvtgame::CTriangleObject3D* place = Places[size_t(cell.Row * ChalkTray::Columns + cell.Column)];
    return place ? place->GetPosition3D() : stone.GetPlace();
}

void CLevel_25_MG::DrawPieces(const Anchor&)
{
    std::ranges::for_each(Stones, &SStone::Render);
}
