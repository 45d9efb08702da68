#pragma once

#include <string>
#include <string_view>

#include "engine/containers/ordered_map.h"
#include "engine/containers/ordered_set.h"
#include "sim/buffs/game_buff_base.h"
#include "sim/data/tables/table.h"
#include "sim/math/mathd.h"

using RateByResource = OrderedMap<std::string, Fix>;

struct GlobalBuffData {
    // Times and costs are multiplied by these factors.
    Fix BuildingDurationRate() const { return Mathd::Max(buildingDurationRate, Fix(0.4)); }
    Fix ExploreCostRate() const { return Mathd::Max(exploreCostRate, Fix(0.4)); }
    Fix LevelUpExpRate() const { return Mathd::Max(levelUpExpRate, Fix(0.4)); }
    RateByResource BuildingResourceCostRateDictionary;

    // These factors are applied when a building is finished. It keeps them until its next upgrade.
    Fix GetResourceProductionRatio(std::string_view key) const {
        return ProductionRatioDictionary.GetValueOrDefault(key, 1);
    }
    Fix GetStaticResourceRatio(std::string_view key) const {
        return StaticResourceProductionRatioDictionary.GetValueOrDefault(key, 1);
    }

    // The factor from buffs that only work in certain weather.
    Fix GetWeatherProductionRatio(std::string_view key) const {
        return weatherProductionRatios.GetValueOrDefault(key, 1);
    }

    // How strongly this type of building affects its neighbours' production.
    Fix GetBuildingProductionBuffRatio(BuildingTypeType type) const {
        return buildingBuffRatios.GetValueOrDefault(type, 1);
    }
    // Whether this type no longer affects its neighbours' production.
    bool IsDeBuffRemoved(BuildingTypeType type) const { return removedBuildingBuffs.Contains(type); }

    // The chance that an exploration or a building is free.
    Fix ExploreReturnResourceRate() const { return Mathd::Min(exploreReturnResourceRate, Fix(0.6)); }
    Fix BuildReturnResourceRate() const { return Mathd::Min(buildReturnResourceRate, Fix(0.6)); }

    // Rates for the daily settlement.
    Fix ResourceCritRate;
    Fix ExtraResourceRate;
    Fix ResourceOverdraftRate;  // How far the player can overspend a produced resource, as a fraction of its capacity.
    RateByResource ResourceInterestDictionary;
    // [source][target]: the player also gets this share of the source's daily production as the target resource.
    OrderedMap<std::string, RateByResource> ResourceConvertDictionary;

    int AutoUnlockTileCount = 0;
    int SoldierSelectionAddCount = 0;

    // The data behind the functions above.
    Fix buildingDurationRate = 1, exploreCostRate = 1, levelUpExpRate = 1;
    Fix exploreReturnResourceRate, buildReturnResourceRate;
    RateByResource ProductionRatioDictionary, StaticResourceProductionRatioDictionary;
    RateByResource weatherProductionRatios;
    OrderedMap<BuildingTypeType, Fix> buildingBuffRatios;
    OrderedSet<BuildingTypeType> removedBuildingBuffs;
};

// How buffs change the enemies. A rate of 0.2 means 20 % more.
struct EnemyBuffInfo {
    Fix EnemyAmountRate, EnemyExpRate, EnemyAtkRate, EnemySpeedRate;
    int ExtraEliteEnemy = 0;
};

// Adds a buff's effect on its owner's town and on the enemies.
void AddBuffEffect(const GameBuffBase& buff, const Table<ResourceConfig>& resources, GlobalBuffData& owner,
                   EnemyBuffInfo& enemies);
