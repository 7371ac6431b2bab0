#include "Tavo/Render/DrawQueue.h"

#include "Tavo/Core/Log.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <functional>
#include <string>

#include <epoxy/gl.h>

namespace kvtcore {
namespace {

constexpr const char* VertexSource = R"(
layout(location = 0) in vec3 Place;
layout(location = 1) in vec4 Color;
layout(location = 2) in vec2 Uv;
layout(location = 3) in vec2 SecondUv;
uniform mat4 Camera;
out vec4 Tint;
out vec2 At;
out vec2 SecondAt;

void main()
{
    gl_Position = Camera * vec4(Place, 1);
    Tint = vec4(Color.rgb * Color.a, Color.a);
    At = Uv;
    SecondAt = SecondUv;
}
)";

// Colours of pictures and vertices are multiplied by their alpha. The plain shader does nothing but multiply: software
// renderers have a faster way for that.
constexpr const char* PlainSource = R"(
in vec4 Tint;
in vec2 At;
uniform sampler2D Picture;
out vec4 Result;

void main()
{
    Result = texture(Picture, At) * Tint;
}
)";

// Join holds the shares of picture, picture x colour and silhouette x colour.
constexpr const char* JoinSource = R"(
in vec4 Tint;
in vec2 At;
in vec2 SecondAt;
uniform sampler2D Picture;
uniform vec3 Join;
uniform float Cut;
#ifdef SECOND
uniform sampler2D SecondPicture;
uniform float SecondAlpha;
#endif
out vec4 Result;

void main()
{
    vec4 picture = texture(Picture, At);
    float alpha = picture.a * Tint.a;
    vec3 joined = picture.rgb * (Join.x * Tint.a + Join.y * Tint.rgb) + picture.a * Join.z * Tint.rgb;
    Result = vec4(min(joined, alpha), alpha);
#ifdef SECOND
    vec4 second = texture(SecondPicture, SecondAt);
    Result *= mix(second, second.aaaa, SecondAlpha);
#endif
    if (Result.a <= Cut)
        discard;
}
)";

// By EDepthWrite: nothing is cut off; what is fully transparent; what is less than half opaque.
constexpr float CutOf[] = {-1, 0, 0.499f};

constexpr float JoinOf[][3] = {{0, 1, 0}, {1, 0, 1}, {0, 0, 1}};

bool UsesDepth(const SDrawState& state)
{
    return state.DepthTest || state.DepthWrite != EDepthWrite::None;
}

int ProgramOf(const SDrawState& state)
{
    const bool plain = state.Join == EJoin::Multiply && state.DepthWrite == EDepthWrite::None;
    return state.Second != ESecond::None ? 2 : plain ? 0 : 1;
}

GLuint CompileShader(GLenum kind, const char* defines, const char* source)
{
    const GLuint shader = glCreateShader(kind);
    const char* parts[] = {"#version 330 core\n", defines, source};
    glShaderSource(shader, 3, parts, nullptr);
    glCompileShader(shader);
    return shader;
}

// From the window to this picture, which is as large as the view.
void CopyView(const CDrawQueue::SArea& area, const CCanvas::SPart& part, GLuint picture)
{
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, picture);
    GLint width = 0, height = 0;
    glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_WIDTH, &width);
    glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_HEIGHT, &height);
    if (width != area.ViewWidth || height != area.ViewHeight)
    {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, area.ViewWidth, area.ViewHeight, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
    }
    const int left = (area.Width - area.ViewWidth) / 2, bottom = (area.Height - area.ViewHeight) / 2;
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, part.Left - left, part.Bottom - bottom, part.Left, part.Bottom,
                        part.Right - part.Left, part.Top - part.Bottom);
}

const void* Offset(size_t bytes)
{
    return reinterpret_cast<const void*>(bytes);
}

}

bool CDrawQueue::SCall::NeedsDepth() const
{
    return ClearDepth || UsesDepth(State);
}

CDrawQueue::CDrawQueue() = default;

CDrawQueue::~CDrawQueue()
{
    for (const SProgram& program : Programs)
    {
        glDeleteProgram(program.Id);
    }
    glDeleteTextures(GLsizei(Freed.size()), Freed.data());
    glDeleteTextures(1, &White);
    glDeleteSamplers(4, Samplers);
    glDeleteBuffers(2, Buffers);
    glDeleteVertexArrays(1, &VertexArray);
}

bool CDrawQueue::Init()
{
    if (!MakeProgram(Programs[0], "", PlainSource) || !MakeProgram(Programs[1], "", JoinSource) ||
        !MakeProgram(Programs[2], "#define SECOND\n", JoinSource))
    {
        return false;
    }
    glGenVertexArrays(1, &VertexArray);
    glBindVertexArray(VertexArray);
    glGenBuffers(2, Buffers);
    glBindBuffer(GL_ARRAY_BUFFER, Buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Buffers[1]);
    constexpr GLsizei stride = sizeof(SQueuedVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, Offset(offsetof(SQueuedVertex, Place)));
    glVertexAttribPointer(1, GL_BGRA, GL_UNSIGNED_BYTE, GL_TRUE, stride, Offset(offsetof(SQueuedVertex, Color)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, stride, Offset(offsetof(SQueuedVertex, U)));
    glVertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, stride, Offset(offsetof(SQueuedVertex, SecondU)));
    for (GLuint attribute = 0; attribute < 4; ++attribute)
    {
        glEnableVertexAttribArray(attribute);
    }

    glGenSamplers(4, Samplers);
    for (int i = 0; i < 4; ++i)
    {
        // Without the clamp faint specks of the opposite edge show around a picture.
        const GLint wrap = i & 1 ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glSamplerParameteri(Samplers[i], GL_TEXTURE_WRAP_S, wrap);
        glSamplerParameteri(Samplers[i], GL_TEXTURE_WRAP_T, wrap);
        glSamplerParameteri(Samplers[i], GL_TEXTURE_MIN_FILTER, i & 2 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
        glSamplerParameteri(Samplers[i], GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glSamplerParameterf(Samplers[i], GL_TEXTURE_LOD_BIAS, -0.5f); // rather crisp than soft
    }

    const uint32_t white = 0xFFFFFFFF;
    glGenTextures(1, &White);
    glBindTexture(GL_TEXTURE_2D, White);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, &white);
    SetCamera({});
    return glGetError() == GL_NO_ERROR;
}

bool CDrawQueue::MakeProgram(SProgram& program, const char* defines, const char* fragments)
{
    const GLuint shaders[] = {CompileShader(GL_VERTEX_SHADER, defines, VertexSource),
                              CompileShader(GL_FRAGMENT_SHADER, defines, fragments)};
    program.Id = glCreateProgram();
    for (const GLuint shader : shaders)
    {
        glAttachShader(program.Id, shader);
    }
    glLinkProgram(program.Id);
    for (const GLuint shader : shaders)
    {
        glDeleteShader(shader);
    }
    GLint linked = 0;
    glGetProgramiv(program.Id, GL_LINK_STATUS, &linked);
    if (!linked)
    {
        std::string log(2000, '\0');
        GLsizei length = 0;
        glGetProgramInfoLog(program.Id, GLsizei(log.size()), &length, log.data());
        LogError(L"The graphics driver refuses the shader: %s", kvt::FromUtf8(std::string_view(log.data(), length)));
        return false;
    }
    program.Camera = glGetUniformLocation(program.Id, "Camera");
    program.Join = glGetUniformLocation(program.Id, "Join");
    program.Cut = glGetUniformLocation(program.Id, "Cut");
    program.SecondAlpha = glGetUniformLocation(program.Id, "SecondAlpha");
    glUseProgram(program.Id);
    glUniform1i(glGetUniformLocation(program.Id, "Picture"), 0);
    glUniform1i(glGetUniformLocation(program.Id, "SecondPicture"), 1);
    return true;
}

void CDrawQueue::Begin(const SArea& area)
{
    Vertices.clear();
    Triangles.clear();
    Calls.clear();
    Area = area;
    Canvas.Begin(area.Width, area.Height);
    glViewport((area.Width - area.ViewWidth) / 2, (area.Height - area.ViewHeight) / 2, area.ViewWidth, area.ViewHeight);
}

void CDrawQueue::End()
{
    DropNeedlessDepth();
    MergeCalls();
    Flush();
}

std::vector<uint32_t> CDrawQueue::Read()
{
    End();
    return Canvas.Read();
}

void CDrawQueue::SetCamera(const kvtmath::Mat4& viewProjection)
{
    if (Cameras.empty() || !(Cameras.back() == viewProjection))
    {
        Cameras.push_back(viewProjection);
    }
}

void CDrawQueue::ClearDepth()
{
    Calls.emplace_back().ClearDepth = true;
}

CDrawQueue::SRoom CDrawQueue::Add(SDrawState state, size_t vertices, size_t triangleCorners)
{
    state.Camera = int(Cameras.size()) - 1;
    if (Calls.empty() || Calls.back().ClearDepth || !(Calls.back().State == state))
    {
        Calls.push_back({state, Triangles.size()});
    }
    Calls.back().Count += triangleCorners;

    const size_t base = Vertices.size(), first = Triangles.size();
    Vertices.resize(base + vertices);
    Triangles.resize(first + triangleCorners);
    return {Vertices.data() + base, Triangles.data() + first, uint32_t(base)};
}

void CDrawQueue::Flush()
{
    if (!Calls.empty())
    {
        glBindVertexArray(VertexArray);
        glBindBuffer(GL_ARRAY_BUFFER, Buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(Vertices.size() * sizeof(SQueuedVertex)), Vertices.data(),
                     GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(Triangles.size() * sizeof(uint32_t)), Triangles.data(),
                     GL_STREAM_DRAW);
        glEnable(GL_BLEND);
    }
    const SDrawState* previous = nullptr;
    for (auto call = Calls.begin(); call != Calls.end(); ++call)
    {
        if (call->NeedsDepth() != Canvas.HasDepth())
        {
            const auto end = std::find_if_not(call, Calls.end(), std::mem_fn(&SCall::NeedsDepth));
            call->NeedsDepth() ? Canvas.BeginDepth(FindPart({call, end})) : Canvas.EndDepth();
            previous = nullptr;
        }
        if (call->ClearDepth)
        {
            Canvas.ClearDepth();
            previous = nullptr;
            continue;
        }
        if (call->State.Blend == EBlend::Brighten)
        {
            CopyView(Area, FindPart({call, 1}), call->State.Picture[0]);
            previous = nullptr;
        }
        Apply(call->State, previous);
        glDrawElements(GL_TRIANGLES, GLsizei(call->Count), GL_UNSIGNED_INT, Offset(call->First * sizeof(uint32_t)));
        previous = &call->State;
    }
    if (Canvas.HasDepth())
    {
        Canvas.EndDepth();
    }
    Calls.clear();
    Vertices.clear();
    Triangles.clear();
    Cameras = {Cameras.back()};
    glDeleteTextures(GLsizei(Freed.size()), Freed.data());
    Freed.clear();
}

void CDrawQueue::Finish()
{
    End();
    glFinish();
    Canvas.Free();
    // A software renderer lets go of the pictures in a frame only when the next one begins.
    Canvas.Begin(Area.Width, Area.Height);
    glFinish();
}

CCanvas::SPart CDrawQueue::FindPart(std::span<const SCall> calls) const
{
    float left = 1, bottom = 1, right = -1, top = -1; // the view reaches from -1 to 1
    for (const SCall& call : calls)
    {
        const float* camera = Cameras[size_t(call.State.Camera)].m;
        for (size_t i = call.First; i < call.First + call.Count; ++i)
        {
            const kvtmath::Vec3& place = Vertices[Triangles[i]].Place;
            const auto project = [&](int row) {
                return place.x * camera[row] + place.y * camera[row + 4] + place.z * camera[row + 8] + camera[row + 12];
            };
            const float distance = project(3); // 1 everywhere unless the camera sees in perspective
            if (!(distance > 0))
            {
                return {0, 0, Area.Width, Area.Height};
            }
            left = std::fmin(left, project(0) / distance);
            right = std::fmax(right, project(0) / distance);
            bottom = std::fmin(bottom, project(1) / distance);
            top = std::fmax(top, project(1) / distance);
        }
    }
    if (left > right)
    {
        return {}; // nothing is drawn
    }
    const auto toPixels = [](float place, int view, int window) {
        return float((window - view) / 2) + (std::clamp(place, -1.f, 1.f) + 1) / 2 * float(view);
    };
    return {int(std::floor(toPixels(left, Area.ViewWidth, Area.Width))),
            int(std::floor(toPixels(bottom, Area.ViewHeight, Area.Height))),
            int(std::ceil(toPixels(right, Area.ViewWidth, Area.Width))),
            int(std::ceil(toPixels(top, Area.ViewHeight, Area.Height)))};
}

// Depth that no later draw tests need not be written. Frames without such tests, that is nearly all of them, are drawn
// faster and with fewer calls.
void CDrawQueue::DropNeedlessDepth()
{
    bool tested = false;
    for (auto call = Calls.rbegin(); call != Calls.rend(); ++call)
    {
        tested = tested && !call->ClearDepth;
        if (!tested && call->State.DepthWrite == EDepthWrite::Visible)
        {
            call->State.DepthWrite = EDepthWrite::None;
        }
        tested = tested || call->State.DepthTest;
    }
}

void CDrawQueue::MergeCalls()
{
    size_t last = 0;
    for (size_t i = 1; i < Calls.size(); ++i)
    {
        const bool same = !Calls[last].ClearDepth && !Calls[i].ClearDepth && Calls[last].State == Calls[i].State;
        if (same)
        {
            Calls[last].Count += Calls[i].Count;
        }
        else
        {
            Calls[++last] = Calls[i];
        }
    }
    Calls.resize(Calls.empty() ? 0 : last + 1);
}

// Sets what differs from the previous call; null: everything.
void CDrawQueue::Apply(const SDrawState& state, const SDrawState* previous)
{
    const SProgram& program = Programs[ProgramOf(state)];
    const bool newProgram = !previous || ProgramOf(*previous) != ProgramOf(state);
    if (newProgram)
    {
        glUseProgram(program.Id);
    }
    if (newProgram || previous->Camera != state.Camera)
    {
        glUniformMatrix4fv(program.Camera, 1, GL_FALSE, Cameras[size_t(state.Camera)].m);
    }
    if (newProgram || previous->Join != state.Join)
    {
        glUniform3fv(program.Join, 1, JoinOf[int(state.Join)]);
    }
    if (newProgram || previous->DepthWrite != state.DepthWrite)
    {
        const GLboolean colored = state.DepthWrite != EDepthWrite::Mask;
        glUniform1f(program.Cut, CutOf[int(state.DepthWrite)]);
        glDepthMask(state.DepthWrite != EDepthWrite::None);
        glColorMask(colored, colored, colored, colored);
    }
    if (!previous || previous->Blend != state.Blend)
    {
        // Under light bright colours keep their hue and their drawing. What brightens is the picture below once more,
        // in the colour of the light: so the dark stays dark, too.
        const bool covers = state.Blend == EBlend::Cover;
        const GLenum source = covers ? GL_ONE : GL_ONE_MINUS_DST_COLOR,
                     below = covers ? GL_ONE_MINUS_SRC_ALPHA : GL_ONE;
        glBlendFunc(source, below);
    }
    if (!previous || previous->DepthTest != state.DepthTest || previous->DepthWrite != state.DepthWrite)
    {
        // With the test switched off depth would not be written.
        (UsesDepth(state) ? glEnable : glDisable)(GL_DEPTH_TEST);
        glDepthFunc(state.DepthTest ? GL_LEQUAL : GL_ALWAYS);
    }
    BindPicture(0, state, previous);
    if (state.Second != ESecond::None)
    {
        glUniform1f(program.SecondAlpha, state.Second == ESecond::Alpha ? 1.f : 0.f);
        BindPicture(1, state, nullptr);
    }
}

void CDrawQueue::BindPicture(int stage, const SDrawState& state, const SDrawState* previous)
{
    if (!previous || previous->Picture[stage] != state.Picture[stage])
    {
        glActiveTexture(GL_TEXTURE0 + GLenum(stage));
        glBindTexture(GL_TEXTURE_2D, state.Picture[stage] ? state.Picture[stage] : White);
    }
    if (!previous || previous->Repeat[stage] != state.Repeat[stage] || previous->MipMaps != state.MipMaps)
    {
        const int mipMaps = stage == 0 && state.MipMaps ? 2 : 0;
        glBindSampler(GLuint(stage), Samplers[mipMaps + (state.Repeat[stage] ? 1 : 0)]);
    }
}

void CDrawQueue::FreePicture(unsigned id)
{
    Freed.push_back(id);
}

bool CDrawQueue::IsWaiting(unsigned id) const
{
    return std::ranges::any_of(
        Calls, [id](const SCall& call) { return call.State.Picture[0] == id || call.State.Picture[1] == id; });
}

}
