/*
 * Collects descriptions of animations from XML files in one list and finds them by name. Register
 * only reads the descriptions and loads no models; whoever asks Find for one does that.
 */
#include "Tavo/Animation/ModelAnimationManager.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <tinyxml.h>

namespace kvtgame {

namespace {

constexpr int MostModels = 1000; // of one animation, whatever its file asks for

}

int32_t CModelAnimationManager::Register(const std::wstring& file)
{
    const auto isFile = [&](const std::wstring& known) { return kvt::EqualNoCase(known, file); };
    if (std::ranges::any_of(Files, isFile))
    {
        return 0;
    }
    TiXmlDocument document;
    if (!kvt::LoadXml(document, file))
    {
        kvtcore::LogError(L"Load animations %s", file);
        return KVT_FAIL;
    }
    // Noted only once it has been read, so a file that failed can be registered again, while a
    // known one is skipped.
    Files.push_back(file);
    const TiXmlElement* root = kvt::FirstChildElementUpper(&document, "Animations");
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Animation"))
    {
        SModelAnimation& animation = Animations.emplace_back();
        kvt::Read(element, "Name", animation.Name);
        kvt::Read(element, "FileModel", animation.FileModel);
        kvt::Read(element, "Model", animation.Model);
        kvt::Read(element, "Count", animation.Count);
        kvt::Read(element, "Speed", animation.Speed);
        // Limits only the upper end; with zero or less the loop from 1 to Count loads nothing.
        animation.Count = std::min(animation.Count, MostModels);
        // Written as a negation so that NaN is caught along with zero and negative speeds; players
        // divide by this value.
        if (!(animation.Speed > 0))
        {
            animation.Speed = SModelAnimation().Speed;
        }
    }
    return 0;
}

const SModelAnimation* CModelAnimationManager::Find(const std::wstring& name) const
{
    return kvt::Find(Animations, name, &SModelAnimation::Name);
}

}
