#pragma once

#include <string>

// Where the bonus chapter's hints show no way, Ibby says where to go. This is somebody who understands her, and knows
// the town from the main story.
class CDirections
{
public:
    // The mesh of the way to take from this scene. Empty: Ibby says no way now, or none that leads away from here.
    std::wstring FindWay(const std::wstring& scene);

private:
    size_t Tried = 0; // of a line that names several places: how often she has found nothing to do in one
};
