#include "Logic/ActionFile.h"

#include "Helpers/source/BinaryReader.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <iterator>
#include <tinyxml.h>

namespace {

// Parameters in the order of the binary files, with their names in XML.
constexpr const char* TextNames[] = {"par1", "par2", "par3", "par4", "par5"};
constexpr const char* NumberNames[] = {"par_i1", "par_i2", "par_i3", "par_i4"};
constexpr const char* FloatNames[] = {"par_f1", "par_f2", "par_f3", "par_f4"};
template <class T> constexpr std::wstring T::*Texts[] = {&T::par1, &T::par2, &T::par3, &T::par4, &T::par5};
constexpr int SBackAction::*Numbers[] = {&SBackAction::par_i1, &SBackAction::par_i2, &SBackAction::par_i3,
                                         &SBackAction::par_i4};
constexpr float SBackAction::*Floats[] = {&SBackAction::par_f1, &SBackAction::par_f2, &SBackAction::par_f3,
                                          &SBackAction::par_f4};

// What must be known before any list runs: how many pieces a place needs, and which items it takes.
void AddAction(SBackAction action, std::vector<SBackAction>& actions, SLogicPushInfo& push)
{
    const bool opens = action.Operation == Op::Open || action.Operation == Op::OpenAlwaysPick;
    if (opens && action.Type == ActionType::Sadanie_simple && action.par1 == L"push" && action.par_i1 > 1)
    {
        int& count = push.Counts[action.par2];
        count = std::max(count, action.par_i1);
    }
    if (action.Operation == Op::Add && action.Type == ActionType::InteractivePredmet)
    {
        push.AddInteractivePredmet(action.par1, action.par4, action.par2, action.par3);
    }
    actions.push_back(std::move(action));
}

// A list that does nothing and answers 1 is as good as none.
bool IsWorthKeeping(const SBackActionList& list)
{
    return !list.Actions.empty() || !list.Branches.empty() || list.Ret == 0;
}

// ---- XML

template <class T> void ReadTexts(const TiXmlElement* element, T& record)
{
    for (size_t i = 0; i < std::size(TextNames); i++)
    {
        kvt::Read(element, TextNames[i], record.*Texts<T>[i]);
    }
}

class CXmlActions
{
public:
    CXmlActions(Str file, SLogicPushInfo& push) : File(file), Push(push) {}

    bool Read(const TiXmlElement* element, SBackActionList& list);

private:
    void ReadAction(const TiXmlElement* element, std::vector<SBackAction>& actions);
    void ReadBranch(const TiXmlElement* element, SBackActionList& list);
    void ReadCondition(const TiXmlElement* element, std::vector<SBackCondition>& conditions);

    Str File;
    SLogicPushInfo& Push;
    std::wstring ListName;
};

bool CXmlActions::Read(const TiXmlElement* element, SBackActionList& list)
{
    if (!kvt::Read(element, "Name", list.Name))
    {
        kvtcore::LogError(L"LoadSadanieActions. No find attribute Name for teg Action.");
        return false;
    }
    ListName = list.Name;
    kvt::Read(element, "Ref", list.Ref);
    list.Ref = std::max(1, list.Ref);
    kvt::Read(element, "Ret", list.Ret);
    for (const TiXmlElement* child : kvt::ElementsUpper(element, ""))
    {
        if (kvt::EqualNoCase(child->Value(), "if"))
        {
            ReadBranch(child, list);
        }
        else
        {
            ReadAction(child, list.Actions);
        }
    }
    return IsWorthKeeping(list);
}

void CXmlActions::ReadAction(const TiXmlElement* element, std::vector<SBackAction>& actions)
{
    SBackAction action;
    const std::wstring word = kvt::FromUtf8(element->Value());
    action.Operation = GetObjectOperation(word);
    if (action.Operation == UnknownWord)
    {
        kvtcore::LogError(L"Invalid action name = %s; in action = %s ; file = %s", word, ListName, File);
        return;
    }
    std::wstring type;
    if (!kvt::Read(element, "Type", type))
    {
        kvtcore::LogError(L"No find Type action");
        return;
    }
    action.Type = GetActionType(type);
    if (action.Type == UnknownWord)
    {
        kvtcore::LogError(L"Invalid action type = %s file %s", type, File);
        return;
    }

    ReadTexts(element, action);
    for (size_t i = 0; i < std::size(NumberNames); i++)
    {
        kvt::Read(element, NumberNames[i], action.*Numbers[i]);
        kvt::Read(element, FloatNames[i], action.*Floats[i]);
    }
    kvt::Read(element, "time", action.Time);
    kvt::Read(element, "time2", action.Time2);
    action.Time = std::max(0.f, action.Time);
    action.Time2 = action.Time2 > 0 ? action.Time2 - action.Time : 0; // from the later limit to the width
    kvt::Read(element, "key_tips", action.KeyTips);
    kvt::Read(element, "DoNotStopHint", action.DoNotStopHint);
    AddAction(std::move(action), actions, Push);
}

void CXmlActions::ReadBranch(const TiXmlElement* element, SBackActionList& list)
{
    SBackActionIf branch;
    kvt::Read(element, "Ret", branch.Ret);
    for (const TiXmlElement* child : kvt::ElementsUpper(element, ""))
    {
        if (!kvt::EqualNoCase(child->Value(), "Actions"))
        {
            ReadCondition(child, branch.Conditions);
            continue;
        }
        for (const TiXmlElement* action : kvt::ElementsUpper(child, ""))
        {
            ReadAction(action, branch.Actions);
        }
    }
    if (!branch.Conditions.empty()) // else it would always be taken
    {
        list.Branches.push_back(std::move(branch));
    }
}

void CXmlActions::ReadCondition(const TiXmlElement* element, std::vector<SBackCondition>& conditions)
{
    SBackCondition condition;
    const std::wstring word = kvt::FromUtf8(element->Value());
    condition.Condition = GetConditionType(word);
    if (condition.Condition == UnknownWord)
    {
        kvtcore::LogError(L"Invalid action if name = %s; in action = %s ; file = %s", word, ListName, File);
    }
    std::wstring type;
    if (kvt::Read(element, "Type", type))
    {
        condition.Type = GetActionIfType(type);
        if (condition.Type == UnknownWord)
        {
            kvtcore::LogError(L"Invalid action if type = %s file %s", type, File);
            return;
        }
    }
    ReadTexts(element, condition);
    kvt::Read(element, NumberNames[0], condition.par_i1);
    conditions.push_back(std::move(condition));
}

// ---- Binary files

constexpr size_t ActionSize = 80, ConditionSize = 32, BranchSize = 12; // bytes, all texts empty

template <class T> void ReadTexts(CBinaryReader& file, T& record)
{
    for (std::wstring T::*text : Texts<T>)
    {
        record.*text = file.ReadString();
    }
}

void ReadActions(CBinaryReader& file, std::vector<SBackAction>& actions, SLogicPushInfo& push)
{
    for (int count = file.ReadCount(ActionSize); count > 0 && !file.IsFailed(); count--)
    {
        SBackAction action;
        action.Operation = file.ReadInt();
        action.Type = file.ReadInt();
        ReadTexts(file, action);
        for (int SBackAction::*number : Numbers)
        {
            action.*number = file.ReadInt();
        }
        for (float SBackAction::*number : Floats)
        {
            action.*number = file.ReadFloat();
        }
        action.Delay = file.ReadFloat();
        action.Time = file.ReadFloat();
        action.Time2 = file.ReadFloat();
        action.KeyTips = file.ReadString();
        action.DoNotStopHint = file.ReadInt();
        AddAction(std::move(action), actions, push);
    }
}

SBackActionIf ReadBranch(CBinaryReader& file, SLogicPushInfo& push)
{
    SBackActionIf branch;
    branch.Ret = file.ReadInt();
    for (int count = file.ReadCount(ConditionSize); count > 0 && !file.IsFailed(); count--)
    {
        SBackCondition condition;
        condition.Condition = file.ReadInt();
        condition.Type = file.ReadInt();
        ReadTexts(file, condition);
        condition.par_i1 = file.ReadInt();
        branch.Conditions.push_back(std::move(condition));
    }
    ReadActions(file, branch.Actions, push);
    return branch;
}

}

bool ReadActionList(const TiXmlElement* element, Str file, SBackActionList& list, SLogicPushInfo& push)
{
    list = {};
    return CXmlActions(file, push).Read(element, list);
}

bool ReadActionList(CBinaryReader& file, SBackActionList& list, SLogicPushInfo& push)
{
    list = {};
    list.Name = file.ReadString();
    list.Ref = std::max(1, file.ReadInt());
    list.Ret = file.ReadInt();
    ReadActions(file, list.Actions, push);
    for (int count = file.ReadCount(BranchSize); count > 0 && !file.IsFailed(); count--)
    {
        list.Branches.push_back(ReadBranch(file, push));
    }
    return !file.IsFailed() && IsWorthKeeping(list);
}
