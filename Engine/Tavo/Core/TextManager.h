#pragma once

#include "Tavo/Core/Service.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

class TiXmlElement;

namespace kvtgame {

// Where a text stands: section and key. Read from XML each is cut at 99 characters.
struct SInitInfoKeyText
{
    std::wstring KeyText;  // section
    std::wstring NameText; // key
};

// Attributes KeyText (else `section`) and NameText.
void LoadInitInfoKeyText(SInitInfoKeyText& text, const TiXmlElement* element, const std::wstring& section);
// The same with another attribute in place of NameText.
void LoadKeyText(SInitInfoKeyText& text, const TiXmlElement* element, const std::wstring& section,
                 std::string_view attribute);

// The texts of the current language. Sections and keys compare exactly. A text keeps its address until the next Load.
class CTextManager : public kvt::CService<CTextManager>
{
public:
    CTextManager();
    ~CTextManager();

    int32_t Load(const std::wstring& language);                                              // replaces all texts
    const std::wstring& GetText(const std::wstring& section, const std::wstring& key) const; // empty when missing
    const std::wstring& GetText(const SInitInfoKeyText& text) const { return GetText(text.KeyText, text.NameText); }

private:
    struct STexts;
    std::unique_ptr<STexts> Texts;
};

}

inline kvtgame::CTextManager* CGlobalTextManagerGetInstance()
{
    return kvtgame::CTextManager::Get();
}
