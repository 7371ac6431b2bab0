#include <clocale>

#include <gtest/gtest.h>
#include <malloc.h>

#ifdef __SANITIZE_ADDRESS__
// Graphics drivers do not free everything when they are unloaded. As long as they stay, nobody calls that a leak.
extern "C" int dlclose(void*) noexcept
{
    return 0;
}
#endif

int main(int argc, char** argv)
{
    setlocale(LC_CTYPE, "C.UTF-8"); // comparing without case needs it, as in the game
    // The software renderer returns large blocks to the system after every draw otherwise.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
