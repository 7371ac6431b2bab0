/*
 * Feeds effects with missing models, reversed ranges and enormous numbers, and checks that they
 * survive at the cost of a known number of log lines. Each case is created by the object factory,
 * loaded over the models of CEffectStage, and then run, drawn and switched through a range of
 * modes. What it draws must stay at finite places.
 */
#include "Engine/Objects/source/EffectStage.h"
#include "Objects/source/ObjectTypes.h"
#include "Objects/source/Playable.h"
#include "Tavo/Objects/FabrikObject.h"

namespace {

using AbsurdProperties = CEffectStage;

// A and B are models of the stage, F and G begin the names of its numbered frames, and Way and Dot
// are its point sets. Names such as Gone, Lost and Felled exist nowhere, which is what costs most
// of the lines. The types are spelled as the factory knows them, MODEL_ANIMATOIN_LIST included.
constexpr struct
{
    const wchar_t* Type;
    const char* Properties;
    int Lines; // in the log
} Cases[] = {
    {L"KACHANIE", "<P NameModel='Gone'/>", 1},
    {L"KACHANIE", "<P NameModel='A' Chastota='3e38' Amplituda='-1e30'/>", 0},
    {L"PLAVAET", "<P NameModel='A'><PropertiesX Chastota='0'/></P>", 0},
    {L"OTRAGENIE", "<P NameModel='Flat' StopProcent='300'/>", 0},
    {L"MOVE_MASK", "<P NameModel='A' MinX='9' MaxX='-9'/>", 0},
    {L"MORFING", "<P NameModel='Lost' NameModel2='B' T1='-1' T2='0'/>", 1},
    {L"GLAZA", "<P NameModelOpen='A' TimeBlinkMin='-5' TimeBlinkMax='0'/>", 0},
    {L"LUCHIPIL", "<P/>", 1},
    {L"LUCHIPIL", "<P NameModel='A' TexturePil='gone.png'><Pil Speed='-1e38'/></P>", 1},
    {L"DEREVO", "<P><Korni><Koren NameModel='Felled'><Child NameModel='A'/></Koren></Korni></P>", 1},
    {L"DEREVO",
     "<P><SilaPrit Value='1e38'><Dir x='1e38'/></SilaPrit><Korni><Koren NameModel='A' "
     "KoefUprugosti='-1e38'/></Korni></P>",
     0},
    {L"MOVE_SPLINE", "<P><Model Model='A' Spline='Way'/><Move TimeMove='1e-30' Loop='1'/></P>", 1},
    {L"MOVE_SPLINE", "<P><Model Model='A' Spline='Way' TimeAnim='0'/><Move TimeStop1='-9' TimeStop2='3e38'/></P>", 1},
    {L"MOVE_SPLINE", "<P><Model Model='A' Spline='Dot'/></P>", 1},
    {L"MOVE_SPLINE", "<P><Model Model='A' Spline='Way' CountKadr='-1'/></P>", 1},
    {L"MOVE_SPLINE", "<P><Model Model='A' Spline='Way' CountKadr='30' Texture='gone'/></P>", 1},
    {L"FRAME_ANIM", "<P TemplateModelName='F' NumOfFrames='2000000000' Infinity='2' SetFactorSpeed='-3e38'/>", 2},
    {L"ANIM_MODEL_LOOP", "<P NameModel='G' CountKadr='60' CountKadrSek='999' TimeStop='-3e38' Napr='0'/>", 1},
    {L"ANIM_MODEL_LOOP", "<P NameModel='F' CountKadrSek='5'/>", 0},
    {L"MEDUZA_ANIM", "<P TemplateModelName='F' NumOfFrames='3'><PropertiesCMeduza Step='0' PauseTime='-1'/></P>", 1},
    {L"ANIMATION3D", "<P NameModel='A' NameAnimXml='Gone.xml' NameAnim='Yawn'/>", 1},
    {L"ANIMATION3D", "<P NameModel='A' NameAnimXml='Habits.xml'/>", 0},
    {L"MODEL_ANIMATOIN_LIST", "<P><Anim Name='Gone' Click='2'/></P>", 1},
    {L"MAX_ANIM2", "<P NameModel='A'><Anim FileAnim='Gone.xaf' NameAnim='A'/></P>", 1},
};

}

TEST_F(AbsurdProperties, CostALineInTheLogAtMost)
{
    kvtgame::CFabrikObject<kvtgame::CBaseObject> factory;
    RegisterObjectTypes(factory);
    for (const auto& [type, properties, lines] : Cases)
    {
        SCOPED_TRACE(properties);
        const std::unique_ptr<kvtgame::CBaseObject> effect = factory.CreateObject(type);
        ASSERT_TRUE(effect);
        // The result of loading is not checked, since an effect that failed to load must bear
        // being run and drawn as well.
        Start(dynamic_cast<kvtgame::CBaseGeometryObject&>(*effect), properties);
        // Nine rounds of a second each. An effect is drawn before its mode changes, so what
        // PlayMode(-1) sets going is seen in the round of mode 0, and mode 7 is only started.
        for (int mode = -1; mode < 8; ++mode)
        {
            Run(*effect, 1);
            for (const kvtcore::SDraw& draw : Draw(*effect))
            {
                // at() throws for a draw without vertices, which fails the test just as an
                // infinite corner does.
                const kvtmath::Vec3 corner = draw.Vertices.at(0).Place;
                EXPECT_TRUE(std::isfinite(corner.x) && std::isfinite(corner.z));
            }
            // Not all types in the table need to have modes; those without are only run and drawn.
            if (auto* playable = dynamic_cast<CPlayable*>(effect.get()))
            {
                playable->StopMode(mode);
                playable->PlayMode(mode);
            }
        }
        // The count must match exactly: a line too few means that a problem went unreported. The
        // log is shared by all cases, so it is emptied after each.
        EXPECT_EQ(Engine.Log().CountProblems(), lines);
        Engine.Log().Clear();
    }
}
