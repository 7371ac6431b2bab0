#include "Tavo/Gui/GUICommands.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/ScriptFunctions.h"
#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Objects/Borrowed.h"

#include <utility>
#include <vector>

namespace kvtgame {

namespace {

struct SCommand
{
    std::wstring Name;
    Borrowed<CGUIBaseObject> Sender;
    int Argument;
};

std::vector<SCommand> Waiting;

}

void CGUICommands::Add(const std::wstring& command, CGUIBaseObject* sender, int argument)
{
    if (!command.empty())
    {
        Waiting.push_back({command, sender, argument});
    }
}

void CGUICommands::RunAll()
{
    for (const SCommand& command : std::exchange(Waiting, {}))
    {
        CScriptFunctions* scripts = CGlobalScriptSystemGetInstance();
        if (!scripts || !command.Sender)
        {
            continue; // an earlier command has deleted the widget's window
        }
        if (!scripts->Run(command.Name, command.Sender.Get(), command.Argument))
        {
            kvtcore::LogWarning(L"Unknown command %s of widget %s", command.Name, command.Sender->GetName());
        }
    }
}

}
