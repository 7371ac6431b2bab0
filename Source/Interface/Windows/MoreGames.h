#pragma once

#include "Cursor.h"
#include "Interface/WindowKit/WindowTween.h"
#include "Interface/Windows/Carousel.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Objects/StaticObject3D.h"

// More games, one on each page of a carousel. Arrows, a drag or a click on a page at the side turn it; a click on the
// page in the centre opens its link, if it has one. The main menu opens it, and steps and draws it while it is visible.
class CMoreGames : public kvtgame::CGUIForm
{
public:
    using CGUIForm::Load;
    int32_t Load(const std::wstring& file, unsigned flags) override; // fails in a language without a file of links
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int ReInitLayout() override;
    void ReLoadTexts() override;
    void SetAlpha(float alpha) override;

    void Open();
    void Close();
    bool IsMoving() const { return GetVisible() && (Tween.Running() || Carousel.IsTurning()); }

private:
    struct SPage // any of its widgets may be missing
    {
        kvtgame::CGUIBaseObject *Button, *ActiveMark, *InactiveMark;
        bool Framed; // under the cursor
        std::wstring Link;
    };

    void LoadPages(const TiXmlElement* component);
    int GeneratePages(const TiXmlElement* first);
    void ReadPage(const TiXmlElement* description);
    bool LoadLinks();

    void UpdateAtRest(float dt, Cursor cursor);
    void UpdateHover(float dt, Cursor cursor);
    bool IsOverButton(Cursor cursor) const;
    void OnPointerUp(Cursor cursor);
    int FindPage(Cursor cursor) const; // -1: none
    void FollowCarousel();
    void RenderLayer(int layer);

    std::vector<SPage> Pages;
    CCarousel Carousel;
    WindowTween Tween{.from = {0, 0, 512}, .to = {-600, 0, 0}};
    std::optional<kvtmath::Vec3> DragStart;
    std::unique_ptr<kvtgame::CGUIBaseObject> HoverFrame;
    kvtgame::CStaticObject3D Dimmer, ShadowBig, ShadowSmall;
};

inline CMoreGames* g_pMoreGames = nullptr;
