#pragma once

#include "Interface/WindowKit/PlaySound.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneClass.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Objects/PointObject3D.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <string_view>
#include <utility>

// What the classes of puzzles and story scenes all do: hear the names of scripts, look their objects up anew at each
// "a_back_start", ask the story and tell it of a win.

// The whole of an OnActionEvent: runs what stands beside the name, except for a question. Answers 1.
int RunEvent(Str name, int type, std::initializer_list<std::pair<const wchar_t*, std::function<void()>>> events);

// First step of a puzzle's start: where the player could zoom and drag, the picture goes to rest and stays there. In a
// low view it shrinks until this much of its height shows; 0: never.
void TapCamera(CBaseLevel& scene, float viewHeight = 740);

Cursor FreeCursor(const CBaseBack& scene, Cursor cursor); // null unless the scene is free
void Complete(const wchar_t* id);                         // "B4_MG": the extras offer it from now on
// The list of what she has just tried, such as "a_wrong_minigame_Back_42_MG": it may have a word on that.
void Comment(CBaseBack& scene, const wchar_t* trial);
// A remark in the small window beside the picture: the text "tt_" and the sound "sound_" of that line.
void Say(const CBaseBack& scene, int face, Str line);
// Her last remark can still be read. Whoever only chatters waits: it would take hers away.
bool IsIbbySpeaking();

// ---- Logic values; without a category those of "find"

int FindValue(std::wstring_view key);
bool IsOpen(std::wstring_view key);
bool IsOpen(std::wstring_view category, std::wstring_view name);
bool IsDone(std::wstring_view key); // a puzzle's own IsDone hides it
bool IsDone(std::wstring_view category, std::wstring_view name);

// ---- Objects of the scene, by a name such as "S_Button%.2d" and its numbers. Null when they are missing.

// A piece that is going to move: it no longer clings to whole pixels.
template <class... N> kvtgame::CStaticObject3D* Model(const CBaseBack& scene, const wchar_t* pattern, N... numbers)
{
    kvtgame::CStaticObject3D* model = scene.GetStaticObject(kvt::Format(pattern, numbers...));
    if (model)
    {
        model->SetRender2D(false);
    }
    return model;
}

template <class... N> kvtgame::CTriangleObject3D* Mesh(const CBaseBack& scene, const wchar_t* pattern, N... numbers)
{
    return scene.GetTriangleObject(kvt::Format(pattern, numbers...));
}

template <class T, class... N> T* Effect(const CBaseBack& scene, const wchar_t* pattern, N... numbers)
{
    return scene.GetPointObject<T>(kvt::Format(pattern, numbers...));
}

// ---- Objects that the class loads for itself. Null when that fails, which is logged.

std::unique_ptr<kvtgame::CStaticObject3D> OwnModel(Str file, Str name);
std::unique_ptr<kvtgame::CPointObject3D> OwnPoints(Str file, Str set);
