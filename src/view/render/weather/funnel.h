#pragma once

#include "engine/object/component.h"

class WeatherBase;

// The funnel of a whirlwind, which gets its shape from the shader.
class Funnel : public Component {
private:
    void Created() override;
    void LateUpdated() override;

    const WeatherBase* _weather = nullptr;
};
