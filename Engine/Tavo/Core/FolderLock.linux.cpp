#include "Tavo/Core/FolderLock.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace kvtfile {

CFolderLock::~CFolderLock()
{
    close(File);
}

bool CFolderLock::TryToTake()
{
    struct stat info;
    if (fstat(File, &info) == 0 && info.st_nlink > 0) // a deleted file has no name left
    {
        return true;
    }
    std::error_code error;
    std::filesystem::create_directories(Folder, error);
    const std::filesystem::path path = Folder / "running.lock";
    close(File);
    File = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    const int refusal = errno;
    if (File < 0)
    {
        File = open(path.c_str(), O_RDONLY | O_CLOEXEC); // it is another user's, who has played here
    }
    if (File >= 0 && flock(File, LOCK_EX | LOCK_NB) == 0)
    {
        return true;
    }
    const int problem = File < 0 ? refusal : errno;
    if (problem == EWOULDBLOCK)
    {
        close(File);
        File = -1;
        return false;
    }
    kvtcore::LogWarning(L"The folder %s cannot be locked: %s", kvt::FromPath(Folder),
                        kvt::FromUtf8(std::generic_category().message(problem)));
    return true;
}

}
