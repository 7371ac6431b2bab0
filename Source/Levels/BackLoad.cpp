/*
 * Fills a scene's table of entries and its zones from a description on disk, without loading a
 * model. LoadBackObjects empties the scene, tries the binary description beside the scene's file,
 * and parses the XML one when the binary is absent or damaged. Both readers end in AddEntry for
 * objects and in Zones for zones, so both give the same kind of table. In XML one element may
 * stand for a numbered series, which is spread out here; the binary reader makes one entry of each
 * record.
 */
#include "Levels/BaseBack.h"

#include "Helpers/source/BinaryReader.h"
#include "Helpers/source/PathTools.h"
#include "Helpers/source/TextTools.h"
#include "Levels/Parts/BackZones.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/NumberedName.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr int BinaryMark = 0x4B434142; // "BACK"
constexpr int BinaryVersion = 1;
constexpr int MostInSeries = 1000; // pieces that one element may stand for

// Ties an XML attribute to its field, so that both readers walk one table. The binary form carries
// no names: a row moved or inserted here shifts the meaning of the integers that follow, and calls
// for a new BinaryVersion.
struct SFlagName
{
    const char* Name;
    int SBackFlags::*Flag;
};

// In the order of the binary files.
constexpr SFlagName FlagNames[] = {
    {"Visible", &SBackFlags::Visible},
    {"Open", &SBackFlags::Open},
    {"Update", &SBackFlags::Update},
    {"FollowCamera", &SBackFlags::FollowCamera},
    {"Render2D", &SBackFlags::Render2D},
    {"TopRender", &SBackFlags::TopRender},
    {"CustomRender", &SBackFlags::CustomRender},
    {"Layer", &SBackFlags::LayerMark},
    {"PickAlways", &SBackFlags::PickAlways},
    {"KeepModelMatrix", &SBackFlags::KeepModelMatrix},
    {"KeepMatrices", &SBackFlags::KeepMatrices},
    {"Pausable", &SBackFlags::Pausable},
    {"Keep", &SBackFlags::Keep},
};

// "1 63"; false: it is no series that could be meant.
bool ReadNumbers(const TiXmlElement* element, const char* attribute, int& first, int& last)
{
    std::wstring text;
    if (!kvt::Read(element, attribute, text))
    {
        // Without the attribute the caller's 0 and 0 stand, which is a range of one, so a plain
        // element yields one piece.
        return true;
    }
    std::vector<std::wstring> words;
    SplitString(text, L" ,", words);
    if (words.size() != 2)
    {
        return false;
    }
    first = kvt::ToInt(words[0]);
    last = kvt::ToInt(words[1]);
    // The difference is taken in 64 bits, since two ends far apart could overflow an int. "1 1000"
    // passes with 999 < 1000, "1 1001" does not.
    return last >= first && int64_t(last) - first < MostInSeries;
}

// One element may stand for many pieces. Calls `add` for each of them with a reader that gives the text of an attribute
// with that piece's numbers put in.
template <class F> bool ForEachPiece(const TiXmlElement* element, F add)
{
    int first = 0, last = 0, innerFirst = 0, innerLast = 0;
    if (!ReadNumbers(element, "Numbers", first, last) || !ReadNumbers(element, "Numbers2", innerFirst, innerLast))
    {
        return false;
    }
    // Each range may hold 1000 by itself, so the product is limited too: 40 numbers with 30 inner
    // ones make 1200 and are refused before the first piece is added.
    if (int64_t(last - first + 1) * (innerLast - innerFirst + 1) > MostInSeries)
    {
        return false;
    }
    const bool series = kvt::FindUpper(element, "Numbers");
    const bool twoNumbers = kvt::FindUpper(element, "Numbers2");
    for (int number = first; number <= last; number++)
    {
        for (int inner = innerFirst; inner <= innerLast; inner++)
        {
            add([&](const char* attribute) {
                std::wstring text;
                kvt::Read(element, attribute, text);
                // Cuts at the second percent sign, so that each half gets its own number: "A%d_%d"
                // becomes "A%d_" with the outer number and "%d" with the inner. If there is no
                // sign, npos + 1 wraps to 0 and the second search finds nothing either.
                const size_t second = twoNumbers ? text.find(L'%', text.find(L'%') + 1) : text.npos;
                if (second != text.npos)
                {
                    return kvt::NumberedName(text.substr(0, second), number) +
                           kvt::NumberedName(text.substr(second), inner);
                }
                return series ? kvt::NumberedName(text, number) : text;
            });
        }
    }
    return true;
}

SBackFlags ReadFlags(const TiXmlElement* object)
{
    SBackFlags flags;
    for (const SFlagName& flag : FlagNames)
    {
        if (const TiXmlAttribute* value = kvt::FindUpper(object, flag.Name))
        {
            flags.*flag.Flag = std::max(kvt::IntValue(value), int(kvt::BoolValue(value))); // "2", "true"
        }
    }
    return flags;
}

}

int CBaseBack::LoadBackObjects(Str path)
{
    CBaseBack::Release();
    BackPath = path;
    ClearDescription(); // its containers bear its name

    const std::wstring binary = GetSiblingFile(L".dat");
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    if (files && files->Exists(binary))
    {
        if (LoadBinaryDescription(binary))
        {
            return 1;
        }
        kvtcore::LogError(L"Scene %s is damaged", binary);
        // Entries read before the damage must go, or the XML would add its own behind them.
        ClearDescription();
    }
    return LoadDescription();
}

// "_anim.xml": Data\Level\Back_1_anim.xml
std::wstring CBaseBack::GetSiblingFile(const wchar_t* ending) const
{
    const SPathParts path = SplitPath(BackPath);
    return path.Folder + path.Name + ending;
}

// Entries own their objects, so this also frees loaded models and hit meshes. Both maps hold
// positions in Entries and must be emptied with it.
void CBaseBack::ClearDescription()
{
    Entries.clear();
    EntriesByModel.clear();
    EntriesByTriangle.clear();
    Zones->Clear();
    PlotTime = -1;
    // Bare names, so that a language may bring its own pictures.
    const std::wstring name = SplitPath(BackPath).Name;
    FileRender = name + L".KVTM";
    FileTriangle = name + L".KVTT";
}

bool CBaseBack::LoadDescription()
{
    TiXmlDocument document;
    const TiXmlElement* back =
        kvt::LoadXml(document, BackPath) ? kvt::FirstChildElementUpper(&document, "Back") : nullptr;
    if (!back)
    {
        kvtcore::LogError(L"Scene %s is missing or damaged", BackPath);
        return false;
    }
    kvt::Read(back, "FileRender", FileRender);
    kvt::Read(back, "FileTriangle", FileTriangle);
    kvt::Read(back, "PlotTime", PlotTime);
    for (const TiXmlElement* object : kvt::ElementsUpper(kvt::FirstChildElementUpper(back, "Objects"), "Object"))
    {
        const SBackFlags flags = ReadFlags(object);
        // A refused series is found out before its first piece, so it adds nothing and the rest of
        // the file is still read. Both names get the same numbers.
        if (!ForEachPiece(object, [&](const auto& read) { AddEntry(read("NameModel"), read("TriangleModel"), flags); }))
        {
            kvtcore::LogError(L"Unusable numbers in line %d of %s", object->Row(), BackPath);
        }
    }
    return LoadLogicInfo(back);
}

bool CBaseBack::LoadBinaryDescription(Str path)
{
    CBinaryReader file;
    if (!file.Open(path) || file.ReadInt() != BinaryMark || file.ReadInt() != BinaryVersion)
    {
        return false;
    }
    for (std::wstring* container : {&FileRender, &FileTriangle})
    {
        const std::wstring name = file.ReadString();
        *container = name.empty() ? *container : name;
    }
    PlotTime = file.ReadInt();
    // The least an entry takes: two strings at one int32 each, and 13 flags, so 15 * 4 = 60 bytes.
    const size_t leastSize = (2 + std::size(FlagNames)) * sizeof(int32_t);
    for (int count = file.ReadCount(leastSize); count > 0; count--)
    {
        const std::wstring model = file.ReadString(), triangle = file.ReadString();
        SBackFlags flags;
        for (const SFlagName& flag : FlagNames)
        {
            flags.*flag.Flag = file.ReadInt();
        }
        // Asked after the whole record, so that no half-read entry gets into the table.
        if (file.IsFailed())
        {
            return false;
        }
        AddEntry(model, triangle, flags);
    }
    return LoadLogicInfoBinary(file);
}

void CBaseBack::AddEntry(Str model, Str triangle, const SBackFlags& flags)
{
    if (model.empty() && triangle.empty())
    {
        kvtcore::LogError(L"Object %d of %s has neither a model nor a hit mesh", int(Entries.size()) + 1, BackPath);
        return;
    }
    const int index = int(Entries.size());
    SBackObject& entry = Entries.emplace_back();
    // Runs from right to left: File keeps the flags as described, then the entry's own flags are
    // set from it. The cast limits the second assignment to the base part.
    static_cast<SBackFlags&>(entry) = entry.File = flags;
    entry.NameModel = model;
    entry.TriangleModel = triangle;
    if (!model.empty())
    {
        // The first entry of a name holds; a later one with the same model is in the table but is
        // not found by that name.
        EntriesByModel.try_emplace(model, index);
    }
    if (!triangle.empty())
    {
        EntriesByTriangle.try_emplace(triangle, index);
    }
}

// Bad numbers cost only the zone or piece concerned, and one log line for the whole file; the
// result stays true, so the scene is still used.
bool CBaseBack::LoadLogicInfo(const TiXmlElement* description)
{
    const TiXmlElement* logic = kvt::FirstChildElementUpper(description, "Logic");
    bool usable = true;
    for (const TiXmlElement* zone : kvt::ElementsUpper(logic, "Simple"))
    {
        // &= calls ForEachPiece even after a failure, where && would skip the zones that follow.
        usable &= ForEachPiece(
            zone, [&](const auto& read) { Zones->AddSimpleZone(read("Kind"), read("Name"), read("Triangle")); });
    }
    for (const TiXmlElement* zone : kvt::ElementsUpper(logic, "Complex"))
    {
        std::wstring kind, name;
        int lines = 0;
        kvt::Read(zone, "Kind", kind);
        kvt::Read(zone, "Name", name);
        kvt::Read(zone, "Lines", lines);
        std::vector<CBackZones::SPieceInfo> pieces;
        for (const TiXmlElement* piece : kvt::ElementsUpper(zone, "Piece"))
        {
            usable &= ForEachPiece(piece, [&](const auto& read) {
                pieces.push_back({kvt::ToInt(read("Number")), read("Triangle")});
            });
        }
        Zones->AddComplexZone(kind, name, lines, pieces);
    }
    if (!usable)
    {
        kvtcore::LogError(L"Unusable numbers of a zone in %s", BackPath);
    }
    return true;
}

// Each zone: kind, name, lines, number of pieces, then number and hit mesh of each piece. A simple zone has no pieces,
// only its hit mesh.
bool CBaseBack::LoadLogicInfoBinary(CBinaryReader& file)
{
    for (int count = file.ReadCount(5 * sizeof(int32_t)); count > 0; count--)
    {
        const std::wstring kind = file.ReadString(), name = file.ReadString();
        const int lines = file.ReadInt();
        std::vector<CBackZones::SPieceInfo> pieces;
        const int pieceCount = file.ReadCount(2 * sizeof(int32_t));
        for (int piece = 0; piece < pieceCount && !file.IsFailed(); piece++)
        {
            const int number = file.ReadInt();
            pieces.push_back({number, file.ReadString()});
        }
        const std::wstring triangle = pieceCount == 0 ? file.ReadString() : L"";
        if (file.IsFailed())
        {
            return false;
        }
        // The piece count alone tells the two kinds apart; the line count of a simple zone is read
        // but not passed on.
        pieceCount == 0 ? Zones->AddSimpleZone(kind, name, triangle) : Zones->AddComplexZone(kind, name, lines, pieces);
    }
    return !file.IsFailed();
}
