#include "App/Source/DevConsole.h"

#include "App/Source/AppConfig.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/GUIEditBox.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"

bool AreCheatsOn()
{
    return GetAppConfig() && GetAppConfig()->IsCheatOn();
}

bool IsDebugKeyHeld()
{
    return AreCheatsOn() && KeyHeld(Key::F1);
}

CDevConsole::CDevConsole() : Form(std::make_unique<kvtgame::CGUIForm>()) {}

CDevConsole::~CDevConsole()
{
    CheatListBox = nullptr;
    g_CheatCommand.clear();
}

int32_t CDevConsole::Load(const std::wstring& file)
{
    const int32_t result = Form->Load(file, KVT_LM_GEOMETRY);
    Fps = Form->GetChild<kvtgame::CGUILabel>(L"Fps");
    Info = Form->GetChild<kvtgame::CGUILabel>(L"Info");
    Line = Form->GetChild<kvtgame::CGUIEditBox>(L"Console");
    CheatListBox = Form->GetChild<kvtgame::CGUIListBox>(L"CheatList");
    if (Line)
    {
        Line->SetVisible(false);
    }
    ShowCheatList(false);
    return result;
}

void CDevConsole::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    UpdateRate(dt);
    if (Info)
    {
        Info->SetText(g_InfoBackName + L"  " + g_InfoRegionName);
    }
    Form->Update(dt, cursor);
    g_CheatCommand.clear();
    kvtcore::CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    if (!Line || !keyboard)
    {
        return;
    }
    if (KeyHeld(Key::F1) && KeyPressed('C'))
    {
        Line->SetText({});
        Line->SetVisible(!Line->GetVisible());
        Line->SetFocus(Line->GetVisible());
    }
    else if (Line->GetVisible() && KeyPressed(Key::Enter))
    {
        g_CheatCommand = Line->GetText();
        Line->SetText({});
    }
    if (Line->GetVisible() && Line->GetFocus())
    {
        keyboard->TakeLetters();
    }
}

void CDevConsole::UpdateRate(float dt)
{
    constexpr float Interval = 0.5f;
    Time += dt;
    ++Frames;
    if (Fps && Time >= Interval)
    {
        Fps->SetText(int(float(Frames) / Time + 0.5f));
        Time = 0;
        Frames = 0;
    }
}

void CDevConsole::Render()
{
    Form->Render();
}

bool CDevConsole::ShowCheatList(bool show)
{
    if (CheatListBox)
    {
        CheatListBox->SetVisible(show);
    }
    return show;
}

void ClickAutoPlayTarget()
{
    kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    if (!g_AutoPlayTargetPending || !mouse)
    {
        return;
    }
    g_AutoPlayTargetPending = 0;
    const auto near = [](float place) { return place + 2 * kvt::RandomUnit() - 1; };
    mouse->FeedMove(near(g_AutoPlayTarget.x), near(g_AutoPlayTarget.z), true);
    mouse->Feed(0, true);
    mouse->Feed(0, false);
}
