#pragma once

#include "Tavo/Gui/GUIForm.h"

class CMapGlobalIco;

// The map's legend: a luggage label that shows each mark beside its meaning. The map fades and draws it.
class CHelpPage : public kvtgame::CGUIForm
{
public:
    void SetLegendAlpha(float alpha);
    void RenderLegend(CMapGlobalIco& icons);
};
