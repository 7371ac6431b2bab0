#pragma once

#include "Interface/Windows/HintMenu.h"
#include "Levels/SceneKit/Scene.h"
#include "Regions/BaseRegion.h"

#include <functional>
#include <string>
#include <vector>

// The tips for a beginner, each beside what it speaks of. A scene's class lists them in the order in which they are to
// come, and each comes as soon as it is due. Scripts say from when on: each tip has a value of the category "find"
// under its own name, 1 while it is due and 3 when it is done.

struct STip
{
    enum EClickBeside // on anything else than what it speaks of. Things that are only looked at answer all the same
    {
        Refused,    // she sees the tip once more
        OnlyCloses, // the tip goes, and that is all
        Counts      // the tip makes way
    };
    struct STarget // the zone that it speaks of. Its list with this beginning ends the tip
    {
        std::wstring Kind = {}, Zone = {}, MeshPrefix = {}, ListPrefix = L"mc_";
    };
    using FPoint = std::function<kvtmath::Vec3()>;

    std::wstring Name; // also that of its message in the box
    FPoint Point;      // in the view
    CHintMenu::EAlignH AlignH = CHintMenu::Centre;
    CHintMenu::EAlignV AlignV = CHintMenu::Bottom;
    bool WithArrow = true;

    std::function<bool()> When = {}; // besides its value. None: only a script shows it
    std::wstring Value = {};         // where it goes by that of another tip
    float Delay = 0.33f;             // seconds for which it must have been due
    bool Feature = false;            // for whoever wants to hear only of what is special here

    EClickBeside ClickBeside = Refused;
    STarget Target = {};
    std::wstring EndedBy = {};              // a name that sets it done
    std::vector<std::wstring> UsesUp = {};  // values that are done as soon as it shows
    std::wstring Item = {}, OnPutBack = {}; // it goes when this leaves the cursor, and that list runs
};

// ---- For the tables

STip::FPoint At(float x, float z);
STip::FPoint AtCorner(float x, float z); // so far from the lower edge, and from the left one or, negative, the right
STip::FPoint AtItem(Str item, const kvtmath::Vec3& shift = {}); // on the panel
STip::FPoint AtMesh(const CBaseBack& scene, Str mesh, const kvtmath::Vec3& shift);
void SetDone(Str key);
bool IsInHand(Str item);

// Shows the tips of one scene, one at a time. What she has read does not come again, and what a click beside it has
// closed rests until her next visit.
class CTutorial
{
public:
    explicit CTutorial(CBaseBack& scene) : Scene(scene) {}

    void Add(STip tip) { Tips.push_back(std::move(tip)); }

    void Refresh(); // hides the one on show if it is not the next any more
    void Hide();
    void End(Str name); // it is done, and goes if it is on show
    void PlaceAnew();
    std::wstring GetShown() const; // empty: none
    kvtmath::Vec3 GetPoint() const { return Point; }

    // For Tutored
    void Begin();          // a visit
    bool Place(Str name);  // false: she does not want it
    void FollowSwitches(); // she may have changed the options
    void Update(float dt, Cursor cursor);
    bool Allows(Str action); // a name that the scene has heard; it may end a tip
    bool LeavesClickTo(Str kind, Str zone) const;
    void OnRead(Str name); // its own button has closed it
    void OnItemPutBack(Str item);

private:
    struct SSwitches
    {
        int Tutorial = 0, Features = 0, AutoPlay = 0;

        bool operator==(const SSwitches&) const = default;
    };

    const STip* Find(Str name) const;
    const STip* FindNext() const;
    bool IsDue(const STip& tip) const;
    CHintMenu* GetBox() const;
    bool HasRoom() const;
    bool IsReading() const;
    void ShowNext(float dt);
    bool IsClickedBeside(const STip& tip, Cursor cursor) const;
    void Show(const STip& tip);
    void Rest();
    void NoteSwitches();

    CBaseBack& Scene;
    std::vector<STip> Tips;
    std::wstring Shown; // holds only while the scene waits for a tip
    kvtmath::Vec3 Point;
    std::vector<std::wstring> Resting;
    std::wstring Next;
    float DueFor = 0; // seconds, the next one
    SSwitches Seen;
};

// A full scene or a close-up with tips. Scripts run "a_HintReloadTutorial_" with the scene's name when another tip may
// be due than the one on show.
template <class Base> class Tutored : public Base
{
public:
    int OnActionEvent(Str name, int type) override
    {
        RunEvent(name, type, {{L"a_back_start", [this] { InitTutorial(); }}, {Reload, [this] { Tips.Refresh(); }}});
        return type == RunType::Ask || Tips.Allows(name);
    }

    void UpdateLogic(float dt, Cursor cursor) override
    {
        if (this->GetLife() == Base::ELife::Shown)
        {
            Tips.FollowSwitches();
            UpdateTutorial(dt);
            Tips.Update(dt, cursor);
        }
        Base::UpdateLogic(dt, cursor);
    }

    bool TakesClick(EZoneKind kind, Str zone) const override { return Tips.LeavesClickTo(ToWord(kind), zone); }

    int ShowHintText(Str name) override { return Tips.Place(name) ? Base::ShowHintText(name) : 0; }

    void HideHintText(Str name) override
    {
        const std::wstring read = Tips.GetShown(); // empty when the tutorial itself takes it away
        Base::HideHintText(name);
        if (!read.empty())
        {
            Tips.OnRead(read);
        }
    }

    void OnPredmetSelected(Str item) override
    {
        Tips.OnItemPutBack(item);
        Base::OnPredmetSelected(item);
    }

    int ReInitLayout() override
    {
        Base::ReInitLayout();
        Tips.PlaceAnew();
        return 1;
    }

    CTutorial& GetTutorial() { return Tips; }

protected:
    explicit Tutored(const wchar_t* reload) : Reload(reload) {}

    virtual void InitTutorial() { Tips.Begin(); }
    virtual void UpdateTutorial(float /*dt*/) {}

    CTutorial Tips{*this};

private:
    const wchar_t* Reload;
};

// ---- Tips that several scenes have

// "Take it from the panel", and once she holds it, "use it here". Both go by the value of the first.
struct SItemLesson
{
    std::wstring Item, EndedBy, OnPutBack;
    STip Take, Apply; // names and places
};
void AddItemLesson(CTutorial& tips, SItemLesson lesson);

STip HourglassTip(); // an item with a plus can be opened
STip LongShelfTip(); // only its place
