#pragma once

#include "Levels/3-HideAndSeek/Level_14_MG2_1.h"
#include "Levels/SceneKit/Pieces.h"

#include <string>
#include <vector>

// The first of the four rooms: a door hangs from the beam of great scales, and weights in the pan lift it. Which of
// them lie there is what the script's zones say. Each spot is seen: pan and needle go down by it.
class CLevel_14_MG2_1Scales : public CLevel_14_MG2_1
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    struct SLoad // a weight in the pan, with its hit mesh
    {
        std::wstring Name;
        kvtgame::CBaseGeometryObject *Model = nullptr, *Mesh = nullptr;
        float Width = 0, Place = 0; // from the middle of the pan
    };

    void HangUp();
    void Weigh();
    float GetRest() const; // the angle at which the beam would stand still
    void Swing(float dt);
    void Shuffle(float farthest); // the loads stand side by side
    void Place() const;

    SPiece Beam, Needle, Door;
    SPiecePair Pan;
    std::vector<SLoad> Loads;
    float Angle = 0, Velocity = 0; // radians from where the empty scales stand, counter-clockwise
    float OpenFor = 0;             // seconds
};
