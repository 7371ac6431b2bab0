#include "Tavo/Core/FolderLock.h"

#include <thread>

namespace kvtfile {

bool CFolderLock::Take(std::chrono::milliseconds patience)
{
    const auto end = std::chrono::steady_clock::now() + patience;
    while (!TryToTake())
    {
        if (std::chrono::steady_clock::now() >= end)
        {
            return false;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return true;
}

}
