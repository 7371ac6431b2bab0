/*
 * Simulates a flame on a grid of heat cells and shows it as a texture. Update turns time into
 * steps; in each, Sow relights cells near the bottom and Spread carries their heat on, then Paint
 * looks the colours up and Render draws them over the area's box. Each heat is an index into
 * Palette, and row 0 is the lowest. Load reads the properties before InitFire, which sizes the
 * grid by them.
 */
#include "Objects/source/Fire.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>

namespace {

constexpr int SeedRow = 2, SeedCount = 16;
// A side of at least SeedCount lets the seeds fit into one row and keeps SeedRow inside the grid.
constexpr int LeastSide = SeedCount, MostSide = 256; // cells
constexpr int MostSteps = 5;                         // in a frame; the rest of its time is dropped
constexpr int RestMask = 0x311;                      // four bits: one cell of 16 spreads in a step
constexpr int SideLoss = 3;                          // heat

// Nothing, then dark red through orange to a pale yellow.
std::vector<uint32_t> MakeDefaultPalette()
{
    constexpr int Size = 100, FirstVisible = 10, FirstOpaque = 70, LastDull = 65;
    constexpr float Brightest = 254;
    std::vector<uint32_t> palette(Size);
    // Entries below FirstVisible stay 0 and so fully transparent. Alpha climbs from 1/60 at entry
    // 10 to 1 at entry 69, and green and blue gain from late only after entry 65.
    for (int i = FirstVisible; i < Size; ++i)
    {
        const float base = std::min(90 + 1.58f * float(i + 1), Brightest);
        const float late = std::clamp(7.28f * float(i - LastDull), 0.f, Brightest);
        const auto red = uint32_t(base), green = uint32_t(0.3f * base + 0.62f * late), blue = uint32_t(0.4f * late);
        palette[size_t(i)] =
            WithAlpha(red << 16 | green << 8 | blue, float(i - FirstVisible + 1) / (FirstOpaque - FirstVisible));
    }
    palette[Size - 1] = palette[Size - 2];
    return palette;
}

// Zero, negative and missing values all keep the old one, without a log.
template <class T> void ReadPositive(const TiXmlElement* element, std::string_view name, T& value)
{
    if (T given{}; kvt::Read(element, name, given) && given > 0)
    {
        value = given;
    }
}

}

int32_t CFire::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned)
{
    Release();
    if (!NamesModel(properties))
    {
        return KVT_FAIL;
    }
    if (!Area.Load(properties, modelFile))
    {
        kvtcore::LogError(L"Load mesh for fire");
        return KVT_FAIL;
    }
    ReadProperties(properties);
    if (Setting < 0)
    {
        return KVT_FAIL;
    }
    InitFire(kvt::ValueUnicode(kvt::FindUpper(properties, "TexturePalitra")));
    // The box is seen from this pivot, so Render's quad falls where the model stood.
    SetPosition3D(Area.Pivot);
    SaveHome();
    return 0;
}

void CFire::ReadProperties(const TiXmlElement* properties)
{
    ReadPositive(properties, "DeltaTime", Own.DeltaTime);
    ReadPositive(properties, "KoefRand", Own.KoefRand);
    ReadPositive(properties, "KoefUgasanie", Own.KoefUgasanie);
    ReadWithin(properties, "TSizeX", Own.TSizeX, LeastSide, MostSide);
    ReadWithin(properties, "TSizeY", Own.TSizeY, LeastSide, MostSide);

    float alpha = 1;
    std::wstring setting = L"MT_FIRE";
    kvt::Read(properties, "Alpha", alpha);
    kvt::Read(properties, "NameRender", setting);
    // Clamped first because SetAlpha ignores values outside 0 to 1: 1.5 would leave the old alpha
    // and not give 1.
    SetAlpha(std::clamp(alpha, 0.f, 1.f));
    Setting = FindRenderSetting(setting);
}

void CFire::InitFire(const std::wstring& paletteFile)
{
    int width = 0, height = 0;
    // Any failure on the way leads to the default. The palette must not stay empty, as Sow takes
    // its last index as the greatest heat.
    if (paletteFile.empty() || !AddPicture(paletteFile, 0).GetPixels(Palette, width, height) || Palette.empty())
    {
        Palette = MakeDefaultPalette();
    }
    Pictures.clear(); // a palette is never drawn
    Heat.assign(size_t(Own.TSizeX * Own.TSizeY), 0);
    Colors.assign(Heat.size(), 0);
    // Gives Render a picture before the first step has run.
    Picture.SetPixels(Colors, Own.TSizeX, Own.TSizeY);
}

void CFire::Release()
{
    Own = {};
    // An empty grid makes Update return early until the next Load.
    Heat.clear();
    Picture.Release();
    CEffectObject::Release();
}

void CFire::SetAlpha(float alpha)
{
    if (alpha >= 0 && alpha <= 1)
    {
        CEffectObject::SetAlpha(alpha);
    }
}

void CFire::SetKoefUgasanie(int cooling)
{
    if (cooling >= 1 && cooling <= 49)
    {
        Own.KoefUgasanie = cooling;
    }
}

int CFire::Update(float dt, kvtgame::CMouseCursor*)
{
    // With DeltaTime 0.05, a frame of 0.4 holds 8 ticks: 5 are run and 3 dropped, so a slow frame
    // slows the fire and leaves no backlog.
    const int steps = std::min(CountTicks(Clock, dt, Own.DeltaTime), MostSteps);
    if (steps == 0 || Heat.empty())
    {
        return 0;
    }
    for (int step = 0; step < steps; ++step)
    {
        Sow();
        Spread();
    }
    Paint();
    return 0;
}

void CFire::Sow()
{
    // Centres the seeds in their row: with width 64 this is 2 * 64 + 24 = 152, so columns 24 to
    // 39.
    const int first = SeedRow * Own.TSizeX + (Own.TSizeX / 2 - SeedCount / 2);
    for (int& seed : std::span(Heat).subspan(size_t(first), SeedCount))
    {
        // KoefRand is the chance of each seed cell: 0.25 relights about 4 of the 16 in a step. The
        // others keep their heat.
        if (Own.KoefRand > kvt::RandomUnit())
        {
            seed = int(Palette.size()) - 1;
        }
    }
}

// In place and from below: heat that has just climbed may climb on in the same step, which makes the tongues.
void CFire::Spread()
{
    const size_t width = size_t(Own.TSizeX), count = Heat.size();
    for (size_t cell = 0; cell < count; ++cell)
    {
        if (Heat[cell] == 0 || (kvt::Rand() & RestMask))
        {
            continue;
        }
        // Cooling stops at 0, which keeps the heat a valid index. Neighbours are overwritten even
        // where they were hotter.
        const int heat = Heat[cell] = std::max(Heat[cell] - Own.KoefUgasanie, 0);
        if (cell >= width)
        {
            Heat[cell - width] = heat;
        }
        // Up to two rows above take the heat. With 16 by 16 cells, cell 210 in row 13 heats 226 in
        // row 14, but not 242 in the top row, as 242 + 16 is past the end.
        for (size_t above = cell + width; above <= cell + 2 * width && above + width < count; above += width)
        {
            Heat[above] = heat; // the top row stays cold
        }
        const size_t column = cell % width;
        if (column > 0)
        {
            Heat[cell - 1] = std::max(heat - SideLoss, 0);
        }
        // The last column gets no heat from its left. A cell heated here is visited next, so heat
        // can run on to the right within one step, but not to the left.
        if (column + 2 < width)
        {
            Heat[cell + 1] = std::max(heat - SideLoss, 0);
        }
    }
}

void CFire::Paint()
{
    // Safe to index without a check only while Sow and Spread keep each heat between 0 and the
    // last palette entry.
    std::ranges::transform(Heat, Colors.begin(), [this](int heat) { return Palette[size_t(heat)]; });
    Picture.SetPixels(Colors, Own.TSizeX, Own.TSizeY);
}

int CFire::Render()
{
    constexpr float TopV = 0.99f; // the picture's first row is the lower one
    const kvtmath::Vec3 size = Area.Box.max - Area.Box.min;
    // AddQuad appends, so without this the quads of earlier frames would pile up.
    Quad.clear();
    // V runs from TopV at the upper edge to 0 at the lower one, which puts row 0 at the bottom and
    // lets the flame rise.
    AddQuad(Quad, Area.Box.min + size / 2, size.x, size.z, 0, WithAlpha(0xFFFFFF, GetAlpha()), 0, TopV, 1, 0);
    DrawQuads(Quad, GetTempMatrix3D(), Picture, Setting);
    return 0;
}
