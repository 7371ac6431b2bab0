#pragma once

#include "Levels/BackObject.h"
#include "Levels/ZoneKind.h"
#include "Logic/LogicDefine.h"

#include <utility>
#include <vector>

class CBaseBack;

struct SBackZone
{
    std::wstring Name;
    int EntryIndex = -1;
};

struct SBackPiece
{
    int Number = 0, EntryIndex = -1;
};

struct SBackComplexZone
{
    std::wstring Name;
    int Lines = 0; // words shown at once; 0: as many as it has pieces
    std::vector<SBackPiece> Pieces;
};

struct SClickedZone
{
    std::wstring Class; // SimpleZone, ComplexZone; empty: the entry has no zone
    EZoneKind Kind = EZoneKind::None;
    std::wstring Name;
    int Piece = 0;
    bool Active = false;
};

// The zones of one scene: which entries the story knows by which names. Whether a zone is absent, active or done is
// kept by the story; this class makes the entries follow.
//
// The sources are cut by task: BackZones (the scene's file, look-ups), ZoneStates.
class CBackZones
{
public:
    explicit CBackZones(CBaseBack& scene) : Scene(scene) {}

    // ---- From the scene's file. What is unusable is logged and left out.
    struct SPieceInfo
    {
        int Number = 0;
        std::wstring Triangle;
    };
    void AddSimpleZone(Str word, Str name, Str triangle);
    void AddComplexZone(Str word, Str name, int lines, const std::vector<SPieceInfo>& pieces);
    void Clear();

    // ---- Look-ups in this scene alone; empty or null when there is none
    const std::vector<SBackZone>& GetSimple(EZoneKind kind) const;
    const std::vector<SBackComplexZone>& GetComplex(EZoneKind kind) const;
    const SBackZone* FindZoneEx(EZoneKind kind, Str name) const;
    const SBackComplexZone* FindComplexZoneEx(EZoneKind kind, Str name) const;
    const SBackZone* FindZoneByObjectEx(int entry) const;
    const SBackComplexZone* FindComplexZoneByObjectEx(int entry) const;
    SClickedZone FindClickedZone(int entry) const; // several may share a mesh: the active one counts
    bool IsComplexPieceState(EZoneKind kind, Str zone, int entry) const; // this piece is the last one left

    // ---- From the story's state to the entries
    void ResetComplexZones();
    void ApplyZoneStates(bool start); // start: sparkles and the panel's lists too
    void SyncHogList();               // the panel's word list shows the active hidden-object zone

    // ---- What the story does to a zone. It also reaches the close-ups of the scene, open or closed.
    int EnableZone(EZoneKind kind, Str name, Str cameraWord, int pickAlways); // 0: nobody has it
    int EnableComplexZone(EZoneKind kind, Str name, Str cameraWord, int pickAlways);
    void ShowSimpleZone(EZoneKind kind, Str name, int value, Str cameraWord);
    void ShowComplexZone(EZoneKind kind, Str name, int value, Str cameraWord);
    void UseLupa(EZoneKind kind, Str name);                 // the zone is done
    void OpenPushZone(EZoneKind kind, Str name, int piece); // this piece is
    void ClosePushZone(EZoneKind kind, Str name);           // all its pieces are
    void AddComplexZonePieces(EZoneKind kind, SLogicComplexObject& object);
    bool IsComplexZoneActive(EZoneKind kind, Str name);
    void UpdatePushZones(); // the panel lists what is to be used here

private:
    int FindOrAddMesh(Str mesh); // its entry; -1: no name
    // Calls with the zones of each scene that has this one, and the zone; 0: none has.
    template <class F> int ForEachSimple(EZoneKind kind, Str name, F call);
    template <class F> int ForEachComplex(EZoneKind kind, Str name, F call);

    void ApplyZoneState(EZoneState state); // to the zones that have it
    void SetZoneState(EZoneKind kind, const SBackZone& zone, EZoneState state);
    void SetEntryZoneState(int entry, EZoneState state);
    bool IsFinished(int entry) const; // its zone has been done, which is saved
    void EnableEntry(int entry, int pickAlways);
    void FinishZone(EZoneKind kind, const SBackZone& zone);
    void FinishEntry(int entry, EZoneKind kind, Str zone); // this zone is done; another one on its mesh goes on
    void ActivateZoneByKind(EZoneKind kind, Str zone);
    int FindHighlight(EZoneKind kind, const SBackZone& zone) const; // its entry; -1: none

    CBaseBack& Scene;
    std::vector<std::pair<EZoneKind, std::vector<SBackZone>>> SimpleZones; // by kind, in the order of the file
    std::vector<std::pair<EZoneKind, std::vector<SBackComplexZone>>> ComplexZones;
};
