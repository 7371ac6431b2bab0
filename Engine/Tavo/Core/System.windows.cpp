#include "Tavo/Core/System.h"

#include "Tavo/Core/Text.h"

#include <clocale>
#include <mutex>
#include <set>

#include <io.h>
#include <windows.h>

namespace kvt {
namespace {

// The error does not tell whether another program has the file open, so every failure is taken for that. A file that is
// held for good is waited for only once: else the game would stand still with every save.
template <class F> void TryUntilFree(const std::filesystem::path& file, const std::error_code& error, F change)
{
    constexpr int patience = 2000, pause = 50; // milliseconds
    static std::mutex mutex;                   // saves are written beside the game
    static std::set<std::filesystem::path> inVain;
    const auto isInVain = [&] {
        const std::lock_guard lock(mutex);
        return inVain.contains(file);
    };
    change();
    for (int waited = 0; error && waited < patience && !isInVain(); waited += pause)
    {
        Sleep(pause);
        change();
    }
    const std::lock_guard lock(mutex);
    error ? void(inVain.insert(file)) : void(inVain.erase(file));
}

}

void PrepareProcess()
{
    std::setlocale(LC_CTYPE, "English"); // any language but "C" knows the small letters of all alphabets
}

void ReleaseFreeMemory() {} // the system's heap does so by itself

std::filesystem::path ToPath(std::string_view utf8)
{
    return FromUtf8(utf8);
}

std::wstring FromPath(const std::filesystem::path& path)
{
    return path.native();
}

std::FILE* OpenFile(const std::filesystem::path& path, const char* mode)
{
    return _wfopen(path.c_str(), FromUtf8(mode).c_str());
}

bool FlushToDisk(std::FILE* file)
{
    return std::fflush(file) == 0 && _commit(_fileno(file)) == 0;
}

void FlushToDisk(const std::filesystem::path&) {} // NTFS writes renames in their order

void Rename(const std::filesystem::path& from, const std::filesystem::path& to, std::error_code& error)
{
    TryUntilFree(to, error, [&] { std::filesystem::rename(from, to, error); });
}

void Remove(const std::filesystem::path& file, std::error_code& error)
{
    TryUntilFree(file, error, [&] { std::filesystem::remove(file, error); });
}

CFileView::CFileView(const std::filesystem::path& path)
{
    const HANDLE file = CreateFileW(path.c_str(), GENERIC_READ, FILE_SHARE_READ, nullptr, OPEN_EXISTING,
                                    FILE_ATTRIBUTE_NORMAL, nullptr);
    if (file == INVALID_HANDLE_VALUE)
    {
        return;
    }
    LARGE_INTEGER size{};
    GetFileSizeEx(file, &size);
    if (const HANDLE mapping = CreateFileMappingW(file, nullptr, PAGE_READONLY, 0, 0, nullptr))
    {
        const void* start = MapViewOfFile(mapping, FILE_MAP_READ, 0, 0, 0);
        Bytes = start ? std::span(static_cast<const char*>(start), size_t(size.QuadPart)) : Bytes;
        CloseHandle(mapping);
    }
    CloseHandle(file);
}

CFileView::~CFileView()
{
    if (!Bytes.empty())
    {
        UnmapViewOfFile(Bytes.data());
    }
}

}
