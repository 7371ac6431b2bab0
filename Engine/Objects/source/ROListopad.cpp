/*
 * Moves a fixed number of leaves, each on a straight line with a pendulum's swing added. Load
 * reads the ranges and fills Leaves; ResetLeaf draws a leaf's model, velocity, start and lifetime;
 * Update ages the leaves and resets those whose life is over. RenderLeaf computes the place from
 * the age, so no current position is stored. Leaves share the models, which therefore get their
 * placement, scale and alpha anew before each drawing.
 */
#include "Objects/source/ROListopad.h"

#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

using kvt::RandomUnit;
using kvtmath::Vec3;

namespace {

constexpr int MostModels = 10, MostLeaves = 2000;
constexpr float AreaWidth = 1024, AreaHeight = 768;
constexpr float LeastSpeed = 0.01f; // units a second

}

int32_t CROListopad::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    int count = 100;
    Vec3 velocity{0, 0, -100};
    float spread = 1; // radians
    ReadWithin(properties, "Num", count, 0, MostLeaves);
    kvt::Read(properties, "Scale", Own.Scale);
    kvt::Read(properties, "AddScale", Own.AddScale);
    kvt::Read(properties, "R", Own.R);
    kvt::Read(properties, "AddR", Own.AddR);
    kvt::Read(properties, "Margin", Own.Margin);
    kvt::Read(properties, "Razmah", Own.Razmah);
    kvt::Read(properties, "Rot3D", Own.Rot3D);
    kvt::Read(properties, "Alpha", Own.Alpha);
    kvt::Read(properties, "vx", velocity.x);
    kvt::Read(properties, "vy", velocity.z);
    kvt::Read(properties, "dAngle", spread);
    // The limits are the mean velocity turned by half the spread each way. Leaves take a straight
    // mix of the two, so one in the middle is slower: with a spread of 1 radian by the factor
    // cos(0.5), about 0.88.
    Own.Limits[0] = Transform(velocity, kvtmath::RotationYMatrix4x4(-spread / 2));
    Own.Limits[1] = Transform(velocity, kvtmath::RotationYMatrix4x4(spread / 2));

    if (!LoadModels(properties, modelFile, flags))
    {
        // Leaves is still empty here, so a failed load has nothing to move or draw.
        return KVT_FAIL;
    }
    if (Models.empty() || Distance2D(velocity, {}) < LeastSpeed)
    {
        kvtcore::LogWarning(L"ROListopad has no model or no speed");
        // ResetLeaf picks from Models, so without a model there must be no leaf.
        count = 0;
    }
    Leaves.resize(size_t(count));
    for (SLeaf& leaf : Leaves)
    {
        // Random ages spread the first leaves along their ways instead of starting them all at the
        // edge.
        ResetLeaf(leaf, true);
    }
    SaveHome();
    return 0;
}

bool CROListopad::LoadModels(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    std::wstring file = modelFile, name;
    kvt::Read(properties, "File", file);
    // The numbers must follow each other: with M1, M2 and M4 the loop ends after two models.
    for (int number = 1; number <= MostModels && kvt::Read(properties, kvt::ToUtf8(kvt::Format(L"M%i", number)), name);
         ++number)
    {
        if (!AddModel(file, name, flags))
        {
            kvtcore::LogWarning(L"ROListopad failed load model %s", name);
            return false;
        }
    }
    return true;
}

void CROListopad::Release()
{
    // Leaves hold plain pointers to the models, so they go first.
    Leaves.clear();
    Own = {};
    CEffectObject::Release();
}

void CROListopad::ResetLeaf(SLeaf& leaf, bool randomAge) const
{
    // The product of two draws favours small additions.
    leaf.Scale = Own.Scale + Own.AddScale * RandomUnit() * RandomUnit();
    leaf.Model = Models[size_t(kvt::PickRandom(int(Models.size())))].get();
    leaf.Radius = (Own.R + Own.AddR * RandomUnit()) * leaf.Scale;
    leaf.Swing = Own.Razmah + 0.2f * RandomUnit();
    leaf.Turn = 0.5f + RandomUnit();
    leaf.Rate = RangeValue{-2, 2}.Draw();
    leaf.Velocity = Lerp(Own.Limits[1], Own.Limits[0], RandomUnit());

    // The larger of the two speeds sets the length of the way, and their ratio the chance of each
    // side: 30 across and 100 down start a leaf from above in about 100 of 130 cases.
    const float across = std::abs(leaf.Velocity.x), down = std::abs(leaf.Velocity.z);
    const float way = 2 * Own.Margin + (across > down ? AreaWidth : AreaHeight);
    // With a margin of 50 and a speed of 100 straight down, the way is 100 + 768 = 868 and the
    // life 8.68 seconds. LeastSpeed keeps the divisor above 0.
    leaf.Life = std::abs(way) / std::max({across, down, LeastSpeed});

    // As if it fell down and to the left; then mirrored for the way it really goes.
    const bool fromAbove = RandomUnit() * (across + down) > across;
    const float along = 0.5f - RandomUnit();
    leaf.Start = fromAbove ? Vec3{along * AreaWidth, 0, Own.Margin + AreaHeight / 2 + Own.R}
                           : Vec3{Own.Margin + AreaWidth / 2, 0, along * AreaHeight + Own.R};
    leaf.Start.x *= leaf.Velocity.x > 0 ? -1.f : 1.f;
    leaf.Start.z *= leaf.Velocity.z > 0 ? -1.f : 1.f;
    leaf.Age = randomAge ? leaf.Life * RandomUnit() : 0;
}

int CROListopad::Update(float dt, kvtgame::CMouseCursor*)
{
    for (SLeaf& leaf : Leaves)
    {
        leaf.Age += dt;
        if (leaf.Age >= leaf.Life)
        {
            ResetLeaf(leaf, false);
        }
    }
    return 0;
}

int CROListopad::Render()
{
    for (const SLeaf& leaf : Leaves)
    {
        RenderLeaf(leaf);
    }
    return 0;
}

void CROListopad::RenderLeaf(const SLeaf& leaf) const
{
    // One wave drives swing and turn, so both reach their ends together. A negative Rate starts
    // the leaf off the other way.
    const float wave = std::sin(leaf.Age * leaf.Rate);
    const float swing = wave * leaf.Swing, turn = wave * leaf.Turn;
    // At a swing of 0.9 radians and a radius of 70 the leaf is about 55 to the side and 26 higher.
    const Vec3 pendulum = Vec3{std::sin(swing), 0, 1 - std::cos(swing)} * leaf.Radius;

    kvtmath::Mat4 orientation = kvtmath::RotationYMatrix4x4(turn);
    orientation.m[10] *= std::cos(Own.Rot3D * turn); // tilted away, it looks lower
    leaf.Model->SetOrientationMatrix3D(orientation);
    leaf.Model->SetScale({leaf.Scale / 2, 1, leaf.Scale / 2});
    leaf.Model->SetPosition3D(leaf.Start + leaf.Velocity * leaf.Age + pendulum);
    leaf.Model->SetAlpha(Own.Alpha * GetAlpha());
    leaf.Model->Render();
}
