/*
 * Keeps numbers and textures in one list of named entries. Setters find or add the entry, while
 * getters never add one and fall back to zero, an empty span or null.
 */
#include "engine/draw/shader_values.h"

void ShaderValues::Set(ValueName name, std::shared_ptr<const Texture> texture) {
    FindOrAdd(name).texture = std::move(texture);
}

void ShaderValues::SetNumbers(ValueName name, std::span<const float> numbers) {
    // Replaces all earlier numbers of this name, even if their count differs. A texture under the
    // same name stays.
    FindOrAdd(name).numbers.assign(numbers.begin(), numbers.end());
}

float ShaderValues::Number(ValueName name) const {
    const auto numbers = Numbers(name);
    return numbers.empty() ? 0 : numbers[0];
}

Color ShaderValues::ColorOf(ValueName name) const {
    const auto numbers = Numbers(name);
    // Fewer than four numbers give transparent black, not a partly filled colour.
    return numbers.size() < 4 ? Color{0, 0, 0, 0} : Color{numbers[0], numbers[1], numbers[2], numbers[3]};
}

std::span<const float> ShaderValues::Numbers(ValueName name) const {
    const Value* value = Find(name);
    return value ? std::span<const float>(value->numbers) : std::span<const float>();
}

const Texture* ShaderValues::TextureOf(ValueName name) const {
    const Value* value = Find(name);
    return value ? value->texture.get() : nullptr;
}

const ShaderValues::Value* ShaderValues::Find(ValueName name) const {
    for (const Value& value : _values) {
        if (value.name == name) return &value;
    }
    return nullptr;
}

ShaderValues::Value& ShaderValues::FindOrAdd(ValueName name) {
    for (Value& value : _values) {
        if (value.name == name) return value;
    }
    // Adding may move the other entries, so use a returned reference before the next call.
    return _values.emplace_back(Value{name, {}, {}});
}
