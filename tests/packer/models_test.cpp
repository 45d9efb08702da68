#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/model/models.h"
#include "packer/icons.h"
#include "packer/models/pack_models.h"

namespace models_test {

using testing::HasSubstr;
using testing::IsEmpty;
namespace fs = std::filesystem;

struct Recipes : testing::Test {
    Recipes() {
        Write("palette.json", R"({ "red": "#C05A3E", "blue": "#4B7FB0" })");
        Write("pieces/box.json", R"({ "box": [{ "box": [1, 1, 1], "color": "red" }] })");
    }

    void Write(const std::string& file, const std::string& text) { WriteFile(folder / file, text); }

    std::vector<std::string> Pack() {
        Problems problems;
        const RecipeBook book = ReadRecipeBook(folder.Path(), problems);
        if (problems.Lines().empty()) PackModels(book, folder / "Models.bin", problems);
        return problems.Lines();
    }

    Model Build(const std::string& parts) {
        Write("things.json", R"({ "thing": )" + parts + "}");
        EXPECT_THAT(Pack(), IsEmpty());
        return Models(folder / "Models.bin").Get("thing");
    }

    TemporaryFolder folder;
};

size_t TrianglesOf(const Model& model) { return model.parts[0].mesh.Data().indices.size() / 3; }

// Checks that every triangle of a convex shape is visible from outside.
void ExpectOutward(const MeshData& mesh, Vector3 middle) {
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const auto corner = [&](size_t k) { return mesh.vertices[mesh.indices[i + k]].position; };
        const Vector3 normal = Cross(corner(1) - corner(0), corner(2) - corner(0));
        EXPECT_GT(Dot(normal, corner(0) - middle), 0) << "triangle " << i / 3;
    }
}

TEST_F(Recipes, ShapesAreSeenFromOutsideAlsoWhenMirrored) {
    constexpr const char* Shapes[] = {
        R"("box": [1, 1, 1])",
        R"("box": [1, 0.7, 1], "bevel": 0.1, "top": [0.8, 0.8])",
        R"("box": [1, 0.6, 1], "peak": 0.4)",
        R"("roof": [1, 1, 1], "inset": 0.3, "rows": 3)",
        R"("ball": [1, 1, 1])",
        R"("ball": [1, 1, 1], "fine": true)",
        R"("lathe": [[0.2, 0], [0.5, 0.5], [0, 1]])",
        R"("lathe": [[0.5, -0.2], [0.5, 0.2]], "turn": [90, 0, 0])",
        R"("outline": [[0.5, 0], [0.3, 1], [-0.5, 0.2]])",
        R"("beam": [[0, 0, 0], [0.4, 1, 0.2]])",
    };
    for (const char* shape : Shapes) {
        for (const char* place : {R"("at": [3, 0, 1])", R"("at": [3, 0, 1], "turn": 40, "scale": [-1, 2, 1])"}) {
            const Model model = Build(fmt::format(R"([{{ {}, "parts": [{{ {}, "color": "red" }}] }}])", place, shape));
            const Mesh& mesh = model.parts[0].mesh;
            EXPECT_GE(TrianglesOf(model), 4u) << shape;
            SCOPED_TRACE(shape);
            ExpectOutward(mesh.Data(), mesh.Extent().Center());
        }
    }
}

TEST_F(Recipes, WhatNobodySeesIsLeftOut) {
    EXPECT_EQ(TrianglesOf(Build(R"([{ "use": "box" }])")), 10u);  // The lower side is left out.
    EXPECT_EQ(TrianglesOf(Build(R"([{ "use": "box" }, { "use": "box", "at": [0, 0.1, 0], "scale": 0.8 }])")), 10u);
    EXPECT_EQ(TrianglesOf(Build(R"([{ "use": "box" }, { "use": "box", "at": [2, 0, 0] }])")), 20u);
    // A chimney, whose sides are only seen between the roof and the slab.
    EXPECT_EQ(TrianglesOf(Build(R"([{ "use": "box" }, { "box": [0.5, 1.25, 0.5], "color": "red" },
                                    { "box": [0.7, 0.1, 0.7], "at": [0, 1.2, 0], "color": "red" }])")),
              28u);
}

TEST_F(Recipes, AShadowKeepsOnlyWhatAddsToIt) {
    const auto shadowOf = [&](const std::string& besides) {
        return Build(R"([{ "use": "box", "scale": 2 }, )" + besides + "]")
                   .parts[0]
                   .mesh.Shadow()
                   .Data()
                   .indices.size() /
               3;
    };
    EXPECT_EQ(shadowOf(""), 10u);
    EXPECT_LE(shadowOf(R"({ "box": [0.6, 0.6, 0.05], "at": [0, 0.5, -1], "color": "blue" })"), 11u) << "a window";
    EXPECT_EQ(shadowOf(R"({ "box": [4, 0.05, 4], "color": "blue" })"), 10u) << "a yard";
    EXPECT_GE(shadowOf(R"({ "box": [0.3, 0.6, 0.3], "at": [0, 2, 0], "color": "blue" })"), 18u) << "a chimney";
    const Model hanging = Build(R"([{ "use": "box", "at": [0, -1, 0] }])");
    EXPECT_EQ(hanging.parts[0].mesh.Shadow().Data().indices.size(), 3 * 10u);
}

TEST_F(Recipes, OnlyAPlantHasAFarShape) {
    const auto cornersOf = [](const Mesh& mesh) { return mesh.Data().vertices.size(); };
    const std::string ball =
        R"([{ "ball": [1, 1, 1], "at": [1, 0, 0], "ring": 3, "rough": 0.06, "soft": 0.7, "color": "blue")";
    const Model tree = Build(ball + R"(, "sway": 0.4 }])"), rock = Build(ball + "}]");
    EXPECT_LT(2 * cornersOf(tree.parts[0].mesh.Far()), cornersOf(tree.parts[0].mesh));
    EXPECT_EQ(&rock.parts[0].mesh.Far(), &rock.parts[0].mesh);
}

TEST_F(Recipes, CopiesColoursAndPlaces) {
    const Model model = Build(R"({ "parts": [
        { "use": "box", "at": [1, 0, 0], "ring": 4, "colors": { "red": "blue" }, "scale": 0.5 },
        { "spot": "smoke", "at": [0, 2, 0] }, ] })");
    EXPECT_EQ(TrianglesOf(model), 40u);
    EXPECT_EQ(model.FindSpot("smoke")->position, (Vector3{0, 2, 0}));
    EXPECT_NEAR(model.parts[0].mesh.Extent().Center().x, 0, 0.001f);
    for (const Vertex& vertex : model.parts[0].mesh.Data().vertices) EXPECT_GT(vertex.color.b, vertex.color.r);
}

TEST_F(Recipes, AMovingPartTurnsAroundItsOrigin) {
    const Model mill = Build(R"({
        "parts": [{ "scale": 2, "at": [0, 1, 0], "parts": [{ "moving": "sails", "at": [0, 0.5, 0], "turn": [0, 90, 0],
                    "parts": [{ "use": "box", "at": [1, 0, 0] }] }] }],
        "clips": { "work": { "seconds": 3, "sails.turnY": [0, 180] } } })");
    ModelPose pose(mill);
    const auto middle = [&] { return pose.Places()[1].Point(mill.parts[1].mesh.Extent().Center()); };
    EXPECT_LT(Distance(middle(), {0, 3, -2}), 0.01f);
    pose.Show(*mill.FindClip("work"), 1);
    EXPECT_LT(Distance(middle(), {0, 3, 2}), 0.01f);
    EXPECT_EQ(mill.FindClip("work")->length, 3);
}

TEST_F(Recipes, ErrorsNameFileModelAndPart) {
    const struct {
        std::string model, problem;
    } cases[] = {
        {R"([{ "use": "box" }, { "use": "bix" }])", "things.json, thing: part 2, use: there is no model called bix"},
        {R"([{ "parts": [{ "box": [1, 1, 1], "color": "green" }] }])", "part 1, part 1, the palette has no green"},
        {R"([{ "box": [1, 1, 1] }])", "part 1, color: is missing"},
        {R"([{ "bax": [1, 1, 1] }])", "part 1, bax: there is no such field"},
        {R"([{ "box": [1, 1], "color": "red" }])", "part 1, box: should be 3 numbers, not [1,1]"},
        {R"([{ "box": [1, -1, 1], "color": "red" }])", "part 1, box: should be from 0 to 60, not -1"},
        {R"([{ "use": "box", "copies": 100000 }])", "part 1, copies: should be from 1 to 64, not 100000"},
        {R"([{ "copies": 60, "ring": 60, "parts": [{ "copies": 60, "ring": 60 }] }])", "more than 4000 parts"},
        {R"([{ "ball": [1, 1, 1], "fine": true, "color": "red", "copies": 60 }])", "more than 4000 faces"},
        {R"([{ "roof": [1, 1, 1], "rows": 0, "color": "red" }])", "part 1, rows: should be from 1 to 32, not 0"},
        {R"([{ "use": "box", "scale": 90 }])", "a corner: should be from -30 to 30"},
        {R"([{ "use": "box", "mirror": "y" }])", "part 1, mirror: should be x, z or xz, not y"},
        {"[]", "thing: there is nothing to see"},
        {R"({ "parts": [{ "use": "box" }], "clips": { "work": { "sail.turnY": [0, 1] } } })",
         "clip work: sail.turnY moves nothing"},
        {R"([{ "lathe": [[1, 1]], "color": "red" }])", "part 1, lathe: at least 2 points"},
        {R"([{ "use": "thing" }])", "thing: part 1, use: thing uses itself"},
        {R"({ "clips": { "work": { "sails.turnY": [1] } } })", "a clip needs two values to move between"},
        {R"({ "part": [] })", "a model has only parts and clips, not part"},
    };
    for (const auto& [model, problem] : cases) {
        Write("things.json", R"({ "thing": )" + model + "}");
        EXPECT_THAT(Pack(), testing::Contains(HasSubstr(problem))) << model;
        EXPECT_FALSE(fs::exists(folder / "Models.bin"));
    }
}

TEST_F(Recipes, IconsKeepToThePaletteAndSayHowTheyStretch) {
    Write("models/palette.json", R"({"roof": "#C05A3E"})");
    std::vector<SpriteEntry> entries;
    const auto pack = [&] {
        Problems problems;
        entries = PackIcons(folder.Path(), folder / "data", problems);
        return problems.Lines();
    };
    const std::string icon =
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><circle r="9" fill="{}"/></svg>)";
    Write("icons/ui/dot.svg", fmt::format(fmt::runtime(icon), "#C05A3E"));
    EXPECT_THAT(pack(), IsEmpty());
    EXPECT_TRUE(fs::exists(folder / "data/Icons/ui/dot.picture"));
    Write("icons/ui/dot.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" data-border="3, 2"/>)");
    EXPECT_THAT(pack(), IsEmpty());
    EXPECT_EQ(entries.at(0).border, (Edges{3, 2, 3, 2}));
    Write("icons/ui/dot.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" data-border="1, 2, 3"/>)");
    EXPECT_THAT(pack(), testing::ElementsAre(HasSubstr("one, two or four")));
    Write("icons/ui/dot.svg", fmt::format(fmt::runtime(icon), "#C05A3F"));
    EXPECT_THAT(pack(), testing::ElementsAre("ui/dot.svg: the palette has no #C05A3F"));
    Write("icons/ui/dot.svg", "<svg");
    EXPECT_THAT(pack(), testing::ElementsAre(HasSubstr("ui/dot.svg: ")));
}

}  // namespace models_test
