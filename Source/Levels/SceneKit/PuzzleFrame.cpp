#include "Levels/SceneKit/PuzzleFrame.h"

#include "Levels/MouseOwner.h"
#include "Tavo/Core/Find.h"

#include <type_traits>

bool PuzzleAnchor::Is(Str name) const
{
    return kvt::EqualNoCase(Name, name);
}

// A scene offers its names to all its close-ups, and the story some to every scene: the skip of another puzzle must not
// win this one.
template <class Scene> int PuzzleFrame<Scene>::OnActionEvent(Str name, int type)
{
    const auto whilePlayed = [this](void (PuzzleFrame::*act)()) {
        return [this, act] { this->IsOpened() && !IsOver() ? (this->*act)() : void(); };
    };
    // A game goes on with the scene that was on show when it was saved, only to leave it: its lists run without
    // objects.
    const bool mayBegin = this->IsOpened() && this->GetLife() != CBaseBack::ELife::Closing;
    return RunEvent(name, type,
                    {{L"a_back_start", [&] { mayBegin ? Begin() : void(); }},
                     {Rule.SkipName, whilePlayed(&PuzzleFrame::BeginSkip)},
                     {L"a_reload_minigame", whilePlayed(&PuzzleFrame::BeginReset)},
                     {name.c_str(), [&] { Event(name); }}});
}

template <class Scene> void PuzzleFrame<Scene>::Begin()
{
    if constexpr (std::is_same_v<Scene, CBaseLevel>)
    {
        TapCamera(*this, Rule.ViewHeight);
    }
    for (const Anchor& anchor : Anchors)
    {
        this->SetCustomRender(anchor.Name, 1);
    }
    State = EState::Played;
    ResetDue = false;
    Start();
}

template <class Scene> void PuzzleFrame<Scene>::BeginSkip()
{
    State = EState::Skipped;
    if (Rule.Id)
    {
        Complete(Rule.Id);
    }
    if (Rule.SkipSound)
    {
        PlaySound(Rule.SkipSound);
    }
    Skip();
}

template <class Scene> void PuzzleFrame<Scene>::BeginReset()
{
    if (Rule.ResetSound)
    {
        PlaySound(Rule.ResetSound);
    }
    ResetDue = Rule.ResetWaits && Moves;
    if (!ResetDue)
    {
        Reset();
    }
}

template <class Scene> void PuzzleFrame<Scene>::Win()
{
    const bool skipped = std::exchange(State, EState::Won) == EState::Skipped;
    if (Rule.Id)
    {
        Complete(Rule.Id);
    }
    if (!skipped)
    {
        constexpr float quickClicks = 1.5f; // seconds: some more may come, and must not lead her past the end
        OnWin();
        g_MouseOwner.Rest(quickClicks);
    }
    for (const wchar_t* list : Rule.WinLists)
    {
        this->RunAction(list);
    }
}

template <class Scene> bool PuzzleFrame<Scene>::IsActive() const
{
    return !Rule.Active || IsOpen(Rule.Active);
}

template <class Scene> bool PuzzleFrame<Scene>::IsDone() const
{
    return Rule.Active && FindValue(Rule.Active) == ZoneDone;
}

// ---- A frame

template <class Scene> void PuzzleFrame<Scene>::UpdateLogic(float dt, Cursor cursor)
{
    bool stands = true;
    if constexpr (std::is_same_v<Scene, CBaseRegion>)
    {
        stands = this->GetOpenState() == CBaseRegion::Open;
    }
    if (stands)
    {
        const bool hers = !IsOver() && (IsActive() || (Rule.TriedEarly && !IsDone()));
        StepPuzzle(dt, Pointer(*this, hers ? FreeCursor(*this, cursor) : nullptr));
        StepAlways(dt);
    }
    Scene::UpdateLogic(dt, cursor);
}

template <class Scene> void PuzzleFrame<Scene>::StepPuzzle(float dt, const Pointer& pointer)
{
    Moves = Move(dt);
    if (Moves)
    {
        return;
    }
    if (IsWinDue())
    {
        Win();
    }
    else if (!IsOver() && std::exchange(ResetDue, false))
    {
        Reset();
    }
    else
    {
        Step(dt, pointer);
    }
}

template <class Scene> bool PuzzleFrame<Scene>::IsWinDue() const
{
    return IsOver() ? State == EState::Skipped && Rule.WinsAfterSkip : IsActive() && IsSolved();
}

// ---- Its picture

template <class Scene> void PuzzleFrame<Scene>::RenderEntry(SBackObject& entry)
{
    const Anchor* anchor = kvt::FindIf(Anchors, [&](const Anchor& one) { return one.Is(entry.NameModel); });
    if (!anchor || anchor->Pieces == Anchor::After)
    {
        Scene::RenderEntry(entry);
    }
    if (anchor)
    {
        DrawPieces(*anchor);
    }
    if (anchor && anchor->Pieces == Anchor::Before)
    {
        Scene::RenderEntry(entry);
    }
}

template class PuzzleFrame<CBaseLevel>;
template class PuzzleFrame<CBaseRegion>;
