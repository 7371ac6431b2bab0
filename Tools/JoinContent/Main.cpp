/*
 * Builds the game's data folders from the content and from what the makers have made of it. Join
 * reads the sources, joins the lists, and registers every file with a CGameFolder, which touches
 * the disk only when it is told to write. All steps report to the same mistakes, and a single one
 * stops the run before anything is written or removed.
 */
#include "JoinContent/GameFolder.h"
#include "JoinContent/Lists.h"

#include <span>

namespace fs = std::filesystem;

namespace {

// Drawings, galleries and notes are only what others are made from; chapters and places are described for the build.
bool IsForGame(const SSource& source)
{
    const fs::path ending = source.Name.extension();
    return !source.IsDrawing() && !source.IsGallery() && ending != ".abc" && ending != ".md" &&
           source.GetData() != "Story";
}

// The results lie in a folder named after the whole source, extension included, and go beside the
// source's place in the game: results/Data/A/b.svg/c.png becomes Data/A/c.png if b.svg belongs in
// Data/A. A folder that cannot be read sets `missing` instead of throwing, and becomes a mistake.
void AddResults(const SSource& source, const fs::path& results, CGameFolder& game, CMistakes& mistakes)
{
    std::error_code missing;
    for (const fs::path& result : fs::directory_iterator(results / source.Name, missing))
        if (result.filename() != source.Name.filename()) // a maker's own record of what it has made
            game.Link(source.GameFile.parent_path() / result.filename(), result, source.Path);
    if (missing)
        mistakes.Add(source.Path.string(), "nothing has been made from it");
}

// What was made of a source that is gone must not pass for the results of the next file of that name.
void RemoveOrphans(const fs::path& content, const fs::path& results, const fs::path& folder)
{
    std::error_code missing;
    for (const fs::path& result : fs::directory_iterator(results / folder, missing))
    {
        const fs::path name = folder / result.filename();
        // Plain files at this level, such as the .made stamps, are no results by themselves.
        if (!fs::is_directory(result))
            continue;
        // A folder of results stands for a folder of the content, which is searched further, or
        // for a source file, which keeps it. If neither exists, it goes.
        if (fs::is_directory(content / name))
            RemoveOrphans(content, results, name);
        else if (!fs::exists(content / name))
        {
            fs::remove_all(result);
            // The stamp goes too; otherwise the build would take a source that comes back under
            // this name for done.
            fs::remove(result.string() + ".made");
        }
    }
}

bool Join(const fs::path& content, const fs::path& results, const fs::path& folder, std::span<char*> fonts)
{
    CMistakes mistakes;
    const CSources sources(content, mistakes);
    const CLists lists(sources, mistakes);

    CGameFolder game(mistakes);
    lists.Write(game);
    for (const SSource& source : sources.GetFiles())
    {
        // A list of sounds counts twice: the files made from it are linked here, and its entries
        // have gone into the joined list.
        if (source.IsDrawing() || source.IsSoundList() || source.IsGallery())
            AddResults(source, results, game, mistakes);
        if (IsForGame(source) && !lists.Holds(source))
            game.Copy(source.GameFile, source.Path);
    }
    for (const fs::path font : fonts)
        game.Copy("Data/Fonts" / font.filename(), font);
    if (mistakes.Any())
        return false;

    game.Write(folder);
    RemoveOrphans(content, results, "");
    return true;
}

}

int main(int count, char** arguments)
{
    // The three paths are required; with just these the span of fonts below is empty.
    if (count < 4)
    {
        std::cerr << "Puts everything where the game looks for it, and joins the lists to which the places add.\n"
                     "Usage: JoinContent <Content> <results of the makers> <game folder> [<file for Data/Fonts>...]\n";
        return 2;
    }
    try
    {
        const std::span fonts(arguments + 4, arguments + count);
        return Join(arguments[1], arguments[2], arguments[3], fonts) ? 0 : 1;
    }
    catch (const fs::filesystem_error& fault)
    {
        std::cerr << fault.what() << '\n';
        return 1;
    }
}
