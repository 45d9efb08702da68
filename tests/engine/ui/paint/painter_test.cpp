#include "engine/ui/paint/painter.h"

#include <gmock/gmock.h>

#include "engine/files/folders.h"
#include "engine/screen/renderer.h"

namespace painter_test {

constexpr Color Red = {1, 0, 0, 1}, Blue = {0, 0, 1, 1}, Black = {0, 0, 0, 1};

Texture Picture(int size, auto colorAt) {
    Texture picture(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) picture.SetPixel(x, y, colorAt(x, y));
    }
    return picture;
}

struct PainterTest : testing::Test {
    void SetUp() override {
        if (!screen) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
        renderer.emplace(*screen, PackedDataFolder() / "shaders");
        Begin();
    }

    void Begin() {
        painter.Begin({100, 100});
        painter.Fill({0, 0, 100, 100}, Black);
    }

    Texture Draw() {
        renderer->DrawInterface(painter.Quads());
        return renderer->Picture();
    }

    std::unique_ptr<Screen> screen = OpenOffScreen(100, 100);
    std::optional<Renderer> renderer;
    Atlas atlas;
    Painter painter{atlas};
    const Sprite red{"red", Picture(8, [](int, int) { return Red; })};

    // A red border of 8 pixels, or 4 units, around a blue middle.
    const Sprite panel{"panel",
                       Picture(32,
                               [](int x, int y) {
                                   return std::min({x, y, 31 - x, 31 - y}) < 8 ? Red : Blue;
                               }),
                       {6, 6, 6, 6}};
};

TEST_F(PainterTest, ALargeAreaOfOneColourLooksTheSameWithoutItsTexture) {
    const Sprite striped{"striped", Picture(32, [](int x, int) { return x == 16 ? Red : Blue; }), {6, 6, 6, 6}};
    const auto draw = [&](const Sprite& sprite, float size) {
        painter.Begin({1000, 1000});  // The screen shows only a corner of this area.
        painter.Fill({0, 0, 100, 100}, Black);
        painter.Draw(sprite, {0, 0, size, size}, {1, 1, 0.8f, 0.5f});
        return Draw().Pixel(50, 50);
    };
    const Color textured = draw(panel, 100);
    EXPECT_EQ(painter.Quads().draws.size(), 1u);
    EXPECT_EQ(draw(panel, 900), textured);
    ASSERT_EQ(painter.Quads().draws.size(), 3u);
    EXPECT_EQ(painter.Quads().draws[1].texture, nullptr);
    draw(striped, 900);
    EXPECT_EQ(painter.Quads().draws.size(), 1u);
}

TEST_F(PainterTest, APanelKeepsItsRimAtAnySizeAndShowsOnlyThePartAskedFor) {
    painter.Draw(panel, {10, 10, 80, 30});
    painter.Draw(panel, {10, 50, 80, 30}, {}, {0, 0, 0.5f, 1});
    const Texture seen = Draw();
    for (const int y : {25, 65}) {
        EXPECT_EQ(seen.Pixel(9, y), Black);
        EXPECT_EQ(seen.Pixel(13, y), Red);
        EXPECT_EQ(seen.Pixel(14, y), Blue);
        EXPECT_EQ(seen.Pixel(49, y), Blue);
    }
    EXPECT_EQ(seen.Pixel(86, 25), Red);
    EXPECT_EQ(seen.Pixel(50, 65), Black);
}

TEST_F(PainterTest, SpritesColoursAndClipsAreOneDraw) {
    painter.PushClip({20, 20, 60, 60});
    painter.PushClip({0, 0, 100, 50});
    for (int i = 0; i < 1000; ++i) {
        painter.SetPlace(Matrix4::Placed({50, 50, 0}, Quaternion::FromEuler({0, 0, float(i)})));
        i % 2 ? painter.Draw(red, {-60, -60, 120, 120}) : painter.Fill({-60, -60, 120, 120}, Blue);
    }
    EXPECT_EQ(painter.Quads().draws.size(), 1u);
    const Texture seen = Draw();
    for (const auto& [x, y] : {std::pair{20, 20}, {79, 49}, {50, 30}})
        EXPECT_EQ(seen.Pixel(x, y), Red) << x << ", " << y;
    for (const auto& [x, y] : {std::pair{19, 30}, {80, 30}, {50, 19}, {50, 50}})
        EXPECT_EQ(seen.Pixel(x, y), Black) << x << ", " << y;
}

TEST_F(PainterTest, AMaskAndASectorLetOnlyTheirShapeThrough) {
    const Sprite lowerLeft{"corner", Picture(32, [](int x, int y) { return Color{1, 1, 1, float(x + y < 32)}; })};
    painter.PushMask(lowerLeft, {0, 50, 50, 50});
    painter.Fill({0, 0, 100, 100}, Blue);
    painter.Pop();
    painter.DrawSector(red, {50, 0, 50, 50}, {}, 0, -0.4f);
    const Texture seen = Draw();
    EXPECT_EQ(seen.Pixel(10, 60), Blue);
    EXPECT_EQ(seen.Pixel(40, 90), Black);
    EXPECT_EQ(seen.Pixel(10, 40), Black);
    EXPECT_EQ(seen.Pixel(51, 48), Red);
    EXPECT_EQ(seen.Pixel(52, 5), Red);
    EXPECT_EQ(seen.Pixel(72, 2), Black);
    EXPECT_EQ(seen.Pixel(90, 40), Black);
}

TEST_F(PainterTest, WhatIsAddedLaterOrAfterTheAtlasRanFullIsSeen) {
    Draw();
    painter.Draw(red, {0, 0, 10, 10});
    EXPECT_EQ(Draw().Pixel(5, 5), Red);

    const std::vector<Rgba> large(1500 * 1500);
    AtlasRegion last;
    for (size_t page = 0; page <= Atlas::PageLimit; ++page) last = atlas.Add(1500, 1500, large);
    EXPECT_TRUE(atlas.Holds(last)) << "until the frame is drawn";
    Begin();
    EXPECT_FALSE(atlas.Holds(last));
    painter.Draw(red, {0, 0, 10, 10});
    EXPECT_EQ(Draw().Pixel(5, 5), Red);
}

}  // namespace painter_test
