#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

class CMapGlobalIco;

// The map's legend: a luggage label that shows each mark beside its meaning. Its first line is the question where there
// is work, since the map does not tell it by the way. The map fades and draws the legend.
class CHelpPage : public kvtgame::CGUIForm
{
public:
    int Render() override; // only the button that opens it

    bool UpdateOpenButton(float dt, kvtgame::CMouseCursor* cursor, bool blocked); // true: it was clicked
    void ForgetQuestion() { KeepsAsking = false; }                                // the map opens
    bool UpdateWorkQuestion(float dt, Cursor cursor); // true: she points at it, or has clicked it
    kvtmath::Vec3 GetQuestionEnd() const;
    void SetLegendAlpha(float alpha);
    void RenderLegend(CMapGlobalIco& icons);

private:
    bool KeepsAsking = false;
};
