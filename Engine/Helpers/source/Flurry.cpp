#include "Helpers/source/Flurry.h"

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
