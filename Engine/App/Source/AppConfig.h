#pragma once

#include "App/Source/BaseAppConfig.h"

// The configuration of this game: the base and the developers' switch.
class CAppConfig : public CBaseAppConfig
{
public:
    CAppConfig();
    ~CAppConfig() override;

    bool IsCheatOn() const { return Cheat; } // developers' console and keys

protected:
    void Read(const TiXmlElement* config) override;

private:
    bool Cheat = false;
};

CAppConfig* GetAppConfig(); // null before the start
