/*
 * Checks that colours, rotations and vectors can be read from short handwritten forms and survive
 * being written and read again.
 */
#include "engine/record/math_json.h"

#include <gtest/gtest.h>

namespace math_json_test {

struct Light {
    Color color;
    Quaternion rotation;
    Vector2 size = {1, 1};
    RECORD(Light, color, rotation, size)
};

TEST(MathJson, ReadsWhatPeopleWriteAndWritesItBack) {
    Light light;
    // The rotation omits its third angle, and `size` keeps its default 1 for y. Turning by 90
    // degrees around y takes the z axis to x.
    ReadJson(R"({"color": "#FF8000", "rotation": [0, 90], "size": [2]})", light);
    EXPECT_EQ(light.color, Color::Hex(0xFF8000));
    EXPECT_NEAR((light.rotation * Vector3{0, 0, 1}).x, 1, 1e-5);
    EXPECT_EQ(light.size, (Vector2{2, 1}));

    // `rotation` is absent here, so it keeps its earlier value, which is checked again below.
    ReadJson(R"({"color": "#ff800080"})", light);
    Light again;
    ReadJson(WriteJson(light), again);
    EXPECT_EQ(again.color, light.color);
    EXPECT_NEAR((again.rotation * Vector3{0, 0, 1}).x, 1, 1e-5);
    for (const char* wrong : {R"({"color": "red"})", R"({"color": "#FF80"})", R"({"color": "#GG8000"})"}) {
        EXPECT_THROW(ReadJson(wrong, light), JsonError) << wrong;
    }
}

}  // namespace math_json_test
