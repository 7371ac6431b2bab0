#include "Levels/3-HideAndSeek/Level_21_MG.h"

#include "Levels/SceneKit/Scene.h"

namespace {

constexpr const wchar_t* KindNames[] = {L"Shspka", L"Verx", L"Shtanu", L"Sapogi"};
constexpr int FirstHatWithSecond = 3;
constexpr int LanternColumn = 3;

}

void CLevel_21_MG::BuildGarments()
{
    for (int i = 0; i < Washing::Count; i++)
    {
        const wchar_t* kind = KindNames[Washing::KindOf(i)];
        const int n = i % Washing::Columns + 1;
        const bool isHat = Washing::KindOf(i) == Washing::Hat;
        const auto look = [&](const wchar_t* ending) { return Model(*this, L"S_%s%d%s", kind, n, ending); };

        const SPiece highlight{look(L"Zasvet")};
        const SPiece second{!isHat || n >= FirstHatWithSecond ? look(L"_2") : nullptr};
        const SPiece secondHighlight{!isHat ? look(L"_2Zasvet") : nullptr};
        Garments[i] = {CFlyingPiece(look(L""), Mesh(*this, L"TM_B21MG%s%d", kind, n),
                                    {highlight.Object, second.Object, secondHighlight.Object}),
                       highlight, second, secondHighlight};
    }
}

void CLevel_21_MG::DrawHanging(bool tops) const
{
    for (int i = 0; i < Washing::Count; i++)
    {
        if (!IsAloft(i) && (Washing::KindOf(i) == Washing::Top) == tops)
        {
            DrawPlain(i);
        }
    }
}

void CLevel_21_MG::DrawPlain(int garment) const
{
    const SGarment& looks = Garments[garment];
    if (FathersShown && Washing::IsFathers(garment))
    {
        return;
    }
    IsLit(garment) && Washing::KindOf(garment) != Washing::Hat ? looks.Second.Render() : looks.SPiece::Render();
}

void CLevel_21_MG::DrawTouched(int garment) const
{
    const SGarment& looks = Garments[garment];
    const bool inHand = Hand.Holds();
    if (Washing::KindOf(garment) == Washing::Hat)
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
    return FathersShown || Rail.ColumnOf(garment) == LanternColumn;
}
