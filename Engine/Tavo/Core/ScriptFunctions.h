#pragma once

#include "Tavo/Core/Service.h"

#include <concepts>
#include <functional>
#include <string>
#include <unordered_map>
#include <utility>

namespace kvtgame {

class CGUIBaseObject;

// The commands that forms name in their XML. Windows register theirs in their constructors, before their forms are
// read; widgets run them.
class CScriptFunctions : public kvt::CService<CScriptFunctions>
{
public:
    using Command = std::function<void(CGUIBaseObject* sender, int argument)>;

    void AddCommand(const std::wstring& name, Command command); // the last one of a name holds
    template <std::invocable F> void AddCommand(const std::wstring& name, F command)
    {
        AddCommand(name, Command([command = std::move(command)](CGUIBaseObject*, int) { command(); }));
    }
    bool Run(const std::wstring& name, CGUIBaseObject* sender = nullptr, int argument = 0); // false: no such command

private:
    std::unordered_map<std::wstring, Command> Commands;
};

}

inline kvtgame::CScriptFunctions* CGlobalScriptSystemGetInstance()
{
    return kvtgame::CScriptFunctions::Get();
}
