#pragma once

#include "Tavo/Math/Math.h"

#include <vector>

class TiXmlElement;

// Pages that stand on a row of places and move along it together, one place at a time. One place is the centre. Knows
// no widgets and no mouse.
class CCarousel
{
public:
    static constexpr int MostPages = 64;

    struct SPose
    {
        kvtmath::Vec3 Position, Scale{1, 1, 1}, Angles; // degrees
    };

    // Its places and their order of drawing, from a form's Component. With `generatedFor` pages above 0 the places are
    // the usual ones; described ones are seen from `offset`.
    void LoadPlaces(const TiXmlElement* component, int generatedFor, const kvtmath::Vec3& offset);
    void AddPage(int place, int drawKey) { Pages.push_back({place, drawKey, place, drawKey}); }
    void Reset(); // every page where it began

    // by: 1 brings the next page into the centre, -1 the one before.
    bool CanTurn(int by) const; // once the turn that runs is over
    void Turn(int by);
    void TurnTo(int page) { Wanted = page; } // place by place
    bool IsTurning() const { return Direction != 0 || Wanted >= 0; }
    void Update(float dt);

    SPose GetPose(int page) const;
    float GetCentreShare(int page) const; // 1 in the centre, 0 elsewhere, between the two on its way
    bool IsInCentre(int page) const { return Pages[page].Place == Centre; }
    std::vector<int> GetPageOrder() const; // for the cursor: the centre, then outwards to the left, then to the right

    int GetLayerCount() const { return int(DrawList.size()); } // back to front
    bool IsOnLayer(int page, int layer) const { return Pages[page].DrawKey == DrawList[layer]; }

private:
    struct SPage
    {
        int InitialPlace, InitialDrawKey;
        int Place, DrawKey; // the key is a place of the draw list; -1: not drawn
    };

    void GeneratePlaces(int pages);
    void ReadPlaces(const TiXmlElement* component, const kvtmath::Vec3& offset);
    void LoadDrawList(const TiXmlElement* component);
    bool IsPlace(int place) const { return place >= 0 && place < int(Places.size()); }
    int GetTarget(const SPage& page) const;
    void StartTowardsWanted();
    void ChangeLayers();
    void Arrive();

    std::vector<SPose> Places;
    std::vector<int> DrawList;
    std::vector<SPage> Pages;
    int Centre = 0;
    int Direction = 0;  // of the turn that runs
    float Progress = 0; // of that turn, up to 1
    int Wanted = -1;    // a page
};
