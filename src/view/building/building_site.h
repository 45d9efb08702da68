#pragma once

#include <list>
#include <vector>

#include "view/objects/scene_object.h"

class Models;

// The rail and the scaffold of a building site.
class BuildingSite {
public:
    // The scaffold starts at `progress`, the part of the work that is done, from 0 to 1.
    BuildingSite(const FrameClock& clock, Models& models, const SceneObject& building, float progress);

    void Grow(float progress) { Grow(progress, _clock.Time()); }
    bool IsScaffoldEmpty() const { return _cubes.empty(); }
    bool IsScaffoldFull() const { return _cubes.size() == _cubePlaces.size(); }

    void TakeDown() { _end = _clock.Time(); }
    bool IsGone() const;

    void Draw(ObjectCrowd& crowd) const;

private:
    void Grow(float progress, double birth);

    const FrameClock& _clock;
    const Model& _rail;
    const Model& _cube;
    Matrix4 _place;
    std::vector<Matrix4> _cubePlaces;  // Layer by layer, from the ground.
    std::vector<double> _cubes;        // When each standing cube appeared.
    double _end = 1e9;
};

// The sites that are being taken down, which may outlast their buildings: scene.Get<ClosingSites>().
class ClosingSites {
public:
    void TakeDown(BuildingSite site) { _sites.emplace_back(std::move(site)).TakeDown(); }
    void Draw(ObjectCrowd& crowd);

private:
    std::list<BuildingSite> _sites;
};
