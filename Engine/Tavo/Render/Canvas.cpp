#include "Tavo/Render/Canvas.h"

#include <algorithm>

#include <epoxy/gl.h>

namespace kvtcore {
namespace {

constexpr GLuint Window = 0;

void CopyPart(const CCanvas::SPart& part, GLuint from, GLuint to)
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glBlitFramebuffer(part.Left, part.Bottom, part.Right, part.Top, part.Left, part.Bottom, part.Right, part.Top,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, to);
}

}

CCanvas::~CCanvas()
{
    Free();
}

void CCanvas::Free()
{
    glDeleteFramebuffers(1, &Copy);
    glDeleteTextures(1, &Color);
    glDeleteRenderbuffers(1, &Depth);
    Copy = Color = Depth = 0;
}

void CCanvas::Begin(int width, int height)
{
    if (width != Width || height != Height)
    {
        Free();
        Width = width;
        Height = height;
    }
    DepthIsClear = false;
    glBindFramebuffer(GL_FRAMEBUFFER, Window);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

std::vector<uint32_t> CCanvas::Read()
{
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

void CCanvas::BeginDepth(const SPart& part)
{
    if (!Copy)
    {
        MakeCopy();
    }
    Deep = true;
    Part = part;
    CopyPart(Part, Window, Copy);
    if (!DepthIsClear)
    {
        ClearDepth();
    }
}

void CCanvas::EndDepth()
{
    Deep = false;
    CopyPart(Part, Copy, Window);
}

void CCanvas::ClearDepth()
{
    DepthIsClear = true;
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void CCanvas::MakeCopy()
{
    glGenTextures(1, &Color);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, Color);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, Width, Height, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
    glGenRenderbuffers(1, &Depth);
    glBindRenderbuffer(GL_RENDERBUFFER, Depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, Width, Height);

    glGenFramebuffers(1, &Copy);
    glBindFramebuffer(GL_FRAMEBUFFER, Copy);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Color, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, Depth);
}

}
