#pragma once

#include <string>
#include <string_view>

#include "engine/containers/ordered_map.h"
#include "engine/containers/ordered_set.h"
#include "sim/buffs/game_buff_base.h"
#include "sim/data/tables/table.h"
#include "sim/math/mathd.h"

using RateByResource = OrderedMap<std::string, Fix>;

// What the buffs of a player change for his whole town.
struct GlobalBuffData {
    // Times what the tables say.
    Fix BuildingDurationRate() const { return Mathd::Max(buildingDurationRate, Fix(0.4)); }
    Fix ExploreCostRate() const { return Mathd::Max(exploreCostRate, Fix(0.4)); }
    Fix LevelUpExpRate() const { return Mathd::Max(levelUpExpRate, Fix(0.4)); }
    RateByResource BuildingResourceCostRateDictionary;

    // Times what buildings make in a day, and what they hold of a static resource. A building keeps those that it was
    // finished with.
    Fix GetResourceProductionRatio(std::string_view key) const {
        return ProductionRatioDictionary.GetValueOrDefault(key, 1);
    }
    Fix GetStaticResourceRatio(std::string_view key) const {
        return StaticResourceProductionRatioDictionary.GetValueOrDefault(key, 1);
    }

    // Times what all buildings make in a day, for as long as the weather lasts.
    Fix GetWeatherProductionRatio(std::string_view key) const {
        return weatherProductionRatios.GetValueOrDefault(key, 1);
    }

    // Times what buildings of a type change for those around them, and whether that is gone altogether.
    Fix GetBuildingProductionBuffRatio(BuildingTypeType type) const {
        return buildingBuffRatios.GetValueOrDefault(type, 1);
    }
    bool IsDeBuffRemoved(BuildingTypeType type) const { return removedBuildingBuffs.Contains(type); }

    // The chance that it costs nothing.
    Fix ExploreReturnResourceRate() const { return Mathd::Min(exploreReturnResourceRate, Fix(0.6)); }
    Fix BuildReturnResourceRate() const { return Mathd::Min(buildReturnResourceRate, Fix(0.6)); }

    // At the daily settlement.
    Fix ResourceCritRate;
    Fix ExtraResourceRate;
    Fix ResourceOverdraftRate;  // Of the room for a resource: how far it may be spent below 0.
    RateByResource ResourceInterestDictionary;
    OrderedMap<std::string, RateByResource> ResourceConvertDictionary;  // From a resource to others.

    int AutoUnlockTileCount = 0;
    int SoldierSelectionAddCount = 0;

    // As the buffs add up, without bounds.
    Fix buildingDurationRate = 1, exploreCostRate = 1, levelUpExpRate = 1;
    Fix exploreReturnResourceRate, buildReturnResourceRate;
    RateByResource ProductionRatioDictionary, StaticResourceProductionRatioDictionary;
    RateByResource weatherProductionRatios;
    OrderedMap<BuildingTypeType, Fix> buildingBuffRatios;
    OrderedSet<BuildingTypeType> removedBuildingBuffs;
};

// What buffs change for the enemies of all players. Each rate is added to 1.
struct EnemyBuffInfo {
    Fix EnemyAmountRate, EnemyExpRate, EnemyAtkRate, EnemySpeedRate;
    int ExtraEliteEnemy = 0;
};

// Adds what a buff changes to its owner's data and the enemies'. Kinds that help units, grant something or act with
// each wave change neither: the owners of units and stock hear of them by ON_GAME_BUFF_ADDED.
void AddBuffEffect(const GameBuffBase& buff, const Table<ResourceConfig>& resources, GlobalBuffData& owner,
                   EnemyBuffInfo& enemies);
