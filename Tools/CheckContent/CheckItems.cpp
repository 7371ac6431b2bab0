/*
 * Finds items that the story never gives or never uses, and names, texts and hidden-object words
 * that lead nowhere. SFates reads all the lists once, before any item is judged, because an item
 * may be given in one and used in another. CheckItem then weighs each item against these fates,
 * the zones and the names known to the code.
 */
#include "CheckContent/Check.h"

#include "Logic/LogicDefine.h"
#include "Support/Numbers.h"

namespace {

// What the story does with its items.
struct SFates
{
    Names Given, Used;

    explicit SFates(const CStock& stock)
    {
        // Adding an item gives it; deleting it, or adding it as an interactive one, uses it.
        // Opening the panel hog2 names no item, so the finds are read from the scene of the list,
        // which a list without a place does not have.
        for (const SList& list : stock.Lists)
            for (const SRecord& record : list.Records)
                if (record.Does(Op::Add, ActionType::Predmet))
                    Given.insert(record.Par(1));
                else if (record.Does(Op::Delete, ActionType::Predmet) ||
                         record.Does(Op::Add, ActionType::InteractivePredmet))
                    Used.insert(record.Par(1));
                else if (record.Does(Op::Run, ActionType::GamePanel) && record.Par(1) == "hog2" && list.Place)
                    AddFinds(stock.Scenes.at(list.Place));
    }

    // Beside a list of four words, what is found comes to the panel by itself.
    void AddFinds(const SScene& scene)
    {
        // The model F_Rope gives the item Rope.
        constexpr std::string_view prefix = "F_";
        for (const std::string& model : scene.Models)
            if (model.starts_with(prefix))
                Given.insert(model.substr(prefix.size()));
    }
};

void NeedText(CCheck& check, const SItem& entry, const char* key, const char* section)
{
    const std::string name = Attribute(entry.Element, key);
    // Returns at once, so a missing attribute makes one mistake and not a second one about a text
    // without a name.
    if (name.empty())
        return check.Need(false, entry.Element, std::string(key) + " is missing");
    // The entry's own section goes before the default in the head of its list.
    check.NeedText(entry.Element, Attribute(entry.Element, "KeyText", Attribute(entry.Head, section)), name);
}

void CheckItem(CCheck& check, const SItem& item, const SFates& fates)
{
    const std::string name = Attribute(item.Element, "Name");
    // Zones are known by kind and name: push and Rope make push_Rope. The brackets matter, for a
    // plain text plus '_' would only move the pointer.
    const auto hasZone = [&](const char* kind) { return check.Stock.Zones.contains(kind + ('_' + name)); };
    const bool opens = IsCalled(item.Element, "region") || IsCalled(item.Element, "back");
    // Three kinds go on from here: region and back, which open a place, and push. Find and free
    // end here without a mistake, and any other kind is reported.
    if (!opens && !IsCalled(item.Element, "push")) // it only gives a picture to a zone
        return check.Need(IsCalled(item.Element, "find") || IsCalled(item.Element, "free"), item.Element,
                          "there is no kind of item " + item.Element->ValueStr());

    NeedText(check, item, "TextPanel", "Def_Key_Text");
    check.Need(!Attribute(item.Element, "Model").empty(), item.Element, "Model is missing");
    // What is used inside a hidden-object scene comes to the panel by being found.
    const bool given = fates.Given.contains(name) || (hasZone("find") && hasZone("hpush"));
    // An item that the code names may be given there, where no list shows it, so it is let off.
    // The same holds for its use below.
    check.Need(given || check.Stock.IsInCode(name), item.Element, "the item " + name + " is never given");
    if (opens)
    {
        // Items that open a place need only that place: they end here and are asked neither for
        // hints nor for a use.
        const char* attribute = IsCalled(item.Element, "region") ? "RegionName" : "BackName";
        return void(check.NeedPlace(item.Element, Attribute(item.Element, attribute)));
    }

    NeedText(check, item, "TextLevelHint", "Def_Key_Text_Hint");
    NeedText(check, item, "TextLevelHintCursorWrongPredmet", "Def_Key_Text_CursorWrongPredmet");
    // A zone that takes the item counts as a use, even if no list deletes it.
    const bool used = fates.Used.contains(name) || hasZone("push") || hasZone("hpush") || hasZone("spush");
    check.Need(used || check.Stock.IsInCode(name), item.Element, "the item " + name + " is never used");
}

void CheckWordList(CCheck& check, Xml zone, const Names& words)
{
    for (Xml pieces : Children(zone, "Piece"))
        for (const std::string& number : ReadSeries(pieces, "Number"))
        {
            // Number 3 of the zone Desk gives HK_Desk_03. The number is read first, so that 3 and
            // 03 lead to the same word.
            const std::string word =
                "HK_" + Attribute(zone, "Name") + PutNumbers("_%.2d", std::vector{std::atoi(number.c_str())});
            check.Need(words.contains(word), pieces, "there is no word for " + word);
        }
}

}

void CheckItems(CCheck& check)
{
    const SFates fates(check.Stock);
    for (const SItem& item : check.Stock.Items)
        CheckItem(check, item, fates);

    // All names are gathered before the first zone is checked, since a scene may use any of the
    // words.
    Names words;
    for (const SItem& word : check.Stock.Words)
    {
        NeedText(check, word, "NameText", "DefKeyValue");
        words.insert(Attribute(word.Element, "Name"));
    }
    for (const auto& [place, scene] : check.Stock.Scenes)
        for (Xml zone : Children(Child(scene.Root, "Logic"), "Complex"))
            if (Lower(Attribute(zone, "Kind")) == "hog")
                CheckWordList(check, zone, words);
}
