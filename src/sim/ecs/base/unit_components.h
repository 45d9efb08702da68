#pragma once

#include <cstdint>

#include "sim/math/vectord.h"

// What soldiers, enemies and weapons carry alike. The screen reads these columns and keeps its own beside them.

// Stands for no point on the ground.
inline constexpr Vector2d NoPoint = {-1, -1};

constexpr Vector2d OnGround(Vector3d position) { return {position.x, position.z}; }

// Where a unit stands that is on the ground there.
constexpr Vector3d Standing(Vector2d point) { return {point.x, 1, point.y}; }

// Tiles have their middles on whole numbers.
constexpr TileIndex TileAt(Vector2d point) {
    constexpr int64_t Half = int64_t(1) << 31;
    return {int32_t((point.x.Raw() + Half) >> 32), int32_t((point.y.Raw() + Half) >> 32)};
}

struct FixedPosition {
    Vector3d Position;
    bool Lock = false;   // It holds a pose: it attacks, flies or dies.
    Vector2d LookAtDir;  // While it is locked.
    RECORD(FixedPosition, Position, Lock, LookAtDir)
};

enum class UnitClip : uint8_t { IDLE, WALK, ATTACK, DIE };

// The clip that the rules last asked for. No rule reads it; between walking and standing the screen chooses itself.
struct UnitAnimation {
    UnitClip clip = UnitClip::IDLE;
    Fix startTime;
    Fix speed = 1;

    void Play(UnitClip next, Fix now, Fix playingSpeed = 1) { *this = {next, now, playingSpeed}; }
};
