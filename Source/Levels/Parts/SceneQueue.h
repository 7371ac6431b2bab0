#pragma once

#include "Cursor.h"
#include "Levels/Dimmer.h"
#include "Levels/Parts/CameraTravel.h"
#include "Logic/LogicDefine.h"

#include <deque>
#include <memory>
#include <string>
#include <vector>

class CBaseBack;
class CHintMenu;

// Something that holds the player's hand for a moment. It carries all that belongs to it, from the wish to its end.
//
// One that stays although nothing ends it would lock her out of the scene. So each ends by what it waits for, and not
// by an event that might be missed.
class CSceneMode
{
public:
    explicit CSceneMode(int kind) : Kind(kind) {}
    virtual ~CSceneMode() = default;

    virtual bool Start() { return true; } // its turn has come; false: there is nothing to do
    virtual bool Update(float /*dt*/, Cursor /*cursor*/) { return true; } // false: it is over
    virtual void End(bool /*early*/) {} // early: she leaves, perhaps before its turn. What the story needs happens now

    const int Kind; // CBaseBack::EMode
    bool Started = false, Ended = false;
};

// What holds the player's hand in one scene, one after the other, in the order in which it came.
class CSceneQueue
{
public:
    explicit CSceneQueue(CBaseBack& scene) : Scene(scene) {}

    void Reset(); // for the next visit: nothing is heard of what was left
    void TakeDarkScreen(kvtgame::CStaticObject3D* model) { Darkness.Reset(model); }
    void TakeHintBox(CHintMenu* box);

    // ---- What may wait here. It begins at once when there is nothing before it.
    void Add(std::shared_ptr<CSceneMode> mode);
    void AddWait(float seconds, Str list);        // runs at its end; may be empty
    bool AddItem(Str name, int count, int total); // a window shows what she has got; false: it will anyway
    void AddDarkness(bool comes);
    void AddHintText(Str name);
    // To an object, or else to the point of the trip. "start" goes there, "end" comes back, "backward" only comes back
    // from there, "transition" goes and stays a while: she can click meanwhile.
    void AddTrip(Str word, Str object, const CCameraTravel::STrip& trip);
    void AddLook(const std::vector<int>& entries); // the camera goes to the first, and they appear before her eyes

    // ---- Questions
    int GetFront() const; // CBaseBack::EMode
    size_t GetLength() const { return Modes.size(); }
    std::wstring GetHintText() const;             // the one that she reads; empty: none
    std::vector<SDelayedAction> GetLists() const; // that waits will run

    // ---- Frame
    void Update(float dt, Cursor cursor);
    void UpdateHintBox(float dt, Cursor cursor);
    void Render() const; // hint text and darkness, over all else
    void CloseHintText();
    void EndFront(); // the next one begins
    void EndAll();   // early; none begins

private:
    void StartFront();
    void Leave(bool early);

    CBaseBack& Scene;
    std::deque<std::shared_ptr<CSceneMode>> Modes; // shared: one that ends may empty the queue
    CDimmer Darkness;
    CHintMenu* HintBox = nullptr;
};
