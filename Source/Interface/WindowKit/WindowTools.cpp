#include "Interface/WindowKit/WindowTools.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/Mislya.h"
#include "Tavo/Render/RenderSystem.h"

#include <tinyxml.h>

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

std::unique_ptr<kvtgame::CMislya> LoadThought(const TiXmlElement* component, unsigned flags)
{
    const TiXmlElement* element = kvt::FirstChildElementUpper(component, "Mislya");
    if (!element)
    {
        return nullptr;
    }
    auto bubble = std::make_unique<kvtgame::CMislya>();
    if (bubble->Load(element, flags) < 0)
    {
        kvtcore::LogError(L"Load mislya.");
        return nullptr;
    }
    return bubble;
}

void ShowThought(kvtgame::CMislya& bubble, const std::wstring& text)
{
    bubble.Stop();
    bubble.GenMislya(text, 1, 8, 980);
    bubble.SetPosition3D({0, 0, -374});
    bubble.StartMislya(0.05f);
}
