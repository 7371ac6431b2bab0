#pragma once

#include "Levels/SceneKit/Pointer.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Tavo/Core/Find.h"

#include <array>

// Three rings of twelve pictures, of which each shows one. A turn takes a ring two pictures on or back: the odd one is
// only seen on the way. One ring turns at a time. Rings and pictures count from 0, in the names of objects from 1.
class SymbolRings
{
public:
    static constexpr int Count = 3, PicturesEach = 12;
    using Places = std::array<int, Count>; // the picture that each ring shows

    struct Rule
    {
        const wchar_t* Pictures; // with the numbers of ring and picture
        const wchar_t* Meshes;   // with that of the ring
        Places Start, Target;
        float Seconds;  // of a turn
        float OddAfter; // part of a turn, 0 to 1, that passes before the odd picture is shown
    };

    explicit SymbolRings(const Rule& rule) : Rules(rule) {}

    void BuildRings(const CBaseBack& scene); // finds the objects, and shows the start
    void ShowStart() { Show(Rules.Start); }  // these two end a running turn
    void ShowTarget() { Show(Rules.Target); }

    int Pick(const Pointer& pointer) const; // the first ring under it, or None
    void Turn(int ring, int way = 1);       // -1: back. Not while one is turning
    bool Step(float dt);                    // true in the step that ends a turn

    bool IsTurning() const { return Turning != kvt::None; }
    bool IsSolved() const { return Shows(Rules.Target); }
    bool Shows(const Places& pictures) const;
    void Render(int ring, float glow = 0) const { Rings[ring].Pictures.Render(glow); }

private:
    struct SSymbolRing
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        LookRing Pictures;
    };

    void Show(const Places& pictures);

    Rule Rules;
    std::array<SSymbolRing, Count> Rings;
    int Turning = kvt::None, Way = 1;
    float Progress = 0; // of the turn, 0 to 1
};
