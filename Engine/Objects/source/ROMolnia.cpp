/*
 * Runs a timer from flash to flash and turns its value into the brightness of each model. Update
 * starts a flash by setting Timer to 0, playing a random sound and drawing the next Interval and
 * FlashAlpha; Render then derives everything from Timer. Slots follow the order of the Obj
 * elements and point into Models. Timer runs at TimeKoef times real time, so that factor stretches
 * the flashes as well as the waits.
 */
#include "Objects/source/ROMolnia.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>

namespace {

constexpr size_t MostSounds = 10, MostSlots = 10;
constexpr size_t BrightSlot = 3; // this one stays at its brightest for most of the first flicker
constexpr float BurstEnd = 0.2f, FirstEnd = 0.43f, SecondEnd = 0.57f, AfterglowEnd = 0.8f; // on the timer
constexpr float ThunderFade = 0.5f;                                                        // seconds
constexpr int KeyReleased = 4;

// 0 at both ends, 1 in the middle.
float Hump(float time, float begin, float end)
{
    // At a quarter of the span, t is 0.25 and the result 0.75.
    const float t = (time - begin) / (end - begin);
    return 4 * t * (1 - t);
}

}

int32_t CROMolnia::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    const TiXmlElement* base = kvt::FirstChildElementUpper(properties, "BaseProperties");
    Own.Time.ReadAsGiven(base, "Time1", "Time2");
    Own.Alpha.ReadAsGiven(base, "Alpha1", "Alpha2");
    ReadWithin(base, "TimeKoef", Own.TimeKoef, 0.01f, 100.f);
    for (const TiXmlElement* element : kvt::ElementsUpper(properties, "Sound"))
    {
        if (std::wstring name; Own.Sounds.size() < MostSounds && kvt::Read(element, "File", name))
        {
            Own.Sounds.push_back(name);
        }
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(properties, "Obj"))
    {
        if (Slots.size() < MostSlots)
        {
            LoadSlot(element, modelFile, flags);
        }
    }
    Interval = Own.Time.Draw();
    // Starts somewhere within the wait, so that the first flash does not come after the same time
    // at each visit.
    Timer = Interval * kvt::RandomUnit();
    FlashAlpha = Own.Alpha.Draw();
    StandAmidModels();
    SaveHome();
    return 0;
}

void CROMolnia::LoadSlot(const TiXmlElement* element, const std::wstring& modelFile, unsigned flags)
{
    // The slot is made even if its model turns out to be missing, so the later slots keep their
    // numbers, on which BrightSlot relies.
    SSlot& slot = Slots.emplace_back();
    slot.Model = AddModel(element, modelFile, flags, "Model");
    kvt::Read(element, "Alpha", slot.Alpha);
    kvt::Read(element, "IsMoln", slot.IsMoln);
    if (slot.Model && kvt::EqualNoCase(kvt::ValueUnicode(kvt::FindUpper(element, "Type")), L"Overlay"))
    {
        slot.Model->GetMesh().SetRenderSettings(FindRenderSetting(L"MT_TEXTURE_ALPHA_OVERLAY_SR_SMOOTH"));
    }
}

void CROMolnia::StandAmidModels()
{
    kvtmath::Vec3 centre;
    for (const auto& model : Models)
    {
        centre += model->GetPosition3D() / float(Slots.size());
    }
    for (const auto& model : Models)
    {
        model->SetNewOpornPoint3D(centre);
    }
    SetPosition3D(centre);
}

int CROMolnia::UnLoad(unsigned flags)
{
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        // Which sound was played last is not kept, so all of them are stopped.
        for (const std::wstring& name : Own.Sounds)
        {
            sound->Stop(name, ThunderFade);
        }
    }
    return CEffectObject::UnLoad(flags);
}

void CROMolnia::Release()
{
    Own = {};
    Slots.clear();
    CEffectObject::Release();
}

int CROMolnia::Update(float dt, kvtgame::CMouseCursor*)
{
    const kvtcore::CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    if (keyboard && keyboard->IsKey('L', KeyReleased) && !Own.Sounds.empty())
    {
        // The step below then takes Timer past Interval, and the flash begins in this same update.
        Timer = Interval;
    }
    Timer += Own.TimeKoef * dt;
    if (Timer <= Interval)
    {
        return 0;
    }
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance(); sound && !Own.Sounds.empty())
    {
        sound->Play(Own.Sounds[size_t(kvt::PickRandom(int(Own.Sounds.size())))]);
    }
    Timer = 0;
    Interval = Own.Time.Draw();
    FlashAlpha = Own.Alpha.Draw();
    return 0;
}

float CROMolnia::GetFlicker(size_t slot) const
{
    if (Timer < FirstEnd)
    {
        // Doubled and cut off at 1, the bright slot is full from about 0.06 to 0.37 on the timer;
        // the others reach 1 just at 0.215.
        return std::min(Hump(Timer, 0, FirstEnd) * (slot == BrightSlot ? 2.f : 1.f), 1.f);
    }
    if (Timer < SecondEnd)
    {
        return Hump(Timer, FirstEnd, SecondEnd);
    }
    // Falls from 0.5 at 0.57 to 0 at 0.8, with 0.25 halfway at 0.685. The max keeps it from going
    // below 0 while Timer runs on to Interval.
    return Slots[slot].IsMoln ? 0.5f * std::max((AfterglowEnd - Timer) / (AfterglowEnd - SecondEnd), 0.f) : 0;
}

int CROMolnia::Render()
{
    // The burst ignores the alphas of slot and flash. It is drawn in addition to the flicker
    // below, so alpha is set anew before each draw.
    if (Timer < BurstEnd)
    {
        for (const auto& model : Models)
        {
            model->SetAlpha(GetAlpha());
            model->Render();
        }
    }
    for (size_t slot = 0; slot < Slots.size(); ++slot)
    {
        if (kvtgame::CStaticObject3D* model = Slots[slot].Model)
        {
            model->SetAlpha(GetFlicker(slot) * Slots[slot].Alpha * FlashAlpha * GetAlpha());
            model->Render();
        }
    }
    return 0;
}
