#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/shader_values.h"
#include "engine/record/record.h"

// The global shader floats that a weather changes, and their values.
struct WeatherShaderConfig {
    std::string weatherKey;
    std::vector<std::string> targetShaderKeys;
    std::vector<float> targetValues;
    RECORD(WeatherShaderConfig, weatherKey, targetShaderKeys, targetValues)
};

// Moves each shader float towards the largest value that a current weather asks for.
class WeatherBlend {
public:
    // A configuration that repeats a key or lacks values is logged and left out.
    WeatherBlend(std::span<const WeatherShaderConfig> configs, ShaderValues& globals);
    ~WeatherBlend() { Clear(); }
    WeatherBlend(const WeatherBlend&) = delete;
    WeatherBlend& operator=(const WeatherBlend&) = delete;

    void SetLiveWeathers(std::span<const std::string> keys);

    void Step(float amount);

private:
    struct Driven {
        ValueName name;
        float current = 0, target = 0;
    };

    Driven& FindOrAdd(ValueName name);
    const WeatherShaderConfig* ConfigOf(std::string_view weatherKey) const;
    void Clear();

    ShaderValues& _globals;
    std::vector<WeatherShaderConfig> _configs;
    std::vector<Driven> _driven;
};
