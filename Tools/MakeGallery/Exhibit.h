#pragma once

#include "MakeGallery/Layers.h"
#include "Sources/Xml.h"

class CCanvas;

struct SSize
{
    int Width = 0, Height = 0;
};

// One entry of a gallery's list: a picture in each of the list's sizes, or a piece of music. Whatever fails throws.
class CExhibit
{
public:
    CExhibit(Xml entry, const std::filesystem::path& content, const std::filesystem::path& results);

    const std::string& GetName() const { return Name; }
    const std::vector<SSize>& GetSizes() const { return Sizes; }
    std::string GetPictureName(SSize size) const;

    std::string DescribeIngredients() const; // equal for two exhibits that come out equal, wherever their files lie
    void Make(const std::filesystem::path& folder) const;

private:
    std::string Setting(const char* attribute, const char* missing = "") const; // its own, else that of the list
    bool IsOfScene() const { return IsCalled(Entry, "Scene"); }
    Box ReadArea() const;
    CCanvas Draw(const std::filesystem::path& folder) const;

    Xml Entry;
    std::string Name;
    std::vector<SSize> Sizes;
    std::vector<SLayer> Layers; // of a scene
    std::filesystem::path File; // of all else
};
