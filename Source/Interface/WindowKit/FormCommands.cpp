#include "Interface/WindowKit/FormCommands.h"

#include "Tavo/Core/ScriptFunctions.h"

CFormCommands::~CFormCommands()
{
    if (kvtgame::CScriptFunctions* script = CGlobalScriptSystemGetInstance())
    {
        for (const std::wstring& name : Names)
        {
            script->AddCommand(name, [] {});
        }
    }
}

void CFormCommands::Add(const std::wstring& name, std::function<void()> command)
{
    if (kvtgame::CScriptFunctions* script = CGlobalScriptSystemGetInstance())
    {
        script->AddCommand(name, std::move(command));
        Names.push_back(name);
    }
}
