#include "Tavo/Core/System.h"

#include <gtest/gtest.h>

#ifdef __SANITIZE_ADDRESS__
// Graphics drivers do not free everything when they are unloaded. As long as they stay, nobody calls that a leak.
extern "C" int dlclose(void*) noexcept
{
    return 0;
}
#endif

int main(int argc, char** argv)
{
    kvt::PrepareProcess();
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
