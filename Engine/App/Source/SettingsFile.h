#pragma once

#include <string>
#include <vector>

// What the program remembers for itself in "gameini.xml": volumes, display, language, last player. Made on the stack
// for one command; each change is on the disk when the setter returns.
class SettingsFile
{
public:
    SettingsFile(); // an unreadable file counts as empty

    void SetString(const std::wstring& section, const std::wstring& key, const std::wstring& value);
    void SetFloat(const std::wstring& section, const std::wstring& key, float value);
    void SetInt(const std::wstring& section, const std::wstring& key, int value);

    std::wstring GetString(const std::wstring& section, const std::wstring& key,
                           const std::wstring& missing = L"") const;
    float GetFloat(const std::wstring& section, const std::wstring& key, float missing) const;
    int GetInt(const std::wstring& section, const std::wstring& key, int missing) const;

private:
    struct SValue
    {
        std::wstring Section, Key, Value;
    };

    const SValue* Find(const std::wstring& section, const std::wstring& key) const; // without case
    void Save() const;

    std::vector<SValue> Values;
};
