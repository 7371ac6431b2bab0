/*
 * Shows pages on a carousel, each with a button, two marks and a link, any of which may be
 * missing. Loading fills Pages and Carousel side by side, so that one index means the same page in
 * both; each page pushed needs its AddPage in the same order. Update gives a frame to a single
 * stage: the window's tween, the close button, a turn, rest, or the end of a drag. The carousel
 * owns the poses, and FollowCarousel copies them to the buttons and sets marks and arrows to
 * match.
 */
#include "Interface/Windows/MoreGames.h"

#include "App/Source/BaseAppSettings.h"
#include "Helpers/source/OpenLink.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <tinyxml.h>

using kvtgame::CGUIBaseObject;
using kvtmath::Degree;

namespace {

constexpr const wchar_t* Buttons[] = {L"BClose", L"BRight", L"BLeft"};
// The number is the direction for Turn and CanTurn.
constexpr std::pair<const wchar_t*, int> Arrows[] = {{L"BRight", 1}, {L"BLeft", -1}};
constexpr float LongestClick = 5; // units; a pointer that has moved further has dragged

void Place(CGUIBaseObject& button, const CCarousel::SPose& pose)
{
    button.SetPosition3D(pose.Position);
    button.SetScale(pose.Scale);
    button.SetAngleAxisX(pose.Angles.x * Degree);
    button.SetAngleAxisY(pose.Angles.y * Degree);
    button.SetAngleAxisZ(pose.Angles.z * Degree);
}

void Fade(CGUIBaseObject* mark, float share, float windowAlpha)
{
    if (mark)
    {
        // Takes away what the window lacks in alpha instead of multiplying. At a window alpha of
        // 0.4 a share of 1 gives 0.4, and a share of 0.5 already gives 0.
        mark->SetAlpha(std::max(0.f, share - (1 - windowAlpha)));
    }
}

}

// ---- Life

int32_t CMoreGames::Load(const std::wstring& file, unsigned flags)
{
    const int32_t result = CGUIForm::Load(file, flags);
    // LoadLinks writes into Pages, so it has to follow the loading of the form.
    return LoadLinks() ? result : KVT_FAIL;
}

int32_t CMoreGames::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    // Pages look up their widgets with GetChild, so the form must have made its children by now.
    LoadPages(kvt::FirstChildElementUpper(form, "Component"));
    HoverFrame = kvtgame::KVTFactory::Clone(GetChild(L"Select"));
    Dimmer.LoadModel(L"I_Game_panel.KVTM", L"S_ScreenAlpha", KVT_LM_TEXTURES);
    ShadowBig.LoadModel(L"MoreGames_window.KVTM", L"S_ShadowBig", flags);
    ShadowSmall.LoadModel(L"MoreGames_window.KVTM", L"S_ShadowSmall", flags);
    Tween.state = 0;
    SetVisible(false);
    return result;
}

void CMoreGames::LoadPages(const TiXmlElement* component)
{
    const int generated = GeneratePages(kvt::FirstChildElementUpper(component, "Page"));
    if (generated == 0)
    {
        for (const TiXmlElement* description : kvt::ElementsUpper(component, "Page"))
        {
            ReadPage(description);
        }
    }
    kvtmath::Vec3 offset;
    for (const SPage& page : Pages)
    {
        // The last page that has a button gives the offset.
        offset = page.Button ? page.Button->GetPosition3D() : offset;
    }
    Carousel.LoadPlaces(component, generated, offset);
}

// Answers their number; 0: the form describes each page by itself.
int CMoreGames::GeneratePages(const TiXmlElement* first)
{
    // The attribute Default on the first page element decides that the pages are generated, and
    // further page elements are then not read.
    if (!kvt::FindUpper(first, "Default"))
    {
        return 0;
    }
    // A count of 0 or less still makes one page.
    const int count = std::clamp(kvt::IntValue(kvt::FindUpper(first, "Count")), 1, CCarousel::MostPages);
    for (int page = 0; page < count; ++page)
    {
        // Widget names count from 1: page 0 takes BPage1, ActivPoint1 and DisPoint1.
        const auto child = [&](const wchar_t* name) { return GetChild(name + std::to_wstring(page + 1)); };
        Pages.push_back({child(L"BPage"), child(L"ActivPoint"), child(L"DisPoint"), true, {}});
        // Leaves count - 1 places free before the first page: three pages start on places 2, 3 and
        // 4.
        Carousel.AddPage(count - 1 + page, count - 1 + page);
    }
    return count;
}

void CMoreGames::ReadPage(const TiXmlElement* description)
{
    const auto child = [&](const char* attribute) {
        std::wstring name;
        return kvt::Read(description, attribute, name) ? GetChild(name) : nullptr;
    };
    // The presence of the attribute counts, not its value.
    const bool framed = kvt::FindUpper(description, "Select");
    Pages.push_back({child("Button"), child("ActivPointName"), child("DisPointName"), framed, {}});

    int place = 0;
    kvt::Read(description, "Place", place);
    // Unless the description gives a key of its own, a page is drawn by its place.
    int drawKey = place;
    kvt::Read(description, "Render", drawKey);
    Carousel.AddPage(place, drawKey);
}

bool CMoreGames::LoadLinks()
{
    // Cleared before the file is opened, so that no link of the former language survives when the
    // new file is missing or names fewer pages.
    for (SPage& page : Pages)
    {
        page.Link.clear();
    }
    TiXmlDocument document;
    if (!kvt::LoadXml(document, L"Data\\Localisation\\" + g_CurrentLanguage + L"\\MoreGamesURL.xml"))
    {
        return false;
    }
    for (const TiXmlElement* link : kvt::ElementsUpper(kvt::FirstChildElementUpper(&document, "URL"), "Link"))
    {
        // Links count pages from 1. One without a number goes to the first page, and one beyond
        // the last page is ignored.
        int number = 1;
        kvt::Read(link, "Button", number);
        if (number >= 1 && number <= int(Pages.size()))
        {
            kvt::Read(link, "String", Pages[number - 1].Link);
        }
    }
    return true;
}

void CMoreGames::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    // The result is not used here: without a file the window stays, and its pages have no links.
    LoadLinks();
}

int CMoreGames::ReInitLayout()
{
    PinToEdge(GetChild(L"BClose"), 1, 1);
    return 1;
}

int CMoreGames::UnLoad(unsigned flags)
{
    if (HoverFrame)
    {
        HoverFrame->UnLoad(flags);
    }
    for (kvtgame::CStaticObject3D* model : {&Dimmer, &ShadowBig, &ShadowSmall})
    {
        model->UnLoad(flags);
    }
    return CGUIForm::UnLoad(flags);
}

void CMoreGames::Release()
{
    // Pages hold bare pointers to children of the form, so they go before CGUIForm::Release.
    Pages.clear();
    Carousel = {};
    HoverFrame.reset();
    for (kvtgame::CStaticObject3D* model : {&Dimmer, &ShadowBig, &ShadowSmall})
    {
        model->Release();
    }
    CGUIForm::Release();
}

// ---- Coming and going

void CMoreGames::Open()
{
    DragStart.reset();
    Carousel.Reset();
    Tween.Open(*this);
    // Reads both the poses and the window's alpha, so it follows the reset of the carousel and the
    // start of the tween.
    FollowCarousel();
    ReInitLayout();
}

void CMoreGames::Close()
{
    Tween.Close(*this);
}

void CMoreGames::SetAlpha(float alpha)
{
    CGUIForm::SetAlpha(alpha);
    Dimmer.SetAlpha(0.75f * alpha);
    ShadowBig.SetAlpha(0.75f * alpha);
    ShadowSmall.SetAlpha(0.65f * alpha);
    // Comes after CGUIForm::SetAlpha, because each mark has to get its own share of the new alpha.
    FollowCarousel();
}

// ---- The frame

int CMoreGames::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    if (Tween.Running())
    {
        // Read before Step, which may change the state. Only a tween that was closing hides the
        // window on arrival.
        const bool closing = Tween.state < 0;
        const bool arrived = Tween.Step(*this, dt);
        SetVisible(!(arrived && closing));
    }
    else if (Clicked(GetChild(L"BClose"), dt, cursor))
    {
        // This button is asked before turn and drag, so the window can be closed during either.
        Close();
    }
    else if (Carousel.IsTurning())
    {
        // Pages and arrows do not answer until the turn has ended.
        Carousel.Update(dt);
        FollowCarousel();
    }
    else if (!DragStart)
    {
        UpdateAtRest(dt, cursor);
    }
    else if (!MouseDown()) // wherever the pointer is by now
    {
        OnPointerUp(cursor);
    }
    return 0;
}

void CMoreGames::UpdateAtRest(float dt, Cursor cursor)
{
    for (const auto& [arrow, by] : Arrows)
    {
        if (Clicked(GetChild(arrow), dt, cursor))
        {
            Carousel.Turn(by);
            // The pages are about to move away from under the cursor, so no button may keep its
            // hover.
            ClearState();
            return;
        }
    }
    // A press on a page starts a drag too; whether it was a click is decided on release by the
    // distance.
    if (cursor && MousePressed() && !IsOverButton(cursor))
    {
        DragStart = cursor->GetPosition3D();
        return;
    }
    UpdateHover(dt, cursor);
    if (KeyPressed(Key::Escape))
    {
        Close();
    }
}

// Of pages that overlap only the foremost answers.
void CMoreGames::UpdateHover(float dt, Cursor cursor)
{
    // With -1 no page matches, and all buttons lose their hover. A page that is found has a
    // button, so Update is called without a test.
    const int hovered = FindPage(cursor);
    for (int page = 0; page < int(Pages.size()); ++page)
    {
        if (page == hovered)
        {
            Pages[page].Button->Update(dt, cursor);
        }
        else if (Pages[page].Button)
        {
            Pages[page].Button->ClearState();
        }
    }
}

bool CMoreGames::IsOverButton(Cursor cursor) const
{
    return std::ranges::any_of(Buttons, [&](const wchar_t* name) {
        const CGUIBaseObject* button = GetChild(name);
        return button && button->TestPickCursor(cursor);
    });
}

int CMoreGames::FindPage(Cursor cursor) const
{
    // The first hit wins, so this order has to begin with the foremost page.
    for (const int page : Carousel.GetPageOrder())
    {
        if (Pages[page].Button && Pages[page].Button->TestPickCursor(cursor))
        {
            return page;
        }
    }
    return -1;
}

void CMoreGames::OnPointerUp(Cursor cursor)
{
    // Without a cursor the way is zero, which is never a drag. DragStart must be set here, as
    // Update makes sure.
    const kvtmath::Vec3 way = cursor ? cursor->GetPosition3D() - *DragStart : kvtmath::Vec3{};
    DragStart.reset();
    ClearState();
    // Measured in the plane of x and z: 3 and 4 make 5, which is still a click.
    if (std::hypot(way.x, way.z) > LongestClick)
    {
        // Pages follow the pointer: a drag to the right turns the same way as the left arrow.
        Carousel.Turn(way.x > 0 ? -1 : 1);
        return;
    }
    const int page = FindPage(cursor);
    if (page >= 0 && !Carousel.IsInCentre(page))
    {
        Carousel.TurnTo(page);
    }
    else if (page >= 0 && !Pages[page].Link.empty())
    {
        OpenWebLink(Pages[page].Link);
    }
}

void CMoreGames::FollowCarousel()
{
    for (int number = 0; number < int(Pages.size()); ++number)
    {
        const SPage& page = Pages[number];
        if (page.Button)
        {
            Place(*page.Button, Carousel.GetPose(number));
        }
        // 1 in the centre. Halfway through a turn, at full window alpha, both marks of a page have
        // 0.5.
        const float share = Carousel.GetCentreShare(number);
        Fade(page.ActiveMark, share, GetAlpha());
        Fade(page.InactiveMark, 1 - share, GetAlpha());
    }
    for (const auto& [arrow, by] : Arrows)
    {
        SetEnabled(*this, arrow, Carousel.CanTurn(by));
    }
}

// ---- Drawing

int CMoreGames::Render()
{
    if (!GetVisible())
    {
        return 0;
    }
    Dimmer.Render();
    // The front layer is held back until the shadows are drawn, so that they fall on the pages
    // behind it. Without layers this is -1, and no page is drawn.
    const int front = Carousel.GetLayerCount() - 1;
    for (int layer = 0; layer < front; ++layer)
    {
        RenderLayer(layer);
    }
    ShadowBig.Render();
    ShadowSmall.Render();
    if (front >= 0)
    {
        RenderLayer(front);
    }
    for (const SPage& page : Pages)
    {
        RenderShown(page.ActiveMark);
        RenderShown(page.InactiveMark);
    }
    for (const wchar_t* name : Buttons)
    {
        RenderShown(GetChild(name));
    }
    return 0;
}

void CMoreGames::RenderLayer(int layer)
{
    for (int number = 0; number < int(Pages.size()); ++number)
    {
        const SPage& page = Pages[number];
        if (!page.Button || !Carousel.IsOnLayer(number, layer))
        {
            continue;
        }
        page.Button->Render();
        // The frame is drawn straight after its button, so that a page on a nearer layer covers
        // both. One frame serves all pages, moved to each by the matrix of the button.
        if (HoverFrame && page.Framed && page.Button->GetActive())
        {
            HoverFrame->SetLocationMatrix3D(page.Button->GetTempMatrix3D());
            HoverFrame->Render();
        }
    }
}
