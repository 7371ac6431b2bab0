#pragma once

#include <functional>

namespace kvtcore {

// Drivers translate a shader anew for every state in which it is first used; without a graphics card that takes two
// frames each time. This draws once in each of the usual states, unseen, so that it happens while the program loads.
// `afterEach` may show the progress; false ends it early.
void WarmUpDrawing(const std::function<bool()>& afterEach);

}
