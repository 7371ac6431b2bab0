#include "Tavo/Render/TextPicture.h"

namespace kvtgame {

void CTextPicture::SetText(const std::wstring& text, const SFontStyle& style, float maxLength)
{
    Text = text;
    Style = style;
    MaxLength = maxLength;
}

void CTextPicture::Render(const kvtmath::Mat4&, uint32_t) const {}

}
