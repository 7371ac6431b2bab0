/*
 * Fills a list of scenery entries and a list of button paths from one XML file, then steps and
 * draws the entries in list order. Films are picked out of that list by a cast, so pictures,
 * effects and films share it. The click spot keeps the names of its two films and looks them up at
 * each use, so DeleteMarked may erase entries in between. A pointer from FindVideo must not be
 * kept across Load, Release or DeleteMarked.
 */
#include "Interface/Menus/MainMenuAnim.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Video/VideoObject3D.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

using kvtgame::CVideoObject3D;
using kvtmath::FullTurn;

namespace {

struct SDebugSwitch
{
    const wchar_t *On, *Off;
    const wchar_t* Type; // null: all but the plain pictures
};

constexpr SDebugSwitch DebugSwitches[] = {
    {L"nstaton", L"nstatoff", nullptr},
    {L"parton", L"partoff", L"PARTICLE_EFFECT"},
    {L"molnia_on", L"molnia_off", L"MOLNIA"},
    {L"luchi_on", L"luchi_off", L"LUCHI"},
    {L"listopadon", L"listopadoff", L"LISTOPAD"},
    {L"plavaeton", L"plavaetoff", L"PLAVAET"},
    {L"otragenieon", L"otragenieoff", L"OTRAGENIE"},
    {L"animtextloop_on", L"animtextloopoff", L"ANIM_TEXTURE_LOOP"},
    {L"kachanieon", L"kachanieoff", L"KACHANIE"},
    {L"movetextureon", L"movetextureoff", L"MOVE_TEXTURE"},
    {L"videoon", L"videooff", L"VIDEO_OBJ"},
};

CVideoObject3D* AsVideo(const CMenuAnimObject& entry)
{
    return dynamic_cast<CVideoObject3D*>(entry.GetObject());
}

}

void CMainMenuAnim::Load(unsigned flags)
{
    // Without this a second Load would add to the old lists. It also clears Enabled, so the click
    // spot must be enabled again after each Load.
    Release();
    TiXmlDocument document;
    if (!kvt::LoadXml(document, L"Data/Interface/main_menu_anim.xml"))
    {
        return;
    }
    const TiXmlElement* root = kvt::FirstChildElementUpper(&document, "Objects");
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "ButtonAnim"))
    {
        const TiXmlElement* properties = kvt::FirstChildElementUpper(element, "Properties");
        SButtonAnim& button = Buttons.emplace_back();
        kvt::Read(element, "NameObj", button.NameObj);
        button.X.Read(properties, "X");
        button.Z.Read(properties, "Z");
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Object"))
    {
        if (Objects.emplace_back(element, flags).GetType() == L"CLIC_VIDEO")
        {
            LoadClickVideo(element, flags);
        }
    }
}

void CMainMenuAnim::LoadResources(unsigned flags)
{
    for (const CMenuAnimObject& entry : Objects)
    {
        if (kvtgame::CBaseObject* object = entry.GetObject())
        {
            object->Load(flags);
        }
    }
}

void CMainMenuAnim::UnLoad(unsigned flags)
{
    for (const CMenuAnimObject& entry : Objects)
    {
        // When the textures go, a film is stopped and its own UnLoad is not called; with other
        // flags it is unloaded like the rest.
        if (CVideoObject3D* video = AsVideo(entry); video && (flags & KVT_LM_TEXTURES))
        {
            video->Stop();
        }
        else if (kvtgame::CBaseObject* object = entry.GetObject())
        {
            object->UnLoad(flags);
        }
    }
}

void CMainMenuAnim::Release()
{
    Objects.clear();
    Buttons.clear();
    ClickVideo = {};
}

void CMainMenuAnim::Reset()
{
    std::ranges::for_each(Objects, &CMenuAnimObject::Reset);
}

void CMainMenuAnim::DeleteMarked()
{
    std::erase_if(Objects, [](const CMenuAnimObject& entry) { return entry.IsMarked(); });
}

void CMainMenuAnim::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    UpdateClickVideo(dt, cursor);
    for (CMenuAnimObject& entry : Objects)
    {
        entry.Update(dt, cursor);
    }
}

void CMainMenuAnim::Render(bool withInterface)
{
    // A film that waits keeps its last picture, and both lie in one place.
    const std::wstring& waits = ClickVideo.Playing ? ClickVideo.Looping : ClickVideo.Clicked;
    for (CMenuAnimObject& entry : Objects)
    {
        // An empty name means that there is no click spot. Without that test it would match each
        // entry that has no name and leave it undrawn.
        if (waits.empty() || entry.GetName() != waits)
        {
            entry.Render(withInterface);
        }
    }
}

// ---- Films

void CMainMenuAnim::PlayVideos()
{
    // This starts the clicked film too, so the reset must follow: it stops that one and leaves the
    // looping one on.
    ForVideos(&CVideoObject3D::PlayLoop);
    ResetClickVideo();
}

void CMainMenuAnim::PauseVideos()
{
    ForVideos(&CVideoObject3D::Pause);
}

void CMainMenuAnim::UnPauseVideos()
{
    ForVideos(&CVideoObject3D::UnPause);
}

void CMainMenuAnim::ForVideos(void (CVideoObject3D::*operation)())
{
    for (const CMenuAnimObject& entry : Objects)
    {
        if (CVideoObject3D* video = AsVideo(entry))
        {
            (video->*operation)();
        }
    }
}

CVideoObject3D* CMainMenuAnim::FindVideo(const std::wstring& name) const
{
    const CMenuAnimObject* found =
        kvt::FindIf(Objects, [&](const CMenuAnimObject& entry) { return entry.GetName() == name && AsVideo(entry); });
    return name.empty() || !found ? nullptr : AsVideo(*found);
}

// Its films stand before it in the file.
void CMainMenuAnim::LoadClickVideo(const TiXmlElement* element, unsigned flags)
{
    std::wstring looping, clicked, trigger;
    kvt::Read(element, "NameObj", looping);
    kvt::Read(element, "NameObj2", clicked);
    kvt::Read(element, "NameTri", trigger);
    // The mesh is loaded only once both films are found, and the names are stored only when all
    // three are there. Until then they stay empty, which switches the spot off in Render and
    // UpdateClickVideo.
    if (FindVideo(looping) && FindVideo(clicked) && ClickVideo.Trigger.LoadModel(MainMenuMeshes, trigger, flags))
    {
        ClickVideo.Looping = looping;
        ClickVideo.Clicked = clicked;
        kvt::Read(element, "VideoTime", ClickVideo.VideoTime);
    }
}

void CMainMenuAnim::UpdateClickVideo(float dt, const kvtgame::CMouseCursor* cursor)
{
    CVideoObject3D *looping = FindVideo(ClickVideo.Looping), *clicked = FindVideo(ClickVideo.Clicked);
    if (!ClickVideo.Enabled || !looping || !clicked)
    {
        return;
    }
    if (ClickVideo.Playing)
    {
        ClickVideo.Countdown -= dt;
        // Ends at whichever comes first, the time or the film's own end. With VideoTime 2 and
        // steps of 0.25 the eighth step brings Countdown to 0.
        if (ClickVideo.Countdown <= 0 || clicked->IsStopped())
        {
            ResetClickVideo();
        }
    }
    else if (cursor && MousePressed() && ClickVideo.Trigger.PickOrthoPointY(cursor->GetPosition3D()))
    {
        // Reached only while the second film is not playing, so more clicks during it do not start
        // it afresh. Countdown begins to fall at the next update.
        ClickVideo.Playing = true;
        ClickVideo.Countdown = ClickVideo.VideoTime;
        looping->Stop();
        clicked->Play();
    }
}

void CMainMenuAnim::ResetClickVideo()
{
    ClickVideo.Playing = false;
    CVideoObject3D *looping = FindVideo(ClickVideo.Looping), *clicked = FindVideo(ClickVideo.Clicked);
    if (looping && clicked)
    {
        clicked->Stop();
        looping->PlayLoop();
    }
}

// ---- Floating buttons

void CMainMenuAnim::SSwing::Read(const TiXmlElement* properties, const std::string& axis)
{
    kvt::Read(properties, "Pos" + axis, Middle);
    kvt::Read(properties, "Amplituda" + axis, Amplitude);
    kvt::Read(properties, "Chastota" + axis, Frequency);
    // Without the test for zero the angle would become infinite or not a number. With Frequency 0
    // it stays 0, and Step returns Middle each time.
    Angle = Frequency != 0 ? kvt::RandomUnit() * FullTurn / Frequency : 0; // the buttons swing out of step
}

float CMainMenuAnim::SSwing::Step(float dt)
{
    // Whole turns are cut off so that the angle stays small and keeps its precision. With Middle
    // 10 and Amplitude 2 the result runs between 8 and 12.
    Angle = std::fmod(Angle + Frequency * dt, FullTurn);
    return Middle + Amplitude * std::sin(Angle);
}

kvtmath::Vec3 CMainMenuAnim::GetButtonPosition(const std::wstring& name, float dt, const kvtmath::Vec3& current)
{
    // Each call moves the path on, so a second call in one frame would double the speed;
    // UpdateButtons passes twice the time to get that for one button. On a path Y is 0.
    SButtonAnim* button = kvt::Find(Buttons, name, &SButtonAnim::NameObj);
    return button ? kvtmath::Vec3{button->X.Step(dt), 0, button->Z.Step(dt)} : current;
}

// ---- For developers

bool CMainMenuAnim::RunDebugCommand(const std::wstring& word)
{
    const SDebugSwitch* found = kvt::FindIf(DebugSwitches, [&](const SDebugSwitch& words) {
        return kvt::EqualNoCase(word, words.On) || kvt::EqualNoCase(word, words.Off);
    });
    if (!found)
    {
        return false;
    }
    for (CMenuAnimObject& entry : Objects)
    {
        const bool meant = found->Type ? entry.GetType() == found->Type : entry.GetType() != L"STATIC";
        // Entries that come by chance are left alone, though their type without the prefix may
        // match.
        if (meant && !entry.IsRandom())
        {
            entry.SetDisabled(kvt::EqualNoCase(word, found->Off));
        }
    }
    return true;
}
