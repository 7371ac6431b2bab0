#pragma once

#include "Cursor.h"

namespace kvtgame {
class CStaticObject3D;
}

// The panel's arrow at the lower edge leads out of map, diary and the Engine's room, too. True: the cursor is on it,
// and has become `arrow`.
bool PointsAtWayBack(Cursor cursor, kvtgame::CStaticObject3D* arrow);
