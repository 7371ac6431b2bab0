#include "Tavo/Core/FolderLock.h"

#include "Tavo/Core/Log.h"

#include <cerrno>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace kvtfile {

CFolderLock::~CFolderLock()
{
    close(File);
}

bool CFolderLock::Take(std::chrono::milliseconds patience)
{
    if (HasFile())
    {
        return true;
    }
    Open();
    const auto end = std::chrono::steady_clock::now() + patience;
    while (flock(File, LOCK_EX | LOCK_NB) != 0)
    {
        if (errno != EWOULDBLOCK)
        {
            kvtcore::LogWarning(L"The folder %s cannot be locked: %s", kvt::FromUtf8(Folder.native()),
                                kvt::FromUtf8(std::generic_category().message(errno)));
            return true;
        }
        if (std::chrono::steady_clock::now() >= end)
        {
            return false;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return true;
}

// A deleted file has no name left.
bool CFolderLock::HasFile() const
{
    struct stat info;
    return fstat(File, &info) == 0 && info.st_nlink > 0;
}

void CFolderLock::Open()
{
    close(File);
    std::error_code error;
    std::filesystem::create_directories(Folder, error);
    const std::filesystem::path path = Folder / "running.lock";
    File = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (File < 0)
    {
        File = open(path.c_str(), O_RDONLY | O_CLOEXEC); // it is another user's, who has played here
    }
}

}
