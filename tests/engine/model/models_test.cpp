/*
 * Writes a small mill with WriteModels, reads it back through Models and moves its parts with
 * ModelPose. The fixture packs a new file for each test into its own folder, so a test may
 * overwrite or damage it. The same Mill() also serves as the expected value, since it builds an
 * equal model at every call.
 */
#include "engine/model/models.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "support/expected_log.h"

namespace models_test {

using testing::ElementsAre;
namespace fs = std::filesystem;

MATCHER_P2(IsNear, place, tolerance, "") { return Distance(arg, place) <= tolerance; }

// Three parts form a chain: the sails hang from part 0 and the flag from part 1, so a change to
// the sails has to move the flag as well.
Model Mill() {
    MeshData wall;
    wall.AddFace({{-0.5f, 0, 0}, {-0.5f, 1.37f, 0}, {0.5f, 1.37f, 0}}, Color::Hex(0xC05A3E));
    wall.vertices[1].uv = {1, 0.25f};
    Model mill;
    mill.parts = {{.mesh = Mesh(wall)},
                  {"sails", 0, {0, 1, -0.5f}, {}, Mesh(wall)},
                  {"flag", 1, {0, 1, 0}, Quaternion::FromEuler({0, 90, 0}), Mesh()}};
    mill.spots = {{"smoke", 0, {0.25f, 1.5f, 0}, {}}};
    mill.clips = {
        {.name = "work", .length = 4, .loop = true, .tracks = {{"sails.turnZ", Curve::Straight({{0, 0}, {1, 360}})}}}};
    return mill;
}

struct ModelFile : testing::Test {
    ModelFile() { WriteModels(file, {{"mill", Mill()}, {"empty", Model{.parts = {{}}}}}); }

    TemporaryFolder folder;
    // The folder must be declared before this member, because its path is needed here, and the
    // constructor's body then writes the file.
    fs::path file = folder / "Models.bin";
};

TEST_F(ModelFile, GivesBackWhatWasPacked) {
    Models models(file);
    // The file was written with the mill first, so the names come back sorted.
    EXPECT_THAT(models.Names(), ElementsAre("empty", "mill"));
    const Model& mill = models.Get("mill");
    EXPECT_EQ(&models.Get("mill"), &mill);
    // The sails stand 1 above the wall's foot, so their top is at 1 + 1.37.
    EXPECT_NEAR(mill.extent.high.y, 2.37f, 0.001f);

    const Vertex& corner = mill.parts[0].mesh.Data().vertices[1];
    // Position, normal and uv may come back slightly rounded, while the colour and the indices
    // have to be exact.
    EXPECT_THAT(corner.position, IsNear(Vector3{-0.5f, 1.37f, 0}, 0.001f));
    EXPECT_THAT(corner.normal, IsNear(Vector3{0, 0, -1}, 0.01f));
    EXPECT_EQ(corner.color, Color::Hex(0xC05A3E));
    EXPECT_THAT(corner.uv, IsNear(Vector2{1, 0.25f}, 0.003f));
    EXPECT_EQ(mill.parts[0].mesh.Data().indices, Mill().parts[0].mesh.Data().indices);

    ASSERT_TRUE(mill.FindPart("flag") && mill.FindSpot("smoke") && mill.FindClip("work"));
    EXPECT_EQ(mill.FindPart("flag")->above, 1);
    EXPECT_EQ(mill.FindSpot("smoke")->position.y, 1.5f);
    EXPECT_EQ(mill.FindClip("work")->tracks[0].field, "sails.turnZ");
    EXPECT_FALSE(mill.FindPart("roof"));
}

TEST_F(ModelFile, SomethingStandsInForAMissingModel) {
    Models models(file);
    const ExpectedLog log("castle");
    EXPECT_GT(models.Get("castle").parts[0].mesh.Data().indices.size(), 0u);
    // The second request must not log again, which the single line below confirms.
    models.Get("castle");
    EXPECT_THAT(log.Lines(), ElementsAre("There is no model called castle."));
}

TEST_F(ModelFile, RefusesADamagedFile) {
    const std::string whole = *ReadFile(file);
    WriteFile(file, std::string_view(whole).substr(0, 40));
    EXPECT_THROW(Models{file}, std::runtime_error);
    // A single missing byte at the end is enough for a refusal.
    WriteFile(file, std::string_view(whole).substr(0, whole.size() - 1));
    EXPECT_THROW(Models{file}, std::runtime_error);
    EXPECT_THROW(Models(file.string() + "x"), std::runtime_error);

    Model tangled = Mill();
    // Part 1 now hangs from part 2, which hangs from part 1, so neither could be placed first.
    tangled.parts[1].above = 2;
    WriteModels(file, {{"mill", tangled}});
    EXPECT_THROW(Models{file}, std::runtime_error);
}

TEST(ModelPose, PartsMoveWithWhatTheyHangFrom) {
    const Model mill = Mill();
    ModelPose pose(mill);
    const auto flag = [&] { return pose.Places()[2].Point({}); };
    // The offsets add up along the chain: 1 for the sails and 1 for the flag give a height of 2.
    EXPECT_THAT(flag(), IsNear(Vector3{0, 2, -0.5f}, 1e-5f));
    pose.Show(mill.clips[0], 0.25f);
    // At 0.25 the curve gives 90 degrees, which swings the flag's offset from (0, 1, 0) to (-1, 0,
    // 0) around the sails' centre.
    EXPECT_THAT(flag(), IsNear(Vector3{-1, 1, -0.5f}, 1e-5f));

    pose.FindField("sails.scale")(2);
    pose.FindField("sails.moveY")(1);
    // The turn from Show still holds. The scale doubles the offset to -2, and moveY is added to
    // the sails' own height of 1.
    EXPECT_THAT(flag(), IsNear(Vector3{-2, 2, -0.5f}, 1e-5f));
    for (const char* unknown : {"roof.turnZ", "sails.turn", "sails.turnW", "sails", "sails.moveXY", ""})
        EXPECT_FALSE(pose.FindField(unknown)) << unknown;
}

}  // namespace models_test
