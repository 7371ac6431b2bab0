/*
 * Runs one model through a list of pictures by swapping its texture. Load collects the pictures
 * and turns frames a second into passes a second, with the direction as the sign; Update moves
 * Phase and picks the picture; Render sets the alpha afresh from tint and object. Stop resets
 * Phase without touching the texture.
 */
#include "Objects/source/ROAnimTextureLoop.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

int32_t CROAnimTextureLoop::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    constexpr int MostFrames = 32;
    Release();
    kvtgame::CStaticObject3D* model = AddModel(properties, modelFile, flags);
    if (!model)
    {
        return 0;
    }
    int count = 0, direction = 1;
    std::wstring before, after;
    kvt::Read(properties, "CountKadr", count);
    kvt::Read(properties, "Napr", direction);
    kvt::Read(properties, "TextreName", before);
    kvt::Read(properties, "TextreName2", after);
    for (int number = 1; number <= std::min(count, MostFrames); ++number)
    {
        // Two digits at least: "Steam_", 3 and ".png" give "Steam_03.png".
        const std::wstring file = kvt::Format(L"%s%.2d%s", before, number, after);
        if (AddPicture(file, flags).IsEmpty())
        {
            kvtcore::LogWarning(L"There is no picture %s", file);
            // Pictures after a gap are left out; the loop runs with those before it.
            break;
        }
    }
    float framesPerSecond = float(Pictures.size());
    kvt::Read(properties, "CountKadrSek", framesPerSecond);
    // 16 pictures at 8 a second make half a pass a second, or -0.5 backwards.
    Rate = Pictures.empty() ? 0 : (direction < 0 ? -framesPerSecond : framesPerSecond) / float(Pictures.size());
    Phase = 0;
    Run.Read(properties);

    uint32_t tint = 0xFFFFFFFF;
    kvt::ReadColor(properties, "Color", tint);
    const auto channel = [tint](int shift) { return float(tint >> shift & 0xFF) / 255; };
    model->GetMesh().SetColor(channel(16), channel(8), channel(0));
    TintAlpha = channel(24);
    ReadRenderSetting(properties, "Material", *model);
    SaveHome();
    return 0;
}

int CROAnimTextureLoop::Update(float dt, kvtgame::CMouseCursor*)
{
    if (Run.Moves() && !Pictures.empty())
    {
        Phase += Rate * dt;
        // Wraps both ways: 1.1 becomes 0.1, and -0.1 becomes 0.9.
        Phase -= std::floor(Phase);
        // Rounding can leave Phase at 1, hence the limit on the index.
        GetModel()->SetTexture(Pictures[std::min(size_t(Phase * float(Pictures.size())), Pictures.size() - 1)]);
    }
    return 0;
}

int CROAnimTextureLoop::Render()
{
    if (kvtgame::CStaticObject3D* model = GetModel())
    {
        model->SetAlpha(TintAlpha * GetAlpha());
        model->Render();
    }
    return 0;
}

void CROAnimTextureLoop::Stop(int mode)
{
    Run.Stop(mode);
    Phase = 0;
}
