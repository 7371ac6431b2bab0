#include "MakeGallery/Exhibit.h"

#include "MakeCached/Ingredients.h"
#include "MakeGallery/Canvas.h"
#include "Support/ChildProcess.h"
#include "Support/Files.h"
#include "Support/Numbers.h"

#include <cstdio>

namespace fs = std::filesystem;

namespace {
void Run(const std::vector<std::string>& command)
{
    CChildProcess program(command);
    if (!program.Finish())
        throw std::runtime_error(command[0] + " has failed: " + program.GetMessages());
}

SSize ReadSize(const std::string& word)
{
    SSize size;
    if (std::sscanf(word.c_str(), "%4dx%4d", &size.Width, &size.Height) != 2 || size.Width < 1 || size.Height < 1)
        throw std::runtime_error("a size is written like 1280x800, not " + word);
    return size;
}
}

CExhibit::CExhibit(Xml entry, const fs::path& content, const fs::path& results)
    : Entry(entry), Name(Attribute(entry, "Name"))
{
    for (const std::string& word : SplitWords(Setting("Sizes")))
        Sizes.push_back(ReadSize(word));
    const fs::path source = Setting("From");
    if (Name.empty() || source.empty() || Sizes.empty() != IsCalled(Entry, "Music"))
        throw std::runtime_error("an entry needs Name and From, and all but music need Sizes");

    const fs::path made = results / source;
    if (IsOfScene())
        Layers = ReadLayers((content / source).replace_extension(".xml"), made / (source.stem().string() + ".KVTM"),
                            {SplitWords(Setting("Show")), SplitWords(Setting("Hide"))});
    else if (IsCalled(Entry, "Film"))
        File = made / (source.stem().string() + ".ogv");
    else if (IsCalled(Entry, "Picture") || IsCalled(Entry, "Music"))
        File = made / Setting("File");
    else
        throw std::runtime_error("a gallery has <Scene>, <Film>, <Picture> and <Music>");

    if (!IsOfScene() && !fs::is_regular_file(File))
        throw std::runtime_error(File.filename().string() + " is not made from " + source.string());
}

std::string CExhibit::Setting(const char* attribute, const char* missing) const
{
    return Attribute(Entry, attribute, Attribute(Entry->Parent()->ToElement(), attribute, missing));
}

std::string CExhibit::GetPictureName(SSize size) const
{
    const std::string ending = '_' + std::to_string(size.Width) + 'x' + std::to_string(size.Height);
    return Name + (Sizes.size() > 1 ? ending : "") + ".jpg";
}

std::string CExhibit::DescribeIngredients() const
{
    std::string text = Entry->ValueStr();
    for (const char* attribute : {"Name", "Sizes", "Area", "Time"})
        text += '\n' + Setting(attribute);
    if (!IsOfScene())
        return text + MakeKey(ReadWholeFile(File));

    for (const auto& [file, place, part] : Layers)
    {
        text += '\n' + MakeKey(ReadWholeFile(file));
        for (const Box& box : {place, part})
            text += ' ' + WriteNumbers(std::vector{box.left, box.top, box.width, box.height});
    }
    return text;
}

void CExhibit::Make(const fs::path& folder) const
{
    if (IsCalled(Entry, "Music")) // turned round, it begins with the end: the rest after the last note goes, 4 s fade
        return Run({"sox", "-R", File, "-C", "160", folder / (Name + ".mp3"), "reverse", "silence", "1", "0.1", "0.1%",
                    "fade", "h", "4", "reverse"});

    const CCanvas canvas = Draw(folder);
    for (const SSize size : Sizes)
        canvas.Save(folder / GetPictureName(size), size.Width, size.Height);
}

Box CExhibit::ReadArea() const
{
    const auto area = ReadNumbers(Setting("Area", "-683 -450 1366 900")).value_or(std::vector<double>());
    if (area.size() != 4 || area[2] < 1 || area[3] < 1)
        throw std::runtime_error("Area is \"x y width height\"");
    return {area[0], area[1], area[2], area[3]};
}

CCanvas CExhibit::Draw(const fs::path& folder) const
{
    if (IsOfScene())
        return CCanvas(Layers, ReadArea());
    if (IsCalled(Entry, "Picture"))
        return CCanvas(File);

    const fs::path frame = folder / "Frame.png";
    Run({"ffmpeg", "-v", "error", "-nostdin", "-threads", "1", "-ss", Setting("Time", "0"), "-i", File, "-frames:v",
         "1", "-compression_level", "0", frame});
    if (!fs::exists(frame))
        throw std::runtime_error("the film has no frame at that time");
    CCanvas canvas(frame);
    fs::remove(frame);
    return canvas;
}
