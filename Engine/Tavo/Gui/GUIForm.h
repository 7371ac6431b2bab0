#pragma once

#include "Tavo/Gui/GUIGroup.h"
#include "Tavo/Gui/KVTFactory.h"

#include <unordered_map>

namespace kvtgame {

// A window, panel or page as its XML file describes it: it owns the widgets, draws them in document order and moves
// them with itself. Every window of the game derives from it, looks its widgets up by name and drives it.
class CGUIForm : public CGUIGroup
{
public:
    CGUIForm();

    using CGUIGroup::Load;
    virtual int32_t Load(const std::wstring& file, unsigned flags);
    // The containers serve where the file names none.
    int32_t Load(const std::wstring& file, const std::wstring& modelFile, const std::wstring& triggerFile,
                 unsigned flags);
    virtual int32_t LoadProperty(const TiXmlElement* form, unsigned flags); // makes the widgets
    void Release() override;

    CGUIBaseObject* FindWidget(const std::wstring& name) const; // null when absent

private:
    void LoadElements(const TiXmlElement* parent, unsigned flags); // its Element children

    SGUIDefaults Given; // by the caller of Load
    std::unordered_map<std::wstring, CGUIBaseObject*> Names;
};

}
