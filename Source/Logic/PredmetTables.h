#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Render/Mesh.h"

// What the game knows of each item, read once from "predmets.xml" and "hog_predmets.xml". A name read first is never
// replaced.

struct SPushPredmet // goes into the inventory and is used on scenes
{
    kvtcore::CMesh Model;
    std::wstring TextPanel, TextLevelHint, TextLevelHintCursorWrongPredmet; // name; hint; tried in a wrong place
    std::wstring KeyTextTips;
    kvtgame::SInitInfoKeyText KeyPanel, KeyLevelHint, KeyCursorWrongPredmet;
    bool MiniGamePush = false; // belongs to a minigame's push list
};

struct SFindPredmet // picked up in a scene
{
    int Count = 0;
    std::vector<kvtcore::CMesh> Pieces;
    kvtcore::CMesh Model;
    std::wstring TextPanel;
    kvtgame::SInitInfoKeyText KeyPanel;
};

struct SPlacePredmet // opens a close-up or a scene
{
    std::wstring PlaceName;
    kvtcore::CMesh Model;
    std::wstring TextPanel;
    kvtgame::SInitInfoKeyText KeyPanel;
};

struct SHogPredmet // a word of a hidden-object list
{
    kvtgame::SInitInfoKeyText Key;
    std::wstring Text;
};

struct SPredmetTables
{
    Map<SPushPredmet> PushPredmets, FreePredmets;
    Map<SFindPredmet> FindPredmets;
    Map<SHogPredmet> HogPredmets;
    Map<SPlacePredmet> RegionPredmets, BackPredmets;
};
