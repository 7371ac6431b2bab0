#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Math/Math.h"

#include <memory>
#include <string>

namespace kvtgame {
class CMouseCursor;
}

using Cursor = kvtgame::CMouseCursor*;

// A tip box that points at something with an arrow. Four exist: for scenes, for close-ups with and without owner scene,
// and one for windows. Whoever shows a message selects it first; the owner of the box steps and draws it.
class CHintMenu
{
public:
    struct SPlace
    {
        int PointKind = 2; // 0, 1: a point of the scene, projected; 2: a point of the screen
        kvtmath::Vec3 Point;
        bool Replace = true; // forgets waiting messages first
        bool WithArrow = true;
        bool AutoPlace = false; // chooses the side by where the point lies
        float Offset = 0;       // from point to box without an arrow
        float FadeTime = 0;
        int AlignH = 1,
            AlignV =
                4; // this edge of the box stands at its place: 0 left, 1 middle, 2 right; 0 top, 4 middle, 8 bottom
    };

    CHintMenu();
    virtual ~CHintMenu();

    int32_t LoadFromXml(Str file);
    void SelectMessage(Str key);
    void ShowMessage(const SPlace& place);
    int UpdateQueue(float dt, Cursor cursor);     // bit 0x80: nothing more is shown
    void CloseMessage(bool all, float fadeSpeed); // 0: at once
    bool IsShown() const;
    bool GetCheck() const;
    std::wstring GetMessageKey() const;
    void Render();
    void ReInit();
    void ReInitLayout();
    void ReLoadTexts();
    kvtmath::AABBox3 GetAABBox() const;

private:
    struct SState;
    std::unique_ptr<SState> State;
};

inline CHintMenu* g_pHintMenu1 = nullptr; // scenes
inline CHintMenu* g_pHintMenu2 = nullptr; // close-ups with an owner scene
inline CHintMenu* g_pHintMenu3 = nullptr; // close-ups without one
inline CHintMenu* g_pHintMenu4 = nullptr;
