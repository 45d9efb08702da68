#include "sim/buffs/global_buff_data.h"

#include <unordered_map>

namespace {

struct Change {
    const GameBuffBase& buff;
    const Table<ResourceConfig>& resources;
    GlobalBuffData& owner;
    EnemyBuffInfo& enemies;

    const std::string& Text(int parameter) const { return buff.Text(parameter); }
    Fix Rate(int parameter) const { return buff.Number(parameter); }
    BuildingTypeType Building(int parameter) const { return BuildingTypeType(buff.Integer(parameter)); }
};

template <typename Key>
void Add(OrderedMap<Key, Fix>& rates, const Key& key, Fix change, Fix start) {
    rates[key] = rates.GetValueOrDefault(key, start) + change;
}

void AddProductionRatio(const Change& change, int keyParameter, RateByResource& daily) {
    const std::string& key = change.Text(keyParameter);
    const ResourceConfig* resource = change.resources.Find(key);
    const bool isStatic = resource && resource->is_static;
    Add(isStatic ? change.owner.StaticResourceProductionRatioDictionary : daily, key, change.Rate(keyParameter + 1), 1);
}

void EnemyAmount(const Change& change) { change.enemies.EnemyAmountRate += change.Rate(0); }
void EnemyExp(const Change& change) { change.enemies.EnemyExpRate += change.Rate(0); }
void EnemyAttack(const Change& change) { change.enemies.EnemyAtkRate += change.Rate(0); }

// A new type of buff needs an entry here if it changes GlobalBuffData or EnemyBuffInfo.
const std::unordered_map<GameBuffType, void (*)(const Change&)> Effects = {
    {GameBuffType::BUILDING_DURATION_RATE, [](auto& change) { change.owner.buildingDurationRate += change.Rate(0); }},
    {GameBuffType::EXPLORE_COST_RATE, [](auto& change) { change.owner.exploreCostRate += change.Rate(0); }},
    {GameBuffType::LEVEL_UP_EXP_RATE, [](auto& change) { change.owner.levelUpExpRate += change.Rate(0); }},
    {GameBuffType::EXPLORE_RETURN_RESOURCE_RATE,
     [](auto& change) { change.owner.exploreReturnResourceRate += change.Rate(0); }},
    {GameBuffType::BUILDING_RETURN_RESOURCE_RATE,
     [](auto& change) { change.owner.buildReturnResourceRate += change.Rate(0); }},
    {GameBuffType::BUILDING_RESOURCE_COST_RATE,
     [](auto& change) { Add(change.owner.BuildingResourceCostRateDictionary, change.Text(0), change.Rate(1), 1); }},
    {GameBuffType::AUTO_UNLOCK_TILE, [](auto& change) { change.owner.AutoUnlockTileCount += change.buff.Integer(0); }},
    {GameBuffType::ADD_SOLDIER_SELECTION_COUNT, [](auto& change) { ++change.owner.SoldierSelectionAddCount; }},

    {GameBuffType::PRODUCTION_RATE,
     [](auto& change) { AddProductionRatio(change, 0, change.owner.ProductionRatioDictionary); }},
    {GameBuffType::WEATHER_PRODUCTION_RATE,
     [](auto& change) { AddProductionRatio(change, 1, change.owner.weatherProductionRatios); }},
    {GameBuffType::BUILDING_PRODUCTION_BUFF_RATE,
     [](auto& change) { Add(change.owner.buildingBuffRatios, change.Building(0), change.Rate(1), 1); }},
    {GameBuffType::REMOVE_BUILDING_PRODUCTION_BUFF,
     [](auto& change) { change.owner.removedBuildingBuffs.Add(change.Building(0)); }},

    {GameBuffType::RES_CRIT_RATE, [](auto& change) { change.owner.ResourceCritRate += change.Rate(0); }},
    {GameBuffType::RES_OVERDRAFT, [](auto& change) { change.owner.ResourceOverdraftRate += change.Rate(0); }},
    {GameBuffType::EXTRA_RES_RATE, [](auto& change) { change.owner.ExtraResourceRate += change.Rate(0); }},
    {GameBuffType::RES_INTEREST,
     [](auto& change) { Add(change.owner.ResourceInterestDictionary, change.Text(0), change.Rate(1), 0); }},
    {GameBuffType::RESOURCE_CONVERT,
     [](auto& change) {
         Add(change.owner.ResourceConvertDictionary[change.Text(0)], change.Text(1), change.Rate(2), 0);
     }},

    {GameBuffType::ENEMY_AMOUNT, EnemyAmount},
    {GameBuffType::ENEMY_AMOUNT_NEXT_WAVE, EnemyAmount},
    {GameBuffType::ENEMY_EXP_RATE, EnemyExp},
    {GameBuffType::ENEMY_EXP_RATE_NEXT_WAVE, EnemyExp},
    {GameBuffType::ENEMY_ATK, EnemyAttack},
    {GameBuffType::ENEMY_ATK_NEXT_WAVE, EnemyAttack},
    {GameBuffType::ADD_ELITE_ENEMY_NEXT_WAVE,
     [](auto& change) { change.enemies.ExtraEliteEnemy += change.buff.Integer(0); }},
    {GameBuffType::WEATHER_ENEMY_SPEED_RATE, [](auto& change) { change.enemies.EnemySpeedRate += change.Rate(1); }},
};

}  // namespace

void AddBuffEffect(const GameBuffBase& buff, const Table<ResourceConfig>& resources, GlobalBuffData& owner,
                   EnemyBuffInfo& enemies) {
    const auto effect = Effects.find(buff.Type());
    if (effect != Effects.end()) effect->second({buff, resources, owner, enemies});
}
