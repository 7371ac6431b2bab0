#pragma once

#include "Sources/Mistakes.h"

#include <array>
#include <deque>
#include <filesystem>
#include <memory>

inline constexpr std::array<std::string_view, 4> DataFolders{"Data", "DataCE", "DataUnpack", "DataUnpackCE"};

// A folder below Story, as its Chapter.xml describes it.
struct SChapter
{
    Xml Root;
    std::string Name;
    std::string Episode; // in which its places play, unless they say otherwise
    std::string Data;    // the data folder that gets its files
};

// What a place does in one episode.
struct SScript
{
    Xml Root;
    std::string Episode;
};

// A scene or close-up: a folder of a chapter, as its Place.xml describes it.
struct SPlace
{
    Xml Root;
    std::string Name; // "Back_1"
    const SChapter* Chapter;
    std::string Data;
    bool IsCloseUp;
    std::string Owner; // the scene of a close-up; none: an item opens it anywhere
    std::vector<SScript> Scripts;

    std::string GetSceneFile() const { return Name + ".xml"; }
    std::filesystem::path GetGameFolder() const;
};

struct SSource
{
    std::filesystem::path Path;
    std::filesystem::path Name;     // below Content
    std::filesystem::path GameFile; // where the game finds it; what is made from it lies in the same folder
    std::unique_ptr<TiXmlDocument> Document;
    const SChapter* Chapter = nullptr;
    const SPlace* Place = nullptr;

    Xml GetRoot() const { return Document ? Document->RootElement() : nullptr; }
    bool Is(std::string_view root) const { return IsCalled(GetRoot(), root); }
    bool IsDrawing() const { return Name.extension() == ".svg"; }
    bool IsSoundList() const { return Name.filename() == "Sounds.xml"; }
    bool IsGallery() const { return Name.filename() == "Gallery.xml"; }
    std::string GetData() const { return *GameFile.begin(); }
    std::string GetLanguage() const; // of a file below Localisation; else empty
};

// All files of Content, read once: those of the data folders, then those of the story in the order of its chapters.
// Knows where each of them belongs in the game.
class CSources
{
public:
    CSources(const std::filesystem::path& content, CMistakes& mistakes);

    const std::deque<SSource>& GetFiles() const { return Files; }
    const std::deque<SChapter>& GetChapters() const { return Chapters; }
    const std::deque<SPlace>& GetPlaces() const { return Places; }
    const SPlace* FindPlace(std::string_view name) const; // "Back_1" or "Back_1.xml"

private:
    SSource& Read(const std::filesystem::path& path);
    void ReadChapter(const std::filesystem::path& folder);
    void ReadFolder(const std::filesystem::path& folder, const SChapter& chapter, const SPlace* place);
    const SPlace* ReadPlace(const std::filesystem::path& folder, const SChapter& chapter);
    std::string ReadDataFolder(Xml element, std::string_view missing);
    std::filesystem::path Route(const SSource& source);

    std::filesystem::path Content;
    CMistakes& Mistakes;
    std::deque<SSource> Files;
    std::deque<SChapter> Chapters;
    std::deque<SPlace> Places;
};
