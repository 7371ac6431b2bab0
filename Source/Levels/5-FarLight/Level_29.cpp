#include "Levels/5-FarLight/Level_29.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Scene.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CLevel_29> Joins{L"Back_29.xml"};

constexpr auto Active = L"active_minigame_b29_back"; // active: the log lies open
constexpr auto Anchor = L"A_PuhLetaet_03";

constexpr float AppearRate = 1, LineRate = 3, SkipRate = 1; // in a second
constexpr float RestAlpha = 0.75f;                          // of dots and lines
constexpr GlowRule Glow{2, 3, 1 - RestAlpha};
constexpr float PenGreen = 0.45f, NeighbourGreen = 0.65f, NeighbourScale = 0.45f;

bool IsLogOpen()
{
    return FindValue(Active) == ZoneActive;
}

}

int CLevel_29::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_start_minigame_b29_back", [this] { Begin(EState::DotsAppear, AppearRate); }},
                     {L"a_skip", [this] { StartSkip(); }},
                     {L"a_reload_minigame", [this] { Restart(); }}});
}

void CLevel_29::Start()
{
    TapCamera(*this);
    CloseButton = {Mesh(*this, L"T_B29CloseBook"), Model(*this, L"S_B29CloseBook_sel"),
                   Model(*this, L"S_B29CloseBook_def")};
    Book = {GetStaticObject(L"Back")};
    for (int i = 0; i < std::ssize(Dots); i++)
    {
        Dots[i] = {{Model(*this, L"A_Toshki%d", i + 1)}, Mesh(*this, L"TM_B29Toshki%d", i + 1)};
    }
    for (int i = 0; i < std::ssize(Lines); i++)
    {
        Lines[i] = {{{Model(*this, L"A_2Zasvet%d", i + 1)}, {Model(*this, L"A_1Zasvet%d", i + 1)}}};
    }
    Restart();
    SetCustomRender(Anchor, 1);
}

void CLevel_29::Restart()
{
    Stroke = {};
    Progress = {};
    CloseButton.Hover = false;
    State = IsLogOpen() ? EState::Waits : EState::Shut;
}

void CLevel_29::Begin(EState state, float rate)
{
    if (IsLogOpen())
    {
        State = state;
        Progress.Start({}, {}, rate);
    }
}

void CLevel_29::StartSkip()
{
    if (State != EState::Skips && State != EState::Signed)
    {
        Stroke = {};
        Begin(EState::Skips, SkipRate);
    }
}

void CLevel_29::UpdateLogic(float dt, Cursor cursor)
{
    if (IsLogOpen())
    {
        const Pointer pointer(*this, FreeCursor(*this, cursor));
        if (Progress.Running() && Progress.Step(Hurry(dt, pointer)))
        {
            EndState();
        }
        if (State == EState::Waits)
        {
            UpdateInput(dt, pointer);
        }
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_29::UpdateInput(float dt, const Pointer& pointer)
{
    if (CloseButton.Update(pointer))
    {
        Restart();
        RunAction(L"a_out_of_mg_b29");
        return;
    }
    for (int i = 0; i < std::ssize(Dots); i++)
    {
        const bool hovered = Stroke.CanReach(i) && pointer.Over(Dots[i].HitMesh);
        StepGlow(Dots[i].Glow, hovered || i == Stroke.GetPen(), dt, Glow);
        if (hovered && pointer.OfferPress(L"cur_click"))
        {
            return MovePen(i);
        }
    }
}

void CLevel_29::MovePen(int dot)
{
    const bool goesBack = dot == Stroke.GetPrevious();
    ChangingLine = Stroke.MoveTo(dot);
    if (ChangingLine == None)
    {
        return Play(L"B29_Aktivirovali_pervuyu_tochku");
    }
    Play(goesBack ? L"B29_Ubralas_liniya" : L"B29_Dobavilas_liniya");
    Begin(EState::DrawsLine, LineRate);
}

void CLevel_29::EndState()
{
    State = State == EState::Skips || Stroke.IsSign() ? EState::Signed : EState::Waits;
    if (State == EState::Signed)
    {
        RunAction(L"a_anim_action_1");
        RunAction(L"a_win_minigame_b29_back");
    }
}

void CLevel_29::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor) && IsLogOpen())
    {
        RenderLog();
    }
}

float CLevel_29::GetLineStrength(int line) const
{
    if (State == EState::Skips)
    {
        return LogStroke::IsInSign(line) ? Progress.T() : 0;
    }
    const float done = State == EState::DrawsLine && line == ChangingLine ? Progress.T() : 1;
    return Stroke.IsDrawn(line) ? done : 1 - done;
}

void CLevel_29::RenderLog() const
{
    CloseButton.Render();
    if (State == EState::Shut || State == EState::Signed)
    {
        return;
    }
    const float pageAlpha = Book.Object ? Book.Object->GetAlpha() : 1;
    for (int i = 0; i < std::ssize(Lines); i++)
    {
        if (const float strength = GetLineStrength(i); strength > 0)
        {
            for (const SPiece& layer : Lines[i])
            {
                layer.SetAlpha(strength * RestAlpha * pageAlpha);
                layer.Render();
            }
        }
    }
    for (int i = 0; i < std::ssize(Dots); i++)
    {
        RenderDot(i, pageAlpha);
    }
}

// The pen's dot is green, and those that it can reach have a small green mark.
void CLevel_29::RenderDot(int index, float pageAlpha) const
{
    kvtgame::CStaticObject3D* dot = Dots[index].Object;
    if (!dot)
    {
        return;
    }
    const float alpha = State == EState::DotsAppear ? std::min(Progress.T(), RestAlpha) : RestAlpha + Dots[index].Glow;
    dot->SetAlpha(alpha * pageAlpha);
    dot->Render();

    const float arrived = State == EState::DrawsLine ? Progress.T() : 1;
    if (index == Stroke.GetPen() || index == Stroke.GetPrevious())
    {
        dot->RenderColor(0, 1, 0, (index == Stroke.GetPen() ? arrived : 1 - arrived) * PenGreen * pageAlpha);
    }
    if (Stroke.GetPen() != None && Stroke.CanReach(index))
    {
        dot->SetScale({NeighbourScale, 1, NeighbourScale});
        dot->SetAlpha(pageAlpha);
        dot->RenderColor(0, 1, 0, NeighbourGreen * pageAlpha);
        dot->SetScale({1, 1, 1});
    }
}
