#include "Levels/CameraTravel.h"

void CCameraTravel::Reset(kvtgame::CStaticObject3D*) {}

bool CCameraTravel::Start(const STrip&)
{
    return {};
}

bool CCameraTravel::Jump(const STrip&)
{
    return {};
}

bool CCameraTravel::Return()
{
    return {};
}

CCameraTravel::EStep CCameraTravel::Update(float)
{
    return {};
}

void CCameraTravel::SetOffset(const kvtmath::Vec3&) {}

void CCameraTravel::RenderHole() const {}

void CCameraTravel::KeepInPicture() {}

void CCameraTravel::PlaceHole(float) const {}
