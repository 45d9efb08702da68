#pragma once

#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/draw_list.h"
#include "engine/model/vertex_animator.h"

struct FigureColors {
    Color add = {0, 0, 0, 0};   // Added to the figure's colours. An alpha above 0 makes the figure flicker.
    Color team = {0, 0, 0, 1};  // In linear light.
    Color lerp = {1, 1, 1, 0};  // Blended over the figure's own colours by its alpha.
};

// Collects the figures of a frame and draws similar ones together.
class FigureCrowd {
public:
    explicit FigureCrowd(VA_AnimationLibrary& library);

    // Removes all figures. `pictureSize` is in pixels.
    void Begin(const Camera& camera, Vector2 pictureSize);

    bool Sees(Vector3 position) const;

    // `ground` is the height of the ground below the figure, on which its shadow lies.
    void Add(const Matrix4& place, const VA_AnimatorComponent& animator, const FigureColors& colors, float ground);

    void Draw(DrawList& list, size_t vertexBudget);

private:
    // Each model has two groups: one for its figures that are large in the picture, and one for the small ones.
    struct Group {
        std::vector<Matrix4> places;
        std::vector<Vector4> animations;
        std::vector<Color> adds, teams, lerps;
        int level = 0;  // The level of detail; 0 is the finest.
    };

    void ChooseLevels(size_t budget);
    const VA_AnimationBook& BookOf(size_t group) const { return _library.Books()[group / 2]; }
    int FinestLevel(size_t group) const;
    size_t Vertices(size_t group, int level) const;

    VA_AnimationLibrary& _library;
    std::vector<Group> _groups;  // Two for each model: its large figures, then its small ones.
    std::vector<Vector4> _spots;
    Mesh _spot;
    Material _spotMaterial{"figure_spot", Blend::Mixed};

    Vector3 _eye, _right, _up, _forward;
    Vector2 _spread;         // Half the width and height of the view at a distance of 1.
    float _focalLength = 1;  // In pixels.
};
