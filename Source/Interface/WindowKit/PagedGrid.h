#pragma once

#include "Tavo/Objects/PointObject3D.h"

#include <memory>
#include <string>

namespace kvtgame {
class CGUILabel;
}

// A list shown page by page on the places of a point set: achievements and goals. The owner asks for each place which
// entry stands there.
class PagedGrid
{
public:
    bool Load(const std::wstring& file, const std::wstring& set); // as many entries a page as the set has points
    void SetCount(int entries);                                   // the page stays when it still exists
    void ShowEntry(int entry);                                    // turns to its page
    void Turn(int by, bool wrap);                                 // wrap: after the last page comes the first
    int GetPage() const { return Page; }                          // from 0
    int GetPageCount() const;                                     // at least 1
    int GetEntry(int point) const;                                // on this page; -1: stays empty
    int GetPointCount() const { return Points.GetCountPoint(); }
    kvtmath::Vec3 GetPlace(int point) const { return Points.GetPoint(point); }

private:
    kvtgame::CPointObject3D Points;
    int Count = 0, Page = 0;
};

// The label of an entry. Its pattern stands in the form as seen from an entry's place; null gives null.
std::unique_ptr<kvtgame::CGUILabel> CopyLabel(const kvtgame::CGUILabel* pattern, const kvtmath::Vec3& place);
