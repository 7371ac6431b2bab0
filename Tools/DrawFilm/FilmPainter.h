#pragma once

#include "DrawFilm/ShotPicture.h"

#include <span>

// Draws the frames of a film: the view of each shot at that time, laid over the shot before while it comes in.
class CFilmPainter
{
public:
    CFilmPainter(CFilm& film, CProblems& problems);

    // Blue, green, red, alpha for each pixel; colours are not multiplied by alpha. Nothing when a shot cannot be
    // drawn; that has been reported.
    std::span<const std::byte> Draw(int frame);

private:
    void Lay(const CShotPicture& picture, const SShot& shot, double time);

    CFilm& Film;
    CProblems& Problems;
    Surface Frame;
    std::vector<std::unique_ptr<CShotPicture>> Pictures; // one for each shot
};
