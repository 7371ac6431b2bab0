/*
 * Slides the picture of one model by an offset, U and V, that grows with time. Load sets speeds
 * and first offset, Update advances the offset while Run allows it, and Render applies it to each
 * draw.
 */
#include "Objects/source/ROMoveTexture.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <cmath>

int32_t CROMoveTexture::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    constexpr int MostDraws = 16;
    Own = {};
    U = V = 0;
    Direction = 1;
    kvt::Read(properties, "Vx", Own.Vu);
    kvt::Read(properties, "Vy", Own.Vv);
    // Read after Vx and Vy, so these names win where both are given.
    kvt::Read(properties, "Vu", Own.Vu);
    kvt::Read(properties, "Vv", Own.Vv);
    kvt::Read(properties, "Dx", U);
    kvt::Read(properties, "Dy", V);
    kvt::Read(properties, "Alpha", Own.Alpha);
    ReadWithin(properties, "AsOverlay", Own.AsOverlay, 0, MostDraws);
    Run.Read(properties);
    if (int play = 0; kvt::Read(properties, "Play", play))
    {
        // Overrides what Run has read; a value other than 1 leaves it standing.
        Run.Running = play == 1;
    }

    if (kvtgame::CStaticObject3D* model = LoadOnlyModel(properties, modelFile, flags))
    {
        ReadRenderSetting(properties, "Material", *model);
        // The picture must repeat, or its edge would smear across the model instead of coming
        // round again.
        model->GetMesh().SetAllTextureClamp(false);
    }
    return 0;
}

void CROMoveTexture::Play(bool backward)
{
    U = V = 0;
    Direction = backward ? -1 : 1;
    Run.Running = true;
    Run.Paused = false;
}

int CROMoveTexture::Update(float dt, kvtgame::CMouseCursor*)
{
    if (Run.Moves())
    {
        // Whole pictures make no difference, so 1.03 becomes 0.03. Going backward the offset stays
        // between -1 and 0.
        U = std::fmod(U + Own.Vu * dt * Direction, 1.f);
        V = std::fmod(V + Own.Vv * dt * Direction, 1.f);
    }
    return 0;
}

int CROMoveTexture::Render()
{
    kvtgame::CStaticObject3D* model = GetModel();
    if (!model)
    {
        return 0;
    }
    // Has to live until the last draw below.
    const TextureShift shift(0, U, V);
    const float alpha = Own.Alpha * GetAlpha();
    if (Own.AsOverlay == 0)
    {
        model->SetAlpha(alpha);
        model->Render();
    }
    for (int draw = 0; draw < Own.AsOverlay; ++draw)
    {
        model->RenderAsOverlay(alpha);
    }
    return 0;
}
