#include "Tavo/Core/ScriptFunctions.h"

namespace kvtgame {

void CScriptFunctions::AddCommand(const std::wstring& name, Command command)
{
    Commands[name] = std::move(command);
}

bool CScriptFunctions::Run(const std::wstring& name, CGUIBaseObject* sender, int argument)
{
    const auto found = Commands.find(name);
    if (found == Commands.end() || !found->second)
    {
        return false;
    }
    const Command command = found->second; // a copy: it may open a window that registers the same name anew
    command(sender, argument);
    return true;
}

}
