#pragma once

#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/draw_list.h"
#include "engine/model/vertex_animator.h"

// How one figure differs in colour from the others of its book.
struct FigureColors {
    Color add = {0, 0, 0, 0};   // A flash. With an alpha of 1 it flickers.
    Color team = {0, 0, 0, 1};  // In linear light.
    Color lerp = {1, 1, 1, 0};  // Blended over all by its alpha.
};

// Gathers the figures of a frame and draws all of one book at once, each over a flat spot for a shadow. Those that are
// small in the picture get coarser shapes, and where there are too many for the budget, others too.
class FigureCrowd {
public:
    explicit FigureCrowd(VA_AnimationLibrary& library);

    // Empties it for a picture of that size in pixels.
    void Begin(const Camera& camera, Vector2 pictureSize);

    // Whether a figure that stands there may reach into the picture.
    bool Sees(Vector3 position) const;

    // Its spot lies at the height `ground`.
    void Add(const Matrix4& place, const VA_AnimatorComponent& animator, const FigureColors& colors, float ground);

    void Draw(DrawList& list, size_t vertexBudget);

private:
    // Those of one book that are large in the picture, or those that are small.
    struct Group {
        std::vector<Matrix4> places;
        std::vector<Vector4> animations;
        std::vector<Color> adds, teams, lerps;
        int level = 0;  // Kept from frame to frame, so that shapes do not flicker at the edge of the budget.
    };

    void ChooseLevels(size_t budget);
    const VA_AnimationBook& BookOf(size_t group) const { return _library.Books()[group / 2]; }
    int FinestLevel(size_t group) const;
    size_t Vertices(size_t group, int level) const;

    VA_AnimationLibrary& _library;
    std::vector<Group> _groups;  // Two for each book: the large ones, then the small ones.
    std::vector<Vector4> _spots;
    Mesh _spot;
    Material _spotMaterial{"figure_spot", Blend::Mixed};

    Vector3 _eye, _right, _up, _forward;
    Vector2 _spread;         // Half of what the camera sees at a distance of 1.
    float _focalLength = 1;  // In pixels.
};
