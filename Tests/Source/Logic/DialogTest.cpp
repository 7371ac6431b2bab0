#include "Logic/Dialog.h"
#include "Benches/RecordingFlurry.h"
#include "Engine/Tavo/TestEngine.h"
#include "Logic/ActionRunner.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

// Notes which actions it is asked for.
class CRecordingHost : public CActionHost
{
public:
    CRecordingHost() : CActionHost(0) {}
    mutable std::vector<std::wstring> Actions;

protected:
    const SBackActionList* FindAction(Str name) const override
    {
        Actions.push_back(name);
        return nullptr;
    }
    bool CheckCondition(const SBackCondition&, const SBackActionList&) const override { return false; }
    int ExecuteAction(const SBackAction&, int, bool) override { return 0; }
    int OfferAction(Str, int, const SActionQuery*) override { return -1; }
    int FinishAction(Str, int) override { return 0; }
    std::wstring GetHostName() const override { return L"0"; }
    const wchar_t* GetRecursionMessage() const override { return L""; }
};

// Two lines of two seconds each, and a pause between them.
class Dialogs : public testing::Test
{
protected:
    Dialogs()
    {
        Engine.Write(L"Data\\Localisation\\en\\Dialogs.xml", R"(<Texts>
            <Section Name="k_dialog"><Text Key="t_1">The moon is gone.</Text><Text Key="t_2">Nobody reads it.</Text></Section>
            <Section Name="k_dialog_cut"><Text Key="t_2">Who signed for it?</Text></Section></Texts>)");
        Engine.Write(L"Data\\Localisation\\ru\\Dialogs.xml",
                     R"(<Texts><Section Name="k_dialog"><Text Key="t_1">Луны нет.</Text></Section></Texts>)");
        Engine.SetLanguage(L"en");
        Engine.Write(L"Data\\Dialogs\\Lantry.xml", R"(<Dialog EndTime="5">
            <Talk Time1="0" Time2="2"/><Talk Time1="3" Time2="4"/><Talk Time1="4" Time2="5"/>
            <Text Time1="0" Time2="2" Text="t_1"/><Text Time1="3" Time2="5" Text="t_2"/><Text Time1="3" Time2="5"/>
            <Sound Time="0" Name="Voice_1"/><Sound Time="3" Name="Voice_2"/><Action Time="2.5" Name="a_nod"/>
            <SkipTime Time="3.1"/><SkipTime/></Dialog>)");
        EXPECT_TRUE(Dialog.LoadFromXML(L"Data\\Dialogs\\Lantry.xml"));
        CGlobalGameSoundSystemGetInstance()->Record(&Played);
    }

    void Pass(float seconds)
    {
        for (int i = 0; i < int(seconds * 4 + 0.5f); ++i)
        {
            Dialog.Update(0.25f, &Episode); // hits the times of the file exactly
            Talk += Dialog.TalkStarted ? "(" : Dialog.TalkStopped ? ")" : "";
        }
    }

    CTestEngine Engine{L"Dialogs"};
    CRecordingFlurry Flurry;
    CRecordingHost Episode;
    CDialog Dialog;
    std::vector<std::wstring> Played;
    std::string Talk;
};

TEST_F(Dialogs, SpeakEachLineOnceAtItsTime)
{
    Pass(2);
    EXPECT_EQ(Dialog.GetCurrentText(), L"The moon is gone.");
    EXPECT_THAT(Played, ElementsAre(L"Voice_1"));
    Pass(0.5f);
    EXPECT_EQ(Dialog.GetCurrentText(), L"");
    Pass(1.5f);
    EXPECT_EQ(Dialog.GetCurrentText(), L"Who signed for it?"); // the first section that has the text
    EXPECT_THAT(Played, ElementsAre(L"Voice_1", L"Voice_2"));
    Pass(1);
    EXPECT_FALSE(Dialog.Ended);
    Pass(0.5f);
    EXPECT_TRUE(Dialog.Ended);
    EXPECT_THAT(Episode.Actions, ElementsAre(L"a_nod"));
    EXPECT_EQ(Talk, "()()"); // from one talk straight into the next nobody falls silent
    Dialog.Skip();
    EXPECT_THAT(Flurry.Events, ElementsAre("Dialog name|Data\\Dialogs\\Lantry.xml"));
}

TEST_F(Dialogs, ClicksLeadToTheNextLineAndThenToTheEnd)
{
    Pass(1);
    Dialog.SkipToNextMark();
    EXPECT_EQ(Dialog.GetCurrentText(), L"Who signed for it?");
    Pass(0.25f);
    EXPECT_THAT(Played, ElementsAre(L"Voice_1", L"Voice_2"));
    Dialog.SkipToNextMark(); // a double click takes no line away
    EXPECT_FALSE(Dialog.Ended);
    Pass(0.5f);
    Dialog.SkipToNextMark();
    EXPECT_TRUE(Dialog.Ended);
}

TEST_F(Dialogs, IgnoreAClickRightAfterTheNextLineHasBegun)
{
    Pass(3); // the mark lies at 3
    Pass(0.5f);
    Dialog.SkipToNextMark();
    EXPECT_FALSE(Dialog.Ended);
    Pass(0.25f);
    Dialog.SkipToNextMark();
    EXPECT_TRUE(Dialog.Ended);
}

TEST_F(Dialogs, ChangeTheirLanguageAndReportASkip)
{
    Pass(1);
    Engine.SetLanguage(L"ru");
    Dialog.ReLoadTexts();
    EXPECT_EQ(Dialog.GetCurrentText(), L"Луны нет.");
    Dialog.Skip();
    EXPECT_TRUE(Dialog.Ended);
    EXPECT_THAT(Flurry.Events, ElementsAre("DialogSkip name|Data\\Dialogs\\Lantry.xml"));
}

TEST_F(Dialogs, ThatAreMissingOrDamagedAreRefusedWithOneLogLine)
{
    CDialog other;
    EXPECT_FALSE(other.LoadFromXML(L"Data\\Dialogs\\Nobody.xml"));
    Engine.Write(L"Data\\Dialogs\\Film.xml", "<Rolik/>");
    EXPECT_FALSE(other.LoadFromXML(L"Data\\Dialogs\\Film.xml"));
    EXPECT_EQ(Engine.Log().CountProblems(), 2);
    Engine.Log().Clear();
}

}
