/*
 * Holds the stones on a square board and decides which of them may slide. LoadStage covers the
 * board cell by cell; from then on Board knows the stone on each cell, and Stones its type and one
 * cell of it. The length of a stone is stored nowhere: FindEnd walks from that cell for as long as
 * the board shows the same stone. A move must therefore change Board and Stones together.
 */
#include "Interface/Windows/ParcelTray.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

#include <tinyxml.h>

namespace {

constexpr kvtmath::Vec3 FirstCell{-284, 0, 339};

}

ParcelTray ParcelTray::LoadStage(int stage)
{
    const std::wstring path = kvt::Format(L"DataCE/BonusMiniGame/MG_5_Level_%i.xml", stage);
    TiXmlDocument file;
    if (!kvt::LoadXml(file, path))
    {
        kvtcore::LogError(L"MG_5: no load file level: %s", path);
        // An emptied document has no root, so the tray stays empty and the second error is logged
        // too.
        file.Clear();
    }
    const TiXmlElement* root = kvt::FirstChildElementUpper(&file, "Stone");
    if (!root)
    {
        kvtcore::LogError(L"MG_5: no find teg \"Stone\" in file: %s", path);
    }

    ParcelTray tray;
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Cell"))
    {
        // Without an index the cell stays -1 and the element is skipped.
        int cell = -1, stone = 0, type = -1;
        kvt::Read(element, "Index", cell);
        kvt::Read(element, "ID", stone);
        kvt::Read(element, "Type", type);
        if (0 <= cell && cell < Cells && 0 <= stone && stone < Cells)
        {
            tray.Cover(cell, stone, type);
        }
    }
    return tray;
}

// The first two are the overdue parcels.
std::wstring ParcelTray::GetLook(int type)
{
    return type == 0 ? L"KristalDv" : type == 1 ? L"KristalTr" : kvt::Format(L"Kamen_%02d", type - 1);
}

kvtmath::Vec3 ParcelTray::GetCellPlace(int cell)
{
    // Cell 10 is column 2 of row 1: x is -284 + 148 = -136, and z is 339 - 74 = 265.
    return FirstCell + kvtmath::Vec3{float(cell % Side), 0, float(-(cell / Side))} * CellSize;
}

// A stone's first cell decides its type.
void ParcelTray::Cover(int cell, int stone, int type)
{
    Board[cell] = stone;
    if (stone >= std::ssize(Stones))
    {
        // Numbers may be skipped; the stones between keep cell -1, and CanMove refuses them.
        Stones.resize(stone + 1);
    }
    if (Stones[stone].Cell < 0)
    {
        Stones[stone] = {type, cell};
        if (type >= Types)
        {
            kvtcore::LogError(L"MG_5: no stone has the type %i", type);
        }
    }
}

std::optional<int> ParcelTray::Next(int cell, int stone, int way) const
{
    const bool vertical = Stones[stone].IsVertical();
    // Counted along the stone's own axis, so that a lying stone on cell 7 does not go on to cell 8
    // in the next row.
    const int along = (vertical ? cell / Side : cell % Side) + way;
    if (along < 0 || along >= Side)
    {
        return {};
    }
    return cell + (vertical ? way * Side : way);
}

int ParcelTray::FindEnd(int stone, int way) const
{
    int end = Stones[stone].Cell;
    for (auto next = Next(end, stone, way); next && Board[*next] == stone; next = Next(end, stone, way))
    {
        end = *next;
    }
    return end;
}

bool ParcelTray::CanMove(int stone, int way) const
{
    const int cell = Stones[stone].Cell;
    if (cell < 0 || Board[cell] != stone)
    {
        return false;
    }
    const std::optional<int> ahead = Next(FindEnd(stone, way), stone, way);
    return ahead && Board[*ahead] == Free;
}

void ParcelTray::MoveStone(int stone, int way)
{
    if (!CanMove(stone, way))
    {
        return;
    }
    // Found before the board changes, since FindEnd reads it. A stone on 8 to 10 moved by +1 takes
    // 11 and frees 8.
    const int tail = FindEnd(stone, -way);
    Board[*Next(FindEnd(stone, way), stone, way)] = stone;
    Board[tail] = Free;
    Stones[stone].Cell = *Next(Stones[stone].Cell, stone, way);
}

std::optional<int> ParcelTray::FindStoneAtExit() const
{
    // The exit is the right end of the fourth row; an upright stone may cover it but does not
    // count.
    const int stone = Board[Exit];
    return stone == Free || Stones[stone].IsVertical() ? std::nullopt : std::optional(stone);
}
