#include "App/Source/AppConfig.h"

#include "Tavo/Core/Xml.h"

#include <tinyxml.h>

namespace {

CAppConfig* Config = nullptr;

}

CAppConfig::CAppConfig()
{
    Config = this;
}

CAppConfig::~CAppConfig()
{
    Config = nullptr;
}

void CAppConfig::Read(const TiXmlElement* config)
{
    CBaseAppConfig::Read(config);
    kvt::Read(kvt::FirstChildElementUpper(config, "Cheat"), "Value", Cheat);
}

CAppConfig* GetAppConfig()
{
    return Config;
}
