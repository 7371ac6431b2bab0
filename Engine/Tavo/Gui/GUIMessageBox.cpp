#include "Tavo/Gui/GUIMessageBox.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUICheckBox.h"

#include <algorithm>

namespace kvtgame {

namespace {

constexpr float CornerGap = 6; // units between the button in the corner and the frame's edges

Vec3 GetSize(const CGUIBaseObject& widget)
{
    const AABBox3 box = widget.GetAABBoxPr();
    return box.max - box.min;
}

void PutMiddle(CGUIBaseObject& widget, const Vec3& middle)
{
    const AABBox3 box = widget.GetAABBoxPr();
    widget.SetPosition3D(middle - (box.min + box.max) / 2);
}

void SetLabel(CGUILabel* label, const std::wstring& text, int wrap, float maxLength)
{
    if (label)
    {
        label->SetText(text);
        label->SetMaxLength(wrap == 0 ? maxLength : 0);
        label->SetVisible(!text.empty());
    }
}

}

int32_t CGUIMessageBox::Load(const TiXmlElement* element, unsigned flags)
{
    CTextBox::Load(element, flags);
    const int32_t result = Widgets.LoadProperty(element, flags);
    Title = Widgets.GetChild<CGUILabel>(L"Title");
    Message = Widgets.GetChild<CGUILabel>(L"Text");
    Check = Widgets.GetChild<CGUICheckBox>(L"Check");
    Ok = Widgets.GetChild<CGUILabel>(L"BOk");
    Cancel = Widgets.GetChild<CGUILabel>(L"BCancel");
    Close = Widgets.GetChild<CGUILabel>(L"BClose");
    kvt::Read(element, "Gap", Gap);
    Clear();
    return result;
}

void CGUIMessageBox::Clear()
{
    SetText({}, 0, 0);
    SetTitle({}, 0, 0);
    SetButtonProperty({}, {}, {});
    SetCheckProperty(false, {});
    CloseBox();
}

void CGUIMessageBox::SetText(const std::wstring& text, int wrap, float maxLength)
{
    SetLabel(Message, text, wrap, maxLength);
}

void CGUIMessageBox::SetTitle(const std::wstring& text, int wrap, float maxLength)
{
    SetLabel(Title, text, wrap, maxLength);
}

void CGUIMessageBox::SetButtonProperty(const std::wstring& ok, const std::wstring& cancel, const std::wstring& close)
{
    const std::pair<CGUILabel*, const std::wstring&> buttons[] = {{Ok, ok}, {Cancel, cancel}, {Close, close}};
    for (const auto& [button, key] : buttons)
    {
        if (button)
        {
            button->SetTextKey(key);
            button->SetVisible(!key.empty());
        }
    }
}

void CGUIMessageBox::SetCheckProperty(bool has, const std::wstring& label)
{
    if (Check)
    {
        Check->SetText(label);
        Check->SetVisible(has);
        Check->SetCheck(false);
    }
}

bool CGUIMessageBox::GetCheck() const
{
    return Check && Check->GetCheck();
}

std::vector<CGUIMessageBox::Row> CGUIMessageBox::GetRows() const
{
    std::vector<Row> rows{{Title}, {Message}, {Check}, {Ok, Cancel}};
    for (Row& row : rows)
    {
        std::erase_if(row, [](const CGUIBaseObject* widget) { return !widget || !widget->GetVisible(); });
    }
    std::erase_if(rows, [](const Row& row) { return row.empty(); });
    return rows;
}

Vec3 CGUIMessageBox::GetRowSize(const Row& row) const
{
    Vec3 size{-Gap, 0, 0};
    for (const CGUIBaseObject* widget : row)
    {
        size.x += GetSize(*widget).x + Gap;
        size.z = std::max(size.z, GetSize(*widget).z);
    }
    return size;
}

Vec3 CGUIMessageBox::GetContentSize() const
{
    Vec3 size;
    for (const Row& row : GetRows())
    {
        const Vec3 rowSize = GetRowSize(row);
        size.x = std::max(size.x, rowSize.x);
        size.z += rowSize.z + (size.z > 0 ? Gap : 0);
    }
    return size;
}

void CGUIMessageBox::Layout()
{
    CTextBox::Layout();
    const AABBox3 content = GetContentBox();
    float top = content.max.z;
    for (const Row& row : GetRows())
    {
        const Vec3 rowSize = GetRowSize(row);
        float left = (content.min.x + content.max.x - rowSize.x) / 2;
        for (CGUIBaseObject* widget : row)
        {
            const float width = GetSize(*widget).x;
            PutMiddle(*widget, {left + width / 2, 0, top - rowSize.z / 2});
            left += width + Gap;
        }
        top -= rowSize.z + Gap;
    }
    if (Close)
    {
        const Vec3 size = GetSize(*Close) / 2 + Vec3{CornerGap, 0, CornerGap};
        PutMiddle(*Close, GetAABBoxPr().max - size);
    }
}

void CGUIMessageBox::VisibleBox(EAlignH alignH, EAlignV alignV)
{
    SetAnchor(alignH, alignV);
    Show(0);
}

int CGUIMessageBox::UpdateBox(float dt, CMouseCursor* cursor)
{
    if (!IsShown())
    {
        return 0;
    }
    Widgets.Update(dt, cursor);
    const auto isClicked = [](const CGUILabel* button) { return button && (button->GetEvent() & EventClick); };
    if (!isClicked(Ok) && !isClicked(Cancel) && !isClicked(Close))
    {
        return 0;
    }
    ClearState();
    CloseBox();
    return Closed;
}

int CGUIMessageBox::Render()
{
    if (IsShown())
    {
        RenderAlways();
    }
    return 0;
}

void CGUIMessageBox::RenderAlways()
{
    DrawFrame(GetAlpha());
    Widgets.Render();
}

int CGUIMessageBox::UnLoad(unsigned flags)
{
    CTextBox::UnLoad(flags);
    return Widgets.UnLoad(flags);
}

void CGUIMessageBox::Release()
{
    CTextBox::Release();
    Widgets.Release();
    Title = Message = Ok = Cancel = Close = nullptr;
    Check = nullptr;
}

void CGUIMessageBox::ReLoadTexts()
{
    Widgets.ReLoadTexts();
}

void CGUIMessageBox::ClearState()
{
    CTextBox::ClearState();
    Widgets.ClearState();
}

void CGUIMessageBox::SetAlpha(float alpha)
{
    CTextBox::SetAlpha(alpha);
    Widgets.SetAlpha(alpha);
}

void CGUIMessageBox::UpdateTempMatrix()
{
    CTextBox::UpdateTempMatrix();
    Widgets.SetWorldMatrix3D(GetTempMatrix3D());
}

}
