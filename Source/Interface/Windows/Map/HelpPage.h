#pragma once

#include "Tavo/Gui/GUIForm.h"

class CMapGlobalIco;

// The map's legend: a luggage label that shows each mark beside its meaning. The map fades and draws it.
class CHelpPage : public kvtgame::CGUIForm
{
public:
    int Render() override; // only the button that opens it

    bool UpdateOpenButton(float dt, kvtgame::CMouseCursor* cursor, bool blocked); // true: it was clicked
    void SetLegendAlpha(float alpha);
    void RenderLegend(CMapGlobalIco& icons);
};
