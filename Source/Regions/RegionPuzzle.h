#pragma once

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"
#include "Regions/BaseRegion.h"

#include <vector>

// The frame of a close-up with a puzzle or a mechanism in it. It sorts what the scene core tells a class into the few
// things that such a class does: start, skip, reset, a step with the pointer, and drawing its pieces.
class CRegionPuzzle : public CBaseRegion
{
public:
    int OnActionEvent(Str name, int type) override;
    void RenderEntry(SBackObject& entry) override;
    void UpdateLogic(float dt, Cursor cursor) override;

protected:
    // An object of the scene, at whose place in the drawing order the class draws its pieces.
    struct Anchor
    {
        const wchar_t* Name;
        enum
        {
            After,
            Before,
            Alone // the object itself is not drawn
        } Pieces = After;
    };

    explicit CRegionPuzzle(std::vector<Anchor> anchors) : Anchors(std::move(anchors)) {}

    virtual void Start() = 0; // at every opening: the objects are new
    virtual void Skip() {}    // these two only while it is on show
    virtual void Reset() {}
    virtual void Event(Str) {} // every other name; also while it is closed, when it may have no objects
    virtual void Step(float /*dt*/, const Pointer&) {} // while it stands open; the pointer may be empty
    virtual void DrawPieces(const Anchor&) {}

private:
    void Begin();

    std::vector<Anchor> Anchors;
};
