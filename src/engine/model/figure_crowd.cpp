/*
 * Batches the animated figures of a frame and picks a level of detail for each batch, so that
 * their vertices fit a budget where possible. The order of calls is Begin, then Add for each
 * figure, then Draw, because Add and Sees measure with the view that Begin stores. The levels
 * survive Begin: Draw starts from those of the frame before, which keeps shapes from switching
 * back and forth.
 */
#include "engine/model/figure_crowd.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float LargestFigure = 1.5f;
constexpr float LeastPixelsOfAFineFigure = 22;
constexpr float ShareOfBudgetToRefine = 0.8f;
constexpr float SpotLift = 0.03f, SpotSpread = 1.5f;

}  // namespace

// The number of groups is fixed here, so a book that the library gains later has no group.
FigureCrowd::FigureCrowd(VA_AnimationLibrary& library) : _library(library), _groups(2 * library.Books().size()) {
    MeshData square;
    square.AddFace({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}});
    _spot.Replace(std::move(square));
    _spotMaterial.order = -1;
}

void FigureCrowd::Begin(const Camera& camera, Vector2 pictureSize) {
    for (Group& group : _groups) {
        group.places.clear();
        group.animations.clear();
        group.adds.clear();
        group.teams.clear();
        group.lerps.clear();
    }
    _spots.clear();

    _eye = camera.position;
    _right = camera.rotation * Vector3{1, 0, 0};
    _up = camera.rotation * Vector3{0, 1, 0};
    _forward = camera.rotation * Vector3{0, 0, 1};
    // The field of view is vertical, and the width follows from the picture's shape. At 90 degrees
    // and 1080 pixels, `spread` is 1 and the focal length 540: the pixels that a height of 1
    // covers at a distance of 1.
    const float spread = std::tan(Radians(camera.fieldOfView / 2));
    _spread = {spread * pictureSize.x / pictureSize.y, spread};
    _focalLength = pictureSize.y / 2 / spread;
}

// Measures along the camera's axes. The margin keeps figures whose origin is just outside the
// view. Far behind the camera the right sides are negative, so nothing passes.
bool FigureCrowd::Sees(Vector3 position) const {
    const Vector3 seen = position - _eye;
    const float depth = Dot(seen, _forward);
    return std::abs(Dot(seen, _right)) < depth * _spread.x + LargestFigure &&
           std::abs(Dot(seen, _up)) < depth * _spread.y + LargestFigure;
}

void FigureCrowd::Add(const Matrix4& place, const VA_AnimatorComponent& animator, const FigureColors& colors,
                      float ground) {
    if (animator.bookId < 0) return;
    const Vector4& at = place.columns[3];
    const VA_AnimationBook& book = _library.Books()[animator.bookId];
    const float distance = Dot(Vector3{at.x, at.y, at.z} - _eye, _forward);
    // Multiplying by the distance instead of dividing avoids a division by zero, and makes figures
    // at or behind the eye large. With a focal length of 540, a figure of height 2 is small beyond
    // about 49.
    const bool isSmall = std::max(book.height, 2 * book.radius) * _focalLength < LeastPixelsOfAFineFigure * distance;
    Group& group = _groups[2 * size_t(animator.bookId) + isSmall];
    // The five lists run in parallel: one index is one figure in all of them.
    group.places.push_back(place);
    group.animations.push_back(animator.ShaderData(_library));
    group.adds.push_back(colors.add);
    group.teams.push_back(colors.team);
    group.lerps.push_back(colors.lerp);
    // A raised figure keeps its shadow on the ground, but one sunk by SpotLift or more has none.
    if (at.y > ground - SpotLift) _spots.push_back({at.x, ground + SpotLift, at.z, SpotSpread * book.radius});
}

void FigureCrowd::Draw(DrawList& list, size_t vertexBudget) {
    ChooseLevels(vertexBudget);
    size_t vertices = 0;
    for (size_t i = 0; i < _groups.size(); ++i) {
        const Group& group = _groups[i];
        if (group.places.empty()) continue;
        vertices += Vertices(i, group.level);
        const auto& [mesh, material] = _library.ShapeOf(int(i / 2), group.level);
        list.DrawUnplaced(mesh, material, group.places.size(),
                          {{"Place", group.places},
                           {"_AnimationData", group.animations},
                           {"_ColorAdd", group.adds},
                           {"_TeamColor", group.teams},
                           {"_LerpColor", group.lerps}});
    }
    // A crowd that exceeds the budget has no shadows: it hides the ground anyway.
    if (!_spots.empty() && vertices <= vertexBudget)
        list.DrawUnplaced(_spot, _spotMaterial, _spots.size(), {{"_Spot", _spots}});
}

// Fits the levels of detail to the budget. The groups with the most vertices lose detail first.
void FigureCrowd::ChooseLevels(size_t budget) {
    size_t total = 0;
    for (size_t i = 0; i < _groups.size(); ++i) {
        Group& group = _groups[i];
        // A group in use keeps its last level unless that is finer than now allowed. An empty one
        // starts afresh.
        group.level = group.places.empty() ? FinestLevel(i) : std::max(group.level, FinestLevel(i));
        total += Vertices(i, group.level);
    }
    const auto change = [&](size_t i, int by) {
        total -= Vertices(i, _groups[i].level);
        total += Vertices(i, _groups[i].level += by);
    };
    // Each round makes one group coarser, so the loop ends: the total fits, or no group with
    // figures has a coarser shape left.
    while (total > budget) {
        size_t dearest = 0, most = 0;
        for (size_t i = 0; i < _groups.size(); ++i) {
            const int level = _groups[i].level;
            const size_t cost = Vertices(i, level);
            if (level + 1 == int(BookOf(i).shapes.size()) || cost <= most) continue;
            dearest = i;
            most = cost;
        }
        if (most == 0) return;
        change(dearest, +1);
    }
    // Refines a group by at most one level a frame. With a budget of 100000, detail goes above
    // 100000 but returns only if the new total is below 80000, and this gap prevents flipping.
    // `change` updates the total, so later groups see what earlier ones took.
    for (size_t i = 0; i < _groups.size(); ++i) {
        const int level = _groups[i].level;
        if (level <= FinestLevel(i)) continue;
        const size_t refined = total - Vertices(i, level) + Vertices(i, level - 1);
        if (float(refined) < ShareOfBudgetToRefine * float(budget)) change(i, -1);
    }
}

// If a model has three or more shapes, figures that are small in the picture never use the finest one.
int FigureCrowd::FinestLevel(size_t group) const { return group % 2 == 1 && BookOf(group).shapes.size() > 2; }

size_t FigureCrowd::Vertices(size_t group, int level) const {
    return _groups[group].places.size() * BookOf(group).shapes[level].vertices;
}
