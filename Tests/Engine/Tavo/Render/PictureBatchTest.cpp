#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/Picture.h"

#include <algorithm>
#include <random>
#include <thread>

#include <gtest/gtest.h>

using kvtcore::CPicture;
using kvtcore::CPictureBatch;

// More large pictures than are unpacked at once, small ones between them, and each asked for twice.
TEST(PictureBatch, GivesEachPictureItsOwnFileAndTellsOfADamagedOneOnce)
{
    CTestEngine engine(L"PictureBatch", CTestEngine::WithWindow{});
    std::mt19937 noise;
    std::vector<std::shared_ptr<CPicture>> pictures;
    const auto widthOf = [](size_t i) { return int(i % 3 ? 200 + i : 2 + i); };
    for (size_t i = 0; i < 12; ++i)
    {
        std::vector<uint32_t> argb(size_t(widthOf(i)) * 100);
        std::ranges::generate(argb, std::ref(noise));
        const std::wstring name = std::to_wstring(i) + L".png";
        engine.WritePicture(name, widthOf(i), 100, argb);
        pictures.push_back(std::make_shared<CPicture>(name));
    }
    engine.Write(L"Data\\Damaged.png", std::string(100'000, 'x'));
    const auto damaged = std::make_shared<CPicture>(L"Data\\Damaged.png");

    {
        const CPictureBatch batch;
        for (int twice = 0; twice < 2; ++twice)
        {
            CPictureBatch::Load(damaged);
            std::ranges::for_each(pictures, CPictureBatch::Load);
        }
        EXPECT_EQ(pictures[1]->GetWidth(), 0) << "it waits for the end of the batch";
    }
    for (size_t i = 0; i < pictures.size(); ++i)
    {
        EXPECT_EQ(pictures[i]->GetWidth(), widthOf(i));
    }
    EXPECT_EQ(damaged->Prepare(), 0u);
    ASSERT_EQ(engine.Log().CountProblems(), 1);
    EXPECT_EQ(engine.Log().GetEntries().back().Count, 1);
}

// A window that fades in draws what it has not read yet; the frame must not wait for a large file.
TEST(PictureBatch, ReadsALargeFileWhileFramesGoOn)
{
    CTestEngine engine(L"PictureBatch", CTestEngine::WithWindow{1920, 1080});
    std::mt19937 noise;
    std::vector<uint32_t> argb(800 * 600);
    std::ranges::generate(argb, std::ref(noise));
    engine.WritePicture(L"Large.png", 800, 600, argb);
    engine.WritePicture(L"Small.png", 3, 3, 0xFFFFFFFF);

    CPicture small(L"Small.png"), large(L"Large.png"), needed(L"Large.png");
    EXPECT_NE(small.PrepareMeanwhile(), 0u);
    EXPECT_EQ(large.PrepareMeanwhile(), 0u);
    EXPECT_EQ(needed.PrepareMeanwhile(), 0u);
    EXPECT_NE(needed.Prepare(), 0u) << "who must have it now waits for the thread";
    EXPECT_EQ(needed.GetWidth(), 800);

    for (int frame = 0; frame < 1000 && !large.PrepareMeanwhile(); ++frame)
    {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(large.GetWidth(), 800);
}
