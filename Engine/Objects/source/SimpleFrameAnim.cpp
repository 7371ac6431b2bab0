/*
 * One Phase from 0 to 1 drives the animation: Update moves it as Mode asks, and Render and HitTest
 * turn it into the same frame number. Models and Mirrored run in parallel, so code that adds to
 * one must add to the other, while HitFrames only points at meshes that Parts owns. Frames come
 * from an object's own properties, from an animation file or from a named object in an objects
 * file; each of these ways empties the lists first.
 */
#include "Objects/source/SimpleFrameAnim.h"

#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <tinyxml.h>

using kvtgame::CStaticObject3D;
using kvtgame::CTriangleObject3D;
using kvtmath::Vec3;

namespace {

constexpr int MostFrames = 1000;

// Calls load(file, name) for each frame of a list, and mirrors what that answers where the frame asks for it.
template <class F> void ReadFrameList(const TiXmlElement* list, F load)
{
    std::wstring file, name;
    if (!kvt::Read(list, "FileName", file))
    {
        return;
    }
    for (const TiXmlElement* frame : kvt::ElementsUpper(list, ""))
    {
        // A frame without a ModelName is skipped and takes no place in the list.
        kvtgame::CBaseGeometryObject* object = kvt::Read(frame, "ModelName", name) ? load(file, name) : nullptr;
        if (object && kvt::FindUpper(frame, "FlipX"))
        {
            // The minus sign is also the mark by which LoadFrames later knows a mirrored frame.
            object->SetScaleX(-1);
            object->SaveHome();
        }
    }
}

const TiXmlElement* FindFrameAnim(const TiXmlElement* objects, const std::wstring& name)
{
    for (const TiXmlElement* object : kvt::ElementsUpper(objects, "Object"))
    {
        // Both the type and the name must fit, regardless of case; the first such object wins.
        if (kvt::EqualNoCase(kvt::ValueUnicode(kvt::FindUpper(object, "Type")), L"FRAME_ANIM") &&
            kvt::EqualNoCase(kvt::ValueUnicode(kvt::FindUpper(object, "NameObj")), name))
        {
            return object;
        }
    }
    return nullptr;
}

}

// ---- Loading

int32_t CSimpleFrameAnim::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    Smooth = kvt::FindUpper(properties, "Smooth");
    if (const TiXmlElement* list = kvt::FirstChildElementUpper(properties, "Frames"))
    {
        LoadFrames(list, flags);
    }
    else if (std::wstring name; kvt::Read(properties, "TemplateModelName", name))
    {
        AddNumberedModels(modelFile, name, ReadCount(properties, "NumOfFrames", 0, MostFrames), flags);
        // Numbered models have no FlipX of their own, so each gets a false entry to keep the two
        // lists equally long.
        Mirrored.resize(Models.size());
    }
    ReadStartMode(properties);
    kvt::Read(properties, "SetFactorSpeed", Speed);
    kvt::Read(properties, "Overlay", OverlayAlpha);
    OverlayAlpha = std::clamp(OverlayAlpha, 0.f, 1.f);
    SaveHome();
    return 0;
}

void CSimpleFrameAnim::ReadStartMode(const TiXmlElement* properties)
{
    static constexpr struct
    {
        const wchar_t* Word;
        int Infinity; // the older way to say it
        EMode Mode;
    } Starts[] = {
        {L"Play", 0, EMode::Forward},          {L"PlayBack", 0, EMode::Back},         {L"PlayLoop", 1, EMode::Loop},
        {L"PlayLoopUpDown", 2, EMode::UpDown}, {L"PlayLoopBack", 3, EMode::LoopBack},
    };
    std::wstring word;
    const bool byWord = kvt::Read(properties, "OnStart", word);
    const int infinity = kvt::IntValue(kvt::FindUpper(properties, "Infinity"));
    StartMode = EMode::Stopped;
    for (const auto& start : Starts)
    {
        // If OnStart is there it decides alone, and a word not in the table leaves the animation
        // stopped. Otherwise Infinity counts: 2 gives UpDown, while 0 matches nothing, not even
        // the rows that hold 0.
        if (byWord ? word == start.Word : infinity != 0 && infinity == start.Infinity)
        {
            StartMode = start.Mode;
        }
    }
    Mode = StartMode;
    // A single pass backwards has to begin at the end, for from 0 its first step would already
    // finish it.
    Phase = Mode == EMode::Back ? 1 : 0;
}

void CSimpleFrameAnim::LoadFrames(const TiXmlElement* list, unsigned flags)
{
    ReadFrameList(list,
                  [&](const std::wstring& file, const std::wstring& name) { return AddModel(file, name, flags); });
    // Begins where Mirrored ends, so only the models added by this call are looked at and earlier
    // entries keep their flags.
    for (size_t i = Mirrored.size(); i < Models.size(); ++i)
    {
        Mirrored.push_back(Models[i]->GetScale().x < 0);
    }
    if (kvt::FindUpper(list, "Smooth"))
    {
        // Set before the call below, because SetRender2D looks at Smooth; later requests for whole
        // pixels are refused as well.
        Smooth = true;
        SetRender2D(false);
    }
}

void CSimpleFrameAnim::LoadHitFrames(const TiXmlElement* list, unsigned flags)
{
    ReadFrameList(list, [&](const std::wstring& file, const std::wstring& name) -> CTriangleObject3D* {
        CTriangleObject3D mesh;
        if (!mesh.LoadModel(file, name, flags))
        {
            return nullptr;
        }
        AddHitFrameCopy(&mesh);
        // Answers with the kept copy and not the local mesh, so that FlipX mirrors the one that
        // HitTest will use.
        return HitFrames.back();
    });
}

void CSimpleFrameAnim::LoadAnimationFile(const std::wstring& path, unsigned flags)
{
    Release();
    StopAtStart();
    // Without this an animation that was on its way down would begin UpDown downwards after the
    // reload.
    Rising = true;
    TiXmlDocument document;
    if (!kvt::LoadXml(document, path))
    {
        kvtcore::LogError(L"Load %s", path);
        return;
    }
    const TiXmlElement* animation = kvt::FirstChildElementUpper(&document, "Animation");
    LoadFrames(kvt::FirstChildElementUpper(animation, "Frames"), flags);
    LoadHitFrames(kvt::FirstChildElementUpper(animation, "hitFrames"), flags);
}

bool CSimpleFrameAnim::LoadFromFile(const std::wstring& path, const std::wstring& name, unsigned flags)
{
    Release();
    TiXmlDocument document;
    const bool read = kvt::LoadXml(document, path);
    const TiXmlElement* objects = kvt::FirstChildElementUpper(&document, "Objects");
    const TiXmlElement* object = FindFrameAnim(objects, name);
    const TiXmlElement* properties = kvt::FirstChildElementUpper(object, "Properties");
    if (read && properties)
    {
        return Load(properties, L"", flags) >= 0;
    }
    // The lookups above run even when reading fails, so the message can name the first step that
    // went wrong: the file, Objects, the object or its Properties.
    kvtcore::LogError(L"%s", !read      ? L"Load file " + path
                             : !objects ? L"Tag Objects not found"
                             : !object  ? name + L" not found"
                                        : L"Tag Properties not found");
    return false;
}

void CSimpleFrameAnim::AddFrameCopy(const CStaticObject3D* model)
{
    if (model)
    {
        Models.push_back(std::make_unique<CStaticObject3D>(*model));
        Mirrored.push_back(false);
        UpdateTempMatrix();
    }
}

void CSimpleFrameAnim::AddHitFrameCopy(const CTriangleObject3D* mesh)
{
    if (mesh)
    {
        HitFrames.push_back(AddPart(std::make_unique<CTriangleObject3D>(*mesh)));
    }
}

void CSimpleFrameAnim::ClearFrames()
{
    Mirrored.clear();
    Models.clear();
}

void CSimpleFrameAnim::ClearHitFrames()
{
    // The pointers go before the meshes they point at.
    HitFrames.clear();
    Parts.clear();
}

void CSimpleFrameAnim::Release()
{
    ClearFrames();
    ClearHitFrames();
}

// ---- Playing

void CSimpleFrameAnim::Play()
{
    // Calling this again during a forward pass does not restart it. A pass that has ended is in
    // mode Stopped by then, so it does start over from 0.
    Phase = Mode == EMode::Forward ? Phase : 0;
    Mode = EMode::Forward;
}

void CSimpleFrameAnim::PlayBack()
{
    Phase = Mode == EMode::Back ? Phase : 1;
    Mode = EMode::Back;
}

void CSimpleFrameAnim::StopAtStart()
{
    Phase = 0;
    Mode = EMode::Stopped;
}

void CSimpleFrameAnim::StopAtEnd()
{
    Phase = 1;
    Mode = EMode::Stopped;
}

void CSimpleFrameAnim::Stop(int)
{
    Phase = 0;
    Mode = StartMode;
}

void CSimpleFrameAnim::PlayMode(int mode)
{
    using Self = CSimpleFrameAnim;
    static constexpr void (Self::*Plays[])() = {&Self::Play,           &Self::PlayBack, &Self::PlayLoop,
                                                &Self::PlayLoopUpDown, &Self::Resume,   &Self::PlayLoop,
                                                &Self::PlayLoopBack};
    // As a size_t a negative mode becomes huge, so this one comparison turns away numbers on both
    // sides of the table.
    if (size_t(mode) < std::size(Plays))
    {
        std::invoke(Plays[mode], this);
    }
}

void CSimpleFrameAnim::StopMode(int mode)
{
    Phase = mode == 1 ? 1 : mode == 2 ? 0 : Phase;
    Mode = EMode::Stopped;
}

int CSimpleFrameAnim::Update(float dt, kvtgame::CMouseCursor*)
{
    StepPhase(Speed * dt);
    // A pass that has just ended leaves Phase a little outside, such as 1.02; this puts it on the
    // last or first frame. It also catches an UpDown step too long for one reflection.
    Phase = std::clamp(Phase, 0.f, 1.f);
    return 0;
}

void CSimpleFrameAnim::StepPhase(float step)
{
    if (Mode == EMode::Stopped)
    {
        return;
    }
    // Rising matters to UpDown alone; the other modes have a fixed direction.
    const bool back = Mode == EMode::Back || Mode == EMode::LoopBack || (Mode == EMode::UpDown && !Rising);
    Phase += back ? -step : step;
    if (Phase >= 0 && Phase <= 1)
    {
        return;
    }
    switch (Mode)
    {
    case EMode::Loop:
    case EMode::LoopBack:
        // Works for both directions: 1.1 becomes 0.1, and -0.1, whose floor is -1, becomes 0.9.
        // What goes beyond the end is kept, so the loop does not lose time.
        Phase -= std::floor(Phase);
        break;
    case EMode::UpDown:
        // Reflects at the end that was passed: 1.1 becomes 0.9 and -0.1 becomes 0.1.
        Phase = Phase > 1 ? 2 - Phase : -Phase;
        Rising = !Rising;
        break;
    default:
        // Forward and Back end here. Phase is still outside 0 to 1 and relies on the clamp in
        // Update.
        Mode = EMode::Stopped;
    }
}

// ---- The frame on show

size_t CSimpleFrameAnim::GetFrame() const
{
    // Rounds to the nearest frame: with 5 models a phase of 0.66 gives 2.64 and so frame 3. The
    // first and last frames cover half as much of the phase as those between, here 0.125 against
    // 0.25.
    return Models.empty() ? 0 : size_t(std::lround(float(Models.size() - 1) * Phase));
}

int CSimpleFrameAnim::Render()
{
    if (Models.empty())
    {
        return 0;
    }
    CStaticObject3D& frame = *Models[GetFrame()];
    if (OverlayAlpha <= 0)
    {
        return frame.Render();
    }
    frame.RenderAsOverlay(OverlayAlpha * GetAlpha());
    return 0;
}

bool CSimpleFrameAnim::HitTest(const Vec3& point) const
{
    // There may be fewer hit meshes than frames; a frame without one is never hit.
    return GetFrame() < HitFrames.size() && HitFrames[GetFrame()]->PickOrthoPointY(point);
}

void CSimpleFrameAnim::SetOverlayAlpha(float alpha)
{
    if (alpha >= 0 && alpha <= 1)
    {
        OverlayAlpha = alpha;
    }
}

void CSimpleFrameAnim::SetScale(const Vec3& scale)
{
    for (size_t i = 0; i < Models.size(); ++i)
    {
        // The y of the given scale is ignored. The sign is put back each time, since the new scale
        // replaces the old one whole.
        Models[i]->SetScale({Mirrored[i] ? -scale.x : scale.x, 1, scale.z});
    }
}

Vec3 CSimpleFrameAnim::GetScale() const
{
    return GetModel() ? GetModel()->GetScale() : Vec3{1, 1, 1};
}
