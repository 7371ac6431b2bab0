#pragma once

#include "Engine/Tavo/TestEngine.h"
#include "Logic/LogicDefine.h"
#include "Regions/BaseRegion.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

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

    // ---- Playing
    void Start(); // a visit, up to the first frame with input
    void Leave(); // the scene is unloaded; Start goes back into it
    void Run(const wchar_t* action);
    void Step(float seconds);
    void Hover(const wchar_t* mesh); // one frame
    void Click(const wchar_t* mesh); // on the middle of a hit mesh
    void Click(const kvtmath::Vec3& at);
    void Drag(const kvtmath::Vec3& from, const kvtmath::Vec3& to, int frames = 10);
    int Ran(const wchar_t* action) const; // how often this name has reached the scene's class; questions do not count

    kvtmath::Vec3 PlaceOf(const wchar_t* mesh); // its middle on the screen
    CTestEngine& Engine() { return *Services; }
    CBaseBack& Back() { return *Played; }

protected:
    CSceneBench(const wchar_t* file, const char* description);
    void Play(std::unique_ptr<CBaseBack> scene); // reads its description
    void Count(const std::wstring& action) { Counts[action]++; }

private:
    struct SWorld;
    void WriteContainers() const;
    void Frame();

    std::unique_ptr<CTestEngine> Services;
    std::unique_ptr<SWorld> World;
    std::wstring File;
    std::unique_ptr<CBaseBack> Played;
    std::map<std::wstring, int, SLessNoCase> Counts;
};

// Plays a scene or a close-up without graphics, panel and episode, for a new player.
//
//   SceneBench<CRegion_14_1> board(L"Back_14_reg_1.xml");     over its own files, as the build has made them
//
//   SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects>   over a description of the test: what stands in <Back>.
//       <Object NameModel="F_Key" TriangleModel="TF_Key"/>    Without containers of the test (Engine().Write before
//       </Objects><Logic>                                     the first Start) every object is 40 by 40 and has a
//       <Simple Kind="find" Name="Key" Triangle="TF_Key"/>    place of its own
//       </Logic>)");
template <class Scene> class SceneBench : public CSceneBench
{
public:
    explicit SceneBench(const wchar_t* file, const char* description = nullptr) : CSceneBench(file, description)
    {
        Play(std::make_unique<SCounting>(*this));
    }

    Scene* operator->() { return static_cast<Scene*>(&Back()); }
    Scene& operator*() { return static_cast<Scene&>(Back()); }

private:
    struct SCounting : Scene
    {
        explicit SCounting(SceneBench& bench) : Bench(bench) {}
        int OnActionEvent(Str name, int type) override
        {
            if (type != RunType::Ask)
            {
                Bench.Count(name);
            }
            return Scene::OnActionEvent(name, type);
        }
        SceneBench& Bench;
    };
};
