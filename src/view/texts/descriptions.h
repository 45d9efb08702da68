#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/scope.h"
#include "engine/math/color.h"

class Configurator;
class Localization;
struct BuffConfig;
struct BuildingConfig;
struct BuildingProductionBuffConfig;
struct DefenceTowerDao;

// The scale of the soil, from poor to rich.
inline constexpr Color ProductivityColors[] = {Color::Hex(0x9A794C), Color::Hex(0x669042), Color::Hex(0x548042),
                                               Color::Hex(0x426335), Color::Hex(0x334F2E)};

// Rich texts about buildings and resources that are put together from sentences, sprites and rows of the tables.
class Descriptions {
public:
    explicit Descriptions(const Scope& app);

    std::string GetResourceNameWithIconByKey(std::string_view key) const;
    std::string GetBondTagNameWithIcon(std::string_view key) const;
    std::string GetQualityNameColored(int quality) const;
    std::string GetKeyWordExplainByKey(std::string_view key) const;

    // "Level 2" or "Top level".
    std::string GetBuildingLevelByConfig(const BuildingConfig& config, bool needBrackets = false) const;

    // A star for each level, of which those reached are filled. A building's key ends in its level; a tower's level
    // stands in the player's record of that kind, if he has one.
    static std::string GetLevelStarsByLevel(int currentLevel, int maxLevel);
    std::string GetLevelStarsByBuildingKey(std::string_view key, const DefenceTowerDao* tower = nullptr) const;

    // Two sprites that show whether a building fills its production link; empty when it belongs to none.
    std::string GetProductionLinkInfoByBuildingKey(std::string_view key, bool fillsLink) const;

    // The experience that neighbours bring: naming both of them, and seen from the first.
    std::string GetBuffDescriptionByConfig(const BuffConfig& config) const;
    std::string GetBuffDescriptionByFromBuilding(const BuffConfig& config) const;

    // What a building does to the production around it, at `modifier` times its ratio.
    std::string GetBuildingProductionBuffDescriptionFromBuff(const BuildingProductionBuffConfig& config,
                                                             float modifier) const;

    // What a building lives off, and what it makes of that; empty when it needs nothing around it.
    std::string GetProductivityDescriptionByFromBuilding(const BuildingConfig& config) const;

private:
    std::string Yield(std::string_view resource, bool isDaily) const;
    std::string ProductivityScale() const;

    const Localization& _texts;
    const Configurator& _tables;
};
