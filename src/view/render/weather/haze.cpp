/*
 * Pulls the shared fog distances closer in two steps: Updated resets them to clear weather, then
 * LateUpdated lowers them. Because each haze takes the minimum, the nearest fog wins when there
 * are several.
 */
#include "view/render/weather/haze.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "view/render/weather/weather_base.h"

void Haze::Created() {
    _camera = &GetScope().Need<Camera>();
    _around = &GetScope().Need<Surroundings>();
    _weather = &WeatherBase::Above(*this);
}

void Haze::Lift() {
    _around->fogStart = Surroundings::ClearFogStart;
    _around->fogEnd = Surroundings::ClearFogEnd;
}

void Haze::LateUpdated() {
    const auto drawNear = [this](float& distance, float clear, float heights) {
        // With clear = 100, heights = 4, a camera height of 10 and a presence of 0.5, the limit is
        // 70.
        distance = std::min(distance, Lerp(clear, heights * _camera->position.y, _weather->Presence()));
    };
    drawNear(_around->fogStart, Surroundings::ClearFogStart, fogStart);
    drawNear(_around->fogEnd, Surroundings::ClearFogEnd, fogEnd);
}
