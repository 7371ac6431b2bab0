#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Pieces.h"

#include <vector>

// A piece that is sent from place to place, with all that belongs to it. It knows where it is, so a puzzle goes on when
// a model is missing.
class CFlyingPiece : public SOverlayPiece
{
public:
    CFlyingPiece() = default;
    // It begins at home, not turned: where the drawing has the mesh or, without one, the model. The others (a shadow,
    // the piece in another light) go wherever it goes; its class draws them.
    explicit CFlyingPiece(kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* mesh = nullptr,
                          std::vector<kvtgame::CBaseGeometryObject*> others = {});

    void Put(const kvtmath::Vec3& place);                                                       // ends a flight
    void FlyTo(const kvtmath::Vec3& to, float rate, float hop = 0, Path path = Path::Straight); // as a Flight
    bool Step(float dt);                                                                        // true: it arrives

    bool IsFlying() const { return Way.Running(); }
    const kvtmath::Vec3& GetHome() const { return Home; }
    const kvtmath::Vec3& GetPlace() const { return Place; }

private:
    void Show(const kvtmath::Vec3& place);

    std::vector<kvtgame::CBaseGeometryObject*> Others;
    kvtmath::Vec3 Home, Place;
    Flight Way;
};

struct NothingElse
{
    template <class Piece> void operator()(Piece&) const {}
};

// The whole Move of many puzzles. True: some still fly. Whoever lands may be sent on at once.
template <class Pieces, class Landed = NothingElse> bool FlyAll(Pieces& pieces, float dt, Landed landed = {})
{
    bool fly = false;
    for (auto& piece : pieces)
    {
        if (piece.Step(dt))
        {
            landed(piece);
        }
        fly |= piece.IsFlying();
    }
    return fly;
}
