#pragma once

#include "Tavo/Objects/BaseObject.h"

namespace kvtgame {

// A plain pointer to an object of somebody else that reads null once the object is deleted. Scenes delete their
// effect objects whenever they are left, so whoever keeps one beyond the call holds it this way.
template <class T> class Borrowed
{
public:
    Borrowed() = default;
    Borrowed(T* object) { *this = object; }
    Borrowed& operator=(T* object)
    {
        Object = object;
        Life = object ? static_cast<const CBaseObject*>(object)->Life.Watch() : std::weak_ptr<const void>();
        return *this;
    }

    T* Get() const { return Life.expired() ? nullptr : Object; }
    T* operator->() const { return Get(); }
    explicit operator bool() const { return Get() != nullptr; }

private:
    T* Object = nullptr;
    std::weak_ptr<const void> Life;
};

}
