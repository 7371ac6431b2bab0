/*
 * Checks that scripted actions read from XML and from binary files give the same records. XML is
 * parsed into a list plus the push information gathered along the way, the list is written as
 * bytes, and these are read back and written again for comparison. Broken input is tried in both
 * forms: bytes cut short, and XML with a single mistake.
 */
#include "Logic/ActionFile.h"

#include "BinaryWriter.h"
#include "Engine/Tavo/TestEngine.h"
#include "Helpers/source/BinaryReader.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

namespace {

struct SReadList
{
    SBackActionList List;
    SLogicPushInfo Push;
    // What the reader answered: whether the action is worth keeping.
    bool Kept = false;
};

SReadList ReadXml(const char* action)
{
    SReadList read;
    TiXmlDocument document;
    EXPECT_TRUE(kvt::ParseXml(document, action));
    read.Kept = ReadActionList(document.RootElement(), L"Episod.xml", read.List, read.Push);
    return read;
}

std::string ToBinary(const SBackActionList& list)
{
    CBinaryWriter writer;
    writer.PutList(list);
    return writer.Bytes;
}

}

TEST(ActionFile, XmlAndBinaryFilesGiveTheSameRecords)
{
    const SReadList xml = ReadXml(R"(<ACTION name="del_push_Door" Ref="3" Ret="0">
        <open Type="Sadanie_simple" par1="push" par2="Door" par_i1="5" key_tips="t_door" time="2" time2="5"/>
        <Start Type="action" par1="a" par2="b" par3="c" par4="d" par5="e" par_i2="2" par_i3="3" par_i4="4"
               par_f1="1.5" par_f2="2.5" par_f3="3.5" par_f4="4.5" time="-1" DoNotStopHint="1"/>
        <If Ret="1"><RefQual par_i1="2"/><Exist Type="Predmet" par1="Key"/><Actions>
            <OpenAlwaysPick Type="Sadanie_simple" par1="push" par2="Door" par_i1="3"/>
            <Add Type="InteractivePredmet" par1="Key" par2="push" par3="Door" par4="simple"/></Actions></If>
        <if Ret="1"><Actions><Run Type="End"/></Actions></if></ACTION>)");
    ASSERT_TRUE(xml.Kept);
    ASSERT_EQ(xml.List.Actions.size(), 2u);
    ASSERT_EQ(xml.List.Branches.size(), 1u); // the other one has no condition
    // Stored as the length after the first time: 5 - 2 = 3. A negative time becomes 0.
    EXPECT_EQ(xml.List.Actions[0].Time2, 3);
    EXPECT_EQ(xml.List.Actions[1].Operation, Op::Run);
    EXPECT_EQ(xml.List.Actions[1].Time, 0);
    // The 3 of the later record for the same door does not replace the 5.
    EXPECT_EQ(xml.Push.Counts.at(L"Door"), 5);
    EXPECT_TRUE(xml.Push.Items.at(L"push/Door").contains(L"Key"));

    CTestEngine engine(L"actions");
    const std::string bytes = ToBinary(xml.List);
    engine.Write(L"Data\\Episod.dat", bytes);
    CBinaryReader file;
    ASSERT_TRUE(file.Open(L"Data\\Episod.dat"));
    SReadList binary;
    EXPECT_TRUE(ReadActionList(file, binary.List, binary.Push));
    // Equal bytes mean equal records, so no field needs its own comparison.
    EXPECT_EQ(ToBinary(binary.List), bytes);
    EXPECT_EQ(binary.Push.Counts, xml.Push.Counts);
    EXPECT_EQ(binary.Push.Items, xml.Push.Items);

    // Cuts after 0, 7, 14 bytes and so on: each is shorter than the whole, so the reader must
    // refuse it and mark the file as failed.
    for (size_t length = 0; length < bytes.size(); length += 7)
    {
        engine.Write(L"Data\\Cut.dat", std::string_view(bytes).substr(0, length));
        ASSERT_TRUE(file.Open(L"Data\\Cut.dat"));
        EXPECT_FALSE(ReadActionList(file, binary.List, binary.Push));
        EXPECT_TRUE(file.IsFailed());
    }
}

TEST(ActionFile, MistakesCostOneLineAndTheirOwnRecord)
{
    struct SCase
    {
        const char* Mistake;
        const wchar_t* Line;
    };
    for (const SCase& c : {SCase{R"(<Vanish Type="Obj"/>)", L"Invalid action name = Vanish; in action = a ; file = "},
                           SCase{R"(<Run par1="b"/>)", L"No find Type action"},
                           SCase{R"(<Run Type="Cat"/>)", L"Invalid action type = Cat file Episod.xml"},
                           SCase{R"(<if><Exist Type="Cat"/></if>)", L"Invalid action if type = Cat file Episod.xml"}})
    {
        // A new capture for each case, so the count of 1 belongs to that mistake alone.
        const kvtcore::CLogCapture log;
        const SReadList read =
            ReadXml((std::string(R"(<Action Name="a">)") + c.Mistake + R"(<Run Type="End"/></Action>)").c_str());
        EXPECT_TRUE(read.Kept);
        // The good record after the mistake survives; the bad one is dropped, and so is a branch
        // whose condition cannot be read.
        EXPECT_EQ(read.List.Actions.size(), 1u);
        EXPECT_EQ(read.List.Branches.size(), 0u);
        EXPECT_EQ(log.CountProblems(), 1);
        EXPECT_TRUE(log.Contains(c.Line)) << c.Mistake;
    }
    const kvtcore::CLogCapture log;
    // Without a name an action is refused and logged. An empty one is refused too, unless it has a
    // Ret, because the answer alone is then worth keeping.
    EXPECT_FALSE(ReadXml(R"(<Action><Run Type="End"/></Action>)").Kept);
    EXPECT_EQ(log.CountProblems(), 1);
    EXPECT_FALSE(ReadXml(R"(<Action Name="a"/>)").Kept);
    EXPECT_TRUE(ReadXml(R"(<Action Name="a" Ret="0"/>)").Kept);
}
