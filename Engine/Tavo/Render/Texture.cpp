#include "Tavo/Render/Texture.h"

#include "Tavo/Core/Result.h"
#include "Tavo/Render/Picture.h"

namespace kvtcore {

const std::wstring& CTexture::GetName() const
{
    static const std::wstring none;
    return Picture ? Picture->GetFile() : none;
}

void CTexture::Load(unsigned flags)
{
    if (!Picture || !(flags & KVT_LM_TEXTURES))
    {
        return;
    }
    if (flags & KVT_LM_MIPMAPS) // else they are made with the first draw that makes it much smaller
    {
        Picture->Prepare();
        Picture->MakeMipMaps();
    }
    else
    {
        CPictureBatch::Load(Picture);
    }
}

void CTexture::UnLoad(unsigned flags)
{
    if (Picture && (flags & KVT_LM_TEXTURES))
    {
        Picture->Drop();
    }
}

void CTexture::Release()
{
    Picture.reset();
}

bool CTexture::GetPixels(std::vector<uint32_t>& argb, int& width, int& height) const
{
    CPixels pixels;
    if (!Picture || Picture->GetFile().empty() || !ReadPixels(Picture->GetFile(), pixels))
    {
        return false;
    }
    argb.assign(pixels.GetArgb().begin(), pixels.GetArgb().end());
    width = pixels.GetWidth();
    height = pixels.GetHeight();
    return true;
}

void CTexture::SetPixels(std::span<const uint32_t> argb, int width, int height)
{
    if (!Picture || !Picture->GetFile().empty())
    {
        Picture = std::make_shared<CPicture>(L""); // a file's picture stays what it is for its other holders
    }
    Picture->Write(argb, width, height);
}

}
