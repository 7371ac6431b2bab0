#include "Support/ChildProcess.h"

#include <cerrno>
#include <cstring>
#include <iterator>
#include <sstream>

#include <fcntl.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

std::vector<std::string> SplitWords(const std::string& line)
{
    std::istringstream stream(line);
    return {std::istream_iterator<std::string>(stream), {}};
}

CChildProcess::CChildProcess(const std::vector<std::string>& arguments, EInput input, EOutput output)
{
    std::vector<char*> argv;
    for (const std::string& argument : arguments)
        argv.push_back(const_cast<char*>(argument.c_str()));
    argv.push_back(nullptr);

    // A socket in place of a pipe: writing to a program that has ended is then an error, not a signal.
    int ends[2] = {-1, -1};
    if (input == EInput::Written && socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
    {
        Messages = std::strerror(errno);
        return;
    }
    Input = ends[0];
    ErrorFile = memfd_create("messages", MFD_CLOEXEC);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    if (input == EInput::Written)
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDIN_FILENO);
    else
        posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    if (output == EOutput::Kept)
        posix_spawn_file_actions_adddup2(&actions, ErrorFile, STDOUT_FILENO);
    else
        posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_adddup2(&actions, ErrorFile, STDERR_FILENO);

    const int error = posix_spawnp(&Process, argv[0], &actions, nullptr, argv.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (ends[1] >= 0)
        close(ends[1]);
    if (error)
    {
        Process = -1;
        Messages = "cannot start " + arguments[0] + ": " + std::strerror(error);
    }
}

CChildProcess::~CChildProcess()
{
    Finish();
    if (ErrorFile >= 0)
        close(ErrorFile);
}

bool CChildProcess::Write(std::span<const std::byte> data)
{
    while (!data.empty())
    {
        const ssize_t sent = send(Input, data.data(), data.size(), MSG_NOSIGNAL);
        if (sent < 0 && errno == EINTR)
            continue;
        if (sent <= 0)
            return false;
        data = data.subspan(sent);
    }
    return true;
}

bool CChildProcess::Finish()
{
    if (Input >= 0)
        close(Input);
    Input = -1;
    if (Process < 0)
        return false;

    int status = 0;
    while (waitpid(Process, &status, 0) < 0 && errno == EINTR)
    {}
    Process = -1;
    ReadMessages();
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

void CChildProcess::ReadMessages()
{
    char part[4096];
    off_t at = 0;
    for (ssize_t got; (got = pread(ErrorFile, part, sizeof part, at)) > 0; at += got)
        Messages.append(part, got);
    while (!Messages.empty() && Messages.back() == '\n')
        Messages.pop_back();
}
