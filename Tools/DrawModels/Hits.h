#pragma once

#include <filesystem>

class CDrawing;
class CModels;
class CProblems;

// The shapes that the cursor meets, "<drawing>.KVTT": drawn as such, or the outlines of models.
void WriteMeshes(const CDrawing& drawing, const CModels& models, const std::filesystem::path& folder,
                 CProblems& problems);

// Places and paths, "<drawing>.KVTP".
void WritePoints(const CDrawing& drawing, const std::filesystem::path& folder, CProblems& problems);
