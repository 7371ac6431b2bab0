#include "Sources/Sources.h"

#include "Support/ChildProcess.h"

#include <algorithm>
#include <fstream>

namespace fs = std::filesystem;

namespace {

constexpr const char* ChapterFile = "Chapter.xml";
constexpr const char* PlaceFile = "Place.xml";

// Descriptions of the story that the game looks for in folders of their own, by their root elements.
constexpr std::pair<const char*, const char*> FoldersByRoot[] = {
    {"Effect", "Particles"}, {"Dialog", "Dialogs"},       {"Rolik", "Roliki"},
    {"Sounds", "Sounds"},    {"Animations", "Animation"}, {"Animation", "Animation"}};

constexpr const char* PartsOfPlace[] = {"Script", "Map", "Items", "Words"};

// The row of an item names only what is not as usual: a picture of another name, other keys than that of its name.
void CompleteItem(TiXmlElement& item)
{
    const auto fill = [&](const char* attribute, const std::string& value) {
        if (!item.Attribute(attribute))
            item.SetAttribute(attribute, value);
    };
    fill("Model", Attribute(&item, "Name") + ".KVTM");
    if (IsCalled(&item, "push"))
        for (const char* text : {"TextLevelHint", "TextLevelHintCursorWrongPredmet", "KeyTextTips"})
            fill(text, Attribute(&item, "TextPanel"));
}

bool IsDataFolder(const fs::path& name)
{
    return std::ranges::find(DataFolders, name.native()) != DataFolders.end();
}

template <class Iterator> std::vector<fs::path> List(const fs::path& folder)
{
    std::vector<fs::path> paths;
    std::error_code missing;
    for (const fs::directory_entry& entry : Iterator(folder, missing))
        if (!entry.path().filename().native().starts_with('.')) // what editors leave behind
            paths.push_back(entry);
    std::ranges::sort(paths);
    return paths;
}

std::vector<fs::path> ListFilesBelow(const fs::path& folder)
{
    std::vector<fs::path> paths = List<fs::recursive_directory_iterator>(folder);
    std::erase_if(paths, [](const fs::path& path) { return fs::is_directory(path); });
    return paths;
}

bool IsFilm(const fs::path& drawing)
{
    std::ifstream file(drawing);
    for (std::string line; std::getline(file, line);)
        if (line.find("id=\"film\"") != line.npos)
            return true;
    return false;
}

bool IsNoteOfDiary(const SSource& source) // "p003.xml"
{
    const std::string name = source.Name.stem();
    return source.Is("Form") && name.size() > 1 && name[0] == 'p' &&
           name.find_first_not_of("0123456789", 1) == name.npos;
}

}

fs::path SPlace::GetGameFolder() const
{
    return fs::path(Data) / (IsCloseUp ? "Regions" : "Level");
}

std::string SSource::GetLanguage() const
{
    const std::vector<fs::path> parts(GameFile.begin(), GameFile.end());
    return parts.size() > 3 && parts[1] == "Localisation" ? parts[2].string() : "";
}

CSources::CSources(const fs::path& content, CMistakes& mistakes) : Content(content), Mistakes(mistakes)
{
    for (const std::string_view folder : DataFolders)
        for (const fs::path& path : ListFilesBelow(Content / folder))
            Read(path);
    for (const fs::path& folder : List<fs::directory_iterator>(Content / "Story"))
        if (fs::is_directory(folder))
            ReadChapter(folder);
}

const SPlace* CSources::FindPlace(std::string_view name) const
{
    const std::string wanted = Lower(name);
    const auto place = std::ranges::find_if(
        Places, [&](const SPlace& one) { return Lower(one.Name) == wanted || Lower(one.GetSceneFile()) == wanted; });
    return place == Places.end() ? nullptr : &*place;
}

SSource& CSources::Read(const fs::path& path)
{
    const fs::path name = path.lexically_relative(Content);
    SSource& source = Files.emplace_back(SSource{path, name, name});
    if (path.extension() != ".xml" && path.extension() != ".xaf")
        return source;

    auto document = std::make_unique<TiXmlDocument>();
    if (document->LoadFile(path.c_str(), TIXML_ENCODING_UTF8))
        source.Document = std::move(document);
    else
        Mistakes.Add(path.string() + ':' + std::to_string(document->ErrorRow()), document->ErrorDesc());
    return source;
}

std::string CSources::ReadDataFolder(Xml element, std::string_view missing)
{
    const std::string data = Attribute(element, "Data", missing);
    if (data == "Data" || data == "DataCE")
        return data;
    Mistakes.Add(element, "Data is either \"Data\" or \"DataCE\"");
    return std::string(missing);
}

void CSources::ReadChapter(const fs::path& folder)
{
    const Xml root = fs::exists(folder / ChapterFile) ? Read(folder / ChapterFile).GetRoot() : nullptr;
    if (!IsCalled(root, "Chapter"))
    {
        Mistakes.Add(folder.string(), "a chapter needs a Chapter.xml with the root <Chapter>");
        return;
    }
    Chapters.push_back({root, folder.filename(), Attribute(root, "Episode"), ReadDataFolder(root, "Data")});
    ReadFolder(folder, Chapters.back(), nullptr);
}

// A folder without a Place.xml only keeps things together, such as the files of a film.
void CSources::ReadFolder(const fs::path& folder, const SChapter& chapter, const SPlace* place)
{
    if (fs::exists(folder / PlaceFile))
        place = ReadPlace(folder, chapter);

    const auto add = [&](const fs::path& path) -> SSource& {
        SSource& source = Read(path);
        source.Chapter = &chapter;
        source.Place = place;
        return source;
    };
    for (const fs::path& path : List<fs::directory_iterator>(folder))
    {
        if (IsDataFolder(path.filename()))
        {
            for (const fs::path& file : ListFilesBelow(path))
                add(file).GameFile = file.lexically_relative(folder);
        }
        else if (fs::is_directory(path))
            ReadFolder(path, chapter, place);
        else if (path.filename() != PlaceFile && path.filename() != ChapterFile)
        {
            SSource& source = add(path);
            source.GameFile = Route(source);
        }
    }
}

const SPlace* CSources::ReadPlace(const fs::path& folder, const SChapter& chapter)
{
    const SSource& source = Read(folder / PlaceFile);
    const Xml root = source.GetRoot();
    if (!root)
        return nullptr;
    if (TiXmlElement* items = source.Document->RootElement()->FirstChildElement("Items"))
        for (TiXmlElement* item = items->FirstChildElement(); item; item = item->NextSiblingElement())
            CompleteItem(*item);
    SPlace& place = Places.emplace_back(SPlace{root, folder.filename(), &chapter, ReadDataFolder(root, chapter.Data),
                                               IsCalled(root, "CloseUp"), Attribute(root, "Owner")});
    Mistakes.Claim("the place " + place.Name, Where(root));
    if (!place.IsCloseUp && !IsCalled(root, "Scene"))
        Mistakes.Add(root, "a place is a <Scene> or a <CloseUp>");
    if (!fs::exists(folder / place.GetSceneFile()))
        Mistakes.Add(root, "the folder has no " + place.GetSceneFile());
    for (Xml part : Children(root))
        if (std::ranges::none_of(PartsOfPlace, [&](const char* name) { return IsCalled(part, name); }))
            Mistakes.Add(part, "a place has <Script>, <Map>, <Items> and <Words>, but no <" + part->ValueStr() + ">");

    for (Xml script : Children(root, "Script"))
        for (const std::string& episode : SplitWords(Attribute(script, "Episodes", chapter.Episode)))
            if (Mistakes.Claim("the script of " + place.Name + " for episode " + episode, Where(script)))
                place.Scripts.push_back({script, episode});
    return &place;
}

fs::path CSources::Route(const SSource& source)
{
    const fs::path data = source.Place ? source.Place->Data : source.Chapter->Data, name = source.Name.filename();
    for (const auto& [root, folder] : FoldersByRoot)
        if (source.Is(root))
            return data / folder / name;
    if (IsNoteOfDiary(source))
        return data / "Interface/Note" / name;
    if (source.IsDrawing() && IsFilm(source.Path))
        return data / "Video" / name;
    if (source.Is("Texts"))
    {
        const std::string language = name.stem().extension(), folder = source.Name.parent_path().filename();
        if (language.size() > 1)
            return data / "Localisation" / language.substr(1) / (folder + '.' + name.stem().stem().string() + ".xml");
        Mistakes.Add(source.GetRoot(), "texts have their language in the file's name, like Texts.en.xml");
    }
    if (source.Is("Back") && !source.Place)
        Mistakes.Add(source.GetRoot(), "a scene needs a folder of its own with a Place.xml");
    return (source.Place ? source.Place->GetGameFolder() : data / "Level") / name;
}
