#pragma once

#include <chrono>
#include <filesystem>

namespace kvtfile {

// Keeps a folder for one program at a time, by a lock on a file in it. However the program ends, the lock ends with it.
class CFolderLock
{
public:
    explicit CFolderLock(std::filesystem::path folder) : Folder(std::move(folder)) {}
    ~CFolderLock();
    CFolderLock(const CFolderLock&) = delete;
    CFolderLock& operator=(const CFolderLock&) = delete;

    // False: another program has it, and does not end within this time. A folder in which nothing can be locked (it is
    // read-only, or on a network that knows no locks) is everybody's. Taken again it holds also after the folder has
    // been deleted; it is made anew.
    bool Take(std::chrono::milliseconds patience = {});

private:
    bool TryToTake(); // each system has a way of its own

    std::filesystem::path Folder;
    int File = -1;
};

}
