#include "Tavo/Core/ScriptFunctions.h"

#include "Tavo/Core/Find.h"

namespace kvtgame {

void CScriptFunctions::AddCommand(const std::wstring& name, Command command)
{
    Commands[name] = std::move(command);
}

bool CScriptFunctions::Run(const std::wstring& name, CGUIBaseObject* sender, int argument)
{
    const Command* found = kvt::Lookup(Commands, name);
    if (!found || !*found)
    {
        return false;
    }
    const Command command = *found; // a copy: it may open a window that registers the same name anew
    command(sender, argument);
    return true;
}

}
