#include "Helpers/source/Flurry.h"

#include "Tavo/Core/Text.h"

CFlurry* g_pFlurry = nullptr;

CFlurry* GetFlurry()
{
    static CFlurry silent;
    if (!g_pFlurry)
    {
        g_pFlurry = &silent;
    }
    return g_pFlurry;
}

void ReportName(const char* event, const std::wstring& name)
{
    if (GetFlurry()->IsActive())
    {
        GetFlurry()->LogEvent(event, "name|" + kvt::ToUtf8(name));
    }
}
