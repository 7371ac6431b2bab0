#include "Levels/SceneKit/Scene.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Gui/DialogManager.h"

int RunEvent(Str name, int type, std::initializer_list<std::pair<const wchar_t*, std::function<void()>>> events)
{
    const auto* event = kvt::FindIf(events, [&](const auto& one) { return kvt::EqualNoCase(one.first, name); });
    if (type != RunType::Ask && event)
    {
        event->second();
    }
    return 1;
}

void TapCamera(CBaseLevel& scene, float viewHeight)
{
    if (!g_pGamePanel || !g_pGamePanel->IsTapMove())
    {
        return;
    }
    scene.LockCamera();
    scene.ResetCamera(0, false);
    constexpr float lowView = 740;
    if (BaseAppSettings.ScreenHeight < lowView)
    {
        scene.FitToViewHeight(viewHeight);
    }
}

Cursor FreeCursor(const CBaseBack& scene, Cursor cursor)
{
    return scene.IsSceneFree() ? cursor : nullptr;
}

int FindValue(std::wstring_view key)
{
    return CurrentLogic().GetLogicValue(ToWord(EZoneKind::Find), key);
}

bool IsOpen(std::wstring_view key)
{
    return FindValue(key) == ZoneActive;
}

bool IsOpen(std::wstring_view category, std::wstring_view name)
{
    return CurrentLogic().GetLogicValue(category, name) == ZoneActive;
}

bool IsDone(std::wstring_view key)
{
    return FindValue(key) == ZoneDone;
}

bool IsDone(std::wstring_view category, std::wstring_view name)
{
    return CurrentLogic().GetLogicValue(category, name) == ZoneDone;
}

void Complete(const wchar_t* id)
{
    g_Challenge.FinishPuzzle();
    if (!TempPlayer.IsMinigameCompleted(id))
    {
        TempPlayer.CompletedMinigames.emplace_back(id);
    }
}

void Comment(CBaseBack& scene, const wchar_t* trial)
{
    Str file = scene.GetName(); // "Back_42_MG.xml"
    scene.RunAction(L"a_" + std::wstring(trial) + L"_minigame_" + file.substr(0, file.rfind(L'.')));
}

void Say(const CBaseBack& scene, int face, Str line)
{
    if (g_pHelpMessageWindow)
    {
        g_pHelpMessageWindow->Show(scene.GetEpisod(), face, L"tt_" + line, L"k_help_message_window", L"sound_" + line,
                                   true);
    }
}

bool IsIbbySpeaking()
{
    return g_pDialogManager && g_pDialogManager->GetBox() != kvtmath::AABBox3{};
}

std::unique_ptr<kvtgame::CStaticObject3D> OwnModel(Str file, Str name)
{
    auto model = std::make_unique<kvtgame::CStaticObject3D>();
    return model->LoadModel(file, name, KVT_LM_GEOMETRY | KVT_LM_TEXTURES) ? std::move(model) : nullptr;
}

std::unique_ptr<kvtgame::CPointObject3D> OwnPoints(Str file, Str set)
{
    auto points = std::make_unique<kvtgame::CPointObject3D>();
    if (!points->LoadModel(file, set, KVT_LM_GEOMETRY))
    {
        kvtcore::LogError(L"Load from %s model %s", file, set);
        return nullptr;
    }
    return points;
}
