#include "Levels/4-StormOnLoan/Level_25_MG.h"

#include "Levels/SceneKit/Scene.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_25_MG> Joins{L"Back_25_MG.xml"};

constexpr auto Id = L"B25_MG";
constexpr auto Active = L"active_minigame_B25_MG";
constexpr auto Anchor = L"S_Zaglushka_06";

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

void CLevel_25_MG::SStone::SetPosition(const Vec3& place) const
{
    for (const SPiece& model : Models)
    {
        model.SetPosition3D(place);
    }
}

void CLevel_25_MG::SStone::Render() const
{
    for (const SPiece& model : Models | std::views::reverse)
    {
        model.Render();
    }
}

int CLevel_25_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reload(); }}});
}

void CLevel_25_MG::Start()
{
    TapCamera(*this);
    Over = false;
    BuildBoard();
    Reset();
    SetCustomRender(Anchor, 1);
}

// Only the chalk's picture hops into the hole. The script runs the win list when it has landed.
void CLevel_25_MG::Skip()
{
    if (std::exchange(Over, true))
    {
        return;
    }
    Complete(Id);
    SStone& chalk = Stones[ChalkTray::Chalk];
    chalk.Way.Start(chalk.Models[0].GetPositionXZ(), GetPlace(ChalkTray::Hole, chalk), SlideRate, Path::Straight,
                    SkipHop);
}

void CLevel_25_MG::Reload()
{
    if (!Over)
    {
        Play(L"B25MG_Reset");
        Reset();
    }
}

void CLevel_25_MG::BuildBoard()
{
    for (int i = 0; i < std::ssize(Places); i++)
    {
        Places[i] = Mesh(*this, L"T_Place_%.2d", i + 1);
    }
    for (int i = 0; i < std::ssize(Stones); i++)
    {
        const auto layer = [&](int number) { return SPiece{Model(*this, L"A_Kam_sin%d_%d", i + 1, number)}; };
        Stones[i].Models = {layer(1), layer(2), i == ChalkTray::Chalk ? SPiece{} : layer(3)};
    }
}

void CLevel_25_MG::Reset()
{
    Tray = {};
    Pressed = false;
    for (int i = 0; i < std::ssize(Stones); i++)
    {
        Stones[i].Way = {};
        Stones[i].SetPosition(GetPlace(Tray.GetCell(i), Stones[i]));
    }
}

// What moves goes on without a pointer: that is gone whenever the mouse is over the panel.
void CLevel_25_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (Stones[ChalkTray::Chalk].Way.Running())
    {
        UpdateSlide(dt);
    }
    else if (const Pointer pointer(*this, cursor); pointer && !Over && FindValue(Active) == ZoneActive)
    {
        UpdateInput(pointer);
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_25_MG::UpdateInput(const Pointer& pointer)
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
    Play(L"B25MG_Kameshki_nachinayut_dvigatsya");
    Tray.Tip(step);
    for (int i = 0; i < std::ssize(Stones); i++)
    {
        SStone& stone = Stones[i];
        stone.Way.Start(stone.Models[0].GetPositionXZ(), GetPlace(Tray.GetCell(i), stone), SlideRate);
    }
}

// Also serves the skip: no coal arrives later than the chalk.
void CLevel_25_MG::UpdateSlide(float dt)
{
    for (SStone& stone : Stones)
    {
        if (stone.Way.Running())
        {
            stone.Way.Step(dt);
            stone.SetPosition(stone.Way.Place());
        }
    }
    if (!Stones[ChalkTray::Chalk].Way.Running() && !Over)
    {
        Play(L"B25MG_Kameshki_ostanavlivayutsya");
        CheckStones();
    }
}

// The hole counts even beside a coal.
void CLevel_25_MG::CheckStones()
{
    if (Tray.IsSolved())
    {
        Over = true;
        Complete(Id);
        RunAction(L"a_win_minigame_B25_MG");
    }
    if (Tray.IsSmudged())
    {
        Reset();
    }
}

// Without the cell's mesh the stone stays where it is.
Vec3 CLevel_25_MG::GetPlace(ChalkTray::SCell cell, const SStone& stone) const
{
    const kvtgame::CTriangleObject3D* place = Places[size_t(cell.Row * ChalkTray::Columns + cell.Column)];
    return place ? place->GetPosition3D() : stone.Models[0].GetPositionXZ();
}

void CLevel_25_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        std::ranges::for_each(Stones, &SStone::Render);
    }
}
