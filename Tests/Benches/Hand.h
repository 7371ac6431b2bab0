#pragma once

#include "Tavo/Core/Text.h"
#include "Tavo/Math/Math.h"

#include <functional>
#include <initializer_list>
#include <string>

class CBaseBack;

// A player's hand in one scene or close-up. It has nothing but the mouse, and does not know which bench runs the
// frames: so the same moves play in the test of a class and in the whole program.
class CHand
{
public:
    // The name of a hit mesh or a model, wherever that stands when its move comes; or a place in the scene's own units,
    // however the scene is lifted or zoomed.
    struct SSpot
    {
        SSpot(const wchar_t* name) : Name(name) {}
        SSpot(std::wstring name) : Name(std::move(name)) {}
        SSpot(const kvtmath::Vec3& place) : Place(place) {}
        SSpot(float x, float z) : Place{x, 0, z} {}
        SSpot(float x, float y, float z) : Place{x, y, z} {}

        std::wstring Name;
        kvtmath::Vec3 Place;
    };

    CHand(CBaseBack& scene, std::function<void()> frame, float frameTime);

    // ---- Whole moves. Each begins when the puzzle reads presses, and none waits for what it has set going.
    void Click(const SSpot& spot);
    void ClickEach(const wchar_t* pattern, std::initializer_list<int> numbers, float pause); // seconds after each
    void Drag(const SSpot& from, const SSpot& to, int frames = 10);
    void DragBy(const SSpot& from, const kvtmath::Vec3& way, int frames = 10);
    void Put(const std::wstring& piece, const SSpot& to); // drags it until its pivot lies there, or on that one's pivot
    void Turn(const SSpot& grip, const SSpot& centre, float degrees); // counter-clockwise; a named centre is a pivot
    void Wait(float seconds);
    void WaitForPuzzle(); // until it reads presses: for moves that depend on where things come to rest
    bool WaitFor(const std::function<bool()>& condition, float seconds = 10); // of the game's time

    // ---- Their parts. They wait for nothing.
    void ClickAtOnce(const SSpot& spot);
    void RightClick();
    void MoveTo(const SSpot& spot, int frames = 1);
    void Press();
    void Release();

    // ---- Her eyes
    kvtmath::Vec3 PlaceOf(const SSpot& spot) const;  // in the scene: its middle; of a mesh, the nearest point on it
    kvtmath::Vec3 PivotOf(const SSpot& spot) const;  // likewise
    kvtmath::Vec3 OnScreen(const SSpot& spot) const; // PlaceOf, in the view
    CBaseBack& Scene() const { return Played; }
    float GetFrameTime() const { return FrameTime; } // seconds

    std::function<void()> AfterPress = [] {};

private:
    void Feed(int button, bool down);
    kvtmath::Mat4 GetSceneMatrix() const;

    CBaseBack& Played;
    std::function<void()> Frame;
    float FrameTime;
};
