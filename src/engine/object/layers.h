#pragma once

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// One bit for each layer. An object is in one layer; a ray can hit several.
using LayerMask = uint32_t;

inline constexpr LayerMask DefaultLayer = 1;
inline constexpr LayerMask AllLayers = ~LayerMask(0);

// Gives each layer name a bit on its first use, for up to 32 names. The app has one Layers.
class Layers {
public:
    LayerMask Of(std::string_view name) {
        size_t layer = std::find(_names.begin(), _names.end(), name) - _names.begin();
        if (layer == 32) throw std::length_error("no room for the layer " + std::string(name));
        if (layer == _names.size()) _names.emplace_back(name);
        return LayerMask(1) << layer;
    }

private:
    std::vector<std::string> _names = {"Default"};
};
