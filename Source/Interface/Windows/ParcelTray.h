#pragma once

#include "Tavo/Core/Text.h"
#include "Tavo/Math/Math.h"

#include <array>
#include <optional>
#include <vector>

// The rules of the Engine's sorting tray, which the album shows and its scene plays. Stones cover straight runs of its
// 8 by 8 cells and slide only lengthways. Cells count row by row from the upper left. A way is +1, right or down, or
// -1.
class ParcelTray
{
public:
    static constexpr int Side = 8, Types = 11;
    static constexpr float CellSize = 74;

    struct SStone
    {
        int Type = -1; // its look; one outside 0 to 10 is in the way, but is not seen
        int Cell = -1; // the one by which it is drawn

        bool IsVertical() const { return 3 <= Type && Type <= 8; }
    };

    ParcelTray() { Board.fill(Free); }
    static ParcelTray LoadStage(int stage);      // from 1. An empty tray when that fails, which is logged
    static std::wstring GetLook(int type);       // ends the names of its picture and its hit mesh
    static kvtmath::Vec3 GetCellPlace(int cell); // in the scene: where a stone on it has its pivot

    bool CanMove(int stone, int way) const;
    void MoveStone(int stone, int way); // by one cell; one that cannot move stays

    const std::vector<SStone>& GetStones() const { return Stones; }
    std::optional<int> FindStoneAtExit() const; // only a lying one can leave

private:
    static constexpr int Free = -1, Cells = Side * Side, Exit = 31;

    void Cover(int cell, int stone, int type);
    std::optional<int> Next(int cell, int stone, int way) const; // none beyond the rim
    int FindEnd(int stone, int way) const;

    std::array<int, Cells> Board; // the stone on each cell
    std::vector<SStone> Stones;
};
