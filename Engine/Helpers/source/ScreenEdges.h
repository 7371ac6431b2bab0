#pragma once

namespace kvtgame {
class CBaseGeometryObject;
}

// Forms are drawn for 1024 by 768 units; where the view shows more, what stood at an edge goes with it. Moves the
// object from its saved place outwards, by the factors times the extra width and height of one side. An axis on which
// it stands within 50 units of the centre stays as it is.
void AlignToScreenEdges(kvtgame::CBaseGeometryObject* object, float factorX, float factorZ);
