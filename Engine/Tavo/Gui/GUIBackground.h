#pragma once

#include "Tavo/Gui/GUIBaseObject.h"

namespace kvtgame {

// A picture in a form. It can be clicked like every widget.
class CGUIBackground : public CGUIBaseObject
{
private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
};

}
