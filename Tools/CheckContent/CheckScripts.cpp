#include "CheckContent/Check.h"

#include "Logic/LogicDefine.h"
#include "Support/Numbers.h"

#include <algorithm>

namespace {

// The one type of effect that hears this record; null: none.
const char* GetEffect(const SRecord& record)
{
    using namespace ActionType;
    constexpr std::pair<int, const char*> types[] = {
        {Animation, "ANIMATION3D"},    {FrameAnim, "FRAME_ANIM"},
        {MaxAnim, "MAX_ANIM"},         {MaxAnim2, "MAX_ANIM2"},
        {MoveSpline, "MOVE_SPLINE"},   {AnimModelLoop, "ANIM_MODEL_LOOP"},
        {MoveTexture, "MOVE_TEXTURE"}, {AnimationList, "MODEL_ANIMATOIN_LIST"}};
    const auto* type = std::ranges::find(types, record.Type, &std::pair<int, const char*>::first);
    return type != std::end(types) ? type->second : nullptr;
}

// Types of record that only a scene carries out.
bool NeedsScene(const SRecord& record)
{
    using namespace ActionType;
    constexpr int types[] = {
        Dialog, DialogHelpMessage, PageVHBook, Collection, Morf,        GamePanel, Dnevnik,   Goal, HelpMessage, Camera,
        Wait,   Overlay,           HintText,   Tips,       MapLocation, Hint,      NamedValue};
    return std::ranges::count(types, record.Type) > 0 || GetEffect(record) || record.Operation == Op::Sinhronize ||
           record.Operation == Op::LoadTexture;
}

std::string Or(const std::string& text, const char* otherwise)
{
    return text.empty() ? otherwise : text;
}

class CRecordCheck
{
public:
    CRecordCheck(CCheck& check, const SList& list, const SRecord& record)
        : Check(check), Stock(check.Stock), List(list), Record(record), Element(record.Element)
    {}

    void Run()
    {
        Check.Need(Record.Operation != UnknownWord, Element, "scripts have no word " + Element->ValueStr());
        const std::string type = Attribute(Element, "Type");
        Check.Need(Record.Type != UnknownWord || (Record.IsCondition && type.empty()), Element,
                   "scripts have no type \"" + type + "\" here");
        if (Record.IsCondition)
            CheckCondition();
        else if (!List.Place && NeedsScene(Record))
            Check.Need(false, Element, type + " does nothing in a list of the episode: it belongs to a place");
        else
            CheckAction();
    }

private:
    std::string Par(int number) const { return Record.Par(number); }

    void CheckCondition()
    {
        switch (Record.Type)
        {
        case ActionType::Obj:
        case ActionType::ObjTri:
            return NeedObject(Par(1), Par(2), Par(3));
        case ActionType::Sadanie_simple:
        case ActionType::Sadanie_complex:
            return Check.Need(IsZone() || Stock.Values.contains(Par(1) + '_' + Par(2)), Element,
                              "nothing sets " + Par(1) + ' ' + Par(2));
        case ActionType::Predmet:
            if (const std::string item = Lower(Par(1)); item != "" && item != "empty" && item != "notempty")
                NeedItem();
        }
    }

    void CheckAction()
    {
        const bool runs = Record.Operation == Op::Run, adds = Record.Operation == Op::Add;
        switch (Record.Type)
        {
        case ActionType::Obj:
        case ActionType::ObjTri:
            return CheckObjects();
        case ActionType::Morf:
        case ActionType::Hint:
            return NeedObject(Par(1));
        case ActionType::Collection:
            return Record.Number(1) == -1 ? void() : NeedObject(Par(1));
        case ActionType::Sadanie_simple:
        case ActionType::Sadanie_complex:
        case ActionType::Sadanie_complex_kusok:
            return CheckZone();
        case ActionType::Level:
            return NeedPlace(false);
        case ActionType::Region:
            return runs ? NeedPlace(true) : void();
        case ActionType::Beg:
        case ActionType::End:
            return Lower(Par(1)) == "episode" ? void() : void(FindPlace(Par(1), Par(2)));
        case ActionType::Action:
        case ActionType::ActionE:
            return NeedList();
        case ActionType::Rolik:
            return Check.Need(Stock.Films.contains(Par(1)), Element, "there is no film " + Par(1));
        case ActionType::Predmet:
        case ActionType::InteractivePredmet:
            return Record.Operation == Op::Cursor ? void() : NeedItem();
        case ActionType::Sound:
        case ActionType::Musik:
        case ActionType::Music:
        case ActionType::AmbientSound:
        case ActionType::GlobalAmbientSound:
            return Check.NeedSound(Element, Par(1));
        case ActionType::NamedValue:
            return NeedAmbience();
        case ActionType::Dialog:
        case ActionType::DialogHelpMessage:
            return adds ? Check.NeedFile(Element, Par(1)) : void();
        case ActionType::Tips:
            return Par(1).empty() ? void() : Check.NeedText(Element, Or(Par(2), "k_game_text"), Par(1));
        case ActionType::HelpMessage:
            return runs ? CheckHelpMessage() : void();
        case ActionType::GamePanel:
            return CheckPanelMode();
        case ActionType::Goal:
            return Par(1) == "clear" ? void() : CheckGoal();
        case ActionType::Dnevnik:
            return Par(1) == "clear" ? void() : NeedNote();
        case ActionType::MapLocation:
            return Check.Need(Stock.MapRows.contains(Par(1)), Element, "the map has no row " + Par(1));
        default:
            if (const char* effect = GetEffect(Record))
                NeedEffect(effect);
        }
    }

    // ---- Places and their objects

    const SPlace* FindPlace(const std::string& scene, const std::string& closeUp)
    {
        if (scene.empty() && closeUp.empty())
            return List.Place;
        return Check.NeedPlace(Element, closeUp.empty() ? scene : closeUp);
    }

    void NeedPlace(bool closeUp)
    {
        const SPlace* place = Check.NeedPlace(Element, Par(1));
        if (!place)
            return;
        Check.Need(place->IsCloseUp == closeUp && Lower(Par(1)).ends_with(".xml"), Element,
                   Par(1) + " is not the file of a " + (closeUp ? "close-up" : "scene"));
        Check.Need(List.SharesEpisode(Stock.Scenes.at(place).Episodes), Element,
                   place->Name + " has no script for this episode");
    }

    void NeedObject(const std::string& name, const std::string& scene = "", const std::string& closeUp = "")
    {
        const SPlace* place = FindPlace(scene, closeUp);
        if (!place)
            return Check.Need(!scene.empty() || !closeUp.empty(), Element, "the scene of " + name + " is not named");
        const SScene& objects = Stock.Scenes.at(place);
        const bool has = objects.Models.contains(name) || objects.Meshes.contains(name);
        Check.Need(has, Element, place->Name + " has no object " + name);
    }

    void NeedEffect(const std::string& type)
    {
        const auto isIt = [&](Xml effect) {
            return Attribute(effect, "NameObj") == Par(1) && Attribute(effect, "Type") == type;
        };
        Check.Need(std::ranges::any_of(Children(Stock.Scenes.at(List.Place).Effects), isIt), Element,
                   List.Place->Name + " has no " + type + ' ' + Par(1));
    }

    void CheckObjects()
    {
        const bool series = Record.Operation == Op::VisibleMask;
        if (Record.Operation == Op::LoadTexture)
            return NeedObject(Par(1));
        const bool fades = Record.Type == ActionType::Obj && (series || Record.Operation == Op::Visible); // by par2
        const std::string scene = Par(fades ? 3 : 2), closeUp = Par(fades ? 4 : 3);
        if (!series)
            return NeedObject(Par(1), scene, closeUp);
        for (const int number : {Record.Number(2), Record.Number(3)})
            NeedObject(PutNumbers(Par(1), std::vector{number}), scene, closeUp);
    }

    // ---- The story

    bool IsZone() const { return Stock.Zones.contains(Par(1) + '_' + Par(2)) || Stock.IsInCode(Par(2)); }

    void CheckZone()
    {
        // Among the things to find, scripts also keep values of their own.
        const bool ownValue = Record.Type == ActionType::Sadanie_simple && Par(1) == "find";
        if (!ownValue && Record.Operation != Op::Sinhronize)
            Check.Need(IsZone(), Element, "there is no zone " + Par(1) + ' ' + Par(2));
    }

    void NeedItem()
    {
        const auto isIt = [&](const SItem& item) { return Attribute(item.Element, "Name") == Par(1); };
        const bool liesInScene = Stock.Zones.contains("sfind_" + Par(1)); // carried, but never on the panel
        Check.Need(liesInScene || std::ranges::any_of(Stock.Items, isIt), Element, "there is no item " + Par(1));
    }

    void NeedList()
    {
        const std::string name = Par(1), lower = Lower(name);
        const SPlace* place = Par(2).empty() ? nullptr : FindPlace(Par(2), Par(3));
        const auto isIt = [&](const SList& list) {
            const bool hears = !place || list.Place == place || (list.Place && list.Place->Owner == place->Name);
            return hears && list.SharesEpisode(List.Episodes) && Lower(list.Name) == lower;
        };
        Check.Need(std::ranges::any_of(Stock.Lists, isIt) || Stock.IsInCode(name), Element, "there is no list " + name);
    }

    // ---- Windows

    void CheckHelpMessage()
    {
        Check.NeedText(Element, Or(Par(2), "k_help_message_window"), Par(1));
        Check.NeedSound(Element, Par(3));
    }

    void CheckPanelMode()
    {
        Check.Need(Stock.IsInCode(Par(1)), Element, "the panel has no mode " + Par(1));
        if (Par(1).starts_with("minigame"))
            Check.NeedText(Element, "k_minigame", Par(2));
        else if ((Par(1) == "hog" || Par(1) == "hog2") && !Par(2).empty())
            Check.Need(Stock.Zones.contains("hog_" + Par(2)) || Stock.Zones.contains("hog2_" + Par(2)), Element,
                       "there is no list of hidden objects " + Par(2));
    }

    void CheckGoal() // "g005"
    {
        const std::vector number{std::atoi(Par(1).substr(!Par(1).empty()).c_str())};
        if (Record.Operation != Op::Add)
            return Check.Need(Stock.HasText("k_goal", PutNumbers("t_title_%.3d", number)), Element,
                              "there is no goal " + Par(1));
        for (const char* key : {"t_title_%.3d", "t_text_%.3d"})
            Check.NeedText(Element, "k_goal", PutNumbers(key, number));
        const std::string picture = PutNumbers("Tasks_window_zadanie_%.2d.tga", number);
        Check.Need(Stock.HasFile(picture), Element, "there is no picture " + picture);
    }

    // The loudness of an ambience in this place. An episode plays only those that it has on its list.
    void NeedAmbience()
    {
        const auto tells = [this](const SRecord& record) {
            return record.Does(Op::Add, ActionType::GlobalAmbientSound) && record.Par(1) == Par(1);
        };
        for (const std::string& episode : List.Episodes)
        {
            const bool listed = std::ranges::any_of(Stock.Lists, [&](const SList& list) {
                return list.Episodes.contains(episode) && std::ranges::any_of(list.Records, tells);
            });
            Check.Need(listed, Element, "episode " + episode + " has no ambience " + Par(1));
        }
    }

    void NeedNote()
    {
        const std::string form = "/Interface/Note/" + Par(1) + ".xml";
        Check.Need(Stock.HasFile("Data" + form) || Stock.HasFile("DataCE" + form), Element,
                   "there is no note " + Par(1));
    }

    CCheck& Check;
    const CStock& Stock;
    const SList& List;
    const SRecord& Record;
    const Xml Element;
};

// "mc_portal_B1B2", "del_find_B1Key", "mm_TT_Cat": a list whose zone or mesh is misspelled never runs.
void CheckName(CCheck& check, const SList& list)
{
    const size_t cut = list.Name.find('_');
    const std::string event = Lower(list.Name.substr(0, cut));
    if (cut == std::string::npos || (event != "mc" && event != "mm" && event != "del"))
        return;
    std::string thing = Lower(list.Name.substr(cut + 1));
    if (event == "del" && thing.ends_with("_kus"))
        thing.resize(thing.size() - 4);

    const auto isIn = [&](const Names& names) {
        return std::ranges::any_of(names, [&](const std::string& name) { return Lower(name) == thing; });
    };
    const bool wholeKind = thing.find('_') == thing.npos && check.Stock.IsInCode(thing);
    check.Need(wholeKind || isIn(check.Stock.Zones) || isIn(check.Stock.Meshes) || isIn(check.Stock.Values),
               list.Element, "there is no zone or mesh for " + list.Name);
}

// Of two lists of one script the second is dropped. What ends a zone is heard by all scenes, and would act twice.
void CheckTwins(CCheck& check)
{
    std::map<std::string, const SList*> firsts;
    for (const SList& list : check.Stock.Lists)
        for (const std::string& episode : list.Episodes)
        {
            const std::string name = Lower(list.Name);
            const std::string owner = list.Place && !name.starts_with("del_") ? list.Place->Name : "";
            const SList* first = firsts.try_emplace(episode + '|' + owner + '|' + name, &list).first->second;
            check.Need(first == &list, list.Element, "the list " + list.Name + " is also in " + Where(first->Element));
        }
}

}

void CheckScripts(CCheck& check)
{
    CheckTwins(check);
    for (const SList& list : check.Stock.Lists)
    {
        CheckName(check, list);
        for (const SRecord& record : list.Records)
            CRecordCheck(check, list, record).Run();
    }
}
