/*
 * Reads tip messages and their box from XML and runs them one after another. SelectMessage picks a
 * loaded property, ShowMessage queues a pointer to it with its place, and UpdateQueue, stepped
 * with the frame time, takes the front message through its states and removes it once it has faded
 * out. One Box and one Arrow serve the whole queue, so Begin fills and places them anew for each
 * message. Shown turns false as soon as closing starts, while a fade may still be drawn.
 */
#include "Interface/Windows/HintMenu.h"

#include "Helpers/source/Motion.h"
#include "Helpers/source/TextTools.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/HintArrow.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUIMessageBox.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

namespace {

using kvtmath::Vec3;

constexpr Vec3 UpperRightShift{25, 0, 25}; // an arrow from this corner reaches beyond its point

// From the box to its point; zero when the box lies on it.
Vec3 GetDirection(const CHintMenu::SPlace& place)
{
    // Centre and Middle each give 0. A corner such as (1, 0, 1) is about 1.41 long and becomes
    // (0.71, 0, 0.71), so the box keeps the same distance at a corner as at an edge.
    return kvtmath::Normalize(
        {float(place.AlignH - CHintMenu::Centre), 0, 1 - float(place.AlignV) / float(CHintMenu::Middle)});
}

void PlayNamed(Str sound)
{
    PlaySound(sound.empty() ? nullptr : sound.c_str());
}

}

CHintMenu::CHintMenu() = default;

CHintMenu::~CHintMenu() = default;

// ---- The file

bool CHintMenu::SHintText::Read(const TiXmlElement* element, std::string_view text, std::string_view key, Str section)
{
    if (kvt::Read(element, text, Text))
    {
        // A fixed text also drops a key inherited from the defaults; with the key left, the next
        // Translate would fetch over the text.
        Key = {};
        return true;
    }
    if (!kvt::Read(element, key, Key.NameText))
    {
        // Neither is given: Text and Key stay as they were, which lets a message keep the
        // defaults.
        return false;
    }
    Key.KeyText = section;
    Text.clear();
    Translate();
    return true;
}

void CHintMenu::SHintText::Translate()
{
    FetchText(Text, Key);
}

// Runs on the defaults first and then on each message's copy of them, so a missing attribute has
// to leave its field alone.
void CHintMenu::SHintProperty::ReadShared(const TiXmlElement* element, Str section)
{
    // Read stands first so that it runs even when HasCheck is already true; otherwise a message
    // could not replace the default tick text.
    HasCheck = Check.Read(element, "CheckText", "CheckNameText", section) || HasCheck;
    kvt::Read(element, "ButtonOk", ButtonOk);
    kvt::Read(element, "ButtonCancel", ButtonCancel);
    kvt::Read(element, "ButtonClose", ButtonClose);
    kvt::Read(element, "MaxLenghtText", MaxLenghtText);
    kvt::Read(element, "MaxLenghtTitle", MaxLenghtTitle);
    kvt::Read(element, "PerenosText", PerenosText);
    kvt::Read(element, "PerenosTitle", PerenosTitle);
    kvt::Read(element, "SoundOpen", SoundOpen);
    kvt::Read(element, "SoundClose", SoundClose);
}

int32_t CHintMenu::LoadFromXml(Str file)
{
    // Comes before anything can fail, so a failed load leaves an empty menu: SelectMessage finds
    // nothing and UpdateQueue answers Closed.
    Clear();
    TiXmlDocument document;
    if (!kvt::LoadXml(document, file))
    {
        kvtcore::LogError(L"Load info hint menu for xml %s", file);
        return KVT_FAIL;
    }
    const TiXmlElement* root = kvt::FirstChildElementUpper(&document, "HintMenu");
    if (!root)
    {
        return KVT_FAIL;
    }
    const TiXmlElement* description = kvt::FirstChildElementUpper(root, "MessageBox");
    if (!description)
    {
        kvtcore::LogError(L"No find teg <MessageBox> for xml hint menu");
        return KVT_FAIL;
    }
    auto box = std::make_unique<kvtgame::CGUIMessageBox>();
    if (box->Load(description, KVT_LM_GEOMETRY | KVT_LM_TEXTURES) < 0)
    {
        kvtcore::LogError(L"Load message box for hint menu.");
        return KVT_FAIL;
    }
    // Box has to be set before the next two calls, which ask it for the default text section and
    // the model file.
    Box = std::move(box);
    LoadProperties(root);
    Arrow = CHintArrow::Load(kvt::FirstChildElementUpper(root, "Arrow"), Box->GetDefaultFileModel());
    return 0;
}

void CHintMenu::LoadProperties(const TiXmlElement* root)
{
    Str section = Box->GetDefaultKeyText();
    SHintProperty defaults;
    defaults.ReadShared(kvt::FirstChildElementUpper(root, "DefaultProperty"), section);
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Text"))
    {
        std::wstring name, textSection = section;
        if (!kvt::Read(element, "Name", name))
        {
            continue;
        }
        // This section counts for the body only; title and tick text are looked up in the section
        // of the box.
        kvt::Read(element, "KeyText", textSection);
        SHintProperty property = defaults;
        property.Text.Read(element, "Value", "NameText", textSection);
        property.Title.Read(element, "Title", "NameTitle", section);
        property.ReadShared(element, section);
        // Of two elements with the same Name the first stays, as emplace does not overwrite.
        Properties.emplace(name, std::move(property));
    }
}

void CHintMenu::Clear()
{
    // Queued messages point into Properties, so these may not be emptied while the queue still
    // holds any.
    Queue.clear();
    Properties.clear();
    SelectedKey.clear();
    Arrow.reset();
    Box.reset();
    Shown = ArrowShown = false;
}

void CHintMenu::ReInit()
{
    if (Box)
    {
        Box->ReInit();
    }
    if (Arrow)
    {
        Arrow->ReInit();
    }
}

void CHintMenu::ReLoadTexts()
{
    if (!Box)
    {
        return;
    }
    for (auto& [name, property] : Properties)
    {
        property.Text.Translate();
        property.Title.Translate();
        property.Check.Translate();
    }
    Box->ReLoadTexts();
    if (!Queue.empty())
    {
        // Begin gave Box the texts in the former language, so the current message sends them
        // again; waiting ones send theirs when they begin.
        SendTexts(*Queue.front().Property);
        Box->ReInit();
    }
}

// ---- The row of messages

bool CHintMenu::SelectMessage(Str key)
{
    const bool known = Properties.contains(key);
    // An unknown name also drops the former selection, so a ShowMessage that follows refuses
    // instead of showing another message.
    SelectedKey = known ? key : std::wstring{};
    return known;
}

bool CHintMenu::ShowMessage(const SPlace& place)
{
    if (SelectedKey.empty())
    {
        return false;
    }
    const SHintProperty* property = &Properties.at(SelectedKey);
    if (place.Replace && !Queue.empty())
    {
        const bool stays = Queue.front().Property == property && Queue.front().State != EState::Disappearing;
        Queue.erase(Queue.begin() + (stays ? 1 : 0), Queue.end());
    }
    Queue.push_back({property, place});
    // A step of zero begins the message now if it is first in the queue, so IsShown and GetAABBox
    // already answer for it when this returns.
    UpdateQueue(0, nullptr);
    return true;
}

void CHintMenu::CloseMessage(bool all, float fadeSpeed)
{
    Shown = false;
    if (Queue.empty())
    {
        return;
    }
    if (!all && fadeSpeed > 0)
    {
        Queue.front().State = EState::Disappearing;
        // The caller's speed replaces the message's own, and the fade goes on from the current
        // Alpha: from 0.5 at speed 2 it takes a quarter of a second.
        Queue.front().Place.FadeSpeed = fadeSpeed;
        return;
    }
    Queue.erase(Queue.begin(), all ? Queue.end() : Queue.begin() + 1);
    Box->CloseBox();
}

// Closed comes in the frame in which the player closes the message, before its fade. Calls during
// the fade answer 0, and Closed comes again once the queue is empty.
int CHintMenu::UpdateQueue(float dt, Cursor cursor)
{
    if (Queue.empty())
    {
        return Closed;
    }
    SHintMessage& message = Queue.front();
    if (message.State == EState::New)
    {
        Begin(message);
        return 0;
    }
    if (!Fade(message, dt))
    {
        Queue.pop_front();
        return 0;
    }
    if (!Shown)
    {
        return 0;
    }
    if (ArrowShown)
    {
        Arrow->Update(dt);
    }
    if (message.State != EState::Standing || !IsClosedByPlayer(message, dt, cursor))
    {
        return 0;
    }
    Shown = false;
    PlayNamed(message.Property->SoundClose);
    // Only a positive speed may lead to Disappearing, here as in CloseMessage. At speed 0 Alpha
    // would stay where it is and the message would block the queue.
    if (message.Place.FadeSpeed > 0)
    {
        message.State = EState::Disappearing;
    }
    return Closed;
}

bool CHintMenu::IsClosedByPlayer(const SHintMessage& message, float dt, Cursor cursor)
{
    // The tick is read before UpdateBox, which may change it. A click that changed the tick was
    // meant for it and does not close the box.
    const bool clicked = message.Place.AnyClickCloses && IsUnder(cursor) && MouseReleased(), wasTicked = GetCheck();
    const bool byButton = (Box->UpdateBox(dt, cursor) & kvtgame::CGUIMessageBox::Closed) != 0;
    return byButton || (clicked && GetCheck() == wasTicked);
}

void CHintMenu::Begin(SHintMessage& message)
{
    const SHintProperty& property = *message.Property;
    Box->Clear();
    Box->SetButtonProperty(property.ButtonOk, property.ButtonCancel, property.ButtonClose);
    SendTexts(property);
    // Follows the texts and buttons because ChoosePlace measures the box with them in it.
    Layout(message.Place);
    PlayNamed(property.SoundOpen);

    const bool fades = message.Place.FadeSpeed > 0;
    message.State = fades ? EState::Appearing : EState::Standing;
    message.Alpha = fades ? 0 : 1;
    // Render may come before the next Fade, and would then still use the alpha that the previous
    // message left behind.
    SetAlpha(message.Alpha);
    Shown = true;
}

void CHintMenu::SendTexts(const SHintProperty& property)
{
    Box->SetText(property.Text.Text, property.PerenosText, property.MaxLenghtText);
    Box->SetTitle(property.Title.Text, property.PerenosTitle, property.MaxLenghtTitle);
    Box->SetCheckProperty(property.HasCheck, property.Check.Text);
}

bool CHintMenu::Fade(SHintMessage& message, float dt)
{
    const bool goes = message.State == EState::Disappearing;
    // At FadeSpeed 2 and a dt of 0.1 Alpha moves by 0.2, so a whole fade takes half a second. The
    // comparisons with 1 and 0 below rely on Approach stopping exactly at its target.
    Approach(message.Alpha, goes ? 0.f : 1.f, std::max(message.Place.FadeSpeed, 0.f) * dt);
    SetAlpha(message.Alpha);
    if (!goes && message.Alpha == 1)
    {
        message.State = EState::Standing;
    }
    return !goes || message.Alpha > 0;
}

void CHintMenu::SetAlpha(float alpha)
{
    Box->SetAlpha(alpha);
    if (Arrow)
    {
        Arrow->SetAlpha(alpha);
    }
}

// ---- Where it stands

void CHintMenu::Layout(SPlace place)
{
    const bool withArrow = place.WithArrow && Arrow;
    const float reach = withArrow ? Arrow->GetLength() : place.Offset;
    if (place.AutoPlace)
    {
        place = ChoosePlace(place, reach);
    }
    const Vec3 direction = GetDirection(place);
    // ArrowShown implies that Arrow is not null; UpdateQueue, Render and GetArrowArea build on
    // this.
    ArrowShown = withArrow && direction != Vec3{};
    if (ArrowShown)
    {
        const bool upperRight = place.AlignH == Right && place.AlignV == Top;
        Arrow->PointAt(place.Point + (upperRight ? UpperRightShift : Vec3{}), direction);
    }
    // The box backs away from the point by the reach: with the point at z 300, direction (0, 0, 1)
    // and a reach of 100 it is put at z 200. With no direction it stays on the point.
    Box->SetPosition3D(place.Point - direction * reach);
    Box->VisibleBox(place.AlignH, place.AlignV);
}

// The box goes from its point towards the middle of the view; one that keeps no distance lies on its point, as far as
// it can still be seen whole.
CHintMenu::SPlace CHintMenu::ChoosePlace(SPlace place, float reach)
{
    // Laid out in the middle only to be measured; Layout calls VisibleBox again with the final
    // edges.
    Box->VisibleBox(Centre, Middle);
    const kvtmath::Rect2 box = Box->GetRectRender();
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    const float width = render->GetViewWidth(), height = render->GetViewHeight();
    const auto keepWithin = [](float& at, float span) { at = std::clamp(at, -span / 2, span / 2); };

    Vec3& point = place.Point;
    if (reach == 0)
    {
        // The view's origin is its centre: a box 300 wide in a view of 1000 may stand between -350
        // and 350. A box wider than the view gets a span of 0 and is centred; a negative span
        // would turn the limits of clamp around.
        keepWithin(point.x, std::max(width - box.width, 0.f));
        keepWithin(point.z, std::max(height - box.height, 0.f));
        place.AlignH = Centre;
        place.AlignV = Middle;
        return place;
    }
    keepWithin(point.x, width);
    keepWithin(point.z, height);
    // The room is measured from the point across the centre to the far edge: at z 200 in a view
    // 768 high it is 200 + 384 = 584, which box and reach must not exceed.
    const bool fitsBelowOrAbove = std::abs(point.z) + height / 2 >= box.height + reach;
    const bool fitsBeside = std::abs(point.x) + width / 2 >= box.width + reach;
    // Room both ways puts the box diagonally at a corner; room in height alone puts it straight
    // below or above. Without enough height it stands beside the point, even if the width is short
    // too.
    place.AlignH = fitsBelowOrAbove && !fitsBeside ? Centre : point.x > 0 ? Right : Left;
    place.AlignV = !fitsBelowOrAbove ? Middle : point.z >= 0 ? Top : Bottom;
    return place;
}

kvtmath::AABBox3 CHintMenu::GetAABBox() const
{
    // A message in the queue implies a Box, since Properties are filled only after Box has loaded.
    return Queue.empty() ? kvtmath::AABBox3{} : Box->GetAABBox(kvtgame::ESpace::View);
}

kvtmath::AABBox3 CHintMenu::GetArrowArea() const
{
    return Shown && ArrowShown ? Arrow->GetAABBox() : kvtmath::AABBox3{};
}

bool CHintMenu::IsUnder(Cursor cursor) const
{
    const kvtmath::AABBox3 area = GetAABBox();
    const Vec3 point = cursor ? cursor->GetPosition3D() : Vec3{};
    return cursor && Shown && area.min.x < point.x && point.x < area.max.x && area.min.z < point.z &&
           point.z < area.max.z;
}

bool CHintMenu::GetCheck() const
{
    return Box && Box->GetCheck();
}

void CHintMenu::Render()
{
    // A message that has not begun, or that closed without a fade and still waits for
    // CloseMessage, is not drawn.
    if (Queue.empty() || (!Shown && Queue.front().State != EState::Disappearing))
    {
        return;
    }
    Box->RenderAlways();
    if (ArrowShown)
    {
        Arrow->Render();
    }
}
