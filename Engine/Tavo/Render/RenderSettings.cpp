#include "Tavo/Render/RenderSettings.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Core/Xml.h"

#include <tinyxml.h>

namespace kvtcore {
namespace {

template <class T> struct SWord
{
    const wchar_t* Word;
    T Value;
};

constexpr SWord<EJoin> Joins[] = {{L"Multiply", EJoin::Multiply}, {L"Add", EJoin::Add}};
constexpr SWord<EBlend> Blends[] = {
    {L"Alpha", EBlend::Cover}, {L"Light", EBlend::Light}, {L"Brighten", EBlend::Brighten}};
constexpr SWord<ESecond> Seconds[] = {
    {L"None", ESecond::None}, {L"Multiply", ESecond::Multiply}, {L"Alpha", ESecond::Alpha}};

template <class T, size_t N>
void ReadWord(const TiXmlElement* element, const char* name, const SWord<T> (&words)[N], T& value)
{
    std::wstring text;
    if (!kvt::Read(element, name, text))
    {
        return;
    }
    const SWord<T>* found = kvt::FindIf(words, [&](const auto& word) { return kvt::EqualNoCase(word.Word, text); });
    if (!found)
    {
        LogError(L"Render settings know no %s \"%s\"", kvt::FromUtf8(name), text);
        return;
    }
    value = found->Value;
}

}

int32_t CRenderSettings::Load(const std::wstring& file)
{
    TiXmlDocument document;
    if (!kvt::LoadXml(document, file))
    {
        LogError(L"Render settings %s cannot be read", file);
        return KVT_FAIL;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(document.RootElement(), "Setting"))
    {
        SRenderSetting setting;
        kvt::Read(element, "Name", setting.Name);
        ReadWord(element, "Colour", Joins, setting.Join);
        ReadWord(element, "Blend", Blends, setting.Blend);
        ReadWord(element, "Second", Seconds, setting.Second);
        kvt::Read(element, "Wrap", setting.Wrap);
        kvt::Read(element, "WrapSecond", setting.WrapSecond);
        const int32_t known = FindKnown(setting.Name);
        (known < 0 ? Settings.emplace_back() : Settings[size_t(known)]) = setting;
    }
    return 0;
}

int32_t CRenderSettings::FindKnown(const std::wstring& name) const
{
    return kvt::IndexOf(Settings, name, &SRenderSetting::Name);
}

int32_t CRenderSettings::Find(const std::wstring& name) const
{
    const int32_t id = FindKnown(name);
    if (id < 0 && !name.empty() && !Settings.empty() && Unknown.insert(name).second)
    {
        LogError(L"There is no render setting %s", name);
    }
    return id;
}

const SRenderSetting& CRenderSettings::Get(int32_t id) const
{
    return id >= 0 && size_t(id) < Settings.size() ? Settings[size_t(id)] : Default;
}

}
