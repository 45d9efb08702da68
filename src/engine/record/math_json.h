#pragma once

#include <array>
#include <bit>
#include <concepts>

#include "engine/math/color.h"
#include "engine/math/quaternion.h"
#include "engine/record/json.h"

template <FloatVector T>
struct JsonForm<T> {
    using Numbers = std::array<float, sizeof(T) / sizeof(float)>;
    static void Write(JsonWriter& json, T vector) { WriteValue(json, std::bit_cast<Numbers>(vector)); }
    static void Read(JsonReader& json, T& vector) {
        auto numbers = std::bit_cast<Numbers>(vector);
        ReadValue(json, numbers);
        vector = std::bit_cast<T>(numbers);
    }
};

// Written as degrees about x, y and z.
template <>
struct JsonForm<Quaternion> {
    static void Write(JsonWriter& json, Quaternion rotation) { WriteValue(json, rotation.Euler()); }
    static void Read(JsonReader& json, Quaternion& rotation) {
        Vector3 degrees = rotation.Euler();
        ReadValue(json, degrees);
        rotation = Quaternion::FromEuler(degrees);
    }
};

// Written as "#RRGGBBAA". Can also be read from "#RRGGBB".
template <>
struct JsonForm<Color> {
    static void Write(JsonWriter& json, Color color);
    static void Read(JsonReader& json, Color& color);
};
