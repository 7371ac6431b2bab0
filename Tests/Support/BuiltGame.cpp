#include "Support/BuiltGame.h"

namespace fs = std::filesystem;

// The only source that knows the build's path, so that all others compile alike in every checkout.
fs::path BuiltGameFolder()
{
    return GAME_FOLDER;
}

void LinkFile(const fs::path& from, const fs::path& to)
{
    std::error_code elsewhere; // than on the disk of the build
    fs::create_hard_link(from, to, elsewhere);
    if (elsewhere)
    {
        fs::create_symlink(from, to);
    }
}

CAlteredGame::CAlteredGame() : CTestFolder("AlteredGame")
{
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(BuiltGameFolder()))
    {
        const fs::path link = Get() / entry.path().lexically_relative(BuiltGameFolder());
        entry.is_directory() ? void(fs::create_directory(link)) : LinkFile(entry.path(), link);
    }
}

void CAlteredGame::Write(const fs::path& file, std::string_view content) const
{
    Remove(file);
    CTestFolder::Write(file, content);
}

void CAlteredGame::Replace(const fs::path& file, std::string_view from, std::string_view to) const
{
    std::string content = Read(file);
    content.replace(content.find(from), from.size(), to);
    Write(file, content);
}
