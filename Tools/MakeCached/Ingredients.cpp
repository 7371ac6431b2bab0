/*
 * Finds out what a result depends on, in two forms: the files whose change must run the step
 * again, and a text that stands for their content, from which the cache key is made. Drawings and
 * lists of sounds are read differently, and both then get the source itself and its name added.
 */
#include "MakeCached/Ingredients.h"

#include "Sources/Xml.h"
#include "Support/Borrowing.h"
#include "Support/Files.h"
#include "Support/Problems.h"

#include <glib.h>

namespace fs = std::filesystem;

namespace {
// The lenders are listed as files, but Content is just the printed drawing. A change elsewhere in
// a lender therefore runs the step again, yet can lead to the same key.
std::optional<SIngredients> ReadDrawing(const fs::path& file)
{
    CProblems problems(file);
    TiXmlDocument drawing;
    std::set<fs::path> lenders = ReadWholeDrawing(file, drawing, problems);
    if (problems.Any())
        return std::nullopt;
    return SIngredients{std::move(lenders), PrintDrawing(drawing)};
}

SIngredients ReadSounds(const fs::path& file)
{
    SIngredients ingredients{.Content = ReadWholeFile(file)};
    TiXmlDocument list;
    list.LoadFile(file.c_str(), TIXML_ENCODING_UTF8);
    for (Xml sound : Children(list.RootElement()))
        if (const std::string notes = Attribute(sound, "Notes"); !notes.empty())
        {
            ingredients.Files.insert(file.parent_path() / notes);
            // A checksum has a fixed length, so the notes of two files cannot run into each other.
            ingredients.Content += MakeKey(ReadWholeFile(file.parent_path() / notes));
        }
    return ingredients;
}
}

std::optional<SIngredients> ReadIngredients(const fs::path& source)
{
    std::optional<SIngredients> ingredients = source.extension() == ".svg" ? ReadDrawing(source) : ReadSounds(source);
    if (ingredients)
    {
        ingredients->Files.insert(source);
        ingredients->Content += source.filename(); // the results are named after it
    }
    return ingredients;
}

std::string MakeKey(const std::string& content)
{
    gchar* sum =
        g_compute_checksum_for_data(G_CHECKSUM_SHA256, reinterpret_cast<const guchar*>(content.data()), content.size());
    // The sum is 64 hexadecimal digits, which also suit a folder name. GLib leaves the string to
    // the caller, so it is copied and then freed.
    std::string key = sum;
    g_free(sum);
    return key;
}
