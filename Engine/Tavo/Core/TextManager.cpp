#include "Tavo/Core/TextManager.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Core/Xml.h"

#include <unordered_map>

#include <tinyxml.h>

namespace kvtgame {
namespace {

using Section = std::unordered_map<std::wstring, std::wstring>;

constexpr size_t MaxKeyLength = 99;

const std::wstring NoText;

// The parser has already made one blank of all blanks and line ends in a row. It drops those beside a comment, so
// the parts around one get a new blank.
std::wstring ReadText(const TiXmlElement* element)
{
    std::string bytes;
    for (const TiXmlNode* part = element->FirstChild(); part; part = part->NextSibling())
    {
        if (part->ToText())
        {
            bytes += bytes.empty() ? "" : " ";
            bytes += part->ValueStr();
        }
    }
    std::wstring text = kvt::FromUtf8(bytes);
    for (size_t at = text.find(L"\\n"); at != text.npos; at = text.find(L"\\n", at + 1))
    {
        text.replace(at, 2, L"\n");
    }
    return text;
}

void ReadKey(std::wstring& key, const TiXmlElement* element, std::string_view attribute)
{
    if (kvt::Read(element, attribute, key) && key.size() > MaxKeyLength)
    {
        key.resize(MaxKeyLength);
    }
}

}

struct CTextManager::STexts
{
    std::unordered_map<std::wstring, Section> Sections;

    void Add(const TiXmlElement* root)
    {
        for (const TiXmlElement* sectionElement : kvt::ElementsUpper(root, "Section"))
        {
            Section& section = Sections[kvt::ValueUnicode(kvt::FindUpper(sectionElement, "Name"))];
            for (const TiXmlElement* text : kvt::ElementsUpper(sectionElement, "Text"))
            {
                section.try_emplace(kvt::ValueUnicode(kvt::FindUpper(text, "Key")), ReadText(text));
            }
        }
    }
};

void LoadInitInfoKeyText(SInitInfoKeyText& text, const TiXmlElement* element, const std::wstring& section)
{
    LoadKeyText(text, element, section, "NameText");
}

void LoadKeyText(SInitInfoKeyText& text, const TiXmlElement* element, const std::wstring& section,
                 std::string_view attribute)
{
    text = {section, {}};
    ReadKey(text.KeyText, element, "KeyText");
    ReadKey(text.NameText, element, attribute);
}

CTextManager::CTextManager() : Texts(std::make_unique<STexts>()) {}

CTextManager::~CTextManager() = default;

int32_t CTextManager::Load(const std::wstring& language)
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    auto texts = std::make_unique<STexts>();
    for (const wchar_t* data : {L"Data\\Localisation\\", L"DataCE\\Localisation\\"})
    {
        const std::wstring folder = data + language + L"\\";
        for (const std::wstring& name : files ? files->ListFiles(folder, L"*.xml") : std::vector<std::wstring>())
        {
            TiXmlDocument document;
            if (!kvt::LoadXml(document, folder + name))
            {
                kvtcore::LogError(L"Texts %s cannot be read", folder + name);
                continue;
            }
            texts->Add(kvt::FirstChildElementUpper(&document, "Texts"));
        }
    }
    if (texts->Sections.empty())
    {
        return KVT_FAIL; // the old texts serve better than none
    }
    Texts = std::move(texts);
    return 1;
}

const std::wstring& CTextManager::GetText(const std::wstring& section, const std::wstring& key) const
{
    const std::wstring* text = kvt::Lookup(Texts->Sections, section, key);
    return text ? *text : NoText;
}

}
