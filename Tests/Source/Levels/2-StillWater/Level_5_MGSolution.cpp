#include "Benches/Solution.h"

namespace {

// Down into the heap over the knocker: what lies on it comes up first.
const Solution DownToTheKnocker(L"Back_5_MG.xml", [](CHand& hand) {
    constexpr auto magnet = L"A_B5Magnet", knocker = L"F_B5DvernoiMolotochek";
    constexpr kvtmath::Vec3 grip{0, 0, 50}, pull{0, 0, -80};
    const kvtmath::Vec3 pile = hand.PivotOf(knocker);
    hand.MoveTo(hand.PivotOf(magnet) + grip);
    hand.Press();
    hand.MoveTo({pile.x, 140}, 10);
    hand.MoveTo(pile - pull + grip, 30);
    hand.Wait(1);
    hand.Release();
    hand.Click(knocker);
});

}
