#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

class WeatherBase;
struct Camera;
struct Surroundings;

// Brings the distant fog closer during a weather.
class Haze : public Component {
public:
    float fogStart = 1, fogEnd = 4;  // As multiples of the camera's height.
    RECORD(Haze, fogStart, fogEnd)

private:
    void Created() override;
    void Updated() override { Lift(); }
    void LateUpdated() override;
    void Destroyed() override { Lift(); }
    void Lift();

    const WeatherBase* _weather = nullptr;
    const Camera* _camera = nullptr;
    Surroundings* _around = nullptr;
};
