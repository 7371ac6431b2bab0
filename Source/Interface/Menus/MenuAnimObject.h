#pragma once

#include "Tavo/Objects/TriangleObject3D.h"

#include <memory>
#include <optional>
#include <string>

inline constexpr const wchar_t *MainMenuModels = L"Main_Menu.KVTM", *MainMenuMeshes = L"Main_Menu.KVTT";

// One thing of the main menu's scenery: a picture, a film, or any living object that scenes know. It is there all the
// time, or with "RANDOM_" before its type it comes and goes by chance. What has "StoryEnded" is only there for players
// who have ended the main story ("1"), or for all others ("0"); "BonusEnded" asks the same of the bonus chapter. What
// comes by chance may have a spot, "NameTri": a click there brings it at once. CMainMenuAnim makes and drives it.
class CMenuAnimObject
{
public:
    CMenuAnimObject(const TiXmlElement* element, unsigned flags);

    kvtgame::CBaseObject* GetObject() const { return Object.get(); } // null: unknown type, or it could not be loaded
    const std::wstring& GetName() const { return Name; }
    const std::wstring& GetType() const { return Type; } // without "RANDOM_"
    bool IsRandom() const { return Random; }
    bool IsMarked() const { return Delete; } // it belongs to the end of the intro only
    void SetDisabled(bool disabled) { Disabled = disabled; }

    void Reset(); // what runs all the time begins anew, what comes by chance waits
    void Update(float dt, kvtgame::CMouseCursor* cursor);
    void Render(bool withInterface);

private:
    struct SChance // seconds: at least the first, and up to the second more
    {
        float Least = 0, More = 0;
        float Draw() const;
    };

    void LoadObject(const TiXmlElement* properties, unsigned flags);
    void LoadTimes(const TiXmlElement* properties);
    bool IsStatic() const { return Type == L"STATIC"; }
    bool IsForPlayer() const;
    void Start(bool loop, float ahead);
    bool IsSpotClicked(const kvtgame::CMouseCursor* cursor) const;
    void StepRandomAnim(float dt);
    void StepRandomStatic(float dt);

    std::unique_ptr<kvtgame::CBaseObject> Object;
    std::wstring Name, Type;
    bool Delete = false, InterfacePart = false, Disabled = false;
    float Overlay = 0; // of a picture: drawn once more as light, this strong
    int RotateDir = 0; // of a picture: how fast it spins, and which way
    std::optional<bool> StoryEnded, BonusEnded;

    bool Random = false;
    bool Running = false; // by chance: the animation plays, the picture is shown
    SChance TimeRestart, TimeStop;
    float RestartTimer = 0, StopTimer = 0;
    std::unique_ptr<kvtgame::CTriangleObject3D> Spot; // null: it has none
};
