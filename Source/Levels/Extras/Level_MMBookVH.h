#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <memory>
#include <vector>

namespace kvtgame {
class CGUILabel;
}

// Mrs. Lantry's back room: a shelf for each kind of thing that the player gathers, and the Engine's book on a lectern.
// It is a side trip from any place; the panel's arrow leads back.
class CLevel_MMBookVH : public CBaseLevel
{
public:
    struct SCollection
    {
        std::vector<SPiece> Digits; // the shelf with so many things on it; one that is missing keeps its place
        SPiece NameModel;           // lamplight, while the pointer is over the shelf
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        kvtgame::CGUILabel* Label = nullptr;
        std::wstring TextAction; // tells what is looked for; empty: she needs no telling
        int Found = 0, Total = 0;
        float Alpha = 0;
    };

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void UpdateCameraMatrix() override;
    void RenderEntry(SBackObject& entry) override;
    int RenderOverlay() override;
    void ReLoadFormTexts() override;

    const std::vector<SCollection>& GetCollections() const { return Collections; }

private:
    void Start();
    void BuildCollections();
    void WriteCounts();
    bool UpdateBackPortal(Cursor cursor); // true: she leaves
    void UpdateCollections(float dt, const Pointer& pointer);
    void RenderCollections() const;

    std::vector<SCollection> Collections;
    std::unique_ptr<kvtgame::CStaticObject3D> BackPortalModel;
};
