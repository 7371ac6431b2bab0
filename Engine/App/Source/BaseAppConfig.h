#pragma once

#include <cstdint>
#include <string>
#include <vector>

class TiXmlElement;

// What the makers of this edition decide beside the program: title, name of the save folder, languages, links. Read
// once, before anything else.
class CBaseAppConfig
{
public:
    virtual ~CBaseAppConfig() = default;

    int32_t Load(); // negative: "config.xml" or its SaveDir is missing

    std::wstring GetSaveDir() const { return SaveDir + L"_CE"; } // also the name of the gallery's folder
    bool IsSaveDirEmpty() const { return SaveDir.empty(); }
    const std::wstring& GetTitle() const { return Title; }
    const std::wstring& GetGuide() const { return Guide; }                      // a link; empty: none
    const std::wstring& GetCatalogue() const { return Catalogue; }              // likewise
    const std::vector<std::wstring>& GetLanguages() const { return Languages; } // never empty
    int GetWindowWidth() const { return WindowWidth; }                          // 0: full screen only
    int GetWindowHeight() const { return WindowHeight; }
    int GetFps() const { return Fps; }

protected:
    virtual void Read(const TiXmlElement* config); // what a file holds replaces what earlier ones said

private:
    std::wstring SaveDir, Title, Guide, Catalogue;
    std::vector<std::wstring> Languages{L"en"};
    int WindowWidth = 1024, WindowHeight = 768;
    int Fps = 60;
};
