#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

#include <memory>
#include <string>
#include <vector>

namespace kvtgame {
class CGUILabel;
class CStaticObject3D;
}

struct SMoveMenuElement // a part of a notice that slides with it; usually one of the three
{
    kvtgame::CGUIBaseObject* Object = nullptr;
    kvtgame::CGUILabel* Label = nullptr;
    std::unique_ptr<kvtgame::CStaticObject3D> Model;
    kvtmath::Vec3 HomePosition;                  // as its file has it
    kvtmath::Vec3 ShownPosition, HiddenPosition; // the same in this view; beyond its edge
    std::wstring Name;                           // text key or marker
    int Id = 0;                                  // 0: always drawn; else for the notice's class to tell

    void SetPlace(const kvtmath::Vec3& place);
};

// A small notice that slides in from a side of the screen, rests for three seconds and slides out again. A click sends
// it away. Over a scene it comes at a height at which it hides little. Its class fills Elements when the form is
// loaded, shows it through Start, and may go on to the next one at its End.
class CSlideNotice : public kvtgame::CGUIForm
{
public:
    void Start();                                 // from the hidden place; a running one begins anew
    virtual void Hide();                          // with all that goes on beside the slip
    int Update(float dt, Cursor cursor) override; // null cursor: it can't be clicked
    int Render() override;
    void Release() override;
    int UnLoad(unsigned flags) override;
    int ReInitLayout() override;
    virtual void UpdateEffects(float) {} // what it moves in the scene meanwhile, also while the slip itself waits
    virtual bool HasBegun() const { return Time > 0; }
    virtual bool IsCursorOver(Cursor cursor) const;
    kvtmath::AABBox3 GetArea() const; // of the slip in the view, once it has slid in

protected:
    // side: 1 right edge, -1 left. vertical: 1 keeps its distance from the upper edge, -1 from the lower one.
    CSlideNotice(int side, std::vector<const wchar_t*> in, const wchar_t* out, int vertical = 1);

    // For LoadProperty, after the base's: the parts in the order in which they are drawn, then Layout.
    SMoveMenuElement& AddObject(const wchar_t* widget, const wchar_t* name = L"", int id = 0);
    SMoveMenuElement& AddLabel(const wchar_t* widget, const wchar_t* name = L"");
    void Layout();
    void Slide(float out); // 0 shown, 1 beyond the edge
    float GetRise() const { return Rise; }

    virtual void End() { CSlideNotice::Hide(); }
    virtual bool IsWaiting() const { return false; } // stands still while a window lies over it
    virtual bool IsDrawn(const SMoveMenuElement&) const { return true; }
    virtual bool KeepsItsHeight() const { return false; } // it comes over other screens than scenes

    std::vector<SMoveMenuElement> Elements;
    float Time = 0; // 1 s in, 3 s shown, 1 s out

private:
    void UpdateClicks(float dt, Cursor cursor);
    float ChooseRise() const;

    int Side, Vertical;
    std::vector<const wchar_t*> SoundsIn;
    const wchar_t* SoundOut;
    float SlideDistance = 0; // width of the window, towards its side
    float Rise = 0;          // above the height that its file has, to leave free what she looks at
};
