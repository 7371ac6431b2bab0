/*
 * Builds a drawing from one-pixel pictures in pure colours, has the tool make gallery pictures and
 * music, and reads single pixels to tell what lies on top where. The order of Objects in Yard.xml
 * decides what covers what, while the models give place and size. Each Make writes a new
 * Gallery.xml over the old one but keeps Results and the cache, so a second call shows what is
 * made again.
 */
#include "Support/TestFolder.h"
#include "Tools/RunTool.h"

#include <gmock/gmock.h>

#include <cairo.h>
#include <gdk-pixbuf/gdk-pixbuf.h>

using testing::HasSubstr;

namespace {
constexpr unsigned Red = 0xFF0000, Green = 0x00FF00, Blue = 0x0000FF;

// A red yard, 200 by 100. Right of its middle and above it stands a green gate; lid, dust and key would make all blue.
struct MakeGallery : testing::Test
{
    MakeGallery()
    {
        setenv("CONTENT_CACHE", (Folder.Get() / "Cache").c_str(), 1);
        Folder.Write("Content/Yard.xml", R"(<Back><Objects><Object NameModel="S_Yard"/>
            <Object NameModel="S_Lid" Visible="0"/><Object NameModel="S_Gate%.2d" Numbers="1 2"/>
            <Object NameModel="A_Dust"/><Object NameModel="F_Key"/></Objects></Back>)");
        // The gate is listed before the yard here, so drawing in this order would hide it. Places
        // are centres: 20 + 10 puts the gate from 10 to 50 across, and 25 puts it from 0 to 50
        // upwards.
        std::string models = R"(<Model Name="S_Gate02" X="20" DX="10" Z="25" Width="40" Height="50" Picture="Gate.png"/>
            <Model Name="S_Yard" Width="200" Height="100" Picture="Yard.png"/>)";
        for (const std::string name : {"S_Lid", "A_Dust", "F_Key", "S_Poster"})
            models += "<Model Name='" + name + "' Width='200' Height='100' Picture='Blue.png'/>";
        Folder.Write("Results/Yard.svg/Yard.KVTM", "<Models>" + models + "</Models>");
        Draw("Yard.png", Red);
        Draw("Gate.png", Green);
        Draw("Blue.png", Blue);
    }
    void Draw(const char* name, unsigned colour) const
    {
        // An RGB24 pixel is a 32-bit number in the machine's byte order, so colour itself serves
        // as the image and must outlive the surface.
        cairo_surface_t* surface = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(&colour),
                                                                       CAIRO_FORMAT_RGB24, 1, 1, sizeof colour);
        cairo_surface_write_to_png(surface, (Folder.Get() / "Results/Yard.svg" / name).c_str());
        cairo_surface_destroy(surface);
    }
    SToolResult Make(const std::string& entries) const
    {
        Folder.Write("Content/Gallery.xml",
                     "<Gallery From='Yard.svg' Area='-100 -50 200 100' Sizes='200x100' Models='All.KVTM'>\n" + entries +
                         "</Gallery>");
        return RunTool({Folder.Get() / "Content", Folder.Get() / "Results", "Gallery.xml", "1.0"});
    }
    // Each channel is rounded to all or nothing.
    unsigned ColourAt(const char* name, int x, int y) const
    {
        const std::unique_ptr<GdkPixbuf, decltype(&g_object_unref)> picture(
            gdk_pixbuf_new_from_file((Folder.Get() / "Results/Gallery.xml" / name).c_str(), nullptr), g_object_unref);
        // No mix of the three colours equals this, so a picture that cannot be read fails the
        // comparison.
        if (!picture)
            return -1;
        // Rows may be padded, hence the rowstride; a JPEG has no alpha, so a pixel takes 3 bytes.
        const guchar* pixel = gdk_pixbuf_get_pixels(&*picture) + y * gdk_pixbuf_get_rowstride(&*picture) + x * 3;
        return (pixel[0] > 127) * Red | (pixel[1] > 127) * Green | (pixel[2] > 127) * Blue;
    }

    CTestFolder Folder{"gallery"};
};
}

TEST_F(MakeGallery, LaysASceneTogetherAndCutsItFromTheMiddle)
{
    ASSERT_TRUE(Make("<Scene Name='A' Sizes='200x100 50x50'/><Scene Name='Lid' Show='S_L*'/>"
                     "<Scene Name='Bare' Hide='S_Gate*'/><Scene Name='Poster' Show='S_Poster'/>")
                    .Success);
    // 145 is 45 right of the middle, inside the gate only because DX counts.
    EXPECT_EQ(ColourAt("A_200x100.jpg", 145, 25), Green);
    EXPECT_EQ(ColourAt("A_200x100.jpg", 145, 75), Red);
    // Here the scene is halved and its sides are cut off: 46 stands for (46 - 25) * 2 = 42, in the
    // gate, and 25 for 0, left of it.
    EXPECT_EQ(ColourAt("A_50x50.jpg", 46, 12), Green);
    EXPECT_EQ(ColourAt("A_50x50.jpg", 25, 12), Red);
    EXPECT_EQ(ColourAt("Lid.jpg", 20, 25), Blue);
    EXPECT_EQ(ColourAt("Lid.jpg", 145, 25), Green) << "what is shown keeps its place in the order";
    EXPECT_EQ(ColourAt("Bare.jpg", 145, 25), Red);
    EXPECT_EQ(ColourAt("Poster.jpg", 145, 25), Blue);
    EXPECT_THAT(Folder.Read("Results/Gallery.xml/All.KVTM"),
                HasSubstr(R"(Name="Lid" Picture="Lid.jpg" Width="142.222" Height="71.111")"));
}

TEST_F(MakeGallery, ATrackEndsWithItsLastNoteAndNotWithTheRestAfterIt)
{
    std::filesystem::create_directory(Folder.Get() / "Results/Sounds.xml");
    const std::string tune = Folder.Get() / "Results/Sounds.xml/Tune.wav";
    ASSERT_TRUE(CChildProcess({"sox", "-n", tune, "synth", "6", "sine", "440", "pad", "0", "5"}).Finish());
    ASSERT_TRUE(Make("<Music Name='Track' From='Sounds.xml' File='Tune.wav' Sizes=''/>").Success);
    // At a constant 160 kbit/s a second takes 20000 bytes: the six seconds of tone make 120000,
    // while the five of silence after them would bring it to 220000.
    constexpr double bytesPerSecond = 160'000 / 8;
    EXPECT_NEAR(Folder.Read("Results/Gallery.xml/Track.mp3").size() / bytesPerSecond, 6, 0.2);
}

TEST_F(MakeGallery, TheCacheKeepsNoOldPicture)
{
    ASSERT_TRUE(Make("<Scene Name='A'/><Scene Name='Gone'/>").Success);
    Draw("Gate.png", Blue);
    ASSERT_TRUE(Make("<Scene Name='A'/>").Success);
    EXPECT_EQ(ColourAt("A.jpg", 145, 25), Blue);
    EXPECT_FALSE(std::filesystem::exists(Folder.Get() / "Results/Gallery.xml/Gone.jpg"));
    // Now the upper left quarter fills the picture: 145 stands for -100 + 145 / 2 = -27.5, left of
    // the gate.
    ASSERT_TRUE(Make("<Scene Name='A' Area='-100 -50 100 50'/>").Success);
    EXPECT_EQ(ColourAt("A.jpg", 145, 25), Red);
}

TEST_F(MakeGallery, TellsEachMistakeWithItsLine)
{
    // All four mistakes must come out of one run, so the first may not stop it.
    const SToolResult result = Make("<Scene Name='A' Show='S_Well'/>\n<Film Name='B'/>\n<Scene Name='C' Sizes='big'/>\n"
                                    "<Scene Name='D'/><Scene Name='D'/>");
    EXPECT_FALSE(result.Success);
    for (const char* mistake :
         {":2: the drawing has no model S_Well", ":3: Yard.ogv is not made", ":4: a size", ":5: the name D"})
        EXPECT_THAT(result.Messages, HasSubstr(mistake));
}
