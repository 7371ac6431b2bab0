#pragma once

#include "Levels/BackObject.h"
#include "Logic/LogicDefine.h"

class CBaseBack;

// What developers can ask of a running scene, by words in the console and by keys with F1 held.
class CBackDebug
{
public:
    explicit CBackDebug(CBaseBack& scene) : Scene(scene) {}

    bool ExecuteCommand(const std::vector<std::wstring>& words); // false: unknown
    void Reset();
    void HideDebugList();

    void PollDebugKeys();
    void UpdateDebugSelection();
    bool IsChoosing() const { return DebugPick != EDebugPick::None; } // the mouse is in the console's list
    void FindAllPieces();                                             // if "find" has asked for it
    void ForgetFind() { DebugFind = false; }

    bool AreZonesShown() const { return DebugZones; }
    void ShowZones(bool on) { DebugZones = on; }
    void RenderHidden(SBackObject& entry) const;
    void RenderZone(const SBackObject& entry) const;
    void RenderSelectedTriangle();

private:
    enum class EDebugPick // what is being chosen in the console's list
    {
        None,
        Object,
        Mesh
    };

    bool ExecuteDebugCommand(Str word);
    void ShowDebugList(EDebugPick pick);
    void GiveItem(Str name);
    void GivePushItems();
    bool SwitchEffects(Str word);
    void RenderHitMesh(const SBackObject& entry, uint32_t argb) const;

    CBaseBack& Scene;
    bool DebugZones = false, DebugAlpha = false, DebugFind = false;
    EDebugPick DebugPick = EDebugPick::None;
    int DebugEntry = -1;
};
