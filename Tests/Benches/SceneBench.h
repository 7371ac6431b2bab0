#pragma once

#include "Benches/Hand.h"
#include "Engine/Tavo/TestEngine.h"
#include "Logic/LogicDefine.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Render/RenderSystem.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include <gtest/gtest.h>

class CSmallEpisode;

// Everything of SceneBench that does not depend on the scene's class.
class CSceneBench
{
public:
    virtual ~CSceneBench();
    CSceneBench(const CSceneBench&) = delete;
    CSceneBench& operator=(const CSceneBench&) = delete;

    // ---- The story around the scene
    void Set(const wchar_t* key, int value); // logic value of the category "find"
    void Set(const wchar_t* kind, const wchar_t* zone, int value);
    void Open(const wchar_t* kind, const wchar_t* zone); // as a script does it, simple and complex ones
    void Script(const wchar_t* action, std::vector<SBackAction> records, int ret = 1);
    void Script(const SBackActionList& list);
    void WithoutOwner() { Global = true; } // before the first Start: a close-up that an item opens

    // ---- Playing
    void Start();                                      // a visit, up to the first frame with input
    void StartWith(const wchar_t* key, int value = 1); // while this value is 1, as most puzzles need one
    void Leave();                                      // the scene is unloaded; Start goes back into it
    void Run(const wchar_t* action);
    void Step(float seconds);
    void Hover(const CHand::SSpot& spot) { Hand().MoveTo(spot); }
    void Click(const CHand::SSpot& spot) { Hand().Click(spot); }
    void Drag(const CHand::SSpot& from, const CHand::SSpot& to, int frames = 10) { Hand().Drag(from, to, frames); }
    CHand Hand(); // for all other moves
    void Solve(); // plays the Solution of this file

    // ---- What came of it
    int Ran(const wchar_t* action) const;   // how often this name has reached the scene's class; questions do not count
    int Played(const wchar_t* sound) const; // how often
    std::vector<kvtcore::SDraw> Draws();    // of one picture, in their order
    std::vector<std::wstring> Drawn(kvtcore::EDraw kind = kvtcore::EDraw::Plain); // their models; Overlay: what glows
    std::vector<int> DrawnNumbers(const std::wstring& start, const std::wstring& end = {}); // of models named so
    bool Shows(const std::wstring& model);
    int CountProblems();                                                             // warnings and errors in the log
    kvtmath::Vec3 PlaceOf(const CHand::SSpot& spot) { return Hand().PlaceOf(spot); } // in the scene

    CTestEngine& Engine() { return *Services; }
    CBaseBack& Back() { return *Scene; }

protected:
    CSceneBench(const wchar_t* file, const char* description);
    void Play(std::unique_ptr<CBaseBack> scene); // reads its description
    void Count(const std::wstring& action) { Counts[action]++; }

private:
    struct SWorld;
    void WriteContainers() const;
    void Frame();

    std::vector<std::wstring> Sounds; // outlives the service that writes into it
    std::unique_ptr<CTestEngine> Services;
    std::unique_ptr<SWorld> World;
    std::wstring File;
    bool IsBuilt, Global = false;
    CBaseBack* Scene = nullptr;
    std::unique_ptr<CBaseBack> Alone; // the scene, until the episode takes it
    std::unique_ptr<CSmallEpisode> Episode;
    std::map<std::wstring, int, SLessNoCase> Counts;
};

// Plays a scene or a close-up for a new player, without panel and window, and without the lists of the story. It stands
// in a small episode, a close-up over its owner, and every frame is drawn. Only a full scene with a description of the
// test stands alone: that is for the scene core itself.
//
//   SceneBench<CRegion_14_1> board(L"Back_14_reg_1.xml");     over its own files, as the build has made them
//
//   SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects>   over a description of the test: what stands in <Back>.
//       <Object NameModel="F_Key" TriangleModel="TF_Key"/>    Without containers of the test (Engine().Write before
//       </Objects><Logic>                                     the first Start) every object is 40 by 40 and has a
//       <Simple Kind="find" Name="Key" Triangle="TF_Key"/>    place of its own
//       </Logic>)");
template <class Class> class SceneBench : public CSceneBench
{
public:
    explicit SceneBench(const wchar_t* file, const char* description = nullptr) : CSceneBench(file, description)
    {
        Play(std::make_unique<SCounting>(*this));
    }

    Class* operator->() { return static_cast<Class*>(&Back()); }
    Class& operator*() { return static_cast<Class&>(Back()); }

private:
    struct SCounting : Class
    {
        explicit SCounting(SceneBench& bench) : Bench(bench) {}
        int OnActionEvent(Str name, int type) override
        {
            if (type != RunType::Ask)
            {
                Bench.Count(name);
            }
            return Class::OnActionEvent(name, type);
        }
        SceneBench& Bench;
    };
};

// A damaged scene: of its objects only these are left. It must be played to an end all the same, and the log must tell
// what is missing.
template <class Class> class DamagedBench : public SceneBench<Class>
{
public:
    DamagedBench(const wchar_t* file, const std::string& objects)
        : SceneBench<Class>(file, ("<Objects>" + objects + "</Objects>").c_str())
    {}
    ~DamagedBench() override
    {
        EXPECT_GT(this->CountProblems(), 0);
        this->Engine().Log().Clear();
    }
};
