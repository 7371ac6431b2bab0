#pragma once

#include "Interface/WindowKit/PlaySound.h"
#include "Tavo/Math/Math.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class CMaxAnim;
class TiXmlElement;

namespace kvtgame {
class CBaseGeometryObject;
class CGUIBaseObject;
class CGUILabel;
class CMislya;
class CMouseCursor;
}

// Small steps that many windows take. All of them accept null objects and do nothing for them.

bool IsShown(const kvtgame::CGUIBaseObject* window);
void RenderShown(kvtgame::CGUIBaseObject* window);

// Polls one button: true in the frame of the click. Null: false.
bool Clicked(kvtgame::CGUIBaseObject* button, float dt, kvtgame::CMouseCursor* cursor);

bool IsFinger();         // the player plays by touch
bool MousePressed();     // the left button went down in this frame
bool MouseDown();        // it is down
bool MouseReleased();    // it came up
void DropMouseRelease(); // nobody else takes it for a click
bool RightMouseReleased();

// Keeps its distance from an edge or corner of the view, however large that is: the saved place plus what the view has
// beyond the design area on this side (1 right or up, -1 left or down, 0 neither). Call it after each layout.
void PinToEdge(kvtgame::CBaseGeometryObject* object, int signX, int signZ);

void ShowText(kvtgame::CGUILabel* label, const std::wstring& section, const std::wstring& key);
std::wstring CountText(int held, int total); // "2/3"

// The bubble of the element Mislya below a window's Component; null: it has none.
std::unique_ptr<kvtgame::CMislya> LoadThought(const TiXmlElement* component, unsigned flags);
// A subtitle, at the lower edge of the design area.
void ShowThought(kvtgame::CMislya& bubble, const std::wstring& text);

// The name beside a panel button comes while the cursor is on the button.
void FadeName(kvtgame::CGUIBaseObject* name, bool hovered, float dt);
void HideName(kvtgame::CGUIBaseObject* name);

// The animation that the Properties of this element describe; null: it can't be loaded.
std::unique_ptr<CMaxAnim> LoadMaxAnim(const TiXmlElement* description, const std::wstring& modelFile);
// The animations that a file describes: its root's elements of this name, each with its Properties. One that can't be
// loaded is left out. False: no such file.
bool LoadMaxAnims(std::vector<std::unique_ptr<CMaxAnim>>& to, const std::wstring& file, std::string_view element,
                  const std::wstring& modelFile);

void PauseStory(); // a window has opened over it; CGame goes on when that has closed

// Runs a name of the running puzzle ("a_skip", "a_reload_minigame") where the player is: in the open close-up, else in
// the scene.
void RunOnInnermostScene(const std::wstring& action);

// What leaves the view while people talk, and comes back.
class SlideAway
{
public:
    void Clear() { Items.clear(); }
    void Add(kvtgame::CBaseGeometryObject* object, int sign); // -1 down, 1 up
    void TakeHomes();                                         // after each layout
    void Place(float out) const;                              // 0 at home, 1 out of view

private:
    struct SItem
    {
        kvtgame::CBaseGeometryObject* Object = nullptr;
        int Sign = -1;
        kvtmath::Vec3 Home;
    };
    std::vector<SItem> Items;
};

// Two pictures in one place that turn into each other, to and fro.
struct CrossFade
{
    float Phase = 0; // 0 the first, 1 the second, 2 the first again

    void Step(float dt, float rate);                                                   // rate: changes a second
    void Apply(kvtgame::CGUIBaseObject* first, kvtgame::CGUIBaseObject* second) const; // their alphas
    // Alpha of the second picture; the first has the rest.
    float Second() const { return Phase < 1 ? Phase : 2 - Phase; }
};

// Turns the pages of a book: the old page fades out, the new one in.
struct PageTurn
{
    int Page = 1;   // from 1
    int Step = 0;   // pages to turn: set it to begin
    float Fade = 1; // alpha of the page

    bool Update(float dt); // true: the new page has to be shown
};
