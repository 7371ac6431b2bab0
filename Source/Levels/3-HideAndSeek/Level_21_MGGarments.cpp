#include "Levels/3-HideAndSeek/Level_21_MG.h"

#include "Levels/SceneKit/Scene.h"

using kvtmath::Vec3;

namespace {

constexpr const wchar_t* KindNames[] = {L"Shspka", L"Verx", L"Shtanu", L"Sapogi"};
constexpr int FirstHatWithSecond = 3;
constexpr int LanternColumn = 3;

}

void CLevel_21_MG::SGarment::SetPosition3D(const Vec3& place) const
{
    PlaceAll(place, HitMesh, Object, Highlight.Object, Second.Object, SecondHighlight.Object);
}

void CLevel_21_MG::BuildGarments()
{
    for (int i = 0; i < Washing::Count; i++)
    {
        const wchar_t* kind = KindNames[Washing::KindOf(i)];
        const int n = i % Washing::Columns + 1;
        const bool isHat = Washing::KindOf(i) == Washing::Hat;
        const auto look = [&](const wchar_t* ending) { return Model(*this, L"S_%s%d%s", kind, n, ending); };

        SGarment& garment = Garments[i] = {};
        garment.Object = look(L"");
        garment.Highlight = {look(L"Zasvet")};
        garment.Second = {!isHat || n >= FirstHatWithSecond ? look(L"_2") : nullptr};
        garment.SecondHighlight = {!isHat ? look(L"_2Zasvet") : nullptr};
        garment.HitMesh = Mesh(*this, L"TM_B21MG%s%d", kind, n);
        garment.First = garment.GetPositionXZ();
    }
    ResetGarments();
}

// When it is done, Father's things are the script's to show.
void CLevel_21_MG::RenderHanging(bool tops) const
{
    for (int i = 0; i < Washing::Count; i++)
    {
        const bool isAway = i == Selected || i == Target || (State == EState::Done && Washing::IsFathers(i));
        if (!isAway && (Washing::KindOf(i) == Washing::Top) == tops)
        {
            RenderPlain(i);
        }
    }
}

void CLevel_21_MG::RenderPlain(int garment) const
{
    const SGarment& looks = Garments[garment];
    IsLit(garment) && Washing::KindOf(garment) != Washing::Hat ? looks.Second.Render() : looks.Render();
}

void CLevel_21_MG::RenderSelected(int garment) const
{
    if (garment < 0)
    {
        return;
    }
    const SGarment& looks = Garments[garment];
    const bool inHand = State == EState::Dragging;
    if (!inHand && State != EState::Idle)
    {
        RenderPlain(garment);
    }
    else if (Washing::KindOf(garment) == Washing::Hat)
    {
        if (inHand)
        {
            looks.Second.Render();
        }
        looks.Highlight.Render();
    }
    else
    {
        (inHand || IsLit(garment) ? looks.SecondHighlight : looks.Highlight).Render();
    }
}

bool CLevel_21_MG::IsLit(int garment) const
{
    return State == EState::Done || Rail.ColumnOf(garment) == LanternColumn;
}
