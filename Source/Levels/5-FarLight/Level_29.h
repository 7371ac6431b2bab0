#pragma once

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
    struct SDot : SPiece
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        float Glow = 0; // added to its alpha
        float Ink = 0;  // 1: the pen is here
    };
    struct SDotLine
    {
        std::array<SPiece, 2> Layers; // its halo and its ink
        float Strength = 0;           // 0 to 1
    };

    void Start();
    void Restart();
    void Open();
    void Skip();

    void StepLog(float dt, const Pointer& pointer);
    void UpdateInput(float dt, const Pointer& pointer);
    void MovePen(int dot);
    bool FollowPen(float dt); // true: a line is still being drawn or rubbed out

    void RenderLog() const;
    void RenderDot(int index, float pageAlpha) const;

    LogStroke Stroke;
    SCloseBookButton CloseButton;
    SPiece Book;
    std::array<SDot, LogStroke::DotCount> Dots;
    std::array<SDotLine, LogStroke::LineCount> Lines;
    float DotsShown = 0; // 0 to 1
    float PenRate = 0;   // lines a second
    int Steps = 0;       // of the pen, since she has come in
    bool Signed = false;
};
