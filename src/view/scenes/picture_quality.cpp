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
    bool multisampling;
    float leastRate;  // Of the frames that there should be. With fewer, the next level is better.
};
constexpr Level Levels[] = {
    {1, 70, 2048, true, 0.8f},  {1, 70, 1536, false, 0.8f}, {0.75f, 60, 1024, false, 0.5f},
    {0.75f, 0, 1, false, 0.4f}, {0.5f, 0, 1, false, 0},
};

constexpr size_t FramesPerRound = 20;
constexpr int RoundsToSettle = 5;

}  // namespace

void PictureQuality::Started() {
    _app = &GetScope().Need<App>();
    _clock = &GetScope().Need<FrameClock>();
    _renderer = &GetScope().Need<Renderer>();
    Apply();
}

void PictureQuality::Updated() {
    _frameTimes.push_back(_clock->UnscaledDeltaTime());
    if (_frameTimes.size() < FramesPerRound) return;
    const auto median = _frameTimes.begin() + FramesPerRound / 2;  // A single hitch says nothing.
    std::ranges::nth_element(_frameTimes, median);
    const float rate = 1 / (*median * float(_app->FrameRate()));
    _frameTimes.clear();

    if (rate >= Levels[_level].leastRate) {
        _slowRounds = 0;
        if (++_calmRounds == RoundsToSettle)
            LogInfo("Picture quality: {} of {}.", std::size(Levels) - _level, std::size(Levels));
        return;
    }
    const bool hasSettled = _calmRounds >= RoundsToSettle;
    if (++_slowRounds < (hasSettled ? RoundsToSettle : 1)) return;
    ++_level;
    _slowRounds = _calmRounds = 0;
    Apply();
}

void PictureQuality::Apply() const {
    const Level& level = Levels[_level];
    _renderer->renderScale = level.renderScale;
    _renderer->shadowDistance = level.shadowDistance;
    _renderer->shadowMapSize = level.shadowMapSize;
    _renderer->multisampling = level.multisampling;
}
