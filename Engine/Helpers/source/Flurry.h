#pragma once

#include <string>

// Where the game reports what players do ("MoreGames"). This build sends nothing anywhere; a test that wants to see the
// reports puts a recording facade in its place.
class CFlurry
{
public:
    virtual ~CFlurry() = default;
    virtual bool IsActive() const { return false; }
    virtual void LogEvent(const char* /*name*/, const std::string& /*parameters*/) {}
};

extern CFlurry* g_pFlurry; // null before the first use
CFlurry* GetFlurry();
void ReportName(const char* event, const std::wstring& name); // the event with "name|" + name, when anybody listens
