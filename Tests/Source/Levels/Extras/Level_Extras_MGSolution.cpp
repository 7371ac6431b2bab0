#include "Benches/Solution.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/Extras/Level_Extras_MG.h"

#include <cctype>

namespace {

// One shortest way for each stage. A letter is a stone, as at the head of the stage's file: a capital goes right or
// down, a small one left or up, by one cell or as many as follow.
constexpr const char* Ways[] = {
    "bA6",
    "C4D2A6",
    "B4D2EA4",
    "D3C2fGA5",
    "gH3F2ID3A6",
    "cgh5i4E3F3A5",
    "BfhG2Cd3eA6",
    "D4HEC3gA5GceA",
    "C2degi3jlMn4H2JA5",
    "lO2N3I2k3H2A5h2K3C2efj3A",
    "AbcdeGFIk3m3lno4HJA5",
    "efilmp2OG3mHA4km2g2oP2I2A",
    "EDGhjC3B2fg3c2i2A4C2I2G2FbdeA2",
    "DfmnoQ4IK2G2A4gikq3L2OMAF3hj3A",
    "DpE3ACB5cdIk5aie3lm2opq4HNGOM2E2A5",
    "hQLIj2D4eJ2ilqrMGF4iA4If2g2mRQLIjk2A2",
    "R2KCOJBd2fi3FD2bcjkor2LFg3fm2A3lR2KCdehA",
    "A2BcdglSKJIm4ijkrs2LGDCbak2pq3H3PK2ABcdgA3",
    "BCd3Lo2pqrsJ3F3HGi3ghfKmPqrO3pFHGID3cA3Cd3ighf3A3",
    "G3imJEDCBfklmp3MLKFbcdejMtQO3I3A3i3mo2J2EDCBfklmP2A2",
};

const Solution ThisStage(L"Back_Extras_MG.xml", [](CHand& hand) {
    const int index = g_pExtrasMenuExt ? g_pExtrasMenuExt->GetMGStageIndex() : 0;
    ParcelTray tray = ParcelTray::LoadStage(index + 1);
    for (const char* move = Ways[index]; *move;)
    {
        const int stone = std::toupper(*move) - 'A', way = std::isupper(*move) ? 1 : -1;
        const int cells = std::isdigit(*++move) ? *move++ - '0' : 1;
        const auto grip = [&] {
            return ParcelTray::GetCellPlace(tray.GetStones().at(stone).Cell) + kvtmath::Vec3{25, 0, -15};
        };
        const kvtmath::Vec3 from = grip();
        for (int i = 0; i < cells; i++)
        {
            tray.MoveStone(stone, way);
        }
        const float beyond = *move ? 0 : 74; // the last one leaves only if the hand moves on
        hand.Drag(from, grip() + kvtmath::Vec3{beyond, 0, 0});
    }
    hand.Wait(0.25f);
});

}
