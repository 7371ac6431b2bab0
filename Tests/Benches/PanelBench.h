#pragma once

#include "Engine/Tavo/TestEngine.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"

#include <memory>
#include <string>
#include <vector>

// Plays the game panel, with its form and pictures as the build has made them, in a small story of its own. The room
// has a scoop to find and a place for it, a lock, a book that is carried to its stand, a mop with its place, a shelf of
// hidden objects and a way back; its close-up "Drawer" has a place for "Item1". The tables know these items, "Item1" to
// "Item60", of which the ninth and the last belong to a minigame, "Gear" in pieces, "Box", which opens a close-up, and
// "Ladder", which leads to the attic.
class CPanelBench
{
public:
    using Vec3 = kvtmath::Vec3;

    struct SOptions
    {
        int Width = 0, Height = 0;        // of a window, for pictures; 0: none
        std::string Scripts;              // further lists of the room
        std::string DrawerScripts;        // the lists of its close-up "Drawer.xml"
        std::vector<std::string> Without; // files of the panel that are missing
    };

    static constexpr Vec3 Scoop{-300, 0, 200}, ScoopPlace{-200, 0, 200}, Lock{-100, 0, 200};
    static constexpr Vec3 Book{0, 0, 200}, Stand{200, 0, 200}, Mop{300, 0, 200}, MopPlace{400, 0, 200};
    static constexpr Vec3 Fidget{-400, 0, 200}, Poster{-300, 0, 300}, Nothing{0, 0, -100}, LowerEdge{200, 0, -375};
    static constexpr Vec3 Heap{-400, 0, 300}, Drawer{200, 0, 300};
    static constexpr int HiddenCount = 17; // the first two share a word, so one word has to wait for a line
    static Vec3 Hidden(int number) { return {-450 + 50 * float(number), 0, 50}; }

    CPanelBench();
    explicit CPanelBench(const SOptions& options);
    ~CPanelBench();

    CGamePanel* operator->() const { return g_pGamePanel; }
    const SPanelParts& Parts() const { return g_pGamePanel->GetParts(); }
    CBaseEpisod& Episode() const { return *g_pGamePanel->GetEpisod(); }
    CTestEngine& Engine() const { return *Services; }

    // A list that counts how often it runs, for SOptions::Scripts.
    static std::string Counting(const std::string& action);
    static int CountRuns() { return TempPlayer.GetPredmetCount(L"Count"); }

    void Give(const std::wstring& item, int count = 1, int total = 0, const wchar_t* origin = L"");
    void GiveMany(int count);               // from "Item1" on
    void OpenShelf();                       // with its word list
    void ShowTip(const std::wstring& name); // of the tutorial, in the box of the scenes
    const SPanelItem* FindInInventory(const std::wstring& name) const;
    Vec3 SlotOf(const std::wstring& item) const { return g_pGamePanel->GetItemScreenPos(item); }
    Vec3 PlaceOf(const wchar_t* widget) const; // its middle
    int CountPlayed(const wchar_t* sound) const;

    void Frame();
    void Run(float seconds);
    void Move(const Vec3& point);
    void Click(const Vec3& point);
    void RightClick();
    void Take(const std::wstring& item); // calls the board into view and clicks on the item
    STestPicture Picture();

private:
    struct SGame;

    std::vector<std::wstring> Sounds;
    std::unique_ptr<CTestEngine> Services;
    std::unique_ptr<SGame> Game;
};
