#pragma once

#include <functional>
#include <string>
#include <vector>

namespace kvtgame {
class CGUIBaseObject;
}

// The commands that the buttons of one window's form name. The script system outlives the window, so they hold only as
// long as this object, a member of the window, does; afterwards they do nothing.
class CFormCommands
{
public:
    CFormCommands() = default;
    CFormCommands(const CFormCommands&) = delete;
    CFormCommands& operator=(const CFormCommands&) = delete;
    ~CFormCommands();

    void Add(const std::wstring& name, std::function<void()> command);
    void AddWithSender(const std::wstring& name, std::function<void(kvtgame::CGUIBaseObject* sender)> command);

private:
    std::vector<std::wstring> Names;
};
