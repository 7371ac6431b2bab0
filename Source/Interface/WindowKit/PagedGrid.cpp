#include "Interface/WindowKit/PagedGrid.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/KVTFactory.h"

#include <algorithm>

bool PagedGrid::Load(const std::wstring& file, const std::wstring& set)
{
    if (!Points.LoadModel(file, set, KVT_LM_GEOMETRY))
    {
        kvtcore::LogError(L"Load from %s model %s", file, set);
        return false;
    }
    return true;
}

void PagedGrid::SetCount(int entries)
{
    Count = std::max(0, entries);
    Turn(0, false);
}

void PagedGrid::ShowEntry(int entry)
{
    Page = GetPointCount() > 0 ? entry / GetPointCount() : 0;
    Turn(0, false);
}

void PagedGrid::Turn(int by, bool wrap)
{
    const int pages = GetPageCount();
    Page = wrap ? ((Page + by) % pages + pages) % pages : std::clamp(Page + by, 0, pages - 1);
}

int PagedGrid::GetPageCount() const
{
    const int points = GetPointCount();
    return points > 0 ? std::max(1, (Count + points - 1) / points) : 1;
}

int PagedGrid::GetEntry(int point) const
{
    const int entry = Page * GetPointCount() + point;
    return point >= 0 && point < GetPointCount() && entry < Count ? entry : -1;
}

std::unique_ptr<kvtgame::CGUILabel> CopyLabel(const kvtgame::CGUILabel* pattern, const kvtmath::Vec3& place)
{
    auto label = kvtgame::KVTFactory::Clone(pattern);
    if (label)
    {
        label->AddPosition3D(place);
    }
    return label;
}
