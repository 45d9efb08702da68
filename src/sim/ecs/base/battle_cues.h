#pragma once

#include <string_view>

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// The cues that all fighters share. Keys are constants or texts of rows, which outlive the match.

// Rows say "empty" where they want no effect or sound.
constexpr bool NamesSomething(std::string_view key) { return !key.empty() && key != "empty"; }

struct PlayEffectArg {
    std::string_view key;
    Vector3d position;
    Vector3d direction;  // Zero: as it was made.
    Fix scale = 1;
    float shake = 0;  // Of the camera.
    bool haptic = false;
    int maxGun = 0;  // How many of its key are kept ready to play; 0: as usual.
};
struct PLAY_EFFECT : EventWith<PlayEffectArg> {};

struct PlaySoundArg {
    std::string_view key;
    Vector3d position;
};
struct PLAY_SOUND : EventWith<PlaySoundArg> {};
