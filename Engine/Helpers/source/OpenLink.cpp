#include "Helpers/source/OpenLink.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"
#include "Tavo/Core/Text.h"

#include <SDL.h>
#include <filesystem>

namespace {

bool Open(const std::string& address)
{
    return SDL_OpenURL(address.c_str()) == 0;
}

bool Refuse(const std::wstring& target)
{
    kvtcore::LogWarning(L"Refused to open %s", target);
    return false;
}

}

bool IsWebLink(const std::wstring& target)
{
    const std::wstring start = kvt::ToLower(target.substr(0, 8));
    return start.starts_with(L"http://") || start == L"https://";
}

bool OpenWebLink(const std::wstring& target)
{
    return IsWebLink(target) ? OpenLink(target) : Refuse(target);
}

bool OpenLink(const std::wstring& target)
{
    const std::string address = kvt::ToUtf8(target);
    if (IsWebLink(target))
    {
        return Open(address);
    }
    std::error_code error;
    const std::filesystem::path folder = std::filesystem::canonical(kvt::ToPath(address), error);
    if (error || !std::filesystem::is_directory(folder, error))
    {
        return Refuse(target);
    }
    return Open(folder.string());
}
