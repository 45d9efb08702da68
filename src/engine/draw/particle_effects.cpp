/*
 * Loads particle effects from a JSON file, looks them up by key and writes them back.
 */
#include "engine/draw/particle_effects.h"

#include <algorithm>
#include <stdexcept>

#include "engine/files/files.h"
#include "engine/record/math_json.h"

ParticleEffects::ParticleEffects(const std::filesystem::path& file) {
    const std::optional<std::string> json = ReadFile(file);
    if (!json) throw std::runtime_error("there is no " + file.string());
    ReadJson(*json, _effects, file.filename().string());
    // Find's binary search depends on this order.
    std::ranges::sort(_effects, {}, &LayeredEffect::key);
}

const LayeredEffect* ParticleEffects::Find(std::string_view key) const {
    // Yields the first key that is not less than `key`, which may be a different one or the end.
    const auto found = std::ranges::lower_bound(_effects, key, std::less<>(), &LayeredEffect::key);
    return found != _effects.end() && found->key == key ? &*found : nullptr;
}

void WriteParticleEffects(const std::filesystem::path& file, const std::vector<LayeredEffect>& effects) {
    WriteFile(file, WriteJson(effects));
}
