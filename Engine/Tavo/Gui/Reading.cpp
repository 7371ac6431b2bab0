#include "Tavo/Gui/Reading.h"

namespace kvtgame {

// For somebody who has to find the words first, and reads at her ease.
CReading::CReading(const std::wstring& words)
{
    constexpr float finding = 2.5f, lettersPerSecond = 13;
    Takes = words.empty() ? 0 : finding + float(words.size()) / lettersPerSecond;
}

}
