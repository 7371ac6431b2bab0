#include "Levels/Parts/BackDebug.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Levels/BaseBack.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/ZoneClicks.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <typeinfo>

namespace {

constexpr uint32_t ZoneColor = 0x6000FF80, SelectionColor = 0x80FF4030;

}

bool CBackDebug::ExecuteCommand(const std::vector<std::wstring>& words)
{
    const std::wstring word = words.empty() ? L"" : words.front();
    const auto is = [&](const wchar_t* name) { return kvt::EqualNoCase(word, name); };
    if (is(L"add"))
    {
        words.size() > 1 ? GiveItem(words[1]) : GivePushItems();
        return true;
    }
    if (is(L"alpha_on") || is(L"alpha_off"))
    {
        DebugAlpha = is(L"alpha_on");
        return true;
    }
    if (is(L"obj") || is(L"tri"))
    {
        ShowDebugList(is(L"obj") ? EDebugPick::Object : EDebugPick::Mesh);
        return true;
    }
    return ExecuteDebugCommand(word) || SwitchEffects(word);
}

bool CBackDebug::ExecuteDebugCommand(Str word)
{
    const auto is = [&](const wchar_t* name) { return kvt::EqualNoCase(word, name); };
    if (is(L"find"))
    {
        DebugFind = true; // with the next step of the objects
        return true;
    }
    if (is(L"ractzon") || is(L"ractzoff"))
    {
        DebugZones = is(L"ractzon");
        return true;
    }
    if (is(L"hide"))
    {
        if (SBackObject* entry = Scene.GetEntry(DebugEntry))
        {
            entry->Visible = !entry->Visible;
        }
        return true;
    }
    return false;
}

void CBackDebug::Reset()
{
    DebugZones = DebugAlpha = DebugFind = false;
    DebugEntry = -1;
    HideDebugList();
}

void CBackDebug::PollDebugKeys()
{
    if (!IsDebugKeyHeld())
    {
        return;
    }
    if (KeyPressed('F'))
    {
        ExecuteDebugCommand(L"find");
    }
    if (KeyPressed('Z'))
    {
        ExecuteDebugCommand(DebugZones ? L"ractzoff" : L"ractzon");
    }
    if (KeyPressed('X'))
    {
        ExecuteDebugCommand(L"hide");
    }
}

void CBackDebug::GiveItem(Str name)
{
    SBackAction add;
    add.Operation = Op::Add;
    add.Type = ActionType::Predmet;
    add.par1 = name;
    Scene.ExecuteAction(add, RunType::Run, false);
}

// Every piece of a complex zone is clicked.
void CBackDebug::FindAllPieces()
{
    if (!DebugFind)
    {
        return;
    }
    for (int i = 0; i < int(Scene.Entries.size()); ++i)
    {
        const SBackObject& entry = Scene.Entries[i];
        const bool piece = entry.TriangleModel.starts_with(L"TK") || entry.TriangleModel.starts_with(L"THK");
        if (piece && entry.Update && entry.CanBePicked())
        {
            Scene.Clicks->OnEmptyClick(i);
        }
    }
}

// Everything that the places of this scene are waiting for.
void CBackDebug::GivePushItems()
{
    std::set<std::wstring> items;
    const auto collect = [&](Str name, const auto* object) {
        if (object && ToZoneState(object->State) == ZoneActive)
        {
            items.insert(name);
            items.insert(object->PushItems.begin(), object->PushItems.end());
        }
    };
    for (const SBackZone& zone : Scene.Zones->GetSimple(EZoneKind::Push))
    {
        collect(zone.Name, CurrentLogic().FindLogicValue(ToWord(EZoneKind::Push), zone.Name));
    }
    for (const SBackComplexZone& zone : Scene.Zones->GetComplex(EZoneKind::Push))
    {
        collect(zone.Name, CurrentLogic().FindComplexObject(ToWord(EZoneKind::Push), zone.Name));
    }
    for (const std::wstring& item : items)
    {
        if (!TempPlayer.HasPredmet(item))
        {
            GiveItem(item);
        }
    }
}

// All effects of one class, by the type word of the objects files: off, and on again.
bool CBackDebug::SwitchEffects(Str word)
{
    const auto* factory = BaseAppSettings.ObjectFactory;
    const std::unique_ptr<kvtgame::CBaseObject> sample = factory ? factory->CreateObject(word) : nullptr;
    if (!sample)
    {
        return false;
    }
    for (SBackObject& entry : Scene.Entries)
    {
        const kvtgame::CBaseObject* object = entry.Object.get();
        if (object && typeid(*object) == typeid(*sample))
        {
            entry.Visible = !entry.Visible;
        }
    }
    return true;
}

// ---- An entry is chosen in the console's list

void CBackDebug::ShowDebugList(EDebugPick pick)
{
    if (!CheatListBox)
    {
        return;
    }
    HideDebugList();
    DebugPick = pick;
    for (const auto& [name, entry] : pick == EDebugPick::Object ? Scene.EntriesByModel : Scene.EntriesByTriangle)
    {
        CheatListBox->AddLine(name);
    }
    CheatListBox->SetVisible(true);
}

void CBackDebug::HideDebugList()
{
    DebugPick = EDebugPick::None;
    if (CheatListBox)
    {
        CheatListBox->SetVisible(false);
        CheatListBox->Clear();
    }
}

void CBackDebug::UpdateDebugSelection()
{
    if (DebugPick == EDebugPick::None && DebugEntry < 0)
    {
        return;
    }
    if (DebugPick != EDebugPick::None && CheatListBox)
    {
        const std::wstring& name = CheatListBox->GetLineStr(CheatListBox->GetSelIndex());
        DebugEntry =
            DebugPick == EDebugPick::Object ? Scene.GetEntryIndexByName(name) : Scene.GetEntryIndexByTriangleName(name);
    }
    if (KeyPressed(Key::Enter) || KeyPressed(Key::F1) || KeyPressed(Key::Escape))
    {
        // The first key ends the choice, the next one forgets it.
        DebugEntry = DebugPick != EDebugPick::None ? DebugEntry : -1;
        HideDebugList();
    }
}

// ---- Drawing

void CBackDebug::RenderHidden(SBackObject& entry) const
{
    if (DebugAlpha && entry.Object)
    {
        const float alpha = entry.Object->GetAlpha();
        entry.Object->SetAlpha(0.5f);
        entry.Object->Render();
        entry.Object->SetAlpha(alpha);
    }
}

void CBackDebug::RenderZone(const SBackObject& entry) const
{
    if (DebugZones && entry.Open)
    {
        RenderHitMesh(entry, ZoneColor);
    }
}

void CBackDebug::RenderSelectedTriangle()
{
    if (const SBackObject* entry = Scene.GetEntry(DebugEntry))
    {
        if (auto* model = dynamic_cast<kvtgame::CStaticObject3D*>(entry->Object.get()))
        {
            model->RenderColor(1, 0.25f, 0.2f, 0.5f);
        }
        RenderHitMesh(*entry, SelectionColor);
    }
}

void CBackDebug::RenderHitMesh(const SBackObject& entry, uint32_t argb) const
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || !entry.Triangle)
    {
        return;
    }
    std::vector<kvtcore::SVertex> corners;
    for (const kvtmath::Vec3& corner : entry.Triangle->GetMesh().GetCorners())
    {
        corners.push_back({.Place = corner, .Color = argb});
    }
    render->SetWorldMatrix(entry.Triangle->GetTempMatrix3D());
    render->SetRenderSettings(-1);
    render->SetTexture(0, {});
    render->DrawTriangles(corners);
}
