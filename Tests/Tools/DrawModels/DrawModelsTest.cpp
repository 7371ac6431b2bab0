#include "Support/TestFolder.h"
#include "Tools/RunTool.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

#include <cairo.h>
#include <librsvg/rsvg.h>
#include <tinyxml.h>

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
struct DrawModels : testing::Test
{
    SToolResult Draw(const std::string& content)
    {
        Folder.Write("Yard.svg",
                     "<svg xmlns='http://www.w3.org/2000/svg' viewBox='-200 -150 400 300'>\n" + content + "\n</svg>");
        return RunTool(Folder.Get() / "Yard.svg", Folder.Get() / "Game");
    }
    // With single quotes, so that it can be compared with plain strings.
    std::string Read(const std::string& container) const
    {
        std::string text = Folder.Read("Game/" + container);
        std::ranges::replace(text, '"', '\'');
        return text;
    }

    CTestFolder Folder{"drawing"};
};

// A drawn element, and what the container says about it.
struct SCase
{
    const char* Drawn;
    const char* Made;
};

template <std::size_t count> std::string JoinDrawn(const SCase (&cases)[count])
{
    std::string drawn;
    for (const SCase& one : cases)
        drawn += one.Drawn;
    return drawn;
}
}

// 32 units are 45 pixels: things with such edges are cropped there.
TEST_F(DrawModels, ModelsStandWhereTheyWereDrawn)
{
    const SCase cases[] = {
        // Cropped to what is seen, about its middle.
        {"<rect id='Crop' x='32' y='-64' width='64' height='32'/>",
         "Name='Crop' X='64' Z='48' Picture='Yard.Crop.png' Width='64' Height='32' />"},
        // The pivot moves and turns with the element, which hangs below and to the left of it.
        {"<rect id='Turned' transform='translate(96 64) rotate(90)' data-pivot='0 0' width='64' height='32'/>",
         "Name='Turned' X='96' Z='-64' Picture='Yard.Turned.png' Width='32' Height='64' DX='-16' DZ='-32' />"},
        {"<rect id='Area' width='9' height='9' data-area='-32 -32 96 64' data-y='5' data-wrap='1' data-cells='2 3'/>",
         "Name='Area' X='16' Y='5' Picture='Yard.Area.png' Width='96' Height='64' Cells='2 3' Wrap='1' />"},
        // A picture ends with the pixel in which the drawing has its edge.
        {"<rect id='Edge' x='160' y='-200' width='100' height='136'/>",
         "Name='Edge' X='180.267' Z='107.022' Picture='Yard.Edge.png' Width='40.533' Height='86.044' />"},
        {"<rect id='Plain' x='-32' y='-32' width='64' height='64' data-color='#FF000000'/>",
         "Name='Plain' Color='#FF000000' Width='64' Height='64' />"},
        // Upside down: the picture's upper left corner lies at the lower right.
        {"<rect id='Arrow' x='-9' y='91' width='18' height='18' transform='rotate(180 0 100)' data-color='#FFFFFFFF'/>",
         "Name='Arrow' Z='-100' Color='#FFFFFFFF' "
         "Vertices='9 0 -9 0 0  -9 0 -9 1 0  -9 0 9 1 1  9 0 9 0 1' Triangles='0 1 2 0 2 3' />"},
        {"<rect id='Floor' width='10' height='10' data-corners='-50 0 10  50 0 10  90 40 -60  -90 40 -60'/>",
         "Name='Floor' Picture='Yard.Floor.png' "
         "Vertices='-50 0 10 0 0  50 0 10 1 0  90 40 -60 1 1  -90 40 -60 0 1' Triangles='0 1 2 0 2 3' />"},
    };
    const auto result = Draw("<g id='models'>" + JoinDrawn(cases) + "</g>");
    ASSERT_TRUE(result.Success) << result.Messages;

    const std::string models = Read("Yard.KVTM");
    for (const SCase& one : cases)
        EXPECT_THAT(models, HasSubstr(one.Made));
}

TEST_F(DrawModels, TheWholeDrawingCanStandSmaller)
{
    const auto result = Draw("<g transform='translate(0 20)'><g id='models' data-scale='.5'>"
                             "<rect id='S_Cup' x='40' y='20' width='40' height='20' data-pivot='40 20'/></g></g>"
                             "<g id='meshes'><rect id='T_Cup' x='40' y='40' width='40' height='20'/></g>");
    ASSERT_TRUE(result.Success) << result.Messages;
    EXPECT_THAT(Read("Yard.KVTM"),
                HasSubstr("X='20' Z='-20' Picture='Yard.S_Cup.png' Width='20' Height='10' DX='10' DZ='-5'"));
    EXPECT_THAT(Read("Yard.KVTT"), HasSubstr("Name='T_Cup' X='30' Z='-25' Width='20' Height='10'"));
}

TEST_F(DrawModels, OnePictureServesAWholeSeries)
{
    const auto result = Draw(
        "<g id='models'><rect data-name='S_Chip%d' x='-96' y='-96' width='32' height='32'"
        " data-columns='2' data-rows='2' data-step='32 64' data-first='5'/>"
        "<rect data-name='S_Board%d_%.2d' width='32' height='32' data-columns='2' data-rows='2' data-step='10 10'/>"
        "<rect data-name='S_Bell0%d' x='-32' y='-32' width='64' height='64' data-places='-60 5 70 8'/>"
        "<rect data-name='S_Shard%d' x='96' y='96' width='64' height='32' data-cut='2 1'/></g>"
        "<g id='meshes'><g data-name='T_Chip%.2d' data-of='S_Chip%d'/><g id='T_Shard' data-of='S_Shard2'/></g>");
    ASSERT_TRUE(result.Success) << result.Messages;
    EXPECT_THAT(Read("Yard.KVTM"),
                AllOf(HasSubstr("Name='S_Chip5' X='-80' Z='80' Picture='Yard.S_Chip5.png'"),
                      HasSubstr("Name='S_Chip8' X='-48' Z='16' Picture='Yard.S_Chip5.png'"),
                      HasSubstr("Name='S_Board2_01' X='16' Z='-26'"), HasSubstr("Name='S_Bell02' X='70' Z='-8'"),
                      HasSubstr("Name='S_Shard2' X='144' Z='-112' Picture='Yard.S_Shard1.png' Width='32' Height='32' "
                                "Part='0.5 0 1 1'")));
    EXPECT_THAT(Read("Yard.KVTT"), AllOf(HasSubstr("Name='T_Chip06' X='-48' Z='80' Width='32' Height='32'"),
                                         HasSubstr("Name='T_Shard' X='144' Z='-112' Width='32' Height='32'")));
}

TEST_F(DrawModels, WhatIsLargeAndHasNoGapBecomesAJpeg)
{
    const SCase cases[] = {
        // Edges, corners and seams lie within a pixel.
        {"<path id='Ground' d='M-180.2-140H0.3V140H-180.2zM0.3-140H180V140H0.3z'/>", "Picture='Yard.Ground.jpg'"},
        {"<path id='Screen' d='M-180.35-140.5H180.35V140.5H-180.35z'/>", "Picture='Yard.Screen.jpg'"},
        {"<path id='Tile' d='M0 0H64V64H0z'/>", "Picture='Yard.Tile.png'"},
        {"<path id='Frame' d='M-180-140H180V140H-180zM-9-9V9H9V-9z'/>", "Picture='Yard.Frame.png'"},
        {"<g id='Shadowed'><path d='M-190-145H190V145H-190z' opacity='.4'/><path d='M-180-140H180V140H-180z'/></g>",
         "Picture='Yard.Shadowed.png'"},
        {"<path id='Veil' d='M-180-140H180V140H-180z' opacity='.8'/>", "Picture='Yard.Veil.png'"},
    };
    const auto result = Draw("<g id='models'>" + JoinDrawn(cases) + "</g>");
    ASSERT_TRUE(result.Success) << result.Messages;
    const std::string models = Read("Yard.KVTM");
    for (const SCase& one : cases)
        EXPECT_THAT(models, HasSubstr(one.Made));
}

TEST_F(DrawModels, AContainerForEachModelWhenTheyAreSplit)
{
    const auto result = Draw("<g id='models' data-split='1'><rect id='Key' width='9' height='9'/>"
                             "<rect id='Oil' width='9' height='9'/></g>");
    ASSERT_TRUE(result.Success) << result.Messages;
    EXPECT_THAT(Read("Oil.KVTM"), AllOf(HasSubstr("Picture='Oil.Oil.png'"), Not(HasSubstr("Key"))));
    EXPECT_FALSE(std::filesystem::exists(Folder.Get() / "Game/Yard.KVTM"));
}

TEST_F(DrawModels, HitMeshesTakeEveryShapeAndLieAsTheyAreDrawn)
{
    const SCase cases[] = {
        {"<polygon id='T_Kite' points='-60,-30 0,-50 10,40 -50,50'/>",
         "Name='T_Kite' X='-25' Y='1' Points='-35 30 25 50 35 -40 -25 -50' />"},
        // The triangles keep out of the notch.
        {"<polygon id='T_Arrow' points='-10,0 0,10 10,0 0,40' data-pivot='0 0'/>",
         "Name='T_Arrow' Y='2' Points='-10 0 0 -10 10 0 0 -40' Triangles='3 0 1 3 1 2' />"},
        // Glass is not hit; the mesh stands at its model's pivot.
        {"<g id='T_Lamp' data-of='S_Lamp'/>",
         "Name='T_Lamp' X='96' Y='3' Z='-96' Width='32' Height='32' DX='16' DZ='-16' />"},
        // The second ring of corners is the hole.
        {"<circle id='T_Ring' r='40' data-hole='20'/>", "Name='T_Ring' Y='4' Points='40 0 "},
        {"", " 20 0 "},
        // The game turns it: its shape is written upright.
        {"<rect id='T_Plank' x='90' y='-50' width='20' height='100' data-angle='-30'/>",
         "Name='T_Plank' X='100' Y='5' Angle='-30' Width='20' Height='100' />"},
    };
    const auto result = Draw("<g id='models'><g id='S_Lamp' data-pivot='96 96'>"
                             "<rect x='50' y='50' width='99' height='99' opacity='.6'/>"
                             "<rect x='96' y='96' width='32' height='32'/></g></g>"
                             "<g id='meshes' data-stack='1'>" +
                             JoinDrawn(cases) + "</g>");
    ASSERT_TRUE(result.Success) << result.Messages;

    const std::string meshes = Read("Yard.KVTT");
    for (const SCase& one : cases)
        EXPECT_THAT(meshes, HasSubstr(one.Made));
}

TEST_F(DrawModels, OutlinesOfRoundThingsHaveFewCorners)
{
    const auto result = Draw("<g id='models'><circle id='S_Moon' r='60'/></g>"
                             "<g id='meshes'><g id='T_Moon' data-of='S_Moon'/></g>");
    ASSERT_TRUE(result.Success) << result.Messages;
    TiXmlDocument meshes;
    ASSERT_TRUE(meshes.LoadFile((Folder.Get() / "Game/Yard.KVTT").c_str()));
    std::istringstream points(meshes.RootElement()->FirstChildElement()->Attribute("Points"));
    int corners = 0;
    for (double x, z; points >> x >> z; ++corners)
        EXPECT_NEAR(std::hypot(x, z), 60, 2);
    EXPECT_LE(corners, 16);
    EXPECT_GE(corners, 12);
}

TEST_F(DrawModels, PathsHaveDepthsAndMoveWithTheirPiece)
{
    const auto result = Draw("<g id='points'>"
                             "<polyline id='P_Heron' points='-40,-10 -20,-60 0,0' data-y='0 5 10'/>"
                             "<polyline id='P_Slots' points='0,0 10,0' data-y='7'"
                             " transform='translate(50 20)' data-pivot='0 0'/></g>");
    ASSERT_TRUE(result.Success) << result.Messages;
    EXPECT_THAT(Read("Yard.KVTP"), AllOf(HasSubstr("Name='P_Heron' List='-40 0 10 -20 5 60 0 10 0' />"),
                                         HasSubstr("Name='P_Slots' X='50' Z='-20' List='0 7 0 10 7 0' />")));
}

TEST_F(DrawModels, LoosePicturesHaveTheirOwnNamesSizesAndForms)
{
    const auto result = Draw("<g id='pictures'><rect id='drop.tga' x='32' width='64' height='32' fill='#ff8000'/>"
                             "<rect id='Drop.png' x='2' width='8' height='6' data-area='2 0 8 6' data-size='80 60'/>"
                             "<rect id='Paper.jpg' width='90' height='90' fill='#e2cc98'/></g>");
    ASSERT_TRUE(result.Success) << result.Messages;

    const std::string tga = Folder.Read("Game/drop.tga");
    ASSERT_EQ(tga.size(), 18 + 90 * 45 * 4u);
    EXPECT_EQ(tga.substr(12, 4), std::string("\x5a\0\x2d\0", 4));
    EXPECT_EQ(tga.substr(18, 4), std::string("\0\x80\xff\xff", 4)); // blue, green, red, alpha
    EXPECT_EQ(Folder.Read("Game/Drop.png").substr(16, 8), std::string("\0\0\0\x50\0\0\0\x3c", 8));
    EXPECT_EQ(Folder.Read("Game/Paper.jpg").substr(0, 2), "\xff\xd8");
}

TEST_F(DrawModels, MistakesAreToldWithFileLineAndElement)
{
    const SCase cases[] = {
        {"<g id='models'><g/></g>", "Yard.svg:2: <g>: needs an id or a data-name"},
        {"<g id='models'><rect id='A' width='9' height='9' opacity='0'/></g>", "Yard.svg:2: A: shows nothing"},
        {"<g id='models'><rect id='A' width='9' height='9'/><g id='A'/></g>", "A: the name is used twice"},
        {"<g id='models'><rect data-name='A%d' width='9' height='9'/><rect id='A1' width='9' height='9'/></g>",
         "A1: the name A1 is used twice"},
        {"<g id='models'><rect data-name='A%d' width='9' height='9' data-cut='0 3'/></g>", "A%d: is a series without"},
        {"<g id='models'><rect data-name='A' width='9' height='9' data-rows='3'/></g>", "A: the name of a series"},
        {"<g id='models'><rect id='A' width='9' height='9' data-pivot='4'/></g>", "A: data-pivot needs 2 numbers"},
        {"<g id='models'><rect id='A' width='9' height='9' transform='turn(3)'/></g>", "A: cannot read its transform"},
        {"<g id='models'><rect id='../A' width='9' height='9'/></g>", "../A: names become file names"},
        {"<g id='models'><image id='A' href='photo.png'/></g>", "A: drawings hold no bitmaps"},
        {"<g id='pictures'><rect id='A.gif' width='9' height='9'/></g>", "A.gif: its name must end in"},
        {"<g id='pictures'><rect data-name='A%d.png' width='9' height='9'/></g>", "pictures have no series"},
        {"<g id='pictures'><rect id='A.png' width='9' height='9' data-size='9 9'/></g>", "A.png: data-size is for"},
        {"<g id='pictures'><rect id='A.png' width='9' height='9' data-area='1 2' data-size='9 9'/></g>",
         "A.png: data-area needs 4 numbers"},
        {"<g id='meshes'><path id='A' d='M0 0H9V9z'/></g>", "A: is neither a polygon"},
        {"<g id='meshes'><g id='A' data-of='B'/></g>", "A: there is no model B"},
        {"<g id='meshes'><polygon id='A' points='0,0 30,30 30,0 0,30'/></g>", "A: its outline crosses itself"},
        {"<g id='meshes'><polygon id='A' points='0,0 50,0 50,50 20,-20 0,50'/></g>", "A: its outline crosses itself"},
        {"<g id='points'><polyline id='A' points='0,0 5'/></g>", "A: needs points"},
        {"<g id='modles'/>", "has none of the groups"},
        {"<g id='models'>", "Yard.svg:"},
    };
    for (const SCase& one : cases)
    {
        const auto result = Draw(one.Drawn);
        EXPECT_FALSE(result.Success) << one.Drawn;
        EXPECT_THAT(result.Messages, HasSubstr(one.Made));
    }
}

// librsvg alone would cut it off there while it still shines.
TEST_F(DrawModels, ATurnedGlowEndsAtItsEdgeLikeAnyOther)
{
    const auto result =
        Draw("<defs><radialGradient id='glow'><stop stop-color='#fff'/>"
             "<stop offset='1' stop-color='#fff' stop-opacity='0'/></radialGradient></defs><g id='models'>"
             "<circle id='Upright' r='60' fill='url(#glow)' data-area='-64 -64 128 128'/>"
             "<g id='Turned' transform='rotate(45)' fill='url(#glow)' data-area='-64 -64 128 128'>"
             "<ellipse rx='60' ry='60'/></g></g>");
    ASSERT_TRUE(result.Success) << result.Messages;

    std::vector<std::vector<int>> glows;
    for (const char* name : {"Upright", "Turned"})
    {
        const std::string file = (Folder.Get() / "Game/Yard.").string() + name + ".png";
        cairo_surface_t* picture = cairo_image_surface_create_from_png(file.c_str());
        ASSERT_EQ(cairo_surface_status(picture), CAIRO_STATUS_SUCCESS) << file;
        const int middle = cairo_image_surface_get_height(picture) / 2;
        const unsigned char* row =
            cairo_image_surface_get_data(picture) + middle * cairo_image_surface_get_stride(picture);
        std::vector<int>& strengths = glows.emplace_back();
        for (int x = 0; x < cairo_image_surface_get_width(picture); x++)
            strengths.push_back(row[4 * x + 3]);
        cairo_surface_destroy(picture);
    }
    ASSERT_EQ(glows[0].size(), glows[1].size());
    for (std::size_t x = 0; x < glows[0].size(); x++)
        EXPECT_NEAR(glows[0][x], glows[1][x], 3) << x;
}

// Filters look at their surroundings, and noise belongs to a place: neither may change when an element is drawn
// alone and cut out.
TEST_F(DrawModels, ModelsLaidOverEachOtherAreTheWholeDrawing)
{
    const auto result = Draw(
        "<defs><filter id='soft'><feGaussianBlur stdDeviation='9'/></filter><filter id='rough'>"
        "<feTurbulence baseFrequency='.03' numOctaves='3' result='n'/>"
        "<feDisplacementMap in='SourceGraphic' in2='n' scale='15' result='s'/>"
        "<feDiffuseLighting in='n' surfaceScale='6' result='l'><feDistantLight azimuth='235' elevation='48'/>"
        "</feDiffuseLighting><feComposite in='s' in2='l' operator='arithmetic' k1='1'/></filter>"
        "<g id='lamp'><circle r='30' fill='#ffc763' filter='url(#soft)'/></g></defs>"
        "<g id='models' fill='#8d5d42'>"
        "<rect id='S_Ground' x='-250' y='-200' width='500' height='400' fill='#24406c' opacity='.95' "
        "filter='url(#rough)'/>"
        "<g id='S_Hut' transform='rotate(12) scale(1.3)'><path d='M-60 40V-20L0-60 60-20V40z' filter='url(#rough)'/>"
        "<use href='#lamp' x='20'/></g><use id='S_Lamp' href='#lamp' transform='translate(120 60)' opacity='.7'/></g>");
    ASSERT_TRUE(result.Success) << result.Messages;

    // The pixels of a screen of 1920 by 1080, a corner of them in the origin.
    constexpr double fineness = 1080.0 / 768;
    constexpr int width = 564, height = 422, beyond = 40; // filters see more than the picture
    using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
    const auto makeSurface = [] {
        return Surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
    };

    const Surface laid = makeSurface();
    TiXmlDocument models;
    ASSERT_TRUE(models.LoadFile((Folder.Get() / "Game/Yard.KVTM").c_str()));
    cairo_t* context = cairo_create(laid.get());
    for (const TiXmlElement* model = models.RootElement()->FirstChildElement(); model;
         model = model->NextSiblingElement())
    {
        const auto number = [&](const char* name) {
            return std::atof(model->Attribute(name) ? model->Attribute(name) : "");
        };
        const std::filesystem::path file = Folder.Get() / "Game" / model->Attribute("Picture");
        const Surface picture(cairo_image_surface_create_from_png(file.c_str()), cairo_surface_destroy);
        cairo_set_source_surface(context, picture.get(),
                                 std::round(width / 2 + (number("X") - number("Width") / 2) * fineness),
                                 std::round(height / 2 - (number("Z") + number("Height") / 2) * fineness));
        cairo_paint(context);
    }
    cairo_destroy(context);

    const Surface whole = makeSurface();
    context = cairo_create(whole.get());
    std::string text = Folder.Read("Yard.svg");
    const auto replace = [&](std::string_view from, std::string_view to) {
        text.replace(text.find(from), from.size(), to);
    };
    replace("-200 -150 400 300", "-322 -251 644 502");
    replace("id='models'", "id='models' transform='scale(1.40625)'");
    replace("surfaceScale='6'", "surfaceScale='8.4375'");
    Folder.Write("Fine.svg", text);
    RsvgHandle* drawing = rsvg_handle_new_from_file((Folder.Get() / "Fine.svg").c_str(), nullptr);
    const RsvgRectangle view{-beyond, -beyond, width + 2 * beyond, height + 2 * beyond};
    ASSERT_TRUE(rsvg_handle_render_document(drawing, context, &view, nullptr));
    g_object_unref(drawing);
    cairo_destroy(context);

    const unsigned char *a = cairo_image_surface_get_data(laid.get()), *b = cairo_image_surface_get_data(whole.get());
    int largest = 0, coloured = 0;
    for (int i = 0; i < width * height * 4; ++i)
    {
        largest = std::max(largest, std::abs(a[i] - b[i]));
        coloured += b[i] > 0;
    }
    EXPECT_LE(largest, 2);
    EXPECT_GT(coloured, width * height * 3);
}
