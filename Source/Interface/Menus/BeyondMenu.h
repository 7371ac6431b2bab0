#pragma once

#include "Interface/WindowKit/TextNotice.h"

// Explains fidgets and overdue things when the player finds her first one, and praises her for the last. Whoever opens
// it pauses the story; CGame steps it and goes on when it has closed.
class CBeyondMenu : public CTextNotice
{};

inline CBeyondMenu* g_pBeyondMenu = nullptr;
