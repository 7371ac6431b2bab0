#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <vector>

#include <sys/types.h>

// The words of a command line, cut at blanks. There are no quotes: whatever may hold a blank is added afterwards.
std::vector<std::string> SplitWords(const std::string& line);

// Another program (sox, ffmpeg) at work for a maker of content. It is started with a list of arguments, never
// through a shell, so nothing in a data file can become a command. What it says on its error stream is kept for
// the maker's own report.
class CChildProcess
{
public:
    enum class EInput
    {
        None,
        Written
    };

    enum class EOutput
    {
        Dropped,
        Kept // among the messages, for a program that complains there
    };

    explicit CChildProcess(const std::vector<std::string>& arguments, EInput input = EInput::None,
                           EOutput output = EOutput::Dropped);
    ~CChildProcess();
    CChildProcess(const CChildProcess&) = delete;
    CChildProcess& operator=(const CChildProcess&) = delete;

    bool Write(std::span<const std::byte> data);                // false: the program takes no more
    bool Finish();                                              // waits for its end; true: it reported success
    const std::string& GetMessages() const { return Messages; } // after Finish

private:
    void ReadMessages();

    pid_t Process = -1;
    int Input = -1;
    int ErrorFile = -1;
    std::string Messages;
};
