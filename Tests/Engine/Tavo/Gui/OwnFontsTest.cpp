// The built game can be copied to a computer that has none of its fonts.

#include "Engine/Tavo/TestEngine.h"
#include "Support/BuiltGame.h"
#include "Support/TestFolder.h"
#include "Support/TestVariables.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Render/Fonts.h"

#include <SDL_ttf.h>
#include <gmock/gmock.h>

namespace {

TEST(OwnFonts, AreThereWhereTheSystemHasNone)
{
    // FONTCONFIG_FILE points to a configuration that names no font folder, and it does so before
    // the engine starts, so the fonts opened below have to come with the game.
    const CTestFolder system;
    system.Write("fonts.conf", "<fontconfig/>");
    const CTestVariables config({"FONTCONFIG_FILE"}, system.Get() / "fonts.conf");
    const CTestEngine engine(L"OwnFonts", BuiltGameFolder());
    for (const wchar_t* name : {L"text", L"title", L"small", L"subtitle"})
    {
        const kvtgame::SFontEntry entry = kvtgame::CFonts::Get().Find(name);
        const TTF_Font* font = kvtgame::CFonts::Get().Open(entry, 24);
        ASSERT_TRUE(font);
        // The family in the entry may be longer than the name in the font file but has to begin
        // with it, so a substitute of another family fails here.
        EXPECT_THAT(kvt::ToUtf8(entry.Family), testing::StartsWith(TTF_FontFaceFamilyName(font)));
        EXPECT_THAT(TTF_FontFaceStyleName(font), testing::HasSubstr(entry.Italic ? "Italic" : "Regular"));
    }
}

}
