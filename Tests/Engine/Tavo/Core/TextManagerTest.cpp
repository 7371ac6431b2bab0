/*
 * Checks how texts of a language are read and found, how interface elements name their texts, and
 * how commands are run by name. CTextManager merges the files of one language into sections and
 * keys. The functions that load a key read it from an XML element and fall back on a given
 * section. CScriptFunctions keeps one command for each name.
 */
#include "Tavo/Core/TextManager.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/ScriptFunctions.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

namespace {

TEST(TextManager, ReadsAllFilesOfALanguage)
{
    const CTestFolder folder;
    // Spaces and line ends in the XML shrink to one space, while a written \n becomes a line
    // break. The XML comment in the middle must not cut the text short.
    folder.Write("Data/Localisation/en/goals.xml",
                 "<Texts><Section Name='k_goal'><Text Key='t_1'>Find  something\n  to dig with.\\nThe "
                 "shed<!-- old --> &amp; well.</Text><Text Key='t_2'/></Section></Texts>");
    folder.Write(
        "DataCE/Localisation/en/goals.xml",
        "<Texts><Section Name='k_goal'><Text Key='t_1'>late</Text><Text Key='t_3'>Extra</Text></Section></Texts>");
    // Its root is not Texts, so its key f is not found below, and that is no problem for the log.
    folder.Write("Data/Localisation/en/Fonts.xml",
                 "<Fonts><Section Name='k_goal'><Text Key='f'>x</Text></Section></Fonts>");
    folder.Write("Data/Localisation/en/damaged.xml", "<Texts><Section");
    folder.Write("Data/Localisation/ru/goals.xml",
                 "<Texts><Section Name='k_goal'><Text Key='t_3'>\xD0\x81\xD0\xB6</Text></Section></Texts>");
    const kvtfile::CFileSystem files(folder.Get());
    const kvtcore::CLogCapture log;

    kvtgame::CTextManager texts;
    EXPECT_EQ(texts.GetText(L"k_goal", L"t_1"), L"");
    EXPECT_GE(texts.Load(L"en"), 0);
    EXPECT_EQ(texts.GetText(L"k_goal", L"t_1"), L"Find something to dig with.\nThe shed & well.");
    // Files of the same name in both data folders are merged: t_3 is added, but for t_1 the text
    // from Data stays.
    EXPECT_EQ(texts.GetText({L"k_goal", L"t_3"}), L"Extra");
    for (const wchar_t* key : {L"t_2", L"T_1", L"f", L""})
    {
        EXPECT_EQ(texts.GetText(L"k_goal", key), L"");
    }
    EXPECT_EQ(texts.GetText(L"K_GOAL", L"t_1"), L"");
    // The damaged file is the one problem; neither the double key nor the searches in vain are
    // logged.
    EXPECT_EQ(log.CountProblems(), 1);

    EXPECT_LT(texts.Load(L"fr"), 0);
    EXPECT_EQ(texts.GetText(L"k_goal", L"t_3"), L"Extra") << "an unknown language leaves the old one";
    EXPECT_GE(texts.Load(L"ru"), 0);
    EXPECT_EQ(texts.GetText(L"k_goal", L"t_3"), L"Ёж");
    // Loading another language replaces all texts, so t_1, which the Russian file lacks, is gone.
    EXPECT_EQ(texts.GetText(L"k_goal", L"t_1"), L"");
}

TEST(TextManager, KeysComeFromTheElementOrItsSection)
{
    TiXmlDocument document;
    document.Parse(
        ("<A NameText='t_a' KeyText='k_a'/><B TextPanel='t_b'/><C NameText='" + std::string(150, 'x') + "'/>").c_str());
    const TiXmlElement* a = document.FirstChildElement("A");
    // The old values show that each load sets both parts, even when the element has no attribute
    // for them.
    kvtgame::SInitInfoKeyText key{L"old", L"old"};

    kvtgame::LoadInitInfoKeyText(key, a, L"k_form");
    EXPECT_EQ(key.KeyText + L"/" + key.NameText, L"k_a/t_a");
    kvtgame::LoadKeyText(key, document.FirstChildElement("B"), L"k_form", "TextPanel");
    // B has no KeyText, so the section passed in takes its place.
    EXPECT_EQ(key.KeyText + L"/" + key.NameText, L"k_form/t_b");
    kvtgame::LoadInitInfoKeyText(key, document.FirstChildElement("C"), L"k_form");
    // Names are cut to 99 characters, here from 150.
    EXPECT_EQ(key.NameText.size(), 99u);
    kvtgame::LoadInitInfoKeyText(key, nullptr, L"k_form");
    // Without an element the name becomes empty and the section still applies.
    EXPECT_EQ(key.KeyText + L"/" + key.NameText, L"k_form/");
}

TEST(ScriptFunctions, RunTheLastCommandOfAName)
{
    kvtgame::CScriptFunctions commands;
    std::wstring done;
    commands.AddCommand(L"Close", [&done] { done += L"old"; });
    commands.AddCommand(L"Close", [&](kvtgame::CGUIBaseObject*, int argument) {
        // The command replaces itself while it runs and then still uses what it captured, so Run
        // has to keep it alive until it returns.
        commands.AddCommand(L"Close", [&done] { done += L"new"; }); // its window was opened anew
        done += std::to_wstring(argument);
    });
    EXPECT_TRUE(commands.Run(L"Close", nullptr, 3));
    EXPECT_TRUE(commands.Run(L"Close"));
    EXPECT_FALSE(commands.Run(L"close"));
    // The first run adds the argument 3, the second the replacement's "new"; "old" was replaced
    // before it could run.
    EXPECT_EQ(done, L"3new");
}

}
