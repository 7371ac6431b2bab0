#pragma once

#include "Interface/WindowKit/ListWindow.h"

#include <optional>

// The goals of the part being played: first those that are done and stamped, then what is still to do. Opened from the
// satchel, the pause menu and the notice of a new goal. It only reads them; scenes give them and tick them off.
class CTasks : public CListWindow
{
public:
    static std::optional<SListCaption> GetCaption(const std::wstring& goal); // of "g001"; none: no goal's name

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    virtual void Open(); // at the last page
    void Close() override;

private:
    void ListGoals();
    void RunDeveloperCommand();

    int TaskCount = 0, TaskCECount = 0; // goals of the main story, and of the bonus chapter
};

inline CTasks* g_pTasks = nullptr;
