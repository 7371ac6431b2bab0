#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <bitset>

// A pen stroke over three by three dots, which count from 0, row by row. A step to a neighbour draws the line between
// the two, or rubs it out if it is there.
class LogStroke
{
public:
    static constexpr int DotCount = 9, LineCount = 20, None = -1;

    static bool IsInSign(int line);

    bool CanReach(int dot) const; // any dot at first, then the neighbours of the pen
    int MoveTo(int dot);          // the line that it has changed; None at the first dot

    int GetPen() const { return Pen; }
    int GetPrevious() const { return Previous; }
    bool IsDrawn(int line) const { return Drawn[line]; }
    bool IsSign() const; // its lines and no others

private:
    std::bitset<LineCount> Drawn;
    int Pen = None, Previous = None;
};

// Barnaby's study, and the log that opens over it. Callers sign the log by joining its dots to the sign of the light.
class CLevel_29 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    enum class EPhase
    {
        Shut,
        DotsAppear,
        Waits,
        DrawsLine,
        Skips,
        Signed
    };
    struct SDot : SPiece
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        float Glow = 0; // added to its alpha
    };
    using SDotLine = std::array<SPiece, 2>; // its halo and its ink

    void Start();
    void Restart();
    void Begin(EPhase phase, float rate);
    void StartSkip();

    void UpdateInput(float dt, const Pointer& pointer);
    void MovePen(int dot);
    void EndPhase();

    float GetLineStrength(int line) const; // 0 to 1
    void RenderLog() const;
    void RenderDot(int index, float pageAlpha) const;

    LogStroke Stroke;
    SCloseBookButton CloseButton;
    SPiece Book;
    std::array<SDot, LogStroke::DotCount> Dots;
    std::array<SDotLine, LogStroke::LineCount> Lines;
    EPhase Phase = EPhase::Shut;
    Flight Progress; // of the phase
    int ChangingLine = LogStroke::None;
};
