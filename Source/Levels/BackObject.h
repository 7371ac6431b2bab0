#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <memory>
#include <string>
#include <vector>

// One entry of a scene's table: what is drawn, what is hit, and the flags that files, zones and scripts set.
struct SBackObject
{
    std::unique_ptr<kvtgame::CBaseGeometryObject> Object; // static model or effect object
    std::unique_ptr<kvtgame::CTriangleObject3D> Triangle; // hit mesh
    std::wstring NameModel, TriangleModel;                // keys of two exact maps
    int Visible = 1, Open = 0;                            // drawn and animated; can be picked
    int ZoneState = 0;                                    // 0 none, 1 active, 3 done
    int Update = 1;                                       // animated, can be picked
    int FollowCamera = 1;                                 // takes the scene matrix of zoom and pan
    int Render2D = 1;
    int TopRender = 0;    // drawn without depth test
    int CustomRender = 0; // drawn through the virtual RenderEntry
    int LayerMark = 0;    // 0 below the panel, 2 above; 1 and 3 the same, as a highlight
    int PickAlways = 0;   // gets the mouse behind others
    int KeepModelMatrix = 0,
        KeepMatrices =
            0;        // own world matrix for the model, for both; KeepMatrices 2 = the mesh is the panel's portal shape
    int Pausable = 0; // paused with the scene
    int Keep = 0;     // an effect object lives on from visit to visit
    int TypeDriven = 0;    // stepped by another object, not by the scene
    float RotateSpeed = 0; // radians per second about y
    float SwingSpeed = 0, SwingAmplitude = 0, SwingOffset[2] = {};
    float SwingBase[3] = {}, SwingPhase[3] = {};
};

struct SBackZone
{
    std::wstring Name;
    int EntryIndex = -1;
};

struct SBackPiece
{
    int Number = 0, EntryIndex = -1;
};

struct SBackComplexZone
{
    std::wstring Name;
    int Lines = 0; // words shown at once; 0: as many as it has pieces
    std::vector<SBackPiece> Pieces;
};
