#include "Levels/ZoneKind.h"

#include "Interface/Panel/PanelDefine.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Text.h"

#include <span>

namespace {

// In the order of the enum.
std::span<const SZoneKind> GetKinds()
{
    using enum SZoneKind::EClick;
    using enum SZoneKind::ETrait;
    using K = EZoneKind;
    using C = ECursorKind;
    static const SZoneKind kinds[] = {
        {K::None, L"", C::Plain, LeadsOn, 0},
        {K::Find, L"find", C::Take, Takes, Simple | Complex},
        {K::Free, L"free", C::Look, Takes, Simple}, // the story uses it for what is only looked at
        {K::Push, L"push", C::Gears, UsesItem, Simple | Complex | Sparkles},
        {K::HogPush, L"hpush", C::Gears, UsesNamesake, Simple},
        {K::SceneFind, L"sfind", C::Take, Carries, Simple},
        {K::ScenePush, L"spush", C::Gears, UsesNamesake, Simple},
        {K::Mouse, L"mouse", C::Click, Takes, Simple | Sparkles},
        {K::Click, L"click", C::Click, Takes, Simple | Sparkles | Counted},
        {K::Lupa, L"lupa", C::Magnifier, Takes, Simple | Sparkles | Counted},
        {K::Collection, L"collection", C::Take, Takes, Simple},
        {K::Morph, L"morph", C::Take, Takes, Simple},
        {K::Hog, L"hog", C::Magnifier, LeadsOn, Simple | Complex | Sparkles},
        {K::Hog2, L"hog2", C::Plain, LeadsOn, Complex},
        {K::Region, L"region", C::Look, LeadsOn, Simple | Sparkles},
        {K::Portal, L"portal", C::Plain, LeadsOn, Simple},
        {K::Hint, L"hint", C::Plain, LeadsOn, Simple},
    };
    return kinds;
}

template <class F> EZoneKind FindKind(F fits)
{
    const std::span<const SZoneKind> kinds = GetKinds();
    const SZoneKind* row = kvt::FindIf(kinds, fits);
    return row ? row->Kind : EZoneKind::None;
}

}

const SZoneKind& Describe(EZoneKind kind)
{
    return GetKinds()[size_t(kind)];
}

const std::wstring& ToWord(EZoneKind kind)
{
    return Describe(kind).Word;
}

EZoneKind ToZoneKind(std::wstring_view word)
{
    return FindKind([&](const SZoneKind& row) { return row.Word == word; });
}

EZoneKind ReadZoneKind(const std::wstring& word, SZoneKind::ETrait trait)
{
    return FindKind([&](const SZoneKind& row) { return row.Has(trait) && kvt::EqualNoCase(row.Word, word); });
}
