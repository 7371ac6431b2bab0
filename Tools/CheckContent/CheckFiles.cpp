/*
 * Goes through all the sources and notes files, texts, sounds, films and models that are named but
 * do not exist, and lines that go by too fast to read. CheckFiles tests each source for named
 * files and then runs the check that fits its root. Mistakes are gathered in CCheck, so none of
 * them ends the walk. Dialogs and films share NeedLine and differ in the function that reckons the
 * reading time.
 */
#include "CheckContent/Check.h"

#include "CheckContent/Forms.h"
#include "Support/Numbers.h"

#include <algorithm>

namespace {

// Goes down the whole tree and judges an attribute by the ending of its value, whatever the
// attribute is called.
void CheckNamedFiles(CCheck& check, Xml element)
{
    constexpr std::string_view endings[] = {".kvtm", ".kvtt", ".kvtp",  ".png", ".tga", ".jpg",
                                            ".xaf",  ".anim", ".anim2", ".ogv", ".ogg", ".flac"};
    for (const TiXmlAttribute* attribute = element->FirstAttribute(); attribute; attribute = attribute->Next())
    {
        // Small letters are for the comparison with the endings only; the file is asked for as it
        // is written.
        const std::string value = Lower(attribute->ValueStr());
        // A value such as fire%d.png stands for many files and .png for none in particular, so
        // neither can be looked up.
        const bool series = value.find('%') != value.npos || value.starts_with('.'); // or only the ending of one
        if (!series && std::ranges::any_of(endings, [&](std::string_view ending) { return value.ends_with(ending); }))
            check.NeedFile(element, attribute->ValueStr());
    }
    for (Xml child : Children(element))
        CheckNamedFiles(check, child);
}

// ---- Lines that go by themselves: a second to find them, and then time to read. All in seconds.

double GetTalkTime(const std::wstring& line)
{
    // "Ann: Come in" has 12 letters, of which 5 go to the name, the colon and the space. The 7
    // left, spaces included, take 1 + 7 / 13 = 1.54 s.
    constexpr int lettersPerSecond = 13;
    const size_t afterName = line.find(L": "); // who speaks is known at a glance
    const size_t letters = afterName == line.npos ? line.size() : line.size() - afterName - 2;
    return 1 + double(letters) / lettersPerSecond;
}

double GetFilmTime(const std::wstring& caption)
{
    constexpr double eachWord = 0.3;
    // One space fewer than words: "See you soon" has two, so three words, and takes 1 + 3 * 0.3 =
    // 1.9 s.
    return 1 + eachWord * double(1 + std::ranges::count(caption, L' '));
}

void NeedLine(CCheck& check, Xml line, const std::string& section, const std::string& key,
              double (*getTime)(const std::wstring& words))
{
    // Differences of decimal times are not exact in a double. Without this, a line that stands for
    // just the time it needs could fail.
    constexpr double tolerance = 0.001;
    check.NeedText(line, section, key);
    const double stands = std::atof(Attribute(line, "Time2").c_str()) - std::atof(Attribute(line, "Time1").c_str());
    // Each wording under the key is measured, so the longest one decides how long the line must
    // stand.
    for (const std::wstring& words : check.Stock.GetWords(section, key))
        check.Need(stands + tolerance > getTime(words), line,
                   key + " stands for " + WriteNumber(stands) + " s, and takes " + WriteNumber(getTime(words)) +
                       " s to read");
}

void CheckDialog(CCheck& check, Xml dialog)
{
    // A text without a key is passed over here, while a film's text is asked for even then.
    for (Xml text : Children(dialog, "Text"))
        if (const std::string key = Attribute(text, "Text"); !key.empty())
            NeedLine(check, text, Attribute(text, "KeyText", "k_dialog"), key, GetTalkTime);
    for (Xml sound : Children(dialog, "Sound"))
        check.NeedSound(sound, Attribute(sound, "Name"));
}

void CheckFilm(CCheck& check, Xml film)
{
    for (Xml text : Children(film, "Text"))
        NeedLine(check, text, Attribute(text, "KeyText", "Video"), Attribute(text, "Key"), GetFilmTime);
    for (Xml sound : Children(film, "Sound"))
        check.NeedSound(sound, Attribute(sound, "Name"));
}

void CheckSounds(CCheck& check, Xml list)
{
    // Without File, the name gives the file: Click asks for Click.ogg.
    for (Xml sound : Children(list))
        check.NeedFile(sound, Attribute(sound, "File", Attribute(sound, "Name") + ".ogg"));
}

void CheckSteps(CCheck& check, Xml steps)
{
    for (Xml step : Children(steps, "Rolik"))
        check.Need(check.Stock.Films.contains(Attribute(step, "Value")), step,
                   "there is no film " + Attribute(step, "Value"));
}

// The form of a place takes its models from the place's drawing.
void CheckForm(CCheck& check, const SSource& form)
{
    for (const SWidget& widget : ReadWidgets(form.GetRoot()))
    {
        std::string file = widget.Get("FileModel", "DefaultFileModel");
        // A form that belongs to no place and names no file leaves this empty, and its models are
        // then not asked for.
        if (file.empty() && form.Place)
            file = form.Place->Name + ".KVTM";
        const Names& models = check.Stock.GetContainer(file);
        // The name may stand for a set of pictures: "button" is found as button or as button_def.
        if (const std::string model = widget.Get("Model"); !model.empty() && !file.empty())
            check.Need(models.contains(model) || models.contains(model + "_def"), widget.Origin,
                       "there is no model " + model + " in " + file);

        // Without a section, the window's class brings the text.
        const std::string section = widget.Get("KeyText", "DefaultKeyText"), key = widget.Get("NameText");
        // Widgets with a Group are left out of the question for a text.
        if (!section.empty() && !key.empty() && Attribute(widget.Origin, "Group").empty())
            check.NeedText(widget.Origin, section, key);
        for (const char* sound : {"SoundClick", "SoundOver"})
            check.NeedSound(widget.Origin, widget.Get(sound));
    }
}

}

void CheckFiles(CCheck& check)
{
    // The root's name picks the check. Forms are not in this table because their check needs the
    // source itself, for its place, and not just the root.
    constexpr std::pair<const char*, void (*)(CCheck&, Xml)> checks[] = {
        {"Dialog", CheckDialog}, {"Rolik", CheckFilm}, {"Sounds", CheckSounds}, {"Steps", CheckSteps}};
    for (const SSource& source : check.Stock.Sources.GetFiles())
    {
        // Comes first, as everything below reads the root.
        if (!source.GetRoot())
            continue;
        CheckNamedFiles(check, source.GetRoot());
        for (const auto& [root, run] : checks)
            if (source.Is(root))
                run(check, source.GetRoot());
        if (source.Is("Form"))
            CheckForm(check, source);
    }
}
