#include "Tavo/Core/System.h"

#include "Tavo/Core/Text.h"

#include <clocale>

#include <fcntl.h>
#include <malloc.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace kvt {

void PrepareProcess()
{
    std::setlocale(LC_CTYPE, "C.UTF-8"); // comparing without case needs it
    // The software renderer gives large blocks back to the system after every draw otherwise, and needs ten times as
    // long for each change of picture.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_ARENA_MAX, 1); // else each thread that unpacks pictures keeps its own heap, and their size with it
}

void ReleaseFreeMemory()
{
    malloc_trim(0);
}

std::filesystem::path ToPath(std::string_view utf8)
{
    return utf8;
}

std::wstring FromPath(const std::filesystem::path& path)
{
    return FromUtf8(path.native());
}

std::FILE* OpenFile(const std::filesystem::path& path, const char* mode)
{
    return std::fopen(path.c_str(), mode);
}

bool FlushToDisk(std::FILE* file)
{
    return std::fflush(file) == 0 && fsync(fileno(file)) == 0;
}

void FlushToDisk(const std::filesystem::path& folder)
{
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle >= 0)
    {
        fsync(handle); // some file systems cannot do that; they need not either
        close(handle);
    }
}

void Rename(const std::filesystem::path& from, const std::filesystem::path& to, std::error_code& error)
{
    std::filesystem::rename(from, to, error);
}

void Remove(const std::filesystem::path& file, std::error_code& error)
{
    std::filesystem::remove(file, error);
}

CFileView::CFileView(const std::filesystem::path& path)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat info;
    if (file >= 0 && fstat(file, &info) == 0 && info.st_size > 0)
    {
        void* start = mmap(nullptr, size_t(info.st_size), PROT_READ, MAP_PRIVATE, file, 0);
        Bytes = start == MAP_FAILED ? Bytes : std::span(static_cast<const char*>(start), size_t(info.st_size));
    }
    if (file >= 0)
    {
        close(file);
    }
}

CFileView::~CFileView()
{
    if (!Bytes.empty())
    {
        munmap(const_cast<char*>(Bytes.data()), Bytes.size());
    }
}

}
