#include "Interface/WindowKit/ContentFinder.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUILabel.h"

void CContentFinder::ShowText(kvtgame::CGUILabel* label, const std::wstring& section, const std::wstring& key)
{
    if (label)
    {
        ::ShowText(label, section, key);
        Check(!label->GetText().empty(), section + L" " + key);
    }
}

void CContentFinder::Check(bool found, const std::wstring& name)
{
    if (!found && Missed.insert(name).second)
    {
        kvtcore::LogWarning(L"%s is missing", name);
    }
}
