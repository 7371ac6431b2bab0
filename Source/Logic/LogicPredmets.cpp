/*
 * Fills the item tables in Predmets from XML and hands out their texts. LoadPredmets wraps each
 * named element in an SItemElement, and AddItem picks the table by the element's tag. The Add
 * functions read keys and models and insert with try_emplace, so the first item of a name stays
 * and a later one is dropped. Words for hidden object scenes come from a file of their own through
 * LoadHogPredmets. Items keep their text keys, which lets ReLoadPredmetTexts fetch the texts again
 * without reading the XML.
 */
#include "Logic/Logic.h"

#include "App/Source/BaseLoadProgress.h"
#include "Helpers/source/TextTools.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr unsigned WithPicture = KVT_LM_GEOMETRY | KVT_LM_TEXTURES;

// Valid only while LoadPredmets runs: the element belongs to its document, and the three sections
// are references to its local strings.
struct SItemElement
{
    const TiXmlElement* Element;
    std::wstring Name, Model;
    const std::wstring &Section, &HintSection, &WrongSection; // of its texts

    kvtgame::SInitInfoKeyText GetKey(const char* attribute, Str section) const
    {
        kvtgame::SInitInfoKeyText key;
        kvtgame::LoadKeyText(key, Element, section, attribute);
        return key;
    }
};

// The overloads let ReLoadPredmetTexts treat tables of different item types alike. A new item type
// needs its own overload before its table can be passed to `fetch` there.
void FetchTexts(SPushPredmet& item)
{
    FetchText(item.TextPanel, item.KeyPanel);
    FetchText(item.TextLevelHint, item.KeyLevelHint);
    FetchText(item.TextLevelHintCursorWrongPredmet, item.KeyCursorWrongPredmet);
}
void FetchTexts(SFindPredmet& item)
{
    FetchText(item.TextPanel, item.KeyPanel);
}
void FetchTexts(SPlacePredmet& item)
{
    FetchText(item.TextPanel, item.KeyPanel);
}
void FetchTexts(SHogPredmet& item)
{
    FetchText(item.Text, item.Key);
}

bool LoadModel(Str file, Str name, kvtcore::CMesh& mesh, unsigned flags)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    // A negative result means failure. Without a render system the model counts as not loaded.
    return render && render->LoadMesh(file, mesh, name, flags) >= 0;
}

// The model of an item that is one picture; `problem` says that it is missing. An item may do without.
void LoadItemModel(const SItemElement& item, kvtcore::CMesh& mesh, unsigned flags, const wchar_t* problem)
{
    // A model path of one character or none means that the item has no model, which is not logged
    // as an error.
    if (item.Model.size() > 1 && !LoadModel(item.Model, L"", mesh, flags))
    {
        kvtcore::LogError(problem, item.Name);
    }
}

// An item that lies in the scene in several pieces has a model for each.
void LoadPieces(const SItemElement& item, int count, std::vector<kvtcore::CMesh>& pieces)
{
    // A count of 0 or -1 loads nothing, which is what AddFind passes for one model or none.
    for (int number = 1; number <= count; number++)
    {
        // Item `Key` with number 2 looks for `K_Key_02`. The zero is a fixed character, so number
        // 10 would give `K_Key_010`.
        const std::wstring name = kvt::Format(L"K_%s_0%i", item.Name, number);
        kvtcore::CMesh piece;
        if (LoadModel(item.Model, name, piece, WithPicture))
        {
            // A piece that fails is left out, so the vector may be shorter than `count` and a
            // position need not match the piece's number.
            pieces.push_back(std::move(piece));
        }
        else
        {
            kvtcore::LogError(L"No load model for find predmet %s kusok = %s", item.Name, name);
        }
    }
}

void AddFind(const SItemElement& item, Map<SFindPredmet>& table)
{
    SFindPredmet find;
    find.KeyPanel = item.GetKey("TextPanel", item.Section);
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    // With no models in the file, or no render system, the item is still added, but without model,
    // count or pieces.
    const int models = render ? render->GetModelCount(item.Model) : 0;
    // The `F_` model is the whole item. If the file has models but this one fails to load, the
    // item is dropped.
    if (models > 0 && !LoadModel(item.Model, L"F_" + item.Name, find.Model, WithPicture))
    {
        kvtcore::LogError(L"No load model for find predmet %s", item.Name);
        return;
    }
    // A single model means an item without separate pieces, so the XML says how many there are. A
    // negative count becomes 0; that is logged, yet the item is still added.
    if (models == 1)
    {
        kvt::Read(item.Element, "count", find.Count);
        find.Count = std::max(0, find.Count);
        if (find.Count == 0)
        {
            kvtcore::LogError(L"Invalid count object for predmet %s", item.Name);
        }
    }
    // One of the models is the whole item and the rest are pieces: a file with 4 models gives `K_`
    // numbers 1 to 3.
    LoadPieces(item, models - 1, find.Pieces);
    FetchTexts(find);
    table.try_emplace(item.Name, std::move(find));
}

// Free items share the type of push items but take only a model here; no text keys are read for
// them.
void AddFree(const SItemElement& item, Map<SPushPredmet>& table)
{
    SPushPredmet free;
    LoadItemModel(item, free.Model, WithPicture, L"No load model for push predmet %s");
    table.try_emplace(item.Name, std::move(free));
}

void AddPush(const SItemElement& item, Map<SPushPredmet>& table)
{
    SPushPredmet push;
    LoadItemModel(item, push.Model, KVT_LM_GEOMETRY, L"No load model for push predmet %s");
    push.KeyPanel = item.GetKey("TextPanel", item.Section);
    // The hint and the wrong-item text each have their own section, separate from the one for the
    // panel text.
    push.KeyLevelHint = item.GetKey("TextLevelHint", item.HintSection);
    push.KeyCursorWrongPredmet = item.GetKey("TextLevelHintCursorWrongPredmet", item.WrongSection);
    kvt::Read(item.Element, "KeyTextTips", push.KeyTextTips);
    kvt::Read(item.Element, "MiniGamePush", push.MiniGamePush);
    FetchTexts(push);
    table.try_emplace(item.Name, std::move(push));
}

// Without an attribute of its own an item opens what the one before it opens: `place` goes from one to the next.
void AddPlace(const SItemElement& item, const char* attribute, std::wstring& place, const wchar_t* problem,
              Map<SPlacePredmet>& table)
{
    // An attribute that is present but empty drops the item. It also leaves `place` empty for the
    // following items that have no attribute.
    if (kvt::Read(item.Element, attribute, place) && place.empty())
    {
        return;
    }
    SPlacePredmet opens;
    opens.PlaceName = place;
    LoadItemModel(item, opens.Model, KVT_LM_GEOMETRY, problem);
    opens.KeyPanel = item.GetKey("TextPanel", item.Section);
    FetchTexts(opens);
    table.try_emplace(item.Name, std::move(opens));
}

// Lives through the whole loop of LoadPredmets. Regions and backs are remembered apart, so a back
// item between two region items does not change what the second one opens.
struct SLastPlaces
{
    std::wstring Region, Back;
};

void AddItem(const SItemElement& item, SLastPlaces& last, SPredmetTables& tables)
{
    // Tags are compared without regard to case. An element with another tag is skipped without a
    // log line.
    const auto is = [&](const char* kind) { return kvt::EqualNoCase(item.Element->ValueStr(), kind); };
    if (is("find"))
    {
        AddFind(item, tables.FindPredmets);
    }
    else if (is("free"))
    {
        AddFree(item, tables.FreePredmets);
    }
    else if (is("push"))
    {
        AddPush(item, tables.PushPredmets);
    }
    else if (is("region"))
    {
        AddPlace(item, "RegionName", last.Region, L"No load model for region predmet %s", tables.RegionPredmets);
    }
    else if (is("back"))
    {
        AddPlace(item, "BackName", last.Back, L"No load model for back predmet %s", tables.BackPredmets);
    }
}

}

bool CLogic::LoadPredmets(Str path, bool replace)
{
    if (replace)
    {
        // Hog words come from another file, so they are carried over while the other tables are
        // emptied. This happens before the XML is read: if that fails, those tables stay empty.
        SPredmetTables tables;
        tables.HogPredmets = std::move(Predmets.HogPredmets);
        Predmets = std::move(tables);
    }
    TiXmlDocument document;
    if (!kvt::LoadXml(document, path))
    {
        kvtcore::LogError(L"Load file xml %s info predmet.", path);
        return false;
    }
    const TiXmlElement* list = kvt::FirstChildElementUpper(kvt::FirstChildElementUpper(&document, "Panel"), "Predmets");
    std::wstring section, hintSection, wrongSection;
    kvt::Read(list, "Def_Key_Text", section);
    kvt::Read(list, "Def_Key_Text_Hint", hintSection);
    kvt::Read(list, "Def_Key_Text_CursorWrongPredmet", wrongSection);

    SLastPlaces last;
    for (const TiXmlElement* element : kvt::ElementsUpper(list, ""))
    {
        SItemElement item{element, L"", L"", section, hintSection, wrongSection};
        // The name is the key in the tables, so an element without one is skipped.
        if (!kvt::Read(element, "Name", item.Name))
        {
            continue;
        }
        kvt::Read(element, "Model", item.Model);
        AddItem(item, last, Predmets);
        // Loading stops here when StepLoading says so; items added up to then remain in the
        // tables.
        if (!StepLoading())
        {
            return false;
        }
    }
    return true;
}

bool CLogic::LoadHogPredmets(Str path, bool replace)
{
    if (replace)
    {
        // Only the hog words are emptied, the counterpart of what LoadPredmets carries over.
        Predmets.HogPredmets.clear();
    }
    TiXmlDocument document;
    if (!kvt::LoadXml(document, path))
    {
        kvtcore::LogError(L"Load file xml %s info hog predmet.", path);
        return false;
    }
    const TiXmlElement* list = kvt::FirstChildElementUpper(&document, "Predmets");
    std::wstring section, name;
    kvt::Read(list, "DefKeyValue", section);
    for (const TiXmlElement* element : kvt::ElementsUpper(list, "Predmet"))
    {
        if (kvt::Read(element, "Name", name))
        {
            SHogPredmet word;
            kvtgame::LoadInitInfoKeyText(word.Key, element, section);
            FetchTexts(word);
            // When the list is added to an existing one, a word that is already there keeps its
            // old key and text.
            Predmets.HogPredmets.try_emplace(name, std::move(word));
        }
    }
    return true;
}

const std::wstring& CLogic::GetPredmetText(Str name, bool second) const
{
    // Static, because a reference into it is returned and must outlive the call. A name missing
    // from the push table gets the texts of this default item.
    static const SPushPredmet unknown;
    const SPushPredmet* known = kvt::Lookup(Predmets.PushPredmets, name);
    const SPushPredmet& item = known ? *known : unknown;
    return second ? item.TextLevelHintCursorWrongPredmet : item.TextLevelHint;
}

void CLogic::ReLoadPredmetTexts()
{
    // A generic lambda, since the tables hold different types; the FetchTexts overload is chosen
    // by the type of `item`.
    const auto fetch = [](auto& table) {
        for (auto& [name, item] : table)
        {
            FetchTexts(item);
        }
    };
    fetch(Predmets.PushPredmets);
    fetch(Predmets.FreePredmets);
    fetch(Predmets.FindPredmets);
    fetch(Predmets.HogPredmets);
    fetch(Predmets.RegionPredmets);
    fetch(Predmets.BackPredmets);
}
