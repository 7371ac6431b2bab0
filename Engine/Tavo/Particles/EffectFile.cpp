/*
 * Turns the XML description of a particle effect into plain settings, one set for each Emiter
 * element. LoadEffectFile empties the result, opens the document and sends each element through
 * ReadLook for picture and colours, then ReadFlight for births and motion. Values that are absent
 * keep the defaults of SEmiterSettings. A missing picture or render setting is only logged, while
 * an unreadable document or one without emitters makes the load fail.
 */
#include "Tavo/Particles/EffectFile.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <tinyxml.h>

namespace ParticleEngine {

namespace {

// One number is both limits.
bool ReadRange(const TiXmlElement* element, std::string_view name, SRange& range)
{
    constexpr wchar_t separators[] = L" \t\r\n,";
    std::wstring text;
    if (!kvt::Read(element, name, text))
    {
        return false;
    }
    // For "10, 20" from is 0, gap is 2 and to is 4, so the limits are 10 and 20. For "5" both gap
    // and to are npos, and 5 serves twice. Blank text returns false and leaves the range as it
    // was.
    const size_t from = text.find_first_not_of(separators);
    const size_t gap = text.find_first_of(separators, from);
    const size_t to = text.find_first_not_of(separators, gap);
    if (from == std::wstring::npos)
    {
        return false;
    }
    range.From = kvt::ToFloat(text.substr(from, gap - from));
    range.To =
        to == std::wstring::npos ? range.From : kvt::ToFloat(text.substr(to, text.find_first_of(separators, to) - to));
    return true;
}

void ReadPair(const TiXmlElement* element, std::string_view name, kvtmath::Vec3& value) // "x z"
{
    // The present x and z go in as the default and survive a missing attribute. A single number
    // sets both, and y always ends as zero.
    SRange pair{value.x, value.z};
    ReadRange(element, name, pair);
    value = {pair.From, 0, pair.To};
}

void ReadColors(const TiXmlElement* element, SEmiterSettings& emiter)
{
    kvt::ReadColor(element, "Color", emiter.Color);
    // Must follow the reading of Color: without a ColorEnd the particle keeps its hue and fades
    // out, as 0xFFFF8000 ends at 0x00FF8000.
    emiter.ColorEnd = emiter.Color & 0x00FFFFFF;
    kvt::ReadColor(element, "ColorEnd", emiter.ColorEnd);
}

void ReadLook(const TiXmlElement* element, const std::wstring& path, unsigned flags, SEmiterSettings& emiter)
{
    std::wstring texture, settings;
    kvt::Read(element, "Texture", texture);
    kvt::Read(element, "Render", settings);
    kvt::Read(element, "Frames", emiter.Frames);
    // CEmiter::Render divides by the number of frames, so it may not fall below one.
    emiter.Frames = std::max(emiter.Frames, 1);
    ReadColors(element, emiter);

    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render)
    {
        return;
    }
    if (render->LoadTextureFile(texture, emiter.Texture, flags) < 0)
    {
        kvtcore::LogError(L"Particle effect %s: no picture %s", path, texture);
    }
    if (!settings.empty())
    {
        emiter.RenderSettings = render->FindRenderSettings(settings);
        if (emiter.RenderSettings < 0)
        {
            kvtcore::LogWarning(L"Particle effect %s: no render setting %s", path, settings);
        }
    }
}

void ReadFlight(const TiXmlElement* element, SEmiterSettings& emiter)
{
    kvt::Read(element, "Rate", emiter.Rate);
    kvt::Read(element, "Time", emiter.Time);
    kvt::Read(element, "Width", emiter.Width);
    kvt::Read(element, "Height", emiter.Height);
    kvt::Read(element, "Radius", emiter.Radius);
    ReadRange(element, "Life", emiter.Life);
    ReadRange(element, "Angle", emiter.Angle);
    ReadRange(element, "Speed", emiter.Speed);
    ReadRange(element, "Size", emiter.Size);
    ReadRange(element, "Turn", emiter.Turn);
    // Whether SizeEnd was given has to be remembered: without it each particle dies at the size it
    // picked at birth, which no fixed range could express.
    emiter.KeepsSize = !ReadRange(element, "SizeEnd", emiter.SizeEnd);

    ReadPair(element, "Place", emiter.Place);
    ReadPair(element, "Force", emiter.Force);
}

}

float SRange::Pick() const
{
    // Equal limits return exactly that value and use up no random number. Reversed limits work
    // too.
    return From == To ? From : From + (To - From) * kvt::RandomUnit();
}

bool LoadEffectFile(SEffectFile& effect, const std::wstring& path, unsigned flags)
{
    effect = {};
    TiXmlDocument document;
    if (!kvt::LoadXml(document, path + L".xml"))
    {
        kvtcore::LogError(L"Load particle effect %s", path);
        return false;
    }
    const TiXmlElement* root = kvt::FirstChildElementUpper(&document, "Effect");
    kvt::Read(root, "Start", effect.Start);
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Emiter"))
    {
        SEmiterSettings& emiter = effect.Emiters.emplace_back();
        ReadLook(element, path, flags, emiter);
        ReadFlight(element, emiter);
    }
    if (effect.Emiters.empty())
    {
        kvtcore::LogError(L"Particle effect %s has no emitter", path);
    }
    return !effect.Emiters.empty();
}

}
