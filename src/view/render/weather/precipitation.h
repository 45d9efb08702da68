#pragma once

#include "engine/draw/draw_list.h"
#include "engine/object/component.h"
#include "engine/record/math_json.h"

class WeatherBase;
struct ParticleStage;

// What a weather fills the air with, wherever the camera looks: drops, flakes, sparks, banks of mist. It is one mesh
// that the shader moves, so no frame touches a single one of them.
class Precipitation : public Component {
public:
    int count = 1000;               // Over a square a little wider than the farthest view.
    Vector3 velocity = {0, -1, 0};  // Tiles a second.
    float flutter = 0;              // How far each strays to and fro.
    Vector2 heights = {0, 8};       // Above the ground, between which they are.
    Vector2 size = {0.1f, 0.1f};    // Across its way and along it, at the usual distance of the camera.
    Color color;
    float glow = 0;  // 0 lies in the day's light, 1 shines by itself.
    RECORD(Precipitation, count, velocity, flutter, heights, size, color, glow)

private:
    void Created() override;
    void Draw(DrawList& list);

    const WeatherBase* _weather = nullptr;
    const ParticleStage* _stage = nullptr;
    Mesh _mesh;
    Material _material{"precipitation", Blend::Mixed};
};
