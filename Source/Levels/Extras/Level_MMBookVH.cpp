#include "Levels/Extras/Level_MMBookVH.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/WayBack.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"
#include "Players/Collectibles.h"
#include "Tavo/Gui/GUILabel.h"

namespace {

const SceneClass<CLevel_MMBookVH> Joins{L"Back_MM.xml"};

constexpr auto BookAnchor = L"A_PuhLetaet_03", ShelfAnchor = L"A_PuhLetaet_01";
constexpr GlowRule Lamplight{.Up = 2, .Down = 3, .Cap = 1};

struct SShelf
{
    const wchar_t* Name; // in the names of its models and its label
    int Counter;
    const wchar_t *HitMesh, *TextAction;
};

constexpr SShelf Shelves[] = {{L"Plakat", 1, L"TL_BMM_Plakat", L"a_toptext_BMM_Plakat"},
                              {L"Grafiti", 2, L"TL_BMM_Grafiti", L"a_toptext_BMM_Grafiti"},
                              {L"Urna", 3, L"TL_BMM_Urna", L"a_toptext_BMM_Urna"},
                              {L"Statyetka", 4, L"TL_BMM_Statyetka", L"a_toptext_BMM_Statyetka"},
                              {L"Roza", 5, L"TL_BMM_Roza", L"a_toptext_BMM_Roza"},
                              {L"Morf", Collectibles::Fidgets, L"TL_BMM_Morf", L"a_toptext_BMM_Morf"},
                              {L"Manuskript", Collectibles::Pages, L"B_BookOpen_T", L"a_toptext_BMM_Book"}};

// No page is ever found in the extras: their book is that of the walk, or else of the story.
void LendPagesToTheExtras()
{
    const SProgressInfo& walk = TempPlayer.Progress[ProgressSlot::StoryReplay];
    const SProgressInfo& lender = walk.BonusParts.empty() ? TempPlayer.Progress[ProgressSlot::MainStory] : walk;
    TempPlayer.Progress[ProgressSlot::Extras].BonusParts = lender.BonusParts;
    TempPlayer.Progress[ProgressSlot::Extras].BookPage = lender.BookPage;
}

}

int CLevel_MMBookVH::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type, {{L"a_back_start", [this] { Start(); }}});
}

void CLevel_MMBookVH::Start()
{
    TapCamera(*this);
    LendPagesToTheExtras();
    BuildCollections();
    WriteCounts();
    TempPlayer.GlobalMapFlag = 1;
    RunAction(L"a_active_global_map");
    if (g_pBookVH)
    {
        g_pBookVH->Init(GetEpisod(), !TempPlayer.GetCurrentProgress().BonusParts.empty(), false);
    }
    SetCustomRender(BookAnchor, 1);
    SetCustomRender(ShelfAnchor, 1);
    if (!BackPortalModel) // kept for good: the panel's cursor may point at it
    {
        BackPortalModel = OwnModel(L"Back_MM.KVTM", L"PO_BMM_Back");
    }
    UpdateCameraMatrix();
}

void CLevel_MMBookVH::BuildCollections()
{
    Collections.clear();
    for (const SShelf& shelf : Shelves)
    {
        SCollection& collection = Collections.emplace_back();
        collection.Found = TempPlayer.GetCollectibleCount(shelf.Counter);
        collection.Total = Collectibles::Totals[size_t(shelf.Counter)];
        for (int count = 0; count <= collection.Total; count++)
        {
            collection.Digits.push_back({Model(*this, L"S_%s_Number_%.2i", shelf.Name, count)});
        }
        collection.NameModel = {Model(*this, L"S_BMM_%sName", shelf.Name)};
        collection.HitMesh = GetTriangleObject(shelf.HitMesh);
        if (const kvtgame::CGUIForm* counts = GetSceneForm())
        {
            collection.Label = counts->GetChild<kvtgame::CGUILabel>(kvt::Format(L"L_BMM_%s", shelf.Name));
        }
        // From its first page on, a click opens the book.
        if (collection.Found < (shelf.Counter == Collectibles::Pages ? 1 : collection.Total))
        {
            collection.TextAction = shelf.TextAction;
        }
    }
}

void CLevel_MMBookVH::ReLoadFormTexts()
{
    CBaseLevel::ReLoadFormTexts();
    WriteCounts();
}

void CLevel_MMBookVH::WriteCounts()
{
    for (const SCollection& collection : Collections)
    {
        if (collection.Label)
        {
            collection.Label->SetText(CountText(collection.Found, collection.Total));
        }
    }
}

void CLevel_MMBookVH::UpdateCameraMatrix()
{
    CBaseLevel::UpdateCameraMatrix();
    if (g_pBookVH && IsOpened())
    {
        kvtmath::Mat4 camera;
        GetCameraMatrix(camera);
        g_pBookVH->SetWorldMatrixAll(camera);
    }
}

void CLevel_MMBookVH::UpdateLogic(float dt, Cursor cursor)
{
    if (!UpdateBackPortal(cursor))
    {
        const bool bookBusy = g_pBookVH && g_pBookVH->IsBusy();
        if (g_pBookVH)
        {
            g_pBookVH->Update(dt, cursor);
        }
        UpdateCollections(dt, Pointer(*this, bookBusy ? nullptr : cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

bool CLevel_MMBookVH::UpdateBackPortal(Cursor cursor)
{
    if (!g_pGamePanel || !cursor)
    {
        return false;
    }
    g_pGamePanel->SetCursorByName({});
    if (!PointsAtWayBack(cursor, BackPortalModel.get()) || !MousePressed())
    {
        return false;
    }
    GetEpisod()->ReturnToPreviousLevel();
    return true;
}

void CLevel_MMBookVH::UpdateCollections(float dt, const Pointer& pointer)
{
    for (SCollection& collection : Collections)
    {
        const bool over = pointer.Over(collection.HitMesh);
        StepGlow(collection.Alpha, over, dt, Lamplight);
        if (over && pointer.Pressed && !collection.TextAction.empty())
        {
            RunAction(collection.TextAction);
        }
    }
}

void CLevel_MMBookVH::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, ShelfAnchor))
    {
        RenderCollections();
    }
    else if (g_pBookVH)
    {
        g_pBookVH->RenderOpenButton();
    }
}

void CLevel_MMBookVH::RenderCollections() const
{
    for (const SCollection& collection : Collections)
    {
        if (size_t(collection.Found) < collection.Digits.size())
        {
            collection.Digits[size_t(collection.Found)].Render();
        }
        if (collection.Label)
        {
            collection.Label->Render();
        }
        if (collection.Alpha > 0)
        {
            collection.NameModel.SetAlpha(std::min(collection.Alpha, 1.f));
            collection.NameModel.Render();
        }
    }
}

int CLevel_MMBookVH::RenderOverlay()
{
    if (g_pBookVH)
    {
        g_pBookVH->RenderBook();
    }
    return CBaseLevel::RenderOverlay();
}
