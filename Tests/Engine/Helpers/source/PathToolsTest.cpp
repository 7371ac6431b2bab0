/*
 * Checks the helpers that split text, round numbers and take apart, join and tidy paths. Both
 * kinds of slash count as separators when a path is split. The tidying functions work on the
 * string they are given, with the separator to replace and the one to put in its place.
 */
#include "Helpers/source/PathTools.h"
#include "Helpers/source/TextTools.h"

#include <gtest/gtest.h>

TEST(Texts, SplitSkipsEmptyPieces)
{
    std::vector<std::wstring> words{L"old", L"  1 2   3 "};
    // The text to split lies in the very vector that takes the result, so it must not be cleared
    // before the text has been used.
    SplitString(words[1], L" ", words);
    EXPECT_EQ(words, (std::vector<std::wstring>{L"1", L"2", L"3"}));
    SplitString(L"", L" ", words);
    EXPECT_TRUE(words.empty());
}

TEST(Texts, RoundsHalvesTowardsZero)
{
    // 0.49999997 is the float just below a half: adding 0.5 to it in floats gives exactly 1, so
    // adding and cutting off would round it up.
    const std::pair<float, int> cases[] = {{2.5f, 2}, {-2.5f, -2}, {2.51f, 3}, {-2.51f, -3}, {0.49999997f, 0}};
    for (const auto& [value, rounded] : cases)
    {
        EXPECT_EQ(RoundFloat(value), rounded) << value;
    }
}

TEST(Texts, SplitsPaths)
{
    const struct
    {
        const wchar_t *Path, *Folder, *Name, *Extension;
    } cases[] = {
        {L"Data\\Anim/door.xaf", L"Data\\Anim/", L"door", L".xaf"},
        {L"v1.2\\door", L"v1.2\\", L"door", L""},
        {L"door.old.XAF", L"", L"door.old", L".XAF"},
        {L"", L"", L"", L""},
    };
    // Only a dot after the last separator starts an extension, so v1.2\door has none, and of
    // several dots the last one counts.
    for (const auto& c : cases)
    {
        const SPathParts parts = SplitPath(c.Path);
        EXPECT_EQ(parts.Folder, c.Folder) << c.Path;
        EXPECT_EQ(parts.Name, c.Name) << c.Path;
        EXPECT_EQ(parts.Extension, c.Extension) << c.Path;
    }
}

TEST(Texts, JoinsAndTidiesPaths)
{
    std::wstring path;
    AppendPath(path, L"Data");
    AppendPath(path, L"\\Music\\");
    AppendPath(path, L"a.ogg");
    EXPECT_EQ(path, L"Data\\Music\\a.ogg");

    path = L" //host\\\\Data/\\A ";
    // Spaces at the ends go and repeated separators become one, except for the pair at the start,
    // which names a host.
    NormalizePath(path, L'/', L'\\');
    EXPECT_EQ(path, L"\\\\host\\Data\\A");
    path = L"C:\\Data\\\\A";
    NormalizePathLower(path, L'\\', L'/');
    EXPECT_EQ(path, L"c:/data/a");
}
