#pragma once

#include "Tavo/Render/DrawQueue.h"

#include <cstdint>
#include <string>
#include <unordered_set>
#include <vector>

namespace kvtcore {

// How a model's colour, its picture and the picture below are joined; data names it ("MT_PARTICLE").
struct SRenderSetting
{
    std::wstring Name;
    EJoin Join = EJoin::Multiply;
    ESecond Second = ESecond::None;
    EBlend Blend = EBlend::Cover;
    bool Wrap = false, WrapSecond = false; // the picture repeats
};

class CRenderSettings
{
public:
    int32_t Load(const std::wstring& file);       // adds to those known; a name keeps its number
    int32_t Find(const std::wstring& name) const; // negative: unknown, which is logged once
    const SRenderSetting& Get(int32_t id) const;  // the default for an unknown one

private:
    int32_t FindKnown(const std::wstring& name) const;

    std::vector<SRenderSetting> Settings;
    SRenderSetting Default;
    mutable std::unordered_set<std::wstring> Unknown;
};

}
