/*
 * Cuts a valid PNG at each length from zero bytes to the whole and checks that the reader accepts
 * the whole one alone.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Render/Picture.h"

#include <fstream>

#include <gtest/gtest.h>

using namespace std::string_literals;

TEST(CutPicture, IsRefusedWhereverItEnds)
{
    CTestEngine engine(L"CutPicture");
    engine.WritePicture(L"Whole.png", 4, 4, 0xFF336699);
    std::ifstream file(engine.GetFolder() / "Data/Whole.png", std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(file), {});
    // The PNG signature takes 8 bytes and the IHDR chunk 25: length, type, 13 bytes of data and
    // checksum. IHDR has to stay first, so the extra chunk goes right behind it.
    constexpr size_t behindHead = 33;
    // The s suffix keeps the zero bytes; a plain literal would end at the first one.
    bytes.insert(behindHead,
                 "\0\0\0\x09pHYs\0\0\x0B\x13\0\0\x0B\x13\x01\0\x9A\x9C\x18"s); // a chunk that may be skipped

    for (size_t length = 0; length <= bytes.size(); ++length)
    {
        const std::wstring name = L"Data\\" + std::to_wstring(length) + L".png";
        engine.Write(name, bytes.substr(0, length));
        kvtcore::CPixels pixels;
        EXPECT_EQ(kvtcore::ReadPixels(name, pixels), length == bytes.size()) << length;
    }
}
