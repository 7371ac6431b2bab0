#include "CheckContent/Stock.h"

#include "Logic/LogicDefine.h"
#include "Support/Files.h"
#include "Support/Numbers.h"
#include "Tavo/Core/FileSystem.h"

#include <algorithm>

namespace fs = std::filesystem;

namespace {

constexpr size_t ShortestBeginning = 5; // "a_" would pass every name
constexpr int MostInSeries = 1000;

std::string MakeKey(std::string path)
{
    std::ranges::replace(path, '\\', '/');
    return Lower(path);
}

fs::path FindInGame(const std::string& name)
{
    return kvtfile::CFileSystem::Get()->Find(kvt::FromUtf8(name));
}

SRecord ReadRecord(Xml element, bool isCondition)
{
    const std::wstring word = kvt::FromUtf8(element->ValueStr()), type = kvt::FromUtf8(Attribute(element, "Type"));
    if (isCondition)
        return {element, true, GetConditionType(word), GetActionIfType(type)};
    return {element, false, GetObjectOperation(word), GetActionType(type)};
}

void ReadRecords(Xml parent, std::vector<SRecord>& records)
{
    for (Xml child : Children(parent))
        if (IsCalled(child, "if") || IsCalled(child, "Actions"))
            ReadRecords(child, records);
        else
            records.push_back(ReadRecord(child, IsCalled(parent, "if")));
}

std::pair<int, int> ReadRange(Xml element, const char* attribute)
{
    const std::vector<double> range = ReadNumbers(Attribute(element, attribute)).value_or(std::vector<double>());
    if (range.size() != 2)
        return {0, 0};
    return {int(range[0]), int(std::min(range[1], range[0] + MostInSeries))};
}

void AddAll(Names& names, const std::vector<std::string>& more, const std::string& before = "")
{
    for (const std::string& name : more)
        names.insert(before + name);
}

}

int SRecord::Number(int number) const
{
    return std::atoi(Attribute(Element, "par_i" + std::to_string(number)).c_str());
}

bool SList::SharesEpisode(const Names& episodes) const
{
    return std::ranges::any_of(Episodes, [&](const std::string& episode) { return episodes.contains(episode); });
}

std::vector<std::string> ReadSeries(Xml element, const char* attribute)
{
    const std::string pattern = Attribute(element, attribute);
    if (pattern.empty())
        return {};
    if (Attribute(element, "Numbers").empty())
        return {pattern};

    const bool twoNumbers = !Attribute(element, "Numbers2").empty();
    const auto [first, last] = ReadRange(element, "Numbers");
    const auto [innerFirst, innerLast] = ReadRange(element, "Numbers2");
    std::vector<std::string> names;
    for (int number = first; number <= last; ++number)
        for (int inner = innerFirst; inner <= innerLast; ++inner)
        {
            std::vector<int> numbers(std::max(CountPlaceholders(pattern), 1), twoNumbers ? inner : number);
            numbers[0] = number;
            names.push_back(PutNumbers(pattern, numbers));
        }
    return names;
}

CStock::CStock(const CSources& sources, const std::vector<fs::path>& code) : Sources(sources)
{
    for (const SSource& source : Sources.GetFiles())
        if (source.GetRoot())
            for (const fs::path& name : {source.GameFile, source.GameFile.filename()})
                SourcesByName.try_emplace(MakeKey(name), &source);

    for (const SSource& source : Sources.GetFiles())
        AddFile(source);
    for (const SChapter& chapter : Sources.GetChapters())
        AddLists(chapter.Root, nullptr, {chapter.Episode});
    for (const SPlace& place : Sources.GetPlaces())
        AddPlace(place);
    for (const fs::path& folder : code)
        AddCode(folder);
}

// ---- Gathering

void CStock::AddFile(const SSource& source)
{
    const Xml root = source.GetRoot();
    if (source.Is("Episod"))
        AddLists(root, nullptr, {Attribute(root, "Name")});
    else if (source.Is("Rolik"))
        Films.insert(source.Name.stem());
    else if (source.Is("Panel"))
        AddEntries(Child(root, "Predmets"), nullptr, source.GetData());
    else if (source.Is("Predmets"))
        AddEntries(nullptr, root, source.GetData());
    else if (source.Is("Sounds"))
        for (Xml sound : Children(root))
            Sounds.insert(Attribute(sound, "Name"));
    else if (source.Is("Texts"))
        for (Xml section : Children(root, "Section"))
            for (Xml text : Children(section, "Text"))
                Texts[source.GetLanguage()][Attribute(section, "Name")].try_emplace(Attribute(text, "Key"), text);
}

void CStock::AddEntries(Xml items, Xml words, const std::string& data)
{
    const auto findHead = [&](const char* name) {
        const SSource* head = FindSource(data + "/Logic/" + name);
        return head ? head->GetRoot() : nullptr;
    };
    for (Xml item : Children(items))
        Items.push_back({item, Child(findHead("predmets.xml"), "Predmets")});
    for (Xml word : Children(words))
        Words.push_back({word, findHead("hog_predmets.xml")});
}

void CStock::AddPlace(const SPlace& place)
{
    SScene& scene = Scenes[&place];
    AddScene(place, scene);

    for (Xml root : Children(place.Root, "Script"))
    {
        Names episodes;
        for (const SScript& script : place.Scripts)
            if (script.Root == root)
                episodes.insert(script.Episode);
        AddLists(root, &place, episodes);
        scene.Episodes.merge(episodes);
    }
    for (Xml part : Children(place.Root))
        AddEntries(IsCalled(part, "Items") ? part : nullptr, IsCalled(part, "Words") ? part : nullptr, place.Data);
    for (Xml row : Children(Child(place.Root, "Map")))
        MapRows.insert(Attribute(row, "Name"));
}

void CStock::AddScene(const SPlace& place, SScene& scene)
{
    const auto findRoot = [&](const char* ending) {
        const SSource* source = FindSource(place.GetGameFolder() / (place.Name + ending));
        return source ? source->GetRoot() : nullptr;
    };
    scene.Root = findRoot(".xml");
    scene.Effects = findRoot("_anim.xml");
    for (Xml object : Children(Child(scene.Root, "Objects")))
    {
        AddAll(scene.Models, ReadSeries(object, "NameModel"));
        AddAll(scene.Meshes, ReadSeries(object, "TriangleModel"));
    }
    for (Xml zone : Descendants(Child(scene.Root, "Logic")))
        AddAll(scene.Meshes, ReadSeries(zone, "Triangle"));
    Meshes.insert(scene.Meshes.begin(), scene.Meshes.end());
    for (Xml zone : Children(Child(scene.Root, "Logic")))
        AddAll(Zones, ReadSeries(zone, "Name"), Lower(Attribute(zone, "Kind")) + '_');
}

void CStock::AddLists(Xml parent, const SPlace* place, const Names& episodes)
{
    for (Xml element : Children(Child(parent, "Actions"), "Action"))
    {
        SList& list = Lists.emplace_back(SList{element, Attribute(element, "Name"), place, episodes});
        ReadRecords(element, list.Records);
        for (const SRecord& record : list.Records)
            if (!record.IsCondition && record.Type == ActionType::Sadanie_simple)
                Values.insert(record.Par(1) + '_' + record.Par(2));
    }
}

void CStock::AddCode(const fs::path& folder)
{
    for (const fs::path& file : fs::recursive_directory_iterator(folder))
    {
        if (file.extension() != ".cpp" && file.extension() != ".h")
            continue;
        std::istringstream lines(Lower(ReadWholeFile(file)));
        for (std::string line; std::getline(lines, line);)
        {
            std::istringstream parts(line.substr(0, line.find("//")));
            for (std::string text; std::getline(parts, text, '"') && std::getline(parts, text, '"');)
            {
                Code.insert(text);
                const std::string beginning = text.substr(0, text.find('%'));
                if ((beginning != text || text.ends_with('_')) && beginning.size() >= ShortestBeginning)
                    CodeBeginnings.insert(beginning);
            }
        }
    }
}

// ---- Questions

bool CStock::HasText(const std::string& section, const std::string& key) const
{
    return !Texts.empty() && std::ranges::all_of(Texts, [&](const auto& language) {
        const auto texts = language.second.find(section);
        return texts != language.second.end() && texts->second.contains(key);
    });
}

std::vector<std::wstring> CStock::GetWords(const std::string& section, const std::string& key) const
{
    std::vector<std::wstring> words;
    for (const auto& [language, sections] : Texts)
        if (const auto texts = sections.find(section); texts != sections.end())
            if (const auto text = texts->second.find(key); text != texts->second.end() && text->second->GetText())
                words.push_back(kvt::FromUtf8(text->second->GetText()));
    return words;
}

bool CStock::HasFile(const std::string& name) const
{
    return !FindInGame(name).empty();
}

const SSource* CStock::FindSource(const std::string& gameFile) const
{
    const auto source = SourcesByName.find(MakeKey(gameFile));
    return source == SourcesByName.end() ? nullptr : source->second;
}

const Names& CStock::GetContainer(const std::string& file) const
{
    const auto [container, isNew] = Containers.try_emplace(file);
    TiXmlDocument document;
    if (isNew && document.LoadFile(FindInGame(file).c_str(), TIXML_ENCODING_UTF8))
        for (Xml thing : Children(document.RootElement()))
            container->second.insert(Attribute(thing, "Name"));
    return container->second;
}

bool CStock::IsInCode(const std::string& name) const
{
    const std::string lower = Lower(name);
    return Code.contains(lower) ||
           std::ranges::any_of(CodeBeginnings, [&](const std::string& text) { return lower.starts_with(text); });
}
