#pragma once

#include <filesystem>
#include <set>
#include <string>

class CProblems;
class TiXmlDocument;

// Reads a drawing and makes it whole. Where it shows a part of another one (href="Back_4.svg#S_Gate"), that part is
// copied into it with all that the part needs: gradients, filters, other parts. Other drawings are named by their file
// name alone and found anywhere below the folder Content; outside of it, beside the drawing.
// Answers the drawings that have lent something. When the drawing cannot be read, the document has no root.
std::set<std::filesystem::path> ReadWholeDrawing(const std::filesystem::path& file, TiXmlDocument& document,
                                                 CProblems& problems);

std::string PrintDrawing(const TiXmlDocument& document);
