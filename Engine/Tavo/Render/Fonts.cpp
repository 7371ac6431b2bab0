#include "Tavo/Render/Fonts.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Render/LiningFigures.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include <SDL_ttf.h>
#include <tinyxml.h>

namespace kvtgame {
namespace {

constexpr const wchar_t* ListName = L"Fonts.xml";
constexpr const wchar_t* DefaultName = L"text";
// Each keeps its letters, and a window that is dragged larger asks for new sizes in every frame.
constexpr size_t MostOpenFonts = 48;

SFontEntry ReadEntry(const TiXmlElement* element)
{
    SFontEntry entry;
    std::wstring style;
    kvt::Read(element, "Name", entry.Name);
    kvt::Read(element, "Family", entry.Family);
    kvt::Read(element, "Style", style);
    kvt::Read(element, "Size", entry.Size);
    kvt::ReadColor(element, "Color", entry.Color);
    style = kvt::ToLower(style);
    entry.Bold = style.find(L"bold") != style.npos;
    entry.Italic = style.find(L"italic") != style.npos;
    entry.Size = entry.Size > 1 && entry.Size < 500 ? entry.Size : SFontEntry().Size;
    return entry;
}

}

// A font's file in the address space: the letters are read from it one by one, and a system call for each would take
// longer than to draw it.
class CFonts::CFile
{
public:
    explicit CFile(const std::filesystem::path& path) : File(path), Changed(MakeFiguresLining(File.Get())) {}

    SDL_RWops* Read() const // null: no such file
    {
        const std::span<const char> bytes = Changed.empty() ? File.Get() : Changed;
        return SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    }

private:
    kvt::CFileView File;
    std::vector<char> Changed;
};

CFonts& CFonts::Get()
{
    static CFonts fonts;
    return fonts;
}

CFonts::CFonts() : Entries(1)
{
    if (TTF_Init() != 0)
    {
        kvtcore::LogError(L"Texts cannot be drawn: %s", kvt::FromUtf8(TTF_GetError()));
    }
}

CFonts::~CFonts()
{
    for (const auto& [face, open] : Fonts)
    {
        TTF_CloseFont(open.Font);
    }
    TTF_Quit();
}

const SFontEntry& CFonts::Find(const std::wstring& name)
{
    FollowLanguage();
    if (const SFontEntry* found = kvt::Find(Entries, name, &SFontEntry::Name))
    {
        return *found;
    }
    if (!ListPath.empty() && Unknown.insert(name).second)
    {
        kvtcore::LogError(L"There is no font %s", name);
    }
    const SFontEntry* standard = kvt::Find(Entries, DefaultName, &SFontEntry::Name);
    return standard ? *standard : Entries.front();
}

void CFonts::FollowLanguage()
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    const std::filesystem::path path = files ? files->Find(ListName) : std::filesystem::path();
    if (path == ListPath)
    {
        return;
    }
    ListPath = path;
    AddOwnFonts();
    Unknown.clear();
    Entries.clear();
    TiXmlDocument document;
    if (!path.empty() && !kvt::LoadXml(document, ListName))
    {
        kvtcore::LogError(L"The font list %s is damaged", ListName);
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(document.RootElement(), "Font"))
    {
        Entries.push_back(ReadEntry(element));
    }
    if (Entries.empty())
    {
        Entries.emplace_back();
    }
}

// Instead of those of the game before: tests play several in one process.
void CFonts::AddOwnFonts()
{
    constexpr const wchar_t* folder = L"Data\\Fonts";
    Faces.clear();
    std::vector<std::filesystem::path> fonts;
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    for (const std::wstring& name : files ? files->ListFiles(folder, L"*.otf") : std::vector<std::wstring>())
    {
        fonts.push_back(files->Find(folder) / kvt::ToPath(kvt::ToUtf8(name)));
    }
    Finder.SetOwnFonts(fonts);
}

float CFonts::LimitSize(float pixels)
{
    return pixels > 1 ? std::min(pixels, 1000.0f) : 1; // also for what is no number
}

TTF_Font* CFonts::Open(const SFontEntry& entry, float pixels, const std::wstring& letters)
{
    const SFontFace face = FindFace(entry, letters);
    const int size = int(std::lround(LimitSize(pixels) * 64));
    const auto [known, isNew] = Fonts.try_emplace({face, size});
    SOpenFont& open = known->second;
    open.LastUse = ++Uses;
    if (Fonts.size() > MostOpenFonts)
    {
        CloseOldest();
    }
    if (isNew && !face.File.empty())
    {
        // One point at this resolution is the wanted size: the library takes only whole points.
        const auto resolution = unsigned(std::lround(double(size) / 64 * 72));
        std::unique_ptr<CFile>& file = Files[face.File];
        if (!file)
        {
            file = std::make_unique<CFile>(face.File);
        }
        open.Font = TTF_OpenFontIndexDPIRW(file->Read(), 1, 1, face.Index, resolution, resolution);
        if (!open.Font)
        {
            kvtcore::LogError(L"Font %s cannot be opened: %s", entry.Family, kvt::FromUtf8(TTF_GetError()));
            return nullptr;
        }
        TTF_SetFontHinting(open.Font, TTF_HINTING_LIGHT_SUBPIXEL); // widths do not depend on the size
    }
    return open.Font;
}

void CFonts::CloseOldest()
{
    const auto oldest = std::ranges::min_element(Fonts, {}, [](const auto& known) { return known.second.LastUse; });
    TTF_CloseFont(oldest->second.Font);
    Fonts.erase(oldest);
}

SFontFace CFonts::FindFace(const SFontEntry& entry, const std::wstring& letters)
{
    const auto [known, isNew] =
        Faces.try_emplace({entry.Family + L'\n' + letters, (entry.Bold ? 1 : 0) + (entry.Italic ? 2 : 0)});
    if (isNew)
    {
        known->second = Finder.Find(entry.Family, entry.Bold, entry.Italic, letters);
        if (known->second.File.empty())
        {
            kvtcore::LogError(L"The system has no font for %s", entry.Family);
        }
    }
    return known->second;
}

}
