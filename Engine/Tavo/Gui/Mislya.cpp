#include "Tavo/Gui/Mislya.h"

namespace kvtgame {

void CMislya::GenMislya(const std::wstring& text, EAlignH alignH, EAlignV alignV, float maxLength)
{
    SetText(text, maxLength);
    SetAnchor(alignH, alignV);
}

}
