/*
 * Keeps finished results in folders that are named by key and shared by all builds of a user. An
 * entry is locked from construction to destruction; in between, the caller tries Fetch, and after
 * a miss makes the results and hands them to Store, which also trims the cache. Most failures of
 * the file system are swallowed and amount to a miss or to an entry that is not kept.
 */
#include "MakeCached/Cache.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr std::uintmax_t UsualLimit = 3000; // megabytes: the whole game several times over

std::string ReadSetting(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

fs::path FindCache()
{
    if (const fs::path chosen = ReadSetting("CONTENT_CACHE"); !chosen.empty())
        return chosen;
    const fs::path caches = ReadSetting("XDG_CACHE_HOME");
    return (caches.empty() ? fs::path(ReadSetting("HOME")) / ".cache" : caches) / "OverdueMoon";
}

// Text that is no number reads as 0 and gives the usual limit: 3000 << 20 is 3145728000 bytes.
std::uintmax_t FindLimit() // bytes
{
    const std::uintmax_t chosen = std::strtoull(ReadSetting("CONTENT_CACHE_MB").c_str(), nullptr, 10);
    return (chosen > 0 ? chosen : UsualLimit) << 20;
}

// Collects the paths first, so that the caller may rename or remove them without disturbing the
// iteration.
std::vector<fs::path> List(const fs::path& folder)
{
    std::vector<fs::path> paths;
    std::error_code gone;
    for (fs::directory_iterator entry(folder, gone), end; !gone && entry != end; entry.increment(gone))
        paths.push_back(*entry);
    return paths;
}

std::uintmax_t Measure(const fs::path& folder)
{
    std::uintmax_t sum = 0;
    for (const fs::path& file : List(folder))
    {
        std::error_code gone;
        const std::uintmax_t size = fs::file_size(file, gone);
        sum += gone ? 0 : size;
    }
    return sum;
}

}

CCacheEntry::CCacheEntry(const std::string& key)
    : Cache(FindCache() / "Results"), Entry(Cache / key), LockFile(Cache / (key + ".lock")),
      Workshop(Cache / (key + '.' + std::to_string(getpid())))
{
    std::error_code ignored;
    fs::create_directories(Cache, ignored);
    // O_CLOEXEC keeps the lock out of the maker that is started meanwhile. If the file cannot be
    // opened, flock fails at once and the work goes on without a lock.
    Lock = open(LockFile.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0666);
    flock(Lock, LOCK_EX);
}

CCacheEntry::~CCacheEntry()
{
    unlink(LockFile.c_str()); // the lock only saves work, so it may go while others wait for it
    close(Lock);
}

// Copies, not links: whoever changed a file of the built game would change it for all checkouts.
bool CCacheEntry::Fetch(const fs::path& results) const
{
    std::error_code error;
    // Setting the time does two things: it fails if there is no such entry, and it marks a found
    // one as just used, which Trim goes by.
    fs::last_write_time(Entry, fs::file_time_type::clock::now(), error);
    if (error)
        return false;
    fs::remove_all(results);
    fs::create_directories(results);
    fs::copy(Entry, results, error);
    if (!error && fs::exists(Entry)) // else it was trimmed away meanwhile
        return true;
    fs::remove_all(results);
    return false;
}

void CCacheEntry::Store(const fs::path& results) const
{
    std::error_code error;
    fs::remove_all(Workshop, error);
    fs::copy(results, Workshop, error);
    // Renaming fails if a filled entry is there already; that one then stays, and the copy is
    // removed below.
    if (!error)
        fs::rename(Workshop, Entry, error);
    fs::remove_all(Workshop, error);
    Trim();
}

// What has not been asked for the longest goes first.
void CCacheEntry::Trim() const
{
    std::vector<std::pair<fs::file_time_type, fs::path>> entries;
    std::error_code gone;
    for (const fs::path& entry : List(Cache))
        if (fs::is_directory(entry, gone))
            entries.emplace_back(fs::last_write_time(entry, gone), entry);
    std::ranges::sort(entries, std::greater());

    const std::uintmax_t limit = FindLimit();
    std::uintmax_t size = 0;
    // The newest come first, and discarded ones still count. With a limit of 3000 and sizes 2000,
    // 900, 500 and 100 the sums are 2000, 2900, 3400 and 3500, so the last two go.
    for (const auto& [time, entry] : entries)
        if ((size += Measure(entry)) > limit)
            Discard(entry);
}

void CCacheEntry::Discard(const fs::path& entry) const
{
    std::error_code ignored;
    // Takes the entry out of sight in one step before the slow removal. The workshop must be free
    // for this, so Store clears it before it trims.
    fs::rename(entry, Workshop, ignored);
    fs::remove_all(Workshop, ignored);
}
