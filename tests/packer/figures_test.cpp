#include <gtest/gtest.h>

#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/model/animation_info.h"
#include "engine/model/vertex_animator.h"
#include "packer/models/animation_baker.h"
#include "packer/models/vector_utils.h"
#include "support/expected_log.h"

namespace figures_test {

Model Riser() {
    MeshData square;
    square.AddFace({{0, 0, 0}, {0, 0, 1}, {1, 0, 1}, {1, 0, 0}});
    Model model;
    model.parts.push_back({.name = "body", .position = {0, 1, 0}, .mesh = Mesh(square)});
    const ClipTrack rise = {"body.moveY", Curve::Straight({{0, 0}, {1, 3}})};
    model.clips = {{.name = "walk", .length = 1, .loop = true, .tracks = {rise}},
                   {.name = "die", .length = 1, .tracks = {rise}}};
    return model;
}

TEST(AnimationBaker, SamplesEachClipUpToItsEnd) {
    const Model model = Riser();
    const AnimationBaker baker(model, std::vector<std::string>{"idle", "walk", "die"}, 30);
    const BakedShape shape = baker.Bake(MeshSimplifier::ToMesh(MeshCombiner::Combine(model), 0));
    ASSERT_EQ(shape.mesh.vertices.size(), 4);
    EXPECT_EQ(shape.positionMaps[0].size(), 4) << "a missing clip";
    for (const size_t clip : {1, 2}) {
        EXPECT_EQ(shape.positionMaps[clip].size(), 4 * 31);
        EXPECT_NEAR(shape.positionMaps[clip].back().y, 4, 0.001f);
        EXPECT_EQ(baker.Animations()[clip].duration, 30 / 32.0f) << "a second";
    }
    EXPECT_EQ(baker.Animations()[2].maxFrames, 32);
}

TEST(AnimationBaker, LaysOutAndPacksAsTheShaderExpects) {
    const AnimationInfo info(300, 31, 64);
    EXPECT_EQ(std::tuple(info.rawFrameHeight, info.frameHeight, info.frameSpacing, info.textureHeight, info.maxFrames),
              std::tuple(5, 8, 4, 256, 32));
    const auto clip = VA_AnimationData::Of("walk", 31, 64, 30, 0);
    EXPECT_EQ(clip.frameTime, 0.46875f);
    EXPECT_EQ(clip.duration, 0.46875f);

    EXPECT_FLOAT_EQ(VectorUtils::EncodeFloat3ToFloat1({0, 0, 1}), 495.5f / 1023);
    for (const Vector3 normal : {Vector3{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -0.6f, 0.8f}, {0, 0, -1}})
        EXPECT_GT(Dot(VectorUtils::DecodeFloat1ToFloat3(VectorUtils::EncodeFloat3ToFloat1(normal)), normal), 0.85f);
}

TEST(PackedFigures, OneThatIsMissingIsToldOnceAndHasAStandIn) {
    VA_AnimationLibrary library(PackedDataFolder() / "Figures.bin");
    const ExpectedLog told("There are no baked clips of enemy_of_tomorrow.");
    EXPECT_EQ(library.GetBook("enemy_of_tomorrow"), 0);
    EXPECT_EQ(library.GetBook("enemy_of_tomorrow"), 0);
    EXPECT_EQ(library.GetBook("enemy_mudling"), library.FindBook("enemy_mudling"));
}

TEST(PackedFigures, AreStillReadAfterAnUpdateHasReplacedTheirFile) {
    const TemporaryFolder folder;
    std::filesystem::copy_file(PackedDataFolder() / "Figures.bin", folder / "Figures.bin");
    VA_AnimationLibrary library(folder / "Figures.bin");
    std::filesystem::remove(folder / "Figures.bin");
    EXPECT_FALSE(library.ShapeOf(library.FindBook("enemy_mudling"), 0).mesh.Data().vertices.empty());
}

TEST(PackedFigures, EachLevelIsCoarserAndOnlySoldiersWearTheTeamsColour) {
    VA_AnimationLibrary library(PackedDataFolder() / "Figures.bin");
    size_t inTeamColor = 0;
    for (const VA_AnimationBook& book : library.Books()) {
        SCOPED_TRACE(book.name);
        EXPECT_EQ(book.FindAnimation("die"), 3);
        EXPECT_EQ(book.shapes.back().triangles, 12);
        for (size_t level = 1; level < book.shapes.size(); ++level)
            EXPECT_LT(book.shapes[level].vertices, 0.75f * float(book.shapes[level - 1].vertices));
        const auto& vertices = library.ShapeOf(library.FindBook(book.name), 1).mesh.Data().vertices;
        if (std::ranges::none_of(vertices, [](const Vertex& vertex) { return vertex.color.a < 0; })) continue;
        EXPECT_TRUE(book.name.starts_with("soldier_"));
        ++inTeamColor;
    }
    EXPECT_GT(inTeamColor, 0);
}

TEST(PackedFigures, ClipsSwitchTwiceASecondAtMostAndEndAsTheyWereStarted) {
    const VA_AnimationLibrary library(PackedDataFolder() / "Figures.bin");
    VA_AnimatorComponent animator = {.bookId = library.FindBook("enemy_mudling")};
    animator.SetAnimationIndexHelper(1, 0.49f);
    EXPECT_EQ(animator.animationIndex, 0);
    animator.SetAnimationIndexHelper(1, 0.5f);
    EXPECT_EQ(animator.animationIndex, 1);

    EXPECT_EQ(library.GetAnimationMapIndex(library.GetAnimation("die")), 3);
    EXPECT_EQ(library.GetAnimation("swim"), -1);

    const VA_AnimationData& walk = library.Animation(animator.bookId, 1);
    animator.Play(library, (walk.duration + 0.01f) / walk.frameTime);
    EXPECT_NEAR(animator.animationTime, 0.01f, 0.0001f);

    animator.SetAnimationIndexNoCheckNoLoopWithDefaultIndex(2, 0, 0.6f);
    animator.Play(library, 10);
    EXPECT_EQ(animator.animationIndex, 0);
    animator.Play(library, 10);
    const float end = library.Animation(animator.bookId, 0).duration;
    EXPECT_EQ(animator.ShaderData(library), (Vector4{end, 0, end, 0}));
}

}  // namespace figures_test
