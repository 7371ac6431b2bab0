#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// Reads the binary twins of XML files: episodes, scenes, animations. Numbers are little-endian. A damaged file does no
// harm: beyond its end everything is 0, and the caller asks IsFailed once, at the end.
class CBinaryReader
{
public:
    bool Open(const std::wstring& path); // through the file system
    bool IsFailed() const { return Failed; }

    uint8_t ReadByte();
    int32_t ReadInt();
    float ReadFloat();
    std::wstring ReadString(size_t most = 259); // surplus characters are skipped
    // A count of elements that follow, each of at least this many bytes. Negative, or more than can follow: 0, and
    // the file has failed.
    int ReadCount(size_t elementSize);

private:
    void Take(void* to, size_t size);
    void Fail();

    std::vector<char> Content;
    size_t Position = 0;
    bool Failed = false;
};
