#include "Levels/3-HideAndSeek/Level_14_MG2_1.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Random.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr auto FirstRoom = L"Back_14_MG2_1.xml";
const SceneClass<CLevel_14_MG2_1> Joins{L"Back_14_MG2_2.xml", L"Back_14_MG2_3.xml", L"Back_14_MG2_4.xml"};

constexpr auto Anchor = L"A_PuhLetaet_01", Id = L"B14_MG2_1";
constexpr auto BackToFirstRoom = L"a_jump_to_first_fon_RESET_B14_MG2";

// Logic values. The second is ended once she has left the first room; the third asks for a new count.
constexpr auto Active = L"active_minigame_B14_MG2", InFirstRoom = L"if_first_fon_B14_MG2",
               NewCount = L"sbros_timer_B14_MG2";

// Entries in the saved state of the first room.
constexpr auto SavedMinutes = L"Back_14_MG2F1", SavedSeconds = L"S_Mebel", SavedDoorTimer = L"S_Dver1";

// Seconds
constexpr int EasyCount = 120, HardCount = 80, HardSkipTime = 60;
constexpr int QuietEnd = 15, BoltWarnsAt = 4, IbbyWarnsAt = 2;
constexpr float ShortestPause = 8, LongestPause = 15; // between two remarks

constexpr int IbbyFace = 1, BoltFace = 5; // Latch's is the next
constexpr int LinesOfEachPorter = 5;
kvt::CLots PorterLines(2 * LinesOfEachPorter); // of all four rooms together

void RunInEpisode(Str action)
{
    if (g_pGamePanel && g_pGamePanel->GetEpisod())
    {
        g_pGamePanel->GetEpisod()->RunAction(action);
    }
}

std::unique_ptr<kvtgame::CTriangleObject3D> LoadLocator(int number)
{
    auto mesh = std::make_unique<kvtgame::CTriangleObject3D>();
    const std::wstring name = kvt::Format(L"L_B9MG3Cifri_%.2d", number);
    return mesh->LoadModel(L"Back_14_MG2_1.KVTT", name, KVT_LM_GEOMETRY) ? std::move(mesh) : nullptr;
}

void RenderAt(kvtgame::CStaticObject3D* model, const kvtgame::CBaseGeometryObject* place, float lift)
{
    if (model)
    {
        model->SetPosition3D((place ? place : model)->GetSavePos() + kvtmath::Vec3{0, 0, lift});
        model->Render();
    }
}

}

// ---- The clock

CLevel_14_MG2_1::SClock::SClock()
{
    SetStartTime();
    Left = Start;
}

void CLevel_14_MG2_1::SClock::SetStartTime()
{
    Start = TempPlayer.SkipTime < HardSkipTime ? EasyCount : HardCount;
}

void CLevel_14_MG2_1::SClock::Restart()
{
    Left = Start;
    Running = true;
}

void CLevel_14_MG2_1::SClock::Tick()
{
    if (Running && Left > 0)
    {
        Left--;
    }
}

void CLevel_14_MG2_1::SClock::Set(int minutes, int seconds)
{
    Left = std::clamp(minutes, 0, 99) * 60 + std::clamp(seconds, 0, 59);
}

void CLevel_14_MG2_1::SClockFace::Render(const SClock& clock, float lift) const
{
    const int percent = std::min(clock.Left * 100 / clock.Start, 100);
    if (const Picture& bar = Bars[percent >= 40 ? 0 : percent >= 20 ? 1 : 2])
    {
        bar->SetScaleX(std::min(float(clock.Left) / float(clock.Start), 1.f));
        RenderAt(bar.get(), nullptr, lift);
    }
    RenderAt(Backing.get(), nullptr, lift); // the bar shows through its slot

    const size_t minutes = size_t(clock.GetMinutes()), seconds = size_t(clock.GetSeconds());
    const std::array signs{&Digits[minutes / 10], &Digits[minutes % 10], &Colon, &Digits[seconds / 10],
                           &Digits[seconds % 10]};
    for (size_t i = 0; i < signs.size(); i++)
    {
        RenderAt(signs[i]->get(), Locators[i].get(), lift);
    }
}

// ---- The scene

int CLevel_14_MG2_1::OnActionEvent(Str name, int type)
{
    const auto reset = [this] {
        Rewind();
        RunInEpisode(BackToFirstRoom);
    };
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", reset},
                     {L"a_complite_mg_B14_MG2", [] { Complete(Id); }}});
}

void CLevel_14_MG2_1::Start()
{
    TapCamera(*this);
    Clock.SetStartTime(); // the object is older than the choice of the difficulty
    Clock.Restart();
    if (IsOpen(NewCount))
    {
        StoreTime();
        RunAction(L"timer_sbroshen_B14_MG2");
    }
    else
    {
        TakeStoredTime(); // also in the first room: the object may have counted for another player
    }
    LoadClock();
    SetCustomRender(Anchor, 1);
    TickTimer = 0;
    DoorTimer = ShortestPause;
}

void CLevel_14_MG2_1::LoadClock()
{
    const auto load = [](Str name) { return OwnModel(L"Back_14_MG2_1.KVTM", name); };
    Face.Backing = load(L"S_Podlojka");
    Face.Bars = {load(L"S_Skale_g"), load(L"S_Skale_y"), load(L"S_Skale_r")};
    Face.Colon = load(L"S_Dvojetochie");
    for (int digit = 0; digit < std::ssize(Face.Digits); digit++)
    {
        Face.Digits[size_t(digit)] = load(kvt::Format(L"S_Cifra_%.2d", digit == 0 ? 10 : digit));
    }
    for (int i = 0; i < std::ssize(Face.Locators); i++)
    {
        Face.Locators[size_t(i)] = LoadLocator(i + 1);
    }
}

void CLevel_14_MG2_1::Skip()
{
    RunInEpisode(L"a_win_minigame_skip_B14_MG2");
    if (g_pGamePanel)
    {
        g_pGamePanel->SetMode(L"push");
    }
    Complete(Id);
}

void CLevel_14_MG2_1::UpdateLogic(float dt, Cursor cursor)
{
    if (IsOpen(Active) && (TickTimer += dt) >= 1)
    {
        TickTimer = 0;
        StepClock();
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_14_MG2_1::StepClock()
{
    PlaySound(L"B14MG2_Chasy_zapuskat_kazhduyu_sekundu");
    Clock.Tick();
    StoreTime();
    if (Clock.Left > QuietEnd)
    {
        if (--DoorTimer <= 0 && !IsIbbySpeaking())
        {
            ShowRandomGuardHelp();
            DoorTimer = std::lerp(ShortestPause, LongestPause, kvt::RandomUnit());
        }
        TempPlayer.SetBackFloat(FirstRoom, SavedDoorTimer, {}, DoorTimer);
    }
    else if (Clock.Left == BoltWarnsAt)
    {
        Say(*this, BoltFace, L"stragnik1_help_006");
    }
    else if (Clock.Left == IbbyWarnsAt)
    {
        Say(*this, IbbyFace, L"irena_help_038");
    }
    else if (Clock.Left == 0)
    {
        Rewind();
        RunInEpisode(L"a_open_first_fon_B14_MG2");
        RunInEpisode(BackToFirstRoom);
    }
}

void CLevel_14_MG2_1::Rewind()
{
    Clock.SetStartTime();
    Clock.Restart();
    Clock.Running = false;
    StoreTime();
}

void CLevel_14_MG2_1::StoreTime() const
{
    TempPlayer.SetBackInt(FirstRoom, SavedMinutes, {}, Clock.GetMinutes());
    TempPlayer.SetBackInt(FirstRoom, SavedSeconds, {}, Clock.GetSeconds());
}

void CLevel_14_MG2_1::TakeStoredTime()
{
    int minutes = Clock.GetMinutes(), seconds = Clock.GetSeconds();
    TempPlayer.GetBackInt(FirstRoom, SavedMinutes, {}, minutes);
    TempPlayer.GetBackInt(FirstRoom, SavedSeconds, {}, seconds);
    Clock.Set(minutes, seconds);
    TempPlayer.GetBackFloat(FirstRoom, SavedDoorTimer, {}, DoorTimer);
}

// While the room fades in.
int CLevel_14_MG2_1::UpdateAnimations(float dt, Cursor cursor)
{
    if (IsOpen(Active))
    {
        if (FindValue(InFirstRoom) == ZoneDone)
        {
            TakeStoredTime();
        }
        int begun = 0;
        if (TempPlayer.GetBackInt(FirstRoom, SavedDoorTimer, {}, begun); begun == 0)
        {
            TempPlayer.SetBackInt(FirstRoom, SavedDoorTimer, {}, 1);
        }
    }
    return CBaseLevel::UpdateAnimations(dt, cursor);
}

void CLevel_14_MG2_1::RenderEntry(SBackObject& entry)
{
    if (kvt::EqualNoCase(entry.NameModel, Anchor) && IsOpen(Active) && g_pGamePanel)
    {
        Face.Render(Clock, g_pGamePanel->GetSlideOffset());
    }
    CBaseLevel::RenderEntry(entry); // the anchor's dust drifts over the clock
}

// Chatter gives way to what she has to say herself.
void CLevel_14_MG2_1::ShowRandomGuardHelp() const
{
    const auto [porter, line] = std::div(PorterLines.Draw(), LinesOfEachPorter);
    const std::wstring words = kvt::Format(L"stragnik%i_help_00%i", porter + 1, line + 1);
    if (g_pHelpMessageWindow)
    {
        g_pHelpMessageWindow->Show(GetEpisod(), BoltFace + porter, L"tt_" + words, L"k_help_message_window",
                                   L"sound_" + words, false);
    }
}
