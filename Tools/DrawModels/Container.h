#pragma once

#include "Support/Plane.h"

#include <filesystem>
#include <string>
#include <tinyxml.h>

// A file of models, hit meshes or point sets for the game. Takes places in the drawing's units and writes them in
// those of the scene, where z runs upwards; shapes are written as seen from their pivot.
class CContainer
{
public:
    CContainer(const char* root, double scale) : Root(root), Scale(scale) {}

    TiXmlElement& Add(const char* kind, const std::string& name, Point pivot, double depth);
    void SetRectangle(TiXmlElement& element, const Box& area, Point pivot) const;
    Point ToScene(Point place) const { return {place.x * Scale, -place.y * Scale}; }
    Point ToDrawing(Point place) const { return {place.x / Scale, -place.y / Scale}; }

    bool Save(const std::filesystem::path& file) const; // a container without content makes no file

private:
    TiXmlElement Root;
    double Scale;
};

// Writes nothing for 0: that is what a missing attribute means.
void SetNumber(TiXmlElement& element, const char* attribute, double number);
