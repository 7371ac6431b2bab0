#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <string_view>

// A folder of its own for one test, deleted with the object.
class CTestFolder
{
public:
    explicit CTestFolder(const std::string& name = "test")
    {
        std::string pattern = (std::filesystem::temp_directory_path() / (name + "-XXXXXX")).string();
        Path = mkdtemp(pattern.data());
    }
    ~CTestFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(Path, ignored);
    }
    CTestFolder(const CTestFolder&) = delete;
    CTestFolder& operator=(const CTestFolder&) = delete;

    const std::filesystem::path& Get() const { return Path; }

    // Makes the folders on the way.
    void Write(const std::filesystem::path& file, std::string_view content) const
    {
        std::filesystem::create_directories((Path / file).parent_path());
        std::ofstream(Path / file, std::ios::binary) << content;
    }
    std::string Read(const std::filesystem::path& file) const
    {
        std::ostringstream content;
        content << std::ifstream(Path / file, std::ios::binary).rdbuf();
        return content.str();
    }

private:
    std::filesystem::path Path;
};
