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

// Colours for the soil's productivity, from poor to rich.
inline constexpr Color ProductivityColors[] = {Color::Hex(0x9A794C), Color::Hex(0x669042), Color::Hex(0x548042),
                                               Color::Hex(0x426335), Color::Hex(0x334F2E)};

class Descriptions {
public:
    explicit Descriptions(const Scope& app);

    std::string GetResourceNameWithIconByKey(std::string_view key) const;
    std::string GetBondTagNameWithIcon(std::string_view key) const;
    std::string GetQualityNameColored(int quality) const;
    std::string GetKeyWordExplainByKey(std::string_view key) const;

    // "Level 2" or "Top level".
    std::string GetBuildingLevelByConfig(const BuildingConfig& config, bool needBrackets = false) const;

    // Return one star for each level, filled up to the current level. `tower` gives a tower's level; null means 1.
    static std::string GetLevelStarsByLevel(int currentLevel, int maxLevel);
    std::string GetLevelStarsByBuildingKey(std::string_view key, const DefenceTowerDao* tower = nullptr) const;

    // Two icons, the second one filled if `fillsLink`. Empty for a building without a production link.
    std::string GetProductionLinkInfoByBuildingKey(std::string_view key, bool fillsLink) const;

    // Describes the experience that two neighbouring buildings bring.
    std::string GetBuffDescriptionByConfig(const BuffConfig& config) const;
    // Describes the experience that a building brings beside a neighbour of the type `config.to_type`.
    std::string GetBuffDescriptionByFromBuilding(const BuffConfig& config) const;

    // Describes how a building changes the production around it. `modifier` multiplies `config.buff_ratio`.
    std::string GetBuildingProductionBuffDescriptionFromBuff(const BuildingProductionBuffConfig& config,
                                                             float modifier) const;

    // What a building needs around it, and what it produces from that. Empty if it needs nothing.
    std::string GetProductivityDescriptionByFromBuilding(const BuildingConfig& config) const;

private:
    std::string Yield(std::string_view resource, bool isDaily) const;
    std::string ProductivityScale() const;

    const Localization& _texts;
    const Configurator& _tables;
};
