/*
 * Draws a name ribbon that fits its text, from a centre piece cut to length by two masks and an
 * end piece on either side. Render does all the work on each call: it sets and measures the text,
 * moves the ribbon into view, places the pieces around it and draws them. The world matrix is set
 * separately and must be current by then.
 */
#include "Interface/Windows/Map/MapNamePlate.h"

#include "Interface/Windows/Map/MapLocation.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Render/MaskedPass.h"

using kvtmath::Vec3;

namespace {

// A ribbon at x = 480 with half width 50 would reach 530, so it moves to 450 and ends at 500. The
// left edge is tested last, with x as already moved, so a name too long for the view keeps its
// beginning visible.
float KeepInView(float x, float halfWidth)
{
    constexpr float edge = 512, besideEdge = 500;
    x = x + halfWidth > edge ? besideEdge - halfWidth : x;
    return x - halfWidth < -edge ? halfWidth - besideEdge : x;
}

void Place(const MapModel& model, const Vec3& place)
{
    if (model)
    {
        model->SetPosition3D(place);
    }
}

}

// The result is a reference, hence the static empty string for the case without a text manager.
const std::wstring& CMapNamePlate::GetName(const SMapLocation& location)
{
    static const std::wstring none;
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    if (!texts)
    {
        return none;
    }
    const std::wstring& name = texts->GetText(L"k_map", location.Name);
    return name.empty() ? texts->GetText(L"k_map", location.ModelName) : name;
}

void CMapNamePlate::Load(Str modelFile, kvtgame::CGUILabel* label)
{
    constexpr bool onPixels = false; // else the pieces would come apart
    Label = label;
    Centre = LoadMapModel(modelFile, L"S_BackNameCentre", onPixels);
    Left = LoadMapModel(modelFile, L"S_BackNameLeft", onPixels);
    Right = LoadMapModel(modelFile, L"S_BackNameRight", onPixels);
    LeftMask = LoadMapModel(modelFile, L"S_BackNameLeftAlpha", onPixels);
    RightMask = LoadMapModel(modelFile, L"S_BackNameRightAlpha", onPixels);
}

void CMapNamePlate::UnLoad(unsigned flags)
{
    UnLoadEach(flags, Centre, Left, Right, LeftMask, RightMask);
}

void CMapNamePlate::SetWorldMatrix(const kvtmath::Mat4& world)
{
    MoveEach(world, Centre, Left, Right, LeftMask, RightMask);
}

void CMapNamePlate::Render(const SMapLocation& location, Vec3 place, float alpha)
{
    constexpr float nearer = 10, overlap = 3;
    float width = 0, height = 0;
    if (Label)
    {
        Label->SetText(GetName(location));
        Label->GetTextLenght(width, height);
        place.x = KeepInView(place.x, width / 2);
        Label->SetPosition3D(place);
    }
    Place(Centre, place);
    // For a width of 200 the masks lie at -100 and 100 and the end pieces at -97 and 97, so the
    // ends overlap the centre a little and hide the cut.
    Place(LeftMask, place + Vec3{-width / 2, nearer, 0});
    Place(RightMask, place + Vec3{width / 2, nearer, 0});
    Place(Left, place + Vec3{overlap - width / 2, nearer, 0});
    Place(Right, place + Vec3{width / 2 - overlap, nearer, 0});
    FadeEach(alpha, Centre, Left, Right, Label);

    {
        // The masks must be drawn before the centre they cut. The braces end the pass, so that the
        // end pieces and the label are drawn outside it.
        const kvtcore::CMaskedPass cut;
        ForEachOf([](kvtgame::CStaticObject3D& mask) { mask.RenderTruncateTexture(); }, RightMask, LeftMask);
        RenderEach(Centre);
    }
    RenderEach(Right, Left, Label);
}
