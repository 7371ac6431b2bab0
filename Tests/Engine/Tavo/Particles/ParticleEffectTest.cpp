/*
 * Loads small effect files into one particle effect, runs it frame by frame and checks particle
 * counts and drawn pixels; further tests drive a single emitter by hand. The effect tests write
 * their file and its picture first, because Run merely updates what Effect already holds. The
 * emitter tests build their settings in code and choose their own step lengths, so births and
 * flight can be worked out exactly.
 */
#include "Tavo/Particles/ParticleEffect.h"

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Particles/Emiter.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

using ParticleEngine::CEmiter;
using ParticleEngine::CParticleEffect;
using ParticleEngine::SEmiterSettings;

namespace {

constexpr float Frame = CTestEngine::FrameTime;
constexpr wchar_t Path[] = L"Data\\Particles\\Test";

class ParticleEffectTest : public testing::Test
{
protected:
    bool Load(std::string_view content)
    {
        // White throughout, so the colours on the screen come from the effect file alone.
        Engine.WritePicture(L"Data\\Particles\\dot.png", 4, 4, 0xFFFFFFFF);
        Engine.Write(L"Data\\Particles\\Test.xml", content);
        return Effect.LoadEffect(Path, 0);
    }
    void Run(float seconds)
    {
        Engine.Run(seconds, [&] { Effect.Update(Frame, nullptr); });
    }

    // Declared before Effect, hence built first and destroyed last: the effect has a running
    // engine around it for its whole life.
    CTestEngine Engine{L"Particles", CTestEngine::WithWindow{}};
    CParticleEffect Effect;
};

TEST_F(ParticleEffectTest, LivesAsItsFileSays)
{
    ASSERT_TRUE(Load(R"(<Effect><Emiter Texture="dot.png" Rate="100" Life="0.5"/></Effect>)"));
    Run(2);
    EXPECT_NEAR(50, Effect.GetCountParticle(), 2); // births a second times life

    // The living particles play out after this. With a life of 0.5 s some are left 0.2 s later and
    // none after 0.6 s.
    Effect.Stop(3);
    Run(0.2f);
    EXPECT_GT(Effect.GetCountParticle(), 0);
    EXPECT_FALSE(Effect.IsEffectWorkEnd());
    Run(0.4f);
    EXPECT_TRUE(Effect.IsEffectWorkEnd());

    // The count is read without a Run in between: the 0.3 s are made up for at once, and 100 x 0.3
    // gives 30 particles.
    Effect.Start(false, 0.3f);
    EXPECT_NEAR(30, Effect.GetCountParticle(), 1);
    // Unlike the stop above, this one ends the effect at once, with no frame in between.
    Effect.Stop(0);
    EXPECT_TRUE(Effect.IsEffectWorkEnd());
}

TEST_F(ParticleEffectTest, WaitsForStartWhenItsFileSaysSo)
{
    ASSERT_TRUE(Load(R"(<Effect Start="0"><Emiter Texture="dot.png" Rate="50" Time="0.2" Life="0.5"/></Effect>)"));
    Run(0.5f);
    EXPECT_TRUE(Effect.IsEffectWorkEnd());

    Effect.Start(true);
    EXPECT_FALSE(Effect.IsEffectWorkEnd()); // though nothing shows yet
    Run(0.3f);
    EXPECT_EQ(10, Effect.GetCountParticle()); // a burst is as long in slow frames as in fast ones
    // Births end 0.2 s after the start and a life lasts 0.5 s, so at 0.8 s the last particle is
    // gone.
    Run(0.5f);
    EXPECT_TRUE(Effect.IsEffectWorkEnd());
}

TEST_F(ParticleEffectTest, DrawsWhereItStandsInItsColoursAndFades)
{
    ASSERT_TRUE(Load(R"(<Effect><Emiter Texture="dot.png" Rate="10" Time="0.1" Life="1" Size="40" Place="0 20"
                                        Color="#FFFF0000" ColorEnd="#FF0000FF"/></Effect>)"));
    Effect.SetPosition3D({100, 0, 50});
    Run(0.6f);
    // A rate of 10 for 0.1 s makes a single particle, so the pixels below belong to one square.
    ASSERT_EQ(1, Effect.GetCountParticle());

    const STestPicture picture = Engine.Draw([&] { Effect.Render(); });
    // Place is added to the position: x 100 and z 50 + 20 = 70. A size of 40 reaches 20 units each
    // way, so (118, 88) is still inside, while x 124 and z 46 are outside.
    const uint32_t middle = picture.At(100, 70);
    EXPECT_NEAR(0x70, int(middle >> 16 & 0xFF), 0x18); // half way from red to blue
    EXPECT_NEAR(0x90, int(middle & 0xFF), 0x18);
    EXPECT_EQ(middle, picture.At(118, 88));
    EXPECT_EQ(0xFF000000, picture.At(124, 70));
    EXPECT_EQ(0xFF000000, picture.At(100, 46));

    // No update follows, so the alpha has to count for particles that already live.
    Effect.SetAlpha(0);
    EXPECT_EQ(0xFF000000, Engine.Draw([&] { Effect.Render(); }).At(100, 70));
}

TEST_F(ParticleEffectTest, WithoutItsPictureItShowsNoWhiteSquares)
{
    ASSERT_TRUE(Load(R"(<Effect><Emiter Texture="missing.png" Size="40"/></Effect>)"));
    Run(1);
    EXPECT_EQ(0xFF000000, Engine.Draw([&] { Effect.Render(); }).At(0, 0));
    Engine.Log().Clear();
}

TEST_F(ParticleEffectTest, DamagedFilesCostOneLineEach)
{
    const struct
    {
        const char* Content;
        bool Loads;
    } cases[] = {
        {"no XML", false},
        {"<Effect/>", false},
        {R"(<Effect><Emiter Texture="missing.png"/></Effect>)", true},
        {R"(<Effect><Emiter Texture="dot.png" Render="MT_UNKNOWN"/></Effect>)", true},
        {R"(<Effect><Emiter Texture="dot.png" Rate="1e30" Life="1e30" Size="x y" Frames="-5"/></Effect>)", true},
    };
    int problems = 0;
    for (const auto& [content, loads] : cases)
    {
        // The log is emptied for each case and the problems are summed up. The cases share one
        // file name and one effect, so a load must not answer with what an earlier one read.
        Engine.Log().Clear();
        EXPECT_EQ(loads, Load(content)) << content;
        // This runs after a failed load too: an effect that holds nothing must still bear updating
        // and drawing.
        Run(1);
        Engine.Draw([&] { Effect.Render(); });
        // The rate and life of 1e30 in the last case must not make the list grow without limit.
        EXPECT_LE(Effect.GetCountParticle(), 2000);
        problems += Engine.Log().CountProblems();
    }
    // Four problems from five cases, so at least one case passes without a complaint.
    EXPECT_EQ(4, problems);
    Engine.Log().Clear();
}

// A life of 10 s is longer than the tests below run, so no particle dies and the counts follow
// from the rate.
SEmiterSettings Steady()
{
    SEmiterSettings settings;
    settings.Rate = 100;
    settings.Life = {10, 10};
    return settings;
}

TEST(EmiterTest, ParticlesFallTheSameWayWhateverTheFrameRate)
{
    SEmiterSettings settings = Steady();
    settings.Angle = {90, 90}; // left
    settings.Speed = {100, 100};
    settings.Force = {0, 0, -50};
    // One birth in a second that is the only one: the first particle is the whole result.
    settings.Rate = 1;
    settings.Time = 1;
    const auto fly = [&](int frames) {
        CEmiter emiter(settings);
        emiter.Start();
        for (int i = 0; i < frames; ++i)
        {
            // The steps add up to 2.5 s in each run, from five of 0.5 s to 500 of 0.005 s.
            emiter.Update(2.5f / float(frames), {});
        }
        return emiter.GetParticles()[0].Place; // born after half a second
    };
    for (const int frames : {5, 50, 500})
    {
        // At the age of 2 s the particle has gone 100 x 2 to the left and 50 x 2 x 2 / 2 down.
        // Adding speed x time with the speed of either end of a step would miss z by 25 units in
        // the run of five frames.
        EXPECT_NEAR(-200, fly(frames).x, 0.5f) << frames;
        EXPECT_NEAR(-100, fly(frames).z, 0.5f) << frames;
    }
}

TEST(EmiterTest, LeavesAnEvenTrailBehindAFastEmiter)
{
    CEmiter emiter(Steady());
    emiter.Start();
    for (int i = 0; i <= 10; ++i)
    {
        // The emitter jumps 100 units in a step that holds five births. Spread over the way they
        // start 20 units apart; born where the emitter arrives they would come in heaps.
        emiter.Update(0.05f, kvtmath::TranslationMatrix4x4({float(i) * 100, 0, 0}));
    }
    float last = -1;
    int onTheWay = 0;
    for (const CEmiter::SParticle& particle : emiter.GetParticles())
    {
        if (particle.Place.x > 100)
        {
            EXPECT_LT(std::abs(particle.Place.x - last), 121);
            ++onTheWay;
        }
        // Kept for the particles near the start as well, so that the first one beyond 100 is
        // compared with its real neighbour.
        last = particle.Place.x;
    }
    // Ten moves bring about 50 births, and some five of them belong to the first 100 units.
    EXPECT_GE(onTheWay, 40);
}

TEST(EmiterTest, TurnAndSizeOfTheEffectCountAtBirth)
{
    SEmiterSettings settings = Steady();
    settings.Angle = {0, 0};
    settings.Speed = {10, 10};
    CEmiter emiter(settings);
    emiter.Start();
    // At 100 births a second, 0.011 s is long enough for one and too short for two.
    emiter.Update(0.011f, kvtmath::ScaleMatrix4x4({2, 2, 2}) * kvtmath::RotationYMatrix4x4(1.5707963f));
    ASSERT_EQ(1, emiter.GetCount());
    EXPECT_NEAR(-20, emiter.GetParticles()[0].Speed.x, 0.01f); // a quarter turn to the left, twice as large
    // No size is set above, so this is twice the default of 16.
    EXPECT_NEAR(32, emiter.GetParticles()[0].Size, 0.01f);
}

}
