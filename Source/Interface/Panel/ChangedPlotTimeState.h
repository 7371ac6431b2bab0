#pragma once

#include <memory>
#include <vector>

class CMaxAnim;

// What plays over a scene that starts at another time of the story than the one before it. The companion form of the
// game panel owns it; the episode has it started and stepped, and lets the player in when it has reported its end to
// her record.
class CChangedPlotTimeState
{
public:
    CChangedPlotTimeState();
    ~CChangedPlotTimeState();

    void Load(unsigned flags); // without its file it is only heard, and takes as long
    void Release();

    void Start();          // a running one begins anew
    void Update(float dt); // while the change is pending
    void Render();

private:
    void Finish();

    std::vector<std::unique_ptr<CMaxAnim>> Anims;
    float Timer = 0; // seconds left
    bool Running = false;
};
