#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/5-FarLight/LogStroke.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>

// Barnaby's study, and the log that opens over it. Callers sign the log by joining its dots to the sign of the light.
class CLevel_29 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    enum class EState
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
    void Begin(EState state, float rate);
    void StartSkip();

    void UpdateInput(float dt, const Pointer& pointer);
    void MovePen(int dot);
    void EndState();

    float GetLineStrength(int line) const; // 0 to 1
    void RenderLog() const;
    void RenderDot(int index, float pageAlpha) const;

    LogStroke Stroke;
    SCloseBookButton CloseButton;
    SPiece Book;
    std::array<SDot, LogStroke::DotCount> Dots;
    std::array<SDotLine, LogStroke::LineCount> Lines;
    EState State = EState::Shut;
    Flight Progress; // of the state
    int ChangingLine = kvt::None;
};
