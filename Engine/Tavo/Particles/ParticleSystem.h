#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"

#include <memory>
#include <string>
#include <vector>

namespace kvtgame {

class CTriangleObject3D;

// Many effects at once, each spread over the area of a hit mesh: the sparkles over the places of a scene that are worth
// a look. The game panel makes such systems and lends them to the scene on show, which adds an emitter for each place
// and switches it on and off. As an object of a scene it is one effect over one mesh.
class CParticleSystem : public CBaseGeometryObject
{
public:
    CParticleSystem();
    ~CParticleSystem() override;

    using CBaseGeometryObject::Load;
    // The properties Path and NameTriangle.
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;

    // Its id; -1: no such effect. It is off. The area's placement counts as it is now.
    int AddEmiter(const std::wstring& effect, const CTriangleObject3D& area);
    void DelEmiter(int id); // living particles end
    void SetEmiterState(int id, bool on);
    void Clear(); // no emitters, no particles

private:
    struct SArea;
    SArea* FindArea(int id);

    std::vector<std::unique_ptr<SArea>> Areas;
    int NextId = 0;
};

}
