#pragma once

#include "Interface/WindowKit/TextNotice.h"

// Greets the first and the last page of the Returning Engine's book. Whoever opens it pauses the story; CGame steps it
// and goes on when it has closed.
class CCongratulationsMenu : public CTextNotice
{};

inline CCongratulationsMenu* g_pCongratulationsMenu = nullptr;
