#pragma once

#include "Tavo/Gui/GUIBaseObject.h"

namespace kvtgame {

// Shows its picture from the left up to the progress. Windows also read bars of their own, without a form.
class CGUIProgressBar : public CGUIBaseObject
{
public:
    void SetProgress(float t) { Picture.SetPart(t); } // 0 to 1

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
};

}
