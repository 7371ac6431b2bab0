#include "Tavo/Core/FileSystem.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"
#include "Tavo/Core/Text.h"

#include <algorithm>
#include <unordered_map>

namespace fs = std::filesystem;

namespace kvtfile {
namespace {

// Of two files with one name the first of these holds.
constexpr const char* DataFolders[] = {"Data", "DataCE", "DataUnpack", "DataUnpackCE"};

// The spelling in which paths are compared: lower case, one slash between two names. A slash at the start stays, so
// absolute paths match nothing, and neither does "..".
std::wstring MakeKey(const std::wstring& path)
{
    std::wstring key;
    key.reserve(path.size());
    for (const wchar_t c : path)
    {
        const wchar_t next = c == L'\\' ? L'/' : c;
        if (next != L'/' || key.empty() || key.back() != L'/')
        {
            key += next;
        }
    }
    if (key.size() > 1 && key.back() == L'/')
    {
        key.pop_back();
    }
    return kvt::ToLower(key);
}

// "en" for data/localisation/en/fonts.xml; empty for files of all languages.
std::wstring LanguageOf(const std::wstring& key)
{
    for (const std::wstring_view folder : {L"data/localisation/", L"datace/localisation/"})
    {
        const size_t end = key.starts_with(folder) ? key.find(L'/', folder.size()) : key.npos;
        if (end != key.npos)
        {
            return key.substr(folder.size(), end - folder.size());
        }
    }
    return {};
}

bool MatchesMask(std::wstring_view name, std::wstring_view mask) // both in lower case
{
    const size_t star = mask.find(L'*');
    if (star == mask.npos)
    {
        return name == mask;
    }
    if (name.substr(0, star) != mask.substr(0, star))
    {
        return false;
    }
    const std::wstring_view rest = mask.substr(star + 1);
    for (size_t at = star; at <= name.size(); ++at)
    {
        if (MatchesMask(name.substr(at), rest))
        {
            return true;
        }
    }
    return false;
}

}

struct CFileSystem::SIndex
{
    struct SFile
    {
        fs::path Path;
        std::wstring Language;
    };
    struct SName
    {
        std::vector<SFile> Files; // in the order of the data folders
        bool Warned = false;
    };

    std::unordered_map<std::wstring, fs::path> Paths; // files and folders by their paths below the root
    std::unordered_map<std::wstring, SName> Names;    // files by their bare names
    std::wstring Language;

    void AddFolder(const fs::path& root, const std::string& name)
    {
        const fs::path folder = root / name;
        const size_t rootLength = kvt::FromPath(folder).size() - name.size();
        const auto keyOf = [rootLength](const fs::path& path) {
            return MakeKey(kvt::FromPath(path).substr(rootLength));
        };
        std::error_code error;
        std::vector<fs::directory_entry> entries;
        for (fs::recursive_directory_iterator i(folder, error), end; !error && i != end; i.increment(error))
        {
            entries.push_back(*i);
        }
        std::ranges::sort(entries); // the system's order is any
        if (fs::is_directory(folder, error))
        {
            Paths.try_emplace(keyOf(folder), folder);
        }
        for (const fs::directory_entry& entry : entries)
        {
            const std::wstring key = keyOf(entry.path());
            Paths.try_emplace(key, entry.path());
            if (entry.is_regular_file(error))
            {
                Names[key.substr(key.rfind(L'/') + 1)].Files.push_back({entry.path(), LanguageOf(key)});
            }
        }
    }

    fs::path FindName(const std::wstring& name)
    {
        SName* found = kvt::Lookup(Names, name);
        if (!found)
        {
            return {};
        }
        const SFile* first = nullptr;
        int count = 0;
        for (const SFile& file : found->Files)
        {
            if (!file.Language.empty() && file.Language == Language)
            {
                return file.Path;
            }
            if (file.Language.empty())
            {
                first = first ? first : &file;
                ++count;
            }
        }
        if (count > 1 && !found->Warned)
        {
            found->Warned = true;
            kvtcore::LogWarning(L"%d files are named %s; %s is used", count, name, kvt::FromPath(first->Path));
        }
        return first ? first->Path : fs::path();
    }
};

CFileSystem::CFileSystem(const fs::path& root) : Index(std::make_unique<SIndex>())
{
    for (const char* folder : DataFolders)
    {
        Index->AddFolder(root, folder);
    }
}

CFileSystem::~CFileSystem() = default;

void CFileSystem::SetLanguage(const std::wstring& code)
{
    Index->Language = kvt::ToLower(code);
}

const std::wstring& CFileSystem::GetLanguage() const
{
    return Index->Language;
}

fs::path CFileSystem::Find(const std::wstring& path) const
{
    const std::wstring key = MakeKey(path);
    if (const fs::path* known = kvt::Lookup(Index->Paths, key))
    {
        return *known;
    }
    return key.find(L'/') == key.npos ? Index->FindName(key) : fs::path();
}

bool CFileSystem::Exists(const std::wstring& path) const
{
    return !Find(path).empty();
}

std::vector<std::wstring> CFileSystem::ListFiles(const std::wstring& folder, const std::wstring& mask) const
{
    std::vector<std::wstring> names;
    std::error_code error;
    const std::wstring lowerMask = kvt::ToLower(mask);
    for (fs::directory_iterator i(Find(folder), error), end; !error && i != end; i.increment(error))
    {
        const std::wstring name = kvt::FromPath(i->path().filename());
        if (i->is_regular_file(error) && MatchesMask(kvt::ToLower(name), lowerMask))
        {
            names.push_back(name);
        }
    }
    std::ranges::sort(names, kvt::LessNoCase);
    return names;
}

void CFileSystem::SetUserFolder(const fs::path& folder)
{
    UserFolder = folder;
}

const fs::path& CFileSystem::GetUserFolder() const
{
    return UserFolder;
}

bool CFileWinPC::OpenFS(const std::wstring& path)
{
    Close();
    const CFileSystem* files = CFileSystem::Get();
    const fs::path found = files ? files->Find(path) : fs::path();
    std::error_code error;
    if (found.empty() || !fs::is_regular_file(found, error))
    {
        return false;
    }
    const uintmax_t size = fs::file_size(found, error);
    File.reset(error ? nullptr : kvt::OpenFile(found, "rb"));
    Size = File ? size_t(size) : 0;
    return File != nullptr;
}

size_t CFileWinPC::Read(void* to, size_t size, size_t count)
{
    return File ? std::fread(to, size, count, File.get()) : 0;
}

size_t CFileWinPC::GetSize() const
{
    return Size;
}

void CFileWinPC::Close()
{
    File.reset();
    Size = 0;
}

bool ReplaceFile(const fs::path& file, std::span<const std::byte> content)
{
    fs::path fresh = file;
    fresh += ".new";
    std::FILE* out = kvt::OpenFile(fresh, "wb");
    if (!out)
    {
        return false;
    }
    bool written = std::fwrite(content.data(), 1, content.size(), out) == content.size();
    written = kvt::FlushToDisk(out) && written;
    written = std::fclose(out) == 0 && written;
    std::error_code error;
    if (written)
    {
        kvt::Rename(fresh, file, error);
    }
    if (!written || error)
    {
        std::error_code ignored;
        kvt::Remove(fresh, ignored);
        return false;
    }
    return true;
}

}
