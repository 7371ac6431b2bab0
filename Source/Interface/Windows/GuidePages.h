#pragma once

#include "Logic/LogicDefine.h"

#include <string>
#include <vector>

struct SGuidePage
{
    int ID = 0;           // its number, as shown and as saved
    std::wstring Text;    // key in the guide's section
    std::vector<int> Scr; // numbers of its pictures
    int Chapter = 0;      // 0: before the first
};

// The pages of the strategy guide in their order. A page whose text the language lacks is passed over.
class CGuidePages
{
public:
    static constexpr int MostShots = 6; // pictures on one page

    bool Load(Str file); // false: there are no pages then

    // All answer null when there is no such page.
    const SGuidePage* Find(int id) const;
    const SGuidePage* FindAfter(int id) const;
    const SGuidePage* FindBefore(int id) const;
    const SGuidePage* FindFirstOf(int chapter) const;

    static std::wstring GetSteps(const SGuidePage& page); // its text, with a mark before each line

private:
    std::vector<SGuidePage> Pages;
};
