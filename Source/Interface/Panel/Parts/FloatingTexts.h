#pragma once

#include "Interface/Panel/Parts/HogWords.h"
#include "Tavo/Objects/Borrowed.h"
#include "Tavo/Objects/StaticObject3D.h"

class CBaseBack;

// The farewell of a found hidden object: it swells and flashes while its word is crossed out, then both fade. The word
// list has already moved on, so each farewell has its own copy of the word.
class CFloatingTexts
{
public:
    void Load(unsigned flags);

    // The owner is the close-up in which it was found; null: the scene itself.
    void Add(const CHogWords::SHogWord& word, kvtgame::CStaticObject3D* object, const CBaseBack* owner);
    void SetHighlight(const CBaseBack* region, float alpha); // what was found there fades with it
    void Forget(const CBaseBack* owner);
    void Clear() { Texts.clear(); }

    void Update(float dt);
    void Render(float slideOffset, bool withWords);

private:
    struct SFloatingText
    {
        std::unique_ptr<kvtgame::CGUILabel> Label;
        kvtgame::Borrowed<kvtgame::CStaticObject3D> Object;
        const CBaseBack* Owner = nullptr; // only compared
        float Time = 0;                   // seconds
    };

    static void RenderObject(kvtgame::CStaticObject3D& object, float time, float alpha);
    void RenderCross(const kvtgame::CGUILabel& label, float drawn, float alpha);
    void RenderStroke(const kvtmath::Vec3& from, const kvtmath::Vec3& way, float drawn, float alpha);

    std::vector<SFloatingText> Texts;
    kvtgame::CStaticObject3D LineModel;
    const CBaseBack* HighlightId = nullptr;
    float HighlightAlpha = 0;
};
