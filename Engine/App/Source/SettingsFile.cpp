#include "App/Source/SettingsFile.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"
#include "Tavo/Core/Xml.h"

#include <fstream>
#include <sstream>

#include <tinyxml.h>

namespace {

std::filesystem::path GetFile()
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    return files && !files->GetUserFolder().empty() ? files->GetUserFolder() / "gameini.xml" : std::filesystem::path();
}

std::string ReadAll(const std::filesystem::path& file)
{
    std::ostringstream content;
    content << std::ifstream(file, std::ios::binary).rdbuf();
    return content.str();
}

}

SettingsFile::SettingsFile()
{
    const std::string content = ReadAll(GetFile());
    TiXmlDocument document;
    if (!content.empty() && !kvt::ParseXml(document, content))
    {
        kvtcore::LogWarning(L"The settings file is damaged; everything is as at the first start");
    }
    for (const TiXmlElement* section : kvt::ElementsUpper(kvt::FirstChildElementUpper(&document, "Config"), ""))
    {
        for (const TiXmlElement* key : kvt::ElementsUpper(section, ""))
        {
            Values.push_back({kvt::FromUtf8(section->ValueStr()), kvt::FromUtf8(key->ValueStr()),
                              kvt::ValueUnicode(kvt::FindUpper(key, "Value"))});
        }
    }
}

void SettingsFile::SetString(const std::wstring& section, const std::wstring& key, const std::wstring& value)
{
    const SValue* old = Find(section, key);
    if (old && old->Value == value)
    {
        return; // every write waits for the disk
    }
    if (old)
    {
        Values[size_t(old - Values.data())].Value = value;
    }
    else
    {
        Values.push_back({section, key, value});
    }
    Save();
}

void SettingsFile::SetFloat(const std::wstring& section, const std::wstring& key, float value)
{
    SetString(section, key, kvt::Format(L"%g", value));
}

void SettingsFile::SetInt(const std::wstring& section, const std::wstring& key, int value)
{
    SetString(section, key, kvt::Format(L"%d", value));
}

std::wstring SettingsFile::GetString(const std::wstring& section, const std::wstring& key,
                                     const std::wstring& missing) const
{
    const SValue* value = Find(section, key);
    return value ? value->Value : missing;
}

float SettingsFile::GetFloat(const std::wstring& section, const std::wstring& key, float missing) const
{
    const SValue* value = Find(section, key);
    return value ? kvt::ToFloat(value->Value) : missing;
}

int SettingsFile::GetInt(const std::wstring& section, const std::wstring& key, int missing) const
{
    const SValue* value = Find(section, key);
    return value ? kvt::ToInt(value->Value) : missing;
}

const SettingsFile::SValue* SettingsFile::Find(const std::wstring& section, const std::wstring& key) const
{
    return kvt::FindIf(Values, [&](const SValue& value) {
        return kvt::EqualNoCase(value.Section, section) && kvt::EqualNoCase(value.Key, key);
    });
}

void SettingsFile::Save() const
{
    const std::filesystem::path file = GetFile();
    if (file.empty())
    {
        return;
    }
    TiXmlDocument document;
    TiXmlNode* root = document.InsertEndChild(TiXmlElement("Config"));
    for (const SValue& value : Values)
    {
        const std::string name = kvt::ToUtf8(value.Section);
        TiXmlNode* section = root->FirstChild(name);
        section = section ? section : root->InsertEndChild(TiXmlElement(name));
        TiXmlElement key(kvt::ToUtf8(value.Key));
        key.SetAttribute("Value", kvt::ToUtf8(value.Value));
        section->InsertEndChild(key);
    }
    TiXmlPrinter printer;
    document.Accept(&printer);
    if (!kvtfile::ReplaceFile(file, std::as_bytes(std::span(printer.Str()))))
    {
        kvtcore::LogError(L"The settings cannot be written to %s", kvt::FromPath(file));
    }
}
