#pragma once

#include <cstdlib>
#include <initializer_list>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// Sets variables of the environment to one value, and gives them back with the object: the next test may need them.
class CTestVariables
{
public:
    CTestVariables(std::initializer_list<const char*> names, const std::string& value)
    {
        for (const char* name : names)
        {
            const char* before = std::getenv(name);
            Before.emplace_back(name, before ? std::optional<std::string>(before) : std::nullopt);
            setenv(name, value.c_str(), 1);
        }
    }
    ~CTestVariables()
    {
        for (const auto& [name, value] : Before)
        {
            value ? setenv(name, value->c_str(), 1) : unsetenv(name);
        }
    }
    CTestVariables(const CTestVariables&) = delete;
    CTestVariables& operator=(const CTestVariables&) = delete;

private:
    std::vector<std::pair<const char*, std::optional<std::string>>> Before;
};
