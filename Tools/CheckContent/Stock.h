#pragma once

#include "Sources/Sources.h"

using Names = std::set<std::string>;

// An element of a script that does or asks something, with its words as the game numbers them.
struct SRecord
{
    Xml Element;
    bool IsCondition;
    int Operation, Type;

    std::string Par(int number) const { return Attribute(Element, "par" + std::to_string(number)); }
    int Number(int number) const;
    bool Does(int operation, int type) const { return !IsCondition && Operation == operation && Type == type; }
};

// A named list of a script.
struct SList
{
    Xml Element;
    std::string Name;
    const SPlace* Place; // null: it is the episode's own
    Names Episodes;
    std::vector<SRecord> Records;

    bool SharesEpisode(const Names& episodes) const;
};

// What the description of a place offers to its script.
struct SScene
{
    Xml Root = nullptr, Effects = nullptr;
    Names Models, Meshes; // of its objects and zones
    Names Episodes;
};

struct SItem
{
    Xml Element;
    Xml Head; // names the sections of its texts
};

// All that exists and may be named: gathered from the sources, from the containers of the built game, and from the
// texts in quotes of the game's code. The built game is the one that the file system of the engine shows.
class CStock
{
public:
    CStock(const CSources& sources, const std::vector<std::filesystem::path>& code);

    const CSources& Sources;
    std::vector<SList> Lists;
    std::map<const SPlace*, SScene> Scenes;
    std::vector<SItem> Items, Words;
    Names Zones;  // "find_B1Key"
    Names Values; // that some record sets, spelled like zones
    Names Meshes, Sounds, Films, MapRows;
    std::map<std::string, std::map<std::string, std::map<std::string, Xml>>> Texts; // language, section, key

    bool HasText(const std::string& section, const std::string& key) const;                       // in every language
    std::vector<std::wstring> GetWords(const std::string& section, const std::string& key) const; // one for each
    bool HasFile(const std::string& name) const;
    const SSource* FindSource(const std::string& gameFile) const; // by its path or its bare name
    const Names& GetContainer(const std::string& file) const;     // the names in it
    bool IsInCode(const std::string& name) const;                 // also put together from a beginning and a number

private:
    void AddFile(const SSource& source);
    void AddPlace(const SPlace& place);
    void AddScene(const SPlace& place, SScene& scene);
    void AddLists(Xml parent, const SPlace* place, const Names& episodes);
    void AddEntries(Xml items, Xml words, const std::string& data);
    void AddCode(const std::filesystem::path& folder);

    std::map<std::string, const SSource*> SourcesByName;
    mutable std::map<std::string, Names> Containers;
    Names Code, CodeBeginnings; // in small letters
};

// The values of an attribute for all pieces that an element stands for ("S_Chip%d" with Numbers="1 63").
std::vector<std::string> ReadSeries(Xml element, const char* attribute);
