#pragma once

#include "engine/math/vector.h"
#include "engine/record/json.h"

enum class Axis { Horizontal, Vertical };
inline constexpr Axis BothAxes[] = {Axis::Horizontal, Axis::Vertical};

constexpr Axis Across(Axis axis) { return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal; }
constexpr float& Along(Axis axis, Vector2& vector) { return axis == Axis::Horizontal ? vector.x : vector.y; }
constexpr float Along(Axis axis, const Vector2& vector) { return axis == Axis::Horizontal ? vector.x : vector.y; }

// A place in a rectangle. The Fill anchors stretch an element, for example FillTop along the upper side.
// clang-format off
enum class Anchor {
    TopLeft, Top, TopRight,
    Left, Center, Right,
    BottomLeft, Bottom, BottomRight,
    Fill, FillTop, FillBottom, FillLeft, FillRight, FillWidth, FillHeight,
};
// clang-format on

// Where an element's corners are tied to its parent, from (0, 0) at the lower left to (1, 1).
struct Anchors {
    Vector2 min, max;

    bool operator==(const Anchors&) const = default;

    static Anchors Of(Anchor anchor);
    Vector2 Middle() const { return (min + max) / 2; }
    bool Stretch(Axis axis) const { return Along(axis, min) != Along(axis, max); }
};

// "top_left", or [min x, min y, max x, max y].
template <>
struct JsonForm<Anchors> {
    static void Read(JsonReader& json, Anchors& anchors);
};
