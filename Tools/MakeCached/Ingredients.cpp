#include "MakeCached/Ingredients.h"

#include "Support/Files.h"

#include <algorithm>
#include <set>

#include <glib.h>

namespace fs = std::filesystem;

namespace {
std::set<fs::path> FindNames(const std::string& text)
{
    std::set<fs::path> names;
    for (const std::string_view mark : {".svg#", ".abc\"", ".abc'"})
        for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at + 1))
        {
            const size_t begin = text.find_last_of("\"'(/", at) + 1;
            names.insert(text.substr(begin, at + mark.size() - 1 - begin));
        }
    return names;
}
}

std::vector<fs::path> FindIngredients(const fs::path& source, const fs::path& content)
{
    std::vector<fs::path> files{source}, all;
    for (size_t next = 0; next < files.size(); ++next)
    {
        const std::set<fs::path> names = FindNames(ReadWholeFile(files[next]));
        if (!names.empty() && all.empty())
        {
            all.assign(fs::recursive_directory_iterator(content), {});
            std::ranges::sort(all);
        }
        for (const fs::path& file : all)
            if (names.contains(file.filename()) && std::ranges::find(files, file) == files.end())
                files.push_back(file);
    }
    return files;
}

std::string MakeKey(const std::vector<fs::path>& files, const std::string& text)
{
    std::string all = text;
    for (const fs::path& file : files)
    {
        const std::string content = ReadWholeFile(file);
        all += '\n' + file.filename().string() + ' ' + std::to_string(content.size()) + '\n' + content;
    }
    gchar* sum =
        g_compute_checksum_for_data(G_CHECKSUM_SHA256, reinterpret_cast<const guchar*>(all.data()), all.size());
    std::string key = sum;
    g_free(sum);
    return key;
}
