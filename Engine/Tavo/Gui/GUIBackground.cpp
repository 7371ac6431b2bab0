#include "Tavo/Gui/GUIBackground.h"

namespace kvtgame {

std::unique_ptr<CGUIBaseObject> CGUIBackground::Copy() const
{
    return std::make_unique<CGUIBackground>(*this);
}

}
