/*
 * Runs a log page on which a pen goes from dot to dot, adding lines or taking them away, until the
 * sign is complete. Stroke holds the state; UpdateLogic passes time and pointer to StepLog, which
 * lets the pictures catch up with Stroke before it reads a press or ends the puzzle. Skip just
 * puts the finished stroke in place, so it comes to its end by the same path. RenderEntry draws
 * the page right after the anchor object.
 */
#include "Levels/5-FarLight/Level_29.h"

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Scene.h"

using kvt::None;

namespace {

const SceneClass<CLevel_29> Joins{L"Back_29.xml"};

constexpr auto Active = L"active_minigame_b29_back"; // active: the log lies open
constexpr auto Anchor = L"A_PuhLetaet_03";

constexpr int StepsBetweenWords = 12; // of the pen, after which somebody can no longer look on

constexpr float HerRate = 3, SkipRate = 1; // lines a second
constexpr float RestAlpha = 0.75f;         // of dots and lines
constexpr GlowRule Glow{2, 3, 1 - RestAlpha};
constexpr kvtmath::Vec3 Ink{0.11f, 0.14f, 0.42f};
constexpr float PenInk = 0.85f, NeighbourInk = 0.5f, NeighbourScale = 0.4f;

bool IsLogOpen()
{
    return IsOpen(Active);
}

}

int CLevel_29::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_start_minigame_b29_back", [this] { Open(); }},
                     {L"a_skip", [this] { Skip(); }},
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
        Lines[i] = {{{{Model(*this, L"A_2Zasvet%d", i + 1)}, {Model(*this, L"A_1Zasvet%d", i + 1)}}}};
    }
    Restart();
    SetCustomRender(Anchor, 1);
}

void CLevel_29::Restart()
{
    // Steps and the ink of the dots are left alone: the count runs on, and FollowPen takes the ink
    // away.
    Stroke = {};
    Signed = false;
    PenRate = HerRate;
    DotsShown = 1;
    for (SDotLine& line : Lines)
    {
        line.Strength = 0;
    }
    CloseButton.Hover = false;
}

void CLevel_29::Open()
{
    Restart();
    DotsShown = 0;
}

void CLevel_29::Skip()
{
    if (IsLogOpen() && !Signed)
    {
        Restart();
        Stroke = LogStroke::Signed();
        // Set after Restart, which puts HerRate back. The lines of the sign fade in together, in
        // one second instead of a third.
        PenRate = SkipRate;
    }
}

void CLevel_29::UpdateLogic(float dt, Cursor cursor)
{
    if (IsLogOpen() && !Signed)
    {
        StepLog(dt, Pointer(*this, FreeCursor(*this, cursor)));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

// While the dots come, or the pen writes, no press is read.
void CLevel_29::StepLog(float dt, const Pointer& pointer)
{
    Approach(DotsShown, 1, dt);
    // FollowPen stands first so that it runs while the dots still appear; as the second operand it
    // would be skipped until then.
    if (FollowPen(dt) || DotsShown < 1)
    {
        return;
    }
    if (!Stroke.IsSign())
    {
        UpdateInput(dt, pointer);
    }
    else
    {
        // Reached when the last line has finished changing. Signed stops further updates and
        // skips, so the two actions aren't run again until a Restart clears it.
        Signed = true;
        RunAction(L"a_anim_action_1");
        RunAction(L"a_win_minigame_b29_back");
    }
}

bool CLevel_29::FollowPen(float dt)
{
    for (int i = 0; i < std::ssize(Dots); i++)
    {
        Approach(Dots[i].Ink, i == Stroke.GetPen(), PenRate * dt);
    }
    bool writes = false;
    for (int i = 0; i < std::ssize(Lines); i++)
    {
        const float target = Stroke.IsDrawn(i) ? 1 : 0;
        Approach(Lines[i].Strength, target, PenRate * dt);
        // Tested after Approach, so the frame in which the last line gets there already counts as
        // done. The ink of the dots doesn't hold up a press.
        writes |= Lines[i].Strength != target;
    }
    return writes;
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
    const int line = Stroke.MoveTo(dot);
    // IsDrawn is asked after the move, so it tells whether the line was added or taken away.
    PlaySound(line == None           ? L"B29_Aktivirovali_pervuyu_tochku"
              : Stroke.IsDrawn(line) ? L"B29_Dobavilas_liniya"
                                     : L"B29_Ubralas_liniya");
    // This falls on the 12th step, the 24th and so on; a step that completes the sign is counted
    // but brings no remark.
    if (++Steps % StepsBetweenWords == 0 && !Stroke.IsSign())
    {
        Comment(*this, L"wrong");
    }
}

// ---- Drawing

void CLevel_29::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor) && IsLogOpen())
    {
        RenderLog();
    }
}

void CLevel_29::RenderLog() const
{
    CloseButton.Render();
    if (Signed)
    {
        return;
    }
    const float pageAlpha = Book.Object ? Book.Object->GetAlpha() : 1;
    for (const SDotLine& line : Lines)
    {
        for (const SPiece& layer : line.Layers)
        {
            if (line.Strength > 0)
            {
                layer.SetAlpha(line.Strength * RestAlpha * pageAlpha);
                layer.Render();
            }
        }
    }
    for (int i = 0; i < std::ssize(Dots); i++)
    {
        RenderDot(i, pageAlpha);
    }
}

// The pen's dot is full of ink, and those that it can reach have a drop of it.
void CLevel_29::RenderDot(int index, float pageAlpha) const
{
    const SDot& dot = Dots[index];
    if (!dot.Object)
    {
        return;
    }
    // With DotsShown at 0.5 a dot has 0.5; from 0.75 on it stays there, and only Glow lifts it
    // higher.
    dot.SetAlpha((std::min(DotsShown, RestAlpha) + dot.Glow) * pageAlpha);
    dot.Render();
    dot.Object->RenderColor(Ink.x, Ink.y, Ink.z, dot.Ink * PenInk * pageAlpha);
    if (Stroke.GetPen() != None && Stroke.CanReach(index))
    {
        // The dot's own model is drawn small and then set back to 1, or its next full drawing
        // would be small too.
        ScaleAll(NeighbourScale, dot.Object);
        dot.Object->RenderColor(Ink.x, Ink.y, Ink.z, NeighbourInk * pageAlpha);
        ScaleAll(1, dot.Object);
    }
}
