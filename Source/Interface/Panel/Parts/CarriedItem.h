#pragma once

#include "Interface/Panel/Parts/PanelTools.h"
#include "Tavo/Objects/Borrowed.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <vector>

// What hangs on the cursor: an item from one of the panel's rows, or an object of the scene, which flies home when the
// player lets go of it. The panel decides when something is taken or put back, and tells the story.
class CCarriedItem
{
public:
    const std::wstring& GetName() const { return Name; } // empty: nothing is carried
    bool IsSceneObject() const { return Model && !FromPanel; }

    void TakeFromPanel(Str name, kvtgame::CStaticObject3D& model);
    // Without a model only the name is carried. A click on the source, its hit mesh, puts it back.
    void TakeFromScene(Str name, kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* source);
    void SendHome(); // starts the flight of a scene object; Drop follows
    void Drop();     // the cursor is empty
    void Reset();    // also ends the flights

    bool IsClickedHome(const kvtmath::Vec3& cursorPoint); // once a frame; where the scene object was taken
    void UpdateFlights(float dt);
    void Render(const kvtmath::Vec3& point) const; // of the screen
    void RenderFlights() const;
    void RenderLiftedObject(float pulsePhase) const; // for fingers

private:
    struct SReturnFlight
    {
        kvtgame::Borrowed<kvtgame::CStaticObject3D> Model;
        kvtmath::Vec3 Start, Home;
        float Time = 0; // 0 to 1
    };

    std::wstring Name;
    kvtgame::Borrowed<kvtgame::CStaticObject3D> Model;
    kvtgame::Borrowed<kvtgame::CTriangleObject3D> Source;
    kvtmath::Vec3 HomePos;
    bool FromPanel = false;
    bool IgnoreNextRelease = false; // the click that took it has not ended yet
    std::vector<SReturnFlight> ReturnFlights;
};
