#pragma once

#include "engine/object/component.h"

class WeatherBase;

// The funnel of a whirlwind, drawn by its object's MeshFilter. The shader gives it its shape.
class Funnel : public Component {
private:
    void Created() override;
    void LateUpdated() override;

    const WeatherBase* _weather = nullptr;
};
