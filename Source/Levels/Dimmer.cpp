#include "Levels/Dimmer.h"

#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

namespace {

constexpr float Speed = 4; // fades a second

}

void CDimmer::Reset(kvtgame::CStaticObject3D* model)
{
    *this = {};
    Model = model;
}

void CDimmer::Start(float maximum)
{
    if (State == Coming || State == Shown)
    {
        return;
    }
    Alpha = State == Going ? std::min(Alpha, 1.f) : 0;
    Maximum = maximum;
    State = Coming;
}

void CDimmer::End(float delay)
{
    if (State != Off)
    {
        State = Going;
        Alpha = std::min(Alpha, 1.f) + Speed * delay;
    }
}

void CDimmer::Update(float dt)
{
    if (State == Coming)
    {
        Alpha += Speed * dt;
        State = Alpha >= 1 ? Shown : Coming;
    }
    else if (State == Going)
    {
        Alpha -= Speed * dt;
        State = Alpha <= 0 ? Off : Going;
    }
}

void CDimmer::Render(float factor) const
{
    if (State != Off && Model)
    {
        Model->SetAlpha(std::clamp(Alpha, 0.f, 1.f) * Maximum * factor);
        Model->Render();
    }
}
