#pragma once

#include <vector>

#include "engine/motion/tween.h"
#include "sim/math/vectord.h"
#include "view/effects/particle_source.h"

// Moves an object of the weather over the map. Its way differs on each device.
class SceneObjectRandomMoveable : public Component {
public:
    enum class MoveType { LINEAR, RANDOM_FLASH, FALLING_FROM_SKY };

    MoveType move_type = MoveType::LINEAR;
    std::vector<Ref<ParticleSource>> playing_particle_list, stop_particle_list;

    // LINEAR: flies in a straight line from outside a corner of the map. The middle of its way is in the town.
    int map_width = 0;
    float speed = 1;  // Tiles a second.
    float linear_end_point_height = 1;

    // RANDOM_FLASH: appears again and again for a moment, somewhere in an area.
    float stay_duration = 0.2f, disappear_duration = 1;
    Vector2 moveable_width = {60, 60}, moveable_start_point = {30, 30};
    bool play_particle_when_stay = false;

    // FALLING_FROM_SKY: falls onto a building or near one.
    float hit_building_ratio = 0.5f;
    float start_height = 100, falling_duration = 5, end_point_height = 1;
    bool play_particle_when_hit_ground = false, stop_particle_when_hit_ground = false;

    RECORD(SceneObjectRandomMoveable, move_type, playing_particle_list, stop_particle_list, map_width, speed,
           linear_end_point_height, stay_duration, disappear_duration, moveable_width, moveable_start_point,
           play_particle_when_stay, hit_building_ratio, start_height, falling_duration, end_point_height,
           play_particle_when_hit_ground, stop_particle_when_hit_ground)

private:
    void Started() override;

    void Cross();
    void Flash();
    void Fall();
    TileIndex ChooseWhereToFall() const;
    Tween Move(Vector3 from, Vector3 to, float seconds);
    void PlayParticles() const;
};
