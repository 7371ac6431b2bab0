#pragma once

#include "Tavo/Math/Math.h"
#include "Tavo/Render/Canvas.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace kvtcore {

// How picture and colour are joined.
enum class EJoin : uint8_t
{
    Multiply,  // picture x colour
    Add,       // rgb = picture + colour, alpha = picture x colour
    Silhouette // the picture's alpha in the colour
};

enum class ESecond : uint8_t
{
    None,
    Multiply, // colour and alpha x second picture
    Alpha     // alpha x second picture's alpha
};

// How a draw is laid over what lies below.
enum class EBlend : uint8_t
{
    Cover,
    Light,   // fills up what is missing to white
    Brighten // shines on it: what is dark stays dark
};

enum class EDepthWrite : uint8_t
{
    None,
    Visible, // where it is not fully transparent
    Mask     // where it is at least half opaque, and no colour
};

// What one draw call uses. Draws with equal states that follow each other become one call.
struct SDrawState
{
    unsigned Picture[2] = {0, 0}; // names on the graphics card; 0: white
    bool Repeat[2] = {false, false};
    bool MipMaps = false; // of the first picture
    EJoin Join = EJoin::Multiply;
    ESecond Second = ESecond::None;
    EDepthWrite DepthWrite = EDepthWrite::None;
    EBlend Blend = EBlend::Cover;
    bool DepthTest = false;
    int Camera = 0;
    bool operator==(const SDrawState&) const = default;
};

struct SQueuedVertex
{
    kvtmath::Vec3 Place;
    uint32_t Color;
    float U, V;
    float SecondU, SecondV;
};

// The draws of one frame on their way to the graphics card: they are collected, and sent with one upload.
class CDrawQueue
{
public:
    CDrawQueue();
    ~CDrawQueue();
    CDrawQueue(const CDrawQueue&) = delete;
    CDrawQueue& operator=(const CDrawQueue&) = delete;

    bool Init(); // false: the context cannot draw
    struct SArea
    {
        int Width, Height;         // of the window, in pixels
        int ViewWidth, ViewHeight; // what is drawn into, in its middle
    };
    void Begin(const SArea& area); // black
    void End();                    // the picture is complete in the window
    void Finish();                 // the same, waits for it, and begins a black one: freed pictures need no memory now
    std::vector<uint32_t> Read();  // the same, and gives it: 0xAARRGGBB, rows from the top
    void SetCamera(const kvtmath::Mat4& viewProjection);
    void ClearDepth();

    // Room for a draw, to be filled at once: the numbers in `triangles` count from `base`.
    struct SRoom
    {
        SQueuedVertex* Vertices;
        uint32_t* Triangles;
        uint32_t Base;
    };
    SRoom Add(SDrawState state, size_t vertices, size_t triangleCorners);
    void Flush(); // sends what waits

    void FreePicture(unsigned id);     // as soon as no waiting draw needs it
    bool IsWaiting(unsigned id) const; // a draw with this picture has not been sent yet

private:
    struct SCall
    {
        SDrawState State = {};
        size_t First = 0, Count = 0; // triangle corners
        bool ClearDepth = false;
        bool NeedsDepth() const;
    };
    struct SProgram
    {
        unsigned Id = 0;
        int Camera = -1, Join = -1, Cut = -1, SecondAlpha = -1; // places of the uniforms
    };

    bool MakeProgram(SProgram& program, const char* defines, const char* fragments);
    void DropNeedlessDepth();
    void MergeCalls();                                           // neighbours that have become equal
    CCanvas::SPart FindPart(std::span<const SCall> calls) const; // in which they draw
    void Apply(const SDrawState& state, const SDrawState* previous);
    void BindPicture(int stage, const SDrawState& state, const SDrawState* previous);

    std::vector<SQueuedVertex> Vertices;
    std::vector<uint32_t> Triangles;
    std::vector<SCall> Calls;
    std::vector<kvtmath::Mat4> Cameras;
    std::vector<unsigned> Freed;

    SArea Area = {};
    CCanvas Canvas;
    SProgram Programs[3]; // plain, every way to join, the same with two pictures
    unsigned VertexArray = 0, Buffers[2] = {0, 0};
    unsigned Samplers[4] = {0, 0, 0, 0}; // + 1 repeats, + 2 with mip maps
    unsigned White = 0;
};

}
