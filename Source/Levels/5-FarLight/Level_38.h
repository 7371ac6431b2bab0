#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/TracedFigure.h"

// The Chart Room, and the star atlas that opens over it: nine stars and fifteen lines, to be traced in one stroke.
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

    TracedFigure Stars;
    SCloseBookButton CloseButton;
};
