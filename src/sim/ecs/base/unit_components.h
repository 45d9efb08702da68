#pragma once

#include <cstdint>

#include "sim/math/vectord.h"

// Components and helper functions for several kinds of units.

inline constexpr Vector2d NoPoint = {-1, -1};

constexpr Vector2d OnGround(Vector3d position) { return {position.x, position.z}; }

// The position of a unit that stands on the ground at `point`.
constexpr Vector3d Standing(Vector2d point) { return {point.x, 1, point.y}; }

// The tile that contains the point. The centre of a tile has integer coordinates.
constexpr TileIndex TileAt(Vector2d point) {
    constexpr int64_t Half = int64_t(1) << 31;
    return {int32_t((point.x.Raw() + Half) >> 32), int32_t((point.y.Raw() + Half) >> 32)};
}

struct FixedPosition {
    Vector3d Position;
    bool Lock = false;   // A locked enemy does not walk.
    Vector2d LookAtDir;  // The direction that a locked unit faces.
    RECORD(FixedPosition, Position, Lock, LookAtDir)
};

enum class UnitClip : uint8_t { IDLE, WALK, ATTACK, DIE };

// The animation clip that the match last asked for.
struct UnitAnimation {
    UnitClip clip = UnitClip::IDLE;
    Fix startTime;
    Fix speed = 1;

    void Play(UnitClip next, Fix now, Fix playingSpeed = 1) { *this = {next, now, playingSpeed}; }
};
