/*
 * Turns each trail into one instance of a shared band mesh, so that a single call draws them all.
 * Clear has to run before the trails of the next frame are added, or the old ones are drawn again.
 */
#include "view/battle/shots/trail_system.h"

#include <array>

namespace {

constexpr std::array<Vector3, 5> TrailJoints = {{{0, 0, 0}, {0, 0.25f, 0}, {0, 0.5f, 0}, {0, 0.75f, 0}, {0, 1, 0}}};

}  // namespace

TrailSystem::TrailSystem() : _band(LineAlong(TrailJoints)) { _material.twoSided = true; }

void TrailSystem::Clear() {
    _places.clear();
    _colors.clear();
    for (std::vector<float>* column : {&_lengths, &_bends, &_angles, &_widths}) column->clear();
}

void TrailSystem::Add(const TrailComponentData& trail, const Matrix4& place, float width, Color color) {
    if (trail.Length <= 0) return;
    const float seen = 2 * trail.Length;
    // The scale stands on the right, so it acts along the trail's own axes. A `Length` of 1.5
    // stretches the band to 3.
    _places.push_back(place * Matrix4::Placed({}, {}, {seen, seen, seen}));
    _lengths.push_back(trail.Length);
    _bends.push_back(trail.Bend);
    _angles.push_back(trail.Angle);
    _widths.push_back(width);
    _colors.push_back(color);
}

void TrailSystem::Draw(DrawList& list) const {
    if (_places.empty()) return;
    list.DrawInstances(
        _band, _material, _places,
        {{"_Length", _lengths}, {"_Bend", _bends}, {"_Angle", _angles}, {"_Width", _widths}, {"_BaseColor", _colors}});
}
