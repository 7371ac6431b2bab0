#pragma once

#include "Tavo/Objects/StaticObject3D.h"

namespace kvtgame {

struct SGUIDefaults;

// The picture of a widget or the frame around a text: a model as it was drawn, or stretched to a size with edges that
// keep theirs, or a plain coloured rectangle. It stands in the frame of its owner, who hands down the matrix.
class CGUIPicture
{
public:
    // Attributes Model, FileModel, Width, Height, Border, Color. False: the element describes no picture.
    bool Load(const TiXmlElement* element, const SGUIDefaults& defaults, unsigned flags);
    // Another model with the same size, border and colour: a look of a button. False: the container has none.
    bool LoadLook(const CGUIPicture& rest, const std::wstring& model, unsigned flags);

    bool IsEmpty() const { return !Loaded; }
    const Vec3& GetPlace() const { return Place; } // of the model in its drawing
    void SetSize(float width, float height);
    float GetWidth() const;
    float GetHeight() const;
    AABBox3 GetBox() const; // in the owner's frame
    CStaticObject3D* GetModel() { return Loaded ? &Model : nullptr; }

private:
    void Stretch(float width, float height);

    CStaticObject3D Model;
    kvtcore::CMesh Drawn; // as loaded, before it was stretched
    std::wstring File;
    Vec3 Place;
    float Border = 0;
    bool Loaded = false;
};

}
