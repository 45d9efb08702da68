/*
 * Checks the data that drawing starts from: meshes, textures, packed pictures, shader values and
 * the camera's projection. Most tests build a small value by hand and compare it with numbers that
 * can be worked out on paper. Others go there and back, from picture to packed bytes or from pixel
 * to ray, and expect the start again. Damaged or absent input has a defined result in each case
 * tested.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/draw/mesh.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/shader_values.h"
#include "engine/draw/texture.h"
#include "support/allocation_counter.h"

namespace draw_data_test {

void ExpectNear(Vector3 actual, Vector3 expected, float tolerance = 1e-3f) {
    EXPECT_LT(Distance(actual, expected), tolerance) << actual.x << " " << actual.y << " " << actual.z;
}

TEST(MeshData, CombinesShapesWhereverTheyStand) {
    MeshData wall, town;
    wall.AddFace({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}});
    // The corners run clockwise as seen from -z, and the normal points towards that side.
    ExpectNear(wall.vertices[0].normal, {0, 0, -1});
    town.Append(wall);
    town.Append(wall, Matrix4::Placed({5, 0, 0}, Quaternion::FromEuler({0, 90, 0}), {3, 1, 0.1f}));
    ASSERT_EQ(town.indices.size(), 12u);
    // The first wall has 4 vertices, so the indices of the second must be raised by 4.
    EXPECT_EQ(town.indices[6], 4u);
    // This is the corner (1, 1, 0). Scaling makes it (3, 1, 0), the turn (0, 1, -3), and the move
    // (5, 1, -3).
    ExpectNear(town.vertices[6].position, {5, 1, -3});
    // The uneven scale must not change the normal's length. Recalculating it from the placed
    // corners gives the same direction.
    ExpectNear(town.vertices[6].normal, {-1, 0, 0});
    town.RecalculateNormals();
    ExpectNear(town.vertices[6].normal, {-1, 0, 0});

    const Mesh mesh(town);
    for (const Vertex& vertex : town.vertices)
        EXPECT_LE(Distance(vertex.position, mesh.Extent().Center()), Length(mesh.Extent().Size()) / 2 + 1e-4f);
}

TEST(MeshData, LinesRunOnAndClose) {
    const Vector3 corners[] = {{0, 0, 0}, {0, 0, 2}, {2, 0, 2}};
    EXPECT_TRUE(LineAlong({}).indices.empty());
    EXPECT_EQ(LineAlong(corners).indices.size(), 2 * 6u);
    const MeshData closed = LineAlong(corners, true);
    EXPECT_EQ(closed.indices.size(), 3 * 6u);
    // The texture runs along the line by distance: 2 + 2 for the first two pieces and the square
    // root of 8 for the closing one.
    EXPECT_NEAR(closed.vertices.back().uv.x, 4 + std::sqrt(8.0f), 1e-4);
    EXPECT_EQ(closed.vertices.front().normal, closed.vertices.back().normal) << "no kink where it closes";
}

TEST(Texture, KeepsItsPixels) {
    const std::vector<Color> colors = {{0, 0, 0, 1}, {1, 0.5f, 0, 1}, {0, 0, 1, 0}, {2, -1, 0, 1}};
    Texture texture(2, 2, colors);
    // A channel is stored in one byte, so 0.5 comes back only to within 1/255.
    EXPECT_NEAR(texture.Pixel(1, 0).g, 0.5f, 1 / 255.0f);
    EXPECT_EQ(texture.Pixel(1, 1), (Color{1, 0, 0, 1})) << "no channel leaves 0 to 1";
    texture.SetPixel(0, 1, {1, 1, 1, 1});
    EXPECT_EQ(texture.Pixel(0, 1), Color{});
    // Writes outside the picture are dropped and must not land in a neighbouring row. Reading
    // outside gives transparent black.
    texture.SetPixel(2, 0, {1, 1, 1, 1});
    texture.SetPixel(0, -1, {1, 1, 1, 1});
    EXPECT_EQ(texture.Pixel(0, 0), colors[0]);
    EXPECT_EQ(texture.Pixel(5, 5), (Color{0, 0, 0, 0}));

    // Precise pixels keep numbers below 0 and above 1, and a write to one layer leaves the others
    // as they were.
    Texture places(1, 1, {.precise = true, .layers = 3});
    places.SetPixel(0, 0, {-7.5f, 100, 0, 0}, 2);
    EXPECT_EQ(places.Pixel(0, 0, 2), (Color{-7.5f, 100, 0, 0}));
    EXPECT_EQ(places.Pixel(0, 0, 1), (Color{0, 0, 0, 0}));
}

TEST(PackedPicture, KeepsAllBytesAndRefusesWhatIsDamaged) {
    // The fourth pixel, 9 10 11 with alpha 0, is invisible, yet its colour must survive packing.
    const Texture picture =
        Texture::FromBytes(2, 3, {0, 0, 0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 0, 13, 14, 15, 255, 7, 7, 7, 7});
    const std::string packed = PackPicture(picture);
    const Texture unpacked = UnpackPicture(packed);
    EXPECT_EQ(unpacked.Width(), 2);
    EXPECT_EQ(unpacked.Height(), 3);
    EXPECT_TRUE(std::ranges::equal(unpacked.Bytes(), picture.Bytes()));
    for (size_t length = 0; length < packed.size(); ++length)
        EXPECT_THROW(UnpackPicture(packed.substr(0, length)), std::runtime_error) << length;
}

TEST(PackedPicture, TakesNoMemoryForADamagedSize) {
    const auto allocationsFor = [](const std::string& damaged) {
        const AllocationCounter counter;
        EXPECT_THROW(UnpackPicture(damaged), std::runtime_error);
        return counter.Count();
    };
    const std::string packed = PackPicture(Texture(1, 1, std::vector<Color>{Color{}}));
    // The changed first bytes claim a huge size. Refusing it must take no more allocations than
    // refusing an empty text, so the claim has to be checked before a buffer is made for it.
    EXPECT_EQ(allocationsFor(std::string(4, '\x10') + packed.substr(4)), allocationsFor(""));
}

TEST(ShaderValues, AreFoundByNameAndReplaced) {
    ShaderValues values;
    EXPECT_FALSE(values.Has("_Width"));
    EXPECT_EQ(values.Number("_Width"), 0);
    values.Set("_Width", 3);
    values.Set("_Width", 0.5f);
    values.Set("_Color", Color{1, 0, 0, 1});
    values.Set("_Color", Color{0, 1, 0, 1});
    EXPECT_EQ(values.Number("_Width"), 0.5f);
    EXPECT_EQ(values.ColorOf("_Color"), (Color{0, 1, 0, 1}));
    // The name exists but holds a colour, so asking for a texture finds nothing.
    EXPECT_EQ(values.TextureOf("_Color"), nullptr);
}

TEST(Camera, SeesWhereARayGoes) {
    constexpr Vector2 Screen = {1280, 720};
    Camera camera;
    camera.position = {10, 20, -5};
    camera.rotation = Quaternion::FromEuler({50, 30, 0});
    // Size 0 means perspective. With 8 the same checks run without it.
    for (const float orthographicSize : {0.0f, 8.0f}) {
        camera.orthographicSize = orthographicSize;
        for (const Vector2 pixel : {Vector2{0, 0}, {640, 360}, {1200, 50}}) {
            const Vector3 point = camera.ScreenToRay(pixel, Screen).At(25);
            const Vector3 seen = camera.WorldToScreen(point, Screen);
            ExpectNear({seen.x, seen.y, 0}, {pixel.x, pixel.y, 0}, 0.1f);
            // z is the depth along the view direction, so towards the picture's edges it is less
            // than the 25 units along the ray.
            EXPECT_GT(seen.z, 15);
        }
    }
    camera.orthographicSize = 0;
    const Ray ray = camera.ScreenToRay({1000, 100}, Screen);
    // This mirrors a point of the ray through the camera. It lands on the same pixel, and only the
    // negative z tells that it is behind, so a caller must check z before using x and y.
    const Vector3 behind = camera.WorldToScreen(camera.position * 2 - ray.At(5), Screen);
    EXPECT_LT(behind.z, 0);
    ExpectNear({behind.x, behind.y, 0}, {1000, 100, 0}, 0.1f);
}

}  // namespace draw_data_test
