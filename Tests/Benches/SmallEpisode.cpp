#include "Benches/SmallEpisode.h"

#include "Benches/SceneInside.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"

#include <gtest/gtest.h>

CSmallEpisode::CSmallEpisode(CTestEngine& engine, std::unique_ptr<CBaseBack> scene, bool withoutOwner)
    : Engine(engine), Scene(*scene), Episode(std::make_unique<CBaseEpisod>())
{
    SLogicSave& logic = CurrentLogic();
    logic.EndCount = 1;
    logic.Backs = {{Room, {}}};
    logic.Regions.clear();
    g_Levels.push_back(std::make_unique<CBaseLevel>());
    g_Levels.back()->SetName(Room);

    constexpr SLogicCounter somethingLeft{.Rest = 1}; // or a close-up closes by itself
    if (dynamic_cast<CBaseRegion*>(&Scene))
    {
        g_Regions.emplace_back(static_cast<CBaseRegion*>(scene.release()));
        (withoutOwner ? logic.Regions : logic.Backs[Room].Regions)[Scene.GetName()] = somethingLeft;
        for (auto* form : {&g_pRegionForm, &g_pGlobalRegionForm})
        {
            *form = std::make_unique<CBaseWindowAnimation>();
            (*form)->Load(L"Data\\Regions\\FormRegion.xml", KVT_LM_GEOMETRY);
        }
    }
    else
    {
        g_Levels.emplace_back(static_cast<CBaseLevel*>(scene.release()));
        logic.Backs[Scene.GetName()] = {somethingLeft};
    }
    EXPECT_TRUE(Episode->Init() == CBaseEpisod::EInit::Ready && Episode->OpenLevel(Room, L"hog") && Episode->Start());
    PlayUntil([this] { return Episode->CanInteract(); });
}

CSmallEpisode::~CSmallEpisode()
{
    Episode.reset();
    g_Levels.clear();
    g_Regions.clear();
    g_pRegionForm.reset();
    g_pGlobalRegionForm.reset();
}

bool CSmallEpisode::IsThere() const
{
    const auto* region = dynamic_cast<const CBaseRegion*>(&Scene);
    return region ? region->IsOpened() : Episode->GetLevel() == &Scene;
}

void CSmallEpisode::Enter()
{
    Leave();
    const auto* region = dynamic_cast<const CBaseRegion*>(&Scene);
    SBackAction opening{.Operation = Op::Open, .Type = ActionType::Level, .par1 = Scene.GetName(), .par2 = L"hog"};
    if (region)
    {
        opening = {.Operation = Op::Run, .Type = ActionType::Region, .par1 = Scene.GetName()};
        opening.par3 = CurrentLogic().Regions.empty() ? L"" : L"global";
    }
    Inside(*Episode->GetLevel()).ExecuteAction(opening, RunType::Run, false);
    PlayUntil([&] {
        return IsThere() &&
               (region ? region->GetOpenState() == CBaseRegion::Open : Episode->GetState() == CBaseEpisod::Playing);
    });
}

void CSmallEpisode::Leave()
{
    if (!IsThere())
    {
        return;
    }
    if (dynamic_cast<CBaseRegion*>(&Scene))
    {
        Inside(Scene).ExecuteAction({.Operation = Op::Close, .Type = ActionType::Region}, RunType::Run, false);
    }
    else
    {
        Episode->OpenLevel(Room, L"hog");
    }
    PlayUntil([this] { return !IsThere() && Episode->CanInteract(); });
}

void CSmallEpisode::PlayUntil(const std::function<bool()>& condition)
{
    constexpr int longest = 600; // frames
    for (int frame = 0; frame < longest && !condition(); frame++)
    {
        Engine.Step();
        Update();
        Render();
    }
    EXPECT_TRUE(condition()) << "The way into the scene, or out of it, does not end";
}

void CSmallEpisode::Update()
{
    Episode->Update(CTestEngine::FrameTime, Engine.Cursor());
}

void CSmallEpisode::Render()
{
    Episode->Render();
}
