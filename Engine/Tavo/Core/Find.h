#pragma once

#include <algorithm>
#include <functional>

// Look-ups that answer the thing itself. Null: it is not there.
namespace kvt {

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

}
