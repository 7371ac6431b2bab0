#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/3-HideAndSeek/Washing.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"

#include <array>

// The drying rail: a garment that is dropped on another of its kind changes places with it. It is solved when each
// column belongs to one person.
class CLevel_21_MG : public CBaseLevel
{
public:
    CLevel_21_MG();

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SGarment : SPiece
    {
        SPiece Highlight;
        SPiece Second, SecondHighlight; // as the lantern lights it. Of a hat: what lies behind it while it is in hand
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        kvtmath::Vec3 First; // where it hangs at first
        Flight Way;

        void SetPosition3D(const kvtmath::Vec3& place) const;
    };
    enum class EState
    {
        Idle,
        Dragging,
        Swapping,
        Detour, // a refused tap: first to where it was tapped
        Returning,
        Arranging, // after a skip
        Done
    };

    void Start();
    void StartSolved();
    void Skip();
    void RequestReset();
    void BuildGarments();
    void ResetGarments();

    void Step(float dt, const Pointer& pointer);
    void UpdateHover(const Pointer& pointer);
    void TakeOther(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void DropGarment(const Pointer& pointer, bool tapped);
    int FindTarget(const Pointer& pointer) const;
    void GiveBack();

    kvtmath::Vec3 HomeOf(int garment) const;
    void Send(int garment, const kvtmath::Vec3& to);
    void HangAll(EState next);
    void UpdateFlights(float dt);
    void Arrive();
    void CheckWin();

    void RenderHanging(bool tops) const;
    void RenderPlain(int garment) const;
    void RenderSelected(int garment) const;
    bool IsLit(int garment) const;

    Washing Rail;
    std::array<SGarment, Washing::Count> Garments;
    Carry Hand;
    EState State = EState::Idle;
    int Selected = kvt::None; // under the pointer, in hand, or on its way
    int Target = kvt::None;   // what it is being swapped with
    int Other = kvt::None;    // where she pressed the button with a clicked one in hand
    kvtmath::Vec3 OtherPressedAt;
    bool ResetWanted = false;
};
