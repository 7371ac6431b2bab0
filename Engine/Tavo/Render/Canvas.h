#pragma once

#include <cstdint>
#include <vector>

namespace kvtcore {

// The picture in the making. It grows in the window itself, which has no depth buffer: software renderers draw twice as
// fast without one. The few draws that need depth are made in a copy of the part that they touch.
class CCanvas
{
public:
    struct SPart // pixels of the window, from its lower left corner
    {
        int Left = 0, Bottom = 0, Right = 0, Top = 0;
    };

    CCanvas() = default;
    ~CCanvas();
    CCanvas(const CCanvas&) = delete;
    CCanvas& operator=(const CCanvas&) = delete;

    void Begin(int width, int height); // black
    std::vector<uint32_t> Read();      // 0xAARRGGBB, rows from the top

    // What is drawn between these two may use depth, and shows only in this part. Depth stays until the frame ends.
    void BeginDepth(const SPart& part);
    void EndDepth();
    bool HasDepth() const { return Deep; }
    void ClearDepth();
    void Free(); // the copy, until a draw needs depth again

private:
    void MakeCopy();

    unsigned Copy = 0, Color = 0, Depth = 0; // made when first needed
    int Width = 0, Height = 0;
    SPart Part;
    bool Deep = false, DepthIsClear = false;
};

}
