#include "Interface/Panel/Parts/FloatingTexts.h"

#include "Tavo/Gui/KVTFactory.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::HalfTurn;
using kvtmath::Vec3;

namespace {

struct SPhase
{
    float Start, Length; // seconds

    float Part(float time) const { return std::clamp((time - Start) / Length, 0.0f, 1.0f); }
    float Wave(float time) const { return std::sin(HalfTurn * Part(time)); } // 0, 1, 0
};

constexpr SPhase Swelling{0, 0.5f}, Striking{0.5f, 0.5f}, Fading{1, 1.5f};

}

void CFloatingTexts::Load(unsigned flags)
{
    LoadPanelModel(LineModel, L"S_Line", flags);
}

void CFloatingTexts::Add(const CHogWords::SHogWord& word, kvtgame::CStaticObject3D* object, const CBaseBack* owner)
{
    Texts.push_back({kvtgame::KVTFactory::Clone(word.Label.get()), object, owner});
    if (kvtgame::CGUILabel* label = Texts.back().Label.get())
    {
        label->SetText(word.Text);
    }
}

void CFloatingTexts::SetHighlight(const CBaseBack* region, float alpha)
{
    HighlightId = region;
    HighlightAlpha = alpha;
}

void CFloatingTexts::Forget(const CBaseBack* owner)
{
    std::erase_if(Texts, [&](const SFloatingText& text) { return text.Owner == owner; });
}

void CFloatingTexts::Update(float dt)
{
    for (SFloatingText& text : Texts)
    {
        text.Time += dt;
    }
    std::erase_if(Texts, [](const SFloatingText& text) { return Fading.Part(text.Time) == 1; });
}

void CFloatingTexts::Render(float slideOffset, bool withWords)
{
    for (const SFloatingText& text : Texts)
    {
        const float alpha =
            (text.Owner && text.Owner == HighlightId ? HighlightAlpha : 1) * (1 - Fading.Part(text.Time));
        if (text.Object)
        {
            RenderObject(*text.Object.Get(), text.Time, alpha);
        }
        if (withWords && text.Label)
        {
            RenderAt(text.Label.get(), text.Label->GetSavePos() + Vec3{0, 0, slideOffset}, alpha);
            RenderCross(*text.Label, Striking.Part(text.Time), alpha);
        }
    }
}

// The object belongs to the scene, and is left as it was.
void CFloatingTexts::RenderObject(kvtgame::CStaticObject3D& object, float time, float alpha)
{
    constexpr float swell = 0.25f, flash = 0.5f;
    const Vec3 scale = object.GetScale();
    const float ownAlpha = object.GetAlpha();
    const float size = 1 + swell * Swelling.Wave(time);

    object.SetScale({scale.x * size, scale.y, scale.z * size});
    RenderFaded(&object, alpha);
    object.RenderAsOverlay(flash * Striking.Wave(time) * alpha);
    object.SetScale(scale);
    object.SetAlpha(ownAlpha);
}

// Two strokes from corner to corner, one after the other.
void CFloatingTexts::RenderCross(const kvtgame::CGUILabel& label, float drawn, float alpha)
{
    float width = 0, height = 0;
    label.GetTextLenght(width, height);
    const Vec3 rising{width, 0, height}, falling{width, 0, -height};
    RenderStroke(label.GetPosition3D() - rising / 2, rising, std::min(2 * drawn, 1.0f), alpha);
    RenderStroke(label.GetPosition3D() - falling / 2, falling, 2 * drawn - 1, alpha);
}

void CFloatingTexts::RenderStroke(const Vec3& from, const Vec3& way, float drawn, float alpha)
{
    constexpr float modelLength = 128, thickness = 0.5f;
    if (drawn > 0)
    {
        LineModel.SetDirection3D({-way.z, 0, way.x});
        LineModel.SetScale({std::hypot(way.x, way.z) * drawn / modelLength, 1, thickness});
        RenderAt(&LineModel, from, alpha);
    }
}
