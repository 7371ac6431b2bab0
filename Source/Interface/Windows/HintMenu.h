#pragma once

#include "Cursor.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/TextBox.h"
#include "Tavo/Math/Math.h"

#include <deque>
#include <memory>
#include <string>

class CHintArrow;
class TiXmlElement;

namespace kvtgame {
class CGUIMessageBox;
}

// A tip box that points at something with an arrow. Its messages wait in a row: each fades in, stays until the player
// or the owner closes it, and fades out. Whoever shows a message selects it first, by its name in the box's file, and
// then steps and draws the box. One that could not be loaded does nothing.
class CHintMenu
{
public:
    using EAlignH = kvtgame::CTextBox::EAlignH; // this edge of the box is turned to the point
    using EAlignV = kvtgame::CTextBox::EAlignV;
    using enum kvtgame::CTextBox::EAlignH;
    using enum kvtgame::CTextBox::EAlignV;

    struct SPlace
    {
        kvtmath::Vec3 Point;     // in the view
        EAlignH AlignH = Centre; // both in the middle: the box lies on the point, without an arrow
        EAlignV AlignV = Middle;
        bool WithArrow = true;
        bool Replace = true;         // forgets the other messages first
        bool AutoPlace = false;      // chooses the edges by where the point lies
        float Offset = 0;            // from point to box without an arrow
        float FadeSpeed = 2;         // a second. 0: it comes at once, and only CloseMessage lets the next one follow
        bool AnyClickCloses = false; // on the box, but for the tick; else only its buttons do
    };
    static constexpr int Closed = 0x80; // bit of UpdateQueue

    CHintMenu();
    ~CHintMenu();

    int32_t LoadFromXml(Str file);
    void ReInit();
    void ReInitLayout() {} // the owners show their tips anew: only they know where things are now
    void ReLoadTexts();

    bool SelectMessage(Str key);                  // false: there is none of that name, and nothing is selected
    bool ShowMessage(const SPlace& place);        // false: nothing is selected
    int UpdateQueue(float dt, Cursor cursor);     // Closed: by the player in this frame, or there is no message
    void CloseMessage(bool all, float fadeSpeed); // all, or speed 0: at once
    void Render();

    bool IsShown() const { return Shown; }
    bool GetCheck() const; // also after closing: the player wants no more tips
    std::wstring GetMessageKey() const { return SelectedKey; }
    kvtmath::AABBox3 GetAABBox() const;    // of the box; empty without a message
    kvtmath::AABBox3 GetArrowArea() const; // empty: none is shown
    bool IsUnder(Cursor cursor) const;     // while it is shown

private:
    struct SHintText
    {
        std::wstring Text;
        kvtgame::SInitInfoKeyText Key; // no key: the text is the same in all languages

        bool Read(const TiXmlElement* element, std::string_view text, std::string_view key, Str section);
        void Translate();
    };
    struct SHintProperty
    {
        SHintText Text, Title, Check;
        bool HasCheck = false;
        std::wstring ButtonOk, ButtonCancel, ButtonClose; // text keys
        float MaxLenghtText = 400, MaxLenghtTitle = 300;  // of a line, units
        int PerenosText = 0, PerenosTitle = 0;            // lines break 0 at spaces, 1 only at "\n"
        std::wstring SoundOpen, SoundClose;

        void ReadShared(const TiXmlElement* element, Str section); // what the file can give all messages at once
    };
    enum class EState
    {
        New,
        Appearing,
        Standing,
        Disappearing
    };
    struct SHintMessage
    {
        const SHintProperty* Property;
        SPlace Place;
        EState State = EState::New;
        float Alpha = 0;
    };

    void Clear();
    void LoadProperties(const TiXmlElement* root);
    bool IsClosedByPlayer(const SHintMessage& message, float dt, Cursor cursor);
    void Begin(SHintMessage& message);
    void SendTexts(const SHintProperty& property);
    void Layout(SPlace place);
    SPlace ChoosePlace(SPlace place, float reach);
    bool Fade(SHintMessage& message, float dt); // false: it has gone
    void SetAlpha(float alpha);

    std::unique_ptr<kvtgame::CGUIMessageBox> Box;
    std::unique_ptr<CHintArrow> Arrow; // may be null
    Map<SHintProperty> Properties;
    std::wstring SelectedKey;
    std::deque<SHintMessage> Queue; // the first is the current one
    bool Shown = false, ArrowShown = false;
};

inline CHintMenu* g_pHintMenu1 = nullptr; // scenes
inline CHintMenu* g_pHintMenu2 = nullptr; // close-ups with an owner scene
inline CHintMenu* g_pHintMenu3 = nullptr; // close-ups without one
inline CHintMenu* g_pHintMenu4 = nullptr;
