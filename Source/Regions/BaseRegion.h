#pragma once

#include "Levels/BaseBack.h"

class CBaseWindowAnimation;

namespace kvtgame {
class CGUIBaseObject;
}

// A close-up: a drawer, a table top, a puzzle box, shown in a frame over a full scene or, without owner scene, over
// whatever the episode shows. It grows out of the clicked point, closes itself when nothing is left to do, and shrinks
// back. Its opener sets the look, loads and starts it, steps it every frame and acts on the answer.
//
// The sources are cut by task: BaseRegion (life, opening, closing), RegionFrame, RegionActions.
class CBaseRegion : public CBaseBack
{
public:
    // Answers of Update
    enum EResult : int
    {
        Stay = 0,
        Close = 1,       // animated
        CloseAtOnce = 2, // asked for by a script
        Finished = 3     // nothing is left to do: closes after a second
    };
    enum EOpenState : int // its life, as the classes of close-ups ask for it
    {
        Open = 0, // or closed for good
        Opening = 1,
        Started = 2, // grows from where the cursor is in its first frame
        Closing = -1
    };
    static constexpr float BackDimming = 0.7f; // of what lies behind it
    static constexpr float FinishDelay = 1;    // seconds in which the player sees what she has done

    CBaseRegion();
    ~CBaseRegion() override;

    // ---- Hooks
    int InitBack(CBaseEpisod* episode, CBaseBack* owner) override;
    void Release() override;
    int Update(float dt, Cursor cursor) override; // EResult, or what a script has set
    int Render() override;
    int RenderOverlay() override;
    virtual bool MayClose(); // at a click on its button; false: that shuts something inside first

    // ---- Questions, and the player's wish to leave
    int GetOpenState() const;
    float GetOpenAlpha() const { return OpenAlpha; } // it fades as it opens and closes, and all in it
    bool CanInteract() const override;
    float GetViewOffsetY() const override;
    bool IsClosable() const { return Closable && ShowFrame; } // by the player; scripts always can
    bool IsCursorOnCloseButton(Cursor cursor) const;
    std::optional<kvtmath::Vec3> GetCloseButtonPlace() const; // none: it isn't there
    void SetCloseRequest(bool on) { CloseRequest = on; }

private:
    friend class CBaseLevel;
    friend class CBaseEpisod;
    friend class CLogic;
    friend class CRegionHost;
    template <class> friend class SceneInside; // tests

    bool IsRegion() const override { return true; }
    void ResetBack() override;
    int StartBack(int flags) override;             // without StartFull only brings a closed one up to date
    int StartClose(float delay);                   // 0 = refused: it is not open
    bool UpdateOpenClose(float dt, Cursor cursor); // while it closes; false when that has ended
    void CloseNow();                               // its story ends, whatever it is doing; UnLoad follows
    float GetCloseDelay() const;                   // seconds until it begins to shrink
    bool IsAboutToClose() const { return Life == ELife::Closing || CloseResult != 0; }
    bool HasNothingLeft();          // no zone, and nothing by the story's counter
    static void ClearPlayersHand(); // a thing of the scene goes home, an item of the panel stays

    // Look of the next start
    void SetZoneName(Str name) { ZoneName = name; } // the owner's zone that opened it
    const std::wstring& GetZoneName() const { return ZoneName; }
    void SetClosable(bool on) { Closable = on; }
    void SetShowFrame(bool on) { ShowFrame = on; }
    bool GetShowFrame() const { return ShowFrame; }
    void SetRenderOwner(bool on) { RenderOwner = on; } // the owner draws it through RenderOverlay
    bool GetRenderOwner() const { return RenderOwner; }
    // Of the view: it grows from there and shrinks back to it. None: the pointer in its first frame.
    void SetClosePoint(const std::optional<kvtmath::Vec3>& point);
    const kvtmath::Vec3& GetClosePoint() const { return ClosePoint; }

    const SBackActionList* FindAction(Str name) const override;
    int PerformAction(const SBackAction& action, int type) override;
    bool ExecuteCommand(const std::vector<std::wstring>& words) override;

    void ResetLook();
    void EndStory(); // what is carried or waits, "close_region"
    void UpdateOpening(float dt, Cursor cursor);
    bool UpdateCloseButton(float dt, Cursor cursor); // true: closes now
    bool IsCounterUsedUp() const;
    bool IsReadyToFinish();
    void RenderPicture();
    void RenderFrame();
    void RenderDimmer(float factor); // close-ups without owner scene: the level draws it behind them
    void TakePose(float alpha, float scale, const kvtmath::Vec3& place);

    CBaseWindowAnimation* Form = nullptr; // frame; the story logic owns it
    kvtgame::CGUIBaseObject* CloseButton = nullptr;
    float OpenAlpha = 0;
    float OpenAngle = 0; // radians, 0 to pi / 2; negative values delay the closing
    kvtmath::Vec3 ClosePoint;
    bool ClosePointSet = false;
    int CloseResult = 0; // set by a script
    std::wstring ZoneName;
    bool Closable = true, ShowFrame = true, RenderOwner = false, CloseRequest = false;
};
