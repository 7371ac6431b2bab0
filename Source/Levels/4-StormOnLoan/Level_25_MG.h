#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/4-StormOnLoan/ChalkTray.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>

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
