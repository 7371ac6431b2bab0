#pragma once

#include "Tavo/Core/Result.h"

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

namespace kvtgame {

// Makes objects by the type word of a data file. Classes join by a RegisterType at the program's start; scenes ask
// for a new object for each description.
template <class T> class CFabrikObject
{
public:
    template <class X> int32_t RegisterType(const std::wstring& word) // KVT_FAIL: the word exists, the first one stays
    {
        const auto make = []() -> std::unique_ptr<T> { return std::make_unique<X>(); };
        return Makers.try_emplace(word, make).second ? 0 : KVT_FAIL;
    }

    std::unique_ptr<T> CreateObject(const std::wstring& word) const // exact word; null when unknown; not loaded
    {
        const auto maker = Makers.find(word);
        return maker == Makers.end() ? nullptr : maker->second();
    }

private:
    std::unordered_map<std::wstring, std::function<std::unique_ptr<T>()>> Makers;
};

}
