/*
 * Runs one maker for one source, or takes its results from the cache. The ingredients of the
 * source give both the key for the cache and the list of files in the dependency rule. The stamp
 * is written last and only after success, so a failed step stays due for the build.
 */
#include "MakeCached/Cache.h"
#include "MakeCached/Ingredients.h"
#include "Support/ChildProcess.h"
#include "Support/Files.h"

#include <iostream>

namespace fs = std::filesystem;

namespace {

struct SStep
{
    fs::path Maker, Source, Results;
    std::string Versions;
};

std::string SpellForBuild(const fs::path& path)
{
    std::string text;
    for (const char letter : path.native())
    {
        text += letter == ' ' || letter == '#' ? "\\" : letter == '$' ? "$" : "";
        text += letter;
    }
    return text;
}

// Tells the build that the step is done, and which files must bring it back.
void WriteStamp(const SStep& step, const SIngredients& ingredients)
{
    const std::string stamp = step.Results.string() + ".made";
    std::string rule = SpellForBuild(stamp) + ':';
    for (const fs::path& file : ingredients.Files)
        rule += ' ' + SpellForBuild(file);
    // The rule is written before the stamp, so a stamp made here does not stand without the list
    // of files that can outdate it.
    WriteWholeFile(step.Results.string() + ".d", rule + '\n');
    WriteWholeFile(stamp, "");
}

bool Make(const SStep& step, const SIngredients& ingredients)
{
    // The maker counts as the program that it is: equal sources make an equal program in every checkout.
    const CCacheEntry entry(MakeKey(ReadWholeFile(step.Maker) + step.Versions + ingredients.Content));
    // The entry stays locked until Make returns. A second build with the same key waits in its
    // constructor and then finds the results here.
    if (entry.Fetch(step.Results))
        return true;

    fs::create_directories(step.Results);
    CChildProcess maker({step.Maker, step.Source, step.Results});
    const bool success = maker.Finish();
    if (!maker.GetMessages().empty())
        std::cerr << maker.GetMessages() << '\n';
    if (!success)
        return false;
    // The key was made from the content as read before the maker ran. If that has changed since,
    // the results may belong to the newer content and must not be kept under the old key.
    const std::optional<SIngredients> now = ReadIngredients(step.Source);
    if (now && now->Content == ingredients.Content) // else somebody has saved a file meanwhile
        entry.Store(step.Results);
    return true;
}

}

int main(int count, char** arguments)
{
    if (count != 5)
    {
        std::cerr << "Runs a maker of content, unless the cache has what it would make.\n"
                     "Usage: MakeCached <maker> <source> <output folder> <versions of the libraries>\n";
        return 2;
    }
    try
    {
        const SStep step{arguments[1], arguments[2], arguments[3], arguments[4]};
        const std::optional<SIngredients> ingredients = ReadIngredients(step.Source);
        // A mistake in the drawing has been told by then, so there is no further message.
        if (!ingredients || !Make(step, *ingredients))
            return 1;
        WriteStamp(step, *ingredients);
        return 0;
    }
    catch (const fs::filesystem_error& fault)
    {
        std::cerr << fault.what() << '\n';
        return 1;
    }
}
