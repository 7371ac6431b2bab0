#include "Game.h"

#include "GameState.h"
#include "InfoPlayer.h"

CGame::CGame()
{
    g_pGame = this;
}

CGame::~CGame()
{
    g_pGame = nullptr;
}

void CGame::Init() {}

bool CGame::Start()
{
    return true;
}

int CGame::Update(float, kvtgame::CMouseCursor*)
{
    return g_GameState != GameState::Quit;
}

void CGame::Render() {}

void CGame::ReInit() {}

void CGame::ReInitChangeFov() {}

void CGame::ReLoadTexts() {}

void CGame::Pause() {}

void CGame::UnPause() {}

bool CGame::IsSystemCursor() const
{
    return TempPlayer.CursorWindows != 0;
}
