#pragma once

#include <optional>
#include <vector>

#include "engine/motion/curve.h"
#include "engine/object/object.h"
#include "view/render/weather/weather_base.h"
#include "view/render/weather/weather_blend.h"

class EnvironmentController;
class FrameSyncService;

// Shows the match's current weathers. The key of a weather names its template.
class Sky : public Component {
public:
    Ref<Object> weatherHolder;
    std::vector<WeatherShaderConfig> weatherShaderConfigs;

    // Each second, the weathers' shader values move towards their targets by `speed` times the curve's value.
    Curve shaderArgSpeedCurve = Curve::Straight({{0, 1}});
    float speed = 0.1f;
    int speedCurveFactor = 1;  // The curve repeats after `speedCurveFactor / speed` seconds.

    RECORD(Sky, weatherHolder, weatherShaderConfigs, shaderArgSpeedCurve, speed, speedCurveFactor)

private:
    void Created() override;
    void Updated() override;
    void Destroyed() override;

    void FollowSchedule();
    void Begin(size_t place);
    void UpdateShaderValues();

    const FrameClock* _clock = nullptr;
    const EnvironmentController* _environment = nullptr;
    const FrameSyncService* _frames = nullptr;
    std::optional<WeatherBlend> _blend;
    std::vector<Ref<WeatherBase>> _weathers;  // One for each entry of the schedule; null while it is not active.
};
