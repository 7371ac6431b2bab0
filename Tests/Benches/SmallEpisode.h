#pragma once

#include "Engine/Tavo/TestEngine.h"

#include <memory>

class CBaseBack;
class CBaseEpisod;

// The least story in which a scene is played as in the game: an episode without lists and panel, and an empty room.
// From there the player walks into the scene, or opens the close-up; and there she is again when she has left.
class CSmallEpisode
{
public:
    static constexpr auto Room = L"Bench.xml";

    CSmallEpisode(CTestEngine& engine, std::unique_ptr<CBaseBack> scene, bool withoutOwner);
    ~CSmallEpisode();

    void Enter(); // up to the first frame with input
    void Leave();
    void Update();
    void Render();

private:
    bool IsThere() const;
    void PlayUntil(const std::function<bool()>& condition);

    CTestEngine& Engine;
    CBaseBack& Scene;
    std::unique_ptr<CBaseEpisod> Episode;
};
