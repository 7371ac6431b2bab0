/*
 * Checks that CLots draws its numbers in rounds, with 50 seeds.
 */
#include "Tavo/Core/Random.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

TEST(Lots, NoneComesAgainBeforeAllHaveComeAndNoneTwiceRunning)
{
    for (uint32_t seed = 0; seed < 50; seed++)
    {
        kvt::SeedRandom(seed);
        kvt::CLots lots(4);
        std::vector<int> drawn(7);
        std::ranges::generate(drawn, [&] { return lots.Draw(); });
        EXPECT_THAT(std::vector(drawn.begin(), drawn.begin() + 4), testing::UnorderedElementsAre(0, 1, 2, 3));
        // Both groups share the fourth draw, so the last number of a round may not return among
        // the next three: 2, 0, 3, 1 may go on with 3, 2, 0 but not with 2, 1, 3.
        EXPECT_THAT(std::vector(drawn.begin() + 3, drawn.end()), testing::UnorderedElementsAre(0, 1, 2, 3));
    }
    kvt::CLots only(1);
    EXPECT_EQ(only.Draw() + only.Draw(), 0);
}
