#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/math/color.h"
#include "engine/math/matrix.h"

class Texture;

// The name of a value in the shaders, stored as a hash.
class ValueName {
public:
    constexpr ValueName(const char* text) : ValueName(std::string_view(text)) {}  // NOLINT: converts implicitly.
    constexpr ValueName(std::string_view text) {                                  // NOLINT
        for (const char letter : text) _hash = (_hash ^ uint8_t(letter)) * 1099511628211u;
    }

    constexpr bool operator==(const ValueName&) const = default;

private:
    uint64_t _hash = 14695981039346656037u;  // FNV-1a
};

// Named values for shaders: those of a material, those of one draw, or global ones.
class ShaderValues {
public:
    void Set(ValueName name, float value) { SetNumbers(name, {&value, 1}); }
    void Set(ValueName name, Vector2 value) { SetNumbers(name, {&value.x, 2}); }
    void Set(ValueName name, Vector4 value) { SetNumbers(name, {&value.x, 4}); }
    void Set(ValueName name, Color value) { SetNumbers(name, {&value.r, 4}); }
    void Set(ValueName name, const Matrix4& value) { SetNumbers(name, {&value.columns[0].x, 16}); }
    void Set(ValueName name, std::span<const Vector4> values) {
        SetNumbers(name, {reinterpret_cast<const float*>(values.data()), 4 * values.size()});
    }
    void Set(ValueName name, std::shared_ptr<const Texture> texture);

    bool Has(ValueName name) const { return Find(name); }

    // A missing value reads as zero or as an empty span, a missing texture as null.
    float Number(ValueName name) const;
    Color ColorOf(ValueName name) const;
    std::span<const float> Numbers(ValueName name) const;
    const Texture* TextureOf(ValueName name) const;

private:
    struct Value {
        ValueName name;
        std::vector<float> numbers;
        std::shared_ptr<const Texture> texture;
    };

    void SetNumbers(ValueName name, std::span<const float> numbers);
    const Value* Find(ValueName name) const;
    Value& FindOrAdd(ValueName name);

    std::vector<Value> _values;  // Few enough for a linear search.
};
