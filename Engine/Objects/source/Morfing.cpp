#include "Objects/source/Morfing.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

namespace {

// Seconds.
constexpr float CrossFade = 2;
constexpr float FoundSwap = 0.5f, FoundBlinking = 2, FoundFading = 1, FoundEnd = 5.5f;

}

int32_t CMorfing::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    Shapes[0] = AddModel(properties, modelFile, flags);
    std::wstring name, file = modelFile;
    kvt::Read(properties, "FileModel2", file);
    Shapes[1] = kvt::Read(properties, "NameModel2", name) ? AddModel(file, name, flags) : nullptr;

    Own = {};
    Own.HoldTimes.ReadAsGiven(properties, "T1", "T2");
    HoldTime = Own.HoldTimes.Draw();
    HoldTimer = 0;
    ShowsSecond = false;
    Update(0, nullptr);
    SaveHome();
    return 0;
}

void CMorfing::Release()
{
    Shapes = {};
    CEffectObject::Release();
}

int CMorfing::Update(float dt, kvtgame::CMouseCursor*)
{
    Found ? StepFound(dt) : StepFlitting(dt);
    return 0;
}

void CMorfing::StepFound(float dt)
{
    FoundTime += dt;
    Found = FoundTime <= FoundEnd;
    if (FoundTime > FoundBlinking)
    {
        ShowShapes(std::max(0.f, 1 - (FoundTime - FoundBlinking) / FoundFading), 0);
        return;
    }
    const float second = EaseCos(FoundTime / FoundSwap);
    ShowShapes(1 - second, second);
}

void CMorfing::StepFlitting(float dt)
{
    HoldTimer += dt;
    float held = std::min(1.f, (HoldTime - HoldTimer) / CrossFade);
    if (HoldTimer > HoldTime)
    {
        HoldTime = Own.HoldTimes.Draw();
        HoldTimer = 0;
        ShowsSecond = !ShowsSecond;
        held = 1;
    }
    ShowsSecond ? ShowShapes(1 - held, held) : ShowShapes(held, 1 - held);
}

void CMorfing::ShowShapes(float first, float second)
{
    for (const auto& [shape, part] : {std::pair{Shapes[0], first}, {Shapes[1], second}})
    {
        if (shape)
        {
            shape->SetAlpha(GetAlpha() * part);
        }
    }
}

void CMorfing::SetAlpha(float alpha)
{
    CEffectObject::SetAlpha(alpha);
    Update(0, nullptr);
}

void CMorfing::LoadTransformForMesh()
{
    CEffectObject::LoadTransformForMesh();
    Found = false;
}

void CMorfing::PlayFoundEffect()
{
    Found = true;
    FoundTime = 0;
}

kvtgame::CStaticObject3D* CMorfing::GetModel(int index) const
{
    return size_t(index) < Shapes.size() ? Shapes[size_t(index)] : nullptr;
}

kvtmath::Vec3 CMorfing::GetModelPosition3D() const
{
    return Shapes[0] ? Shapes[0]->GetPosition3D() : kvtmath::Vec3{};
}
