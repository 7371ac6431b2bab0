#include "Logic/Blackout.h"

#include "Interface/Panel/GamePanel.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

void CBlackout::Come()
{
    Wanted = 1;
}

void CBlackout::Go()
{
    Alpha = 1;
    Wanted = 0;
}

bool CBlackout::Update(float dt)
{
    Alpha = std::clamp(Wanted, Alpha - Speed * dt, Alpha + Speed * dt);
    return Alpha != Wanted;
}

void CBlackout::Render() const
{
    kvtgame::CStaticObject3D* screen = g_pGamePanel ? g_pGamePanel->GetDarkScreen() : nullptr;
    if (screen && Alpha > 0)
    {
        screen->SetAlpha(Alpha); // others borrow it too
        screen->Render();
    }
}
