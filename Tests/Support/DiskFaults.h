#pragma once

#include <csignal>
#include <filesystem>

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

// While it lives, no file of this process grows beyond that size.
class CFullDisk
{
public:
    explicit CFullDisk(rlim_t bytesLeft)
    {
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &Before);
        const rlimit limit{bytesLeft, Before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~CFullDisk() { setrlimit(RLIMIT_FSIZE, &Before); }

private:
    rlimit Before;
};

// Rights mean nothing to the administrator: he is somebody else meanwhile.
class CLimitedRights
{
public:
    CLimitedRights(std::filesystem::path path, std::filesystem::perms rights) : Path(std::move(path))
    {
        constexpr uid_t nobody = 65534;
        std::filesystem::permissions(Path, rights);
        EXPECT_TRUE(User != 0 || seteuid(nobody) == 0);
    }
    ~CLimitedRights()
    {
        EXPECT_EQ(seteuid(User), 0);
        std::filesystem::permissions(Path, std::filesystem::perms::all);
    }

private:
    std::filesystem::path Path;
    uid_t User = geteuid();
};
