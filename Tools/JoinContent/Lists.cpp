/*
 * Joins the XML files to which many sources contribute, and holds them in memory by their path in
 * the game until they are printed into a CGameFolder. The constructor does all the joining: it
 * opens the lists from their heads and claims the entries found there, then adds what places,
 * files, scripts and chapters bring. Lists and parts of episodes share one map of open files, so
 * the first to ask for a file creates it and later ones append to it. Doubled names, unknown
 * episodes and wrong owners go to the shared mistakes.
 */
#include "JoinContent/Lists.h"

#include "JoinContent/GameFolder.h"

#include <algorithm>

namespace fs = std::filesystem;

// One row describes one list, and the null or empty fields steer Open, Begin, Claim and Add, so
// that the same code serves lists of different build.
struct CLists::SKind
{
    const char* File;      // below a data folder
    const char* Root;      // of a list that needs no head; null: without its head the game has no such list
    const char* Container; // the child of the root that holds the entries; null: the root does
    const char* Entry;     // empty: all children are entries
    const char* Key;       // the attribute that names an entry
    const char* Thing;     // what an entry is called in messages
};

const CLists::SKind CLists::Levels{"Level/Levels.xml", "Levels", nullptr, "Level", "Xml", "the scene "};
const CLists::SKind CLists::Regions{"Regions/Regions.xml", "Regions", nullptr, "Region", "Xml", "the close-up "};
const CLists::SKind CLists::Films{"Roliki/Roliki.xml", "Roliki", nullptr, "Rolik", "Name", "the film "};
// The entries sit in Panel/Predmets and may have any element name, hence the empty Entry.
const CLists::SKind CLists::Items{"Logic/predmets.xml", "Panel", "Predmets", "", "Name", "the item "};
const CLists::SKind CLists::Words{"Logic/hog_predmets.xml", "Predmets", nullptr, "Predmet", "Name", "the word for "};
const CLists::SKind CLists::Sounds{"Sounds/Sounds.xml", "Sounds", nullptr, "Sound", "Name", "the sound "};
// Without a root name Open gives null when there is no head; Add then claims the row but has
// nowhere to append it.
const CLists::SKind CLists::Map{"Interface/Map.xml", nullptr, nullptr, "Level", "Name", "the map's row for "};

namespace {

// An empty value leaves its attribute out, so a caller may pass one that is perhaps not set, as
// AddPlace does with Form.
TiXmlElement MakeElement(const char* name, std::initializer_list<std::pair<const char*, std::string>> attributes)
{
    TiXmlElement element(name);
    for (const auto& [attribute, value] : attributes)
        if (!value.empty())
            element.SetAttribute(attribute, value);
    return element;
}

// TinyXML inserts a copy, so the result points to the element inside the tree. Later additions
// must go through it and not through `child`.
TiXmlElement* Append(TiXmlElement& parent, const TiXmlElement& child)
{
    return parent.InsertEndChild(child)->ToElement();
}

TiXmlElement* FindOrAppend(TiXmlElement& parent, const char* name)
{
    TiXmlElement* child = parent.FirstChildElement(name);
    return child ? child : Append(parent, TiXmlElement(name));
}

// Level/Hall.xml becomes Level\Hall.xml.
std::string SpellForGame(const fs::path& file)
{
    std::string text = file;
    std::ranges::replace(text, '/', '\\');
    return text;
}

// Serves the written files and also the comparison in ClaimTexts, where two elements count as the
// same if they print the same.
std::string Print(const TiXmlElement& element)
{
    TiXmlPrinter printer;
    printer.SetIndent("  ");
    element.Accept(&printer);
    return printer.Str();
}

}

CLists::CLists(const CSources& sources, CMistakes& mistakes) : Sources(sources), Mistakes(mistakes)
{
    // Opens the lists of both data folders even if nothing will be added, so a list with a root
    // name is written in any case. The heads' own entries are claimed before those of the places.
    for (const char* data : {"Data", "DataCE"})
        for (const SKind* kind : {&Levels, &Regions, &Films, &Items, &Words, &Sounds})
            Begin(*kind, data);
    Begin(Map, "Data");

    for (const SPlace& place : Sources.GetPlaces())
        AddPlace(place);
    for (const SSource& source : Sources.GetFiles())
        AddFile(source);

    // Scenes come first: a close-up goes into its owner's element.
    for (const bool closeUps : {false, true})
        for (const SPlace& place : Sources.GetPlaces())
            if (place.IsCloseUp == closeUps)
                for (const SScript& script : place.Scripts)
                    AddScript(place, script);
    // The actions of a chapter become a part of its episode, named after the chapter and included
    // like a scene. A chapter without them gets no part.
    for (const SChapter& chapter : Sources.GetChapters())
        if (const Xml lists = Child(chapter.Root, "Actions"))
            if (TiXmlElement* part = Include(chapter.Episode, chapter.Name, "Level", lists))
                Append(*part, *lists);
}

// True for the heads that were opened here and for the sound lists of chapters. Another file of a
// chapter is not held even if its path equals that of a list; it is then copied, and claims the
// same path again.
bool CLists::Holds(const SSource& source) const
{
    return Files.contains(source.GameFile) && (!source.Chapter || source.IsSoundList());
}

void CLists::Write(CGameFolder& game) const
{
    for (const auto& [file, root] : Files)
        game.Put(file, Print(root), "the list that the build joins");
}

// ---- Plain lists

TiXmlElement* CLists::Open(const fs::path& file, const char* root)
{
    // A std::map does not move its nodes, so pointers given out earlier stay valid when further
    // files are opened.
    if (const auto open = Files.find(file); open != Files.end())
        return &open->second;
    // The first opening copies the root of the head, so all additions go into the copy and the
    // sources stay as they were read.
    const auto head = std::ranges::find(Sources.GetFiles(), file, &SSource::Name);
    if (head != Sources.GetFiles().end() && head->GetRoot())
        return &Files.emplace(file, *head->GetRoot()).first->second;
    return root ? &Files.emplace(file, TiXmlElement(root)).first->second : nullptr;
}

void CLists::Begin(const SKind& kind, const std::string& data)
{
    const fs::path file = fs::path(data) / kind.File;
    Open(file, kind.Root);
    const auto head = std::ranges::find(Sources.GetFiles(), file, &SSource::Name);
    if (head == Sources.GetFiles().end())
        return;
    // Open has copied these entries along with the head, so they are claimed here but not added a
    // second time.
    for (Xml entry : Children(kind.Container ? Child(head->GetRoot(), kind.Container) : head->GetRoot(), kind.Entry))
        Claim(kind, entry, entry);
}

void CLists::Claim(const SKind& kind, Xml entry, Xml origin)
{
    // Each kind of item has a table of its own, and a thing may be in several; a place may lie on the maps of both
    // tales.
    const std::string table = !*kind.Entry            ? " <" + entry->ValueStr() + ">"
                              : Child(entry, "Bonus") ? " in the bonus chapter"
                                                      : "";
    // For Items a <Tool Name="key"> claims "the item key <Tool>", which does not clash with a key
    // under another element name. A map row with a Bonus child gets the suffix of the bonus
    // chapter. `entry` gives the name, while `origin` is the place to report, since `entry` may be
    // an element made just now.
    Mistakes.Claim(kind.Thing + Attribute(entry, kind.Key) + table, Where(origin));
}

void CLists::Add(const SKind& kind, const std::string& data, const TiXmlElement& entry, Xml origin)
{
    Claim(kind, &entry, origin);
    if (TiXmlElement* root = Open(fs::path(data) / kind.File, kind.Root))
        Append(kind.Container ? *FindOrAppend(*root, kind.Container) : *root, entry);
}

void CLists::AddPlace(const SPlace& place)
{
    const SKind& scenes = place.IsCloseUp ? Regions : Levels;
    Add(scenes, place.Data,
        MakeElement(scenes.Entry, {{"Xml", place.GetSceneFile()}, {"Form", Attribute(place.Root, "Form")}}),
        place.Root);

    // Goes through each element of that name in the place, and takes all its children as entries
    // that answer for themselves.
    const auto addAll = [&](const char* name, const SKind& kind, const std::string& data) {
        for (Xml part : Children(place.Root, name))
            for (Xml entry : Children(part))
                Add(kind, data, *entry, entry);
    };
    addAll("Items", Items, place.Data);
    addAll("Words", Words, place.Data);
    addAll("Map", Map, "Data"); // there is one map; the order of the chapters puts the bonus last
}

void CLists::AddFile(const SSource& source)
{
    if (source.Is("Texts"))
        ClaimTexts(source);
    // Files outside the chapters end here: if they are heads of lists, Begin has dealt with them.
    if (!source.Chapter)
        return;
    // The film is listed under its file name without the extension, so Intro.xml gives the Name
    // "Intro".
    if (source.Is("Rolik"))
        Add(Films, source.GetData(),
            MakeElement("Rolik", {{"Name", source.Name.stem()}, {"File", SpellForGame(source.GameFile)}}),
            source.GetRoot());
    if (source.Is("Sounds") && !source.IsSoundList())
        Mistakes.Add(source.GetRoot(), "a list of sounds is named Sounds.xml");
    else if (source.IsSoundList() && Holds(source))
        for (Xml sound : Children(source.GetRoot()))
            Add(Sounds, source.GetData(), *sound, sound);
}

// The game joins sections by itself, and of two texts under one key it silently takes the first. That is harmless
// only when they are the same, as the words of two hidden-object lists may be.
void CLists::ClaimTexts(const SSource& source)
{
    for (Xml section : Children(source.GetRoot(), "Section"))
        for (Xml text : Children(section, "Text"))
        {
            const std::string name = Attribute(text, "Key") + " of " + Attribute(section, "Name");
            // The language is part of the key, so translations do not meet. try_emplace keeps the
            // text that came first and returns it; if that is `text` itself, the key was new and
            // there is nothing to compare.
            const Xml first = Texts.try_emplace(source.GetLanguage() + ' ' + name, text).first->second;
            if (first != text && Print(*first) != Print(*text))
                Mistakes.Add(text, "the text " + name + " is also in " + Where(first) + ", with other words");
        }
}

// ---- Episodes

// The file that holds one part of an episode. `kind` is the element by which the episode's head includes it.
TiXmlElement* CLists::Include(const std::string& episode, const std::string& part, const char* kind, Xml origin)
{
    // The head is a file outside the chapters whose root is an Episod of that name.
    const auto head = std::ranges::find_if(Sources.GetFiles(), [&](const SSource& source) {
        return !source.Chapter && source.Is("Episod") && Attribute(source.GetRoot(), "Name") == episode;
    });
    if (head == Sources.GetFiles().end())
    {
        Mistakes.Add(origin, "there is no episode \"" + episode + '"');
        return nullptr;
    }
    // A head Data/Episodes/First.xml and the part Hall give Data/Episodes/First_Hall.xml.
    const fs::path file = head->Name.parent_path() / (head->Name.stem().string() + '_' + part + ".xml");
    // Must be asked before the part is opened below, because Open enters it into Files. Thus the
    // head includes each part once, however many scripts and actions go into it.
    if (!Files.contains(file))
        Append(*Open(head->Name, nullptr), MakeElement(kind, {{"File", SpellForGame(file)}}));
    return Open(file, "Part");
}

void CLists::AddScript(const SPlace& place, const SScript& script)
{
    // The children of the script are copied into a new element that names the scene file of its
    // place.
    TiXmlElement element = MakeElement(place.IsCloseUp ? "Region" : "Back", {{"Name", place.GetSceneFile()}});
    for (Xml child : Children(script.Root))
        Append(element, *child);

    // Scenes, and close-ups that belong to no scene, stand directly in a part file of their own.
    if (!place.IsCloseUp || place.Owner.empty())
    {
        const char* kind = place.IsCloseUp ? "GlobalRegion" : "Level";
        if (TiXmlElement* part = Include(script.Episode, place.Name, kind, script.Root))
            Append(*part, element);
        return;
    }

    const SPlace* owner = Sources.FindPlace(place.Owner);
    // The owner must be a scene with a script for this same episode, for that script has made the
    // Back element into which the close-up goes. This is why the constructor adds all scenes
    // first.
    if (owner && !owner->IsCloseUp && std::ranges::count(owner->Scripts, script.Episode, &SScript::Episode))
    {
        // The owner's name leads to the part that its scene has opened already. Null means that
        // the episode is unknown, which Include has told.
        TiXmlElement* part = Include(script.Episode, owner->Name, "Level", script.Root);
        if (TiXmlElement* scene = part ? part->FirstChildElement("Back") : nullptr)
            Append(*scene, element);
    }
    else
        Mistakes.Add(script.Root, "its owner " + place.Owner + " is no scene of episode " + script.Episode);
}
