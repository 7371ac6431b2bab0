#include "MakeCached/Cache.h"
#include "MakeCached/Ingredients.h"
#include "Support/ChildProcess.h"
#include "Support/Files.h"

#include <iostream>

namespace fs = std::filesystem;

namespace {

struct SStep
{
    fs::path Maker, Source, Results, Content;
    std::string Versions;

    // The maker counts as the program that it is: equal sources make an equal program in every checkout.
    std::string GetKey() const
    {
        std::vector<fs::path> files = FindIngredients(Source, Content);
        files.push_back(Maker);
        return MakeKey(files, Versions);
    }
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
void WriteStamp(const SStep& step)
{
    const std::string stamp = step.Results.string() + ".made";
    std::string rule = SpellForBuild(stamp) + ':';
    for (const fs::path& file : FindIngredients(step.Source, step.Content))
        rule += ' ' + SpellForBuild(file);
    WriteWholeFile(step.Results.string() + ".d", rule + '\n');
    WriteWholeFile(stamp, "");
}

bool Make(const SStep& step)
{
    const std::string key = step.GetKey();
    const CCacheEntry entry(key);
    if (entry.Fetch(step.Results))
        return true;

    fs::create_directories(step.Results);
    CChildProcess maker({step.Maker, step.Source, step.Results});
    const bool success = maker.Finish();
    if (!maker.GetMessages().empty())
        std::cerr << maker.GetMessages() << '\n';
    if (success && step.GetKey() == key) // else somebody has saved a file meanwhile
        entry.Store(step.Results);
    return success;
}

}

int main(int count, char** arguments)
{
    if (count != 6)
    {
        std::cerr << "Runs a maker of content, unless the cache has what it would make.\n"
                     "Usage: MakeCached <maker> <source> <output folder> <Content> <versions of the libraries>\n";
        return 2;
    }
    try
    {
        const SStep step{arguments[1], arguments[2], arguments[3], arguments[4], arguments[5]};
        if (!Make(step))
            return 1;
        WriteStamp(step);
        return 0;
    }
    catch (const fs::filesystem_error& fault)
    {
        std::cerr << fault.what() << '\n';
        return 1;
    }
}
