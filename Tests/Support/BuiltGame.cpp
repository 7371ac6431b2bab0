#include "Support/BuiltGame.h"

// The only source that knows the build's path, so that all others compile alike in every checkout.
std::filesystem::path BuiltGameFolder()
{
    return GAME_FOLDER;
}

void LinkBuiltGame(const std::filesystem::path& folder)
{
    namespace fs = std::filesystem;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(BuiltGameFolder()))
    {
        const fs::path link = folder / entry.path().lexically_relative(BuiltGameFolder());
        entry.is_directory() ? void(fs::create_directory(link)) : fs::create_symlink(entry.path(), link);
    }
}
