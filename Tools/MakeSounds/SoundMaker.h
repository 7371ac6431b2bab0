#pragma once

#include "MakeSounds/SoundList.h"

#include <mutex>

// Makes the sound files of one list in a folder of the game: only those whose recipe has changed, side by side,
// and all or none. The copy of the list beside them tells the next run by which recipes they were made.
class CSoundMaker
{
public:
    CSoundMaker(std::filesystem::path list, std::filesystem::path output);

    bool Make(); // false: it has said on the error stream which sound failed and why

private:
    std::vector<SSoundRecipe> ReadMade() const;
    bool IsMade(const SSoundRecipe& recipe, const std::vector<SSoundRecipe>& made) const;
    bool MakeFiles(const std::vector<SSoundRecipe>& recipes);
    bool MakeFile(const SSoundRecipe& recipe);
    bool MakeMusic(const SSoundRecipe& recipe, const Words& output);
    bool RunSox(const SSoundRecipe& recipe, const Words& files, const Words& effects);
    void Tell(const SSoundRecipe& recipe, const std::string& message);
    void Replace(const std::vector<SSoundRecipe>& recipes, const std::vector<SSoundRecipe>& made,
                 const std::vector<SSoundRecipe>& changed);

    std::filesystem::path List, Output, Copy, Workshop;
    std::mutex ErrorLock;
};
