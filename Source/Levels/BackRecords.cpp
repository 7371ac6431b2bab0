/*
 * Carries out the records of a scene's action lists. PerformAction first takes a record as an
 * order to an effect, chosen by its type alone; failing that, it looks up the pair of operation
 * and type in a constant table. A row of that table holds the code to run and tells which
 * parameters name the target scene and its close-up. A record with no row, or with a target that
 * is not found from here, goes on to the episode. ChangeObject works from the same table, but only
 * with rows that name a close-up, and lets its caller find the scene.
 */
#include "Levels/BaseBack.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/Parts/BackNotes.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/SceneQueue.h"
#include "Logic/BaseEpisod.h"
#include "Objects/source/AnimObject3D.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/MaxAnim2.h"
#include "Objects/source/Morfing.h"
#include "Objects/source/ROAnimModelLoop.h"
#include "Objects/source/ROModelAnimatoinList.h"
#include "Objects/source/ROMoveSpline.h"
#include "Objects/source/ROMoveTexture.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

namespace {

using Record = const SBackAction;

bool Is(Record& action, int operation, int type)
{
    return action.Operation == operation && action.Type == type;
}

// PerformAction drops these when a list runs for another reason than RunType::Run. Stop records
// are not among them, so sounds can still be silenced then.
bool StartsSound(Record& action)
{
    return Is(action, Op::Run, ActionType::Sound) || Is(action, Op::Run, ActionType::Musik) ||
           Is(action, Op::Run, ActionType::AmbientSound);
}

// A missing model is passed over in silence; only a texture that the model refuses is logged.
void LoadTexture(kvtgame::CStaticObject3D* model, Record& action)
{
    if (model && !model->SetTexture(action.par2))
    {
        kvtcore::LogError(L"Load texture %s for object %s", action.par2, action.par1);
    }
}

// ---- Effects

template <class T> CPlayable* FindEffect(const CBaseBack& scene, Str name)
{
    return scene.GetPointObject<T>(name);
}

using FFindEffect = CPlayable* (*)(const CBaseBack& scene, Str name);

// A record is meant for one class of effects: the others read its numbers in another way. Null: for none.
FFindEffect GetEffectFinder(Record& action)
{
    static constexpr std::pair<int, FFindEffect> classes[] = {
        {ActionType::Animation, FindEffect<CAnimObject3D>},
        {ActionType::FrameAnim, FindEffect<CSimpleFrameAnim>},
        {ActionType::MaxAnim, FindEffect<CMaxAnim>},
        {ActionType::MaxAnim2, FindEffect<CMaxAnim2>},
        {ActionType::MoveSpline, FindEffect<CROMoveSpline>},
        {ActionType::AnimModelLoop, FindEffect<CROAnimModelLoop>},
        {ActionType::MoveTexture, FindEffect<CROMoveTexture>},
        {ActionType::AnimationList, FindEffect<CROModelAnimatoinList>},
    };
    // The operation plays no part here: a row for one of these types in the table of SActionRow
    // would never be reached from PerformAction.
    const auto* row = kvt::Find(classes, action.Type, [](const auto& one) { return one.first; });
    return row ? row->second : nullptr;
}

// ---- Texts

void ShowTipOf(CBaseBack& scene, Record& action)
{
    const std::wstring section = action.par2.empty() ? L"k_game_text" : action.par2;
    // A null box leaves the choice to ShowTip, which takes its usual text box; an empty par1 makes
    // it ask for the plain box with no text.
    scene.ShowTip(action.par1, section, action.par3.empty() ? nullptr : action.par3.c_str());
}

// ---- Dialogs: in the panel, or in the help window

template <class W> void StartDialog(W* window, Record& action)
{
    if (window)
    {
        window->StartDialog(action.par1);
    }
}

// A nonzero par_i1 picks the variant that clears the guard. The template serves both windows, so
// each must offer both methods.
template <class W> void ResumeDialog(W* window, Record& action)
{
    if (window)
    {
        action.par_i1 ? window->ResumeDialogClearGuard() : window->ResumeDialog();
    }
}

}

// ---- What the records of a scene's lists do. All pairs that have no row are the episode's.

struct CBaseBack::SActionRow
{
    using Par = std::wstring SBackAction::*;

    int Operation, Type;
    void (*Do)(CBaseBack& scene, Record& action);
    // PerformAction reads a null pointer here as an empty name. A row with a Region must also have
    // a Scene, since ChangeObject follows both pointers after testing only Region.
    Par Scene = nullptr, Region = nullptr; // the parameters that name them; none: always this scene

    static const SActionRow* Find(Record& action);

    static void PlayEffect(CBaseBack& scene, CPlayable* effect, Record& action);
    static void StopMorf(CBaseBack& scene, Record& action);
    static void StopCollection(CBaseBack& scene, Record& action);
    static void AddItem(CBaseBack& scene, Record& action);
    static void SetPanelMode(CBaseBack& scene, Record& action);
    static void ShowMessage(CBaseBack& scene, Record& action);
    static void ShowHint(CBaseBack& scene, Record& action);
    static void MoveCamera(CBaseBack& scene, Record& action);
};

// Gives the row for the record's operation and type, or null when the pair has none. The rows are
// static because callers keep the pointer after the return.
const CBaseBack::SActionRow* CBaseBack::SActionRow::Find(Record& action)
{
    using S = CBaseBack;
    using A = Record;
    constexpr Par p1 = &SBackAction::par1, p2 = &SBackAction::par2, p3 = &SBackAction::par3, p4 = &SBackAction::par4;
    // The naming parameters come after those that the action itself uses. Visible for Obj hands
    // par2 to SetObjectVisible, so par3 and par4 name its scene and close-up; Visible for ObjTri
    // leaves par2 free and names them in par2 and par3. Beg and End name only a scene, as their
    // par2 goes to the counter as the region. Mixing up the two pointers of a row would send its
    // records to the wrong place.
    static constexpr SActionRow rows[] = {
        // Objects of a scene or of one of its close-ups
        {Op::Visible, ActionType::Obj, [](S& s, A& a) { s.SetObjectVisible(a.par1, a.par_i1, a.par2); }, p3, p4},
        {Op::Visible, ActionType::ObjTri, [](S& s, A& a) { s.SetObjectOpen(a.par1, a.par_i1); }, p2, p3},
        {Op::VisibleMask, ActionType::Obj,
         [](S& s, A& a) { s.SetObjectsVisibleByPattern(a.par1, a.par_i1, a.par2, a.par_i2, a.par_i3); }, p3, p4},
        {Op::VisibleMask, ActionType::ObjTri,
         [](S& s, A& a) { s.SetObjectsOpenByPattern(a.par1, a.par_i1, a.par_i2, a.par_i3); }, p2, p3},
        {Op::Update, ActionType::Obj, [](S& s, A& a) { s.SetObjectUpdate(a.par1, a.par_i1); }, p2, p3},
        {Op::Render2D, ActionType::Obj, [](S& s, A& a) { s.SetObjectRender2D(a.par1, a.par_i1); }, p2, p3},
        {Op::TopRender, ActionType::Obj, [](S& s, A& a) { s.SetObjectLayer(a.par1, a.par_i1); }, p2, p3},
        {Op::LoadTexture, ActionType::Obj, [](S& s, A& a) { LoadTexture(s.GetStaticObject(a.par1), a); }},
        {Op::Sinhronize, ActionType::Sadanie_complex, [](S& s, A&) { s.Zones->SyncHogList(); }},

        // Counters of things left to do
        {Op::Run, ActionType::Beg, [](S& s, A& a) { s.DecBegCount(a.par2); }, p1},
        {Op::Run, ActionType::End, [](S& s, A& a) { s.DecRestCount(a.par2); }, p1},

        // Sounds
        {Op::Run, ActionType::Sound, [](S& s, A& a) { s.Sounds->Run(a); }},
        {Op::Run, ActionType::Musik, [](S& s, A& a) { s.Sounds->Run(a); }},
        {Op::Run, ActionType::AmbientSound, [](S& s, A& a) { s.Sounds->Run(a); }},
        {Op::Stop, ActionType::Sound, [](S& s, A& a) { s.Sounds->Stop(a); }},
        {Op::Stop, ActionType::Musik, [](S& s, A& a) { s.Sounds->Stop(a); }},
        {Op::Stop, ActionType::AmbientSound, [](S& s, A& a) { s.Sounds->Stop(a); }},

        // Things found, and their pop-ups
        {Op::Add, ActionType::Predmet, AddItem},
        {Op::Stop, ActionType::Morf, StopMorf},
        {Op::Stop, ActionType::Collection, StopCollection},
        {Op::Open, ActionType::PageVHBook, [](S& s, A& a) { AddBookPage(s.Episode, a); }},
        {Op::Add, ActionType::Dnevnik, [](S&, A& a) { AddDiaryNote(a); }},
        {Op::Add, ActionType::Goal, [](S&, A& a) { ChangeGoal(a, GoalActive); }},
        {Op::Delete, ActionType::Goal, [](S&, A& a) { ChangeGoal(a, GoalDone); }},
        {Op::Add, ActionType::MapLocation, [](S&, A& a) { TempPlayer.AddMapLocationState(a.par1, a.par_i1); }},
        {Op::Update, ActionType::MapLocation, [](S&, A& a) { TempPlayer.SetMapLocationState(a.par1, a.par_i1); }},
        {Op::Delete, ActionType::MapLocation, [](S&, A& a) { TempPlayer.RemoveMapLocationState(a.par1); }},

        // Panel, dialogs, texts
        {Op::Run, ActionType::GamePanel, SetPanelMode},
        {Op::Add, ActionType::Dialog, [](S&, A& a) { StartDialog(g_pGamePanel, a); }},
        {Op::Run, ActionType::Dialog, [](S&, A& a) { ResumeDialog(g_pGamePanel, a); }},
        {Op::Add, ActionType::DialogHelpMessage, [](S&, A& a) { StartDialog(g_pHelpMessageWindow, a); }},
        {Op::Run, ActionType::DialogHelpMessage, [](S&, A& a) { ResumeDialog(g_pHelpMessageWindow, a); }},
        {Op::Run, ActionType::HelpMessage, ShowMessage},
        {Op::Close, ActionType::HelpMessage, [](S&, A&) { CloseHelpMessage(); }},
        {Op::Run, ActionType::Tips, ShowTipOf},
        {Op::Run, ActionType::HintText, [](S& s, A& a) { s.ShowHintText(a.par1); }},
        {Op::Stop, ActionType::HintText, [](S& s, A& a) { s.HideHintText(a.par1); }},
        {Op::Run, ActionType::Hint, ShowHint},

        // What holds the player's hand for a moment
        {Op::Run, ActionType::Wait, [](S& s, A& a) { s.Queue->AddWait(a.par_f1, a.par1); }},
        {Op::Run, ActionType::Overlay, [](S& s, A&) { s.Queue->AddDarkness(true); }},
        {Op::Stop, ActionType::Overlay, [](S& s, A&) { s.Queue->AddDarkness(false); }},
        {Op::Run, ActionType::Camera, MoveCamera},

        {Op::Add, ActionType::NamedValue, [](S& s, A& a) { s.NamedValues[a.par1] = a.par_f1; }},
        {Op::Delete, ActionType::NamedValue, [](S& s, A& a) { s.NamedValues.erase(a.par1); }},
    };
    return kvt::FindIf(rows, [&](const SActionRow& row) { return Is(action, row.Operation, row.Type); });
}

// Returns 1 for whatever is dealt with here, otherwise the episode's answer. Without an episode, a
// record that nobody here can take also counts as done.
int CBaseBack::PerformAction(const SBackAction& action, int type)
{
    if (const FFindEffect find = GetEffectFinder(action))
    {
        // An effect is sought in this scene only, and a name that is not found still ends the
        // record here: the episode does not get it.
        SActionRow::PlayEffect(*this, find(*this, action.par1), action);
        return 1;
    }
    const SActionRow* row = SActionRow::Find(action);
    const auto name = [&](SActionRow::Par par) { return par ? action.*par : std::wstring(); };
    // Choose is asked only after IsCalled has accepted the scene's name. Null from either step, or
    // from a missing row, leads to the episode below.
    CBaseBack* scene = row && IsCalled(name(row->Scene)) ? Choose(name(row->Region)) : nullptr;
    if (!scene)
    {
        return Episode ? Episode->ExecuteAction(action, type, false) : 1;
    }
    if (type == RunType::Run || !StartsSound(action)) // nobody would hear it: the scene is being left
    {
        row->Do(*scene, action);
    }
    // Also reached when a sound was skipped, so that the episode does not start it instead.
    return 1;
}

// The result tells whether the record is of a kind that can name a close-up, not whether something
// changed: it is true even when find gives no scene. Beg and End records have no Region and yield
// false.
bool CBaseBack::ChangeObject(const SBackAction& action, const FFindScene& find)
{
    const SActionRow* row = SActionRow::Find(action);
    if (!row || !row->Region)
    {
        return false;
    }
    if (CBaseBack* scene = find(action.*row->Scene, action.*row->Region))
    {
        row->Do(*scene, action);
    }
    return true;
}

// ---- Effects and pop-ups

void CBaseBack::SActionRow::PlayEffect(CBaseBack& scene, CPlayable* effect, Record& action)
{
    // A record for an effect that the scene lacks does nothing, and PerformAction still reports it
    // as done.
    if (!effect)
    {
        return;
    }
    if (action.Operation == Op::Stop)
    {
        effect->StopMode(action.par_i1);
    }
    if (action.Operation == Op::Render2D)
    {
        effect->SetRenderModel(action.par_i1 != 0);
    }
    const bool plays = action.Operation == Op::Run;
    // Add only sets the target model, while Run sets it and then plays. With an empty par2 the
    // effect keeps the target it had, so an Add record can prepare a later Run.
    if ((plays || action.Operation == Op::Add) && !action.par2.empty())
    {
        effect->SetTargetModel(scene.GetObjectByName(action.par2));
    }
    if (plays)
    {
        // Only this class is made visible by being played; the other effects need a Visible record
        // of their own if they are hidden.
        if (action.Type == ActionType::Animation)
        {
            scene.SetObjectVisible(action.par1, 1);
        }
        effect->PlayMode(action.par_i1);
    }
}

// A fidget was caught: it blinks and fades, and its notice flies off from there.
void CBaseBack::SActionRow::StopMorf(CBaseBack& scene, Record& action)
{
    kvtgame::CBaseGeometryObject* object = scene.GetObjectByName(action.par1);
    if (!object)
    {
        return;
    }
    auto* fidget = dynamic_cast<CMorfing*>(object);
    // An object of another class has no found effect to play, but its notice still flies, starting
    // from the object's own position.
    if (fidget)
    {
        fidget->PlayFoundEffect();
    }
    // Set only once the object is known. RenderSwirls draws the flight while this is true and
    // clears it when the window is gone or reports the end.
    scene.MorphEffect = true;
    if (g_pGhostObjectMove)
    {
        g_pGhostObjectMove->StartOverlay(fidget ? fidget->GetModelPosition3D() : object->GetPosition3D(), object);
        g_pGhostObjectMove->Show(scene.Episode);
    }
}

// Unlike StopMorf, this goes on without the object: the flag is set and the window shown all the
// same, and only the flight from the object's place is left out.
void CBaseBack::SActionRow::StopCollection(CBaseBack& scene, Record& action)
{
    scene.CollectionEffect = true;
    if (!g_pCollectionMove)
    {
        return;
    }
    kvtgame::CBaseGeometryObject* object = scene.GetObjectByName(action.par1);
    // With -1 in par_i1 no flight starts, even if the object exists; Show below still receives the
    // -1.
    if (object && action.par_i1 != -1)
    {
        g_pCollectionMove->StartOverlay(object->GetPosition3D(), object);
    }
    g_pCollectionMove->Show(scene.Episode, action.par_i1);
}

// ---- Items, panel, texts

void CBaseBack::SActionRow::AddItem(CBaseBack& scene, Record& action)
{
    if (kvt::EqualNoCase(action.par2, L"after_hog")) // with the next frame of the scene behind this one
    {
        SProgressInfo& progress = TempPlayer.GetCurrentProgress();
        // There is one place for a waiting item: a second such record replaces the first if that
        // has not been taken yet.
        progress.PendingPredmet = action.par1;
        progress.PendingPredmetCount = action.par_i1;
        progress.PendingPredmetTotal = action.par_i2;
    }
    else if (scene.Episode)
    {
        // Goes straight to the episode. Through PerformAction the record would meet this same row
        // again and never end.
        scene.Episode->ExecuteAction(action, RunType::Run, false);
    }
}

void CBaseBack::SActionRow::SetPanelMode(CBaseBack& scene, Record& action)
{
    // What goes on under a close-up in her hand, and may end there, does not take the panel from its puzzle.
    if (!g_pGamePanel || (scene.IsCovered() && g_pGamePanel->Shows().Play == SPanelMode::Solve))
    {
        return;
    }
    g_pGamePanel->SetMode(action.par1, action.par2, action.par3, action.par4);
    // Comes after SetMode, so that the zones are judged by the new mode of the panel.
    scene.Zones->UpdatePushZones();
}

void CBaseBack::SActionRow::ShowMessage(CBaseBack& scene, Record& action)
{
    CHelpMessageWindow* window = g_pHelpMessageWindow;
    // A message already on show is not started again. par_i2 is not compared, so a record that
    // differs only there changes nothing.
    if (window && !window->IsSameMessage(action.par_i1, action.par1, action.par2, action.par3))
    {
        window->Show(scene.Episode, action.par_i1, action.par1, action.par2, action.par3, action.par_i2);
    }
}

void CBaseBack::SActionRow::ShowHint(CBaseBack& scene, Record& action)
{
    // Old particles stop even if the name below turns out to be unknown.
    if (g_pGamePanel)
    {
        g_pGamePanel->StopHintParticles();
    }
    const int entry = scene.FindEntry(action.par1);
    if (entry < 0)
    {
        return;
    }
    if (scene.Episode)
    {
        scene.Episode->CloseGlobalRegion(); // it would cover the place
    }
    scene.ShowHint(entry, nullptr, CHintSearch::FirstMarker, true);
}

// Zoom and hole are given in percent: par_i1 = 150 becomes 1.5. The cast to float comes before the
// division, or 150 / 100 would give 1. A speed of 0, as in a record that leaves it out, means 1.
void CBaseBack::SActionRow::MoveCamera(CBaseBack& scene, Record& action)
{
    const CCameraTravel::STrip trip{.Point = {action.par_f1, action.par_f2, action.par_f3},
                                    .Zoom = float(action.par_i1) / 100,
                                    .Hole = float(action.par_i2) / 100,
                                    .Speed = action.par_f4 == 0 ? 1 : action.par_f4};
    scene.Queue->AddTrip(action.par2, action.par1, trip);
}
