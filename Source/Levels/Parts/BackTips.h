#pragma once

#include "Logic/LogicDefine.h"

#include <optional>

class CBaseBack;

// The short texts of one scene. They are asked for during a frame and shown at its end; the last one counts.
class CBackTips
{
public:
    void ShowTip(Str key, Str section, const wchar_t* box = nullptr);
    void ShowTipRaw(Str text);
    void ShowItemCountTip(Str item, bool second, bool count);
    void ClearTips(bool stopDialogs);
    void UpdateHintAppearance(const CBaseBack& scene); // the end of the frame

    bool IsAsked() const { return !Tip.Window.empty(); } // in this frame, for a text
    // Words are on show, or about to be, and she has neither read them nor clicked since. Asked for what would follow
    // them: so long ago it was set off, and so late it is by now (seconds).
    bool IsBeingRead(float age, float late) const;

    // A zone has refused the carried item. The player is told why, unless a script has told her something since.
    void NoteRefusal(Str item, bool tooFewPieces) { Refusal = {item, tooFewPieces}; }
    void ForgetRefusal() { Refusal.reset(); }
    void TellRefusal();

private:
    struct STipRequest
    {
        std::wstring Window, Text, Key, Section;
        bool Refuses = false; // it says why something does not go
    };
    struct SRefusal
    {
        std::wstring Item;
        bool TooFewPieces;
    };

    void RequestTip(STipRequest request);

    STipRequest Tip;
    std::optional<SRefusal> Refusal;
};
