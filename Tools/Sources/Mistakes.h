#pragma once

#include "Sources/Xml.h"

#include <iostream>
#include <map>
#include <set>

// What is wrong with the content as a whole, told the way compilers do. Work goes on after a mistake, so that all
// of them are seen at once.
class CMistakes
{
public:
    void Add(const std::string& where, const std::string& reason)
    {
        const std::string line = where + ": " + reason + '\n';
        if (Told.insert(line).second)
            std::cerr << line;
    }
    void Add(Xml element, const std::string& reason) { Add(Where(element), reason); }
    bool Any() const { return !Told.empty(); }

    // `thing` ("the sound Bell") may exist once. A second claim is a mistake that names both places.
    bool Claim(const std::string& thing, const std::string& where)
    {
        const auto [first, isNew] = Claims.try_emplace(Lower(thing), where);
        if (!isNew)
            Add(where, thing + " is also in " + first->second);
        return isNew;
    }

private:
    std::set<std::string> Told;
    std::map<std::string, std::string> Claims;
};
