#include "Tavo/Render/Canvas.h"

#include <algorithm>
#include <initializer_list>

#include <epoxy/gl.h>

namespace kvtcore {

CCanvas::~CCanvas()
{
    Free();
}

void CCanvas::Free()
{
    glDeleteFramebuffers(2, Frames);
    glDeleteTextures(1, &Color);
    glDeleteRenderbuffers(1, &Depth);
}

void CCanvas::Begin(int width, int height)
{
    if (width != Width || height != Height)
    {
        Resize(width, height);
    }
    Use(false);
    DepthIsClear = false;
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void CCanvas::Resize(int width, int height)
{
    Free();
    Width = width;
    Height = height;
    glGenTextures(1, &Color);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, Color);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
    glGenRenderbuffers(1, &Depth);
    glBindRenderbuffer(GL_RENDERBUFFER, Depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);

    glGenFramebuffers(2, Frames);
    for (const int depth : {0, 1})
    {
        glBindFramebuffer(GL_FRAMEBUFFER, Frames[depth]);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Color, 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth ? Depth : 0);
    }
    Used = -1;
}

bool CCanvas::Use(bool depth)
{
    if (Used == int(depth))
    {
        return false;
    }
    Used = int(depth);
    glBindFramebuffer(GL_FRAMEBUFFER, Frames[Used]);
    if (depth && !DepthIsClear)
    {
        DepthIsClear = true;
        glDepthMask(GL_TRUE);
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    return true;
}

std::vector<uint32_t> CCanvas::Read()
{
    Use(false);
    std::vector<uint32_t> pixels(size_t(Width) * size_t(Height));
    glReadPixels(0, 0, Width, Height, GL_BGRA, GL_UNSIGNED_BYTE, pixels.data());
    for (int row = 0; row < Height / 2; ++row) // the first one is the lowest
    {
        const auto upper = pixels.begin() + ptrdiff_t(row) * Width;
        std::swap_ranges(upper, upper + Width, pixels.end() - ptrdiff_t(row + 1) * Width);
    }
    std::ranges::for_each(pixels, [](uint32_t& pixel) { pixel |= 0xFF000000; });
    return pixels;
}

void CCanvas::Show()
{
    Use(false);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    Used = -1;
}

}
