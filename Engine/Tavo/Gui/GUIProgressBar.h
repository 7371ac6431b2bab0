#pragma once

#include "Tavo/Gui/GUIBaseObject.h"

namespace kvtgame {

// Shows its picture from the left up to the progress. Windows also read bars of their own, without a form.
class CGUIProgressBar : public CGUIBaseObject
{
public:
    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;

    void SetProgress(float t); // 0 to 1
    float GetProgress() const { return Progress; }

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;

    float Progress = 1;
};

}
