#pragma once

#include <string>

namespace kvtgame {

class CGUIBaseObject;

// Commands of widgets may open and close windows, refill lists and change the language. So a command only waits here
// when its widget is clicked, and runs when the outermost update has visited all its widgets, before that returns.
class CGUICommands
{
public:
    template <class F> static void Visit(F visitWidgets)
    {
        ++Depth;
        visitWidgets();
        if (--Depth == 0)
        {
            RunAll();
        }
    }
    static void Add(const std::wstring& command, CGUIBaseObject* sender, int argument); // an empty name is no command

private:
    static void RunAll();
    static inline int Depth = 0;
};

}
