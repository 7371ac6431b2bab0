#pragma once

#include "Tavo/Objects/StaticObject3D.h"

namespace kvtgame {

struct SGUIDefaults;

// The picture of a widget or the frame around a text: a model as it was drawn, or stretched to a size with edges that
// keep theirs, or a plain rectangle, coloured or only there to be clicked. It lies in the frame of its owner, with its
// pivot at the owner's place.
class CGUIPicture
{
public:
    // Attributes Model, FileModel, Width, Height, Border, Hollow, Color. False: the element describes no picture.
    bool Load(const TiXmlElement* element, const SGUIDefaults& defaults, unsigned flags);
    // The model whose name has this suffix, stretched and coloured like this one. Empty: the container has none.
    CGUIPicture LoadLook(const wchar_t* suffix, unsigned flags) const;
    bool LoadModel(const std::wstring& file, const std::wstring& model, unsigned flags, float border = 0);
    bool LoadTexture(const std::wstring& file, unsigned flags); // a loose picture, one unit for each pixel
    void Fill(float width, float height, uint32_t argb);        // a plain rectangle

    bool IsEmpty() const { return !Loaded; }
    const Vec3& GetPlace() const { return Place; } // of the model in its drawing
    AABBox3 GetBox() const;                        // in the owner's frame
    float GetWidth() const { return Width; }
    float GetHeight() const { return Height; }
    void SetSize(float width, float height);
    void SetPart(float t);                     // only this part of the width is there, from the left
    bool SetTexture(const std::wstring& file); // another picture in the same size

    CStaticObject3D* GetModel() { return Loaded ? &Model : nullptr; }
    void LoadDevice(unsigned flags) { Model.Load(flags); }
    void UnLoad(unsigned flags) { Model.UnLoad(flags); }
    void SetRender2D(bool on) { Model.SetRender2D(on); }
    void SetWorldMatrix(const Mat4& owner) { Model.SetWorldMatrix3D(owner); }
    // light: 1 as it is, more brighter, less darker
    void Draw(const Mat4& owner, float alpha, float light = 1, const Vec3& offset = {});

private:
    bool HasColors() const; // false: nothing to see
    void Fit();             // makes the net for size, border, colour and part

    CStaticObject3D Model;
    std::wstring File, Name; // container and model
    Vec3 Place;
    AABBox3 Drawn;                        // the model's rectangle as it was drawn
    float U1 = 0, V1 = 0, U2 = 1, V2 = 1; // its part of the texture
    float Width = 0, Height = 0, Border = 0, Part = 1;
    uint32_t Color = 0; // 0: none given
    bool Loaded = false;
    bool Hollow = false;    // nothing is painted within the border: there the model is clear
    bool HasOwnNet = false; // made by Fit
};

}
