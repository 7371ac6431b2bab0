#include "Helpers/source/BinaryReader.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Text.h"

#include <algorithm>
#include <bit>
#include <cstring>

static_assert(std::endian::native == std::endian::little);

bool CBinaryReader::Open(const std::wstring& path)
{
    *this = {};
    kvtfile::CFileWinPC file;
    if (!file.OpenFS(path))
    {
        Fail();
        return false;
    }
    Content.resize(file.GetSize());
    Content.resize(file.Read(Content.data(), 1, Content.size()));
    return true;
}

uint8_t CBinaryReader::ReadByte()
{
    uint8_t value = 0;
    Take(&value, sizeof value);
    return value;
}

int32_t CBinaryReader::ReadInt()
{
    int32_t value = 0;
    Take(&value, sizeof value);
    return value;
}

float CBinaryReader::ReadFloat()
{
    float value = 0;
    Take(&value, sizeof value);
    return value;
}

std::wstring CBinaryReader::ReadString(size_t most)
{
    const size_t count = size_t(ReadCount(sizeof(char16_t)));
    std::u16string units(std::min(count, most), u'\0');
    Take(units.data(), units.size() * sizeof(char16_t));
    Position += (count - units.size()) * sizeof(char16_t);
    units.resize(std::min(units.find(u'\0'), units.size())); // some writers pad their texts
    return kvt::FromUtf16(units);
}

int CBinaryReader::ReadCount(size_t elementSize)
{
    const int32_t count = ReadInt();
    if (count < 0 || (count > 0 && elementSize > (Content.size() - Position) / size_t(count)))
    {
        Fail();
        return 0;
    }
    return count;
}

void CBinaryReader::Take(void* to, size_t size)
{
    if (Failed || size > Content.size() - Position)
    {
        Fail();
        return;
    }
    std::memcpy(to, Content.data() + Position, size);
    Position += size;
}

// Nothing after the fault can be trusted: the reader stands at the end from now on.
void CBinaryReader::Fail()
{
    Failed = true;
    Position = Content.size();
}
