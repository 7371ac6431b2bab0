#include "Tavo/Core/FolderLock.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"

#include <cstdlib>

#include <fcntl.h>
#include <io.h>
#include <share.h>
#include <sys/stat.h>
#include <windows.h>

namespace kvtfile {

CFolderLock::~CFolderLock()
{
    if (File >= 0)
    {
        _close(File);
    }
}

// While one program has the file open, no other can open or delete it.
bool CFolderLock::TryToTake()
{
    if (File >= 0)
    {
        return true;
    }
    std::error_code error;
    std::filesystem::create_directories(Folder, error);
    const std::filesystem::path path = Folder / "running.lock";
    const int problem =
        _wsopen_s(&File, path.c_str(), _O_RDWR | _O_CREAT | _O_NOINHERIT, _SH_DENYRW, _S_IREAD | _S_IWRITE);
    if (problem != 0 && _doserrno == ERROR_SHARING_VIOLATION)
    {
        return false;
    }
    if (problem != 0)
    {
        kvtcore::LogWarning(L"The folder %s cannot be locked: %s", kvt::FromPath(Folder),
                            kvt::FromUtf8(std::generic_category().message(problem)));
    }
    return true;
}

}
