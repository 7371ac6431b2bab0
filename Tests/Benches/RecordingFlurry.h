#pragma once

#include "Helpers/source/Flurry.h"

#include <string>
#include <vector>

// Stands in for the analytics facade while it lives, and notes what the game reports.
class CRecordingFlurry : public CFlurry
{
public:
    CRecordingFlurry() { g_pFlurry = this; }
    ~CRecordingFlurry() override { g_pFlurry = nullptr; }

    bool IsActive() const override { return true; }
    void LogEvent(const char* name, const std::string& parameters) override
    {
        Events.push_back(name + (" " + parameters));
    }

    std::vector<std::string> Events; // name, a blank, parameters
};
