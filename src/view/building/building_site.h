#pragma once

#include <algorithm>

#include "engine/model/model_crowd.h"

class Models;

// What surrounds a building while it waits for workers and while they are at it: a rail, and a scaffold that grows with
// the work. When the work is done, both are taken down.
class BuildingSite {
public:
    // `height` is the building's, in tiles.
    BuildingSite(Models& models, Vector3 middle, int width, float height);

    // `progress` is the work's, 0 to 1. A scaffold that stood before the player looked does not grow before his eyes.
    void Grow(float progress, double now, bool atOnce = false);
    bool IsScaffoldFull() const { return _cubes.size() == _cubePlaces.size(); }

    void TakeDown(double now) { _end = std::min(_end, now); }
    bool IsTakenDown() const { return _end < Never; }
    bool IsGone(double now) const;

    void Draw(ModelCrowd& crowd, double now) const;

private:
    const Model& _rail;
    const Model& _cube;
    Matrix4 _place;
    std::vector<Matrix4> _cubePlaces;  // Layer by layer, from the ground.
    std::vector<double> _cubes;        // When each of those that stand was born.
    static constexpr double Never = 1e9;
    double _end = Never;
};
