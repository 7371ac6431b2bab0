#include "Engine/Tavo/TestEngine.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Render/TextPicture.h"

#include <algorithm>

#include <gtest/gtest.h>

using kvtgame::CTextPicture;
using kvtgame::SFontStyle;

namespace {

constexpr const char* Fonts = R"(<Fonts>
    <Font Name="text" Family="EB Garamond 08" Size="24" Color="#FF00FF00"/>
    <Font Name="big" Family="No such family" Size="48"/>
</Fonts>)";

kvtmath::Vec3 SizeOf(const std::wstring& text, const SFontStyle& style = {}, float maxLength = 0)
{
    CTextPicture picture;
    picture.SetText(text, style, maxLength);
    return picture.GetSize();
}

TEST(TextPicture, BreaksLinesAtBlanksAndOnlyTooLongWordsInside)
{
    CTestEngine engine(L"Text");
    engine.Write(L"Data\\Localisation\\en\\Fonts.xml", Fonts);
    const float line = SizeOf(L"moon").z, moon = SizeOf(L"moon").x;
    EXPECT_GT(line, 20);
    EXPECT_LT(line, 40);
    const struct
    {
        const wchar_t* Text;
        float MaxLength;
        int Lines;
    } cases[] = {
        {L"moon moon moon", 0, 1},
        {L"moon\nmoon\n\nmoon", 0, 4},
        {L"moon moon moon", moon + 1, 3},
        {L"moon moon moon", moon * 2.5f, 2},
        {L"moonmoonmoon moon", moon + 1, 4},
        {L"moon", 1, 4},
        {L"", 100, 0},
    };
    for (const auto& test : cases)
    {
        const kvtmath::Vec3 size = SizeOf(test.Text, {}, test.MaxLength);
        EXPECT_FLOAT_EQ(size.z, line * float(test.Lines)) << "case " << &test - cases;
        EXPECT_TRUE(test.MaxLength < 10 || size.x <= test.MaxLength) << "case " << &test - cases;
    }
}

TEST(TextPicture, NoWordIsLeftOverBelowCentredLines)
{
    CTestEngine engine(L"Text");
    engine.Write(L"Data\\Localisation\\en\\Fonts.xml", Fonts);
    const float room = SizeOf(L"moon moon moon moon ").x;
    EXPECT_EQ(SizeOf(L"moon moon moon moon moon", {.Align = 0}, room).x, SizeOf(L"moon moon moon moon").x);
    EXPECT_EQ(SizeOf(L"moon moon moon moon moon", {.Align = 1}, room).x, SizeOf(L"moon moon moon").x);
}

TEST(TextPicture, TakesSizeFromStyleOrFontListAndNeverFails)
{
    CTestEngine engine(L"Text");
    engine.Write(L"Data\\Localisation\\en\\Fonts.xml", Fonts);
    const float width = SizeOf(L"Overdue").x;
    EXPECT_NEAR(SizeOf(L"Overdue", {.Size = 72}).x, width * 3, 6);
    EXPECT_GT(SizeOf(L"Overdue", {.Font = L"big"}).x, width * 1.5f); // the nearest family serves
    EXPECT_EQ(SizeOf(L"Overdue", {.Font = L"none"}).x, width);       // an unknown entry is "text"
    EXPECT_EQ(SizeOf(L"Overdue", {.Font = L"none"}).x, width);
    EXPECT_EQ(engine.Log().CountProblems(), 1);
}

TEST(TextPicture, IsDrawnAboutItsPlaceInItsColour)
{
    CTestEngine engine(L"Text", CTestEngine::WithWindow{1280, 960});
    engine.Write(L"Data\\Localisation\\en\\Fonts.xml", Fonts);
    for (const int align : {0, 1, 2})
    {
        CTextPicture text;
        text.SetText(L"HHHHHHHHHH", {.Align = align}, 0);
        const float width = text.GetSize().x, height = text.GetSize().z;
        const STestPicture picture = engine.Draw([&] {
            text.Render(kvtmath::TranslationMatrix4x4({100, 0, 50}), 0xFFFFFFFF);
        });
        float left = 1000, right = -1000, top = -1000, bottom = 1000;
        for (float x = -500; x < 500; x += 1)
        {
            for (float z = -300; z < 300; z += 1)
            {
                const uint32_t pixel = picture.At(x, z);
                EXPECT_EQ(pixel & 0xFF00FF, 0u); // nothing but green
                if ((pixel >> 8 & 0xFF) > 100)
                {
                    left = std::min(left, x);
                    right = std::max(right, x);
                    top = std::max(top, z);
                    bottom = std::min(bottom, z);
                }
            }
        }
        const float start = 100 - width * float(align) / 2;
        EXPECT_NEAR(left, start, 3) << align;
        EXPECT_NEAR(right, start + width, 3) << align;
        EXPECT_LT(top, 50 + height / 2);
        EXPECT_GT(bottom, 50 - height / 2);
        EXPECT_NEAR((top + bottom) / 2, 50, height / 6);
    }
}

// The font's tails and accents reach beyond what it calls its height.
TEST(TextPicture, TailsAreWholeAndAccentsDoNotPushTheLineDown)
{
    CTestEngine engine(L"Text", CTestEngine::WithWindow{});
    engine.Write(L"Data\\Localisation\\en\\Fonts.xml", Fonts);
    const auto findLowestInk = [&](const wchar_t* letters) {
        CTextPicture text;
        text.SetText(letters, {.Size = 200}, 0);
        const STestPicture picture = engine.Draw([&] { text.Render({}, 0xFFFFFFFF); });
        const auto ink = std::find_if(picture.Pixels.rbegin(), picture.Pixels.rend(),
                                      [](uint32_t pixel) { return (pixel >> 8 & 0xFF) > 100; });
        return float(picture.Pixels.rend() - ink) / float(picture.Width); // row
    };
    EXPECT_NEAR(findLowestInk(L"\u00C9"), findLowestInk(L"E"), 1);
    const float line = SizeOf(L"g", {.Size = 200}).z;
    EXPECT_NEAR(findLowestInk(L"g") + line / 2, findLowestInk(L"\ng"), 1);
    EXPECT_NEAR(findLowestInk(L"g") - line / 2, findLowestInk(L"g\n"), 1); // there the next line has room for it
}

// As when the player drags the window's corner to and fro.
TEST(TextPicture, HundredsOfSizesDoNotUseUpTheOpenFilesOfTheProgram)
{
    CTestEngine engine(L"Text");
    engine.Write(L"Data\\Localisation\\en\\Fonts.xml", Fonts);
    const auto countOpenFiles = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {}); };
    const kvtmath::Vec3 first = SizeOf(L"moon");
    const auto before = countOpenFiles();
    for (int step = 0; step < 300; ++step)
    {
        SizeOf(L"moon", {.Size = 25 + float(step) / 16});
    }
    EXPECT_LT(countOpenFiles(), before + 100);
    EXPECT_EQ(SizeOf(L"moon"), first);
}

TEST(TextPicture, CopyShowsItsOwnText)
{
    CTestEngine engine(L"Text", CTestEngine::WithWindow{});
    CTextPicture title;
    title.SetText(L"MMMM", {.Size = 60}, 0);
    engine.Draw([&] { title.Render({}, 0xFFFFFFFF); });
    CTextPicture copy = title;
    copy.SetText(L".", {.Size = 60}, 0);
    const auto countLit = [&](const CTextPicture& text) {
        const STestPicture picture = engine.Draw([&] { text.Render({}, 0xFFFFFFFF); });
        return std::ranges::count_if(picture.Pixels, [](uint32_t pixel) { return (pixel & 0xFF) > 100; });
    };
    EXPECT_LT(countLit(copy), 200);
    EXPECT_GT(countLit(title), 1000);
}

}
