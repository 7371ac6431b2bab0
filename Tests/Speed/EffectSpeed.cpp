// What one effect of the usual size adds to a frame, its update and its draws: at most 0.5 ms.

#include "Engine/Tavo/TestEngine.h"
#include "Objects/source/KeyframePlayer.h"
#include "Objects/source/ObjectTypes.h"
#include "Speed/Speed.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Objects/BaseObject.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Render/RenderSystem.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <tinyxml.h>

namespace {

// Each row is a type for the factory and a complete XML document, whose root element goes to Load.
// The models, pictures, point sets and animations named here must exist in WriteStage. The
// benchmark's argument is the index of a row, so a new row is measured without further changes,
// but moving rows changes their numbers; the label shows the type.
constexpr struct
{
    const wchar_t* Type;
    const char* Properties;
} Effects[] = {
    {L"LAMPA", "<P NameModel='A' MinAlpha='0.3' MaxAlpha='1' TimeVis='0.2' TimeUnVis='0.1' MinTimeVis='0.2'/>"},
    {L"LUCHI", "<P NameModel='A' Alpha1Overlay='0.3' Alpha2Overlay='0.6'/>"},
    {L"BLESK", "<P NameModel='A' NamePoint='Stage.KVTP'><Point MaxDeltaTime='1'/><Begin MinTime='1'/><Center/>"
               "<End MinTime='1'/></P>"},
    {L"ROBLIKI", "<P NameModel='A' NameSpline='Many' T='1' ProcentVisible='80'/>"},
    {L"FIRE", "<P NameModel='A' TSizeX='40' TSizeY='80' DeltaTime='0.004' KoefRand='0.6'/>"},
    {L"FIRE_PART", "<P><FirePart><Fire Texture='f01.png' DTime='0.02'/><Overlay Texture='f02.png'/></FirePart></P>"},
    {L"OBLAKA", "<P NameModel='A' Texture='f01.png' CountCadr='4' MaxCountOblaka='12' BeginCountOblaka='12'>"
                "<Oblako MaxCountPart='12'/><Particle W='256' H='80' MinAlpha='0.5' MaxSpeedAngle='1'/></P>"},
    {L"RAIN", "<P Texture='f01.png' dt='0.004' T='1.25'/>"},
    {L"LISTOPAD", "<P M1='A' M2='B' Rot3D='1'/>"},
    {L"MOLNIA", "<P><Obj Model='A' Type='Overlay'/><Obj Model='B' IsMoln='1'/></P>"},
    {L"MOLNII_ELEKTR", "<P State='1'><Zasvet NameModel='A'/><Molniya NameModel='A'/><Molniya NameModel='B'/></P>"},
    {L"MOVE_TEXTURE", "<P NameModel='A' Vu='0.1' AsOverlay='2'/>"},
    {L"STRUYA", "<P NameModel='A' State='2'><Struya Speed='1'/><Struya Speed='2'/></P>"},
    {L"ANIMTEXTURE3D", "<P NameModel='A' BaseTexture='f' ExtTexture='.png' DeltaTime='0.1'/>"},
    {L"ANIM_TEXTURE_LOOP", "<P NameModel='A' TextreName='f' TextreName2='.png' CountKadr='2' CountKadrSek='9'/>"},
    {L"KACHANIE", "<P NameModel='A'/>"},
    {L"PLAVAET", "<P NameModel='A'/>"},
    {L"OTRAGENIE", "<P NameModel='Net'/>"},
    {L"DEREVO", "<P><Veter MinDTime='2' MinTimeSila='2' MinSila='0.01'><Dir x='1'/></Veter><Korni><Koren NameModel='A'>"
                "<Child NameModel='B'><Child NameModel='F01'/><Child NameModel='F02'/></Child></Koren></Korni></P>"},
    {L"GLAZA", "<P NameModel='A' NameModelOpen='B'/>"},
    {L"MORFING", "<P NameModel='A' NameModel2='B'/>"},
    {L"MOVE_MASK", "<P NameModel='A'/>"},
    {L"LUCHIPIL", "<P NameModel='A' TexturePil='f02.png'><Pil Speed='0.1'/><Pil Speed='0.2'/></P>"},
    {L"MOVE_SPLINE", "<P><Model Model='F' CountKadr='2' Spline='Many'/><Move Loop='1' SmoothDir='1'/></P>"},
    {L"FRAME_ANIM", "<P TemplateModelName='F' NumOfFrames='2' OnStart='PlayLoop'/>"},
    {L"ANIM_MODEL_LOOP", "<P NameModel='F' CountKadr='2' Overlay='1'/>"},
    {L"MEDUZA_ANIM", "<P TemplateModelName='F' NumOfFrames='2'><PropertiesCMeduza PauseTime='0'/></P>"},
    {L"ANIMATION3D", "<P NameModel='A' NameAnimXml='Stage.xml' NameAnim='Nod'/>"},
    {L"MODEL_ANIMATOIN_LIST", "<P><Model NameModel='A'/><Anim Name='Nod' File='Data/Animation/Stage.xml'/></P>"},
    {L"MAX_ANIM2", "<P NameModel='Net'><Anim FileAnim='Stage.xaf' NameAnim='Go'/></P>"},
};

// Writes everything that the rows of Effects refer to, and loads the render settings. It must run
// before an effect is loaded.
void WriteStage(CTestEngine& engine)
{
    engine.WritePicture(L"f01.png", 64, 64, 0x80FFFFFF);
    engine.WritePicture(L"f02.png", 64, 64, 0x80FF8000);
    // F01 and F02 are the frames of the effects that ask for a model F with two frames. The
    // pattern F%.2d in Stage.xml writes at least two digits, so 1 becomes F01.
    engine.Write(L"Stage.KVTM", "<Models><Model Name='A' Picture='f01.png' Width='64' Height='64'/>"
                                "<Model Name='B' Picture='f02.png' Width='64' Height='64'/>"
                                "<Model Name='F01' Picture='f01.png' Width='64' Height='64'/>"
                                "<Model Name='F02' Picture='f02.png' Width='64' Height='64'/>"
                                "<Model Name='Net' Picture='f01.png' Width='64' Height='64' Cells='1 80'/></Models>");
    engine.Write(L"Data\\Animation\\Stage.xml",
                 "<Animations><Animation Name='Nod' FileModel='Stage.KVTM' Model='F%.2d' Count='2'/></Animations>");
    // The two samples differ only in the tenth number, 0 and then 9, so the animation has two
    // different poses.
    engine.Write(L"Stage.xaf", "<MaxAnimation><Node name='Go'><Samples><S v='1 0 0 0 1 0 0 0 1 0 0 0'/>"
                               "<S v='1 0 0 0 1 0 0 0 1 9 0 0'/></Samples></Node></MaxAnimation>");
    std::string points;
    // 150 points of three numbers each, on a straight line: 0 0 0, then 4 0 0, up to 596 0 0.
    for (int i = 0; i < 150; ++i)
    {
        points += std::to_string(i * 4) + " 0 0 ";
    }
    // The effects that follow a spline or a list of points ask for it by the name Many.
    engine.Write(L"Stage.KVTP", "<Sets><Set Name='Many' List='" + points + "'/></Sets>");
    engine.Write(L"Stage_Settings.xml",
                 "<RenderSettings><Setting Name='MT_PARTICLE'/><Setting Name='MT_PARTICLE_OVERLAY' Blend='Light'/>"
                 "<Setting Name='MT_FIRE' Blend='Light'/><Setting Name='MT_STRUYA'/>"
                 "<Setting Name='MT_LUCHI_PIL' Blend='Light'/><Setting Name='MT_TEXTURE_ALPHA_CULL_NONE'/>"
                 "<Setting Name='MT_TEXTURE_ALPHA_OVERLAY_SR_SMOOTH'/></RenderSettings>");
    // Reads the file written just above, so the order of the two matters.
    CGlobalRenderSystemGetInstance2()->LoadSettings(L"Stage_Settings.xml");
}

// Builds one effect by its type name, loads it from its row and lets it run before measuring. The
// engine is declared before the effect and so outlives it, since the effect is destroyed while its
// context still exists.
void PlayEffect(benchmark::State& state)
{
    const auto& [type, properties] = Effects[state.range(0)];
    state.SetLabel(kvt::ToUtf8(type));
    CTestEngine engine(L"Speed", CTestEngine::WithWindow{});
    WriteStage(engine);
    kvtgame::CFabrikObject<kvtgame::CBaseObject> factory;
    RegisterObjectTypes(factory);
    const std::unique_ptr<kvtgame::CBaseObject> effect = factory.CreateObject(type);
    TiXmlDocument document;
    document.Parse(properties);
    // A negative result is a failure, but so is any problem in the log, even one from WriteStage.
    // Otherwise an effect with a missing picture or model could be measured as if it were
    // complete.
    if (effect->Load(document.RootElement(), L"Stage.KVTM", 0) < 0 || engine.Log().CountProblems() > 0)
    {
        state.SkipWithError("the effect does not load");
        return;
    }
    // The cast gives null for effects that are not keyframe players, and those go on as they are.
    // The players are set to loop, so that they do not have to be started again during the
    // measurement.
    if (auto* player = dynamic_cast<CKeyframePlayer*>(effect.get()))
    {
        player->PlayLoop();
    }
    // Updates before the measurement, so that the work of an effect's first frames counts neither
    // as time nor as memory taken.
    engine.Run(2, [&] { effect->Update(CTestEngine::FrameTime, engine.Cursor()); });

    // Everything goes to the driver, but no pixel is painted: that is the graphics card's work.
    glEnable(GL_SCISSOR_TEST);
    // No pixel lies in an empty box. The scissor test also applies to glClear, so clearing the
    // window paints nothing either.
    glScissor(0, 0, 0, 0);
    // Read after all the preparation, so that the column holds only what the rounds take.
    const size_t before = CountAllocations();
    for (auto _ : state)
    {
        // The beginning and end of the frame lie inside the timed loop, so the result holds their
        // cost as well as that of the effect.
        CGlobalRenderSystemGetInstance2()->BeginFrame();
        effect->Update(CTestEngine::FrameTime, engine.Cursor());
        effect->Render();
        EndFrame();
    }
    ReportAllocations(state, before);
}
// DenseRange includes its last value, hence the - 1. With a fixed 500 rounds every effect is
// measured over the same number of frames.
BENCHMARK(PlayEffect)->DenseRange(0, std::size(Effects) - 1)->Iterations(500)->Unit(benchmark::kMillisecond);

}
