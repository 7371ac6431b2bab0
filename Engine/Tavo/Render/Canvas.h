#pragma once

#include <cstdint>
#include <vector>

namespace kvtcore {

// The picture in the making, as large as the window. It has its own memory, since software renderers draw twice as fast
// where there is no depth buffer: only the draws that need one get it.
class CCanvas
{
public:
    CCanvas() = default;
    ~CCanvas();
    CCanvas(const CCanvas&) = delete;
    CCanvas& operator=(const CCanvas&) = delete;

    void Begin(int width, int height); // black
    // The next draws go here, with or without the depth buffer. True: this is a change, which may have altered the
    // driver's depth state.
    bool Use(bool depth);
    std::vector<uint32_t> Read(); // 0xAARRGGBB, rows from the top
    void Show();                  // copies the picture into the window

private:
    void Resize(int width, int height);
    void Free();

    unsigned Frames[2] = {0, 0}; // without and with depth
    unsigned Color = 0, Depth = 0;
    int Width = 0, Height = 0;
    int Used = -1; // one of the frames
    bool DepthIsClear = false;
};

}
