#include "DrawModels/Container.h"
#include "MakeCached/Cache.h"
#include "MakeCached/Ingredients.h"
#include "MakeGallery/Exhibit.h"
#include "Sources/Mistakes.h"
#include "Support/Files.h"

namespace fs = std::filesystem;

namespace {

// Each exhibit has its own place in the cache: a change to one scene does not make the whole gallery anew.
void Hang(const CExhibit& exhibit, const std::string& maker, const fs::path& folder)
{
    const fs::path workshop = folder / "Workshop";
    const CCacheEntry entry(MakeKey(maker + exhibit.DescribeIngredients()));
    if (!entry.Fetch(workshop))
    {
        fs::remove_all(workshop);
        fs::create_directories(workshop);
        exhibit.Make(workshop);
        entry.Store(workshop);
    }
    fs::copy(workshop, folder);
    fs::remove_all(workshop);
}

void AddModel(const CExhibit& exhibit, CContainer& models)
{
    if (exhibit.GetSizes().empty())
        return;
    const SSize size = exhibit.GetSizes().front();
    const Box area{0, 0, double(size.Width), double(size.Height)};
    TiXmlElement& model = models.Add("Model", exhibit.GetName(), {}, 0);
    model.SetAttribute("Picture", exhibit.GetPictureName(size));
    models.SetRectangle(model, area, area.Middle());
}

bool MakeGallery(const fs::path& content, const fs::path& results, const fs::path& list, const std::string& maker)
{
    TiXmlDocument document;
    if (!document.LoadFile((content / list).c_str(), TIXML_ENCODING_UTF8))
        throw std::runtime_error(document.ErrorDesc());
    const fs::path folder = results / list;
    fs::remove_all(folder);
    fs::create_directories(folder);

    CMistakes mistakes;
    CContainer models("Models", 1 / ScreenFineness);
    for (Xml entry : Children(document.RootElement()))
        try
        {
            const CExhibit exhibit(entry, content, results);
            if (mistakes.Claim("the name " + exhibit.GetName(), Where(entry)))
                Hang(exhibit, maker, folder);
            AddModel(exhibit, models);
        }
        catch (const std::runtime_error& fault)
        {
            mistakes.Add(entry, fault.what());
        }

    const std::string container = Attribute(document.RootElement(), "Models");
    if (!container.empty() && !models.Save(folder / container))
        throw std::runtime_error("cannot write " + container);
    return !mistakes.Any();
}

}

int main(int count, char** arguments)
{
    if (count != 5)
    {
        std::cerr << "Makes wallpapers, sketches, previews and mp3 files of what the other makers have made.\n"
                     "Usage: MakeGallery <Content> <results of the makers> <Gallery.xml, below Content> "
                     "<versions of the libraries>\n";
        return 2;
    }
    try
    {
        const std::string maker = MakeKey(ReadWholeFile(arguments[0])) + arguments[4];
        return MakeGallery(arguments[1], arguments[2], arguments[3], maker) ? 0 : 1;
    }
    catch (const std::runtime_error& fault)
    {
        std::cerr << arguments[3] << ": " << fault.what() << '\n';
        return 1;
    }
}
