#pragma once

#include <list>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/object/component.h"
#include "view/effects/particle_gun.h"

class Label;

// Plays the chosen particle effect where the map is tapped.
class ParticleTestTool : public Component {
public:
    float instantiate_y = 1;
    int list_index = 0, target_scale = 1;
    Ref<Label> debug_text;

    // Also done by the keys X, Z, = and -.
    void NextEffect() { Choose(list_index + 1); }
    void PreviousEffect() { Choose(list_index - 1); }
    void Enlarge() { Scale(target_scale + 1); }
    void Shrink() { Scale(target_scale - 1); }

    // The key C calls Spawn at the pointer, and the key V calls StopAll.
    void Spawn(Vector2 pixel);
    void StopAll() { _playedList.clear(); }

    RECORD(ParticleTestTool, instantiate_y, list_index, target_scale, debug_text)
    HANDLERS(ParticleTestTool, NextEffect, PreviousEffect, Enlarge, Shrink, StopAll)

private:
    void Created() override;
    void Updated() override;
    void Disabled() override { StopAll(); }
    void Choose(int index);
    void Scale(int scale);
    void ShowChosen();

    std::vector<std::string_view> _resourcesList;
    std::list<ParticleGun> _playedList;
};
