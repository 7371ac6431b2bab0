#include "Logic/Logic.h"

#include "App/Source/BaseLoadProgress.h"
#include "Helpers/source/BinaryReader.h"
#include "Logic/ActionFile.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <filesystem>
#include <tinyxml.h>

namespace {

// What a file says of a close-up and of a scene, XML and binary alike.
struct SRegionRecord
{
    std::wstring Name;
    SLogicCounter Counter;
    std::vector<SBackActionList> Lists;
};

struct SBackRecord : SRegionRecord
{
    std::wstring File;
    std::vector<SRegionRecord> Regions;
};

// Puts the records of an episode together. The first one of a name holds.
class CEpisodeBuilder
{
public:
    SLogicSave Episode;

    void AddLists(std::vector<SBackActionList> lists, Str file)
    {
        Store(std::move(lists), L"||", Actions.Episode, file);
    }

    void AddRegion(SRegionRecord region, Str file)
    {
        AddRegion(std::move(region), L"|", Episode.Regions, Actions.Regions, file);
    }

    void AddBack(SBackRecord back)
    {
        SLogicBackCounter counter{back.Counter, {}, back.File};
        SLogicBackActions actions;
        Store(std::move(back.Lists), back.Name + L"||", actions.Lists, back.File);
        for (SRegionRecord& region : back.Regions)
        {
            AddRegion(std::move(region), back.Name + L"|", counter.Regions, actions.Regions, back.File);
        }
        if (!Actions.Backs.try_emplace(back.Name, std::move(actions)).second)
        {
            kvtcore::LogError(L"Duplicate name back %s", back.Name);
            return;
        }
        Episode.Backs.try_emplace(back.Name, std::move(counter));
    }

    SLogicSave Take()
    {
        Episode.Actions = std::make_shared<const SLogicActions>(std::move(Actions));
        return std::move(Episode);
    }

private:
    using CLists = NoCaseMap<SBackActionList>;

    // owner: "scene|close-up|", with which the keys of the lists begin.
    static void Store(std::vector<SBackActionList> lists, Str owner, CLists& to, Str file)
    {
        for (SBackActionList& list : lists)
        {
            const std::wstring name = list.Name;
            list.Key = owner + name;
            if (!to.try_emplace(name, std::move(list)).second)
            {
                kvtcore::LogError(L"Duplicate name actions %s, %s", name, file);
            }
        }
    }

    static void AddRegion(SRegionRecord region, Str owner, NoCaseMap<SLogicCounter>& counters,
                          NoCaseMap<CLists>& regions, Str file)
    {
        CLists lists;
        Store(std::move(region.Lists), owner + region.Name + L"|", lists, file);
        if (!counters.try_emplace(region.Name, region.Counter).second)
        {
            kvtcore::LogError(L"Duplicate name region %s", region.Name);
        }
        else if (!lists.empty())
        {
            regions.try_emplace(region.Name, std::move(lists));
        }
    }

    SLogicActions Actions;
};

SLogicCounter MakeCounter(int rest, int beg)
{
    return {std::max(0, rest), beg != 0};
}

// ---- XML

class CXmlEpisode
{
public:
    explicit CXmlEpisode(CEpisodeBuilder& builder) : Builder(builder) {}

    bool Read(Str path) // false: a part of it is missing or damaged; logged
    {
        ReadFile(path, true);
        return Whole;
    }

private:
    // Read as a file's root, its "End" would be that of the episode, and the scene itself would be missing.
    static bool IsScene(const TiXmlElement& root)
    {
        const std::wstring name = kvt::FromUtf8(root.Value());
        return kvt::EqualNoCase(name, L"Back") || kvt::EqualNoCase(name, L"Region");
    }

    void ReadFile(Str path, bool first)
    {
        const std::filesystem::path real = CGlobalFileSystemGetInstance2()->Find(path);
        if (kvt::Find(OpenFiles, real))
        {
            kvtcore::LogError(L"Load episodes file %s", path); // it includes itself
            return;
        }
        TiXmlDocument document;
        const TiXmlElement* root = kvt::LoadXml(document, path) ? document.RootElement() : nullptr;
        if (!root || IsScene(*root))
        {
            kvtcore::LogError(first ? L"Load episodes from file xml %s" : L"Load episodes file %s", path);
            Whole = false;
            return;
        }
        if (first && !kvt::Read(root, "Name", Builder.Episode.Name))
        {
            return;
        }
        OpenFiles.push_back(real);
        ReadContent(root, path);
        OpenFiles.pop_back();
    }

    void ReadContent(const TiXmlElement* root, Str path)
    {
        int& end = Builder.Episode.EndCount;
        kvt::Read(kvt::FirstChildElementUpper(root, "End"), "Value", end);
        end = std::max(0, end);
        Builder.AddLists(ReadLists(root, path), path);
        for (const char* part : {"Level", "GlobalRegion"})
        {
            for (const TiXmlElement* element : kvt::ElementsUpper(root, part))
            {
                std::wstring file;
                if (kvt::Read(element, "File", file))
                {
                    ReadFile(file, false);
                }
            }
        }
        for (const TiXmlElement* element : kvt::ElementsUpper(root, "Back"))
        {
            SBackRecord back{ReadRegion(element, path), path, ReadRegions(element, path)};
            if (kvt::FindUpper(element, "Name"))
            {
                Builder.AddBack(std::move(back));
            }
        }
        for (SRegionRecord& region : ReadRegions(root, path))
        {
            Builder.AddRegion(std::move(region), path);
        }
    }

    std::vector<SRegionRecord> ReadRegions(const TiXmlElement* parent, Str path)
    {
        std::vector<SRegionRecord> regions;
        for (const TiXmlElement* element : kvt::ElementsUpper(parent, "Region"))
        {
            SRegionRecord region = ReadRegion(element, path);
            if (!region.Name.empty())
            {
                regions.push_back(std::move(region));
            }
        }
        return regions;
    }

    SRegionRecord ReadRegion(const TiXmlElement* element, Str path)
    {
        SRegionRecord region;
        int rest = 0, beg = 0;
        kvt::Read(element, "Name", region.Name);
        kvt::Read(kvt::FirstChildElementUpper(element, "End"), "Value", rest);
        kvt::Read(kvt::FirstChildElementUpper(element, "Beg"), "Value", beg);
        region.Counter = MakeCounter(rest, beg);
        region.Lists = ReadLists(element, path);
        return region;
    }

    std::vector<SBackActionList> ReadLists(const TiXmlElement* owner, Str path)
    {
        std::vector<SBackActionList> lists;
        for (const TiXmlElement* element : kvt::ElementsUpper(kvt::FirstChildElementUpper(owner, "Actions"), "Action"))
        {
            SBackActionList list;
            if (ReadActionList(element, path, list, Builder.Episode.PushInfo))
            {
                lists.push_back(std::move(list));
            }
        }
        return lists;
    }

    CEpisodeBuilder& Builder;
    std::vector<std::filesystem::path> OpenFiles; // being read, the innermost last
    bool Whole = true;
};

// ---- Binary

class CBinaryEpisode
{
public:
    explicit CBinaryEpisode(CEpisodeBuilder& builder) : Builder(builder) {}

    bool Read(Str path) // false: there is none, or it is damaged, which is logged
    {
        if (!File.Open(path))
        {
            return false;
        }
        SkipMark();
        Builder.Episode.Name = File.ReadString();
        Builder.Episode.EndCount = std::max(0, File.ReadInt());
        ForEach([this] {
            const std::wstring file = File.ReadString();
            Builder.AddLists(ReadLists(), file);
        });
        ForEach([this] { ReadBack(); });
        ForEach([this] {
            const std::wstring file = File.ReadString();
            SkipMark();
            Builder.AddRegion(ReadRegion(), file);
        });
        if (File.IsFailed())
        {
            kvtcore::LogError(L"Fail to load objects from file %s", path);
        }
        return !File.IsFailed();
    }

private:
    static constexpr size_t SmallestRecord = 8; // bytes

    template <class F> void ForEach(F read)
    {
        for (int left = File.ReadCount(SmallestRecord); left > 0 && !File.IsFailed(); left--)
        {
            read();
        }
    }

    void SkipMark() // 8 bytes that say nothing
    {
        File.ReadInt();
        File.ReadInt();
    }

    void ReadBack()
    {
        const std::wstring file = File.ReadString();
        SkipMark();
        SBackRecord back{ReadRegion(), file, {}};
        ForEach([&] { back.Regions.push_back(ReadRegion()); });
        Builder.AddBack(std::move(back));
    }

    SRegionRecord ReadRegion()
    {
        SRegionRecord region;
        region.Name = File.ReadString();
        const int beg = File.ReadInt(), rest = File.ReadInt();
        region.Counter = MakeCounter(rest, beg);
        region.Lists = ReadLists();
        return region;
    }

    std::vector<SBackActionList> ReadLists()
    {
        std::vector<SBackActionList> lists;
        ForEach([&] {
            SBackActionList list;
            if (ReadActionList(File, list, Builder.Episode.PushInfo))
            {
                lists.push_back(std::move(list));
            }
        });
        return lists;
    }

    CEpisodeBuilder& Builder;
    CBinaryReader File;
};

}

bool CLogic::LoadLogic(Str path, bool replace)
{
    if (replace)
    {
        Episodes.clear();
    }
    TiXmlDocument document;
    if (!kvt::LoadXml(document, path))
    {
        kvtcore::LogError(L"Load file xml %s info sadanies.", path);
        return false;
    }
    const TiXmlElement* list = kvt::FirstChildElementUpper(kvt::FirstChildElementUpper(&document, "Logic"), "Episodes");
    for (const TiXmlElement* element : kvt::ElementsUpper(list, "Episode"))
    {
        std::wstring folder, file;
        if (kvt::Read(element, "Path", folder) && kvt::Read(element, "XML", file))
        {
            LoadEpisode(folder + file);
        }
        if (!StepLoading())
        {
            return false;
        }
    }
    return true;
}

// The binary twin beside the file wins. An episode of which a part is missing is no episode: with fewer scenes it would
// count as played to its end.
void CLogic::LoadEpisode(Str path)
{
    const wchar_t* loaded = L"Episod %s loaded from DAT";
    CEpisodeBuilder builder;
    if (!CBinaryEpisode(builder).Read(path.substr(0, path.find(L'.')) + L".dat"))
    {
        loaded = L"Episod %s loaded from XML";
        builder = {};
        if (!CXmlEpisode(builder).Read(path))
        {
            return;
        }
    }
    SLogicSave episode = builder.Take();
    if (episode.Backs.empty() || NeedsDamagedScene(episode))
    {
        return;
    }
    const std::wstring name = episode.Name;
    if (Episodes.try_emplace(name, std::move(episode)).second)
    {
        kvtcore::LogInfo(loaded, name);
    }
    else
    {
        kvtcore::LogError(L"Duplicate Name Episod %s", name);
    }
}

// What its lists do to that scene would be missing from the player's game for good, also after the file is mended.
bool CLogic::NeedsDamagedScene(const SLogicSave& episode) const
{
    const auto isDamaged = [this](const auto& scene) { return DamagedScenes.contains(scene.first); };
    const auto orItsCloseUps = [&](const auto& level) {
        return isDamaged(level) || std::ranges::any_of(level.second.Regions, isDamaged);
    };
    return std::ranges::any_of(episode.Backs, orItsCloseUps) || std::ranges::any_of(episode.Regions, isDamaged);
}

const SLogicSave* CLogic::GetEpisodStart(Str episode) const
{
    return kvt::Lookup(Episodes, episode);
}
