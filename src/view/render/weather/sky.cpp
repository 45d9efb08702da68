/*
 * Each update compares the schedule with the weather objects in the slots, begins or ends those
 * that differ, and then moves the shader values on. A slot in _weathers has the same index as its
 * entry in the config list, so `place` identifies a weather in both.
 */
#include "view/render/weather/sky.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/scope.h"
#include "engine/screen/renderer.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/match/match_view.h"
#include "sim/weather/environment_controller.h"

void Sky::Created() {
    Scope& scene = GetScope();
    _clock = &scene.Need<FrameClock>();
    _environment = &scene.Need<MatchView>().Read<EnvironmentController>();
    _frames = &scene.Need<MatchView>().Read<FrameSyncService>();
    _weathers.resize(_environment->GetWeatherConfigList().size());

    ShaderValues& globals = scene.Need<Renderer>().globals;
    globals.Set("UseWet", 1.0f);
    _blend.emplace(weatherShaderConfigs, globals);
}

void Sky::Updated() {
    // Weathers that come and go during the catching up create no objects; the first update
    // afterwards applies the remaining difference.
    if (!_frames->IsCatchingFrame()) FollowSchedule();
    UpdateShaderValues();
}

// Resets the weathers' shader values, because the next scene uses the same renderer.
void Sky::Destroyed() { _blend.reset(); }

void Sky::FollowSchedule() {
    bool hasChanged = false;
    for (size_t place = 0; place < _weathers.size(); ++place) {
        const bool isLive = _environment->IsLive(int(place));
        if (isLive == bool(_weathers[place])) continue;
        // The slot is emptied before End runs, so a fading object no longer counts as live and its
        // weather can begin again beside it.
        isLive ? Begin(place) : std::exchange(_weathers[place], {})->End();
        hasChanged = true;
    }
    if (hasChanged) _blend->SetLiveWeathers(_environment->GetCurrentWeatherSet());
}

void Sky::Begin(size_t place) {
    const std::string& key = _environment->GetWeatherConfigList()[place].key;
    const Ref<Object> object = GetScope().Need<Templates>().Instantiate(key, *weatherHolder);
    Ref<WeatherBase> weather = object->Get<WeatherBase>();
    // The server's tables may name a weather without a template.
    if (!weather) weather = object->Add<WeatherBase>();
    weather->WeatherIndex = int(place);
    _weathers[place] = weather;
}

void Sky::UpdateShaderValues() {
    const double period = speedCurveFactor / double(speed);
    // With a factor of 1 and a speed of 0.1 the period is 10 seconds, so at 25 seconds the phase
    // is 0.5.
    const auto phase = float(std::fmod(_clock->FixedTime(), period) / period);
    // A negative curve value counts as 0, because Step needs an amount that is not negative.
    _blend->Step(std::max(0.0f, shaderArgSpeedCurve.At(phase) * speed) * _clock->DeltaTime());
}
