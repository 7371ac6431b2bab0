#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

class CBaseEpisod;

using Cursor = kvtgame::CMouseCursor*;

// The second form of the game panel: diary, map, guide, satchel and restart buttons, and the bars that show how far
// hint and skip have recharged. The panel steps it, draws it piece by piece and takes its layout values.
class CGamePanelVH : public kvtgame::CGUIForm
{
public:
    CGamePanelVH();
    ~CGamePanelVH() override;

    using kvtgame::CGUIForm::Load;
    int32_t Load(const std::wstring& file, unsigned flags) override;
};

inline CGamePanelVH* g_pGamePanelVH = nullptr; // CGame owns it
