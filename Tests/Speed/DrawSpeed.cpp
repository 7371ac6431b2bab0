// What drawing costs: at most 3 ms of CPU time for 1,200 small models with one picture, at most 4 ms for 300 models
// with 300 pictures, and at most 1.1 times of what the same quads cost with bare OpenGL calls.

#include "Engine/Tavo/TestEngine.h"
#include "Speed/Speed.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

namespace {

constexpr int Side = 24; // of a small model, in units and pixels
constexpr int InRow = 40;

// Numbers run from left to right, 40 to a row. Number 0 stands at -480 and number 39 at 456, so
// with half a side added the row spans -492 to 468 and stays inside the 1024 units of the window's
// width.
float PlaceX(int number)
{
    return float(number % InRow - InRow / 2) * Side;
}

// The integer division gives the row, and row 15 lies at 0. The 1,200 models fill rows 0 to 29,
// from -360 to 336; 300 models fill rows 0 to 7. With more than 1,240 the grid would leave the 768
// units of height.
float PlaceZ(int number)
{
    return float(number / InRow - 15) * Side;
}

std::wstring PictureName(int number)
{
    return kvt::Format(L"dot%d.png", number);
}

// As many small models as the first argument says, in as many pictures as the second one says.
struct SDots
{
    // Needs at least one picture, since the picture of a model is its number modulo that count.
    explicit SDots(const benchmark::State& state) : Models(size_t(state.range(0)))
    {
        const int pictures = int(state.range(1));
        for (int i = 0; i < pictures; ++i)
        {
            // The factor is odd, so the low 24 bits differ for each picture. From i = 254 the
            // product runs past 24 bits, but the top byte is already 0xFF and takes the carry
            // without a change.
            Engine.WritePicture(PictureName(i), Side, Side, 0xFF000000u | uint32_t(i * 0x10305));
        }
        std::wstring container = L"<Models>";
        for (int i = 0; i < int(Models.size()); ++i)
        {
            // With 300 pictures each model has its own, so the picture changes at every model;
            // with one, they all use dot0.png. The name is the plain number, by which the loop
            // below loads the model again.
            container +=
                kvt::Format(L"<Model Name=\"%d\" Picture=\"%s\" X=\"%.0f\" Z=\"%.0f\" Width=\"%d\" Height=\"%d\"/>", i,
                            PictureName(i % pictures), PlaceX(i), PlaceZ(i), Side, Side);
        }
        Engine.Write(L"Dots.KVTM", kvt::ToUtf8(container + L"</Models>"));
        for (size_t i = 0; i < Models.size(); ++i)
        {
            Models[i].LoadModel(L"Dots.KVTM", std::to_wstring(i), 0x10001);
        }
    }

    // Declared before Models, so the window and its context exist before the first model and are
    // still there when the last one is destroyed.
    CTestEngine Engine{L"Speed", CTestEngine::WithWindow{}};
    std::vector<kvtgame::CStaticObject3D> Models;
};

// Writing and loading happen before the loop and are not timed. A round is one whole frame, with
// its beginning and end.
void DrawModels(benchmark::State& state)
{
    SDots dots(state);
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    for (auto _ : state)
    {
        render->BeginFrame();
        for (kvtgame::CStaticObject3D& model : dots.Models)
        {
            model.Render();
        }
        EndFrame();
    }
}

// The least that a program could do for the same picture, in which every model has its own colour and opacity: one
// buffer, and a call for each picture.
class CBareDrawing
{
public:
    // Needs a current OpenGL context. The program, vertex array, buffer and blending stay bound
    // after it, and Draw relies on them without setting them again.
    CBareDrawing(int quads, int pictures) : Quads(quads), Pictures(size_t(pictures))
    {
        const GLuint program = glCreateProgram();
        AddShader(program, GL_VERTEX_SHADER, R"(#version 330 core
layout(location = 0) in vec4 Corner;
layout(location = 1) in vec4 Color;
out vec2 At;
out vec4 Tint;
void main() { At = Corner.zw; Tint = Color; gl_Position = vec4(Corner.x / 512, Corner.y / 384, 0, 1); })");
        AddShader(program, GL_FRAGMENT_SHADER, R"(#version 330 core
in vec2 At;
in vec4 Tint;
uniform sampler2D Picture;
out vec4 Color;
void main() { Color = texture(Picture, At) * Tint; })");
        glLinkProgram(program);
        glUseProgram(program);

        GLuint array = 0, buffer = 0;
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        glGenBuffers(1, &buffer);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(SCorner), nullptr);
        // GL_TRUE scales the four bytes from 0..255 to 0..1, so 0xFFFFFFFF reaches the shader as a
        // tint of 1 that leaves the picture as it is.
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(SCorner),
                              reinterpret_cast<const void*>(offsetof(SCorner, Color)));
        glEnableVertexAttribArray(0);
        glEnableVertexAttribArray(1);

        const std::vector<uint32_t> pixels(Side * Side, 0xFF8040C0);
        glGenTextures(pictures, Pictures.data());
        for (const GLuint picture : Pictures)
        {
            glBindTexture(GL_TEXTURE_2D, picture);
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, Side, Side, 0, GL_BGRA, GL_UNSIGNED_BYTE, pixels.data());
            // The default filter expects mipmaps. Only level 0 is loaded here, so without this
            // line the texture would be incomplete and could not be sampled.
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        }
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        // The size fits the shader's division by 512 and 384: one unit is one pixel, with the
        // origin in the middle of the window.
        glViewport(0, 0, 1024, 768);
    }

    void Draw()
    {
        glClear(GL_COLOR_BUFFER_BIT);
        Corners.clear();
        for (int i = 0; i < Quads; ++i)
        {
            AddQuad(PlaceX(i), PlaceZ(i));
        }
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(Corners.size() * sizeof(SCorner)), Corners.data(), GL_STREAM_DRAW);
        // Vertices for each picture: 6 * 1200 / 1 = 7200, or 6 * 300 / 300 = 6. The quads must
        // divide evenly among the pictures, or the remainder would not be drawn.
        const GLsizei together = 6 * Quads / GLsizei(Pictures.size());
        for (size_t i = 0; i < Pictures.size(); ++i)
        {
            glBindTexture(GL_TEXTURE_2D, Pictures[i]);
            glDrawArrays(GL_TRIANGLES, GLint(i) * together, together);
        }
        SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
        // Waits until the driver has done all the work, so that none of it slips into a later
        // round.
        glFinish();
    }

private:
    // The attribute pointers in the constructor describe this layout: four floats, then the colour
    // at byte 16. A change here must be made there and in the shader's inputs too.
    struct SCorner
    {
        float X, Z, U, V;
        uint32_t Color;
    };

    static void AddShader(GLuint program, GLenum kind, const char* source)
    {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }

    // Two triangles around the centre. Since z points up and v down, v = 0 is the upper edge: for
    // z = -360 it lies at -348, and v = 1 at -372.
    void AddQuad(float x, float z)
    {
        constexpr float half = Side / 2.0f;
        for (const auto& [u, v] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 0}, {1, 1}, {0, 1}})
        {
            Corners.push_back({x - half + float(u * Side), z + half - float(v * Side), float(u), float(v), 0xFFFFFFFF});
        }
    }

    int Quads;
    std::vector<GLuint> Pictures;
    std::vector<SCorner> Corners;
};

void DrawBare(benchmark::State& state)
{
    CTestEngine engine(L"Speed", CTestEngine::WithWindow{}); // for its context
    CBareDrawing drawing(int(state.range(0)), int(state.range(1)));
    for (auto _ : state)
    {
        drawing.Draw();
    }
}

// Both benchmarks take the same cases, so that their rows can be compared one by one. The first
// number arrives as range(0), the second as range(1).
void Cases(benchmark::internal::Benchmark* benchmark)
{
    benchmark->ArgNames({"models", "pictures"})->Args({1200, 1})->Args({300, 300});
    benchmark->Unit(benchmark::kMillisecond);
}
BENCHMARK(DrawModels)->Apply(Cases);
BENCHMARK(DrawBare)->Apply(Cases);

}
