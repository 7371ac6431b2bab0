#pragma once

#include "Players/InfoPlayer.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// One save of one player as bytes. A head of "PLYR", version, save number, length of the body and a CRC-32 of all the
// rest tells a whole file from a damaged one; the body holds the fields of SInfoPlayer in their order, little-endian.
namespace PlayerFile {

struct SSave
{
    SInfoPlayer Info;
    std::uint32_t Number = 0; // one higher at every write of this player
};

enum class EResult
{
    Whole,
    Damaged,
    LaterVersion
};

std::vector<std::byte> Encode(const SSave& save);
EResult Decode(std::span<const std::byte> file, SSave& out); // only a whole file changes `out`

// Brings what was read into the ranges that the game relies on without asking again.
void Repair(SInfoPlayer& info);

}
