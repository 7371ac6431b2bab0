#pragma once

#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Gui/KVTFactory.h"

#include <unordered_map>
#include <vector>

namespace kvtgame {

// A window, panel or page as its XML file describes it: it owns the widgets, draws them in document order and moves
// them with itself. Every window of the game derives from it, looks its widgets up by name and drives it.
class CGUIForm : public CGUIBaseObject
{
public:
    CGUIForm();
    ~CGUIForm() override;
    CGUIForm(const CGUIForm&) = delete;

    using CGUIBaseObject::Load;
    virtual int32_t Load(const std::wstring& file, unsigned flags);
    // With other default containers; the file's own defaults win.
    int32_t Load(const std::wstring& file, const std::wstring& modelFile, const std::wstring& triggerFile,
                 unsigned flags);
    virtual int32_t LoadProperty(const TiXmlElement* form, unsigned flags); // makes the widgets
    void LoadElements(const TiXmlElement* parent, unsigned flags);          // the Element children of one group

    void ClearState() override; // of all widgets
    CGUIBaseObject* FindWidget(const std::wstring& name) const;

    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    int ReInit() override;
    void ReLoadTexts() override;
    void SetAlpha(float alpha) override; // of every widget
    void SetRender2D(bool on) override;
    void UpdateTempMatrix() override;
    AABBox3 GetAABBoxPr() const override; // around all visible widgets

protected:
    bool HitTest(const Vec3& point) const override;

private:
    std::vector<std::unique_ptr<CGUIBaseObject>> Widgets;
    std::unordered_map<std::wstring, CGUIBaseObject*> Names;
    std::wstring OtherModelFile, OtherTriggerFile;
};

}
