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
    AddWithSender(name, [command = std::move(command)](kvtgame::CGUIBaseObject*) { command(); });
}

void CFormCommands::AddWithSender(const std::wstring& name, std::function<void(kvtgame::CGUIBaseObject*)> command)
{
    if (kvtgame::CScriptFunctions* script = CGlobalScriptSystemGetInstance())
    {
        script->AddCommand(name,
                           [command = std::move(command)](kvtgame::CGUIBaseObject* sender, int) { command(sender); });
        Names.push_back(name);
    }
}
