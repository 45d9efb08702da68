#include "view/building/building_site.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/model/models.h"
#include "view/objects/object_animation.h"

namespace {

constexpr float FullFrom = 1 / 1.1f;        // The work's progress at which the scaffold is complete.
constexpr double RemovalInterval = 0.05;    // Seconds between two cubes that are taken down.
constexpr double VanishingDuration = 0.15;  // How long each cube takes to vanish.

}  // namespace

BuildingSite::BuildingSite(const FrameClock& clock, Models& models, const SceneObject& building, float progress)
    : _clock(clock),
      _rail(models.Get(fmt::format("rail_{}x", building.GetBuildingWidth()))),
      _cube(models.Get("scaffold_1x")),
      _place(Matrix4::Placed(building.Position())) {
    const int width = building.GetBuildingWidth();
    const float size = (float(width) - 0.5f) / float(width);
    const int layers = std::max(1, int(std::lround(building.Height() / size)));
    const float first = -size * float(width - 1) / 2;
    for (int y = 0; y < layers; ++y) {
        for (int x = 0; x < width; ++x) {
            for (int z = 0; z < width; ++z) {
                const Vector3 at = {first + size * float(x), size * (float(y) + 0.5f), first + size * float(z)};
                const float turn = 90 * float((x * 7 + y * 5 + z * 3) % 4);  // Turned unlike the cubes beside it.
                _cubePlaces.push_back(
                    Matrix4::Placed(building.Position() + at, Quaternion::FromEuler({0, turn, 0}), {size, size, size}));
            }
        }
    }
    _cubes.reserve(_cubePlaces.size());
    Grow(progress, _clock.Time() - ObjectAnimation::LongestDuration);
}

void BuildingSite::Grow(float progress, double birth) {
    const auto wanted = size_t(std::clamp(progress / FullFrom, 0.0f, 1.0f) * float(_cubePlaces.size()));
    while (_cubes.size() < wanted) _cubes.push_back(birth);
}

bool BuildingSite::IsGone() const {
    return _clock.Time() > _end + double(_cubes.size()) * RemovalInterval + VanishingDuration;
}

void BuildingSite::Draw(ObjectCrowd& crowd) const {
    const double now = _clock.Time();
    if (now < _end) {
        crowd.Add(_rail, _place);
    } else if (const Clip* die = _rail.FindClip("die"); die && now < _end + die->length) {
        crowd.Add(_rail, _place, {}, die->name, now - _end);
    }
    for (size_t cube = 0; cube < _cubes.size(); ++cube) {
        const double end = _end + double(_cubes.size() - 1 - cube) * RemovalInterval;  // The newest goes first.
        if (now > end + VanishingDuration) continue;
        const Vector3 scale = ObjectAnimation::Born(now - _cubes[cube]) * ObjectAnimation::Vanish(now - end);
        crowd.Add(_cube, _cubePlaces[cube] * Matrix4::Placed({}, {}, scale));
    }
}

void ClosingSites::Draw(ObjectCrowd& crowd) {
    _sites.remove_if([](const BuildingSite& site) { return site.IsGone(); });
    for (const BuildingSite& site : _sites) site.Draw(crowd);
}
