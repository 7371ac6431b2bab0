#pragma once

#include "Tavo/Core/Service.h"

#include <cstdint>
#include <string>
#include <vector>

namespace kvtgame {

// One animation as its file describes it: models of a container that are shown one after the other.
struct SModelAnimation
{
    std::wstring Name;
    std::wstring FileModel;
    std::wstring Model; // the models' names with one number format: "A_Ptica_%.2d"
    int Count = 0;      // from 1 on
    float Speed = 12;   // models a second
};

// Knows the animations of all files that somebody has registered ("Data\Animation\*.xml").
class CModelAnimationManager : public kvt::CService<CModelAnimationManager>
{
public:
    int32_t Register(const std::wstring& file);                  // again: nothing happens
    const SModelAnimation* Find(const std::wstring& name) const; // null: no registered file has it

private:
    std::vector<std::wstring> Files;
    std::vector<SModelAnimation> Animations;
};

}

inline kvtgame::CModelAnimationManager* CGlobalModelAnimationManagerGetInstance()
{
    return kvtgame::CModelAnimationManager::Get();
}
