#include "sim/buffs/global_buff_data.h"

#include <unordered_map>

using enum GameBuffType;

namespace {

struct Change {
    const GameBuff& buff;
    const Table<ResourceConfig>& resources;
    GlobalBuffData& owner;
    EnemyBuffInfo& enemies;

    const std::string& Text(int parameter) const { return buff.Text(parameter); }
    Fix Rate(int parameter) const { return buff.Number(parameter); }
    BuildingTypeType Building(int parameter) const { return BuildingTypeType(int(buff.Number(parameter))); }
};

template <typename Key>
void Add(OrderedMap<Key, Fix>& rates, const Key& key, Fix change, Fix start) {
    rates[key] = rates.GetValueOrDefault(key, start) + change;
}

void AddProductionRatio(const Change& change, const std::string& key, Fix rate) {
    const ResourceConfig* resource = change.resources.Find(key);
    const bool isStatic = resource && resource->is_static;
    Add(isStatic ? change.owner.StaticResourceProductionRatioDictionary : change.owner.ProductionRatioDictionary, key,
        rate, 1);
}

void EnemyAmount(const Change& to) { to.enemies.EnemyAmountRate += to.Rate(0); }
void EnemyExp(const Change& to) { to.enemies.EnemyExpRate += to.Rate(0); }
void EnemyAttack(const Change& to) { to.enemies.EnemyAtkRate += to.Rate(0); }

using To = const Change&;

// To add a kind, enter what it changes.
const std::unordered_map<GameBuffType, void (*)(To)> Effects = {
    {BUILDING_DURATION_RATE, [](To to) { to.owner.buildingDurationRate += to.Rate(0); }},
    {EXPLORE_COST_RATE, [](To to) { to.owner.exploreCostRate += to.Rate(0); }},
    {LEVEL_UP_EXP_RATE, [](To to) { to.owner.levelUpExpRate += to.Rate(0); }},
    {EXPLORE_RETURN_RESOURCE_RATE, [](To to) { to.owner.exploreReturnResourceRate += to.Rate(0); }},
    {BUILDING_RETURN_RESOURCE_RATE, [](To to) { to.owner.buildReturnResourceRate += to.Rate(0); }},
    {BUILDING_RESOURCE_COST_RATE,
     [](To to) { Add(to.owner.BuildingResourceCostRateDictionary, to.Text(0), to.Rate(1), 1); }},
    {AUTO_UNLOCK_TILE, [](To to) { to.owner.AutoUnlockTileCount += int(to.Rate(0)); }},
    {ADD_SOLDIER_SELECTION_COUNT, [](To to) { ++to.owner.SoldierSelectionAddCount; }},

    {PRODUCTION_RATE, [](To to) { AddProductionRatio(to, to.Text(0), to.Rate(1)); }},
    {WEATHER_PRODUCTION_RATE, [](To to) { AddProductionRatio(to, to.Text(1), to.Rate(2)); }},
    {BUILDING_PRODUCTION_BUFF_RATE,
     [](To to) { Add(to.owner.buildingBuffRatioByType, to.Building(0), to.Rate(1), 1); }},
    {REMOVE_BUILDING_PRODUCTION_BUFF, [](To to) { to.owner.removedBuildingBuffs[to.Building(0)] = true; }},

    {RES_CRIT_RATE, [](To to) { to.owner.ResourceCritRate += to.Rate(0); }},
    {RES_OVERDRAFT, [](To to) { to.owner.ResourceOverdraftRate += to.Rate(0); }},
    {EXTRA_RES_RATE, [](To to) { to.owner.ExtraResourceRate += to.Rate(0); }},
    {RES_INTEREST, [](To to) { Add(to.owner.ResourceInterestDictionary, to.Text(0), to.Rate(1), 0); }},
    {RESOURCE_CONVERT, [](To to) { Add(to.owner.ResourceConvertDictionary[to.Text(0)], to.Text(1), to.Rate(2), 0); }},

    {ENEMY_AMOUNT, EnemyAmount},
    {ENEMY_AMOUNT_NEXT_WAVE, EnemyAmount},
    {ENEMY_EXP_RATE, EnemyExp},
    {ENEMY_EXP_RATE_NEXT_WAVE, EnemyExp},
    {ENEMY_ATK, EnemyAttack},
    {ENEMY_ATK_NEXT_WAVE, EnemyAttack},
    {ADD_ELITE_ENEMY_NEXT_WAVE, [](To to) { to.enemies.ExtraEliteEnemy += int(to.Rate(0)); }},
    {WEATHER_ENEMY_SPEED_RATE, [](To to) { to.enemies.EnemySpeedRate += to.Rate(1); }},
};

}  // namespace

void AddBuffEffect(const GameBuff& buff, const Table<ResourceConfig>& resources, GlobalBuffData& owner,
                   EnemyBuffInfo& enemies) {
    const auto effect = Effects.find(buff.Type());
    if (effect != Effects.end()) effect->second({buff, resources, owner, enemies});
}

bool NeedsWeather(GameBuffType type) { return type == WEATHER_PRODUCTION_RATE || type == WEATHER_ENEMY_SPEED_RATE; }
