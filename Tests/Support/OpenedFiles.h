#pragma once

#include <filesystem>
#include <map>
#include <set>

#include <sys/inotify.h>
#include <unistd.h>

// Tells which files of a folder anybody opens, through no link from elsewhere.
class COpenedFiles
{
public:
    explicit COpenedFiles(const std::filesystem::path& root) : Root(root) { Watch(root); }
    ~COpenedFiles() { close(Queue); }
    COpenedFiles(const COpenedFiles&) = delete;
    COpenedFiles& operator=(const COpenedFiles&) = delete;

    void Watch(const std::filesystem::path& folder) // below the root
    {
        Folders[inotify_add_watch(Queue, folder.c_str(), IN_OPEN)] = folder.lexically_relative(Root);
    }

    std::set<std::filesystem::path> Take() // since the last time
    {
        std::set<std::filesystem::path> files;
        alignas(inotify_event) char events[1 << 16];
        for (ssize_t size = 0; (size = read(Queue, events, sizeof events)) > 0;)
        {
            for (const char* at = events; at < events + size;)
            {
                const auto* event = reinterpret_cast<const inotify_event*>(at);
                if (event->len > 0)
                {
                    files.insert((Folders[event->wd] / event->name).lexically_normal());
                }
                at += sizeof *event + event->len;
            }
        }
        return files;
    }

private:
    const std::filesystem::path Root;
    const int Queue = inotify_init1(IN_NONBLOCK | IN_CLOEXEC);
    std::map<int, std::filesystem::path> Folders;
};
