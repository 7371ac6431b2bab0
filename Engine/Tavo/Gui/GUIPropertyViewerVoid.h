#pragma once

#include "Tavo/Gui/GUIBaseObject.h"

#include <vector>

namespace kvtgame {

class CGUILabel;
class CGUIProgressBar;

// A list row: copies of template widgets, each as far from the row's place as the template is from the middle of its
// form. Rows are updated and drawn by the window that made them; the commands of their buttons get the row as sender.
class CGUIPropertyViewerVoid : public CGUIBaseObject
{
public:
    explicit CGUIPropertyViewerVoid(void* record);
    void* GetRecord() const { return Record; }

    // Null views are skipped. Drawn in the order in which they are added.
    void AddView(const CGUIBaseObject* view, bool show);
    void AddView(const CGUILabel* view, const std::wstring& text);
    void AddView(const CGUIProgressBar* view, const float* value); // read at every draw

    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    int ReInit() override;
    void ClearState() override;
    void SetAlpha(float alpha) override;
    void UpdateTempMatrix() override;
    AABBox3 GetAABBoxPr() const override;

private:
    struct SView
    {
        std::unique_ptr<CGUIBaseObject> Widget;
        const float* Progress = nullptr;
    };

    CGUIBaseObject* Add(const CGUIBaseObject* view, const float* progress);

    std::vector<SView> Views;
    void* Record;
};

}
