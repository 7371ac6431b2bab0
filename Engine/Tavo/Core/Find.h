#pragma once

#include <algorithm>
#include <functional>

// Look-ups that answer the thing itself, or its place in the list. Null or None: it is not there.
namespace kvt {

inline constexpr int None = -1; // no index

// The value of a key; with several keys, through maps of maps.
template <class M, class K, class... Inner> auto* Lookup(M& map, const K& key, const Inner&... inner)
{
    const auto found = map.find(key);
    auto* value = found == map.end() ? nullptr : &found->second;
    if constexpr (sizeof...(inner) == 0)
    {
        return value;
    }
    else
    {
        return value ? Lookup(*value, inner...) : nullptr;
    }
}

template <class R, class Test> auto FindIf(R& list, Test test) -> decltype(&*std::ranges::begin(list))
{
    const auto found = std::ranges::find_if(list, test);
    return found == std::ranges::end(list) ? nullptr : &*found;
}

// The first element that equals the value, or whose field does: Find(Items, name, &SItem::Name).
template <class R, class V, class Field = std::identity>
auto Find(R& list, const V& value, Field field = {}) -> decltype(&*std::ranges::begin(list))
{
    const auto found = std::ranges::find(list, value, field);
    return found == std::ranges::end(list) ? nullptr : &*found;
}

template <class R, class Test> int IndexIf(const R& list, Test test)
{
    const auto found = std::ranges::find_if(list, test);
    return found == std::ranges::end(list) ? None : int(found - std::ranges::begin(list));
}

template <class R, class V, class Field = std::identity> int IndexOf(const R& list, const V& value, Field field = {})
{
    const auto found = std::ranges::find(list, value, field);
    return found == std::ranges::end(list) ? None : int(found - std::ranges::begin(list));
}

}
