#include "Tavo/Gui/GUIListBox.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>
#include <utility>

namespace kvtgame {

namespace {

constexpr float EdgeX = 8;                 // units between the box's edge and texts that stand left or right
constexpr uint32_t MarkColor = 0x40FFFFFF; // of the selected line when no model is given
constexpr float PointedAlpha = 0.4f;       // of the mark on the line under the cursor

}

int32_t CGUIListBox::Load(const TiXmlElement* element, unsigned flags)
{
    CGUIBaseObject::Load(element, flags);
    DeleteCommand = std::exchange(Command, {});
    Pattern.Load(element, GetDefaults());
    Pattern.SetText(L"|");
    LineHeight = Pattern.GetSize().z;
    kvt::Read(element, "LineHeight", LineHeight);
    LineHeight = std::max(LineHeight, 1.0f);

    std::wstring file = GetDefaultFileModel(), mark;
    float border = 0;
    kvt::Read(element, "FileModel", file);
    kvt::Read(element, "Border", border);
    Parts.assign(1, {});
    if (kvt::Read(element, "Select", mark) && Parts[0].LoadModel(file, mark, flags, border))
    {
        Parts[0].SetSize(Picture.GetWidth(), LineHeight);
    }
    else
    {
        Parts[0].Fill(Picture.GetWidth(), LineHeight, MarkColor);
    }
    LoadImages(element, flags);
    SetRender2D(GetRender2D());
    return 0;
}

void CGUIListBox::LoadImages(const TiXmlElement* element, unsigned flags)
{
    ImageNames.clear();
    for (const TiXmlElement* image : kvt::ElementsUpper(element, "Image"))
    {
        std::wstring name, file;
        kvt::Read(image, "Name", name);
        ImageNames.push_back(name);
        CGUIPicture& picture = Parts.emplace_back();
        if (kvt::Read(image, "Picture", file))
        {
            picture.LoadTexture(file, flags);
        }
        else
        {
            picture.Load(image, GetDefaults(), flags);
        }
        if (picture.GetHeight() > LineHeight)
        {
            picture.SetSize(picture.GetWidth() * LineHeight / picture.GetHeight(), LineHeight);
        }
    }
}

void CGUIListBox::Clear()
{
    Lines.clear();
    Selected = kvt::None;
    First = 0;
}

int CGUIListBox::AddLine(const std::wstring& text, int image)
{
    SLine& line = Lines.emplace_back(Pattern, image);
    line.Text.SetText(text);
    return GetCountLine() - 1;
}

const std::wstring& CGUIListBox::GetLineStr(int line) const
{
    static const std::wstring none;
    return line >= 0 && line < GetCountLine() ? Lines[size_t(line)].Text.GetText() : none;
}

void CGUIListBox::SetSelIndex(int line)
{
    Selected = line >= 0 && line < GetCountLine() ? line : kvt::None;
    if (Selected != kvt::None)
    {
        ScrollTo(std::clamp(First, Selected - GetVisibleCount() + 1, Selected));
    }
}

int CGUIListBox::FindIndexImage(const std::wstring& name) const
{
    return kvt::IndexOf(ImageNames, name);
}

int CGUIListBox::GetVisibleCount() const
{
    return std::max(int(Picture.GetHeight() / LineHeight), 1);
}

void CGUIListBox::ScrollTo(int first)
{
    First = std::clamp(first, 0, std::max(GetCountLine() - GetVisibleCount(), 0));
}

void CGUIListBox::TakeInput(const CMouseCursor& cursor)
{
    if (GetActive())
    {
        ScrollTo(First - int(std::lround(CGlobalMouseGetInstance2()->GetWheel())));
        const AABBox3 box = GetAABBox(ESpace::View);
        const float share = (box.max.z - cursor.GetPosition3D().z) / (box.max.z - box.min.z);
        Pointed = First + int(share * Picture.GetHeight() / LineHeight);
    }
    if (GetEvent() & EventClick)
    {
        SetSelIndex(Pointed < GetCountLine() ? Pointed : Selected);
    }
    if (Selected != kvt::None && KeyPressed(Key::Delete))
    {
        RunCommand(DeleteCommand, Selected);
    }
}

void CGUIListBox::Draw()
{
    CGUIBaseObject::Draw();
    const AABBox3 box = Picture.GetBox();
    const int end = std::min(First + GetVisibleCount(), GetCountLine());
    for (int line = First; line < end; ++line)
    {
        const float top = box.max.z - float(line - First) * LineHeight;
        DrawLine(line, {(box.min.x + box.max.x) / 2, 0, top - LineHeight / 2});
    }
}

void CGUIListBox::DrawLine(int line, const Vec3& middle)
{
    const SLine& l = Lines[size_t(line)];
    const Mat4& world = GetTempMatrix3D();
    if (line == Selected || (GetActive() && line == Pointed))
    {
        Parts[0].Draw(world, GetAlpha() * (line == Selected ? 1 : PointedAlpha), 1, middle);
    }
    const float width = Picture.GetWidth() - 2 * EdgeX;
    const float edge = width / 2 * float(l.Text.GetAlign() - 1); // of the text's side
    const size_t image = size_t(l.Image) + 1;
    if (l.Image >= 0 && image < Parts.size())
    {
        Parts[image].Draw(world, GetAlpha(), 1, middle);
    }
    l.Text.Render(world, GetAlpha(), middle + Vec3{edge, 0, 0}, width);
}

std::unique_ptr<CGUIBaseObject> CGUIListBox::Copy() const
{
    return std::make_unique<CGUIListBox>(*this);
}

}
