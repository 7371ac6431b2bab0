#include "Interface/WindowKit/ListWindow.h"

#include "GameState.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <array>

namespace {

enum EPart : size_t // of an entry, in the order in which they are drawn
{
    Backing,
    Icon,
    Rim,
    Line,
    MarkBacking,
    Mark,
    PartCount
};
constexpr std::array<const wchar_t*, PartCount> PartModels{L"ICOBottom", L"ICO",          L"ICOTop",
                                                           L"S_Line",    L"ICOFinBottom", L"ICOFin"};

void DrawPart(kvtgame::CBaseGeometryObject* part, float alpha)
{
    if (part && part->GetVisible() && alpha > 0)
    {
        part->SetAlpha(alpha);
        part->Render();
    }
}

}

struct CListWindow::SRow
{
    std::array<std::unique_ptr<kvtgame::CStaticObject3D>, PartCount> Parts;
    std::unique_ptr<kvtgame::CGUILabel> Title, Text;

    void Render(const SEntry& entry, float alpha) const
    {
        for (size_t part = 0; part < PartCount; ++part)
        {
            const float share = part == Icon ? entry.PictureAlpha : float(part != Mark || entry.Finished);
            DrawPart(Parts[part].get(), alpha * share);
        }
        DrawPart(Title.get(), alpha * entry.TextAlpha);
        DrawPart(Text.get(), alpha * entry.TextAlpha);
    }
};

CListWindow::CListWindow() = default;

CListWindow::~CListWindow() = default;

// ---- Loading

void CListWindow::LoadRows(const SDesign& design, unsigned flags)
{
    Wraps = design.Wraps;
    Grid.Load(design.Drawing + L".KVTP", L"P_ICO");
    for (int point = 0; point < Grid.GetPointCount(); ++point)
    {
        const kvtmath::Vec3 place = Grid.GetPlace(point);
        SRow& row = Rows.emplace_back();
        for (size_t part = 0; part < PartCount; ++part)
        {
            auto model = std::make_unique<kvtgame::CStaticObject3D>();
            if (std::ranges::count(design.Models, PartModels[part]) > 0 &&
                model->LoadModel(design.Drawing + L".KVTM", PartModels[part], flags))
            {
                model->SetPosition3D(place);
                row.Parts[part] = std::move(model);
            }
        }
        row.Title = CopyLabel(GetChild<kvtgame::CGUILabel>(design.TitlePattern), place);
        row.Text = CopyLabel(GetChild<kvtgame::CGUILabel>(design.TextPattern), place);
    }
    SetVisible(false);
}

int CListWindow::ReadCount(const TiXmlElement* form, const char* element, int otherwise)
{
    constexpr int most = 999; // entries are numbered with three digits
    int count = otherwise;
    kvt::Read(kvt::FirstChildElementUpper(kvt::FirstChildElementUpper(form, "Component"), element), "Count", count);
    return std::clamp(count, 0, most);
}

int CListWindow::UnLoad(unsigned flags)
{
    for (const SRow& row : Rows)
    {
        for (const auto& model : row.Parts)
        {
            if (model)
            {
                model->UnLoad(flags);
            }
        }
    }
    return CBaseWindowAnimation::UnLoad(flags);
}

void CListWindow::Release()
{
    Rows.clear();
    CBaseWindowAnimation::Release();
}

// ---- Pages

void CListWindow::SetEntries(std::vector<SEntry> entries, int shown)
{
    Entries = std::move(entries);
    Grid.SetCount(int(Entries.size()));
    Grid.ShowEntry(shown);
    ShowPage();
}

void CListWindow::TurnPage(int by, const wchar_t* sound)
{
    PlaySound(sound);
    Grid.Turn(by, Wraps);
    ShowPage();
}

void CListWindow::ShowPage()
{
    SetLabel(*this, L"NumPageText", std::to_wstring(Grid.GetPage() + 1));
    SetEnabled(*this, L"BLeft", Wraps || Grid.GetPage() > 0);
    SetEnabled(*this, L"BRight", Wraps || Grid.GetPage() + 1 < Grid.GetPageCount());
    for (int point = 0; point < int(Rows.size()) && Grid.GetEntry(point) >= 0; ++point)
    {
        const SListCaption& caption = Entries[size_t(Grid.GetEntry(point))].Caption;
        const SRow& row = Rows[size_t(point)];
        Content.ShowPicture(row.Parts[Icon].get(), caption.Picture);
        Content.ShowText(row.Title.get(), caption.Section, caption.TitleKey);
        Content.ShowText(row.Text.get(), caption.Section, caption.TextKey);
    }
}

void CListWindow::ReLoadTexts()
{
    CBaseWindowAnimation::ReLoadTexts();
    for (const SRow& row : Rows)
    {
        for (kvtgame::CGUILabel* label : {row.Title.get(), row.Text.get()})
        {
            if (label)
            {
                label->ReLoadTexts(); // the fonts of the new language
            }
        }
    }
    ShowPage();
}

// ---- Opening, frame, closing

void CListWindow::Show()
{
    Fade.Open(*this);
}

void CListWindow::Close()
{
    Fade.Close(*this);
}

void CListWindow::AnimateOpenClose(float dt)
{
    const bool closing = Fade.state < 0;
    if (!Fade.Step(*this, dt) || !closing)
    {
        return;
    }
    UnLoad(KVT_LM_TEXTURES);
    SetVisible(false);
    if (g_ReturnGameState == GameState::PauseMenu && g_pEscMenu)
    {
        g_pEscMenu->Open();
    }
}

int CListWindow::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    if (IsMoving())
    {
        return StepTween(dt);
    }
    if (Clicked(GetChild(L"BClose"), dt, cursor) || KeyPressed(Key::Escape))
    {
        Close();
        return 0;
    }
    if (Clicked(GetChild(L"BLeft"), dt, cursor))
    {
        TurnPage(-1, L"I_Perelistyvanie_L");
    }
    if (Clicked(GetChild(L"BRight"), dt, cursor))
    {
        TurnPage(1, L"I_Perelistyvanie_R");
    }
    return CBaseWindowAnimation::Update(dt, cursor);
}

int CListWindow::Render()
{
    CBaseWindowAnimation::Render();
    for (int point = 0; GetVisible() && point < int(Rows.size()) && Grid.GetEntry(point) >= 0; ++point)
    {
        Rows[size_t(point)].Render(Entries[size_t(Grid.GetEntry(point))], Fade.Alpha());
    }
    return 0;
}
