/*
 * Reads an SVG drawing into timed shots and hands it back as text for a chosen view. The
 * constructor finds the group with the id film, reads its settings and turns its child elements
 * into shots. ReadPart splits each shot into a tree of moving and still parts and rewrites the
 * document on the way, so the ids kept in the parts match what GetText prints later. Mistakes go
 * to CProblems while reading goes on where it can, so use the film only if nothing was reported.
 */
#include "DrawFilm/Film.h"

#include "Support/Borrowing.h"
#include "Support/Element.h"
#include "Support/Numbers.h"
#include "Support/Problems.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double LongestFilm = 600; // seconds

// Searches depth first, in the order of the drawing, through the element, its descendants and its
// later siblings. The first match wins; null gives null.
TiXmlElement* FindFilm(TiXmlElement* element)
{
    for (; element; element = element->NextSiblingElement())
    {
        const char* id = element->Attribute("id");
        if (id && std::string_view(id) == "film")
            return element;
        if (TiXmlElement* found = FindFilm(element->FirstChildElement()))
            return found;
    }
    return nullptr;
}

// Looks only at what lies below the group, not at the group itself, so ReadPart tests that with
// CMotion::IsIn.
bool AnyMoves(const TiXmlElement& group, CProblems& problems)
{
    for (const TiXmlElement* child = group.FirstChildElement(); child; child = child->NextSiblingElement())
        if (CMotion::IsIn(CElement(*child, {}, problems)) || AnyMoves(*child, problems))
            return true;
    return false;
}

std::optional<Box> ReadBox(const CElement& element, const char* attribute)
{
    const std::vector<double> box = element.Numbers(attribute, 4);
    if (box.empty())
        return std::nullopt;
    // A side below 1 is refused because CFilmPainter::Lay divides by the width and height of the
    // view.
    if (box[2] < 1 || box[3] < 1)
    {
        element.Report(std::string(attribute) + " is empty");
        return std::nullopt;
    }
    return Box{box[0], box[1], box[2], box[3]};
}

std::optional<SFilmSize> ReadSize(const CElement& element, const char* attribute, std::optional<SFilmSize> missing)
{
    const std::vector<double> own = element.Numbers(attribute, 2);
    const auto size = own.empty() ? missing : SFilmSize{int(own[0]), int(own[1])};
    // A size out of range is reported but still returned, so the constructor can take the value
    // out whenever it passes a default.
    if (size && (std::min(size->Width, size->Height) < 32 || std::max(size->Width, size->Height) > 4096))
        element.Report(std::string(attribute) + " must lie between 32 and 4096 pixels");
    return size;
}
}

Box SShot::GetView(double time) const
{
    // End includes the fade of the next shot, so the view keeps moving while it is being covered.
    // For a shot from 2 to 6 seconds, time 3 gives a quarter of the way.
    const double part = std::clamp((time - Start) / (End - Start), 0.0, 1.0);
    return {std::lerp(From.left, To.left, part), std::lerp(From.top, To.top, part),
            std::lerp(From.width, To.width, part), std::lerp(From.height, To.height, part)};
}

double SShot::GetStrength(double time) const
{
    return FadeIn > 0 ? std::clamp((time - Start) / FadeIn, 0.0, 1.0) : 1;
}

CFilm::CFilm(const std::filesystem::path& file, CProblems& problems)
{
    ReadWholeDrawing(file, Document, problems);
    if (!Document.RootElement())
        return;
    TiXmlElement* group = FindFilm(Document.RootElement());
    const auto viewBox = ReadBox(CElement(*Document.RootElement(), {}, problems), "viewBox");
    if (!group || !viewBox)
    {
        problems.Add(Document.RootElement()->Row(), "<svg>", "needs a viewBox and a group film");
        return;
    }

    const CElement film(*group, {}, problems);
    Size = *ReadSize(film, "data-size", SFilmSize{int(viewBox->width), int(viewBox->height)});
    SmallSize = ReadSize(film, "data-small", std::nullopt);
    Alpha = film.Text("data-alpha") == "1";
    Rate = film.Number("data-rate", Rate);
    if (Rate < 1 || Rate > 100)
        film.Report("data-rate must lie between 1 and 100 frames a second");
    ReadShots(*group, *viewBox, problems);
    if (Shots.empty() || Length > LongestFilm)
        film.Report("must last longer than nothing and at most ten minutes");
}

void CFilm::ReadShots(TiXmlElement& group, const Box& viewBox, CProblems& problems)
{
    double fade = 0;
    for (TiXmlElement* child = group.FirstChildElement(); child; child = child->NextSiblingElement())
    {
        if (!child->Attribute("id"))
            child->SetAttribute("id", "shot " + std::to_string(Shots.size() + 1));

        const CElement element(*child, {}, problems);
        SShot& shot = Shots.emplace_back(element.GetName());
        shot.Picture = ReadPart(*child, {}, problems);
        shot.Row = child->Row();
        shot.Start = Length;
        shot.FadeIn = fade;
        const double time = element.Number("data-time", 0);
        if (time <= 0)
            element.Report("needs a data-time, its length in seconds");
        // Kept for the next shot, which comes in during this time while this one stays on show.
        // With times 5 and 3 and a fade of 1 on the first, the shots run from 0 to 6 and from 5 to
        // 8.
        fade = std::max(element.Number("data-fade", 0), 0.0);
        Length += time;
        shot.End = Length + fade;
        shot.From = ReadBox(element, "data-from").value_or(viewBox);
        shot.To = ReadBox(element, "data-to").value_or(viewBox);
    }
}

// What stands still between two things that move is put into a group of its own, so that it is drawn in one go.
SFilmPart CFilm::ReadPart(TiXmlElement& xml, const Transform& groups, CProblems& problems)
{
    SFilmPart part;
    // Taken before the children are read, so a group has a lower number than its parts.
    part.Number = PartCount++;
    if (!xml.Attribute("id"))
        xml.SetAttribute("id", "part " + std::to_string(part.Number));
    const CElement element(xml, groups, problems);
    part.Id = element.GetName();
    if (CMotion::IsIn(element))
        part.Motion.emplace(element, part.Number);
    if (!AnyMoves(xml, problems))
        return part;

    for (const char* attribute : {"filter", "opacity", "clip-path", "mask"})
        if (element.Has(attribute))
            element.Report(std::string("cannot have a ") + attribute + ", since things move in it");
    TiXmlElement* still = nullptr;
    for (TiXmlElement *child = xml.FirstChildElement(), *next; child; child = next)
    {
        // Fetched first, because child may be removed below.
        next = child->NextSiblingElement();
        if (CMotion::IsIn(CElement(*child, {}, problems)) || AnyMoves(*child, problems))
        {
            part.Parts.push_back(ReadPart(*child, element.ToDrawing(), problems));
            still = nullptr;
            continue;
        }
        if (!still)
        {
            // The group is read while still empty, which gives it its id and number; the part
            // keeps only these, so children can be added afterwards. Children A, B, a moving M and
            // C become three parts: A with B, M, and C.
            still = xml.InsertBeforeChild(child, TiXmlElement("g"))->ToElement();
            part.Parts.push_back(ReadPart(*still, element.ToDrawing(), problems));
        }
        // TinyXML inserts a copy, so the original has to be removed afterwards.
        still->InsertEndChild(*child);
        xml.RemoveChild(child);
    }
    return part;
}

int CFilm::GetFrameCount() const
{
    // Rounds to the nearest frame: 2.5 seconds at 25 frames a second are 62.5, which gives 63.
    return std::max(int(std::lround(Length * Rate)), 1);
}

std::string CFilm::GetText(const Box& view)
{
    const double numbers[] = {view.left, view.top, view.width, view.height};
    Document.RootElement()->SetAttribute("viewBox", WriteNumbers(numbers));
    Document.RootElement()->SetAttribute("preserveAspectRatio", "none");
    Document.RootElement()->RemoveAttribute("width"); // librsvg measures in this size, whatever it is asked for
    Document.RootElement()->RemoveAttribute("height");
    return PrintDrawing(Document);
}
