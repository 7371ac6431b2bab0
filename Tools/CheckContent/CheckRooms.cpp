#include "CheckContent/Check.h"

#include "CheckContent/Forms.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Render/TextPicture.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

// Where texts of a section are shown.
struct SRoom
{
    std::string Section, Keys; // those that begin like this
    bool OneKey;
    kvtgame::SFontStyle Font;
    float Width;
    int Lines; // 0: as many as it takes
    Xml Origin;
};

float ToNumber(const std::string& text)
{
    return std::strtof(text.c_str(), nullptr);
}

kvtgame::SFontStyle MakeFont(const std::string& name, const std::string& size)
{
    return {.Font = name.empty() ? L"text" : kvt::FromUtf8(name), .Size = ToNumber(size)};
}

float GetLineHeight(const kvtgame::SFontStyle& font)
{
    kvtgame::CTextPicture line;
    line.SetText(L"x", font, 0);
    return line.GetSize().z;
}

// The element in which a form shows texts that its window's class chooses: a label, a box of tips, a bubble.
std::optional<SWidget> FindLabel(const SSource& form, const std::string& name)
{
    for (const SWidget& widget : ReadWidgets(form.GetRoot()))
        if (widget.Get("Name") == name)
            return widget;
    for (Xml element : Descendants(form.GetRoot()))
        if (Attribute(element, "Name", element->ValueStr()) == name)
            return SWidget{*element, element, form.GetRoot()};
    return std::nullopt;
}

void AddListedRoom(CCheck& check, Xml room, std::vector<SRoom>& rooms)
{
    std::optional<SWidget> label = SWidget{*room, room, nullptr};
    if (const std::string file = Attribute(room, "Form"); !file.empty())
    {
        const SSource* form = check.Stock.FindSource(file);
        label = form ? FindLabel(*form, Attribute(room, "Label")) : std::nullopt;
        check.Need(label.has_value(), room, "there is no label " + Attribute(room, "Label") + " in " + file);
    }
    if (label)
        rooms.push_back({Attribute(room, "Section"), Attribute(room, "Keys"), false,
                         MakeFont(label->Get("Font", "DefaultFont"), label->Get("Size")),
                         ToNumber(Attribute(room, "Width", label->Get("Width"))),
                         int(ToNumber(Attribute(room, "Lines"))), room});
}

// A text that a form names itself must keep within its element; a button without a height has one line.
void AddRoomsOfForm(Xml form, std::vector<SRoom>& rooms)
{
    for (const SWidget& widget : ReadWidgets(form))
    {
        const float width = ToNumber(widget.Get("Width")), height = ToNumber(widget.Get("Height"));
        if (width <= 0 || widget.Get("NameText").empty())
            continue;
        const kvtgame::SFontStyle font = MakeFont(widget.Get("Font", "DefaultFont"), widget.Get("Size"));
        const bool limited = height > 0 || Lower(widget.Get("Type")) == "button";
        rooms.push_back({widget.Get("KeyText", "DefaultKeyText"), widget.Get("NameText"), true, font, width,
                         limited ? std::max(1, int(height / GetLineHeight(font))) : 0, widget.Origin});
    }
}

std::vector<SRoom> GatherRooms(CCheck& check, Xml listed)
{
    std::vector<SRoom> rooms;
    for (Xml room : Children(listed))
        AddListedRoom(check, room, rooms);
    for (const SSource& source : check.Stock.Sources.GetFiles())
        if (source.Is("Form"))
            AddRoomsOfForm(source.GetRoot(), rooms);
    return rooms;
}

void CheckText(CCheck& check, const SRoom& room, const std::wstring& words, Xml text)
{
    kvtgame::CTextPicture all;
    all.SetText(words, room.Font, room.Width);
    const int lines = int(std::lround(all.GetSize().z / GetLineHeight(room.Font)));
    const std::string label = " its label (" + Where(room.Origin) + ")";
    check.Need(room.Width == 0 || all.GetSize().x <= room.Width, text, "a word is wider than" + label);
    check.Need(room.Lines == 0 || lines <= room.Lines, text,
               "takes " + std::to_string(lines) + " lines, where" + label + " has " + std::to_string(room.Lines));
}

}

void CheckRooms(CCheck& check, const std::filesystem::path& file)
{
    TiXmlDocument listed;
    if (!listed.LoadFile(file.c_str(), TIXML_ENCODING_UTF8))
        throw std::runtime_error(file.string() + ':' + std::to_string(listed.ErrorRow()) + ": " + listed.ErrorDesc());

    kvtgame::CTextManager texts;
    for (const auto& [language, sections] : check.Stock.Texts)
    {
        kvtfile::CFileSystem::Get()->SetLanguage(kvt::FromUtf8(language)); // each has its own fonts
        texts.Load(kvt::FromUtf8(language));
        for (const SRoom& room : GatherRooms(check, listed.RootElement()))
            if (const auto section = sections.find(room.Section); section != sections.end())
                for (const auto& [key, text] : section->second)
                    if (room.OneKey ? key == room.Keys : key.starts_with(room.Keys))
                        CheckText(check, room, texts.GetText(kvt::FromUtf8(room.Section), kvt::FromUtf8(key)), text);
    }
}
