#include "Regions/6-ThirteenthStroke/Level_101_reg_SupNabor.h"

namespace {

const SceneClass<CLevel_101_reg_SupNabor> Joins{L"Back_101_reg_SupNabor.xml"};

constexpr auto OpenBook = L"S_Modelka";
constexpr auto IsBookOpen = L"kniga_otkrita_B101SupNabor";

}

CLevel_101_reg_SupNabor::CLevel_101_reg_SupNabor() : CRegionPuzzle({{OpenBook}}) {}

void CLevel_101_reg_SupNabor::Start()
{
    Book = GetStaticObject(OpenBook);
    RibbonMesh = Mesh(*this, L"B_B101CloseBook_T");
    Ribbons = {{{GetStaticObject(L"B_B101CloseBook_def")},
                {GetStaticObject(L"B_B101CloseBook_sel")},
                {GetStaticObject(L"B_B101CloseBook_down")}}};
    Look = Up;
}

void CLevel_101_reg_SupNabor::Step(float, const Pointer& pointer)
{
    if (!pointer || !IsOpen(IsBookOpen))
    {
        return;
    }
    Look = Up;
    if (!pointer.Over(RibbonMesh))
    {
        return;
    }
    pointer.Look(L"cur_click");
    if (pointer.Released)
    {
        RunAction(L"a_close_book_B101_SupNabor");
    }
    else
    {
        Look = pointer.Down ? Pressed : Hovered;
    }
}

// The ribbon fades with its book.
void CLevel_101_reg_SupNabor::DrawPieces(const Anchor&)
{
    if (Book)
    {
        Ribbons[Look].SetAlpha(Book->GetAlpha());
    }
    Ribbons[Look].Render();
}
