#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"

#include <array>

// The greenhouse: seven glow-caps grow half hidden on old furniture. One that is clicked fades from its place and comes
// up in the basket; it is won when all lie there.
class CLevel_23_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SMushroom : SOverlayPiece
    {
        SPiece Patch; // its pool of light
        SPiece InBasket;
        bool Picked = false;

        void Show(float way) const; // 0: it grows, 0.5: it is nowhere, 1: it lies in the basket
        void Pick();
    };

    void Start();
    void Skip();
    void RequestReset();
    void BuildPieces();
    void ResetMushrooms();

    void Step(float dt, const Pointer& pointer);
    void UpdateHover(float dt, const Pointer& pointer);
    void UpdatePick(float dt);
    void UpdateSkip(float dt);
    void CheckWin();

    void RenderGrowing() const;
    void RenderBasket() const;

    std::array<SMushroom, 7> Mushrooms;
    SPiece Front;             // what lies over the mushrooms in the basket
    int Current = kvt::None;  // under the pointer, or being picked
    Flight Picking, Skipping; // the way into the basket: of the current one, of all that are left
    bool Started = false, Over = false, ResetWanted = false;
};
