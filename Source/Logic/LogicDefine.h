#pragma once

#include "Tavo/Core/Text.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// The state of the story as scenes, episode and panel read and write it, and the words and records of its scripts.
// Everything here is plain data that travels into the player's file, except where "not kept" is said.

using Str = const std::wstring&;

struct SLessNoCase
{
    using is_transparent = void;
    bool operator()(std::wstring_view a, std::wstring_view b) const { return kvt::LessNoCase(a, b); }
};
template <class T> using Map = std::map<std::wstring, T, std::less<>>;
// Scenes are bound by their file names in any spelling, so whatever belongs to them is found the same way.
template <class T> using NoCaseMap = std::map<std::wstring, T, SLessNoCase>;

// ---- Words of the scripts. The codes stand in binary episode files: they never change.

inline constexpr int UnknownWord = int(0xFF000000);

namespace Op {
enum : int
{
    Visible = 0,
    Open = 1,
    Add = 2,
    Delete = 3,
    Run = 4, // also written Start, Play
    Cursor = 5,
    Update = 6,
    VisibleMask = 7,
    Stop = 8,
    Close = 9,
    Render2D = 10,
    TopRender = 11,
    SetTextTips = 12,
    OpenAlwaysPick = 13,
    Sinhronize = 14,
    LoadTexture = 15
};
}

namespace ActionType {
enum : int
{
    ObjTri = 0,
    Obj = 1,
    Sadanie_simple = 2,
    Sadanie_complex = 3,
    Sadanie_complex_kusok = 4,
    Level = 5,
    End = 6,
    Beg = 7,
    Rolik = 8,
    Predmet = 9,
    AmbientSound = 10,
    Sound = 11,
    Musik = 12,
    Action = 13,
    ActionE = 14,
    Region = 15,
    Music = 16,
    GlobalAmbientSound = 17,
    BackMainMenu = 18,
    SetType = 19,
    SetPredmet = 20,
    Dialog = 21,
    DialogHelpMessage = 22,
    PageVHBook = 23,
    Collection = 24,
    Morf = 25,
    Animation = 26,
    FrameAnim = 27,
    MaxAnim = 28,
    MaxAnim2 = 29,
    MoveSpline = 30,
    AnimModelLoop = 31,
    MoveTexture = 32,
    AnimationList = 33,
    GamePanel = 34,
    Dnevnik = 35,
    Goal = 36,
    HelpMessage = 37,
    Camera = 38,
    Wait = 39,
    Overlay = 40,
    HintText = 41,
    Tips = 42,
    MapLocation = 43,
    Hint = 44,
    NamedValue = 45,
    BackLevel = 59,
    InteractivePredmet = 60
};
}

namespace Condition {
enum : int
{
    Visible = 0,
    NoVisible = 1,
    Open = 2,
    NoOpen = 3,
    Delete = 4,
    NoDelete = 5,
    Exist = 6,
    NoExist = 7,
    CountRestKus = 8,
    Cursor = 9,
    Update = 10,
    NoUpdate = 11,
    RefQual = 12,
    RefNoQual = 13,
    Count = 14,
    IsRandomLess = 15
};
}

int GetObjectOperation(std::wstring_view word); // UnknownWord when it is none; words compare without case
int GetActionType(std::wstring_view word);
int GetConditionType(std::wstring_view word);
int GetActionIfType(std::wstring_view word);

// Branch i (from 0) of a list runs under the list's name with this suffix: "_if1" to "_if15".
std::wstring IfSuffix(size_t branch);

// How a list or a record is run.
namespace RunType {
enum : int
{
    Run = 0,
    Ask = 1,        // changes nothing; with a match record: is an equal one in there
    Replay = 2,     // while waiting records are flushed: everything but starting sounds
    Resolve = 4,    // which close-up would open: changes nothing but ResolvedRegionName
    ReplayAgain = 8 // second replay of one name in one flush: records with a delay run at once
};
}

struct SBackAction
{
    int Operation = UnknownWord, Type = UnknownWord;
    std::wstring par1, par2, par3, par4, par5;
    int par_i1 = 0, par_i2 = 0, par_i3 = 0, par_i4 = 0;
    float par_f1 = 0, par_f2 = 0, par_f3 = 0, par_f4 = 0;
    float Delay = 0;           // drawn delay: in files only, run time keeps it in SDelayedAction
    float Time = 0, Time2 = 0; // seconds; Time2 is the width of the random range
    std::wstring KeyTips;
    int DoNotStopHint = 0; // 1 = mere decoration: hints need not wait for it

    // mask: bit 0 Operation, 1 Type, 2-6 par1 to par5, 7-10 par_i1 to par_i4, 11-14 par_f1 to par_f4
    bool IsEqual(const SBackAction& other, int mask) const;
    bool operator==(const SBackAction&) const = default;
};

struct SBackCondition
{
    int Condition = UnknownWord, Type = UnknownWord;
    std::wstring par1, par2, par3, par4, par5;
    int par_i1 = 0;
};

struct SBackActionIf
{
    std::vector<SBackCondition> Conditions;
    std::vector<SBackAction> Actions;
    int Ret = 0;
};

struct SBackActionList
{
    std::wstring Name;
    std::wstring Key; // "scene|close-up|name", empty parts included
    int Ref = 1;      // run counter: its records wait for the run that finds it at 1
    int Ret = 1;      // its answer; 0 refuses, so that a zone stays open
    std::vector<SBackActionIf> Branches;
    std::vector<SBackAction> Actions;
};

struct SDelayedAction
{
    SBackAction Action;
    float Delay = 0; // seconds until it is due; below 0 it is late
    std::wstring ListName;

    // Seconds since the player's hand or the story has set it off: the record's own time counts from then.
    float GetAge() const { return Action.Time - Delay; }
    bool operator==(const SDelayedAction&) const = default;
};

// A record that a question looks for among the records of a list.
struct SActionQuery
{
    const SBackAction* Match = nullptr;
    int Mask = -1;
    SBackAction* Out = nullptr;
};

// ---- What the episode's files say once and nobody changes later.

// Which items the places of an episode take, and how many.
struct SLogicPushInfo
{
    Map<int> Counts;                   // zone -> items needed
    Map<std::set<std::wstring>> Items; // "category/object" -> accepted items

    void AddInteractivePredmet(Str item, Str zoneClass, Str category, Str object); // class: "simple" or "complex"
    bool operator==(const SLogicPushInfo&) const = default;
};

struct SLogicBackActions
{
    NoCaseMap<SBackActionList> Lists;
    NoCaseMap<NoCaseMap<SBackActionList>> Regions; // close-up -> its lists
};

struct SLogicActions
{
    NoCaseMap<SBackActionList> Episode;
    NoCaseMap<SLogicBackActions> Backs;            // scene -> its lists
    NoCaseMap<NoCaseMap<SBackActionList>> Regions; // close-up without owner scene -> its lists

    // Null when there is none; scene and action names compare without case.
    const SBackActionList* FindActionList(std::wstring_view name) const;
    const SBackActionList* FindLevelAction(std::wstring_view scene, std::wstring_view name) const;
    const SBackActionList* FindSubRegionAction(std::wstring_view scene, std::wstring_view region,
                                               std::wstring_view name) const;
    const SBackActionList* FindRegionAction(std::wstring_view region, std::wstring_view name) const;

    // Lists of the episode that are named prefix_A_B: one for both names, in either order; one with this name.
    bool FindActionPartner(std::wstring_view prefix, std::wstring_view a, std::wstring_view b) const;
    bool HasActionWithToken(std::wstring_view prefix, std::wstring_view name) const;
};

// ---- The state of the story.

struct SLogicSimpleObject
{
    int State = 0; // 0 absent, 1 and 2 active, 3 done
    std::wstring TipsText;
    int PushCount = 0;
    std::set<std::wstring> PushItems;
    bool operator==(const SLogicSimpleObject&) const = default;
};

struct SLogicKusok // one piece of a complex object
{
    int Number = 0, Present = 1, Slot = 0;
    std::wstring TipsText;
    bool operator==(const SLogicKusok&) const = default;
};

struct SLogicComplexObject
{
    std::wstring Name;
    int State = 0;
    std::vector<SLogicKusok> Kuski;
    std::wstring TipsText;
    std::set<std::wstring> PushItems;

    SLogicKusok* FindKusok(int number); // null: it has none of this number
    bool IsKusokPresent(int number) const;
    bool operator==(const SLogicComplexObject&) const = default;
};

struct SLogicCounter
{
    int Rest = 0; // things left to do
    int Beg = 0;  // first-visit action still due
    bool operator==(const SLogicCounter&) const = default;
};

struct SLogicBackCounter : SLogicCounter
{
    NoCaseMap<SLogicCounter> Regions;
    std::wstring Path;
    bool operator==(const SLogicBackCounter&) const = default;
};

struct SLogicSave
{
    std::wstring Name;        // episode
    std::wstring CurrentBack; // level being played
    int TransitionFlag = 1;   // 0 after a transition of kind "hog"
    int EndCount = 0;         // things left to do, besides those of its scenes
    NoCaseMap<SLogicBackCounter> Backs;    // scene file name -> counters
    NoCaseMap<SLogicCounter> Regions;      // close-ups without owner scene
    Map<Map<SLogicSimpleObject>> Simple;   // category -> name -> object
    Map<Map<SLogicComplexObject>> Complex; // likewise
    Map<int> Refs;                         // run counters that have moved: SBackActionList::Key -> Ref

    SLogicPushInfo PushInfo;                      // not kept: from the episode files
    std::shared_ptr<const SLogicActions> Actions; // not kept: the episode's lists; null until one is prepared

    // Simple values; a missing one reads 0, setting makes category and entry.
    int GetLogicValue(std::wstring_view category, std::wstring_view name) const;
    void SetLogicValue(std::wstring_view category, std::wstring_view name, int value);
    const SLogicSimpleObject* FindLogicValue(std::wstring_view category, std::wstring_view name) const;
    SLogicSimpleObject* FindLogicValue(std::wstring_view category, std::wstring_view name);
    const SLogicComplexObject* FindComplexObject(std::wstring_view category, std::wstring_view name) const;
    SLogicComplexObject* FindComplexObject(std::wstring_view category, std::wstring_view name);
    int GetComplexObjectValue(std::wstring_view category, std::wstring_view name) const;
    void SetComplexObjectValue(std::wstring_view category, std::wstring_view name, int value); // existing ones only

    // A new "push" object takes what it accepts from PushInfo: opening a zone again must not forget it.
    void AddSimpleObject(std::wstring_view category, std::wstring_view name, const SLogicSimpleObject& object);
    void AddComplexObject(std::wstring_view category, std::wstring_view name, const SLogicComplexObject& object);
    void RemoveSimpleObject(std::wstring_view category, std::wstring_view name);
    void RemoveComplexObject(std::wstring_view category, std::wstring_view name);

    void DeleteKusok(std::wstring_view category, std::wstring_view name, int number); // clears Present
    int GetCountRestKus(std::wstring_view category, std::wstring_view name) const;    // pieces present
    bool IsComplexObjectDone(std::wstring_view category, std::wstring_view name) const;
    void SetSimpleObjectTips(std::wstring_view category, std::wstring_view name, Str text);
    void SetComplexObjectTips(std::wstring_view category, std::wstring_view name, Str text);
    void SetKusokTips(std::wstring_view category, std::wstring_view name, int number, Str text);

    // Counters of scenes and close-ups.
    const SLogicBackCounter* FindBackCounter(std::wstring_view scene) const;
    SLogicBackCounter* FindBackCounter(std::wstring_view scene);
    bool IsBackBegPending(std::wstring_view scene) const; // no counter or Beg above 0
    void DecBackBegCount(std::wstring_view scene);
    bool IsBackDone(std::wstring_view scene) const; // no counter or Rest 0 or less
    bool IsRegionDone(std::wstring_view region) const;
    bool IsSubRegionDone(std::wstring_view scene, std::wstring_view region) const;
    void SetRegionRestCount(std::wstring_view region, int n); // never below 0; makes the counter
    void SetSubRegionRestCount(std::wstring_view scene, std::wstring_view region, int n);

    // The lists are shared and never change; how often one has run is kept here.
    int GetRef(const SBackActionList& list) const;
    void CountDownRef(const SBackActionList& list);

    // Called on an episode's defaults: takes all texts, numbers and objects of the saved state, and every counter and
    // run counter that the episode still has; new scenes keep their defaults.
    void MergeFrom(const SLogicSave& saved);
    bool operator==(const SLogicSave&) const = default;
};

// ---- What scripts have changed on the objects of a scene.

struct SObjectSaveInfo // an empty value = as in the scene's file
{
    std::wstring NameModel, TriangleModel;
    std::optional<int> Visible, Open, State, PickAlways, Update, Render2D, Layer; // written by the scene core
    std::optional<int> Int;                                                       // written by scene classes
    std::optional<float> Float;
    bool operator==(const SObjectSaveInfo&) const = default;
};

struct SBaseSaveInfo
{
    std::wstring Name;
    std::vector<SObjectSaveInfo> Objects;

    const SObjectSaveInfo* Find(Str model, Str mesh) const; // null: nothing is saved of it
    SObjectSaveInfo& Make(Str model, Str mesh);             // a new one when there is none
    bool operator==(const SBaseSaveInfo&) const = default;
};

struct SBackSaveInfo
{
    std::wstring Name;
    std::vector<SBaseSaveInfo> Lists; // the scene's own list bears its name, the others those of its close-ups
    bool operator==(const SBackSaveInfo&) const = default;
};
