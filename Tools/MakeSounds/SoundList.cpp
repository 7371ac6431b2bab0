#include "MakeSounds/SoundList.h"

#include "Support/ChildProcess.h"

#include <set>

#include <strings.h>
#include <tinyxml.h>

namespace {
bool IsCalled(const TiXmlElement& element, const char* name)
{
    return strcasecmp(element.Value(), name) == 0;
}

std::string ReadText(const TiXmlElement& element, const char* name)
{
    for (const TiXmlAttribute* attribute = element.FirstAttribute(); attribute; attribute = attribute->Next())
        if (strcasecmp(attribute->Name(), name) == 0)
            return attribute->Value();
    return {};
}

SSoundRecipe ReadSound(const TiXmlElement& sound)
{
    SSoundRecipe recipe{.Sound = ReadText(sound, "Name"), .File = ReadText(sound, "File"), .Row = sound.Row()};
    recipe.Notes = ReadText(sound, "Notes");
    recipe.Loop = std::atof(ReadText(sound, "Loop").c_str());
    if (recipe.File.empty())
        recipe.File = recipe.Sound + ".ogg";
    for (const TiXmlElement* layer = sound.FirstChildElement(); layer; layer = layer->NextSiblingElement())
        if (IsCalled(*layer, "Layer"))
            recipe.Layers.push_back(SplitWords(ReadText(*layer, "Make")));

    Words make = SplitWords(ReadText(sound, "Make"));
    if (recipe.IsReadyFile() && !make.empty())
        recipe.Layers.push_back(std::move(make));
    else
        recipe.Effects = std::move(make);
    return recipe;
}

bool IsEndless(const Words& layer)
{
    return layer[0] == "synth" && (layer.size() < 2 || layer[1].find_first_of(".0123456789") != 0);
}

std::string FindFault(const SSoundRecipe& recipe)
{
    if (recipe.Sound.empty())
        return "has no name";
    if (recipe.File.find_first_of("/\\") != std::string::npos)
        return "its file is made beside the list and cannot name a folder";
    if (!recipe.Notes.empty() && !recipe.Layers.empty())
        return "is made of notes or of layers, not of both";
    if (recipe.Loop != 0 && (recipe.Notes.empty() || !(recipe.Loop >= 1 && recipe.Loop <= 600)))
        return "Loop is the length of its Notes, from 1 to 600 seconds";
    if (recipe.Loop != 0 && recipe.File.ends_with(".ogg"))
        return "a loop needs a File ending in .flac: ogg changes the edges a little, and the seam would click";
    for (const Words& layer : recipe.Layers)
    {
        if (layer.empty())
            return "a layer has no recipe";
        if (IsEndless(layer))
            return "synth needs a length, or it never ends";
    }
    return {};
}
}

std::optional<std::vector<SSoundRecipe>> ReadSoundList(const std::filesystem::path& list, std::ostream& errors)
{
    TiXmlDocument document;
    if (!document.LoadFile(list.c_str(), TIXML_ENCODING_UTF8))
    {
        errors << list.string() << ':' << document.ErrorRow() << ": " << document.ErrorDesc() << '\n';
        return std::nullopt;
    }
    const TiXmlElement* root = document.RootElement();
    if (!root || !IsCalled(*root, "Sounds"))
    {
        errors << list.string() << ": is no list of sounds\n";
        return std::nullopt;
    }

    std::vector<SSoundRecipe> recipes;
    std::set<std::string> names, files;
    bool good = true;
    for (const TiXmlElement* element = root->FirstChildElement(); element; element = element->NextSiblingElement())
    {
        SSoundRecipe recipe = ReadSound(*element);
        std::string fault = FindFault(recipe);
        if (fault.empty() && !names.insert(recipe.Sound).second)
            fault = "is listed twice";
        if (fault.empty() && !recipe.IsReadyFile() && !files.insert(recipe.File).second)
            fault = "another sound makes " + recipe.File + " already";
        if (!fault.empty())
        {
            errors << list.string() << ':' << recipe.Row << ": sound \"" << recipe.Sound << "\": " << fault << '\n';
            good = false;
        }
        if (!recipe.IsReadyFile())
            recipes.push_back(std::move(recipe));
    }
    if (!good)
        return std::nullopt;
    return recipes;
}
