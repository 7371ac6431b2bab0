/*
 * Draws small scenes and compares single pixels with colours worked out by hand, for order, depth,
 * masks, blending, textures and window sizes. Most tests use a fixture that opens a window, writes
 * a square model and hands out coloured or textured copies of it. Inside the function given to
 * Engine.Draw, At sets the place for the draws that follow, so the order of the calls is part of
 * what is tested; the pixels are probed afterwards. The tests outside the fixture bring their own
 * window or do without one.
 */
#include "Engine/Tavo/TestEngine.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Render/MaskedPass.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/Picture.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Render/Window.h"

#include <cstdlib>
#include <memory>
#include <optional>
#include <ostream>

#include <SDL.h>
#include <gtest/gtest.h>

using namespace kvtcore;
using kvtmath::TranslationMatrix4x4;

namespace {

constexpr uint32_t Black = 0xFF000000, Red = 0xFFFF0000, Green = 0xFF00FF00, Blue = 0xFF0000FF;

struct SColor // prints as it is written, and forgives what rounding does
{
    uint32_t Argb;
    bool operator==(const SColor& other) const
    {
        for (int shift = 0; shift < 32; shift += 8)
        {
            // Each channel may differ by 2, alpha included. Such equality does not carry over from
            // one pair to the next, so it suits comparisons with an expected value and not sorting
            // or searching.
            if (std::abs(int(Argb >> shift & 0xFF) - int(other.Argb >> shift & 0xFF)) > 2)
            {
                return false;
            }
        }
        return true;
    }
};

std::ostream& operator<<(std::ostream& out, const SColor& color)
{
    // The stream would stay in hexadecimal and misprint later numbers without the return to
    // decimal.
    return out << std::hex << color.Argb << std::dec;
}

// Squares of 100 units about their places, drawn into a real window.
class Draw : public testing::Test
{
protected:
    CMesh Square(uint32_t argb)
    {
        CMesh mesh;
        Render.LoadMesh(L"Square.KVTM", mesh, L"", 9);
        // The colour goes into the vertices of this mesh alone, so a test can hold squares of
        // several colours at once.
        for (SVertex& vertex : mesh.EditVertices())
        {
            vertex.Color = argb;
        }
        return mesh;
    }
    CMesh Square(const std::vector<uint32_t>& pixels, int width, int height)
    {
        // White vertices leave the pixels of the picture as they are when the two are multiplied.
        CMesh mesh = Square(0xFFFFFFFF);
        CTexture texture;
        texture.SetPixels(pixels, width, height);
        mesh.SetTexture(texture);
        return mesh;
    }
    void At(float x, float y, float z) { Render.SetWorldMatrix(TranslationMatrix4x4({x, y, z})); }

    CTestEngine Engine{L"Draw", CTestEngine::WithWindow{}};
    // Stands behind Engine because members are initialised in order: the global render system is
    // fetched once the engine is up.
    CRenderSystem& Render = *CGlobalRenderSystemGetInstance2();

private:
    void SetUp() override
    {
        Engine.Write(L"Square.KVTM", R"(<Models><Model Name="Square" Width="100" Height="100"/></Models>)");
    }
};

TEST_F(Draw, FollowsTheOrderOfCallsWhateverTheDepth)
{
    CMesh red = Square(Red), green = Square(Green);
    const STestPicture picture = Engine.Draw([&] {
        // A greater y is nearer to the viewer. Red is far nearer than green here, yet green covers
        // it where they overlap, for it is drawn later and no depth is tested.
        At(0, 500, 0);
        Render.DrawMesh(red);
        At(50, 0, 0);
        Render.DrawMesh(green);
        At(-200, 0, 100); // the same model once more
        // The square drawn just before must keep its full colour, although the same mesh is
        // changed within the frame. The second one is half green over black, 0x80.
        green.SetAlphaAll(0.5f);
        Render.DrawMesh(green);
    });
    EXPECT_EQ(SColor{picture.At(-25, 0)}, SColor{Red});
    EXPECT_EQ(SColor{picture.At(25, 0)}, SColor{Green});
    EXPECT_EQ(SColor{picture.At(-200, 130)}, SColor{0xFF008000});
    EXPECT_EQ(SColor{picture.At(-200, -130)}, SColor{Black});
}

TEST_F(Draw, DepthTestKeepsThingsBehindWhatIsNearer)
{
    CMesh house = Square({0x00FFFFFF, Red}, 2, 1), bird = Square(Green); // the left half of the house is a window
    const STestPicture picture = Engine.Draw([&] {
        At(0, 10, 0);
        Render.DrawMesh(house);
        Render.DrawShadow(house, 0.5f); // writes no depth, and equal depth passes
        // The house was drawn while the test was off and has left its depth all the same, so the
        // bird at y 5 loses to y 10. The window is fully transparent and leaves no depth: there
        // the bird shows.
        Render.SetDepthMode(true, false);
        At(0, 5, 0);
        Render.DrawMesh(bird);
        Render.SetDepthMode(false, false);
    });
    EXPECT_EQ(SColor{picture.At(-40, 0)}, SColor{Green});
    EXPECT_EQ(SColor{picture.At(40, 0)}, SColor{0xFF800000});
}

TEST_F(Draw, SkippedDepthIsOnlyThatWhichNobodyTests)
{
    CMesh plain = Square(Blue), near = Square(Red), glow = Square(0xFF004000), far = Square(Green);
    const STestPicture picture = Engine.Draw([&] {
        Render.DrawMesh(plain);
        {
            CMaskedPass pass; // everything before it is forgotten
            // Four heights in turn: 5 is drawn, the glow at 9 leaves no depth, 7 passes over 5,
            // and the last at 4 loses to 7. Green therefore ends on top; had the glow left its
            // depth, it would have stopped the square at 7.
            At(0, 5, 0);
            Render.DrawMesh(near);
            At(0, 9, 0);
            Render.DrawOverlay(glow, 1); // nearer, but light hides nothing
            At(0, 7, 0);
            Render.DrawMesh(far);
            At(0, 4, 0);
            Render.DrawMesh(near);
        }
    });
    EXPECT_EQ(SColor{picture.At(0, 0)}, SColor{Green});
}

TEST_F(Draw, MaskHidesContentBehindItsOpaquePart)
{
    // The alphas of the mask lie on either side of one half: 0x70 lets the content through and
    // 0x90 hides it.
    CMesh below = Square(Blue), mask = Square({0x70FFFFFF, 0x90FFFFFF}, 2, 1), content = Square(Green);
    const STestPicture picture = Engine.Draw([&] {
        At(0, 900, 0);
        Render.DrawMesh(below);
        {
            CMaskedPass pass;
            // The mask has to be nearer than the content at 800 and drawn before it. It paints
            // nothing itself, so where it hides the content the blue below remains.
            At(0, 805, 0);
            Render.DrawMask(mask);
            At(0, 800, 0);
            Render.DrawMesh(content);
        }
        // The end of the scope has ended the pass and switched the depth test off again.
        EXPECT_FALSE(Render.IsDepthTest());
    });
    EXPECT_EQ(SColor{picture.At(-40, 0)}, SColor{Green});
    EXPECT_EQ(SColor{picture.At(40, 0)}, SColor{Blue});
}

TEST_F(Draw, SettingsJoinPictureAndColour)
{
    Engine.Write(L"Settings.xml", R"(<RenderSettings>
        <Setting Name="ADD" Colour="Add"/>
        <Setting Name="LIGHT" Blend="Light"/>
        <Setting Name="MULTIPLY" Second="Multiply"/>
        <Setting Name="ALPHA" Second="Alpha"/>
    </RenderSettings>)");
    ASSERT_EQ(Render.LoadSettings(L"Settings.xml"), 0);
    CTexture second;
    // One green pixel at half alpha. It is set for all the cases below but counts just for the
    // settings that name a Second.
    second.SetPixels(std::vector<uint32_t>{0x8000FF00}, 1, 1);

    // A picture 0xFF404040 in the colour 0x80FF2000 over blue.
    const struct
    {
        const wchar_t* Setting;
        // The notes give the colour before it is mixed with the blue. For ADD, 40 + FF stops at
        // FF, 40 + 20 is 60 and 40 + 00 is 40; half of that and half of the blue make 80 30 9F.
        // For MULTIPLY the alpha is a half of a half, so three quarters of the blue remain, BF.
        uint32_t Result;
    } cases[] = {
        {L"", 0xFF20047F},         // (40 08 00) half over (00 00 FF)
        {L"ADD", 0xFF80309F},      // (FF 60 40)
        {L"LIGHT", 0xFF2004FF},    // half of (40 08 00) on top
        {L"MULTIPLY", 0xFF0002BF}, // (00 08 00) a quarter
        {L"ALPHA", 0xFF1002BF},    // (40 08 00) a quarter
        {L"UNKNOWN", 0xFF20047F},  // the default
    };
    for (const auto& test : cases)
    {
        CMesh below = Square(Blue), mesh = Square({0xFF404040}, 1, 1);
        const STestPicture picture = Engine.Draw([&] {
            Render.DrawMesh(below);
            Render.SetTexture(1, second);
            mesh.SetRenderSettings(Render.FindRenderSettings(test.Setting));
            for (SVertex& vertex : mesh.EditVertices())
            {
                vertex.Color = 0x80FF2000;
            }
            Render.DrawMesh(mesh);
        });
        EXPECT_EQ(SColor{picture.At(0, 0)}, SColor{test.Result}) << "case " << &test - cases;
    }
}

TEST_F(Draw, WhatBrightensLeavesDarkAndWhiteAsTheyAreAndBurnsNothingOut)
{
    Engine.Write(L"Settings.xml", R"(<RenderSettings><Setting Name="BRIGHTEN" Blend="Brighten"/></RenderSettings>)");
    ASSERT_EQ(Render.LoadSettings(L"Settings.xml"), 0);
    // The triangle covers the probed pixel. Its corners give a place alone and take the default
    // colour.
    constexpr SVertex light[] = {{{-300, 0, -300}}, {{0, 0, 500}}, {{300, 0, -300}}};
    // For 0x20 this is 32 + 32 x 223 / 255 = 60, or 0x3C. The sum is 0 for black and cannot pass
    // 255, so bright colours come closer to white without being cut off.
    for (const auto& [below, lit] : {std::pair<uint32_t, uint32_t>{0xFF000000, 0xFF000000},
                                     {0xFF204080, 0xFF3C70C0}, // + colour x (1 - colour)
                                     {0xFFE0F0FF, 0xFFFBFEFF}})
    {
        CMesh mesh = Square(below);
        const STestPicture picture = Engine.Draw([&] {
            Render.DrawMesh(mesh);
            Render.SetRenderSettings(Render.FindRenderSettings(L"BRIGHTEN"));
            Render.DrawTriangles(light);
        });
        EXPECT_EQ(SColor{picture.At(10, 10)}, SColor{lit});
    }
}

TEST_F(Draw, ModelsHaveFourMoreWaysToBeDrawn)
{
    CMesh below = Square(Blue), mesh = Square({0xFF804020}, 1, 1);
    // This alpha counts for DrawColor and not for overlays and shadows, which go by the strength
    // they are given.
    mesh.SetAlphaAll(0.5f);
    const struct
    {
        std::function<void()> Draw;
        // DrawColor takes half of 80 00 20, which is 40 00 10, and adds the half of the blue that
        // is left, 7F, to reach 8F. The overlay adds 40 20 10 to the full blue, which stays at FF.
        uint32_t Result;
    } cases[] = {
        {[&] { Render.DrawOverlay(mesh, 0.5f); }, 0xFF4020FF},     // the own alpha does not count
        {[&] { Render.DrawOverlay(mesh, 0); }, Blue},              //
        {[&] { Render.DrawColor(mesh, 1, 0, 1, 1); }, 0xFF40008F}, // half of (80 00 20)
        {[&] { Render.DrawShadow(mesh, 0.5f); }, 0xFF000080},      // black
        {[&] {
             Render.DrawShadow(mesh, 1, {1, 0.5f, 0});
         },
         0xFFFF8000} // a silhouette
    };
    for (const auto& test : cases)
    {
        const STestPicture picture = Engine.Draw([&] {
            Render.DrawMesh(below);
            test.Draw();
        });
        EXPECT_EQ(SColor{picture.At(0, 0)}, SColor{test.Result}) << "case " << &test - cases;
    }
}

TEST_F(Draw, ScaledEdgesHaveNoDarkRim)
{
    // The transparent pixel is black. If its colour were blended in unweighted where the two
    // pixels meet, the edge would turn grey over the white square.
    CMesh mesh = Square({0xFFFFFFFF, 0x00000000}, 2, 1), below = Square(0xFFFFFFFF);
    const STestPicture picture = Engine.Draw([&] {
        Render.DrawMesh(below);
        Render.DrawMesh(mesh);
    });
    // The probes cross both halves and the border between them.
    for (float x = -49; x < 49; x += 7)
    {
        EXPECT_EQ(SColor{picture.At(x, 0)}, SColor{0xFFFFFFFF}) << x;
    }
}

TEST_F(Draw, MuchSmallerPicturesAreSmoothOnceTheyKeepTheirSize)
{
    std::vector<uint32_t> chequered(304 * 304);
    for (size_t i = 0; i < chequered.size(); ++i)
    {
        // The width is even, so i alone is odd in the same columns of each row; adding the row
        // shifts every other row by one and makes a chequered pattern.
        chequered[i] = (i / 304 + i) % 2 ? 0xFFFFFFFF : Black;
    }
    Engine.WritePicture(L"chequered.png", 304, 304, chequered);
    CMesh mesh = Square(0xFFFFFFFF);
    CTexture texture;
    ASSERT_EQ(Render.LoadTextureFile(L"chequered.png", texture, 9), 0);
    mesh.SetTexture(texture);
    for (const bool grows : {true, false})
    {
        const STestPicture picture = Engine.Draw([&] {
            Render.SetChangingSize(grows);
            // Slightly off the plain size in both directions, so that the picture's pixels do not
            // fall evenly on those of the screen.
            Render.SetWorldMatrix(kvtmath::ScaleMatrix4x4({0.99f, 1, 1.01f}));
            Render.DrawMesh(mesh);
        });
        int grey = 0;
        for (float x = -40; x < 40; x += 8)
        {
            // Counts the probes at which black and white have been averaged to the middle grey.
            grey += SColor{picture.At(x, x / 2)} == SColor{0xFF808080};
        }
        // There are ten probes, from -40 to 32. All must be grey once the size is settled, and at
        // least one must not be while it is said to change.
        EXPECT_EQ(grey == 10, !grows) << grey;
    }
}

TEST_F(Draw, TextureMatrixMovesThePictureUntilItIsCleared)
{
    CMesh mesh = Square({Red, Red, Green, Green}, 4, 1);
    // Without this the right half would read past the edge of the picture and go on showing its
    // last green pixel.
    mesh.SetAllTextureClamp(false);
    kvtmath::Mat4 half;
    // This entry is added to U: half the picture, two of its four pixels. The left half of the
    // square then starts with green and the right half begins again with red.
    half.m[8] = 0.5f;
    const STestPicture picture = Engine.Draw([&] {
        At(-100, 0, 0);
        Render.SetTextureMatrix(0, half);
        Render.DrawMesh(mesh);
        Render.ClearTextureMatrix(0);
        At(100, 0, 0);
        Render.DrawMesh(mesh);
    });
    EXPECT_EQ(SColor{picture.At(-125, 0)}, SColor{Green});
    EXPECT_EQ(SColor{picture.At(-75, 0)}, SColor{Red}); // repeats
    EXPECT_EQ(SColor{picture.At(75, 0)}, SColor{Red});
}

TEST_F(Draw, PictureWrittenTwiceInAFrameShowsBoth)
{
    CTexture film;
    CMesh mesh = Square(0xFFFFFFFF);
    const STestPicture picture = Engine.Draw([&] {
        for (const uint32_t color : {Red, Green})
        {
            // The second round writes over the same texture in the same frame. The square drawn
            // before must still come out red.
            film.SetPixels(std::vector<uint32_t>(4, color), 2, 2);
            mesh.SetTexture(film);
            At(color == Red ? -100.f : 100.f, 0, 0);
            Render.DrawMesh(mesh);
        }
        film.Release();
        mesh.Release(); // frees a picture that is about to be drawn
    });
    EXPECT_EQ(SColor{picture.At(-100, 0)}, SColor{Red});
    EXPECT_EQ(SColor{picture.At(100, 0)}, SColor{Green});
}

TEST_F(Draw, PicturesOfFilesComeBackAndFollowTheLanguage)
{
    Engine.WritePicture(L"Data\\sign.png", 2, 2, Red);
    // The same name in the folder of a language; it must not be used until that language is
    // chosen.
    Engine.WritePicture(L"Data\\Localisation\\de\\sign.png", 2, 2, Green);
    Engine.Write(L"Bad.png", "this is no picture");
    CTexture sign, bad;
    ASSERT_EQ(Render.LoadTextureFile(L"SIGN.png", sign, KVT_LM_TEXTURES), 0);
    // The load succeeds although the content is no picture: the damage comes to light when it is
    // first drawn, which is why the log is still empty below.
    ASSERT_EQ(Render.LoadTextureFile(L"Bad.png", bad, 9), 0);
    EXPECT_LT(Render.LoadTextureFile(L"sign02.png", bad, 9), 0);
    EXPECT_EQ(Engine.Log().CountProblems(), 0);

    CMesh mesh = Square(0xFFFFFFFF), lost = Square(0xFFFFFFFF);
    mesh.SetTexture(sign);
    lost.SetTexture(bad);
    const auto look = [&] {
        return SColor{Engine
                          .Draw([&] {
                              Render.DrawMesh(mesh);
                              // Drawn at the same place after the good one, so a white square in
                              // place of the lost picture would cover the colour that is looked
                              // at.
                              Render.DrawMesh(lost);
                          })
                          .At(0, 0)};
    };
    EXPECT_EQ(look(), SColor{Red});
    // The pixels are given up while the mesh keeps its texture; the next draw has to fetch them
    // from the file again.
    mesh.UnLoad(KVT_LM_TEXTURES);
    EXPECT_EQ(look(), SColor{Red});
    Engine.SetLanguage(L"de");
    EXPECT_EQ(look(), SColor{Green});
    ASSERT_EQ(Engine.Log().CountProblems(), 1); // the damaged one
    // The damaged picture has been drawn three times by now and reported once.
    EXPECT_EQ(Engine.Log().GetEntries()[0].Count, 1);

    std::vector<uint32_t> pixels;
    int width = 0, height = 0;
    ASSERT_TRUE(sign.GetPixels(pixels, width, height));
    EXPECT_EQ(width * height, 4);
    // The texture object loaded at the start follows the language as well, not just the mesh that
    // was drawn with it.
    EXPECT_EQ(pixels[0], Green);
}

TEST_F(Draw, TrianglesUseWhatIsSet)
{
    CTexture texture;
    texture.SetPixels(std::vector<uint32_t>{Green}, 1, 1);
    // Three corners make a triangle and the fourth is left over; it must neither be drawn nor
    // spoil the rest.
    const SVertex corners[] = {{{-50, 0, -50}}, {{50, 0, -50}}, {{0, 0, 50}}, {{0, 0, 0}}}; // one too many
    const STestPicture picture = Engine.Draw([&] {
        Render.SetTexture(0, texture);
        Render.DrawTriangles(corners);
        Render.DrawTriangles({});
    });
    EXPECT_EQ(SColor{picture.At(0, 0)}, SColor{Green});
    // Near its top the triangle is just 5 units wide, so this point is outside.
    EXPECT_EQ(SColor{picture.At(-45, 45)}, SColor{Black});
}

TEST(Record, TellsWhatWasDrawnWithoutAWindow)
{
    CTestEngine engine(L"Record");
    engine.Write(L"A.KVTM", R"(<Models><Model Name="Lamp" Picture="lamp.png" Width="5" Height="5"/></Models>)");
    CRenderSystem& render = *CGlobalRenderSystemGetInstance2();
    CMesh lamp;
    ASSERT_EQ(render.LoadMesh(L"A.KVTM", lamp, L"Lamp", 0x10009), 0);
    std::vector<SDraw> draws;
    // The list belongs to the test and is filled by the draws until Record is called with null.
    render.Record(&draws);
    render.SetWorldMatrix(TranslationMatrix4x4({7, 0, 0}));
    render.DrawMesh(lamp);
    render.DrawOverlay(lamp, 0.25f);
    render.DrawOverlay(lamp, 0);
    render.Record(nullptr);
    render.DrawMesh(lamp);

    // Four draws follow the start of the record, but an overlay of strength 0 draws nothing and
    // the last mesh comes after the record has ended.
    ASSERT_EQ(draws.size(), 2u);
    EXPECT_EQ(draws[0].Model, L"Lamp");
    // The name is recorded although no such picture was written.
    EXPECT_EQ(draws[0].Texture, L"lamp.png");
    EXPECT_EQ(draws[0].World.m[12], 7);
    EXPECT_EQ(draws[0].Count, 2);
    EXPECT_EQ(draws[1].Kind, EDraw::Overlay);
    EXPECT_EQ(draws[1].Alpha, 0.25f);
    EXPECT_TRUE(render.ReadScreen().empty());
}

TEST(View, ShowsTheDesignAreaWholeInEveryWindow)
{
    const struct
    {
        int Width, Height;
        // The scale is the smaller of width / 1024 and height / 768, and the view then grows to at
        // most 1366 by 900. For 3840 by 1080 that is 1080 / 768 = 1.40625, and 3840 / 1.40625 =
        // 2730 is cut to 1366. A size of zero counts as one pixel, which avoids a division by
        // zero.
        float Scale, ViewWidth, ViewHeight;
    } cases[] = {
        {1024, 768, 1, 1024, 768},         {1920, 1080, 1.40625f, 1365.33f, 768}, {1280, 1024, 1.25f, 1024, 819.2f},
        {3840, 1080, 1.40625f, 1366, 768}, {768, 1366, 0.75f, 1024, 900},         {0, 0, 1 / 1024.f, 1024, 900},
    };
    for (const auto& test : cases)
    {
        const SViewFit fit(test.Width, test.Height);
        EXPECT_FLOAT_EQ(fit.Scale, test.Scale) << test.Width;
        EXPECT_NEAR(fit.Width, test.ViewWidth, 0.01f) << test.Width;
        EXPECT_NEAR(fit.Height, test.ViewHeight, 0.01f) << test.Width;
    }
}

// The game's pictures are as fine as a window 1080 high needs them.
TEST(View, ASmallWindowHoldsLargePicturesSmallerAndShowsTheSame)
{
    // Declared before the engine and therefore destroyed after it, since the render system is
    // given a pointer to this window.
    CWindow window;
    ASSERT_EQ(window.Open(L"View", {.Width = 1366, .Height = 768}), 0);
    CTestEngine engine(L"View");
    CRenderSystem& render = *CGlobalRenderSystemGetInstance2();
    ASSERT_EQ(render.Init(&window), 0);
    // A window 1080 high shows 1080 / 768 = 1.40625 pixels to the unit, and 450 / 1.40625 = 320.
    constexpr int size = 450; // 320 units
    std::vector<uint32_t> slopes(size * size);
    for (int i = 0; i < size * size; ++i)
    {
        // Red rises from left to right and blue from top to bottom, so each pixel tells which part
        // of the picture it shows. Halving keeps the values below 225.
        slopes[size_t(i)] = Black | uint32_t(i % size / 2) << 16 | uint32_t(i / size / 2);
    }
    engine.WritePicture(L"Slopes.png", size, size, slopes);
    // Held here to watch the size of the picture in memory while the texture draws it.
    const std::shared_ptr<CPicture> picture = render.GetPictures().Find(L"Slopes.png");
    CTexture texture;
    ASSERT_EQ(render.LoadTextureFile(L"Slopes.png", texture, 9), 0);

    // Down, up and down again: the full 450 pixels have to come back after the picture was held at
    // 320.
    for (const int height : {768, 1080, 768})
    {
        ASSERT_EQ(window.SetMode({.Width = height * 16 / 9, .Height = height}), 0);
        // SetMode changes the window alone; the render system takes over the new size here.
        render.UpdateView();
        const SVertex upperLeft = {{-160, 0, 160}}, upperRight = {{160, 0, 160}, 0xFFFFFFFF, 1, 0},
                      lowerLeft = {{-160, 0, -160}, 0xFFFFFFFF, 0, 1}, lowerRight = {{160, 0, -160}, 0xFFFFFFFF, 1, 1};
        STestPicture shown = engine.Draw([&] {
            render.SetTexture(0, texture);
            render.DrawTriangles(std::vector{upperLeft, upperRight, lowerLeft, lowerLeft, upperRight, lowerRight});
        });
        window.GetPixelSize(shown.Width, shown.Height);
        EXPECT_EQ(picture->GetWidth(), height == 768 ? 320 : size);
        for (const float x : {-159.f, -80.f, 0.f, 80.f, 159.f})
        {
            // The column is (x + 160) / 320 of 450 and the colour half of that, hence the 640. At
            // x 0 both channels are 112. Blue counts from the top, where z is 160.
            const uint32_t red = uint32_t((x + 160) * size / 640), blue = uint32_t((160 - x) * size / 640);
            EXPECT_EQ(SColor{shown.At(x, x)}, SColor{Black | red << 16 | blue}) << x << " at " << height;
        }
    }
}

TEST(BackLight, KeepsTheScreenSaverAwayOnlyWhileAsked)
{
    CWindow window;
    ASSERT_EQ(window.Open(L"Light", {}), 0);
    auto light = std::make_unique<CDeviceBackLightWinPC>();
    // The saver must be allowed beforehand, or the check after KeepOn would prove nothing.
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    light->KeepOn();
    window.PumpEvents();
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    // Destroying the object gives the saver back, which is why it is held by a pointer that can be
    // emptied in the middle of the test.
    light.reset();
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

TEST(View, NewWindowSizeDoesNotEndADrag)
{
    CInputMouseWinPC mouse;
    CWindow window;
    ASSERT_EQ(window.Open(L"View", {.Width = 800, .Height = 600}), 0);
    window.PumpEvents();
    // The button goes down and no release is fed afterwards, so it can be lost only through the
    // change of size.
    mouse.Feed(0, true);
    mouse.NextFrame();
    ASSERT_EQ(window.SetMode({.Width = 1500, .Height = 600}), 0);
    window.PumpEvents();
    mouse.NextFrame();
    EXPECT_TRUE(mouse.IsButton(0, 2));
}

TEST(View, NewWindowSizeKeepsThePicturesAndLeavesTheRestBlack)
{
    CWindow window;
    ASSERT_EQ(window.Open(L"View", {.Width = 800, .Height = 600}), 0);
    CRenderSystem render;
    ASSERT_EQ(render.Init(&window), 0);
    CTexture texture;
    texture.SetPixels(std::vector<uint32_t>{Green}, 1, 1);

    ASSERT_EQ(window.SetMode({.Width = 1500, .Height = 600}), 0);
    render.UpdateView();
    // 1500 pixels at a scale of 600 / 768 would be 1920 units; the view stops at 1366.
    EXPECT_EQ(render.GetViewWidth(), 1366);
    // Much larger than the view, so it would paint the side bars too if nothing kept it out of
    // them.
    const SVertex corners[] = {{{-2000, 0, 800}}, {{2000, 0, 800}}, {{0, 0, -4000}}};
    for (const bool masked : {false, true}) // a masked pass draws elsewhere first
    {
        render.BeginFrame();
        render.SetTexture(0, texture);
        {
            // Begins a pass only when it is wanted and ends it with the scope, before the screen
            // is read.
            std::optional<CMaskedPass> pass;
            if (masked)
            {
                pass.emplace();
            }
            render.DrawTriangles(corners);
        }
        // Read before EndFrame, while the frame is still open.
        const std::vector<uint32_t> pixels = render.ReadScreen();
        render.EndFrame();
        ASSERT_EQ(pixels.size(), 1500u * 600);
        // The view takes 1067 of the 1500 pixels, which leaves 216 on either side. The probes in
        // the top row keep two or three pixels away from the edges, so rounding does not matter.
        const size_t edge = (1500 - 1067) / 2; // 1366 units at 600 / 768 pixels each
        EXPECT_EQ(pixels[edge - 2], Black);
        EXPECT_EQ(pixels[edge + 2], Green);
        EXPECT_EQ(pixels[1500 - edge - 3], Green);
        EXPECT_EQ(pixels[1500 - edge + 2], Black);
    }
}

}
