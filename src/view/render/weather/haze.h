#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

class WeatherBase;
struct Camera;
struct Surroundings;

// A weather that draws the fog of the distance near. It counts in heights of the camera, so that it hides as much at
// every zoom. Of several the thickest counts.
class Haze : public Component {
public:
    float fogStart = 1, fogEnd = 4;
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
