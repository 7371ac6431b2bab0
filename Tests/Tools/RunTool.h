#pragma once

#include "Support/ChildProcess.h"

#include <filesystem>

struct SToolResult
{
    bool Success;
    std::string Messages;
};

// Runs the maker of content that this test program belongs to.
inline SToolResult RunTool(const std::filesystem::path& source, const std::filesystem::path& output)
{
    CChildProcess tool({TOOL, source, output});
    const bool success = tool.Finish();
    return {success, tool.GetMessages()};
}
