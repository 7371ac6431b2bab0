/*
 * Sends damaged data files of five kinds through the engine's loaders. For each entry of Kinds,
 * CollectFiles gathers the built-in sample and the built game's own files, CDamager spoils one of
 * them per copy, and the entry's Use function loads and uses the result in a fresh engine. Some
 * Use functions also check what comes out, and the test stops at the first copy with a failure. A
 * new kind needs a sample, a Use function and a line in Kinds.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Support/BuiltGame.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Objects/PointObject3D.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <fstream>
#include <random>
#include <sstream>

#include <gtest/gtest.h>

// Thousands of damaged copies of data files go through the loaders, and what comes out is used as the game would use
// it. Nothing may crash, hang or eat the memory. The copies depend only on the seed. After a crash the file that
// caused it still lies in the temporary folder ("Damaged-...").
namespace {

namespace fs = std::filesystem;

constexpr int CopiesOfEachKind = 500;
constexpr size_t MaxSize = 30'000; // of a file worth copying: larger ones hold more of the same

// UseModels loads these rows by name, and forms find them in Models.KVTM, which is written
// undamaged beside each copy. A name changed here has to change in UseModels and in the sample
// form too.
constexpr const char* Models = R"(<Models>
  <Model Name="S_Fon" Picture="fon.png" Width="1366" Height="900"/>
  <Model Name="F_Sovok" Picture="fon.png" X="120" Y="5" Z="-210" Width="77" Height="84" DX="-25.5" DZ="-54" Part="0 0 0.5 1"/>
  <Model Name="A_Otr" Color="#80FF8040" Width="300" Height="80" Cells="4 20" Wrap="1" Render="MT_FIRE"/>
  <Model Name="A_Flag" Vertices="-50 0 40 0 0  50 0 40 1 0  0 0 -40 0.5 1" Triangles="0 1 2" Source="0 1 2"/>
</Models>)";

constexpr const char* Meshes = R"(<Meshes>
  <Mesh Name="TR_B1R1" X="-235" Y="1" Z="-15" Points="-65 55  55 75  65 -65  -55 -75"/>
  <Mesh Name="T_Place_01" X="-390" Z="215" Width="60" Height="55" DX="3" DZ="4"/>
  <Mesh Name="T_Ring" Points="-10 10  10 10  0 -10  0 0" Triangles="0 1 3  1 2 3"/>
</Meshes>)";

constexpr const char* Points =
    R"(<Points><Set Name="P_Ptica" X="1" List="-400 0 100  -200 5 160  0 10 120"/></Points>)";

constexpr const char* Form = R"(<Form DefaultFileModel="Models.KVTM" DefaultKeyText="k_form" DefaultFont="text"><Window>
  <Element Type="Background" Name="Window" Model="S_Fon" Width="400" Height="300" Border="24"/>
  <Element Type="Label" Name="Question" NameText="t_text" PosZ="60" Width="420" Font="title" Align="Left" Size="30"/>
  <Element Type="Button" Name="BYes" Model="F_Sovok" NameText="t_text" TextX="4" Command="Yes" SoundClick="I_Click"/>
  <Element Type="CheckBox" PosX="90" PosZ="-60" Width="40" Height="40" Color="#FF405060" CommandDisable="No"/>
  <Element Type="Slider" Model="A_Otr" Knob="F_Sovok"/>
  <Element Type="ProgressBar" Model="S_Fon" Alpha="0.5"/>
  <Element Type="EditBox" PosZ="20" Width="300" Height="36" MaxLength="20" CommandEnter="Yes"/>
  <Element Type="ListBox" PosZ="-80" Width="80" Height="120" Select="A_Flag" LineHeight="30"><Image Name="en" Model="A_Flag"/></Element>
  <Element Type="Point" Name="Place" PosX="5"/>
</Window></Form>)";

constexpr const char* Texts = R"(<Texts><Section Name="k_form">
  <Text Key="t_text">Find something to dig with.\nThe &amp; shed &#1078; may help.</Text><Text Key="t_no"><![CDATA[a<b]]></Text>
</Section></Texts>)";

void UseModels(CTestEngine&)
{
    const int count = CGlobalRenderSystemGetInstance2()->GetModelCount(L"Damaged.KVTM");
    EXPECT_GE(count, 0);
    for (const wchar_t* name : {L"", L"S_Fon", L"F_Sovok", L"A_Otr", L"A_Flag"})
    {
        kvtgame::CStaticObject3D model;
        model.LoadModel(L"Damaged.KVTM", name, 1);
        model.SetAngleAxisY(1);
        model.Render();
    }
}

void UseMeshes(CTestEngine&)
{
    for (const wchar_t* name : {L"", L"TR_B1R1", L"T_Place_01", L"T_Ring"})
    {
        kvtgame::CTriangleObject3D mesh;
        mesh.LoadModel(L"Damaged.KVTT", name, 1);
        // The point is the place of TR_B1R1, so an undamaged mesh is really met. The answers are
        // dropped: here it counts only that the calls return.
        mesh.PickOrthoPointY({-235, 0, -15});
        mesh.CreateRegion();
        mesh.RandomPoint();
    }
}

void UsePoints(CTestEngine&)
{
    kvtgame::CPointObject3D points;
    points.LoadModel(L"Damaged.KVTP", L"", 1);
    EXPECT_EQ(points.GetListPoint().size(), size_t(points.GetCountPoint()));
    // The index is one past the end and has to give the zero vector.
    EXPECT_EQ(points.GetPoint(points.GetCountPoint()), kvtmath::Vec3());
}

void UseForm(CTestEngine& engine)
{
    kvtgame::CGUIForm form;
    const bool loaded = form.Load(L"Damaged.xml", 9) >= 0;
    // A refusal must show in the log. The steps below run on the form even then.
    EXPECT_TRUE(loaded || engine.Log().CountProblems() > 0) << "refused without a word";
    const auto frame = [&] {
        form.Update(CTestEngine::FrameTime, engine.Cursor());
        form.Render();
    };
    // In the undamaged sample the second point is the place of BYes, taken from its model, and the
    // third is the middle of the edit box, so the typing follows a click on it.
    for (const kvtmath::Vec3& point : {kvtmath::Vec3{}, {120, 0, -210}, {0, 0, 20}})
    {
        engine.Click(point, frame);
    }
    engine.Type(L"Ibby", frame);
    form.ReLoadTexts();
    form.ReInit();
}

void UseTexts(CTestEngine& engine)
{
    engine.SetLanguage(L"en");
    CGlobalTextManagerGetInstance()->GetText(L"k_form", L"t_text");
}

// Extension alone cannot tell forms from texts, as both are .xml, so Root decides by the content.
// Use takes the engine even where it has no need of it, so that all kinds share one signature.
struct SKind
{
    const char* Name;
    const wchar_t* File;
    const char* Sample;
    const char* Extension; // of the game's own files of this kind,
    const char* Root;      // and their root element
    void (*Use)(CTestEngine& engine);
};

constexpr SKind Kinds[] = {
    {"Models", L"Data\\Damaged.KVTM", Models, ".KVTM", "<Models", UseModels},
    {"Meshes", L"Data\\Damaged.KVTT", Meshes, ".KVTT", "<Meshes", UseMeshes},
    {"Points", L"Data\\Damaged.KVTP", Points, ".KVTP", "<Points", UsePoints},
    {"Form", L"Data\\Damaged.xml", Form, ".xml", "<Form", UseForm},
    {"Texts", L"Data\\Localisation\\en\\Damaged.xml", Texts, ".xml", "<Texts", UseTexts},
};

// The sample and the game's own files of this kind.
std::vector<std::string> CollectFiles(const SKind& kind)
{
    std::vector<std::string> files{kind.Sample};
    std::error_code error;
    std::vector<fs::path> paths;
    for (fs::recursive_directory_iterator i(BuiltGameFolder(), error), end; !error && i != end; i.increment(error))
    {
        if (i->path().extension() == kind.Extension && i->file_size() < MaxSize)
        {
            paths.push_back(i->path());
        }
    }
    // Folders list their files in no fixed order; without sorting, the same draw could pick
    // another file on another machine.
    std::ranges::sort(paths);
    for (const fs::path& path : paths)
    {
        std::ostringstream content;
        content << std::ifstream(path, std::ios::binary).rdbuf();
        if (content.str().find(kind.Root) != std::string::npos)
        {
            files.push_back(content.str());
        }
    }
    return files;
}

class CDamager
{
public:
    // The remainder of a Mersenne Twister draw is the same on all platforms, which the standard
    // distributions do not promise. A count of 0 gives 0 and draws no number.
    size_t Pick(size_t count) { return count ? Numbers() % count : 0; }

    std::string Damage(std::string text)
    {
        // One to four injuries pile up on the same text. Four of the eight draws lead to
        // ReplaceValue, so about half of them aim at a value. A cut may leave the text empty, and
        // the later steps have to cope with that.
        for (size_t i = Pick(4) + 1; i > 0; --i)
        {
            switch (Pick(8))
            {
            case 0:
                text.resize(Pick(text.size()));
                break;
            case 1:
                OverwriteBytes(text);
                break;
            case 2:
                RemoveTag(text);
                break;
            case 3:
                RepeatTag(text);
                break;
            default:
                ReplaceValue(text);
                break;
            }
        }
        return text;
    }

private:
    void OverwriteBytes(std::string& text)
    {
        for (size_t i = Pick(5); i > 0 && !text.empty(); --i)
        {
            text[Pick(text.size())] = char(Pick(256));
        }
    }

    // Gives the start and length of the first tag after a random place: <A/> at 10 ends at 13, so
    // the length is 4. Without a tag both are 0, and the callers then change nothing. A search
    // from npos fails again, so testing the end is enough.
    std::pair<size_t, size_t> FindTag(const std::string& text)
    {
        const size_t start = text.find('<', Pick(text.size()));
        const size_t end = text.find('>', start);
        return end == text.npos ? std::pair<size_t, size_t>() : std::pair(start, end + 1 - start);
    }

    void RemoveTag(std::string& text)
    {
        const auto [start, length] = FindTag(text);
        text.erase(start, length);
    }

    void RepeatTag(std::string& text)
    {
        const auto [start, length] = FindTag(text);
        const std::string tag = text.substr(start, length);
        // Up to 299 copies go in before the original. Copies of an opening tag nest, so the file
        // gets up to 299 levels deeper.
        for (size_t i = Pick(300); i > 0; --i)
        {
            text.insert(start, tag);
        }
    }

    void ReplaceValue(std::string& text)
    {
        // In X="120" the quotes are at 2 and 6, so the 3 characters from 3 on are replaced. A
        // failed search gives npos, and each search from npos fails again, down to the test of the
        // end.
        const size_t start = text.find('"', text.find('=', Pick(text.size())));
        const size_t end = start == text.npos ? text.npos : text.find('"', start + 1);
        if (end == text.npos)
        {
            return;
        }
        // Empty, extreme, overlong and badly encoded values, lists of unexpected length, and the
        // names of damaged files, with which a file may refer to itself.
        static const std::string Values[] = {"",
                                             "0",
                                             "-1",
                                             "1e38",
                                             "-2147483648",
                                             "4294967295",
                                             "0.0000001",
                                             "nan inf -nan",
                                             "100000 100000",
                                             "0 1 2 3 4 5 6 7",
                                             "..\\..\\etc\\passwd",
                                             "%s%n%d",
                                             "Damaged.KVTM",
                                             "Damaged.xml",
                                             std::string(3000, '7'),
                                             "\xFF\xC0\x80"};
        text.replace(start + 1, end - start - 1, Values[Pick(std::size(Values))]);
    }

    std::mt19937 Numbers{1};
};

class DamagedFiles : public testing::TestWithParam<SKind>
{};

TEST_P(DamagedFiles, CostOnlyThemselves)
{
    const SKind& kind = GetParam();
    const std::vector<std::string> files = CollectFiles(kind);
    ASSERT_GT(files.size(), 1u) << "The game has no such files";
    // Made once for all copies: to get copy 300 again, the ones before it have to be drawn too.
    CDamager damager;
    for (int copy = 0; copy < CopiesOfEachKind; ++copy)
    {
        CTestEngine engine(L"Damaged");
        engine.Write(L"Models.KVTM", Models);
        engine.Write(L"Data\\Localisation\\en\\Texts.xml", Texts);
        engine.Write(kind.File, damager.Damage(files[damager.Pick(files.size())]));
        kind.Use(engine);
        engine.Log().Clear(); // thousands of lines
        // The EXPECT checks in Use do not end the test; this line does, at the first copy that
        // fails, and gives its number.
        ASSERT_FALSE(HasFailure()) << "copy " << copy;
    }
}

// The kind's name becomes the end of the test's name, so it has to be unique and hold only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(All, DamagedFiles, testing::ValuesIn(Kinds),
                         [](const testing::TestParamInfo<SKind>& info) { return info.param.Name; });

}
