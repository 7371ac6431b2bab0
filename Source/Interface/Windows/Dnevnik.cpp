#include "Interface/Windows/Dnevnik.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelTools.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/Map/MapTools.h"
#include "Interface/Windows/WayBack.h"
#include "Interface/Windows/WindowTips.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const wchar_t* Drawing = L"ProjectDnevnik.KVTM";
constexpr float Invisible = 0.01f; // of OpenProgress

// Null: the part that is being played has no notes.
const wchar_t* GetNoteFolder()
{
    if (TempPlayer.IsMainStory())
    {
        return L"Data\\Interface\\Note\\";
    }
    return TempPlayer.IsBonusChapter() ? L"DataCE\\Interface\\Note\\" : nullptr;
}

bool DeveloperWantsNotes()
{
    return IsDebugKeyHeld() && KeyPressed(Key::End);
}

void ShowButtons(const CTurningPages::Buttons& buttons, bool shown)
{
    ForEachOf([=](auto& button) { button.SetVisible(shown); }, buttons[0], buttons[1]);
}

}

// ---- Life

int32_t CDnevnik::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    CloseButton = GetChild(L"BClose");
    Pages = CTurningPages({.Back = {GetChild(L"BLeft"), GetChild(L"BLeftPage")},
                           .Forward = {GetChild(L"BRight"), GetChild(L"BRightPage")},
                           .LeftNumber = GetChild<kvtgame::CGUILabel>(L"LPageLeft"),
                           .RightNumber = GetChild<kvtgame::CGUILabel>(L"LPageRight")});
    PortalCursorModel = LoadMapModel(Drawing, L"PO_dnevnikBack");
    SceneAnim.Load(Drawing, L"Data\\Interface\\dnevnik_anim.xml");
    OpenState = EOpenState::Rests;
    OpenProgress = 0;
    return result;
}

int CDnevnik::UnLoad(unsigned flags)
{
    SceneAnim.UnLoad(flags);
    Pages.UnLoadPage();
    UnLoadEach(flags, PortalCursorModel);
    return CGUIForm::UnLoad(flags);
}

void CDnevnik::Release()
{
    SceneAnim = {};
    Pages = {};
    CloseButton = nullptr;
    PortalCursorModel.reset();
    CGUIForm::Release();
}

int32_t CDnevnik::ReInit()
{
    ForEachOf([](auto& note) { note.ReInit(); }, Pages.GetForm());
    return CGUIForm::ReInit();
}

// While it is shut there is no note to change: the next opening loads it anew.
void CDnevnik::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    ForEachOf([](auto& note) { note.ReLoadTexts(); }, Pages.GetForm());
}

// ---- Pages

void CDnevnik::ShowContents()
{
    Pages.StopTurn();
    ShowPage(TempPlayer.GetCurrentProgress().DiaryPage);
}

void CDnevnik::ShowPage(int page)
{
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    Pages.Select(page, progress.DiaryNotes.size());
    progress.DiaryPage = Pages.GetPage();
    ShowButtons(Pages.GetWidgets().Back, Pages.HasPrevious());
    ShowButtons(Pages.GetWidgets().Forward, Pages.HasNext());

    if (const wchar_t* folder = GetNoteFolder(); folder && progress.DiaryOpened && !progress.DiaryNotes.empty())
    {
        Pages.LoadPage(folder, progress.DiaryNotes[size_t(Pages.GetPage() - 1)]);
    }
    ApplyZoom();
}

void CDnevnik::GiveNotes(int first, int last)
{
    std::vector<std::wstring>& notes = TempPlayer.GetCurrentProgress().DiaryNotes;
    notes.clear();
    for (int number = first; number <= last; ++number)
    {
        notes.push_back(kvt::Format(L"p%.3d", number));
    }
    ShowContents();
}

bool CDnevnik::ExecuteCommand(const std::vector<std::wstring>& words)
{
    if (words.empty() || words[0] != L"open")
    {
        return false;
    }
    TempPlayer.IsBonusChapter() ? GiveNotes(20, 26) : GiveNotes(1, TempPlayer.IsMainStory() ? 19 : 0);
    return true;
}

// ---- Opening and closing

void CDnevnik::Prepare()
{
    if (kvtgame::CGUIBaseObject* coat = GetChild(IsOpen(WearsShoreCoat) ? L"ShoreCoat" : L"OwnCoat"))
    {
        coat->Load(KVT_LM_TEXTURES);
    }
}

void CDnevnik::OpenForEpisod()
{
    OpenState = EOpenState::Opens;
    OpenProgress = 0;
    View = {};
    ClearState();
    const bool ashore = IsOpen(WearsShoreCoat);
    SetShown(*this, L"OwnCoat", !ashore);
    SetShown(*this, L"ShoreCoat", ashore);
    ShowContents();
    ApplyAlpha();
    SceneAnim.RestartLoops();
    SceneAnim.RestartEffects();
}

void CDnevnik::Close()
{
    OpenState = EOpenState::CloseRequested;
    OpenProgress = 1;
    if (g_pGamePanel)
    {
        g_pGamePanel->SetCursorByName({});
        g_pGamePanel->OnDiaryClosed();
    }
    if (g_pDialogManager)
    {
        g_pDialogManager->Stop();
    }
}

int CDnevnik::UpdateOpenClose(float dt)
{
    SceneAnim.Update(dt);
    if (OpenState == EOpenState::Rests)
    {
        return 0;
    }
    const bool opens = OpenState == EOpenState::Opens;
    const float progress = OpenProgress + (opens ? dt : -dt);
    OpenProgress = std::clamp(progress, 0.f, 1.f);
    ApplyAlpha();
    if (progress == OpenProgress)
    {
        return 0;
    }
    OpenState = EOpenState::Rests;
    if (!opens)
    {
        UnLoad(KVT_LM_TEXTURES);
    }
    return 1;
}

// It comes and goes in the first half of the second; the rest belongs to the small book on the panel. The writing
// comes later than the paper, and goes sooner.
void CDnevnik::ApplyAlpha()
{
    const float alpha = std::clamp(2 * OpenProgress - (OpenState == EOpenState::Opens ? 0.f : 1.f), 0.f, 1.f);
    SetAlpha(alpha);
    SceneAnim.SetAlpha(alpha);
    FadeEach(std::pow(alpha, OpenState == EOpenState::CloseRequested ? 5.f : 3.f), Pages.GetForm(), CloseButton);
}

void CDnevnik::SetPageAlpha(float alpha)
{
    FadeEach(alpha, Pages.GetForm(), Pages.GetWidgets().LeftNumber, Pages.GetWidgets().RightNumber);
}

// ---- Input

int CDnevnik::Update(float dt, Cursor cursor)
{
    SceneAnim.Update(dt);
    if (OpenState == EOpenState::CloseRequested)
    {
        OpenState = EOpenState::Closes;
        return 1;
    }
    if (OpenState != EOpenState::Rests)
    {
        return 0;
    }
    const bool tipShown = WindowTips::Update(dt, cursor);
    if (DeveloperWantsNotes())
    {
        GiveNotes(1, 16);
    }
    if (g_pDialogManager)
    {
        g_pDialogManager->Update(dt, cursor);
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->SetCursorByName({});
    }
    if (PointsAtWayBack(cursor, PortalCursorModel.get()) && MouseReleased())
    {
        Close();
        return 1;
    }
    UpdateZoom(cursor);

    const bool overPanel = g_pGamePanel && g_pGamePanel->IsCursorOverInterface(cursor);
    UpdateButtons(dt, tipShown || overPanel ? nullptr : cursor); // a turn that has begun still ends
    if (KeyPressed(Key::Escape))
    {
        Close();
        return 1;
    }
    return 0;
}

void CDnevnik::UpdateButtons(float dt, Cursor cursor)
{
    if (Clicked(CloseButton, dt, cursor))
    {
        Close();
    }
    if (Pages.Update(dt, cursor))
    {
        ShowPage(Pages.GetPage());
    }
    SetPageAlpha(Pages.GetFade());
}

void CDnevnik::UpdateZoom(Cursor cursor)
{
    if (g_pGamePanel && g_pGamePanel->IsTapMove())
    {
        View.Step(cursor, true);
        View.KeepInside(BaseAppSettings.ScreenWidth, BaseAppSettings.ScreenHeight);
        ApplyZoom();
    }
}

void CDnevnik::ApplyZoom()
{
    const kvtmath::Mat4 world = View.GetMatrix();
    MoveEach(world, this, Pages.GetForm());
    SceneAnim.SetSceneryWorldMatrix(world);
}

// ---- Drawing

int CDnevnik::Render()
{
    if (OpenProgress < Invisible)
    {
        return 0;
    }
    CGUIForm::Render();
    RenderContents();
    SceneAnim.RenderObjects();
    WindowTips::Render();
    if (g_pDialogManager)
    {
        g_pDialogManager->SetAlpha(GetAlpha());
        g_pDialogManager->Render();
        g_pDialogManager->SetAlpha(1); // the scenes show their remarks with it too
    }
    return 0;
}

// The corners of the pages come a second time, since a sketch may reach under them.
void CDnevnik::RenderContents()
{
    const CTurningPages::SWidgets& widgets = Pages.GetWidgets();
    RenderEach(Pages.GetForm(), widgets.Forward.back(), widgets.Back.back());
    SceneAnim.RenderStatic(1);
    SceneAnim.RenderStatic(2);
}
