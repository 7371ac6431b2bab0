#pragma once

#include "Tavo/Gui/GUIGroup.h"

namespace kvtgame {

class CGUILabel;
class CGUIProgressBar;

// A list row: copies of template widgets, each as far from the row's place as the template is from the middle of its
// form. Rows are updated and drawn by the window that made them; the commands of their buttons get the row as sender.
class CGUIPropertyViewerVoid : public CGUIGroup
{
public:
    explicit CGUIPropertyViewerVoid(void* record) : Record(record) {}
    void* GetRecord() const { return Record; }

    // Null views are skipped. Drawn in the order in which they are added.
    void AddView(const CGUIBaseObject* view, bool show);
    void AddView(const CGUILabel* view, const std::wstring& text);
    void AddView(const CGUIProgressBar* view, const float* value); // read at every draw

    int Render() override;
    void Release() override;

private:
    struct SBar
    {
        CGUIProgressBar* Widget;
        const float* Value;
    };

    template <class T> T* Add(const T* view);

    void* Record;
    std::vector<SBar> Bars;
};

}
