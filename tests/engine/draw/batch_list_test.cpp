/*
 * Checks how a list of draws becomes batches for one pass. Tests fill the list, Build sorts out
 * what the camera or the shadows need, and the helpers read the values of each batch back from the
 * packed data. Things are told apart by their z, which is why nearly each one is placed at another
 * depth. The tests cover grouping, order, culling, far shapes and the choice of things for each
 * pass.
 */
#include "engine/draw/batch_list.h"

#include <gmock/gmock.h>

#include <cstring>

#include "engine/draw/camera.h"

namespace batch_list_test {

using testing::ElementsAre;

Mesh Triangle() {
    MeshData data;
    data.AddFace({{-0.5f, 0, 0}, {0, 1, 0}, {0.5f, 0, 0}});
    return Mesh(data);
}

Matrix4 At(float x, float z) { return Matrix4::Placed({x, 0, z}); }

class BatchListTest : public testing::Test {
protected:
    // The camera is at the origin. It looks along +z and sees 45 degrees to each side.
    std::span<const Batch> Build(Pass pass, ShadowFall shadows = {}) {
        // At depth z the picture reaches from x = -z to x = z. At z = 5, for instance, a point at
        // x = 6 is outside.
        Camera camera;
        camera.fieldOfView = 90;
        // The result looks into _batches, so read it before the next Build.
        _batches.Build(list, pass, camera.ToPicture(1), shadows);
        return _batches.Batches();
    }

    // Finds an input by name and copies its values, one for each instance. T must have the size of
    // the stored values, as the bytes are copied unchecked. An absent name gives zeros.
    template <typename T>
    std::vector<T> Column(const Batch& batch, ValueName name) {
        std::vector<T> values(batch.count);
        for (const BatchInput& input : _batches.Inputs(batch)) {
            if (input.name == name)
                std::memcpy(values.data(), &_batches.Data()[input.offset], values.size() * sizeof(T));
        }
        return values;
    }

    // The fourth column of a place matrix holds its position.
    std::vector<float> PlacesAlongZ(const Batch& batch) {
        std::vector<float> along;
        for (const Matrix4& place : Column<Matrix4>(batch, "Place")) along.push_back(place.columns[3].z);
        return along;
    }

    Mesh house = Triangle(), tree = Triangle();
    Material wall{"standard"}, leaf{"standard"}, glass{"standard", Blend::Mixed};
    DrawList list;

private:
    BatchList _batches;
};

TEST_F(BatchListTest, DrawsAlikeThingsAtOnceInTheOrderOfTheFirst) {
    list.Draw(tree, leaf, At(0, 5));
    list.Draw(house, wall, At(0, 6));
    list.Draw(tree, leaf, At(0, 7));
    ShaderValues own;
    // Same mesh and material as before, but values of its own keep this draw out of their batch.
    list.Draw(tree, leaf, At(0, 8), &own);
    list.Draw(house, glass, At(0, 9));

    const auto batches = Build(Pass::Opaque);
    ASSERT_EQ(batches.size(), 3u);
    EXPECT_THAT(PlacesAlongZ(batches[0]), ElementsAre(5, 7));
    EXPECT_THAT(PlacesAlongZ(batches[1]), ElementsAre(6));
    EXPECT_EQ(batches[2].values, &own);

    // The list refers to the material and does not copy it, so a change after Draw still affects
    // the next Build.
    wall.order = -1;
    EXPECT_THAT(PlacesAlongZ(Build(Pass::Opaque)[0]), ElementsAre(6));
}

TEST_F(BatchListTest, LeavesOutWhatIsNotSeenWithItsValues) {
    // The second place is behind the camera and the third far to the side. The fourth has its
    // centre outside, but the triangle is half a unit wide to each side, so its corner at 5.5 -
    // 0.5 = 5 touches the edge.
    const Matrix4 places[] = {At(0, 5), At(0, -5), At(20, 5), At(5.5f, 5), At(0, 6)};
    const float heights[] = {1, 2, 3, 4, 5};
    const std::vector<Color> tints(5);
    list.DrawInstances(tree, leaf, places, {{"_Height", heights}, {"_Tint", tints}});
    list.DrawInstances(tree, leaf, places, {{"_Height", std::span(heights).first(1)}});
    list.Draw(tree, leaf, At(0, -9));

    const auto batches = Build(Pass::Opaque);
    ASSERT_EQ(batches.size(), 2u);
    EXPECT_THAT(PlacesAlongZ(batches[0]), ElementsAre(5, 5, 6)) << "the one at the edge reaches into the picture";
    // The heights of the places left out must go too, or the later places would get the wrong
    // ones.
    EXPECT_THAT(Column<float>(batches[0], "_Height"), ElementsAre(1, 4, 5));
    EXPECT_EQ(batches[1].count, 1u) << "a short column must not be read beyond its end";
}

TEST_F(BatchListTest, DrawsFarThingsWithTheirFarShape) {
    tree.SetFar(Triangle().Data());
    const Matrix4 places[] = {At(0, 50), At(0, 5), At(0, 6)};
    const float heights[] = {1, 2, 3};
    list.DrawInstances(tree, leaf, places, {{"_Height", heights}});

    const auto batches = Build(Pass::Opaque);
    ASSERT_EQ(batches.size(), 2u);
    // The near batch comes first although the far place was listed first. Each shape keeps the
    // heights of its own places.
    EXPECT_EQ(batches[0].mesh, &tree);
    EXPECT_THAT(Column<float>(batches[0], "_Height"), ElementsAre(2, 3));
    EXPECT_EQ(batches[1].mesh, &tree.Far());
    EXPECT_THAT(Column<float>(batches[1], "_Height"), ElementsAre(1));
}

TEST_F(BatchListTest, KeepsWhatThrowsItsShadowIntoThePicture) {
    // The shadow moves one unit right for each unit down. From a top at height 10 it reaches x =
    // -14 + 10 = -4 at height 0, inside the edge at -5. The next house is 1 high and reaches only
    // -13.
    list.Draw(house, wall, Matrix4::Placed({-14, 0, 5}, {}, {1, 10, 1}));
    list.Draw(house, wall, At(-14, 6));
    list.Draw(house, wall, Matrix4::Placed({14, 0, 5}, {}, {1, 10, 1}));
    const ShadowFall towardsTheRight = {{1, -1, 0}, 0};
    const auto batches = Build(Pass::Shadow, towardsTheRight);
    ASSERT_EQ(batches.size(), 1u);
    EXPECT_THAT(PlacesAlongZ(batches[0]), ElementsAre(5)) << "neither the low one nor the one beyond";
    EXPECT_TRUE(Build(Pass::Opaque).empty());
}

TEST_F(BatchListTest, ATallThingBesideThePictureIsLeftOutUnlessItLeansIn) {
    // A sphere around this thing would have a radius of about 4 and reach into the picture, whose
    // edge is at 5. The thing itself ends at 6.5, so the test needs closer bounds.
    list.Draw(tree, leaf, Matrix4::Placed({7, 0, 5}, {}, {1, 8, 1}));
    // Turned by 60 degrees, the top moves left by 8 * sin 60, about 6.9, to x = 1.1. That is well
    // inside the edge at 6.
    list.Draw(tree, leaf, Matrix4::Placed({8, 0, 6}, Quaternion::FromEuler({0, 0, 60}), {1, 8, 1}));
    EXPECT_THAT(PlacesAlongZ(Build(Pass::Opaque)[0]), ElementsAre(6));
}

TEST_F(BatchListTest, EachPassHasItsThingsAndItsOrder) {
    Material mark("flat", Blend::Mixed), shy("standard");
    mark.alwaysOnTop = true;
    shy.castsShadow = false;
    list.Draw(house, mark, At(0, 3));
    list.Draw(house, glass, At(0, 4));
    list.Draw(house, shy, At(0, 5));
    list.Draw(house, glass, At(0, 6));
    list.Draw(house, wall, At(0, 7));

    const auto alongZ = [&](Pass pass) {
        std::vector<float> all;
        for (const Batch& batch : Build(pass)) {
            for (const float z : PlacesAlongZ(batch)) all.push_back(z);
        }
        return all;
    };
    // Mixed materials throw no shadow here, and shy has its shadow switched off, so only the wall
    // is left.
    EXPECT_THAT(alongZ(Pass::Shadow), ElementsAre(7));
    EXPECT_THAT(alongZ(Pass::Opaque), ElementsAre(5, 7));
    EXPECT_THAT(alongZ(Pass::Transparent), ElementsAre(6, 4, 3)) << "far ones first, then what is always on top";
    // Cover takes all five things, in the order in which they were drawn.
    EXPECT_THAT(alongZ(Pass::Cover), ElementsAre(3, 4, 5, 6, 7));
}

}  // namespace batch_list_test
