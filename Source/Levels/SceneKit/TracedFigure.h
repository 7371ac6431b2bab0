#pragma once

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Puzzle.h"

#include <optional>

// A LineFigure with its models and sounds. The points that the stroke has reached are green, and so is the whole figure
// once it is solved; a stroke that is stuck turns red, fades within a second and is wiped.
class TracedFigure
{
public:
    struct Names // patterns, counted from 1
    {
        const wchar_t *Point, *Mesh, *Line;
        const wchar_t* ClickSound; // with the number of the point
    };

    TracedFigure(int points, std::span<const std::pair<int, int>> lines, const Names& names);

    void Start(const CBaseBack& scene);
    void Wipe(); // a solved figure takes no input after this either, until the next start
    void ShowSolved();
    bool Step(float dt, const Pointer& pointer); // true: this click has solved it
    void Render() const;

private:
    void Click(int point);
    void Fade(float dt);
    void SetAlpha(float alpha) const;
    void FollowStroke();

    Names Own;
    LineFigure Stroke;
    std::vector<SLinePoint> Points;
    std::vector<SLineSegment> Lines;
    std::optional<float> StuckFor; // seconds
    bool Solved = false;
};
