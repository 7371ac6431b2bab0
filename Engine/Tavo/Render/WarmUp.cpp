#include "Tavo/Render/WarmUp.h"

#include "Tavo/Render/DrawQueue.h"
#include "Tavo/Render/Picture.h"
#include "Tavo/Render/RenderSystem.h"

#include <vector>

#include <epoxy/gl.h>

namespace kvtcore {
namespace {

// What the driver tells apart in a picture: whether its sides are powers of two, and whether it has mip maps.
struct SSize
{
    int Width, Height;
};
constexpr SSize Sizes[] = {{3, 3}, {4, 4}, {4, 3}, {3, 4}};

struct SCase
{
    SDrawState State;
    bool HasMipMaps = false; // a picture keeps them when it is drawn in its full size again
    size_t SizeCount = 2;    // of Sizes; states that are seldom used make do with the usual ones
};

constexpr SCase Cases[] = {
    {.SizeCount = 4},
    {.HasMipMaps = true, .SizeCount = 4},
    {.State = {.MipMaps = true}, .HasMipMaps = true, .SizeCount = 4},
    {.State = {.Blend = EBlend::Light}, .SizeCount = 4},
    {.State = {.Blend = EBlend::Light}, .HasMipMaps = true},
    {.State = {.MipMaps = true, .Blend = EBlend::Light}, .HasMipMaps = true},
    {.State = {.Repeat = {true, false}}},
    {.State = {.Repeat = {true, false}, .Blend = EBlend::Light}},
    {.State = {.Repeat = {false, true}, .Second = ESecond::Multiply, .Blend = EBlend::Light}},
    {.State = {.Join = EJoin::Add}},
    {.State = {.Join = EJoin::Add, .Blend = EBlend::Light}},
    {.State = {.Second = ESecond::Alpha}, .SizeCount = 1},
    {.State = {.DepthWrite = EDepthWrite::Mask, .DepthTest = true}},
    {.State = {.DepthTest = true}},
};

GLuint MakePicture(const SSize& size, bool mipMaps)
{
    const std::vector<uint32_t> clear(size_t(size.Width) * size_t(size.Height));
    GLuint id = 0;
    glGenTextures(1, &id);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, mipMaps ? 1 : 0);
    for (const int level : {0, 1})
    {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, size.Width >> level, size.Height >> level, 0, GL_BGRA,
                     GL_UNSIGNED_BYTE, clear.data());
    }
    return id;
}

void DrawOnce(CDrawQueue& queue, SDrawState state, GLuint picture)
{
    constexpr kvtmath::Vec3 corners[] = {{0, 0, 0}, {2, 0, 0}, {0, 0, 2}};
    state.Picture[0] = picture;
    state.Picture[1] = state.Repeat[1] ? picture : 0;
    const CDrawQueue::SRoom room = queue.Add(state, 3, 3);
    for (uint32_t i = 0; i < 3; ++i)
    {
        room.Vertices[i] = {.Place = corners[i]};
        room.Triangles[i] = room.Base + i;
    }
    queue.Flush();
}

}

void WarmUpDrawing(const std::function<bool()>& afterEach)
{
    CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || !render->GetQueue())
    {
        return;
    }
    CDrawQueue& queue = *render->GetQueue();
    render->BeginFrame(); // one that is never shown
    // The picture of what lies below a light is as large as the view, and stays: making it takes most of a frame.
    DrawOnce(queue, {.Blend = EBlend::Brighten}, render->GetPictures().GetBelow());
    for (const SCase& usual : Cases)
    {
        for (const SSize& size : std::span(Sizes, usual.SizeCount))
        {
            const GLuint picture = MakePicture(size, usual.HasMipMaps);
            DrawOnce(queue, usual.State, picture);
            queue.FreePicture(picture);
            if (!afterEach())
            {
                return;
            }
        }
    }
}

}
