/*
 * Presents a single item in a window that grows, waits to be dismissed and shrinks again.
 * SetPredmet sets the item and starts the opening; Update then leads State through Open and
 * Closing to Closed, with Phase as the progress of each movement. LoadProperty has to come first,
 * because it reads the place where the item stands. SetPose moves window and item together and
 * needs the model that SetPredmet makes.
 */
#include "Interface/Windows/PredmetMenu.h"

#include "App/Source/DevConsole.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

using kvtmath::QuarterTurn;

namespace {

// Phase is an angle whose sine runs from 0 to 1, so a movement starts fast and slows down. At 7 a
// second it takes about 0.22 seconds.
constexpr float EndPhase = QuarterTurn;
constexpr float PhaseSpeed = 7; // a second
constexpr float SmallSize = 0.5f;
constexpr float Lift = 100; // of the open window above the middle of the view, units
constexpr int VoiceCount = 5;

}

int32_t CPredmetMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    // With its pictures: it opens in the middle of play, where reading them would stall a frame.
    const int32_t result = CBaseWindowAnimation::LoadProperty(form, flags | KVT_LM_TEXTURES);
    OkButton = GetChild(L"BOk");
    NameLabel = GetChild<kvtgame::CGUILabel>(L"Text");
    CountLabel = GetChild<kvtgame::CGUILabel>(L"LTextCountPredmets");
    kvt::Read(kvt::FirstChildElementUpper(form, "Component"), "ItemScale", ItemScale);

    kvtmath::Mat4 place;
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || render->LoadModelTransform(place, L"Objects_found_window.KVTT", L"ObjectPlace_T") < 0)
    {
        kvtcore::LogError(L"Load transform for panel object");
        return KVT_FAIL;
    }
    // Transforming the origin keeps only the position of the loaded matrix, not its rotation or
    // scale.
    ObjectPlace = kvtmath::Transform({}, place);
    if (CountLabel)
    {
        CountLabel->SetVisible(false); // the form would draw it below the item
    }
    return result;
}

void CPredmetMenu::Release()
{
    // These point to children of the form, so they are dropped before the base class releases it.
    OkButton = NameLabel = CountLabel = nullptr;
    Item = {};
    State = EState::Closed;
    CBaseWindowAnimation::Release();
}

void CPredmetMenu::ReLoadTexts()
{
    CBaseWindowAnimation::ReLoadTexts();
    // Reads the item again under its name, so that its text is that of the new language.
    if (Item.Read(GetItemName()))
    {
        ShowName();
    }
}

// ---- The item

bool CPredmetMenu::SetPredmet(Str name, int count)
{
    if (!Item.Read(name))
    {
        kvtcore::LogError(L"SetPredmet. No find logic push or region or back predmet.");
        return false;
    }
    const bool hasPieces = Item.Kind == SPanelItem::Push;
    // With 3 pieces already counted and 1 passed in, this shows 3. Other kinds of item count as 1
    // with a total of 0.
    Count = hasPieces ? std::max(count, TempPlayer.GetPredmetCount(name)) : 1; // with those that she had
    Item.Total = hasPieces ? TempPlayer.GetPredmetTotal(name) : 0;
    Item.MakeModel();
    // Scaled first and moved second, so that ItemScale does not shift the place.
    Item.Model->SetLocationMatrix3D(kvtmath::ScaleMatrix4x4({ItemScale, 1, ItemScale}) *
                                    kvtmath::TranslationMatrix4x4(ObjectPlace));
    ShowName();

    ClearState();
    State = EState::Opening;
    Phase = 0;
    // A press from before the window opened must not dismiss it on release.
    PressSeen = false;
    SetPose(SmallSize, 0);
    SetDecorPhase(DecorOpens);
    PlaySound(L"I_Otkrytie_okna");
    return true;
}

void CPredmetMenu::ShowName()
{
    if (NameLabel)
    {
        NameLabel->SetText(Item.Text);
    }
}

kvtmath::Vec3 CPredmetMenu::GetItemPoint() const
{
    // Where the item stands once the window is open: SetPose lifts by the whole of Lift at size 1.
    return ObjectPlace + kvtmath::Vec3{0, 0, Lift};
}

// ---- Frame

int CPredmetMenu::Update(float dt, Cursor cursor)
{
    if (State != EState::Open)
    {
        UpdateOpenClose(dt);
        // Without a cursor, so that the button cannot be clicked while the window moves.
        CBaseWindowAnimation::Update(dt, nullptr);
        return State == EState::Closed ? Gone : Shown;
    }
    // Runs before IsDismissed, which reads the button's event of this frame.
    CBaseWindowAnimation::Update(dt, cursor);
    if (!IsDismissed(cursor))
    {
        return Shown;
    }
    State = EState::Closing;
    Phase = 0;
    PlaySound(L"I_Zakrytie_okna");
    // Answered once, when closing starts. Shown follows until the window has shrunk, and then
    // Gone.
    return Dismissed;
}

bool CPredmetMenu::IsDismissed(Cursor cursor)
{
    // Press and release may be anywhere, but both must come while the window is open. Losing the
    // cursor forgets the press.
    PressSeen = cursor && (PressSeen || MousePressed());
    return (OkButton && (OkButton->GetEvent() & EventClick)) || (PressSeen && MouseReleased()) || g_AutoPlayMode != 0;
}

void CPredmetMenu::UpdateOpenClose(float dt)
{
    Phase = std::min(Phase + PhaseSpeed * dt, EndPhase);
    const bool ends = Phase == EndPhase;
    // Set to exactly 1 at the end, so that the last pose does not depend on rounding in the sine.
    const float done = ends ? 1 : std::sin(Phase);
    if (State == EState::Opening)
    {
        SetPose(std::lerp(SmallSize, 1.f, done), done);
        if (ends)
        {
            State = EState::Open;
            SetDecorPhase(DecorOpened);
            PlayReceiveVoice();
        }
    }
    else if (State == EState::Closing)
    {
        // Alpha falls later than size: with done at 0.5 the size is halfway at 0.75, while alpha
        // is still 0.75 as well.
        SetPose(std::lerp(1.f, SmallSize, done), 1 - done * done);
        State = ends ? EState::Closed : State;
    }
}

void CPredmetMenu::SetPose(float size, float alpha)
{
    SetScale({size, 1, size});
    SetPositionZ3D(Lift * size);
    SetAlphaWithDimmer(alpha, 0);
    // The item takes the window's matrix, so scale and position have to be set before this.
    Item.Model->SetWorldMatrix3D(GetTempMatrix3D());
    Item.Model->SetAlpha(alpha);
}

// Never the same line twice in a row, when there is a choice.
void CPredmetMenu::PlayReceiveVoice()
{
    const kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance();
    std::vector<std::wstring> voices;
    for (int number = 1; sounds && number <= VoiceCount; ++number)
    {
        const std::wstring voice = L"I_Poluchenie_obekta_" + std::to_wstring(number);
        if (sounds->IsSound(voice))
        {
            voices.push_back(voice);
        }
    }
    if (voices.size() > 1)
    {
        // The names differ, so at most one goes and at least one is left to choose from.
        std::erase(voices, LastVoice);
    }
    if (!voices.empty())
    {
        LastVoice = voices[size_t(kvt::PickRandom(int(voices.size())))];
        PlaySound(LastVoice.c_str());
    }
}

int CPredmetMenu::Render()
{
    CBaseWindowAnimation::Render();
    // While closing, only the window is still drawn; the item is gone at once.
    if (State != EState::Opening && State != EState::Open)
    {
        return 0;
    }
    Item.Model->Render();
    if (CountLabel)
    {
        // Visible for this call alone, so that the count lies over the item and the form does not
        // draw it as well.
        CountLabel->SetVisible(true);
        Item.RenderCount(CountLabel, Count, ObjectPlace, Item.Model->GetAlpha());
        CountLabel->SetVisible(false);
    }
    return 0;
}
