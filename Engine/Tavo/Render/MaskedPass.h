#pragma once

namespace kvtcore {

// Masked drawing: it begins here and ends with the block. Masks come first, drawn with RenderTruncateTexture; where
// one is opaque, the content drawn after it with a smaller y is hidden.
class CMaskedPass
{
public:
    CMaskedPass();
    ~CMaskedPass();
    CMaskedPass(const CMaskedPass&) = delete;
    CMaskedPass& operator=(const CMaskedPass&) = delete;
};

}
