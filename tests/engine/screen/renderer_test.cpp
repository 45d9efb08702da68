#include "engine/screen/renderer.h"

#include <GLES3/gl3.h>
#include <gmock/gmock.h>

#include <fstream>

#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/screen/picture_file.h"
#include "engine/ui/paint/painter.h"
#include "support/expected_log.h"

namespace renderer_test {

constexpr Color Red = {1, 0, 0, 1}, Green = {0, 1, 0, 1}, Blue = {0, 0, 1, 1}, Black = {0, 0, 0, 1};

const std::filesystem::path Shaders = PackedDataFolder() / "shaders";

// A square that faces the camera, from -0.5 to 0.5.
Mesh Square(Color color = {}) {
    MeshData data;
    data.AddFace({{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}}, color);
    return Mesh(data);
}

// Draws 10 by 10 units around the origin, seen from the front, as a picture of 100 by 100 pixels.
class RendererTest : public testing::Test {
protected:
    static constexpr int Size = 100;

    void SetUp() override {
        _screen = OpenOffScreen(Size, Size);
        if (!_screen) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
        _renderer = std::make_unique<Renderer>(*_screen, Shaders);
        camera.position = {0, 0, -10};
        camera.orthographicSize = 5;
        camera.far = 50;
        camera.background = Black;
        around.sunRotation = {};
        around.sunColor = {};
        around.skyColor = around.equatorColor = around.groundColor = Black;
        around.fogStart = 100;
        around.fogEnd = 200;
    }

    // Restarts the renderer with the game's shaders and this one. Returns their folder.
    std::filesystem::path AddShader(const std::string& name, const std::string& text) {
        const auto folder = _folder / name;
        using enum std::filesystem::copy_options;
        std::filesystem::copy(Shaders, folder, recursive | overwrite_existing);
        std::ofstream(folder / (name + ".glsl")) << text;
        _renderer = std::make_unique<Renderer>(*_screen, folder);
        return folder;
    }

    Renderer& renderer() { return *_renderer; }

    void Draw() { _renderer->DrawScene(list, camera, around); }

    // The picture's colour at a point of the scene.
    Color Seen(float x, float y) { return _renderer->Picture().Pixel(int(Size / 2 + 10 * x), int(Size / 2 + 10 * y)); }

    Camera camera;
    Surroundings around;
    DrawList list;

private:
    TemporaryFolder _folder;
    std::unique_ptr<Screen> _screen;
    std::unique_ptr<Renderer> _renderer;
};

MATCHER_P(Looks, expected, "") {
    return std::max({std::abs(arg.r - expected.r), std::abs(arg.g - expected.g), std::abs(arg.b - expected.b)}) < 0.05f;
}

TEST_F(RendererTest, ShowsThingsInTheSunWhereTheyStand) {
    const Mesh square = Square(Red);
    const Material surface("standard");
    list.Draw(square, surface, Matrix4::Placed({2, 1, 0}, {}, {2, 2, 1}));
    list.Draw(square, surface, Matrix4::Placed({-2, 0, 0}, Quaternion::FromEuler({0, 180, 0})));
    for (const float scale : {1.0f, 0.5f}) {
        renderer().renderScale = scale;
        Draw();
        EXPECT_THAT(Seen(2, 1), Looks(Red));
        EXPECT_THAT(Seen(2.8f, 1.8f), Looks(Red));
        EXPECT_THAT(Seen(2, -1), Looks(Black));
        EXPECT_THAT(Seen(-2, 0), Looks(Black)) << "seen from behind";
    }
    around.sunRotation = Quaternion::FromEuler({0, 180, 0});
    Draw();
    EXPECT_THAT(Seen(2, 1), Looks(Black)) << "the sun shines on its back";
}

TEST_F(RendererTest, AnEmptySceneIsTheBackground) {
    const Mesh square = Square(Red);
    const Material surface("standard");
    list.Draw(square, surface, {});
    Draw();
    list.Clear();
    camera.background = Blue;
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Blue));
    EXPECT_EQ(renderer().TriangleCount(), 0u);
}

TEST_F(RendererTest, ThingsThrowShadows) {
    const Mesh square = Square();
    const Material surface("standard");
    Material shy("standard");
    shy.castsShadow = false;
    around.shadowStrength = 1;
    around.sunRotation = Quaternion::FromEuler({0, -45, 0});  // The light comes from the right.
    list.Draw(square, surface, Matrix4::Placed({0, 0, 2}, {}, {9, 9, 1}));
    list.Draw(square, surface, Matrix4::Placed({2, 2, 0}));
    list.Draw(square, shy, Matrix4::Placed({2, -2, 0}));
    Draw();
    const float lit = Seen(0, -2).g;
    EXPECT_GT(lit, 0.7f);
    EXPECT_LT(Seen(0, 2).g, 0.1f);
    EXPECT_NEAR(Seen(-2, 2).g, lit, 0.02f);

    renderer().shadowDistance = 0;
    Draw();
    EXPECT_NEAR(Seen(0, 2).g, lit, 0.02f);
}

TEST_F(RendererTest, ASoftwareRendererKeepsShadowsForOneFrame) {
    if (!renderer().IsSoftware()) GTEST_SKIP() << "a GPU draws them in every frame";
    const Mesh square = Square();
    const Material surface("standard");
    around.shadowStrength = 1;
    around.sunRotation = Quaternion::FromEuler({0, -45, 0});
    const auto drawWithShadowAt = [&](float height) {
        list.Clear();
        list.Draw(square, surface, Matrix4::Placed({0, 0, 2}, {}, {9, 9, 1}));
        list.Draw(square, surface, Matrix4::Placed({2, height, 0}));
        Draw();
    };
    drawWithShadowAt(3);
    drawWithShadowAt(1);
    EXPECT_LT(Seen(0, 3).g, 0.1f);
    drawWithShadowAt(1);
    EXPECT_GT(Seen(0, 3).g, 0.7f);
    EXPECT_LT(Seen(0, 1).g, 0.1f);

    camera.position.x = 20;
    Draw();
    camera.position.x = 0;
    drawWithShadowAt(3);
    EXPECT_LT(Seen(0, 3).g, 0.1f) << "the camera has jumped";
}

TEST_F(RendererTest, AShaderHasASurfaceForWhatIsSwitchedOn) {
    AddShader("lamp", R"(
#include "view.glsl"
#switch LIT _Light
#ifdef VERTEX
void main() { gl_Position = ToPicture * vec4(InWorld(Position), 1); }
#elif defined(LIT)
void main() { Pixel = vec4(0, 1, 0, 1); }
#else
void main() { Pixel = vec4(1, 0, 0, 1); }
#endif
)");
    const Mesh square = Square();
    const Material lamp("lamp");
    ShaderValues off;
    off.Set("_Light", 0.0f);
    list.Draw(square, lamp, Matrix4::Placed({-2, 0, 0}), &off);
    list.Draw(square, lamp, Matrix4::Placed({2, 0, 0}));
    for (const float light : {0.0f, 0.5f, 0.0f}) {
        renderer().globals.Set("_Light", light);
        Draw();
        EXPECT_THAT(Seen(-2, 0), Looks(Red));
        EXPECT_THAT(Seen(2, 0), Looks(light > 0 ? Green : Red));
    }
}

TEST_F(RendererTest, ValuesComeFromTheInstanceTheDrawTheMaterialOrAll) {
    const Mesh square = Square();
    Material surface("flat");
    const Material other("flat");
    renderer().globals.Set("_BaseColor", Red);
    surface.Set("_BaseColor", Green);
    ShaderValues own;
    own.Set("_BaseColor", Blue);
    const Matrix4 places[] = {Matrix4::Placed({-2, 2, 0}), Matrix4::Placed({2, 2, 0})};
    const Color colors[] = {Red, Blue};
    list.Draw(square, other, Matrix4::Placed({-2, 0, 0}));
    list.Draw(square, surface, {});
    list.Draw(square, surface, Matrix4::Placed({2, 0, 0}), &own);
    list.DrawInstances(square, surface, places, {{"_BaseColor", colors}});
    Draw();
    EXPECT_THAT(Seen(-2, 0), Looks(Red));
    EXPECT_THAT(Seen(0, 0), Looks(Green));
    EXPECT_THAT(Seen(2, 0), Looks(Blue));
    EXPECT_THAT(Seen(-2, 2), Looks(Red));
    EXPECT_THAT(Seen(2, 2), Looks(Blue));
}

TEST_F(RendererTest, ChangesOfMeshesAndTexturesShowInTheNextFrame) {
    Mesh square = Square();
    Material surface("flat");
    const auto texture = std::make_shared<Texture>(1, 1, std::vector<Color>{Red});
    surface.Set("_Texture", texture);
    list.Draw(square, surface, {});
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Red));
    texture->SetPixel(0, 0, Green);
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Green));
    square.Replace({});
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Black));
}

TEST_F(RendererTest, DrawsIntoTexturesAndTheInterfaceOverTheScene) {
    const Mesh red = Square(Red), blue = Square(Blue), white = Square();
    const Material surface("flat");
    list.Draw(red, surface, Matrix4::Placed({0, 0, 0}, {}, {5, 10, 1}));
    const auto inset = std::make_shared<const Texture>(20, 20);
    renderer().DrawInto(*inset, list, camera, around);

    Atlas atlas;
    Painter painter(atlas);
    painter.Begin({100, 100});
    painter.Draw(*inset, {0, 30, 40, 40});
    painter.Fill({75, 45, 10, 10}, Blue);
    painter.Fill({75, 48, 10, 4}, Red);
    list.Clear();
    Draw();
    renderer().DrawInterface(painter.Quads());
    EXPECT_THAT(Seen(-3, 0), Looks(Red));
    EXPECT_THAT(Seen(-4.5f, 0), Looks(Black));
    EXPECT_THAT(Seen(3, 0), Looks(Red)) << "what is listed later lies on top";
    EXPECT_THAT(Seen(3, 0.4f), Looks(Blue));
}

TEST_F(RendererTest, FeaturesWorkOnThePictureAndItsDepth) {
    AddShader("swap", R"(
#include "cover.glsl"
#ifndef VERTEX
uniform sampler2D _Colors;
uniform sampler2D _Depth;
void main() { Pixel = texture(_Depth, at).r < 0.5 ? texture(_Colors, at).gbra : vec4(0, 0, 0.5, 1); }
#endif
)");
    const Mesh red = Square(Red);
    const Material surface("flat");
    Material swap("swap");
    list.Draw(red, surface, {});
    renderer().features.push_back({RenderFeature::AfterSolid, [&](ScenePicture& picture) {
                                       swap.Set("_Colors", picture.Colors());
                                       swap.Set("_Depth", picture.Depth());
                                       picture.Cover(swap);
                                   }});
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Blue));
    EXPECT_THAT(Seen(3, 0), Looks(Color{0, 0, 0.5f, 1}));
    renderer().features.front().active = false;
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Red));
}

TEST_F(RendererTest, NormalsAreDrawnOnlyForAFeatureThatNamesThem) {
    AddShader("show", R"(
#include "cover.glsl"
#ifndef VERTEX
uniform sampler2D _Normals;
void main() { Pixel = texture(_Normals, at); }
#endif
)");
    const Mesh square = Square(Red);
    const Material surface("standard"), mark("flat");
    Material show("show");
    list.Draw(square, surface, Matrix4::Placed({-2, 0, 0}, Quaternion::FromEuler({0, 45, 0})));
    list.Draw(square, mark, Matrix4::Placed({2, 0, 0}));
    renderer().features.push_back({RenderFeature::AfterAll, [&](ScenePicture& picture) {
                                       show.Set("_Normals", picture.Normals());
                                       if (picture.Normals()) picture.Cover(show);
                                   }});
    Draw();
    EXPECT_THAT(Seen(-2, 0), testing::Not(Looks(Black))) << "the square itself";
    EXPECT_THAT(Seen(2, 0), Looks(Red));
    renderer().features.front().inputs = NormalsInput;
    Draw();
    EXPECT_THAT(Seen(-2, 0), Looks(Color{0.146f, 0.5f, 0.146f, 1}));
    EXPECT_THAT(Seen(2, 0), Looks(Black)) << "its shader knows of none";
}

TEST_F(RendererTest, TheLastTouchGradesAndFades) {
    const Mesh red = Square(Red);
    const Material surface("flat");
    list.Draw(red, surface, {});
    // A colour cube of 2 by 2 by 2 that swaps red and blue.
    const std::vector<Color> swapped = {Black, Blue, Red, {1, 0, 1, 1}, Green, {0, 1, 1, 1}, {1, 1, 0, 1}, {}};
    renderer().finish.Set("_Grade", std::make_shared<Texture>(4, 2, swapped, TextureOptions{TextureFilter::Smooth}));
    renderer().finish.Set("_GradeContribution", 1);
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Blue));
    renderer().finish.Set("_GradeContribution", 0.5f);
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Color{0.5f, 0, 0.5f, 1}));
    renderer().finish.Set("_Fade", Green);
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Green));
}

TEST_F(RendererTest, AMistakeInAShaderIsToldAndSeen) {
    const ExpectedLog log("Shader");
    AddShader("broken", "#include \"view.glsl\"\nvoid main() { Nonsense(); }\n");
    const Mesh square = Square();
    const Material broken("broken"), missing("missing");
    list.Draw(square, broken, Matrix4::Placed({-2, 0, 0}));
    list.Draw(square, missing, Matrix4::Placed({2, 0, 0}));
    Draw();
    Draw();
    constexpr Color Pink = {1, 0, 1, 1};
    EXPECT_THAT(Seen(-2, 0), Looks(Pink));
    EXPECT_THAT(Seen(2, 0), Looks(Pink));
    EXPECT_THAT(log.Lines(), testing::UnorderedElementsAre(testing::ContainsRegex("broken.glsl:2: .*Nonsense"),
                                                           testing::HasSubstr("missing.glsl")));
}

TEST_F(RendererTest, AnUpdateDoesNotChangeTheShadersOfTheRunningGame) {
    const std::filesystem::path shaders = AddShader("new", "");
    std::ofstream(shaders / "flat.glsl") << "uniform float _OfANewerGame;";
    const Mesh red = Square(Red);
    const Material surface("flat");
    list.Draw(red, surface, {});
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Red));
}

TEST_F(RendererTest, SeveralDrawTheSameThings) {
    const Mesh red = Square(Red);
    const Material surface("flat");
    list.Draw(red, surface, {});
    Draw();
    {
        const auto screen = OpenOffScreen(Size, Size);
        Renderer other(*screen, Shaders);
        other.DrawScene(list, camera, around);
        EXPECT_THAT(other.Picture().Pixel(Size / 2, Size / 2), Looks(Red));
    }
    Draw();
    EXPECT_THAT(Seen(0, 0), Looks(Red));
}

// Some drivers read all enabled vertex arrays, and crash if the buffer of one has been deleted.
TEST_F(RendererTest, NoVertexArrayOutlivesItsBuffer) {
    const Material surface("standard");
    {
        const Mesh square = Square();
        list.Draw(square, surface, {});
        Draw();
        list.Clear();
    }
    Draw();
    for (GLuint location = 0; location < 16; ++location) {
        GLint isEnabled = 0, buffer = 0;
        glGetVertexAttribiv(location, GL_VERTEX_ATTRIB_ARRAY_ENABLED, &isEnabled);
        glGetVertexAttribiv(location, GL_VERTEX_ATTRIB_ARRAY_BUFFER_BINDING, &buffer);
        EXPECT_TRUE(!isEnabled || buffer != 0) << location;
    }
}

// Fills all buffers with zeros, and clears the first pixel of each texture.
void LoseUploads() {
    constexpr Rgba NoColor = {};
    for (GLuint name = 1; name < 100; ++name) {
        if (glIsBuffer(name)) {
            GLint size = 0;
            glBindBuffer(GL_COPY_WRITE_BUFFER, name);
            glGetBufferParameteriv(GL_COPY_WRITE_BUFFER, GL_BUFFER_SIZE, &size);
            glBufferData(GL_COPY_WRITE_BUFFER, size, std::vector<char>(size).data(), GL_STATIC_DRAW);
        }
        if (glIsTexture(name)) {
            glBindTexture(GL_TEXTURE_2D, name);
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, NoColor.data());
        }
    }
    while (glGetError() != GL_NO_ERROR) {  // A depth texture refuses colours.
    }
}

TEST_F(RendererTest, WhatTheGraphicsCardLosesIsUploadedAgain) {
    const Mesh square = Square();
    Material surface("flat");
    surface.Set("_Texture", std::make_shared<Texture>(1, 1, std::vector<Color>{Red}));
    list.Draw(square, surface, {});
    Atlas atlas;
    Painter painter(atlas);
    painter.Begin({100, 100});
    painter.Fill({0, 0, 10, 10}, Green);
    const auto draw = [&] {
        Draw();
        renderer().DrawInterface(painter.Quads());
    };
    draw();
    LoseUploads();
    renderer().DrawScene({}, camera, around);
    EXPECT_THAT(Seen(0, 0), Looks(Black));
    renderer().UploadAgain();
    draw();
    EXPECT_THAT(Seen(0, 0), Looks(Red));
    EXPECT_THAT(Seen(-4.5f, -4.5f), Looks(Green));
}

TEST_F(RendererTest, AWindowShowsTheSameFrames) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);  // Needs no display.
    const auto window = OpenWindow("test", Size, Size);
    if (!window) GTEST_SKIP() << "no window without a display";
    const Mesh square = Square({0.9f, 0.6f, 0.3f, 1});
    const Material surface("standard");
    list.Draw(square, surface, Matrix4::Placed({1, 0, 0}, Quaternion::FromEuler({20, 30, 40}), {3, 2, 1}));
    Draw();
    Renderer inWindow(*window, Shaders);
    inWindow.DrawScene(list, camera, around);
    EXPECT_TRUE(std::ranges::equal(inWindow.Picture().Bytes(), renderer().Picture().Bytes()));
    EXPECT_NE(inWindow.Picture().Pixel(60, 50), Black);
    window->Show();
}

TEST(Renderer, DrawsNothingWhereThereIsNoPicture) {
    Screen screen(320, 200);
    Renderer renderer(screen, "nowhere");
    const Mesh square = Square();
    const Material surface("standard");
    DrawList list;
    list.Draw(square, surface, {});
    Input input;
    screen.Read(input);
    renderer.DrawScene(list, {}, {});
    renderer.DrawInterface({{{}}, {}});
    screen.Show();
    EXPECT_EQ(renderer.Picture().Width(), 320);
}

TEST(PictureFile, KeepsColoursAndSaysWhenItCannot) {
    const TemporaryFolder folder;
    const auto file = folder / "picture.png";
    EXPECT_TRUE(SavePng(Texture(2, 1, std::vector<Color>{Red, Blue}), file));
    EXPECT_GT(std::filesystem::file_size(file), 50u);
    const ExpectedLog log("/nowhere/picture.png");
    EXPECT_FALSE(SavePng(Texture(2, 1, std::vector<Color>{Red, Blue}), "/nowhere/picture.png"));
}

}  // namespace renderer_test
