/*
 * Brings into memory what the scene's table names, and lets it go again. Load first builds the
 * effects from the sibling _anim.xml, then static models for the entries that no effect has
 * claimed, along with the hit meshes, then the form. FromEffects is the mark by which these steps
 * agree on who draws an entry. EffectsLoaded and ModelsLoaded tell a first visit from later ones:
 * UnLoad clears only the former, so a return reads the effects anew but keeps the models, while
 * Release drops the table and clears both.
 */
#include "Levels/BaseBack.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/SceneCamera.h"
#include "Objects/source/ObjectTypes.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Objects/FabrikObject.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr unsigned GeometryAndPictures = KVT_LM_GEOMETRY | KVT_LM_TEXTURES;

bool Exists(Str file)
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    return files && files->Exists(file);
}

// "Normal" is what objects begin with: -1 leaves it.
int GetPriority(Str word)
{
    // Words in no row, misspelt ones included, also give -1, so the object keeps the priority it
    // has.
    constexpr std::pair<const wchar_t*, int> levels[] = {
        {L"VeryLowNotVisible", 0}, {L"VeryLow", 1}, {L"Low", 2}, {L"Hight", 4}};
    const auto* level = kvt::FindIf(levels, [&](const auto& l) { return kvt::EqualNoCase(l.first, word); });
    return level ? level->second : -1;
}

// An unknown type leaves the entry as it was. On success the new effect replaces and frees what
// the entry held, and FromEffects keeps LoadModels from giving it a static model.
bool MakeEffect(SBackObject& entry, Str type)
{
    std::unique_ptr<kvtgame::CBaseGeometryObject> effect = MakeObjectOfType(type);
    if (!effect)
    {
        return false;
    }
    entry.FromEffects = 1;
    entry.Object = std::move(effect);
    return true;
}

// What the effect draws is no longer drawn by entries of its own.
void LeaveModelsTo(const kvtgame::CBaseGeometryObject& effect, CBaseBack& scene)
{
    for (const std::wstring& drawn : effect.GetModelsNames())
    {
        // Entries with FromEffects are passed over: an effect that lists its own model would
        // otherwise be destroyed here, while it is still in use.
        if (SBackObject* entry = scene.GetEntry(scene.GetEntryIndexByName(drawn)); entry && !entry->FromEffects)
        {
            entry->FromEffects = 1;
            entry->Object.reset();
        }
    }
}

}

int CBaseBack::Load(unsigned flags)
{
    if (!EffectsLoaded) // first, since they replace models
    {
        LoadObjects(GetSiblingFile(L"_anim.xml"));
        EffectsLoaded = true;
    }
    // Done once until Release. A model that failed to load is not tried again on later visits.
    if (!ModelsLoaded)
    {
        LoadModels(flags);
        if (!SceneForm)
        {
            LoadFormObjects(GetSiblingFile(L"_form.xml"));
        }
        ModelsLoaded = true;
    }
    // Pictures too: while the scene is still black nobody sees how long that takes.
    for (SBackObject& entry : Entries)
    {
        if (entry.Object)
        {
            entry.Object->Load(flags | GeometryAndPictures);
        }
    }
    if (SceneForm)
    {
        SceneForm->Load(flags | GeometryAndPictures);
    }
    return 1;
}

// What is missing in the containers is already in the log.
void CBaseBack::LoadModels(unsigned flags)
{
    for (SBackObject& entry : Entries)
    {
        // A static model already there is loaded again in place. FromEffects rules out both
        // branches, but not the hit mesh below, which an effect's entry may have as well.
        if (auto* known = entry.FromEffects ? nullptr : dynamic_cast<kvtgame::CStaticObject3D*>(entry.Object.get()))
        {
            known->LoadModel(FileRender, entry.NameModel, flags);
        }
        else if (!entry.NameModel.empty() && !entry.FromEffects)
        {
            auto model = std::make_unique<kvtgame::CStaticObject3D>();
            if (model->LoadModel(FileRender, entry.NameModel, flags))
            {
                entry.Object = std::move(model);
            }
        }
        if (!entry.TriangleModel.empty() && !entry.Triangle)
        {
            auto triangle = std::make_unique<kvtgame::CTriangleObject3D>();
            if (triangle->LoadModel(FileTriangle, entry.TriangleModel, flags))
            {
                entry.Triangle = std::move(triangle);
            }
        }
    }
}

void CBaseBack::LoadObjects(Str file)
{
    // No file is no error: such a scene has no effects.
    if (!Exists(file))
    {
        return;
    }
    TiXmlDocument document;
    const TiXmlElement* objects =
        kvt::LoadXml(document, file) ? kvt::FirstChildElementUpper(&document, "Objects") : nullptr;
    if (!objects)
    {
        kvtcore::LogError(L"Effects %s are damaged", file);
        return;
    }
    for (const TiXmlElement* object : kvt::ElementsUpper(objects, "Object"))
    {
        LoadObject(object, file);
    }
}

void CBaseBack::LoadObject(const TiXmlElement* description, Str file)
{
    std::wstring type, name;
    kvt::Read(description, "Type", type);
    kvt::Read(description, "NameObj", name);
    SBackObject* entry = GetEntry(GetEntryIndexByName(name));
    if (!entry)
    {
        kvtcore::LogError(L"No find object %s. File = %s", name, file);
        return;
    }
    // Neither of these two types makes an object: ROTATE only sets a speed on the entry, and
    // STATIC_OBJECT3D is left to LoadModels.
    if (kvt::EqualNoCase(type, L"ROTATE"))
    {
        kvt::Read(kvt::FirstChildElementUpper(description, "Properties"), "Speed", entry->RotateSpeed);
    }
    else if (!kvt::EqualNoCase(type, L"STATIC_OBJECT3D"))
    {
        LoadEffect(*entry, type, description, file);
    }
}

void CBaseBack::LoadEffect(SBackObject& entry, Str type, const TiXmlElement* description, Str file)
{
    const bool known = entry.FromEffects && entry.Object;
    // ModelsLoaded is still false on the first visit, as Load reads the effects first; so only a
    // kept effect from an earlier visit is left untouched here.
    if (known && entry.Keep && ModelsLoaded)
    {
        return; // it lives on from the last visit
    }
    if (known && !BaseAppSettings.ObjectFactory->RenewObject(type, *entry.Object))
    {
        return; // the file names it twice, and the first one holds
    }
    if (!known && !MakeEffect(entry, type))
    {
        kvtcore::LogError(L"Unknown type %s of object %s. File = %s", type, entry.NameModel, file);
        return; // it is shown as a plain model
    }

    std::wstring priority;
    bool mipMaps = false;
    kvt::Read(description, "Priority", priority);
    kvt::Read(description, "GenMipMap", mipMaps);
    const TiXmlElement* properties = kvt::FirstChildElementUpper(description, "Properties");
    if (entry.Object->Load(properties, FileRender, mipMaps ? KVT_LM_MIPMAPS : 0) < 0)
    {
        kvtcore::LogError(L"Load object %s name = %s", type, entry.NameModel);
        // A new object is dropped, a renewed one stays. With Object empty, the next reading of the
        // file counts the entry as not known and makes the effect afresh.
        if (!known)
        {
            entry.Object.reset();
        }
        return;
    }
    // Only now, after Load has succeeded, so that a failed effect takes no models from other
    // entries.
    LeaveModelsTo(*entry.Object, *this);
    if (const int level = GetPriority(priority); level >= 0)
    {
        entry.Object->SetPriority(level);
    }
}

bool CBaseBack::LoadFormObjects(Str file)
{
    SceneForm.reset();
    if (!Exists(file))
    {
        return true;
    }
    auto form = std::make_unique<kvtgame::CGUIForm>();
    if (form->Load(file, FileRender, FileTriangle, KVT_LM_GEOMETRY) < 0)
    {
        kvtcore::LogError(L"Load form objects from xml = %s.", file);
        return false;
    }
    form->SetWorldMatrix3D(Camera->GetMatrix());
    SceneForm = std::move(form);
    return true;
}

int CBaseBack::UnLoad(unsigned flags)
{
    if (g_pGamePanel)
    {
        g_pGamePanel->ForgetScene(this);
    }
    Debug->HideDebugList();
    // The next Load then reads the effects file again, while ModelsLoaded stays set and the models
    // remain in their entries.
    EffectsLoaded = false;
    EndVisit();
    if (SceneForm)
    {
        SceneForm->UnLoad(flags);
    }
    for (SBackObject& entry : Entries)
    {
        // Kept effects are not stopped, but are unloaded like the rest.
        if (entry.Object && entry.FromEffects && !entry.Keep)
        {
            entry.Object->Stop(0); // a film would still be heard
        }
        if (entry.Object)
        {
            entry.Object->UnLoad(flags);
        }
    }
    return 1;
}

// Frees the entries and the form but keeps BackPath, from which ClearDescription derives the
// default container names. EndVisit finds the table already empty.
void CBaseBack::Release()
{
    ClearDescription();
    SceneForm.reset();
    EndVisit();
    ModelsLoaded = EffectsLoaded = false;
}

int CBaseBack::ReInit()
{
    int result = SceneForm ? SceneForm->ReInit() : 0;
    for (SBackObject& entry : Entries)
    {
        if (entry.Object)
        {
            // The lowest result wins, and a failure does not keep the other objects from their
            // turn: 0, -1, 0 gives -1.
            result = std::min(result, entry.Object->ReInit());
        }
    }
    return result;
}

int CBaseBack::ReInitLayout()
{
    return SceneForm ? SceneForm->ReInitLayout() : 0;
}

void CBaseBack::ReLoadFormTexts()
{
    if (SceneForm)
    {
        SceneForm->ReLoadTexts();
    }
}
