/*
 * Puts together each frame from the pictures of the shots on show at that time. Draw goes through
 * the shots in order and Lay puts each one over the same Frame, which is reused from call to call.
 * The first shot laid has full strength and replaces what the last frame left there. Only then is
 * alpha separated, if the film has it.
 */
#include "DrawFilm/FilmPainter.h"

#include "Support/Problems.h"

#include <algorithm>
#include <cmath>

namespace {
Surface MakeSurface(double width, double height)
{
    return Surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::ceil(width), std::ceil(height)));
}

void DrawScaled(cairo_surface_t* from, cairo_surface_t* to, double scale)
{
    const Context context(cairo_create(to));
    cairo_scale(context.get(), scale, scale);
    cairo_set_source_surface(context.get(), from, 0, 0);
    // Carries the edge pixels on outwards; otherwise the borders would blend with transparency
    // when scaled.
    cairo_pattern_set_extend(cairo_get_source(context.get()), CAIRO_EXTEND_PAD);
    cairo_paint(context.get());
}

// Cairo keeps colours multiplied by their alpha, a film and its alpha film do not. Where little or nothing is drawn
// the colours go on from what lies around: compression blurs them, and a dark rim would show.
void SeparateAlpha(cairo_surface_t* frame)
{
    constexpr double blur = 16;  // pixels
    constexpr float weight = .1; // of the surroundings against the pixel itself
    const int width = cairo_image_surface_get_width(frame), height = cairo_image_surface_get_height(frame);
    const Surface small = MakeSurface(width / blur, height / blur), around = MakeSurface(width, height);
    DrawScaled(frame, small.get(), 1 / blur);
    DrawScaled(small.get(), around.get(), blur);

    cairo_surface_flush(frame);
    std::uint8_t* pixel = cairo_image_surface_get_data(frame);
    const std::uint8_t* other = cairo_image_surface_get_data(around.get());
    for (const std::uint8_t* end = pixel + 4 * width * height; pixel != end; pixel += 4, other += 4)
    {
        // Both colours are still multiplied by alpha, so their weighted sum is divided by the
        // weighted alpha. Colour 100 with alpha 200 and surroundings of 50 with alpha 100 give 105
        // * 255 / 210, rounded to 128. The alpha of the pixel itself stays as it is.
        const float alpha = pixel[3] + weight * other[3];
        if (alpha > 0)
            for (int i = 0; i < 3; ++i)
                pixel[i] = std::min(255.f, (pixel[i] + weight * other[i]) * 255 / alpha + .5f);
    }
    cairo_surface_mark_dirty(frame);
}
}

CFilmPainter::CFilmPainter(CFilm& film, CProblems& problems)
    : Film(film), Problems(problems), Frame(MakeSurface(film.GetSize().Width, film.GetSize().Height))
{
    for (const SShot& shot : film.GetShots())
        Pictures.push_back(std::make_unique<CShotPicture>(film, shot));
}

std::span<const std::byte> CFilmPainter::Draw(int frame)
{
    const double time = frame / Film.GetRate();
    const std::vector<SShot>& shots = Film.GetShots();
    for (std::size_t i = 0; i < shots.size() && shots[i].Start <= time; ++i)
    {
        // A shot that has ended is fully covered by the next; the last one has no successor and is
        // laid however late it is.
        if (shots[i].End <= time && i + 1 < shots.size())
            continue;
        if (const std::string problem = Pictures[i]->Finish(); !problem.empty())
        {
            Problems.Add(shots[i].Row, shots[i].Id, problem);
            return {};
        }
        Lay(*Pictures[i], shots[i], time);
    }

    cairo_surface_flush(Frame.get());
    if (Film.HasAlpha())
        SeparateAlpha(Frame.get());
    const auto* pixels = reinterpret_cast<const std::byte*>(cairo_image_surface_get_data(Frame.get()));
    // The span points into Frame, so its contents last only until the next Draw.
    return {pixels, std::size_t(Film.GetSize().Width) * Film.GetSize().Height * 4};
}

void CFilmPainter::Lay(const CShotPicture& picture, const SShot& shot, double time)
{
    const Context context(cairo_create(Frame.get()));
    cairo_push_group(context.get());
    const Box view = shot.GetView(time);
    // A view 200 wide that starts at 100, in a film 400 wide, puts the point 150 at (150 - 100) *
    // 2 = 100.
    cairo_scale(context.get(), Film.GetSize().Width / view.width, Film.GetSize().Height / view.height);
    cairo_translate(context.get(), -view.left, -view.top);
    picture.Lay(context.get(), time - shot.Start);
    cairo_pattern_t* whole = cairo_pop_group(context.get());

    const double strength = shot.GetStrength(time);
    if (strength < 1)
    {
        // Takes the old picture down to 1 - strength before the new one is added with strength.
        // Painting over it instead would leave the old shot at full strength wherever the new one
        // is transparent.
        cairo_set_operator(context.get(), CAIRO_OPERATOR_DEST_OUT);
        cairo_paint_with_alpha(context.get(), strength);
    }
    cairo_set_operator(context.get(), strength < 1 ? CAIRO_OPERATOR_ADD : CAIRO_OPERATOR_SOURCE);
    cairo_set_source(context.get(), whole);
    cairo_paint_with_alpha(context.get(), strength);
    cairo_pattern_destroy(whole);
}
