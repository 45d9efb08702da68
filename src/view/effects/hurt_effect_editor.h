#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"
#include "engine/motion/curve.h"

struct BuildingCategoryColor {
    std::string key;
    Color color;
};

// The colours and durations of flashes and tints: scene.Get<HurtEffectEditor>().
struct HurtEffectEditor {
    float enemyHurtDuration = 0.3f;
    Color enemyHurtColorAdd = {0.75f, 0.7f, 0.6f, 0};
    float soldierHurtDuration = 0.4f;
    Color soldierHurtColorAdd = {0.7f, -0.15f, -0.15f, 0};

    float buildingExceptionColorChangeDuration = 1.6f;  // Seconds for one pulse of a building's tint.
    Color buildingDisasterColor = Color::Hex(0xC83233, 0.5f);
    Color blockBuildingColor = Color::Hex(0xE0483C, 0.6f);
    Curve buildingCurve = {{{0, 0}, {0.5f, 1}, {1, 0}}};

    float selectedObjectColorChangeDuration = 1.2f;
    Color selectedObjectColorLerpTo = Color::Hex(0xFFF6DC, 0.5f);
    Color embraveObjectColorLerpTo = Color::Hex(0xFFB43C, 0.5f);

    std::vector<BuildingCategoryColor> buildingCategoryColorList = {{"food", Color::Hex(0x5E7A2E)},
                                                                    {"pop", Color::Hex(0xA0622E)},
                                                                    {"res", Color::Hex(0x5B6B73)},
                                                                    {"battle", Color::Hex(0xA8443A)},
                                                                    {"business", Color::Hex(0x4F6796)}};
    float dragOffsetHeight = 100;  // Pixels from the finger up to a dragged group, which the finger would hide.

    Color GetBuildingCategoryColorByKey(std::string_view key) const {
        const auto found = std::ranges::find(buildingCategoryColorList, key, &BuildingCategoryColor::key);
        return found == buildingCategoryColorList.end() ? Color{0.196f, 0.196f, 0.196f} : found->color;
    }
};
