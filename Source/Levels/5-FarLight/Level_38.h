#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/TracedFigure.h"
#include "Levels/SceneKit/TurnByHand.h"

// The Chart Room, and the star atlas that opens over it: nine stars, to be joined by fifteen lines in one stroke. The
// lines are drawn only on the keeper's paper chart on the other page. Since then the sky has turned; so can the chart.
class CLevel_38 : public CBaseLevel
{
public:
    CLevel_38();

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    void Start();
    void Skip();
    void ResetDrawing();
    void HandleInput(float dt, const Pointer& pointer);
    void TurnChart(float dt, const Pointer& pointer);

    TracedFigure Stars;
    SOverlayPiece Chart;
    TurnByHand Turning;
    float Turned = 0;       // since she took it
    float ChartAngle = 0;   // radians, counter-clockwise
    int ChartStepsDone = 0; // where it turns to, likewise
    SPiece ChartFits;       // the figures round chart and sky shine once they stand alike
    float FitsAlpha = 0;
    SCloseBookButton CloseButton;
};
