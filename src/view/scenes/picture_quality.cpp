#include "view/scenes/picture_quality.h"

#include <algorithm>
#include <iterator>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/screen/renderer.h"

namespace {

struct Level {
    float renderScale;
    float shadowDistance;
    int shadowMapSize;
    bool smoothEdges;
};
constexpr Level Levels[] = {
    {1, 70, 2048, true}, {1, 70, 1536, false}, {0.75f, 60, 1024, false}, {0.75f, 0, 1, false}, {0.5f, 0, 1, false},
};

constexpr size_t FramesPerRound = 20;
constexpr int RoundsToSettle = 5;
constexpr float Tolerance = 1.2f;

}  // namespace

void PictureQuality::Updated() {
    _frameTimes.push_back(GetScope().Need<FrameClock>().UnscaledDeltaTime());
    if (_frameTimes.size() < FramesPerRound) return;
    const auto median = _frameTimes.begin() + FramesPerRound / 2;  // A single hitch says nothing.
    std::ranges::nth_element(_frameTimes, median);
    const bool isTooSlow = *median * float(GetScope().Need<App>().FrameRate()) > Tolerance;
    _frameTimes.clear();

    if (isTooSlow && _level + 1 < std::size(Levels)) {
        ++_level;
        _calmRounds = 0;
        Apply();
    } else if (++_calmRounds == RoundsToSettle) {
        LogInfo("Picture quality: {} of {}.", std::size(Levels) - _level, std::size(Levels));
        SetEnabled(false);
    }
}

void PictureQuality::Apply() const {
    const Level& level = Levels[_level];
    auto& renderer = GetScope().Need<Renderer>();
    renderer.renderScale = level.renderScale;
    renderer.shadowDistance = level.shadowDistance;
    renderer.shadowMapSize = level.shadowMapSize;
    renderer.smoothEdges = level.smoothEdges;
}
