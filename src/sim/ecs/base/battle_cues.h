#pragma once

#include <string_view>

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// Cues that make the screen play an effect or a sound.

// A row without an effect or sound says "empty".
constexpr bool NamesSomething(std::string_view key) { return !key.empty() && key != "empty"; }

struct PlayEffectArg {
    std::string_view key;
    Vector3d position;
    Vector3d direction;  // Zero: the effect's own direction.
    Fix scale = 1;
    float shake = 0;
    bool haptic = false;
    int maxGun = 0;  // How many effects with this key can play at a time. 0: the default.
};
struct PLAY_EFFECT : EventWith<PlayEffectArg> {};

struct PlaySoundArg {
    std::string_view key;
    Vector3d position;
};
struct PLAY_SOUND : EventWith<PlaySoundArg> {};
