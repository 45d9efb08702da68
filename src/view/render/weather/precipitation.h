#pragma once

#include "engine/draw/draw_list.h"
#include "engine/object/component.h"
#include "engine/record/math_json.h"

class WeatherBase;
struct ParticleStage;

// Fills the air with drops, flakes, sparks or mist: one mesh, which the shader moves.
class Precipitation : public Component {
public:
    int count = 1000;               // The highest number of drops around the point that the camera looks at.
    Vector3 velocity = {0, -1, 0};  // Tiles a second.
    float flutter = 0;              // How far each drop sways.
    Vector2 heights = {0, 8};       // Lowest and highest, above the ground.
    Vector2 size = {0.1f, 0.1f};    // Width and length, at the usual distance of the camera.
    Color color;
    float glow = 0;  // 0 is lit by the day, 1 shines by itself.
    RECORD(Precipitation, count, velocity, flutter, heights, size, color, glow)

private:
    void Created() override;
    void Draw(DrawList& list);

    const WeatherBase* _weather = nullptr;
    const ParticleStage* _stage = nullptr;
    Mesh _mesh;
    Material _material{"precipitation", Blend::Mixed};
};
