#include "Support/Borrowing.h"

#include "Support/Glows.h"
#include "Support/Problems.h"

#include <map>
#include <regex>

#include <tinyxml.h>

namespace fs = std::filesystem;

namespace {
fs::path FindDrawing(const fs::path& borrower, const std::string& name)
{
    const fs::path beside = fs::absolute(borrower).parent_path();
    fs::path content = beside;
    while (content.has_relative_path() && content.filename() != "Content")
        content = content.parent_path();

    for (const auto& entry : fs::recursive_directory_iterator(content.has_relative_path() ? content : beside))
        if (entry.path().filename() == name)
            return entry.path();
    return {};
}

const TiXmlElement* FindPart(const TiXmlElement* element, const std::string& id)
{
    for (; element; element = element->NextSiblingElement())
    {
        if (const char* own = element->Attribute("id"); own && own == id)
            return element;
        if (const TiXmlElement* found = FindPart(element->FirstChildElement(), id))
            return found;
    }
    return nullptr;
}

// Collects the borrowed parts of one drawing. Each is named after its lender there, "Back_4.S_Gate", so that no name
// can meet one of the borrower or of another lender.
class CBorrower
{
public:
    CBorrower(const fs::path& file, CProblems& problems) : File(file), Problems(problems) {}

    // `lender` is the drawing from which the element was copied; empty for the borrower's own.
    void Resolve(TiXmlElement& element, const std::string& lender)
    {
        if (lender.empty())
            Row = element.Row();
        for (TiXmlAttribute* attribute = element.FirstAttribute(); attribute; attribute = attribute->Next())
            if (attribute->ValueStr().find('#') != std::string::npos)
                attribute->SetValue(ResolveLinks(*attribute, lender));
        for (TiXmlElement* child = element.FirstChildElement(); child; child = child->NextSiblingElement())
        {
            if (!lender.empty())
                RemoveNames(*child);
            Resolve(*child, lender);
        }
    }

    TiXmlElement Parts{"defs"};
    std::set<fs::path> Lenders;

private:
    // What lies inside a part is borrowed once more when it is asked for by itself.
    static void RemoveNames(TiXmlElement& element)
    {
        element.RemoveAttribute("id");
        element.RemoveAttribute("data-name");
    }

    std::string ResolveLinks(const TiXmlAttribute& attribute, const std::string& lender)
    {
        static const std::regex href("^()([^#]*)#(.+)$"), url(R"((url\()([^#)]*)#([^)]+))");
        std::string rest = attribute.ValueStr(), resolved;
        const std::regex& link = attribute.NameTStr().ends_with("href") ? href : url;
        for (std::smatch found; std::regex_search(rest, found, link); rest = found.suffix())
        {
            const std::string from = found[2].length() ? found[2] : lender;
            resolved += found.prefix().str() + found.str(1) + '#' + (from.empty() ? found[3] : Borrow(from, found[3]));
        }
        return resolved + rest;
    }

    std::string Borrow(const std::string& lender, const std::string& id)
    {
        const std::string name = fs::path(lender).stem().string() + '.' + id;
        if (!Borrowed.insert(name).second)
            return name;

        const TiXmlElement* root = Open(lender);
        const TiXmlElement* part = FindPart(root, id);
        if (!part)
        {
            Problems.Add(Row, lender + '#' + id,
                         root ? "that drawing has no such part" : "no such drawing can be read");
            return name;
        }
        TiXmlElement copy = *part;
        RemoveNames(copy);
        Resolve(copy, lender);
        copy.SetAttribute("id", name);
        Parts.InsertEndChild(copy);
        return name;
    }

    const TiXmlElement* Open(const std::string& lender)
    {
        const auto [entry, isNew] = Drawings.try_emplace(lender);
        TiXmlDocument& drawing = entry->second;
        if (const fs::path file = isNew ? FindDrawing(File, lender) : ""; !file.empty())
        {
            Lenders.insert(file);
            drawing.LoadFile(file.c_str(), TIXML_ENCODING_UTF8);
        }
        return drawing.Error() ? nullptr : drawing.RootElement();
    }

    fs::path File;
    CProblems& Problems;
    int Row = 0; // of the borrower's element that is being resolved
    std::map<std::string, TiXmlDocument> Drawings;
    std::set<std::string> Borrowed;
};
}

std::set<fs::path> ReadWholeDrawing(const fs::path& file, TiXmlDocument& document, CProblems& problems)
{
    TiXmlBase::SetCondenseWhiteSpace(false); // blanks in drawn texts
    if (!document.LoadFile(file.c_str(), TIXML_ENCODING_UTF8) || !document.RootElement())
    {
        problems.Add(document.ErrorRow(), "the file", document.ErrorDesc());
        document.Clear();
        return {};
    }
    CBorrower borrower(file, problems);
    borrower.Resolve(*document.RootElement(), "");
    if (!borrower.Parts.NoChildren())
        document.RootElement()->InsertEndChild(borrower.Parts);
    EndGlowsAtTheirEdge(*document.RootElement());
    return borrower.Lenders;
}

std::string PrintDrawing(const TiXmlDocument& document)
{
    TiXmlPrinter printer;
    printer.SetStreamPrinting(); // adds no blanks
    document.Accept(&printer);
    return printer.Str();
}
