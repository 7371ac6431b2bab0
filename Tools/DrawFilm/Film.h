#pragma once

#include "DrawFilm/Motion.h"

#include <filesystem>
#include <optional>
#include <string>
#include <tinyxml.h>
#include <vector>

class CProblems;

// What moves as one: an element that is drawn once, or a group that is taken apart because something in it moves.
struct SFilmPart
{
    std::string Id;
    std::size_t Number = 0; // in the film
    std::optional<CMotion> Motion;
    std::vector<SFilmPart> Parts; // from the back to the front
};

// A part of the drawing that is on show for a while; the view moves over it at an even pace.
struct SShot
{
    std::string Id;
    SFilmPart Picture;
    int Row = 0;                           // its line in the drawing
    double Start = 0, FadeIn = 0, End = 0; // seconds; it ends when the next shot covers it
    Box From, To;

    Box GetView(double time) const;
    double GetStrength(double time) const; // 0 to 1 while it comes in over the shot before
};

struct SFilmSize
{
    int Width = 0, Height = 0; // pixels
};

// What a drawing says about its film: the children of the group `film` are its shots, one after the other.
class CFilm
{
public:
    CFilm(const std::filesystem::path& file, CProblems& problems);

    const std::vector<SShot>& GetShots() const { return Shots; }
    SFilmSize GetSize() const { return Size; }
    const std::optional<SFilmSize>& GetSmallSize() const { return SmallSize; } // of a second film for slow computers
    bool HasAlpha() const { return Alpha; } // a second film whose brightness is the alpha of the first
    double GetRate() const { return Rate; } // frames a second
    int GetFrameCount() const;

    std::string GetText(const Box& view); // the drawing, with this part as its view box; each shot has an id

private:
    void ReadShots(TiXmlElement& group, const Box& viewBox, CProblems& problems);
    SFilmPart ReadPart(TiXmlElement& xml, const Transform& groups, CProblems& problems);

    TiXmlDocument Document;
    std::vector<SShot> Shots;
    SFilmSize Size;
    std::optional<SFilmSize> SmallSize;
    bool Alpha = false;
    std::size_t PartCount = 0;
    double Rate = 25, Length = 0;
};
