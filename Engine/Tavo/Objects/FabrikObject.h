#pragma once

#include "Tavo/Core/Result.h"

#include <memory>
#include <string>
#include <typeinfo>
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
        const auto renew = [](T& object) {
            X* place = typeid(object) == typeid(X) ? dynamic_cast<X*>(&object) : nullptr;
            if (place)
            {
                std::destroy_at(place);
                std::construct_at(place);
            }
            return place != nullptr;
        };
        return Makers.try_emplace(word, SMaker{make, renew}).second ? 0 : KVT_FAIL;
    }

    std::unique_ptr<T> CreateObject(const std::wstring& word) const // exact word; null when unknown; not loaded
    {
        const auto maker = Makers.find(word);
        return maker == Makers.end() ? nullptr : maker->second.Make();
    }

    // The object becomes as new and stays where it is: pointers to it hold. False: this word has not made it.
    bool RenewObject(const std::wstring& word, T& object) const
    {
        const auto maker = Makers.find(word);
        return maker != Makers.end() && maker->second.Renew(object);
    }

private:
    struct SMaker
    {
        std::unique_ptr<T> (*Make)();
        bool (*Renew)(T& object);
    };
    std::unordered_map<std::wstring, SMaker> Makers;
};

}
