/*
 * Writes bytes to a file through the test engine and reads them back with CBinaryReader, both
 * well-formed contents and counts that promise more than the file holds.
 */
#include "Helpers/source/BinaryReader.h"

#include "Engine/Tavo/TestEngine.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

namespace {

class BinaryReader : public testing::Test
{
protected:
    void Open(const std::string& content)
    {
        Engine.Write(L"Data\\a.dat", content);
        ASSERT_TRUE(Reader.Open(L"Data\\a.dat"));
    }

    CTestEngine Engine{L"BinaryReader"};
    CBinaryReader Reader;
};

}

TEST_F(BinaryReader, ReadsNumbersAndTexts)
{
    // The lowest byte comes first: 2 + 1 * 256 = 258. Each text has its count of letters before
    // it, three here, first with two bytes to a letter and then with four.
    Open("\x02\x01\0\0"s + "\0\0\x80\x3F"s + "\x03\0\0\0"s + "a\0\x16\x04z\0"s + "\x03\0\0\0"s + "b\0\0\0z\0"s +
         "\x07\0\0\0"s);
    EXPECT_EQ(Reader.ReadInt(), 258);
    EXPECT_EQ(Reader.ReadFloat(), 1);
    EXPECT_EQ(Reader.ReadString(2), L"a\u0416"); // the surplus letter is skipped
    EXPECT_EQ(Reader.ReadString(), L"b");        // a text ends at a zero
    EXPECT_EQ(Reader.ReadInt(), 7);
    EXPECT_FALSE(Reader.IsFailed());

    EXPECT_EQ(Reader.ReadInt(), 0); // behind the end
    EXPECT_TRUE(Reader.IsFailed());
}

TEST_F(BinaryReader, BelievesNoCountThatCannotBeTrue)
{
    // As signed numbers the first two are -1 and the largest int, which would overflow when
    // multiplied by four.
    for (const std::string& count : {"\xFF\xFF\xFF\xFF"s, "\xFF\xFF\xFF\x7F"s, "\x03\0\0\0"s})
    {
        Open(count + "12345678901"); // three elements of four bytes need one more
        EXPECT_EQ(Reader.ReadCount(4), 0);
        EXPECT_TRUE(Reader.IsFailed());
        EXPECT_EQ(Reader.ReadString(), L"");
    }
    // Opening a file anew also clears the failure left by the loop.
    Open("\x02\0\0\0"s + "12345678");
    EXPECT_EQ(Reader.ReadCount(4), 2);
    EXPECT_FALSE(Reader.IsFailed());
    EXPECT_FALSE(Reader.Open(L"Data\\gone.dat"));
}
