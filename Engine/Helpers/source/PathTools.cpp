#include "Helpers/source/PathTools.h"

#include "Tavo/Core/Text.h"

#include <algorithm>

namespace {

bool IsSeparator(wchar_t c)
{
    return c == L'\\' || c == L'/';
}

}

SPathParts SplitPath(const std::wstring& path)
{
    const size_t separator = path.find_last_of(L"\\/");
    const size_t name = separator == std::wstring::npos ? 0 : separator + 1;
    const size_t dot = path.rfind(L'.');
    const size_t end = dot == std::wstring::npos || dot < name ? path.size() : dot;
    return {path.substr(0, name), path.substr(name, end - name), path.substr(end)};
}

void AppendPath(std::wstring& path, const std::wstring& part, wchar_t separator)
{
    if (path.empty())
    {
        path = part;
        return;
    }
    while (!path.empty() && IsSeparator(path.back()))
    {
        path.pop_back();
    }
    const auto begin = std::find_if_not(part.begin(), part.end(), IsSeparator);
    path += separator;
    path.append(begin, part.end());
}

void NormalizePath(std::wstring& path, wchar_t from, wchar_t to)
{
    const size_t begin = path.find_first_not_of(L" \t");
    if (begin == std::wstring::npos)
    {
        path.clear();
        return;
    }
    std::wstring result;
    for (wchar_t c : path.substr(begin, path.find_last_not_of(L" \t") - begin + 1))
    {
        c = c == from ? to : c;
        const size_t length = result.size();
        const bool pairAllowed = length == 1 || (length > 1 && result[length - 2] == L':');
        if (c != to || result.empty() || result.back() != to || pairAllowed)
        {
            result += c;
        }
    }
    path = result;
}

void NormalizePathLower(std::wstring& path, wchar_t from, wchar_t to)
{
    NormalizePath(path, from, to);
    path = kvt::ToLower(path);
}
