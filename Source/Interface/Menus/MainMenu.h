#pragma once

#include "Interface/Menus/MainMenuAnim.h"
#include "Interface/WindowKit/FormCommands.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Video/VideoObject3D.h"

// The first screen: title, intro film, then the painted menu with its living scenery. It stays behind all menu windows,
// and the story fades out of it and back into it. CGame drives it; the windows that open over it without a screen of
// their own (play menu, end of the game, extras, notices) get their frames from here.
//
// The sources are cut by task: MainMenu (life, frame, hosted windows), MainMenuButtons, MainMenuIntro (title, film,
// logo).
class CMainMenu : public kvtgame::CGUIForm
{
public:
    enum EPhase : int
    {
        Title = 0,
        IntroStarts = 2,
        IntroPlays = 3,
        IntroFades = 4, // the menu shows through the film
        Returning = 5,  // the intro is over, or the player comes back from another screen
        Shown = 6
    };

    CMainMenu();

    using kvtgame::CGUIForm::Load;
    int32_t Load(const std::wstring& file, unsigned flags) override;
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int ReInitLayout() override;
    void ReLoadTexts() override;

    void PrepareScreen(); // once, when all windows are loaded: the title begins
    void SetPhase(EPhase phase) { Phase = phase; }
    EPhase GetPhase() const { return Phase; }
    int Show();
    void UpdateGreeting();
    void WarmUpScenery(); // it is loaded and moving already when it comes into view

    int UpdateBackground(float dt, kvtgame::CMouseCursor* cursor); // title, intro and logo; 0: the menu is shown
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;  // scenery, buttons and hosted windows
    int Render() override;

private:
    static constexpr float IntroEnd = 10.2f; // seconds: the length of the film

    struct SLoaderComponent // a piece of the title screen: a picture, a text or particles
    {
        std::unique_ptr<kvtgame::CBaseGeometryObject> Object;
        bool Pulse = false;

        void Render(float time) const;
    };

    // Title, film, logo
    void LoadTitle(const TiXmlElement* form);
    void LoadLogo(unsigned flags);
    void LoadIntro();
    void UpdateTitle(float dt);
    void StartIntro();
    void UpdateIntro(float dt);
    void SkipIntro();
    void RepeatPress();
    void UpdateGlint(float dt);
    void RenderIntro();
    void RenderLogo();
    void RenderGlint();

    // Buttons
    void AddCommands();
    void Play();
    void LeaveFor(int state);
    void OpenExtras();
    void OpenMoreGames();
    void AskToQuit();
    void HideDeadEnds();
    void CentreBoards();
    void UpdateButtons(float dt);

    // The frame
    void ShowEnding();
    bool UpdateHostedWindow(float dt, kvtgame::CMouseCursor* cursor);
    void RunCheatCommand();
    void RunSceneryAhead();
    void UpdateScenery(float dt, kvtgame::CMouseCursor* cursor);
    std::vector<kvtgame::CBaseObject*> GetPictures();

    CFormCommands Commands;
    EPhase Phase = Title;
    float PhaseTime = 0;     // seconds on the title screen; from the intro on, since its start
    bool PressWaits = false; // for the menu, which was seen but not there yet
    std::vector<SLoaderComponent> LoaderComponents;
    kvtgame::CVideoObject3D IntroVideo;

    CMainMenuAnim Scenery;
    kvtgame::CStaticObject3D Frame, Logo, LogoGlint;
    kvtcore::CTexture StartLine; // the band of light that passes over the logo
    float GlintTimer = 0;        // counts down; the band passes from 1 to 0
    float BoardsShift = 0;       // units in x by which the row has moved to stand in the middle
};

inline CMainMenu* g_pMainMenu = nullptr;
