/*
 * Checks how XML files are loaded and read: names are found in any case, missing attributes leave
 * a variable as it was, and damaged or endlessly nested files are refused. The fixture's Load puts
 * the text on disk and parses it into Document, which the tests then query. Elements found there
 * belong to Document, so they hold only until the next Load.
 */
#include "Tavo/Core/Xml.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

namespace {

std::string Repeat(std::string_view text, int count)
{
    std::string repeated;
    for (int i = 0; i < count; ++i)
    {
        repeated += text;
    }
    return repeated;
}

class Xml : public testing::Test
{
protected:
    // The file is written to Data but asked for by its bare name. The folder and the file system
    // end with the call; only the parsed Document stays.
    bool Load(const std::string& content)
    {
        const CTestFolder folder;
        folder.Write("Data/test.xml", content);
        const kvtfile::CFileSystem files(folder.Get());
        return kvt::LoadXml(Document, L"test.xml");
    }

    TiXmlDocument Document;
};

TEST_F(Xml, LooksUpNamesInAnyCaseAndDocumentOrder)
{
    ASSERT_TRUE(Load("\xEF\xBB\xBF<?xml version=\"1.0\" encoding=\"UTF-8\"?><!-- a > b <c> -->"
                     "<Form><!--chapter--><TEXT id='1'/><Other id='2'/><text id='3'/></Form>"));
    const TiXmlElement* form = kvt::FirstChildElementUpper(&Document, "FORM");
    ASSERT_TRUE(form);
    EXPECT_TRUE(form->FirstChild()->ToComment()); // chapter marks are read from comments

    // Joins the ids in document order, so 13 means the first and the third element and nothing
    // else. An empty name matches each element.
    const auto ids = [form](const char* name) {
        std::string found;
        for (const TiXmlElement* element : kvt::ElementsUpper(form, name))
        {
            found += kvt::FindUpper(element, "ID")->Value();
        }
        return found;
    };
    EXPECT_EQ(ids("Text"), "13");
    EXPECT_EQ(ids(""), "123");
    EXPECT_EQ(ids("Nothing"), "");
}

TEST_F(Xml, MissingAttributesLeaveTheValue)
{
    ASSERT_TRUE(Load("<A Text='\xD1\x8F' Int='-5' Float='0.5' Yes='Yes' No='0' Red='#80FF0000' Hex='0xff00ff00'"
                     " Number='255' Damaged='#80FF00'/>"));
    const TiXmlElement* a = Document.RootElement();
    std::wstring text = L"old";
    int number = 7;
    float real = 7;
    bool flag = true;
    uint32_t color = 1;
    // The variables start with values that differ from zero and empty, so a failed read that wrote
    // a default would show. A null element counts as a missing attribute.
    EXPECT_FALSE(kvt::Read(a, "None", text) || kvt::Read(a, "None", number) || kvt::Read(a, "None", real) ||
                 kvt::Read(nullptr, "Int", flag) || kvt::ReadColor(a, "None", color));
    EXPECT_TRUE(text == L"old" && number == 7 && real == 7 && flag && color == 1);

    EXPECT_TRUE(kvt::Read(a, "text", text) && kvt::Read(a, "int", number) && kvt::Read(a, "float", real) &&
                kvt::Read(a, "no", flag));
    EXPECT_TRUE(text == L"\u044F" && number == -5 && real == 0.5f && !flag);
    EXPECT_TRUE(kvt::BoolValue(kvt::FindUpper(a, "Yes")));
    EXPECT_FALSE(kvt::BoolValue(nullptr));

    const struct
    {
        const char* Name;
        uint32_t Color;
    } colors[] = {{"Red", 0x80FF0000}, {"Hex", 0xFF00FF00}, {"Number", 255}};
    for (const auto& [name, expected] : colors)
    {
        EXPECT_TRUE(kvt::ReadColor(a, name, color));
        EXPECT_EQ(color, expected) << name;
    }
}

TEST_F(Xml, RefusesDamagedFiles)
{
    EXPECT_FALSE(kvt::LoadXml(Document, L"none.xml"));
    for (const char* content : {"", "text", "<A", "<A><B></A>", "<A x=></A>", "<A x='1></A>", "<!-- never closed <A/>",
                                "</A>", "<A><?xml version='</A>'?></A>"})
    {
        EXPECT_FALSE(Load(content)) << content;
    }
}

// The parser calls itself for each level: such files would crash it.
TEST_F(Xml, RefusesEndlessNestingHoweverItIsHidden)
{
    EXPECT_TRUE(Load(Repeat("<A>", 200) + Repeat("</A>", 200)));
    // The </A> in the attributes is no closing tag, and the siblings never go deeper than two
    // levels.
    EXPECT_TRUE(Load("<A>" + Repeat("<B/><C t='</A>'>x</C>", 1000) + "</A>"));
    const int count = 100'000;
    EXPECT_FALSE(Load(Repeat("<A>", count) + Repeat("</A>", count)));
    EXPECT_FALSE(Load("<A>" + Repeat("<B t='</A>'>", count)));
    // In these last three it hangs on the apostrophes whether </B> is a closing tag or part of a
    // value; the file is refused either way.
    EXPECT_FALSE(Load("<A>" + Repeat("<B t=x'></B t=x'>", count)));
    EXPECT_FALSE(Load("<A>" + Repeat("<B><1 a='></B>'>", count)));
    EXPECT_FALSE(Load("<A>" + Repeat("<B><!X a='></B>'>", count)));
}

}
