#pragma once

#include "Interface/Menus/MenuAnimObject.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <vector>

namespace kvtgame {
class CVideoObject3D;
}

// The living picture behind the main menu, as "main_menu_anim.xml" lists it from back to front. It also knows the paths
// on which the menu's buttons float, and one spot where a click changes a looping film for another. The main menu owns
// and drives it. What is missing or damaged only makes the picture smaller.
class CMainMenuAnim
{
public:
    void Load(unsigned flags);
    void LoadResources(unsigned flags);
    void UnLoad(unsigned flags); // with the pictures, the films stop
    void Release();

    void Reset();
    void DeleteMarked();
    void Update(float dt, kvtgame::CMouseCursor* cursor);
    void Render(bool withInterface);

    void PlayVideos(); // looped
    void PauseVideos();
    void UnPauseVideos();
    void EnableClickVideo() { ClickVideo.Enabled = true; }
    void ResetClickVideo(); // back to the looping film

    // Moves the button's path on by dt. A button without a path stays at `current`.
    kvtmath::Vec3 GetButtonPosition(const std::wstring& name, float dt, const kvtmath::Vec3& current);

    bool RunDebugCommand(const std::wstring& word); // switches one type off or on; false: no such word

private:
    struct SSwing // along one axis
    {
        float Middle = 0, Amplitude = 0;
        float Frequency = 0; // radians a second
        float Angle = 0;

        void Read(const TiXmlElement* properties, const std::string& axis);
        float Step(float dt);
    };
    struct SButtonAnim
    {
        std::wstring NameObj;
        SSwing X, Z;
    };
    struct SClickVideo
    {
        kvtgame::CTriangleObject3D Trigger;
        std::wstring Looping, Clicked; // names of the two films; empty: there is no such spot
        float VideoTime = 0;           // seconds for which the second one plays at most
        float Countdown = 0;
        bool Enabled = false, Playing = false;
    };

    void LoadClickVideo(const TiXmlElement* element, unsigned flags);
    void UpdateClickVideo(float dt, const kvtgame::CMouseCursor* cursor);
    kvtgame::CVideoObject3D* FindVideo(const std::wstring& name) const;
    void ForVideos(void (kvtgame::CVideoObject3D::*operation)());

    std::vector<CMenuAnimObject> Objects;
    std::vector<SButtonAnim> Buttons;
    SClickVideo ClickVideo;
};
