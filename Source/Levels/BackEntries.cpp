/*
 * Finds the entries of a scene and changes what they show and allow. A name leads to an index
 * through one of two maps, for models and for hit meshes; -1 stands for none, and GetEntry turns
 * it into null, so results can be passed on unchecked. The setters under "What lasts" write to the
 * saves as well as to the entry, while those under "What lasts until the next start" change the
 * entry or its object alone. ShowEntry joins the most parts: saves, particles, fades and the queue
 * of camera looks.
 */
#include "Levels/BaseBack.h"

#include "Levels/Parts/BackSaves.h"
#include "Levels/Parts/EntryFades.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/NumberedName.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>

namespace {

constexpr int MostInSeries = 1000; // numbers come from scripts
constexpr int StopEmitting = 3;    // mode of a particle effect

int GetIndex(const Map<int>& entries, Str name)
{
    const int* entry = kvt::Lookup(entries, name);
    return entry ? *entry : -1;
}

template <class F> void ForEachName(Str pattern, int first, int last, F call)
{
    // From 1 to 5000 this stops after 1000; a last number below the first calls nothing.
    for (int number = first; number <= last && int64_t(number) - first < MostInSeries; number++)
    {
        call(kvt::NumberedName(pattern, number));
    }
}

}

kvtmath::Vec3 SBackObject::GetZonePlace() const
{
    // The hit mesh goes first here, the other way round than in FindHintPlace. With neither part
    // the place is the origin.
    if (Triangle)
    {
        return Triangle->GetPosition3D();
    }
    return Object ? Object->GetPosition3D() : kvtmath::Vec3{};
}

// On the model; on the hit mesh only without one, or when the model places itself and knows no place of its own.
bool SBackObject::FindHintPlace(kvtmath::Vec3& place) const
{
    if (Object)
    {
        place = Object->GetPosition3D();
    }
    // A model at exactly the origin counts as one that knows no place. With the model at 0, 0, 0
    // and the mesh at 5, 0, 2 the hint goes to 5, 0, 2.
    if (Triangle && (!Object || place == kvtmath::Vec3{}))
    {
        place = Triangle->GetPosition3D();
    }
    // On false the caller's place is left as it was.
    return Object || Triangle;
}

int CBaseBack::GetEntryIndexByName(Str name) const
{
    return GetIndex(EntriesByModel, name);
}

int CBaseBack::GetEntryIndexByTriangleName(Str name) const
{
    return GetIndex(EntriesByTriangle, name);
}

int CBaseBack::GetEntryIndexByTriangle(const kvtgame::CTriangleObject3D* mesh) const
{
    const SBackObject* entry =
        kvt::FindIf(Entries, [&](const SBackObject& candidate) { return mesh && candidate.Triangle.get() == mesh; });
    return entry ? int(entry - Entries.data()) : -1;
}

int CBaseBack::FindEntry(Str anyName) const
{
    const int entry = GetEntryIndexByName(anyName);
    // Where a model and a mesh share a name, the model's entry wins.
    return entry >= 0 ? entry : GetEntryIndexByTriangleName(anyName);
}

const SBackObject* CBaseBack::GetEntry(int index) const
{
    // The pointer leads into Entries itself, so keep the index rather than the pointer across
    // anything that may resize it.
    return index >= 0 && size_t(index) < Entries.size() ? &Entries[index] : nullptr;
}

SBackObject* CBaseBack::GetEntry(int index)
{
    return const_cast<SBackObject*>(std::as_const(*this).GetEntry(index));
}

kvtgame::CBaseGeometryObject* CBaseBack::GetObjectByName(Str name) const
{
    const SBackObject* entry = GetEntry(GetEntryIndexByName(name));
    return entry ? entry->Object.get() : nullptr;
}

kvtgame::CStaticObject3D* CBaseBack::GetStaticObject(Str name) const
{
    // Null for an unknown name, an entry without a model and a model of another type; all three
    // are logged alike.
    auto* model = dynamic_cast<kvtgame::CStaticObject3D*>(GetObjectByName(name));
    if (!model)
    {
        kvtcore::LogError(L"%s model is not CStaticObject3D or not found. To obtain a pointer to an animated object, "
                          L"use the GetPointObject.",
                          name);
    }
    return model;
}

kvtgame::CTriangleObject3D* CBaseBack::GetTriangleObject(Str name) const
{
    const SBackObject* entry = GetEntry(GetEntryIndexByTriangleName(name));
    if (!entry || !entry->Triangle)
    {
        kvtcore::LogError(L"%s triangle is not found.", name);
        return nullptr;
    }
    return entry->Triangle.get();
}

// Tells whether the entry exists, not whether the value changed. Without a member to save to, the
// change does not reach the saves.
int CBaseBack::SetFlag(int entry, int SBackFlags::*flag, int value, std::optional<int> SObjectSaveInfo::*saved)
{
    SBackObject* object = GetEntry(entry);
    if (!object)
    {
        return 0;
    }
    object->*flag = value;
    if (saved)
    {
        Saves->SaveEntry(entry, saved, value);
    }
    return 1;
}

// ---- What lasts

int CBaseBack::SetObjectVisible(Str name, int value, Str fade)
{
    const int entry = FindEntry(name);
    if (entry < 0)
    {
        return 0;
    }
    ShowEntry(entry, value, fade);
    return 1;
}

void CBaseBack::ShowEntry(int index, int value, Str fade, const std::vector<int>& companions)
{
    // Not checked: the caller has to pass a valid index.
    SBackObject& entry = Entries[index];
    // Saved before any branch, so the save holds the state that is meant even while a fade is
    // still on its way there.
    Saves->SaveEntry(index, &SObjectSaveInfo::Visible, value);
    if (auto* effect = dynamic_cast<ParticleEngine::CParticleEffect*>(entry.Object.get()))
    {
        // Started only when it was hidden, so that showing a visible effect again does not restart
        // it.
        if (value && !entry.Visible)
        {
            effect->Start(true);
        }
        else if (!value)
        {
            effect->Stop(StopEmitting);
        }
    }

    // Nobody watches a scene between its visits, and no frame would end a fade there.
    const bool withCamera = IsOpened() && kvt::EqualNoCase(fade, L"camera");
    // With the scene open, a fade of "0.5" gives half a second. For "camera", or with the scene
    // closed, it is 0 and the entry switches at once.
    const float seconds = IsOpened() && !withCamera ? kvt::ToFloat(fade) : 0;
    if (seconds > 0)
    {
        Fades->StartAlphaFade(index, value ? EFade::In : EFade::Out, seconds);
        // Visible is not written here: an entry that fades out has to stay visible until the fade
        // is over.
        return;
    }
    // A cancelled fade leaves the alpha where it stood, perhaps at 0.3, so it is made whole again.
    if (Fades->Cancel(index) && entry.Object)
    {
        entry.Object->SetAlpha(1);
    }
    entry.Visible = value;
    // The camera looks at what appears, not at what goes. The entry itself comes first in the
    // list, its companions after it.
    if (withCamera && value)
    {
        std::vector<int> entries{index};
        std::ranges::copy(companions, std::back_inserter(entries));
        Queue->AddLook(entries);
    }
}

int CBaseBack::SetObjectOpen(Str mesh, int value)
{
    const int entry = GetEntryIndexByTriangleName(mesh);
    if (entry >= 0)
    {
        // The mesh goes back to its place before the flag changes. An unknown name skips this, and
        // SetFlag then returns 0.
        RestoreMeshPlace(Entries[entry]);
    }
    return SetFlag(entry, &SBackFlags::Open, value, &SObjectSaveInfo::Open);
}

int CBaseBack::SetObjectUpdate(Str name, int value)
{
    return SetFlag(FindEntry(name), &SBackFlags::Update, value, &SObjectSaveInfo::Update);
}

int CBaseBack::SetObjectRender2D(Str name, int value)
{
    const int entry = FindEntry(name);
    // Both are needed: this changes the object now, and the flag lets SetRender2DAll find the
    // entry later.
    SetRender2D(entry, value != 0);
    return SetFlag(entry, &SBackFlags::Render2D, value, &SObjectSaveInfo::Render2D);
}

int CBaseBack::SetObjectLayer(Str name, int value)
{
    // Whatever is not 0 means above; the number itself is not kept.
    return SetFlag(FindEntry(name), &SBackFlags::LayerMark, value ? LayerAbove : LayerBelow, &SObjectSaveInfo::Layer);
}

void CBaseBack::SetObjectsVisibleByPattern(Str pattern, int value, Str fade, int first, int last)
{
    // Names in the series that no entry has are passed over, so gaps in the numbering are allowed.
    ForEachName(pattern, first, last, [&](Str name) { SetObjectVisible(name, value, fade); });
}

void CBaseBack::SetObjectsOpenByPattern(Str pattern, int value, int first, int last)
{
    ForEachName(pattern, first, last, [&](Str name) { SetObjectOpen(name, value); });
}

bool CBaseBack::IsObjectVisible(Str name) const
{
    const SBackObject* entry = GetEntry(FindEntry(name));
    // False also when there is no such entry.
    return entry && entry->Visible;
}

bool CBaseBack::IsObjectOpen(Str name) const
{
    const SBackObject* entry = GetEntry(FindEntry(name));
    return entry && entry->Open;
}

bool CBaseBack::IsObjectUpdate(Str name) const
{
    const SBackObject* entry = GetEntry(FindEntry(name));
    return entry && entry->Update;
}

// As the file has them, under the scene matrix. The panel's portal shape stays where its scene has put it.
void CBaseBack::RestoreMeshPlace(SBackObject& entry)
{
    // Three cases: a portal shape is left alone, another mesh that keeps its matrices gets its own
    // transform back but not the scene matrix, and the rest get both.
    if (entry.Triangle && entry.KeepMatrices != PortalShape)
    {
        entry.Triangle->LoadTransformForMesh();
        if (!entry.KeepMatrices)
        {
            entry.Triangle->SetWorldMatrix3D(Camera->GetMatrix());
        }
    }
}

void CBaseBack::RestorePlace(SBackObject& entry)
{
    RestoreMeshPlace(entry);
    if (entry.Object)
    {
        entry.Object->LoadTransformForMesh();
        // KeepModelMatrix holds back the scene matrix from the model alone; the mesh above still
        // receives it.
        if (!entry.KeepMatrices && !entry.KeepModelMatrix)
        {
            entry.Object->SetWorldMatrix3D(Camera->GetMatrix());
        }
    }
}

// ---- What lasts until the next start

int CBaseBack::SetCustomRender(Str name, int on)
{
    // Returns the value that was set, so 0 may mean switched off as well as not found.
    return SetFlag(GetEntryIndexByName(name), &SBackFlags::CustomRender, on) ? on : 0;
}

int CBaseBack::SetTopRender(Str name, int on)
{
    return SetFlag(GetEntryIndexByName(name), &SBackFlags::TopRender, on) ? on : 0;
}

int CBaseBack::SetVisibleByName(Str name, int on)
{
    return SetFlag(GetEntryIndexByName(name), &SBackFlags::Visible, on) ? on : 0;
}

int CBaseBack::SetOpenByName(Str mesh, int on)
{
    return SetFlag(GetEntryIndexByTriangleName(mesh), &SBackFlags::Open, on) ? on : 0;
}

int CBaseBack::SetUpdateByName(Str name, int on)
{
    return SetFlag(GetEntryIndexByName(name), &SBackFlags::Update, on) ? on : 0;
}

void CBaseBack::SetRender2DAll(bool on)
{
    for (SBackObject& entry : Entries)
    {
        // Touches those marked Render2D; SetRender2DByName does not set that mark.
        if (entry.Object && entry.Render2D)
        {
            entry.Object->SetRender2D(on);
        }
    }
}

void CBaseBack::SetRender2D(int entry, bool on)
{
    SBackObject* object = GetEntry(entry);
    if (object && object->Object)
    {
        object->Object->SetRender2D(on);
    }
}

int CBaseBack::SetRender2DByName(Str name, bool on)
{
    const int entry = GetEntryIndexByName(name);
    SetRender2D(entry, on);
    // An entry without a model counts as found too, though nothing was switched.
    return entry >= 0;
}

int CBaseBack::StartObjectSwing(Str name, float amplitude, float speed, float offsetX, float offsetZ)
{
    SBackObject* entry = GetEntry(GetEntryIndexByName(name));
    if (!entry)
    {
        return 0;
    }
    // UpdateEntry swings whatever has a speed other than 0, so a speed of 0 ends the swing.
    entry->SwingSpeed = speed;
    entry->SwingAmplitude = amplitude;
    entry->SwingPhase = 0;
    entry->SwingBase = kvtmath::Vec3{offsetX, 0, offsetZ};
    if (entry->Object)
    {
        // The swing is centred on the place the object has at this moment, moved by the offset.
        entry->SwingBase += entry->Object->GetPosition3D();
    }
    return 1;
}

void CBaseBack::SetObjectsPaused(bool paused)
{
    for (SBackObject& entry : Entries)
    {
        if (entry.Object && entry.Pausable)
        {
            paused ? entry.Object->Pause() : entry.Object->UnPause();
        }
    }
    // The region shown over the scene is a scene too and passes the call on to its own entries.
    if (CBaseBack* region = GetShownRegion())
    {
        region->SetObjectsPaused(paused);
    }
}
