/*
 * Places box colliders under the root object of a fresh scope and asks Colliders which of them a
 * ray or a sphere meets. The boxes are one unit wide before scaling and centred on their object,
 * so the expected distances follow from position, scale and rotation.
 */
#include "engine/geometry/colliders.h"

#include <gtest/gtest.h>

#include "engine/object/scenes.h"

namespace colliders_test {

struct CollidersTest : testing::Test {
    Scope app;
    Colliders& colliders = app.Get<Colliders>();
    Object& root = app.Get<Scenes>().Root();
    Layers& layers = app.Get<Layers>();

    Ref<Object> AddBox(Vector3 position, std::string_view layer) {
        const Ref<Object> box = root.AddChild("box");
        box->SetPosition(position);
        box->layer = layers.Of(layer);
        box->Add<BoxCollider>();
        return box;
    }
};

TEST_F(CollidersTest, ARayMeetsTheNearestOfItsLayers) {
    const Ref<Object> ground = AddBox({0, 0, 0}, "Tile");
    ground->SetLocalScale({100, 1, 100});
    const Ref<Object> tower = AddBox({10, 3, 10}, "Building"), hidden = AddBox({10, 6, 10}, "Building");

    const Ray down = {{10, 20, 10}, {0, -1, 0}};
    EXPECT_EQ(colliders.Cast(down)->object, hidden);
    // A box without any size can't be hit, so the ray goes on to the tower.
    hidden->SetLocalScale({0, 0, 0});
    EXPECT_EQ(colliders.Cast(down)->object, tower);
    EXPECT_EQ(colliders.Cast(down)->point, (Vector3{10, 3.5f, 10}));
    // The tower's top is at 3.5, which is 16.5 below the ray's start and so beyond the limit of
    // 10.
    EXPECT_FALSE(colliders.Cast(down, AllLayers, 10));
    tower->Get<Collider>()->SetEnabled(false);
    EXPECT_EQ(colliders.Cast(down)->object, ground);
    EXPECT_FALSE(colliders.Cast(down, layers.Of("Hero")));
}

TEST_F(CollidersTest, BoxesTurnAndStretchWithTheirObjects) {
    const Ref<Object> wall = AddBox({0, 0, 0}, "Building");
    wall->SetLocalScale({4, 1, 1});
    const Ray north = {{1.5f, 0, -5}, {0, 0, 1}};
    // The wall's near face is at z = -0.5, and the ray starts at z = -5.
    EXPECT_FLOAT_EQ(colliders.Cast(north)->distance, 4.5f);
    // The long side now lies along z and the wall covers x only from -0.5 to 0.5, so a ray at x =
    // 1.5 passes by.
    wall->SetRotation(Quaternion::FromEuler({0, 90, 0}));
    EXPECT_FALSE(colliders.Cast(north));

    const Ref<Collider> body = wall->Get<Collider>();
    EXPECT_TRUE(body->Touches({0, 0, 3}, 1.1f));
    EXPECT_FALSE(body->Touches({3, 0, 0}, 1.1f));
    // The corner at (0.5, 2) is 0.5 away along both axes, which makes 0.71 in a straight line and
    // exceeds the radius of 0.6.
    EXPECT_FALSE(body->Touches({1, 0, 2.5f}, 0.6f)) << "near the corner, not at it";
}

}  // namespace colliders_test
