#pragma once

// Automatic play, for long tests and for developers: 0 off; with any other value windows, panel and dialogs press their
// own buttons. 5 watches dialogs and films to their end, 2 and 5 hide the hint effects, 3 ends with the next scene.
inline int g_AutoPlayMode = 0;
