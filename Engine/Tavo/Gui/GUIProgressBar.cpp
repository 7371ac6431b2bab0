#include "Tavo/Gui/GUIProgressBar.h"

namespace kvtgame {

std::unique_ptr<CGUIBaseObject> CGUIProgressBar::Copy() const
{
    return std::make_unique<CGUIProgressBar>(*this);
}

}
