#pragma once

#include "Tavo/Gui/Reading.h"
#include "Tavo/Gui/TextBox.h"

namespace kvtgame {

// The named tip boxes of the game panel ("wrong place", "not all pieces yet"). One is on show at a time and goes by
// itself once it can have been read.
class CDialogManager : public CBaseGeometryObject
{
public:
    using CBaseGeometryObject::Load;
    int32_t Load(const std::wstring& file, unsigned flags); // "Data\Interface\GPDialogs.xml"

    // Replaces the running box. Null text: that of the key, without one the box's own, or none. With a key the text
    // follows a change of language.
    void StartDialog(const std::wstring& box, const std::wstring* text, const SInitInfoKeyText* key);
    using CBaseGeometryObject::Stop;
    void Stop();    // gone at once
    void GiveWay(); // fades, because she looks at something else; words that have just come speak of that
    bool IsBeingRead(float sinceClick, bool isLongDue) const
    {
        return Running && !Reading.IsOver(sinceClick, isLongDue);
    }

    // Where the running box stands, in the view; empty: there is none. It may be moved, until it goes.
    AABBox3 GetBox() const;
    void MoveBox(const Vec3& way);

    int UnLoad(unsigned flags) override;
    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    void ReLoadTexts() override;

private:
    struct SDialog
    {
        CTextBox Box;
        SInitInfoKeyText Key;
        // Units of the longest line, seconds. A longer text stays longer.
        float Width = 0, Time = 3, Fade = 0.3f;
    };

    std::vector<SDialog> Dialogs;
    SDialog* Running = nullptr;
    CReading Reading;
    float TimeLeft = 0; // seconds
};

}
