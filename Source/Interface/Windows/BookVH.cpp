/*
 * Shows a book that lies in a scene with its cover and opens into the pages found so far. Two
 * states run it: ShowState fades the whole book in and out through Step, and BookState leads from
 * cover to open pages and back through Interact, which runs only while ShowState is Shown and the
 * book isn't frozen. Init starts a showing; ReturnToCover and Close end it. The pages and the
 * current page number live in the player's current progress, so the book reopens where it was
 * left.
 */
#include "Interface/Windows/BookVH.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/Parts/PanelTools.h"
#include "Interface/Windows/Map/MapTools.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/GUILabel.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr float ShowRate = 4, ReturnRate = 1, OpenRate = 5; // fades a second
constexpr float DimmerAlpha = 0.4f;
constexpr float LowView = 740, LowViewScale = 0.86f;
constexpr int PagesOfTheStory = 9;

// Null: the part that is being played has no pages.
const wchar_t* GetPageFolder(int page)
{
    const bool afterStory = TempPlayer.IsBonusChapter() || TempPlayer.IsExtras();
    // After the story, page 9 still comes from Data and page 10 from DataCE. In the main story the
    // page number makes no difference.
    if (afterStory && page > PagesOfTheStory)
    {
        return L"DataCE\\Interface\\NoteVHBook\\";
    }
    return afterStory || TempPlayer.IsMainStory() ? L"Data\\Interface\\NoteVHBook\\" : nullptr;
}

void EnableButtons(const CTurningPages::Buttons& buttons, bool enabled)
{
    ForEachOf([=](auto& button) { button.SetEnable(enabled); }, buttons[0], buttons[1]);
}

}

bool CanVisitTheEngine()
{
    const CBaseEpisod* episode = g_pLogic ? g_pLogic->GetEpisod() : nullptr;
    return episode && std::ranges::count(episode->GetLevels(), MagicMachineScene, &CBaseLevel::GetName) > 0;
}

// ---- Life

int32_t CBookVH::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    ShowState = EShow::Hidden;
    BookState = EBook::None;
    ShowTime = 0;

    BCloseBook = GetChild(L"BCloseBook");
    BookNumerationBottom = GetChild(L"BookNumerationBottom");
    Pages = CTurningPages({.Back = {GetChild(L"BLeftBook"), GetChild(L"BLeftBookPage")},
                           .Forward = {GetChild(L"BRightBook"), GetChild(L"BRightBookPage")},
                           .LeftNumber = GetChild<kvtgame::CGUILabel>(L"BookNumerationLeft"),
                           .RightNumber = GetChild<kvtgame::CGUILabel>(L"BookNumerationRight")});
    BottomModels = FindModels(form, "BottomModel");
    TopModels = FindModels(form, "TopModel");
    if (kvtgame::CGUIBaseObject* cover = GetChild(L"BOpenBook"))
    {
        OpenBookButton = kvtgame::KVTFactory::Clone(cover); // it lies in the scene, and is not scaled with the pages
        // The clone takes the place of this widget, which would otherwise show as a second cover.
        cover->SetVisible(false);
    }
    Dimmer = LoadMapModel(L"I_Game_panel.KVTM", L"S_ScreenAlpha", false);
    if (!Dimmer)
    {
        kvtcore::LogError(L"Load game panel S_ScreenAlpha");
    }
    return result;
}

CBookVH::Widgets CBookVH::FindModels(const TiXmlElement* form, std::string_view element) const
{
    Widgets models;
    for (const TiXmlElement* model : kvt::ElementsUpper(kvt::FirstChildElementUpper(form, "Component"), element))
    {
        std::wstring name;
        kvt::Read(model, "Name", name);
        models.push_back(GetChild(name));
    }
    // Names without a widget gave null; they have to go, since ForEachContent dereferences the
    // models unchecked.
    std::erase(models, nullptr);
    return models;
}

int CBookVH::UnLoad(unsigned flags)
{
    Pages.UnLoadPage();
    UnLoadEach(flags, Dimmer, OpenBookButton);
    return CGUIForm::UnLoad(flags);
}

void CBookVH::Release()
{
    // The pages hold pointers to widgets of this form, so they are reset before the form is
    // released.
    Pages = {};
    Dimmer.reset();
    OpenBookButton.reset();
    BCloseBook = BookNumerationBottom = nullptr;
    BottomModels.clear();
    TopModels.clear();
    CGUIForm::Release();
}

int32_t CBookVH::ReInit()
{
    ForEachOf([](auto& page) { page.ReInit(); }, Pages.GetForm());
    return CGUIForm::ReInit();
}

int CBookVH::ReInitLayout()
{
    // A view 739 high is scaled to 0.86, one of 740 keeps its size. The page form is separate from
    // the window and needs the same scale.
    const float scale = BaseAppSettings.ScreenHeight < LowView ? LowViewScale : 1;
    ForEachOf([=](auto& form) { form.SetScale({scale, 1, scale}); }, this, Pages.GetForm());
    return 1;
}

void CBookVH::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    ForEachOf([](auto& part) { part.ReLoadTexts(); }, Pages.GetForm(), OpenBookButton);
}

void CBookVH::SetWorldMatrixAll(const kvtmath::Mat4& world)
{
    // The page form and the cloned cover have to be moved along with the window, as they are not
    // among its own widgets.
    MoveEach(world, this, Pages.GetForm(), OpenBookButton);
}

// ---- What is shown

// All of the open book, from back to front.
template <class Call> void CBookVH::ForEachContent(Call call)
{
    // RenderBook draws in this order, so the page lies over the bottom models and under the
    // buttons, numbers and top models. Visibility and alpha go through the same list, so a new
    // part added here gets all three.
    const CTurningPages::SWidgets& own = Pages.GetWidgets();
    std::ranges::for_each(BottomModels, [&](auto* model) { call(*model); });
    ForEachOf(call, Pages.GetForm(), BCloseBook, BookNumerationBottom, own.Back[0], own.Back[1], own.Forward[0],
              own.Forward[1], own.LeftNumber, own.RightNumber);
    std::ranges::for_each(TopModels, [&](auto* model) { call(*model); });
}

void CBookVH::SetVisibility(bool cover, bool content)
{
    // Remembers how far the page had faded if a turn is cut short: at 0.4 it stays at 0.4 or below
    // during the closing and doesn't flash up. The fade has to be read before StopTurn. At 0 the
    // cap is 1, or the page would stay invisible.
    PageAlphaCap = Pages.GetFade() > 0 ? Pages.GetFade() : 1;
    Pages.StopTurn();
    BookFade = 0;
    // Showing the content loads the current page again, and hiding it unloads the page.
    content ? ShowPage(TempPlayer.GetCurrentProgress().BookPage) : Pages.UnLoadPage();

    ForEachOf([=](auto& button) { button.SetVisible(cover); }, OpenBookButton);
    const auto show = [=](auto& part) { part.SetVisible(content); };
    ForEachOf(show, Dimmer);
    ForEachContent(show);
}

void CBookVH::ShowPage(int page)
{
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    Pages.Select(page, progress.BonusParts.size());
    // Stores the page that Pages settled on, which need not be the one asked for.
    progress.BookPage = Pages.GetPage();
    EnableButtons(Pages.GetWidgets().Back, Pages.HasPrevious());
    EnableButtons(Pages.GetWidgets().Forward, Pages.HasNext());

    if (const wchar_t* folder = GetPageFolder(Pages.GetPage()); folder && !progress.BonusParts.empty())
    {
        // Pages count from 1 and the parts from 0, so page 1 shows BonusParts[0]. With no parts
        // found there is nothing to index, hence the check above.
        Pages.LoadPage(folder, progress.BonusParts[size_t(Pages.GetPage() - 1)]);
    }
    // The page that was just loaded needs the window's matrix and scale.
    MoveEach(GetWorldMatrix3D(), Pages.GetForm());
    ReInitLayout();
}

void CBookVH::ApplyAlphas(float cover, float content)
{
    FadeEach(cover, OpenBookButton);
    FadeEach(content * DimmerAlpha, Dimmer);
    ForEachContent([=](auto& part) { part.SetAlpha(content); });
    // Has to follow the loop, which has just given the page form the plain content alpha. With
    // content 0.5 and a cap of 0.3 the page gets 0.3, while the dimmer has 0.5 * 0.4 = 0.2.
    FadeEach(std::min(content, PageAlphaCap), Pages.GetForm());
}

void CBookVH::RenderOpenButton()
{
    if (IsOnShow())
    {
        RenderEach(OpenBookButton);
    }
}

void CBookVH::RenderBook()
{
    if (IsOnShow())
    {
        RenderEach(Dimmer);
        ForEachContent([](auto& part) { part.Render(); });
    }
}

// ---- Coming and going

void CBookVH::Init(CBaseEpisod* owner, bool open, bool frozen)
{
    Owner = owner;
    Frozen = frozen;
    ShowState = open ? EShow::Appears : EShow::Hidden;
    BookState = EBook::None;
    ShowTime = 0;
    SetVisibility(open, false);
    SetWorldMatrixAll({}); // its scene may have left it zoomed
    ReInitLayout();
    // Applies the alphas of time 0, so an appearing cover starts out transparent. For a hidden
    // book it does nothing.
    Step(0);
}

void CBookVH::ReturnToCover()
{
    // The cover was hidden when the book had opened, and has to be visible again to fade in.
    ForEachOf([](auto& button) { button.SetVisible(true); }, OpenBookButton);
    Leave(EShow::ReturnsToCover);
}

void CBookVH::Close()
{
    Leave(EShow::Disappears);
}

void CBookVH::Leave(EShow how)
{
    ShowState = how;
    // BookFade is above 0 only during a cross fade. A book that leaves when it is 0.6 open starts
    // at 0.6, so its pages don't jump to full alpha first; otherwise the way starts at 1.
    ShowTime = BookFade > 0 ? BookFade : 1;
}

int CBookVH::Step(float dt)
{
    if (ShowState == EShow::Hidden || ShowState == EShow::Shown)
    {
        return 0;
    }
    const bool appears = ShowState == EShow::Appears, returns = ShowState == EShow::ReturnsToCover;
    // A full way takes 0.25 s to appear or disappear and 1 s to return to the cover, where the
    // time runs down as well.
    const float time = ShowTime + dt * (appears ? ShowRate : returns ? -ReturnRate : -ShowRate);
    ShowTime = std::clamp(time, 0.f, 1.f);
    ApplyShow();
    // The way ends once the time has gone past 0 or 1 and was clamped: 0.95 + 4 * 0.02 = 1.03 ends
    // it, while exactly 1 waits for another step.
    if (time == ShowTime)
    {
        return 0;
    }
    ShowState = appears ? EShow::Shown : returns ? EShow::Appears : EShow::Hidden;
    BookState = appears || returns ? EBook::Cover : EBook::None;
    if (!appears)
    {
        UnLoad(KVT_LM_TEXTURES);
    }
    return 1;
}

void CBookVH::ApplyShow()
{
    // On the return to the cover, cover and content cross: at 0.3 the cover has 0.7 and the pages
    // 0.3. While appearing the content stays at 0, and while disappearing both go down together.
    ApplyAlphas(ShowState == EShow::ReturnsToCover ? 1 - ShowTime : ShowTime,
                ShowState == EShow::Appears ? 0 : ShowTime);
}

// ---- Input

int CBookVH::Update(float dt, Cursor cursor)
{
    if (!IsOnShow())
    {
        return 0;
    }
    // Clicks count only after the book has fully appeared. A frozen book still fades in and out
    // but takes no input.
    if (ShowState != EShow::Shown)
    {
        Step(dt);
    }
    else if (!Frozen)
    {
        Interact(dt, cursor);
    }
    return 1;
}

void CBookVH::Interact(float dt, Cursor cursor)
{
    // One branch runs per call, so clicks are not polled during a cross fade, and the pages are
    // not polled in the frame in which the book is closed.
    if (BookState == EBook::Opens || BookState == EBook::Closes)
    {
        UpdateCrossFade(dt);
    }
    else if (BookState == EBook::Cover && Clicked(OpenBookButton.get(), dt, cursor))
    {
        StartCrossFade(EBook::Opens);
    }
    else if (BookState == EBook::Open)
    {
        Clicked(BCloseBook, dt, cursor) ? StartCrossFade(EBook::Closes) : UpdatePages(dt, cursor);
    }
}

void CBookVH::StartCrossFade(EBook state)
{
    BookState = state;
    // Both sides have to be visible to fade into each other. This also sets BookFade to 0 and
    // loads the page, so it has to come before the first UpdateCrossFade.
    SetVisibility(true, true);
    if (g_pDialogManager) // a remark about the shelves would lie over the pages
    {
        g_pDialogManager->Stop();
    }
    UpdateCrossFade(0);
}

void CBookVH::UpdateCrossFade(float dt)
{
    const bool opens = BookState == EBook::Opens;
    // Checked before the step, so the final alphas are applied in one call and the state changes
    // in the next. SetVisibility then hides the side that has faded out and puts BookFade back to
    // 0, which Leave relies on.
    if (BookFade >= 1)
    {
        BookState = opens ? EBook::Open : EBook::Cover;
        SetVisibility(!opens, opens);
        return;
    }
    // At 5 a second the cross fade takes 0.2 s. BookFade rises in both directions; just the share
    // of the content is reversed.
    BookFade = std::min(BookFade + OpenRate * dt, 1.f);
    const float content = opens ? BookFade : 1 - BookFade;
    ApplyAlphas(1 - content, content);
}

void CBookVH::UpdatePages(float dt, Cursor cursor)
{
    // True means that the old page has faded out, so the new one is loaded here. The fade is
    // applied afterwards, so that the new page form gets it in the same frame and doesn't flash up
    // opaque.
    if (Pages.Update(dt, cursor))
    {
        ShowPage(Pages.GetPage());
    }
    FadeEach(Pages.GetFade(), Pages.GetForm());
}
