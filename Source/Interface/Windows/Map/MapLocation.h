#pragma once

#include "Interface/Windows/Map/StoryMoment.h"
#include "Logic/LogicDefine.h"

#include <optional>
#include <string>
#include <vector>

class TiXmlElement;

struct SMapNeighbour
{
    std::wstring Name;
    std::wstring Portal; // the model or hit mesh that leads there
};

// What Ibby says about a closed place while this logic value is open.
struct SMapCloseCondition
{
    std::wstring Condition, TypeCondition = L"find";
    std::wstring TextGroup = L"k_map", Text;
};

// The end of a way that comes from another sheet, as that sheet shows it.
struct SMapPageLink
{
    int NumPrevPage = 0; // from 1
    std::wstring ModelOnPrewPage, CloseModelOnPrewPage;
};

// A model that lies over the place's picture for a part of the story.
struct SMapPicture
{
    std::wstring Name;
    SStoryMoment When;
};

// One full scene as the map knows it: its row of "Map.xml", and what is to be found there now. A scene without a
// vignette of its own, such as a puzzle, counts for its parent. A place of both tales has a row for each.
struct SMapLocation
{
    enum EState : int // as scripts write them
    {
        NotListed = -1,
        Listed = 1, // ways lead through it, but the map does not take the player there
        Active = 2,
        Closed = 3
    };

    explicit SMapLocation(const TiXmlElement* row);

    bool IsScene(Str file) const; // "Back_2.xml"
    bool IsInCurrentPart() const;
    // The main story knows the states of the places with a vignette, the bonus chapter those of its own scenes.
    int GetState() const;
    int GetOffMapState() const; // of the main story's scenes without a vignette
    bool IsPassable() const;
    bool IsOnShow(EState state) const { return Open && IsInCurrentPart() && GetState() == state; }
    int GetSheet() const { return NumPage - 1; }

    // ---- The row
    std::wstring Name;           // the scene's file without its ending
    std::wstring ActionBackOpen; // the list "a_open_back_" + this takes the player there
    bool Bonus = false;
    bool InMap = true; // it has a vignette
    int NumPage = 1;
    std::wstring ParentBack;
    std::wstring InMapParentBack; // whose vignette stands for it
    bool ZeroLengthOfWay = false; // from here a hint always shows the exit, never the map
    std::vector<SMapNeighbour> Neighbours;
    std::vector<SMapCloseCondition> CloseConditions;
    std::optional<SStoryMoment> Work; // when the story goes on here, though no zone of the scene shows it

    std::wstring ModelName; // its models and meshes begin with this
    float LabelZ = 40;      // of its name above its middle
    bool HasWay = true;
    std::wstring ModelOnCurrentPage; // the way's whole name; empty: it is named like the other models
    std::wstring ConnectPrewLocName; // the way is shown once that place is listed
    SMapPageLink PageLink;
    std::vector<SMapPicture> Pictures;
    float MarkScale = 1; // of pin, lantern and the other marks, for a small vignette

    // ---- The game being played
    int State = NotListed;
    bool Open = false; // listed, in whatever state
    bool HasTask = false, HasMorph = false, HasCollection = false;
    bool PlayerHere = false;

private:
    void ReadLook(const TiXmlElement* row);
};
