#pragma once

#include <filesystem>
#include <string>

// The place of one result in the cache that all checkouts of a user share: a folder named by its key. Folders come
// and go by renaming, so nobody sees half of one. A cache that cannot be written only costs time.
class CCacheEntry
{
public:
    // Waits for another build that is at the same entry just now, so that the two do not do the same work.
    explicit CCacheEntry(const std::string& key);
    ~CCacheEntry();
    CCacheEntry(const CCacheEntry&) = delete;
    CCacheEntry& operator=(const CCacheEntry&) = delete;

    bool Fetch(const std::filesystem::path& results) const; // false: it is not there
    void Store(const std::filesystem::path& results) const;

private:
    void Trim() const;
    void Discard(const std::filesystem::path& entry) const;

    std::filesystem::path Cache, Entry, LockFile;
    std::filesystem::path Workshop; // of this process alone
    int Lock = -1;
};
