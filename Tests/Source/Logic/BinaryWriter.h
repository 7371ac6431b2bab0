#pragma once

#include "Logic/LogicDefine.h"

#include <string>

// Writes binary episode files, as tools make them.
class CBinaryWriter
{
public:
    std::string Bytes;

    template <class... T> void Put(const T&... values) { (PutOne(values), ...); }

    void PutList(const SBackActionList& list)
    {
        Put(list.Name, list.Ref, list.Ret);
        PutActions(list.Actions);
        Put(int(list.Branches.size()));
        for (const SBackActionIf& branch : list.Branches)
        {
            Put(branch.Ret, int(branch.Conditions.size()));
            for (const SBackCondition& c : branch.Conditions)
            {
                Put(c.Condition, c.Type, c.par1, c.par2, c.par3, c.par4, c.par5, c.par_i1);
            }
            PutActions(branch.Actions);
        }
    }

    void PutEpisod(const SLogicSave& episode)
    {
        const SLogicActions& actions = *episode.Actions;
        Put(0, 0, episode.Name, episode.EndCount);
        Put(1, std::wstring(L"Episod.xml")); // the files that hold lists of the episode
        PutLists(actions.Episode);
        Put(int(episode.Backs.size()));
        for (const auto& [name, back] : episode.Backs)
        {
            const SLogicBackActions& lists = actions.Backs.find(name)->second;
            Put(back.Path, 0, 0, name, back.Beg, back.Rest);
            PutLists(lists.Lists);
            PutRegions(back.Regions, lists.Regions, {});
        }
        PutRegions(episode.Regions, actions.Regions, L"Regions.xml");
    }

private:
    using CLists = NoCaseMap<SBackActionList>;

    template <class T> void PutOne(T number) { Bytes.append(reinterpret_cast<const char*>(&number), sizeof number); }
    void PutOne(const std::wstring& text)
    {
        PutOne(int(text.size()));
        for (const wchar_t c : text)
        {
            PutOne(char16_t(c));
        }
    }

    void PutActions(const std::vector<SBackAction>& actions)
    {
        Put(int(actions.size()));
        for (const SBackAction& a : actions)
        {
            Put(a.Operation, a.Type, a.par1, a.par2, a.par3, a.par4, a.par5);
            Put(a.par_i1, a.par_i2, a.par_i3, a.par_i4, a.par_f1, a.par_f2, a.par_f3, a.par_f4);
            Put(a.Delay, a.Time, a.Time2, a.KeyTips, a.DoNotStopHint);
        }
    }

    void PutLists(const CLists& lists)
    {
        Put(int(lists.size()));
        for (const auto& [name, list] : lists)
        {
            PutList(list);
        }
    }

    // file: where close-ups without owner scene are described
    void PutRegions(const NoCaseMap<SLogicCounter>& counters, const NoCaseMap<CLists>& regions, Str file)
    {
        Put(int(counters.size()));
        for (const auto& [name, counter] : counters)
        {
            if (!file.empty())
            {
                Put(file, 0, 0);
            }
            Put(name, counter.Beg, counter.Rest);
            const auto lists = regions.find(name);
            PutLists(lists == regions.end() ? CLists() : lists->second);
        }
    }
};
