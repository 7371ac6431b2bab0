#include "Tavo/Render/MaskedPass.h"

#include "Tavo/Render/RenderSystem.h"

namespace kvtcore {

CMaskedPass::CMaskedPass()
{
    if (CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        render->SetDepthMode(true, true);
    }
}

CMaskedPass::~CMaskedPass()
{
    if (CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        render->SetDepthMode(false, false);
    }
}

}
