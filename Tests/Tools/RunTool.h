/*
 * Starts TOOL as a child process with the given arguments, lets it finish and then collects its
 * messages; the second overload passes a source and an output as those arguments.
 */
#pragma once

#include "Support/ChildProcess.h"

#include <filesystem>

struct SToolResult
{
    bool Success;
    std::string Messages;
};

// Runs the tool that this test program belongs to.
inline SToolResult RunTool(std::vector<std::string> arguments)
{
    arguments.insert(arguments.begin(), TOOL);
    CChildProcess tool(arguments);
    const bool success = tool.Finish();
    return {success, tool.GetMessages()};
}

inline SToolResult RunTool(const std::filesystem::path& source, const std::filesystem::path& output)
{
    return RunTool({source, output});
}
