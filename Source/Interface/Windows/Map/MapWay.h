#pragma once

#include <string>

class CMapTable;
struct SMapLocation;

// The hint's sense of direction: how to get to the nearest scene that holds something.
struct SMapWay
{
    const SMapLocation* Target = nullptr; // null: there is none
    int Length = 0;                       // steps beyond the first
    std::wstring Portal;                  // of the start, for the first step
};

// In place of a portal, on the walk after the end: only the map leads there.
inline constexpr const wchar_t* WayByMapOnly = L"PO_MapColl";

// Looks only through scenes that can be passed; the start need not be one. `mask`: CHintSearch::EHintSearch.
SMapWay FindMapWay(const CMapTable& table, const SMapLocation& start, int mask);
