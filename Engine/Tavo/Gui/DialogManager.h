#pragma once

#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/TextBox.h"

#include <vector>

namespace kvtgame {

// The named tip boxes of the game panel ("wrong place", "not all pieces yet"). One is on show at a time and goes by
// itself after the time in its description.
class CDialogManager : public CBaseGeometryObject
{
public:
    using CBaseGeometryObject::Load;
    int32_t Load(const std::wstring& file, unsigned flags); // "Data\Interface\GPDialogs.xml"

    // Replaces the running box. Null text: that of the key, else the box's own, or none. With a key the text follows a
    // change of language.
    void StartDialog(const std::wstring& box, const std::wstring* text, const SInitInfoKeyText* key);
    void Stop();

    int UnLoad(unsigned flags) override;
    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    int ReInit() override;
    void ReLoadTexts() override;
    void SetAlpha(float alpha) override;
    void UpdateTempMatrix() override;

private:
    struct SDialog
    {
        std::wstring Name;
        SInitInfoKeyText Key;
        std::unique_ptr<CTextBox> Box;
        float Width, Time, Fade;
    };

    std::vector<SDialog> Dialogs;
    SDialog* Running = nullptr;
    SInitInfoKeyText RunningKey;
    float TimeLeft = 0;
};

}
