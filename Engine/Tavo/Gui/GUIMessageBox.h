#pragma once

#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/TextBox.h"

namespace kvtgame {

class CGUICheckBox;
class CGUILabel;

// A tip box that the player closes: title, text, check box and buttons below each other in a frame that fits them.
// Its owner sends the texts, then shows it at its place.
class CGUIMessageBox : public CTextBox
{
public:
    static constexpr int Closed = 0x80;

    using CTextBox::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;

    void Clear();
    void SetText(const std::wstring& text, int wrap, float maxLength); // wrap 0 at spaces, 1 only at "\n"
    void SetTitle(const std::wstring& text, int wrap, float maxLength);
    // Text keys; empty: no button.
    void SetButtonProperty(const std::wstring& ok, const std::wstring& cancel, const std::wstring& close);
    void SetCheckProperty(bool has, const std::wstring& label);
    void VisibleBox(EAlignH alignH, EAlignV alignV); // lays out to fit and shows it at its place

    int UpdateBox(float dt, CMouseCursor* cursor); // Closed: the player closed it in this call
    bool GetCheck() const;                         // still readable after closing, until the next SetCheckProperty
    void CloseBox() { Hide(0); }
    int Render() override;
    void RenderAlways(); // also after closing, for the fade

    int UnLoad(unsigned flags) override;
    void Release() override;
    void ReLoadTexts() override; // of the buttons; its owner sends the rest and calls ReInit
    void ClearState() override;
    void SetAlpha(float alpha) override;
    void UpdateTempMatrix() override;

protected:
    Vec3 GetContentSize() const override;
    void Layout() override;

private:
    using Row = std::vector<CGUIBaseObject*>; // what stands side by side
    std::vector<Row> GetRows() const;
    Vec3 GetRowSize(const Row& row) const;

    CGUIForm Widgets;
    CGUILabel* Title = nullptr;
    CGUILabel* Message = nullptr;
    CGUICheckBox* Check = nullptr;
    CGUILabel* Ok = nullptr;
    CGUILabel* Cancel = nullptr;
    CGUILabel* Close = nullptr;
    float Gap = 12;
};

}
