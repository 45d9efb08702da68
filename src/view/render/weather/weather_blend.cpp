/*
 * Drives global shader floats towards targets taken from the live weathers' configurations.
 * SetLiveWeathers changes only the targets; Step does the gradual writing. The globals must
 * outlive this object, because its destructor writes to them.
 */
#include "view/render/weather/weather_blend.h"

#include <algorithm>

#include "engine/base/log.h"

WeatherBlend::WeatherBlend(std::span<const WeatherShaderConfig> configs, ShaderValues& globals) : _globals(globals) {
    for (const WeatherShaderConfig& config : configs) {
        if (ConfigOf(config.weatherKey)) {
            LogError("配置了重复的天气key.");
        } else if (config.targetValues.size() < config.targetShaderKeys.size()) {
            LogError("The weather {} has fewer targetValues than targetShaderKeys", config.weatherKey);
        } else {
            _configs.push_back(config);
            for (const std::string_view name : config.targetShaderKeys) FindOrAdd(name);
        }
    }
    // Makes the globals agree with the entries, whose current values start at 0.
    Clear();
}

void WeatherBlend::SetLiveWeathers(std::span<const std::string> keys) {
    // Values that no live weather asks for fade back to 0. A negative target would lose to this 0.
    for (Driven& driven : _driven) driven.target = 0;
    for (const std::string& key : keys) {
        const WeatherShaderConfig* config = ConfigOf(key);
        if (!config) continue;
        for (size_t i = 0; i < config->targetShaderKeys.size(); ++i) {
            Driven& driven = FindOrAdd(std::string_view(config->targetShaderKeys[i]));
            // Requests of 0.3 and 0.8 for one value give 0.8, not their sum.
            driven.target = std::max(driven.target, config->targetValues[i]);
        }
    }
}

void WeatherBlend::Step(float amount) {
    for (auto& [name, current, target] : _driven) {
        if (current == target) continue;
        // Lands exactly on a target within reach: from 0.75 towards 1 with amount 0.5 gives 1, and
        // later steps skip the entry.
        current = std::clamp(target, current - amount, current + amount);
        _globals.Set(name, current);
    }
}

WeatherBlend::Driven& WeatherBlend::FindOrAdd(ValueName name) {
    const auto known = std::ranges::find(_driven, name, &Driven::name);
    return known != _driven.end() ? *known : _driven.emplace_back(Driven{name});
}

const WeatherShaderConfig* WeatherBlend::ConfigOf(std::string_view weatherKey) const {
    const auto found = std::ranges::find(_configs, weatherKey, &WeatherShaderConfig::weatherKey);
    return found == _configs.end() ? nullptr : &*found;
}

void WeatherBlend::Clear() {
    for (const Driven& driven : _driven) _globals.Set(driven.name, 0.0f);
}
