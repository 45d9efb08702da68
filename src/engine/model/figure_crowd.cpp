#include "engine/model/figure_crowd.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr float LargestFigure = 1.5f;
constexpr float LeastPixelsOfAFineFigure = 12;
constexpr float ShareOfBudgetToRefine = 0.8f;
constexpr float SpotLift = 0.03f, SpotSpread = 1.5f;

}  // namespace

FigureCrowd::FigureCrowd(VA_AnimationLibrary& library) : _library(library), _kinds(library.Books().size()) {
    MeshData square;
    square.AddFace({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}});
    _spot.Replace(std::move(square));
    _spotMaterial.order = -1;
}

void FigureCrowd::Begin(const Camera& camera, Vector2 pictureSize) {
    for (Kind& kind : _kinds) {
        kind.places.clear();
        kind.animations.clear();
        kind.adds.clear();
        kind.teams.clear();
        kind.lerps.clear();
        kind.nearest = std::numeric_limits<float>::max();
    }
    _spots.clear();

    _eye = camera.position;
    _right = camera.rotation * Vector3{1, 0, 0};
    _up = camera.rotation * Vector3{0, 1, 0};
    _forward = camera.rotation * Vector3{0, 0, 1};
    const float spread = std::tan(Radians(camera.fieldOfView / 2));
    _spread = {spread * pictureSize.x / pictureSize.y, spread};
    _focalLength = pictureSize.y / 2 / spread;
}

bool FigureCrowd::Sees(Vector3 position) const {
    const Vector3 seen = position - _eye;
    const float depth = Dot(seen, _forward);
    return std::abs(Dot(seen, _right)) < depth * _spread.x + LargestFigure &&
           std::abs(Dot(seen, _up)) < depth * _spread.y + LargestFigure;
}

void FigureCrowd::Add(const Matrix4& place, const VA_AnimatorComponent& animator, const FigureColors& colors,
                      float ground) {
    if (animator.bookId < 0) return;
    Kind& kind = _kinds[animator.bookId];
    kind.places.push_back(place);
    kind.animations.push_back(animator.ShaderData(_library));
    kind.adds.push_back(colors.add);
    kind.teams.push_back(colors.team);
    kind.lerps.push_back(colors.lerp);

    const Vector4& at = place.columns[3];
    kind.nearest = std::min(kind.nearest, Dot(Vector3{at.x, at.y, at.z} - _eye, _forward));
    if (at.y > ground - SpotLift)
        _spots.push_back({at.x, ground + SpotLift, at.z, SpotSpread * _library.Books()[animator.bookId].radius});
}

void FigureCrowd::Draw(DrawList& list, size_t triangleBudget) {
    ChooseLevels(triangleBudget);
    size_t triangles = 0;
    for (size_t bookId = 0; bookId < _kinds.size(); ++bookId) {
        const Kind& kind = _kinds[bookId];
        if (kind.places.empty()) continue;
        triangles += Triangles(bookId, kind.level);
        const auto& [mesh, material] = _library.ShapeOf(int(bookId), kind.level);
        list.DrawUnplaced(mesh, material, kind.places.size(),
                          {{"Place", kind.places},
                           {"_AnimationData", kind.animations},
                           {"_ColorAdd", kind.adds},
                           {"_TeamColor", kind.teams},
                           {"_LerpColor", kind.lerps}});
    }
    // Where even the coarsest shapes are too many, they hide the ground anyway.
    if (!_spots.empty() && triangles <= triangleBudget)
        list.DrawUnplaced(_spot, _spotMaterial, _spots.size(), {{"_Spot", _spots}});
}

// The kinds that cost most are coarsened first, so that a few soldiers keep their faces amid a horde.
void FigureCrowd::ChooseLevels(size_t budget) {
    size_t total = 0;
    for (size_t bookId = 0; bookId < _kinds.size(); ++bookId) {
        Kind& kind = _kinds[bookId];
        kind.level = kind.places.empty() ? 0 : std::max(kind.level, FinestUsefulLevel(bookId));
        total += Triangles(bookId, kind.level);
    }
    const auto change = [&](size_t bookId, int by) {
        total -= Triangles(bookId, _kinds[bookId].level);
        total += Triangles(bookId, _kinds[bookId].level += by);
    };
    while (total > budget) {
        size_t dearest = 0, most = 0;
        for (size_t bookId = 0; bookId < _kinds.size(); ++bookId) {
            const size_t level = _kinds[bookId].level, cost = Triangles(bookId, int(level));
            if (level + 1 == _library.Books()[bookId].shapes.size() || cost <= most) continue;
            dearest = bookId;
            most = cost;
        }
        if (most == 0) return;
        change(dearest, +1);
    }
    for (size_t bookId = 0; bookId < _kinds.size(); ++bookId) {
        const int level = _kinds[bookId].level;
        if (level <= FinestUsefulLevel(bookId)) continue;
        const size_t refined = total - Triangles(bookId, level) + Triangles(bookId, level - 1);
        if (float(refined) < ShareOfBudgetToRefine * float(budget)) change(bookId, -1);
    }
}

int FigureCrowd::FinestUsefulLevel(size_t bookId) const {
    const VA_AnimationBook& book = _library.Books()[bookId];
    const float size = std::max(book.height, 2 * book.radius);
    return book.shapes.size() > 2 && size * _focalLength < LeastPixelsOfAFineFigure * _kinds[bookId].nearest;
}

size_t FigureCrowd::Triangles(size_t bookId, int level) const {
    return _kinds[bookId].places.size() * _library.Books()[bookId].shapes[level].triangles;
}
