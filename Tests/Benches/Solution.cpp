#include "Benches/Solution.h"

#include "Logic/LogicDefine.h"

namespace {

NoCaseMap<Solution::FPlay>& GetSolutions()
{
    static NoCaseMap<Solution::FPlay> solutions;
    return solutions;
}

}

Solution::Solution(const wchar_t* file, FPlay play)
{
    GetSolutions()[file] = play;
}

Solution::FPlay Solution::Find(const std::wstring& file)
{
    const auto solution = GetSolutions().find(file);
    return solution == GetSolutions().end() ? nullptr : solution->second;
}
