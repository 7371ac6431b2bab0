#include "App/Source/BaseAppConfig.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>

#include <tinyxml.h>

namespace {

// Later files replace single elements of earlier ones. Only the first must exist.
constexpr const wchar_t* Files[] = {L"DataUnpack\\config.xml", L"DataUnpackCE\\configce.xml",
                                    L"DataUnpack\\config_pc.xml", L"DataUnpackCE\\configce_pc.xml"};

constexpr int MaxWindowSize = 16384, MaxFps = 1000;

}

int32_t CBaseAppConfig::Load()
{
    for (const wchar_t* file : Files)
    {
        TiXmlDocument document;
        if (kvt::LoadXml(document, file))
        {
            Read(kvt::FirstChildElementUpper(&document, "Config"));
        }
    }
    if (IsSaveDirEmpty())
    {
        kvtcore::LogError(L"%s is missing, or has no SaveDir", Files[0]);
        return KVT_FAIL;
    }
    return 0;
}

void CBaseAppConfig::Read(const TiXmlElement* config)
{
    const auto child = [config](std::string_view name) { return kvt::FirstChildElementUpper(config, name); };
    kvt::Read(child("Title"), "Value", Title);
    kvt::Read(child("SaveDir"), "Value", SaveDir);
    kvt::Read(child("Guide"), "URL", Guide);
    kvt::Read(child("Catalogue"), "URL", Catalogue);
    kvt::Read(child("Window"), "Width", WindowWidth);
    kvt::Read(child("Window"), "Height", WindowHeight);
    kvt::Read(child("Fps"), "Value", Fps);
    WindowWidth = std::clamp(WindowWidth, 0, MaxWindowSize);
    WindowHeight = std::clamp(WindowHeight, 0, MaxWindowSize);
    Fps = std::clamp(Fps, 1, MaxFps);

    std::vector<std::wstring> languages;
    for (const TiXmlElement* language : kvt::ElementsUpper(child("Languages"), "Language"))
    {
        if (std::wstring code; kvt::Read(language, "Code", code) && !code.empty())
        {
            languages.push_back(code);
        }
    }
    if (!languages.empty())
    {
        Languages = std::move(languages);
    }
}
