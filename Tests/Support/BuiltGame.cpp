#include "Support/BuiltGame.h"

// The only source that knows the build's path, so that all others compile alike in every checkout.
std::filesystem::path BuiltGameFolder()
{
    return GAME_FOLDER;
}
