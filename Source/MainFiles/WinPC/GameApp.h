#pragma once

#include "App/Source/WinPC/GameAppWinPC.h"
#include "Game.h"

// The program OverdueMoon: a desktop application that runs CGame.
class CGameApp : public CGameAppWinPC
{
public:
    using CGameAppWinPC::CGameAppWinPC;

protected:
    std::unique_ptr<CBaseGame> MakeGame() override { return std::make_unique<CGame>(); }
};
