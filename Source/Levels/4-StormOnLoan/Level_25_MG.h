#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>

// The rules of the quarrymen's tray. When it is tipped, all stones slide until a wall, the edge or another stone stops
// them. Rows count from the top and columns from the left, both from 0.
class ChalkTray
{
public:
    static constexpr int Rows = 10, Columns = 16;
    static constexpr int StoneCount = 3, Chalk = 2; // the two others are coals

    struct SCell
    {
        int Row = 0, Column = 0;
        bool operator==(const SCell&) const = default;
    };
    static constexpr SCell Hole{0, 0};
    static constexpr SCell Left{0, -1}, Right{0, 1}, Up{-1, 0}, Down{1, 0}; // one step of a slide

    void Tip(SCell step);

    SCell GetCell(int stone) const { return Cells[size_t(stone)]; }
    bool IsSolved() const { return GetCell(Chalk) == Hole; }
    bool IsSmudged() const; // the chalk lies beside a coal; across a corner does not count

private:
    bool IsFree(SCell cell) const;

    std::array<SCell, StoneCount> Cells{{{7, 5}, {4, 4}, {7, 9}}};
};

// The quarrymen's tray at the Kiln Steps: a drag tips it, and two coals and a chalk slide through its maze together.
// It is solved when the chalk is in the hole; if it stops beside a coal, all starts again.
class CLevel_25_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SStone
    {
        std::array<SPiece, 3> Models; // the topmost first
        Flight Way;

        void SetPosition(const kvtmath::Vec3& place) const;
        void Render() const;
    };

    void Start();
    void Skip();
    void Reload();
    void BuildBoard();
    void Reset();

    void UpdateInput(const Pointer& pointer);
    void SlideStones(ChalkTray::SCell step);
    void UpdateSlide(float dt);
    void CheckStones();

    kvtmath::Vec3 GetPlace(ChalkTray::SCell cell, const SStone& stone) const;

    ChalkTray Tray; // during a slide it is ahead of the picture
    std::array<kvtgame::CTriangleObject3D*, ChalkTray::Rows * ChalkTray::Columns> Places{}; // row by row
    std::array<SStone, ChalkTray::StoneCount> Stones;
    bool Pressed = false; // a press on the tray waits to become a drag
    kvtmath::Vec3 PressPoint;
    bool Over = false; // won or skipped: no input until the next start
};
