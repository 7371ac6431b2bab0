#pragma once

// Effects that a class steps and draws by itself. Those that are missing take no part.

template <class... E> void UpdateAll(float dt, E*... effects)
{
    ((effects ? void(effects->Update(dt, nullptr)) : void()), ...);
}

template <class... E> void RenderAll(E*... effects)
{
    ((effects ? void(effects->Render()) : void()), ...);
}
