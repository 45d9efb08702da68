#pragma once

#include <vector>

#include "engine/object/component.h"
#include "engine/record/record.h"
#include "view/render/weather/wind_field_handler.h"

// Wind that blows outwards from its object, and fades towards the rim.
class TornadoField : public Component {
public:
    float WindRadius = 0;                   // In tiles.
    float WindStrength = 0, WindSpeed = 0;  // At the tornado's centre.
    RECORD(TornadoField, WindRadius, WindStrength, WindSpeed)

private:
    void Created() override;
    void Updated() override;
    void Destroyed() override;
    void FindWinds(Vector3 center);

    WindFieldHandler* _field = nullptr;
    Vector3 _lastPosition;
    std::vector<WindFieldHandler::TileWind> _winds, _lastWinds;
};
