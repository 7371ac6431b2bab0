#include "Levels/Parts/SceneQueue.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/HintMenu.h"
#include "Interface/Windows/PredmetMenu.h"
#include "Levels/BaseBack.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/SceneCamera.h"
#include "Logic/BaseEpisod.h"

#include <algorithm>
#include <utility>

namespace {

struct SWait : CSceneMode
{
    SWait(CBaseBack& scene, float seconds, Str list)
        : CSceneMode(CBaseBack::ModeWait),
          Scene(scene), List{{.Operation = Op::Run, .Type = ActionType::Action, .par1 = list, .Time = seconds}, seconds}
    {}
    bool Update(float dt, Cursor) override
    {
        List.Delay -= dt;
        if (List.Delay > 0 || Scene.MustWait(List))
        {
            return true;
        }
        Run(RunType::Run);
        return false;
    }
    void End(bool early) override
    {
        if (early)
        {
            Run(RunType::Replay);
        }
    }
    void Run(int type)
    {
        if (const std::wstring name = std::exchange(List.Action.par1, {}); !name.empty())
        {
            CBaseBack::RunDue(List, [&] { Scene.RunAction(name, type); });
        }
    }

    CBaseBack& Scene;
    SDelayedAction List; // without a name: nothing happens at the end
};

struct SItem : CSceneMode
{
    SItem(const CBaseBack& scene, const SPredmetInfo& item) : CSceneMode(CBaseBack::ModeItem), Scene(scene), Item(item)
    {}
    bool Start() override { return g_pGamePanel && g_pGamePanel->ShowReceivedItem(Item.Name, Item.Count); }
    bool Update(float dt, Cursor cursor) override
    {
        const Cursor own = g_MouseOwner.Pass(cursor, EMouseOwner::ItemWindow);
        const int answer = g_pGamePanel ? g_pGamePanel->UpdatePredmetMenu(dt, own) : CPredmetMenu::Gone;
        if (answer == CPredmetMenu::Dismissed)
        {
            Place(L"p_menu"); // flies from there to its place
        }
        return answer != CPredmetMenu::Gone;
    }
    void End(bool) override { Place({}); } // its window could not tell the player
    void Place(Str origin)
    {
        if (CBaseEpisod* episode = Scene.GetEpisod(); episode && !std::exchange(Placed, true))
        {
            episode->PlacePredmet(Item.Name, Item.Count, Item.Total, origin);
        }
    }

    const CBaseBack& Scene;
    const SPredmetInfo Item;
    bool Placed = false; // the player has it
};

struct SDarkness : CSceneMode
{
    SDarkness(CDimmer& screen, bool comes)
        : CSceneMode(comes ? CBaseBack::ModeOverlayComes : CBaseBack::ModeOverlayGoes), Screen(screen)
    {}
    bool Start() override
    {
        Kind == CBaseBack::ModeOverlayComes ? Screen.Start() : Screen.End();
        return Screen.IsMoving();
    }
    bool Update(float, Cursor) override { return Screen.IsMoving(); }
    void End(bool) override
    {
        if (Kind == CBaseBack::ModeOverlayGoes)
        {
            Screen.Hide(); // also when its turn has never come
        }
    }

    CDimmer& Screen;
};

struct SHintText : CSceneMode
{
    SHintText(Str name, CHintMenu* box) : CSceneMode(CBaseBack::ModeHintText), Name(name), Box(box) {}
    bool Start() override
    {
        PlaySound(L"I_Poyavlenie_hinta");
        return true;
    }
    void End(bool) override
    {
        if (Box)
        {
            Box->CloseMessage(true, 0);
        }
    }

    const std::wstring Name;
    CHintMenu* Box;
};

// ---- The camera

struct STrip : CSceneMode
{
    STrip(CBaseBack& scene, Str word, Str object, const CCameraTravel::STrip& trip, int kind = CBaseBack::ModeCamera)
        : CSceneMode(kind), Scene(scene), Camera(scene.GetCamera()), Word(word), Object(object), Trip(trip)
    {}
    bool Start() override
    {
        if (kvt::EqualNoCase(Word, L"end"))
        {
            return Camera.Return();
        }
        if (!Object.empty())
        {
            const SBackObject* entry = Scene.GetEntry(Scene.FindEntry(Object));
            if (!entry)
            {
                return false;
            }
            Trip.Point = entry->GetZonePlace();
        }
        return kvt::EqualNoCase(Word, L"backward") ? Camera.JumpTo(Trip) && Camera.Return()
                                                   : kvt::EqualNoCase(Word, L"start") && Camera.GoTo(Trip);
    }
    bool Update(float dt, Cursor) override
    {
        Camera.UpdateTrip(dt);
        return Camera.GetTrip().IsMoving();
    }
    void End(bool early) override
    {
        if (early)
        {
            Camera.EndTrip();
        }
    }

    CBaseBack& Scene;
    CSceneCamera& Camera;
    const std::wstring Word, Object;
    CCameraTravel::STrip Trip;
};

struct STransition : STrip
{
    STransition(CBaseBack& scene, Str object, const CCameraTravel::STrip& trip)
        : STrip(scene, L"start", object, trip, CBaseBack::ModeTransition)
    {}
    bool Update(float dt, Cursor) override
    {
        constexpr float pace = 2; // of a mere look
        Camera.UpdateTrip(dt * pace);
        if (Camera.GetTrip().GetState() == CCameraTravel::Holding)
        {
            Stay -= dt;
            return Stay > 0 || Camera.Return();
        }
        return Camera.GetTrip().IsMoving();
    }

    float Stay = 5; // seconds in which she can go through
};

struct SLook : STrip
{
    SLook(CBaseBack& scene, const std::vector<int>& entries) : STrip(scene, L"start", {}, {}), Entries(entries)
    {
        Show(0);
    }
    bool Start() override
    {
        Trip.Point = Scene.GetEntry(Entries.front())->GetZonePlace();
        return STrip::Start();
    }
    bool Update(float dt, Cursor) override
    {
        Camera.UpdateTrip(dt);
        if (Camera.GetTrip().GetState() != CCameraTravel::Holding)
        {
            return Camera.GetTrip().IsMoving();
        }
        Stay -= dt;
        Show(std::clamp((LookTime - Stay) / AppearTime, 0.f, 1.f));
        return Stay > 0 || Camera.Return();
    }
    void End(bool early) override
    {
        STrip::End(early);
        Show(1);
    }
    void Show(float alpha)
    {
        for (const int index : Entries)
        {
            if (const SBackObject* entry = Scene.GetEntry(index); entry && entry->Object)
            {
                entry->Object->SetAlpha(alpha);
            }
        }
    }

    static constexpr float LookTime = 1, AppearTime = 0.6f; // seconds
    const std::vector<int> Entries;
    float Stay = LookTime;
};

}

void CSceneQueue::Reset()
{
    Modes.clear();
    Darkness.Reset(nullptr);
}

void CSceneQueue::TakeHintBox(CHintMenu* box)
{
    HintBox = box;
    if (HintBox)
    {
        HintBox->CloseMessage(true, 0);
    }
}

// ---- In

void CSceneQueue::Add(std::shared_ptr<CSceneMode> mode)
{
    Modes.push_back(std::move(mode));
    if (Modes.size() == 1 && Scene.IsOpened())
    {
        StartFront();
    }
}

void CSceneQueue::AddWait(float seconds, Str list)
{
    Add(std::make_shared<SWait>(Scene, seconds, list));
}

bool CSceneQueue::AddItem(Str name, int count, int total)
{
    const auto brings = [&](const std::shared_ptr<CSceneMode>& mode) {
        const auto* item = dynamic_cast<const SItem*>(mode.get());
        return item && item->Item.Name == name;
    };
    if (count <= 0 && total <= 0 && std::ranges::any_of(Modes, brings))
    {
        return false;
    }
    Add(std::make_shared<SItem>(Scene, SPredmetInfo{name, count, total}));
    return true;
}

void CSceneQueue::AddDarkness(bool comes)
{
    Add(std::make_shared<SDarkness>(Darkness, comes));
}

void CSceneQueue::AddHintText(Str name)
{
    Add(std::make_shared<SHintText>(name, HintBox));
}

void CSceneQueue::AddTrip(Str word, Str object, const CCameraTravel::STrip& trip)
{
    if (!kvt::EqualNoCase(word, L"transition"))
    {
        Add(std::make_shared<STrip>(Scene, word, object, trip));
    }
    else if (Modes.empty() || Modes.back()->Kind != CBaseBack::ModeTransition)
    {
        Add(std::make_shared<STransition>(Scene, object, trip));
    }
}

void CSceneQueue::AddLook(const std::vector<int>& entries)
{
    Add(std::make_shared<SLook>(Scene, entries));
}

// ---- Questions

int CSceneQueue::GetFront() const
{
    return Modes.empty() ? CBaseBack::ModeNone : Modes.front()->Kind;
}

std::wstring CSceneQueue::GetHintText() const
{
    const auto* text = Modes.empty() ? nullptr : dynamic_cast<const SHintText*>(Modes.front().get());
    return text ? text->Name : std::wstring();
}

std::vector<SDelayedAction> CSceneQueue::GetLists() const
{
    std::vector<SDelayedAction> lists;
    for (const auto& mode : Modes)
    {
        if (const auto* wait = dynamic_cast<const SWait*>(mode.get()); wait && !wait->List.Action.par1.empty())
        {
            lists.push_back(wait->List);
        }
    }
    return lists;
}

// ---- Frame

void CSceneQueue::Update(float dt, Cursor cursor)
{
    Darkness.Update(dt);
    UpdateHintBox(dt, cursor);
    if (Modes.empty())
    {
        return;
    }
    const std::shared_ptr<CSceneMode> mode = Modes.front();
    if (!mode->Update(dt, cursor) && !Modes.empty() && Modes.front() == mode)
    {
        EndFront();
    }
}

void CSceneQueue::UpdateHintBox(float dt, Cursor cursor)
{
    const Cursor own = g_MouseOwner.Pass(cursor, EMouseOwner::TipBox);
    const int answer = HintBox ? HintBox->UpdateQueue(dt, own) : CHintMenu::Closed;
    if (GetFront() == CBaseBack::ModeHintText && (answer & CHintMenu::Closed))
    {
        Scene.HideHintText(GetHintText());
    }
}

void CSceneQueue::CloseHintText()
{
    if (GetFront() != CBaseBack::ModeHintText)
    {
        return;
    }
    if (HintBox && HintBox->GetCheck())
    {
        TempPlayer.Tutorial = TempPlayer.TutorialFeatures = TempPlayer.HelpTips = 0;
    }
    EndFront();
}

void CSceneQueue::Render() const
{
    if (HintBox)
    {
        HintBox->Render();
    }
    Darkness.Render();
}

// ---- Out

void CSceneQueue::StartFront()
{
    Scene.GetTips().ForgetRefusal();
    while (!Modes.empty() && !std::exchange(Modes.front()->Started, true))
    {
        const std::shared_ptr<CSceneMode> mode = Modes.front();
        if (mode->Start() || Modes.empty() || Modes.front() != mode)
        {
            return;
        }
        Leave(false);
    }
}

void CSceneQueue::EndFront()
{
    if (!Modes.empty())
    {
        Leave(false);
        StartFront();
    }
}

void CSceneQueue::Leave(bool early)
{
    const std::shared_ptr<CSceneMode> mode = Modes.front();
    if (!std::exchange(mode->Ended, true))
    {
        mode->End(early);
    }
    if (!Modes.empty() && Modes.front() == mode)
    {
        Modes.pop_front();
    }
}

void CSceneQueue::EndAll()
{
    constexpr int most = 100; // a wait that starts itself again must not hold us here
    for (int i = 0; i < most && !Modes.empty(); ++i)
    {
        Leave(true);
    }
    Modes.clear();
}
