#include "Objects/source/Derevo.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

using kvt::None;
using kvtgame::CStaticObject3D;
using kvtmath::Dot;
using kvtmath::HalfTurn;
using kvtmath::Mat4;
using kvtmath::Vec3;

namespace {

constexpr float LeastReach = 0.01f; // units
constexpr float TopSpeed = 100;     // radians a second; only numbers that make no tree get there

Vec3 ReadDirection(const TiXmlElement* element)
{
    return kvtmath::ReadVec3Attributes(kvt::FirstChildElementUpper(element, "Dir"));
}

float Reach(float min, float max)
{
    return std::max({std::abs(min), std::abs(max), LeastReach});
}

}

int32_t CDerevo::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    if (!properties)
    {
        kvtcore::LogError(L"Null xml element.");
        return KVT_FAIL;
    }
    std::wstring file = modelFile;
    kvt::Read(properties, "NameFile", file);
    ReadNotNegative(properties, "KoefSopr", Resistance);
    Wind.Read(kvt::FirstChildElementUpper(properties, "Veter"));
    const TiXmlElement* pull = kvt::FirstChildElementUpper(properties, "SilaPrit");
    Pull = ReadDirection(pull) * std::max(kvt::FloatValue(kvt::FindUpper(pull, "Value")), 0.f);

    for (const TiXmlElement* root : kvt::ElementsUpper(kvt::FirstChildElementUpper(properties, "Korni"), "Koren"))
    {
        LoadBone(file, root, None, flags);
    }
    std::ranges::stable_sort(DrawOrder, {}, [](const CStaticObject3D* model) { return model->GetPosition3D().y; });
    SaveHome();
    return 0;
}

// A bone that cannot be loaded takes all with it that grow from it.
void CDerevo::LoadBone(const std::wstring& file, const TiXmlElement* element, int parent, unsigned flags)
{
    CStaticObject3D* model = NamesModel(element) ? AddModel(element, file, flags) : nullptr;
    if (!model)
    {
        return;
    }
    const kvtmath::AABBox3& box = model->GetMesh().GetBox();
    const Vec3 joint = parent < 0 ? Vec3{} : Bones[size_t(parent)].Model->GetPosition3D();
    SDerevoBone& bone = Bones.emplace_back();
    bone.Model = model;
    bone.Parent = parent;
    bone.Offset = model->GetPosition3D() - joint;
    bone.Length = Reach(box.min.z, box.max.z);
    bone.Width = Reach(box.min.x, box.max.x);
    kvt::Read(element, "KoefUprugosti", bone.Stiffness);
    kvt::Read(element, "SilaUprugosti", bone.Spring);
    kvt::Read(element, "NapravlDir", bone.AcrossWeight);
    kvt::Read(element, "NapravlRight", bone.AlongWeight);
    DrawOrder.push_back(model);

    const int index = int(Bones.size()) - 1;
    for (const TiXmlElement* child : kvt::ElementsUpper(element, "Child"))
    {
        LoadBone(file, child, index, flags);
    }
}

void CDerevo::Release()
{
    Bones.clear();
    DrawOrder.clear();
    Wind = {};
    Resistance = 0;
    CEffectObject::Release();
}

void CDerevo::SWind::Read(const TiXmlElement* element)
{
    ReadNotNegative(element, "MinDTime", "MaxDTime", Delays);
    ReadNotNegative(element, "MinTimeSila", "MaxTimeSila", Durations);
    ReadNotNegative(element, "MinSila", "MaxSila", Strengths);
    kvt::Read(element, "ValueReverse", ReverseChance);
    Direction = ReadDirection(element);
}

// A gust swells and dies down as half a sine wave.
Vec3 CDerevo::SWind::Step(float dt)
{
    if (Strengths.Max <= 0 || Delays.Max <= 0 || Durations.Max <= 0)
    {
        return {};
    }
    TimeLeft -= dt;
    const float force = TimeLeft > 0 ? std::sin(TimeLeft / Duration * HalfTurn) * Strength : 0;
    UntilGust -= dt;
    if (UntilGust < 0)
    {
        Strength = Strengths.Draw();
        Duration = TimeLeft = Durations.Draw();
        UntilGust = Delays.Draw();
        Strength = ReverseChance > kvt::RandomUnit() ? -Strength : Strength;
    }
    return Direction * force;
}

Vec3 CDerevo::SPush::Step(float dt)
{
    TimeLeft -= dt;
    return TimeLeft > 0 ? Force * (1 - TimeLeft / Duration) : Vec3{};
}

int CDerevo::Update(float dt, kvtgame::CMouseCursor*)
{
    const Vec3 wind = Wind.Step(dt);
    for (SDerevoBone& bone : Bones)
    {
        UpdateBone(bone, dt, wind);
    }
    UpdateBoneMatrices();
    return 0;
}

void CDerevo::UpdateBone(SDerevoBone& bone, float dt, const Vec3& wind)
{
    // Directions only: the camera's zoom is in the matrix too, and brings no more wind.
    const float* m = bone.Model->GetTempMatrix3D().m;
    const Vec3 across = kvtmath::Normalize({m[0], m[1], m[2]}), along = kvtmath::Normalize({m[8], m[9], m[10]});
    const Vec3 force = wind + bone.Push.Step(dt);
    const float drive = -bone.AcrossWeight * Dot(across, force * bone.Length + Pull) -
                        bone.AlongWeight * Dot(along, force) * bone.Width;
    const float spring = bone.Stiffness * bone.Spring * std::sin(bone.Angle);

    // In a long frame the air may stop a bone, but not throw it back.
    const float carried = bone.Parent == None ? 0 : Bones[size_t(bone.Parent)].TreeSpeed;
    const float braked = std::min(Resistance * bone.Length * dt, 1.f) * (bone.Speed + carried);
    const float speed = bone.Speed + ((1 - bone.Stiffness) * drive + spring) * dt - braked;
    bone.Speed = std::abs(speed) < TopSpeed ? speed : 0;
    bone.TreeSpeed = bone.Speed + carried;
    bone.Angle -= bone.Speed * dt;
}

void CDerevo::UpdateBoneMatrices()
{
    for (const SDerevoBone& bone : Bones)
    {
        const Mat4 own = kvtmath::RotationYMatrix4x4(bone.Angle) * kvtmath::TranslationMatrix4x4(bone.Offset);
        bone.Model->SetLocationMatrix3D(
            bone.Parent == None ? own : own * Bones[size_t(bone.Parent)].Model->GetLocationMatrix3D());
    }
}

void CDerevo::LoadTransformForMesh()
{
    CEffectObject::LoadTransformForMesh();
    UpdateBoneMatrices();
}

int CDerevo::Render()
{
    for (CStaticObject3D* model : DrawOrder)
    {
        model->Render();
    }
    return 0;
}

int CDerevo::FindBone(const std::wstring& name) const
{
    return kvt::IndexOf(Bones, name, [](const SDerevoBone& bone) { return bone.Model->GetMesh().GetNameModel(); });
}

Mat4 CDerevo::GetBoneMatrix(const std::wstring& name) const
{
    const int index = FindBone(name);
    return index == None ? Mat4{} : Bones[size_t(index)].Model->GetTempMatrix3D();
}

void CDerevo::PushBone(const std::wstring& name, const Vec3& direction, float strength, float duration)
{
    if (const int index = FindBone(name); index != None)
    {
        Bones[size_t(index)].Push = {direction * std::max(strength, 0.f), duration, duration};
    }
}
