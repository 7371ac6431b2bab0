#include "Benches/Solution.h"

namespace {

// Whatever lies on the knocker goes aside, as much at a time as the magnet carries.
const Solution AsideUntilTheKnockerComes(L"Back_5_MG.xml", [](CHand& hand) {
    constexpr auto magnet = L"A_B5Magnet", knocker = L"F_B5DvernoiMolotochek";
    constexpr kvtmath::Vec3 grip{0, 0, 50}, pull{0, 0, -80};
    constexpr float high = 160, aside = 130;
    const kvtmath::Vec3 pile = hand.PivotOf(knocker);
    const auto comes = [&] { return hand.PivotOf(knocker).z > pile.z + 20; };
    for (int haul = 0; haul < 5; haul++)
    {
        hand.MoveTo(hand.PivotOf(magnet) + grip);
        hand.Press();
        hand.MoveTo({pile.x, high}, 10);
        hand.MoveTo(pile - pull + grip, 10);
        if (hand.WaitFor(comes, 2.5f)) // they have to be pulled for a moment, and she has to see it
        {
            break;
        }
        hand.MoveTo({aside, high}, 10);
        hand.Release();
        hand.Click(L"T_Crank");
    }
    hand.Wait(0.3f); // it flies up
    hand.Release();
    hand.Click(knocker);
});

}
