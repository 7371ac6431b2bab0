#pragma once

#include "Tavo/Math/Math.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace kvtcore {
class CLogCapture;
struct SDraw;
}
namespace kvtgame {
class CMouseCursor;
}

// A picture that was drawn off-screen.
struct STestPicture
{
    int Width = 0, Height = 0;
    float Scale = 1;              // pixels for one unit
    std::vector<uint32_t> Pixels; // 0xAARRGGBB, rows from the top

    uint32_t At(float x, float z) const;                // the pixel at this point of the view, in units from its centre
    void Save(const std::filesystem::path& file) const; // PNG, for looking at it
};

// What is drawn meanwhile, in its order: all of it, or only the names of models and the texts.
std::vector<kvtcore::SDraw> GetDraws(const std::function<void()>& render);
std::vector<std::wstring> GetDrawn(const std::function<void()>& render);

void PrintProblems(const kvtcore::CLogCapture& log); // its warnings and errors, to the error stream

// All services of the engine layer over a folder of the test, with seed 1. There is no sound device, and no window
// unless the test asks for one. Forms, windows and scenes are played through it: write their files, load them, then
// move, click and type. Each of these runs the given frame as often as a player's hand would take.
//
// What the engine logs meanwhile is in Log(); warnings and errors also go to the error stream in the end.
class CTestEngine
{
public:
    using Frame = std::function<void()>; // updates what is tested, by FrameTime
    static constexpr float FrameTime = 0.016f;

    struct WithWindow // for tests of pixels: a real OpenGL context
    {
        int Width = 1024, Height = 768;
    };

    explicit CTestEngine(const std::wstring& name); // the name shows in the folder's
    CTestEngine(const std::wstring& name, WithWindow window);
    // Over the data folders of a built game, which are only read.
    CTestEngine(const std::wstring& name, const std::filesystem::path& game);
    ~CTestEngine();

    // Data files, as paths below the data folders: L"Data\\Level\\Back_1.xml". A bare name goes to Data. The engine
    // reads some files only once (containers, pictures), so write them before they are loaded.
    void Write(const std::wstring& path, std::string_view content);
    void WritePicture(const std::wstring& path, int width, int height, uint32_t argb);              // one colour
    void WritePicture(const std::wstring& path, int width, int height, std::vector<uint32_t> argb); // PNG
    void SetLanguage(const std::wstring& code); // reads its texts anew; "en" at first
    const std::filesystem::path& GetFolder() const;

    void Step(float dt = FrameTime);                                 // begins a frame
    void Run(float seconds, const Frame& frame);                     // frame by frame
    void Move(const kvtmath::Vec3& point, const Frame& frame = {});  // one frame
    void Press(const Frame& frame = {}, int button = 0);             // one frame
    void Release(const Frame& frame = {}, int button = 0);           // one frame
    void Click(const kvtmath::Vec3& point, const Frame& frame = {}); // a frame each for move, press and release
    void Key(int code, const Frame& frame = {});                     // a frame each for press and release
    void Type(const std::wstring& text, const Frame& frame = {});    // one frame

    STestPicture Draw(const Frame& render); // one picture; needs the window

    kvtgame::CMouseCursor* Cursor() const;
    kvtcore::CLogCapture& Log() const;

private:
    struct SServices;
    std::unique_ptr<SServices> Services;
};
