#pragma once

#include <string>
#include <vector>

#include "engine/record/record.h"

// Types of rows that no table contains. The game itself only creates FightUnitConstraintInfo.

struct PresetDailyStoreItemConfig {
    int id = 0;
    int item_id = 0, item_count = 0;
    int price = 0, price_type = 0;
    RECORD(PresetDailyStoreItemConfig, id, item_id, item_count, price, price_type)
};

// The properties of a soldier group or tower that matter for its buff cards.
struct FightUnitConstraintInfo {
    std::string Key, Tag1, Tag2;
    int Constraint = 0;  // InGameBuffConstraint flags.
};

enum class SystemDetectTriggerType : int {
    BuildingStart,
    BuildingFinish,
    UnlockLabItem,
    EnemyAttack,
    AddBuff = 5,
    EnemyAttackAlert,
};

struct SystemDetectConfig {
    int id = 0;
    SystemDetectTriggerType trigger_type = SystemDetectTriggerType::BuildingStart;
    std::vector<std::string> param;  // Keys of buildings or discoveries.
    std::string raise_system_key;
    RECORD(SystemDetectConfig, id, trigger_type, param, raise_system_key)
};

struct SystemIntroConfig {
    int id = 0;
    std::string key;
    RECORD(SystemIntroConfig, id, key)
};

struct MilitaryCampConfig {
    std::string building_key;
    std::string soldier_key_prefix;
    int soldier_count = 0;
    int level = 0;
    RECORD(MilitaryCampConfig, building_key, soldier_key_prefix, soldier_count, level)
};

struct DeviceScorePair {
    std::string device_name;
    int score = 0;
    RECORD(DeviceScorePair, device_name, score)
};
