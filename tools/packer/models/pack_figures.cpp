/*
 * Bakes the models of enemies, soldiers and citizens into one animation library, each with several
 * levels of detail. FindFigures() gives each model a role, which decides its clips, its finest
 * shape and whether team colours are marked. Each figure is then baked in a task of its own, and
 * the results are written together.
 */
#include "packer/models/pack_figures.h"

#include <algorithm>
#include <future>
#include <utility>

#include "engine/model/models.h"
#include "packer/models/animation_baker.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

constexpr int BakedFramesPerSecond = 15;

// The greatest number of triangles in each coarser level of detail. Levels that would save little are left out.
constexpr size_t CoarserLevels[] = {110, 44, 22};
// A level is kept only if it has less than this share of the vertices of the last kept one: after
// 100 vertices, 74 are enough of a saving, but 75 are not.
constexpr float MostOfTheFinerLevel = 0.75f;
constexpr float CoarseColorTolerance = 0.2f;

enum class FigureRole { Enemy, LargeEnemy, Soldier, Citizen };

// Later rules win where roles share a model. A plain enemy replaces a large one, while try_emplace
// keeps a large enemy from replacing anything; soldiers come last and replace any role.
std::map<std::string, FigureRole> FindFigures(const Configurator& tables, const RecipeBook& recipes) {
    std::map<std::string, FigureRole> roles;
    for (const std::string& name : recipes.finished) {
        if (name.starts_with("citizen_")) roles[name] = FigureRole::Citizen;
    }
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>()) {
        if (tables.Get<MonoEnemyConfig>().Find(enemy.key)) {
            roles.try_emplace(enemy.prefab_key, FigureRole::LargeEnemy);
        } else {
            roles[enemy.prefab_key] = FigureRole::Enemy;
        }
    }
    for (const SoldierConfig& soldier : tables.Get<SoldierConfig>()) roles[soldier.prefab] = FigureRole::Soldier;
    return roles;
}

// Marks the parts in the team's colour. `inBlack` is the same model, but with these parts in black.
void MarkTeamCloth(SkinnedMesh& mesh, const Model& inBlack, Color cloth) {
    // Both models come from the same recipe, so their triangles match one by one. A corner whose
    // blue falls to less than about half in the black version shows the cloth.
    const SkinnedMesh other = MeshCombiner::Combine(inBlack);
    for (size_t i = 0; i < 3 * std::min(mesh.size(), other.size()); ++i) {
        Color& color = mesh[i / 3][i % 3].color;
        // How dark the corner is compared with the plain cloth: blue of 0.4 with a cloth of 0.8
        // gives 0.5. Marked corners keep this as grey, with -1 as the sign in the fourth number.
        const float shade = color.b / cloth.b;
        if (other[i / 3][i % 3].color.b < color.b / 2 - 0.01f) color = {shade, shade, shade, -1};
    }
}

// The first four clips have the same index in every figure, even if the model lacks some, because
// the baker fills these with a frame at rest.
std::vector<std::string> ClipsToBake(const Model& model, FigureRole role) {
    std::vector<std::string> clips = {"idle", "walk", "attack", "die"};
    for (const Clip& clip : model.clips) {
        if (role == FigureRole::Citizen && std::ranges::count(clips, clip.name) == 0) clips.push_back(clip.name);
    }
    return clips;
}

BakedBook BakeFigure(const std::string& name, const Model& model, FigureRole role, SkinnedMesh mesh) {
    using namespace MeshSimplifier;
    const AnimationBaker baker(model, ClipsToBake(model, role), BakedFramesPerSecond);
    // Made from the full mesh, before the loop below simplifies it away.
    const IndexedMesh lump = ToMesh(Lump(mesh), 0);
    Bounds body;
    for (const SkinnedVertex& vertex : lump.vertices) body.Include(vertex.position);
    // The second value is half the average of width and depth: 1 by 0.6 gives 0.4.
    BakedBook baked = {{name, (body.Size().x + body.Size().z) / 4, model.extent.high.y, baker.Animations(), {}}, {}};

    // A large enemy is usually drawn as a model of its own, so it needs no fine shape for crowds.
    if (role != FigureRole::LargeEnemy) baked.shapes.push_back(baker.Bake(ToMesh(mesh, 0)));
    for (const size_t triangles : CoarserLevels) {
        // Each level starts from the one before, even if that was left out. From 440 triangles,
        // the first ratio is 0.25; the limit of 1 is for meshes that are already small enough.
        mesh = Simplify(std::move(mesh), std::min(float(triangles) / float(mesh.size()), 1.0f));
        const IndexedMesh coarser = ToMesh(Smoothed(mesh), CoarseColorTolerance);
        if (baked.shapes.empty() ||
            float(coarser.vertices.size()) < MostOfTheFinerLevel * float(baked.shapes.back().mesh.vertices.size()))
            baked.shapes.push_back(baker.Bake(coarser));
    }
    baked.shapes.push_back(baker.Bake(lump));
    return baked;
}

}  // namespace

void PackFigures(const Configurator& tables, const RecipeBook& recipes, Models& models,
                 const std::filesystem::path& file) {
    RecipeBook inBlack = recipes;
    // Blackens the cloth in the copied recipes and keeps the original colour.
    const Color cloth = std::exchange(inBlack.palette[TeamCloth], Color{0, 0, 0});

    std::vector<std::future<BakedBook>> baking;
    for (const auto& figure : FindFigures(tables, recipes)) {
        if (!models.Has(figure.first)) continue;  // The check of the rows reports a missing model.
        // The model is fetched here, on the calling thread, and `figure` is copied because it ends
        // with the loop step. `inBlack` is shared and only read. It is declared before the
        // futures, whose destructors wait for their tasks, so it outlives them even after an
        // exception.
        baking.push_back(std::async(std::launch::async, [&inBlack, cloth, figure, &model = models.Get(figure.first)] {
            SkinnedMesh mesh = MeshCombiner::Combine(model);
            if (figure.second == FigureRole::Soldier) MarkTeamCloth(mesh, BuildModel(inBlack, figure.first), cloth);
            return BakeFigure(figure.first, model, figure.second, std::move(mesh));
        }));
    }
    std::vector<BakedBook> books;
    // Collects in the order of the names, whichever task ends first, so the order in the file is
    // stable. get() also passes on an exception from a task.
    for (std::future<BakedBook>& book : baking) books.push_back(book.get());
    WriteAnimationLibrary(file, books);
}
