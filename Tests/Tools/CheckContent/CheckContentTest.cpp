#include "Support/TestFolder.h"
#include "Tools/RunTool.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <map>

using testing::HasSubstr;

namespace {
using Files = std::map<std::string, std::string>;

// A story without a mistake: a yard, in whose well the key is used, and a watch that opens by itself.
const Files Story = {
    {"Content/TextRooms.xml", "<Rooms><Room Section='k_remark' Form='Tips.xml' Label='Box' Lines='2'/></Rooms>"},
    {"Content/Data/Interface/Tips.xml", R"(<Form DefaultFileModel='Yard.KVTM' DefaultKeyText='k_menu'><Window>
        <Element Type='Label' Name='Box' Width='200'/>
        <Element Type='Button' Model='S_Fon' Width='120' NameText='t_ok' SoundClick='Hen'/></Window></Form>)"},
    {"Content/Data/Logic/predmets.xml", "<Panel><Predmets Def_Key_Text='k_item' Def_Key_Text_Hint='k_item' "
                                        "Def_Key_Text_CursorWrongPredmet='k_item'/></Panel>"},
    {"Content/Data/Logic/hog_predmets.xml", "<Predmets DefKeyValue='k_item'/>"},
    {"Content/Data/Logic/Episod_0.xml", R"(<Episod Name='0'><Actions><Action Name='a_episod_start'>
        <Open Type='Level' par1='Yard.xml'/><Add Type='GlobalAmbientSound' par1='Hen'/></Action></Actions></Episod>)"},
    {"Content/Story/1/Chapter.xml", "<Chapter Episode='0'/>"},
    {"Content/Story/1/R01.xml", "<Rolik>\n<Text Key='t_film' Time1='1' Time2='2.9'/></Rolik>"},
    {"Content/Story/1/Talk.xml", "<Dialog>\n<Text Text='t_talk' Time1='1' Time2='4'/><Sound Name='Hen'/></Dialog>"},
    {"Content/Story/1/Sounds.xml", "<Sounds>\n<Sound Name='Hen'/></Sounds>"},
    {"Content/Story/1/Texts.en.xml", R"(<Texts><Section Name='k_map'><Text Key='Yard'>The yard</Text></Section>
        <Section Name='k_item'><Text Key='t_key'>key</Text></Section>
        <Section Name='Video'><Text Key='t_film'>One fine hen</Text></Section>
        <Section Name='k_dialog'><Text Key='t_talk'>Hen: Twenty-six letters to read</Text></Section>
        <Section Name='k_menu'><Text Key='t_ok'>Yes</Text></Section>
        <Section Name='k_remark'><Text Key='t_hen'>A hen.</Text></Section></Texts>)"},
    {"Content/Story/1/Yard/Yard.xml", R"(<Back><Objects><Object NameModel='S_Fon'/><Object NameModel='A_Smoke'/>
        <Object NameModel='S_Chip%d' TriangleModel='T_Chip%d' Numbers='1 2'/></Objects><Logic>
        <Simple Kind='find' Name='Key' Triangle='T_Key'/>
        <Complex Kind='hog' Name='Heap'><Piece Number='2' Triangle='T_Chip2'/></Complex></Logic></Back>)"},
    {"Content/Story/1/Yard/Yard_anim.xml", R"(<Objects>
        <Object Type='SMOKE' NameObj='A_Smoke'><Properties NameModel='S_Chip' Texture='puff.png'/></Object></Objects>)"},
    {"Content/Story/1/Yard/Place.xml", R"(<Scene><Map><Level Name='Yard'/></Map><Items>
        <push Name='Key' Model='Yard.KVTM' TextPanel='t_key' TextLevelHint='t_key' TextLevelHintCursorWrongPredmet='t_key'/>
        <region Name='Watch' Model='Yard.KVTM' TextPanel='t_key' RegionName='Well.xml'/>
        <back Name='Stamp' Model='Yard.KVTM' TextPanel='t_key' BackName='Yard.xml'/></Items>
        <Words><Predmet Name='HK_Heap_02' NameText='t_key'/></Words><Script><Actions>
        <Action Name='del_find_Key'>
          <if Ret='1'><Delete Type='Sadanie_simple' par1='find' par2='seen'/></if>
          <Delete Type='Sadanie_simple' par1='find' par2='seen'/>
          <Add Type='Predmet' par1='Key'/><Add Type='Predmet' par1='Watch'/><Add Type='Predmet' par1='Stamp'/>
          <Open Type='Sadanie_complex' par1='hog' par2='Heap'/>
          <Visible Type='Obj' par1='S_Chip2'/>
          <Run Type='Tips' par1='t_hen' par2='k_remark'/>
          <Run Type='Sound' par1='Hen'/>
          <Run Type='Rolik' par1='R01'/>
          <Add Type='Dialog' par1='Data\Dialogs\Talk.xml'/>
          <Run Type='Region' par1='Well.xml'/>
          <Run Type='Action' par1='a_splash'/><Run Type='Action' par1='a_of_the_class'/>
        </Action>
        <Action Name='a_global_ambient'><Add Type='NamedValue' par1='Hen' par_f1='1'/></Action></Actions></Script></Scene>)"},
    {"Content/Story/1/Well/Well.xml", "<Back/>"},
    {"Content/Story/1/Well/Place.xml", R"(<CloseUp Owner='Yard'><Script><Actions>
        <Action Name='a_splash'><Delete Type='Predmet' par1='Key'/></Action></Actions></Script></CloseUp>)"},
    {"Game/Data/Yard.KVTM", "<Models><Model Name='S_Fon'/><Model Name='S_Chip1'/><Model Name='S_Chip2'/></Models>"},
    {"Game/Data/Yard.KVTT", "<Meshes><Mesh Name='T_Chip1'/><Mesh Name='T_Chip2'/><Mesh Name='T_Key'/></Meshes>"},
    {"Game/Data/Dialogs/Talk.xml", ""},
    {"Game/Data/Hen.ogg", ""},
    {"Game/Data/puff.png", ""},
    {"Code/Yard.cpp", R"(Hear(L"a_of_the_class"); Add(L"SMOKE"); // not "a_in_a_comment")"},
};

// One slip of the pen. It must be told at its own line, unless another place is named.
struct SSlip
{
    const char *File, *Right, *Wrong, *Told;
    const char* At = nullptr;
};

// Answers "file:line: " of the slip.
std::string Make(const SSlip& slip, Files& files)
{
    auto& [name, text] =
        *std::ranges::find_if(files, [&](const auto& file) { return file.first.ends_with(slip.File); });
    const size_t at = text.find(slip.Right);
    text.replace(at, std::string(slip.Right).size(), slip.Wrong);
    return (slip.At ? slip.At : name + ':' + std::to_string(std::count(text.begin(), text.begin() + at, '\n') + 1)) +
           ": ";
}

SToolResult Check(const Files& files)
{
    const CTestFolder folder("check");
    for (const auto& [name, text] : files)
        folder.Write(name, text);
    folder.Write("Game/Data/Localisation/en/Texts.xml", files.at("Content/Story/1/Texts.en.xml"));
    return RunTool({folder.Get() / "Content", folder.Get() / "Game", folder.Get() / "Code"});
}

constexpr const char *Yard = "Yard/Place.xml", *Well = "Well/Place.xml";
}

TEST(CheckContent, AStoryWithoutMistakesPassesInSilence)
{
    const auto result = Check(Story);
    EXPECT_TRUE(result.Success);
    EXPECT_EQ(result.Messages, "");
}

TEST(CheckContent, EverySlipIsToldWithFileAndLine)
{
    const SSlip slips[] = {
        {"Yard/Yard.xml", "S_Fon", "S_Fan", "there is no model S_Fan"},
        {"Yard/Yard.xml", "'1 2'", "'1 3'", "there is no mesh T_Chip3"},
        {"Yard/Yard.xml", "'T_Key'", "'T_Kay'", "there is no mesh T_Kay"},
        {"Yard/Yard.xml", "Number='2'", "Number='3'", "there is no word for HK_Heap_03"},
        {"_anim.xml", "'S_Chip'", "'S_Chi'", "the drawing has no S_Chi"},
        {"_anim.xml", "'A_Smoke'", "'A_Fog'", "the scene has no object A_Fog"},
        {"_anim.xml", "SMOKE", "SMOG", "there is no type of effect SMOG"},
        {"_anim.xml", "puff", "huff", "there is no file huff.png"},
        {"Well/Well.xml", "<Back/>", "<Back><Logic><Simple Kind='find' Name='Key'/></Logic></Back>",
         "another scene has a zone find_Key", "Yard/Yard.xml:3"},
        {Yard, "<Map><Level Name='Yard'/></Map>", "", "a scene needs a row of the map"},
        {Yard, "<Level Name='Yard'/>", "<Level Name='Yard'><Sosed Name='Yard' Portal='T'/></Level>",
         "no object has the mesh T"},
        {Yard, "a_global_ambient", "a_no_air", "a scene needs the list a_global_ambient", "Yard/Place.xml:1"},
        {Yard, "<Add Type='NamedValue' par1='Hen'", "<Add Type='NamedValue' par1='Fox'",
         "episode 0 has no ambience Fox"},
        {Yard, "<Visible", "<Visable", "scripts have no word Visable"},
        {Yard, "'Sound'", "'Noise'", "scripts have no type \"Noise\""},
        {Yard, "'S_Chip2'", "'S_Chip2' par4='Well.xml'", "Well has no object S_Chip2"},
        {Yard, "<Visible", "<Run Type='MaxAnim' par1='A_Smoke'/><Visible", "Yard has no MAX_ANIM A_Smoke"},
        {Yard, "par2='Heap'", "par2='Pile'", "there is no zone hog Pile"},
        {Yard, "'seen'", "'saw'", "nothing sets find saw"},
        {Yard, "del_find_Key", "del_find_Kay", "there is no zone or mesh for del_find_Kay"},
        {Yard, "a_splash", "a_splosh", "there is no list a_splosh"},
        {Yard, "a_of_the_class", "a_in_a_comment", "there is no list a_in_a_comment"},
        {Yard, "'R01'", "'R02'", "there is no film R02"},
        {Yard, "Talk.xml", "Chat.xml", R"(there is no file Data\Dialogs\Chat.xml)"},
        {Yard, "'t_hen'", "'t_cock'", "there is no text t_cock in k_remark"},
        {Yard, "TextLevelHint='t_key'", "TextLevelHint='t_kay'", "there is no text t_kay in k_item"},
        {Yard, "Type='Region'", "Type='Level'", "Well.xml is not the file of a scene"},
        {Yard, "<Add Type='Predmet' par1='Stamp'/>", "", "the item Stamp is never given", "Yard/Place.xml:4"},
        {Well, "'Key'", "'Kay'", "there is no item Kay"},
        {Well, "a_splash", "del_find_Key", "the list del_find_Key is also in", "Yard/Place.xml:6"},
        {"Episod_0.xml", "<Open", "<Add Type='Goal' par1='g001'/><Open", "Goal does nothing in a list of the episode"},
        {"1/Talk.xml", "t_talk", "t_chat", "there is no text t_chat in k_dialog"},
        {"R01.xml", "t_film", "t_movie", "there is no text t_movie in Video"},
        {"1/Talk.xml", "'4'", "'3.9'", "t_talk stands for 2.9 s, and takes 3 s to read"},
        {"R01.xml", "'2.9'", "'2.8'", "t_film stands for 1.8 s, and takes 1.9 s to read"},
        {"Sounds.xml", "'Hen'", "'Hen' File='Egg.ogg'", "there is no file Egg.ogg"},
        {"Tips.xml", "S_Fon", "B_Ok", "there is no model B_Ok"},
        {"Texts.en.xml", "A hen.", "A hen that is far too proud of what she has laid to keep it short.", "takes "},
        {"Texts.en.xml", "Yes", "Yes, by all means, do", "takes "},
        {Yard, "par1='Well.xml'", "par1='Pond.xml'", "there is no place Pond.xml"},
        {Yard, "'Hen'", "'Cock'", "there is no sound Cock"},
        {Well, "<Delete Type='Predmet' par1='Key'/>", "", "the item Key is never used", "Yard/Place.xml:2"},
    };
    for (const SSlip& slip : slips)
    {
        Files files = Story;
        const std::string where = Make(slip, files);
        const auto result = Check(files);
        EXPECT_FALSE(result.Success) << slip.Told;
        EXPECT_THAT(result.Messages, HasSubstr(where + slip.Told));
    }
}
