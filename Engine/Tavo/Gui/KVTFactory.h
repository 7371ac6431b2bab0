#pragma once

#include "Tavo/Gui/GUIBaseObject.h"

namespace kvtgame {

// Copies a widget of a form, mostly a hidden template. The copy belongs to the caller alone: it is visible, and the
// form neither updates, draws, moves nor fades it.
struct KVTFactory
{
    template <class T> static std::unique_ptr<T> Clone(const T* widget) // null gives null
    {
        return std::unique_ptr<T>(widget ? static_cast<T*>(CopyFree(*widget).release()) : nullptr);
    }

private:
    static std::unique_ptr<CGUIBaseObject> CopyFree(const CGUIBaseObject& widget);
};

}
