#include "Interface/WindowKit/WindowTools.h"

#include "Tavo/Gui/Mislya.h"
#include "Tavo/Render/RenderSystem.h"

bool Clicked(kvtgame::CGUIBaseObject* button, float dt, kvtgame::CMouseCursor* cursor)
{
    if (!button)
    {
        return false;
    }
    button->Update(dt, cursor);
    if (!(button->GetEvent() & kvtgame::CGUIBaseObject::EventClick))
    {
        return false;
    }
    button->ClearState();
    return true;
}

void PinToEdge(kvtgame::CBaseGeometryObject* object, int signX, int signZ)
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (object && render)
    {
        const float x = (render->GetViewWidth() - 1024) / 2 * float(signX);
        const float z = (render->GetViewHeight() - 768) / 2 * float(signZ);
        object->SetPosition3D(object->GetSavePos() + kvtmath::Vec3{x, 0, z});
    }
}

void ShowThought(kvtgame::CMislya& bubble, const std::wstring& text)
{
    bubble.Stop();
    bubble.GenMislya(text, 1, 8, 980);
    bubble.SetPosition3D({0, 0, -374});
    bubble.StartMislya(0.05f);
}
