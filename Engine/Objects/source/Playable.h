#pragma once

#include <vector>

namespace kvtgame {
class CBaseGeometryObject;
}

// A scene object that scripts play and stop: a chest that opens, a gull that flies off. Each class that derives from
// this has a type of record of its own, and scenes hand it no other: a number in LogicDefine.h, a word in
// LogicWords.cpp, a row in BackRecords.cpp, and one in CheckScripts.cpp.
class CPlayable
{
public:
    virtual void PlayMode(int mode) = 0;                          // the record's number; each class lists its own
    virtual void StopMode(int mode);                              // likewise; here the object's Stop
    virtual void SetTargetModel(kvtgame::CBaseGeometryObject*) {} // another object of the scene, which it moves
    virtual void SetRenderModel(bool /*render*/) {}               // whether it draws that one

protected:
    ~CPlayable() = default;

    // Players hand every call on to their targets, so one that leads back to this player has to be refused.
    bool IsMovedBy(const kvtgame::CBaseGeometryObject* object) const; // or is that object
    virtual std::vector<const kvtgame::CBaseGeometryObject*> GetTargets() const { return {}; }
};
