/*
 * Gathers small steps that windows share: polling mouse and buttons, filling labels, loading
 * bubbles and animations, moving and fading widgets. The free functions keep no state and fetch
 * the global mouse, text manager, logic or panel at each call, doing nothing if it is null.
 * CrossFade and PageTurn hold progress that their owner advances with dt, while SlideAway is told
 * how far out to place its objects.
 */
#include "Interface/WindowKit/WindowTools.h"

#include "App/Source/BaseAppSettings.h"
#include "Helpers/source/Motion.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/ObjectTypes.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/Mislya.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"

#include <tinyxml.h>
#include <utility>

namespace {

bool IsButton(Mouse::EButton button, Mouse::EPhase phase)
{
    const kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    return mouse && mouse->IsButton(button, phase);
}

}

bool IsShown(const kvtgame::CGUIBaseObject* window)
{
    return window && window->GetVisible();
}

void RenderShown(kvtgame::CGUIBaseObject* window)
{
    if (IsShown(window))
    {
        window->Render();
    }
}

bool Clicked(kvtgame::CGUIBaseObject* button, float dt, kvtgame::CMouseCursor* cursor)
{
    if (!button)
    {
        return false;
    }
    // The event is read right after Update, so a button that is not polled in a frame reports
    // nothing. Clearing the state after a click keeps the same click from being reported again.
    button->Update(dt, cursor);
    if (!(button->GetEvent() & kvtgame::CGUIBaseObject::EventClick))
    {
        return false;
    }
    button->ClearState();
    return true;
}

bool IsFinger()
{
    const kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    return mouse && mouse->IsTouch();
}

bool MousePressed()
{
    return IsButton(Mouse::Left, Mouse::Pressed);
}

bool MouseDown()
{
    return IsButton(Mouse::Left, Mouse::Down);
}

bool MouseReleased()
{
    return IsButton(Mouse::Left, Mouse::Released);
}

bool RightMouseReleased()
{
    return IsButton(Mouse::Right, Mouse::Released);
}

void DropMouseRelease()
{
    if (kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2())
    {
        mouse->Drop(Mouse::Left, Mouse::Released);
    }
}

void PinToEdge(kvtgame::CBaseGeometryObject* object, int signX, int signZ)
{
    if (object)
    {
        // The offset is added to the saved place, not to the current one, so repeated layouts
        // don't add up: with an offset of 50 and signX -1 the object ends 50 left of its saved
        // place however often this runs.
        const float x = BaseAppSettings.InterfaceOffsetX * float(signX);
        const float z = BaseAppSettings.InterfaceOffsetY * float(signZ);
        object->SetPosition3D(object->GetSavePos() + kvtmath::Vec3{x, 0, z});
    }
}

void ShowText(kvtgame::CGUILabel* label, const std::wstring& section, const std::wstring& key)
{
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    if (label && texts)
    {
        label->SetText(texts->GetText(section, key));
    }
}

std::wstring CountText(int held, int total)
{
    return kvt::Format(L"%i/%i", held, total);
}

std::unique_ptr<kvtgame::CMislya> LoadThought(const TiXmlElement* component, unsigned flags)
{
    const TiXmlElement* element = kvt::FirstChildElementUpper(component, "Mislya");
    if (!element)
    {
        return nullptr;
    }
    auto bubble = std::make_unique<kvtgame::CMislya>();
    if (bubble->Load(element, flags) < 0)
    {
        kvtcore::LogError(L"Load mislya.");
        return nullptr;
    }
    return bubble;
}

void ShowThought(kvtgame::CMislya& bubble, const std::wstring& text)
{
    constexpr float longestLine = 980, lowerEdge = -374, fade = 0.05f; // units, seconds
    bubble.Stop();
    bubble.GenMislya(text, kvtgame::CMislya::Centre, kvtgame::CMislya::Bottom, longestLine);
    bubble.SetPosition3D({0, 0, lowerEdge});
    bubble.StartMislya(fade);
}

void HideName(kvtgame::CGUIBaseObject* name)
{
    if (name)
    {
        name->SetAlpha(0);
    }
}

void FadeName(kvtgame::CGUIBaseObject* name, bool hovered, float dt)
{
    if (name)
    {
        float alpha = name->GetAlpha();
        // The name comes at 1.5 and goes at 2.5 a second, so a full fade in takes about 0.67 s and
        // a full fade out 0.4 s.
        Approach(alpha, hovered ? 1.f : 0.f, dt * (hovered ? 1.5f : 2.5f));
        name->SetAlpha(alpha);
    }
}

std::unique_ptr<CMaxAnim> LoadMaxAnim(const TiXmlElement* description, const std::wstring& modelFile)
{
    return LoadEffect<CMaxAnim>(description, modelFile, KVT_LM_TEXTURES);
}

bool LoadMaxAnims(std::vector<std::unique_ptr<CMaxAnim>>& to, const std::wstring& file, std::string_view element,
                  const std::wstring& modelFile)
{
    TiXmlDocument document;
    if (!kvt::LoadXml(document, file))
    {
        return false;
    }
    // Animations are appended, so what the vector already holds stays. True says that the file was
    // read, even if nothing in it could be loaded.
    for (const TiXmlElement* description : kvt::ElementsUpper(document.RootElement(), element))
    {
        if (auto animation = LoadMaxAnim(description, modelFile))
        {
            to.push_back(std::move(animation));
        }
    }
    return true;
}

void PauseStory()
{
    if (g_pLogic)
    {
        g_pLogic->PauseForWindow();
    }
}

void RunOnInnermostScene(const std::wstring& action)
{
    const CBaseEpisod* episode = g_pGamePanel ? g_pGamePanel->GetEpisod() : nullptr;
    if (const CBaseLevel* level = episode ? episode->GetLevel() : nullptr)
    {
        level->GetFrontView().RunBackAction(action); // its closed close-ups have puzzles of their own
    }
}

// ---- SlideAway

void SlideAway::Add(kvtgame::CBaseGeometryObject* object, int sign)
{
    if (object)
    {
        // The object is not owned, so Clear has to run before it is destroyed. Its present
        // position counts as home until TakeHomes is called.
        Items.push_back({object, sign, object->GetPosition3D()});
    }
}

void SlideAway::TakeHomes()
{
    // Call this while the objects stand where the layout put them. If they were slid out, the
    // shifted place would become their home.
    for (SItem& item : Items)
    {
        item.Home = item.Object->GetPosition3D();
    }
}

void SlideAway::Place(float out) const
{
    constexpr float distance = 200;
    for (const SItem& item : Items)
    {
        // Computed from Home each time, so calls don't add up: out 0.5 with sign -1 puts the
        // object 100 below its home.
        item.Object->SetPosition3D(item.Home + kvtmath::Vec3{0, 0, distance * out * float(item.Sign)});
    }
}

// ---- CrossFade, PageTurn

void CrossFade::Step(float dt, float rate)
{
    Phase += dt * rate;
    // Anything beyond 2 is dropped, so 1.95 + 0.1 gives 0. Second() is 0 at both ends of the
    // range, so the wrap hardly shows.
    Phase = Phase < 2 ? Phase : 0;
}

void CrossFade::Apply(kvtgame::CGUIBaseObject* first, kvtgame::CGUIBaseObject* second) const
{
    if (first && second)
    {
        // The two alphas add up to 1: at Phase 1.25 the second picture has 0.75 and the first
        // 0.25.
        first->SetAlpha(1 - Second());
        second->SetAlpha(Second());
    }
}

bool PageTurn::Update(float dt)
{
    constexpr float rate = 18; // pages a second
    // With no Step the page fades in. Otherwise it fades out first, and Page changes only at alpha
    // 0, where the swap can't be seen. With dt 0.02 the fade goes 1, 0.64, 0.28, 0, so the third
    // call returns true. Page is not checked against the length of the book; whoever sets Step has
    // to do that.
    if (Step == 0)
    {
        Approach(Fade, 1, rate * dt);
        return false;
    }
    Approach(Fade, 0, rate * dt);
    if (Fade > 0)
    {
        return false;
    }
    Page += std::exchange(Step, 0);
    return true;
}
