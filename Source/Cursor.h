#pragma once

namespace kvtgame {
class CMouseCursor;
}

// The player's pointer, as it is handed down through a frame. Null: whoever is stepped takes no input now.
using Cursor = kvtgame::CMouseCursor*;
