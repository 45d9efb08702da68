/*
 * Gives a weather a strength that rises from its creation and falls once End is called, while its
 * object lives on for the fade.
 */
#include "view/render/weather/weather_base.h"

#include <algorithm>

#include "engine/base/absent_error.h"
#include "engine/base/scope.h"
#include "engine/object/object.h"
#include "engine/time/frame_clock.h"
#include "view/effects/particle_source.h"

const WeatherBase& WeatherBase::Above(const Component& part) {
    // The search starts at the part's own object, so the nearest weather wins.
    for (Ref<Object> object = part.GetObject(); object; object = object->Parent()) {
        if (const Ref<WeatherBase> weather = object->Get<WeatherBase>()) return *weather;
    }
    throw AbsentError("WeatherBase above " + part.GetObject().name);
}

void WeatherBase::Created() {
    _clock = &GetScope().Need<FrameClock>();
    _began = _clock->Time();
}

float WeatherBase::Presence() const {
    const double now = _clock->Time(), end = _ended.value_or(now);
    const double reached = std::min((end - _began) / FadeSeconds, 1.0);
    // The rise stops at the end time: a weather ended after 2 seconds falls from 0.5, to 0.25 one
    // second later.
    return float(std::max(reached - (now - end) / FadeSeconds, 0.0));
}

void WeatherBase::End() {
    _ended = _clock->Time();
    for (const Ref<ParticleSource>& source : GetObject().GetAllWithin<ParticleSource>()) source->Stop();
    GetObject().Destroy(FadeSeconds);
}
