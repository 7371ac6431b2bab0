#include "JoinContent/GameFolder.h"

#include "Sources/Sources.h"
#include "Support/Files.h"

namespace fs = std::filesystem;

void CGameFolder::Put(const fs::path& file, std::string content, const std::string& where)
{
    Add(file, {.Content = std::move(content)}, where);
}

void CGameFolder::Copy(const fs::path& file, const fs::path& source)
{
    Put(file, ReadWholeFile(source), source);
}

void CGameFolder::Link(const fs::path& file, const fs::path& result, const std::string& where)
{
    Add(file, {.Result = result}, where);
}

// The game finds descriptions by their paths, and all else by the bare name; each language may have its own version.
void CGameFolder::Add(const fs::path& file, SFile what, const std::string& where)
{
    const bool byPath = file.extension() == ".xml" || file.native().find("/Localisation/") != std::string::npos;
    if (Mistakes.Claim("the file " + (byPath ? file : file.filename()).string(), where))
        Files[file] = std::move(what);
}

void CGameFolder::Write(const fs::path& game) const
{
    std::vector<fs::path> stale;
    for (const std::string_view folder : DataFolders)
    {
        std::error_code missing;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(game / folder, missing))
            if (!entry.is_directory() && !Files.contains(entry.path().lexically_relative(game)))
                stale.push_back(entry);
    }
    for (const fs::path& path : stale) // first: a file may stand where a folder is due
    {
        fs::remove(path);
        for (fs::path folder = path.parent_path(); folder != game && fs::is_empty(folder);
             folder = folder.parent_path())
            fs::remove(folder);
    }
    for (const auto& [name, file] : Files)
        Write(game / name, file);
}

void CGameFolder::Write(const fs::path& path, const SFile& file)
{
    const bool linked = !file.Result.empty();
    if (fs::exists(path) && (linked ? fs::equivalent(path, file.Result) : ReadWholeFile(path) == file.Content))
        return;

    // A game that runs meanwhile finds the old file or the new one. The old one may be a link, and writing would change
    // the result behind it.
    const fs::path fresh = path.string() + ".new";
    fs::create_directories(path.parent_path());
    fs::remove(fresh); // of a build that was stopped
    std::error_code noLinks;
    if (!linked)
        WriteWholeFile(fresh, file.Content);
    else if (fs::create_hard_link(file.Result, fresh, noLinks); noLinks)
        fs::copy_file(file.Result, fresh);
    fs::rename(fresh, path);
}
