#pragma once

#include "Support/BuiltGame.h"

// The built game, with the test's story in the place of its own.
class CStoryFolder : public CAlteredGame
{
public:
    CStoryFolder()
    {
        for (const std::string data : {"Data", "DataCE"})
        {
            Write(data + "/Logic/Steps.xml", "<Steps/>");
            Write(data + "/Logic/logic.xml", "<Logic/>");
            Write(data + "/Level/Levels.xml", "<Levels/>");
            Write(data + "/Regions/Regions.xml", "<Regions/>");
        }
        Write("Data/Logic/logic.xml",
              R"(<Logic><Episodes><Episode Path="Data\Logic\" XML="Episod_0.xml"/></Episodes></Logic>)");
    }

    // Its zones, given as kind and name, stand in a row; the hit mesh of each is "T" + its name.
    void WriteScene(const std::string& file, std::initializer_list<std::pair<std::string, std::string>> zones) const
    {
        std::string objects, logic, meshes;
        int x = -200;
        for (const auto& [kind, name] : zones)
        {
            objects += "<Object TriangleModel='T" + name + "'/>";
            logic += "<Simple Kind='" + kind + "' Name='" + name + "' Triangle='T" + name + "'/>";
            meshes += "<Mesh Name='T" + name + "' X='" + std::to_string(x += 100) + "' Width='60' Height='60'/>";
        }
        Write(file + ".xml", "<Back><Objects>" + objects + "</Objects><Logic>" + logic + "</Logic></Back>");
        Write(file + ".KVTT", "<Meshes>" + meshes + "</Meshes>");
    }
};

inline const std::string EpisodeSteps = R"(<Level NameStep="S1" NameState="InitEpisod" Value="0" GamePart="0"/>
                                    <Level NameStep="S2" NameState="CalculateEpisod" Value="0" GamePart="0"/>)";
