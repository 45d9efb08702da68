#include <gmock/gmock.h>

#include "engine/template/templates.h"
#include "sim/map/map_grid.h"
#include "support/expected_log.h"
#include "view/render/meshes/average_mesh_normals.h"
#include "view/render/meshes/ring_effect.h"
#include "view/render/meshes/water_mesh_generator.h"
#include "view/test_game.h"

namespace meshes_test {

constexpr Color Black = {0, 0, 0, 1};

TEST(WaterMeshGenerator, SurroundsTheLandAndMarksItsShore) {
    WaterMeshGenerator generator;
    generator.outline_width = 1;
    const MeshData islet = generator.Build(1, [](TileIndex) { return false; });
    EXPECT_EQ(islet.indices.size(), 18 * 3);
    EXPECT_EQ(std::ranges::count(islet.vertices, Black, &Vertex::color), 4);
    EXPECT_EQ(std::ranges::count(islet.vertices, Color{}, &Vertex::color), 12);
    EXPECT_EQ(islet.vertices[0].position, (Vector3{-0.5f, 0, 0.5f}));
    EXPECT_THAT(std::vector(islet.indices.begin(), islet.indices.begin() + 6), testing::ElementsAre(1, 0, 3, 1, 3, 2));

    const MeshData pond = generator.Build(9, [](TileIndex tile) { return tile == TileIndex{4, 4}; });
    EXPECT_EQ(pond.indices.size(), (40 + 32 + 9) * 6) << "the band, the map's rim, the pond with its shore";
}

TEST(WaterMeshGenerator, BuildsForTheMapOfItsMatch) {
    TestMatchScene game;
    Object& water = *game.app.Need<Scenes>().Root().AddChild("water");
    const auto filter = water.Add<MeshFilter>();
    water.Add<WaterMeshGenerator>();
    EXPECT_EQ(filter->mesh.Data().vertices.back().position.z, float(game.GetMatch().Need<MapGrid>().Width()) + 2.5f);
}

TEST(AverageMeshNormals, AveragesThoseAtOnePlace) {
    PlayedApp game;
    Object& object = game.app.Need<Scenes>().Root();
    const auto normals = object.Add<AverageMeshNormals>();
    {
        const ExpectedLog error("MeshFilter none");
        game.Frame();
    }
    Mesh& mesh = object.Add<MeshFilter>()->mesh;
    mesh.Replace({{{{1, 2, 3}, {1, 0, 0}}, {{0, 2, 3}, {0, 0, -1}}, {{1, 2, 3}, {0, 1, 0}}}, {0, 1, 2}});
    normals->ReMesh();
    const auto has = [](Color color) { return testing::Field(&Vertex::color, color); };
    EXPECT_THAT(mesh.Data().vertices, ElementsAre(has({0.5f, 0.5f, 0}), has({0, 0, -1}), has({0.5f, 0.5f, 0})));
}

TEST(RingEffect, HasDashesOfOneLengthAtAnyRadius) {
    TestMatchScene game;
    Object& ring = *game.app.Need<Templates>().Instantiate("ring_effect", game.app.Need<Scenes>().Root());
    const ShaderValues& values = ring.Get<MeshFilter>()->values;
    EXPECT_EQ(values.Number("_SegmentCount"), 39);
    EXPECT_FLOAT_EQ(values.Number("_InnerRatio"), 0.022f);
    EXPECT_EQ(ring.LocalScale(), (Vector3{10, 10, 1}));
    ring.Get<RingEffect>()->SetRadius(0.1f);
    EXPECT_EQ(values.Number("_SegmentCount"), 1);
}

}  // namespace meshes_test
