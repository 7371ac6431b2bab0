/*
 * Plays the loaded effects and a sound for a fixed time and then marks the change of time as shown
 * in TempPlayer. Start sets the timer and restarts the effects, Update counts down, and Render
 * draws as long as Running is set. Finish is reached through Update alone, so the steps must go on
 * until the record has changed.
 */
#include "Interface/Panel/ChangedPlotTimeState.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/ObjectTypes.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Xml.h"

#include <tinyxml.h>

namespace {

constexpr float Duration = 4.2f; // seconds

}

// Constructor and destructor are defined here because the header only declares CMaxAnim, and
// unique_ptr needs the complete type to delete it.
CChangedPlotTimeState::CChangedPlotTimeState() = default;

CChangedPlotTimeState::~CChangedPlotTimeState() = default;

void CChangedPlotTimeState::Load(unsigned flags)
{
    // Emptied first, so that a second Load does not double the effects and a failed one leaves
    // none behind.
    Release();
    TiXmlDocument document;
    if (!kvt::LoadXml(document, L"Data/Interface/ChangedPlotTimeStateMenu.xml"))
    {
        return;
    }
    for (const TiXmlElement* object : kvt::ElementsUpper(kvt::FirstChildElementUpper(&document, "Objects"), "Object"))
    {
        std::wstring type;
        kvt::Read(object, "Type", type);
        if (type != L"MAX_ANIM")
        {
            continue;
        }
        if (auto anim = LoadEffect<CMaxAnim>(object, L"Back_100_reg_Geksagon.KVTM", flags))
        {
            Anims.push_back(std::move(anim));
        }
    }
}

void CChangedPlotTimeState::Release()
{
    Anims.clear();
    Timer = 0;
    Running = false;
}

void CChangedPlotTimeState::Start()
{
    Timer = Duration;
    Running = true;
    for (const auto& anim : Anims)
    {
        anim->Play();
    }
    PlaySound(L"B0_Tma_otstupaet");
}

void CChangedPlotTimeState::Update(float dt)
{
    // The end comes one call after the time has run out: with 0.01 left, a step of 0.016 takes the
    // timer to -0.006, and the next call finishes. Running stays set until then, so the last frame
    // is still drawn.
    if (Timer > 0)
    {
        Timer -= dt;
        for (const auto& anim : Anims)
        {
            anim->Update(dt, nullptr);
        }
    }
    else if (Running || TempPlayer.IsPlotTimeChangePending()) // also when it was never started: a level waits for it
    {
        Finish();
    }
}

void CChangedPlotTimeState::Finish()
{
    Timer = 0;
    Running = false;
    TempPlayer.SetPlotTimeChangeState(SInfoPlayer::PlotTimeShown);
}

void CChangedPlotTimeState::Render()
{
    if (!Running)
    {
        return;
    }
    for (const auto& anim : Anims)
    {
        anim->Render();
    }
}
