#pragma once

#include <iostream>
#include <set>
#include <string>

// What is wrong with one drawing, told the way compilers do: file, line, element, reason. Reading goes on after
// a problem, so that its author sees all of them at once; the build fails at the end.
class CProblems
{
public:
    explicit CProblems(std::string file) : File(std::move(file)) {}

    void Add(const std::string& reason) { Tell(File, reason); }
    void Add(int row, const std::string& element, const std::string& reason)
    {
        Tell(File + ':' + std::to_string(row), element + ": " + reason);
    }
    bool Any() const { return !Told.empty(); }

private:
    void Tell(const std::string& place, const std::string& text)
    {
        const std::string line = place + ": " + text + '\n';
        if (Told.insert(line).second) // once for a whole series
            std::cerr << line;
    }

    std::string File;
    std::set<std::string> Told;
};
