/*
 * Checks that zone kinds and their words translate both ways, and that reading from files also
 * respects whether a simple or complex kind is wanted.
 */
#include "Levels/ZoneKind.h"

#include <gtest/gtest.h>

TEST(ZoneKind, EachKindHasItsOwnRowAndWord)
{
    for (int number = 0; number <= int(EZoneKind::Hint); number++)
    {
        const auto kind = EZoneKind(number);
        EXPECT_EQ(Describe(kind).Kind, kind);
        EXPECT_EQ(ToZoneKind(ToWord(kind)), kind);
    }
}

TEST(ZoneKind, FilesMayWriteItInAnyCaseButScriptsMayNot)
{
    EXPECT_EQ(ReadZoneKind(L"HPush", SZoneKind::Simple), EZoneKind::HogPush);
    // The word is known, but its kind is not a complex one.
    EXPECT_EQ(ReadZoneKind(L"hpush", SZoneKind::Complex), EZoneKind::None);
    EXPECT_EQ(ReadZoneKind(L"hog2", SZoneKind::Simple), EZoneKind::None);
    EXPECT_EQ(ToZoneKind(L"HPush"), EZoneKind::None);
}
