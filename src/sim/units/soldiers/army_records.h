#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "sim/buffs/buff_container.h"
#include "sim/core/soldier_cell.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/unit_rows.h"

// Levels count from 0.

inline std::string KeyAtLevel(const std::string& unitKey, int level) {
    return unitKey + "_lv" + std::to_string(level + 1);
}

// The record of a soldier. It stays when he dies, because he is reborn with the same id.
struct SoldierDao {
    static constexpr Vector2d NotReported = {-1, -1};

    int64_t player_id = 0;
    int soldier_id = 0;

    // The key of the soldier's row. A dead soldier keeps his key when the group is upgraded.
    std::string key;

    int health = 0;
    int group_id = 0;
    int team_id = 0;
    Fix dead_time;
    SoldierCell target = SoldierCell::None();
    Vector2d position = NotReported;
    bool forceMoveToTarget = false;

    const SoldierConfig* config = nullptr;

    bool IsDead() const { return dead_time > Fix::Zero; }

    RECORD(SoldierDao, player_id, soldier_id, key, health, group_id, team_id, dead_time, target, position,
           forceMoveToTarget)
};

struct SoldierGroupDao {
    int groupId = 0;
    int64_t playerId = 0;
    int nameId = 0;
    int teamId = 0;  // The index of the group among its owner's groups.
    int level = 0;
    int config_id = 0;
    Fix rebornStartTime;

    const SoldierGroupConfig* config = nullptr;
    std::vector<SoldierDao*> soldiers;  // Includes the dead. In the order in which they joined.
    BuffContainer buffs;
    bool hasCountedTwo = false;  // True once buff cards were drawn while the group had more than one soldier.

    const std::string& Key() const { return config->soldier_key_prefix; }
    std::string GetSoldierKey() const { return KeyAtLevel(Key(), level); }
    int LevelCount() const { return int(config->soldier_count_list.size()); }
    int LevelsLeft() const { return LevelCount() - 1 - level; }
    bool IsMaxLevel() const { return LevelsLeft() <= 0; }
    int CountAtLevel() const { return config->soldier_count_list[size_t(level)]; }  // Without buffs.

    RECORD(SoldierGroupDao, groupId, playerId, nameId, teamId, level, config_id, rebornStartTime)
};

// One player's towers of a kind. They share a level, and each new tower uses a charge.
struct DefenceTowerDao {
    static constexpr int FirstId = 100;  // Keeps the ids apart from those of groups.

    int id = 0;
    int64_t player_id = 0;
    std::string key;
    int level = 0;
    int buildingCount = 0;
    int chargeCount = 0;
    Fix chargeStartTime;

    const DefenceTowerConfig* config = nullptr;
    const BuildingConfig* building = nullptr;
    int unitCount = 0;  // The number of towers that are not ruins, updated in each tick.

    std::string BuildingWeaponConfigKey() const { return KeyAtLevel(key, level); }
    int MaxChargeCount() const { return level < config->MaxLevel() ? config->count_list[size_t(level)] : 0; }
    int LevelsLeft() const { return config->MaxLevel() - 1 - level; }
    bool IsMaxLevel() const { return LevelsLeft() <= 0; }

    RECORD(DefenceTowerDao, id, player_id, key, level, buildingCount, chargeCount, chargeStartTime)
};

// An extra tag for all of a player's units whose key is `target`.
struct ExtraBondTagDao {
    int64_t player_id = 0;
    std::string target;
    std::string extra_tag;
    RECORD(ExtraBondTagDao, player_id, target, extra_tag)
};

struct InGameBuffDao {
    int id = 0;
    int64_t player_id = 0;
    std::string target;          // A unit's key, "all", or "" if the card is for no unit.
    std::vector<int> buff_list;  // The unique ids of its buffs.

    bool IsBuffForTarget(std::string_view key, int64_t playerId) const {
        return playerId == player_id && (target == "all" || target == key);
    }
    RECORD(InGameBuffDao, id, player_id, target, buff_list)
};

struct DamageRecordDao {
    std::string key;  // The key of a soldier group or tower. All players' units with this key share one record.
    int64_t total_damage = 0;
    RECORD(DamageRecordDao, key, total_damage)
};

struct SoldierModelDao {
    int accu = 0;  // The next soldier's id.
    std::vector<SoldierDao> soldier_list;

    // The local player's values.
    int currentLevel = 0;           // The army's level, from 0.
    int sequence = 0;               // The number of the army's next offer.
    int currentEconomyBuffId = -1;  // The buff from the town's deficits, or -1.

    std::vector<SoldierGroupDao> soldier_group_list;
    std::vector<DefenceTowerDao> defence_tower_List;
    std::vector<int> used_name_id_list;
    std::vector<int> downgraded_soldier_group_id_list;  // Groups and towers, in the order of their downgrades.
    std::vector<ExtraBondTagDao> extra_bond_tag_list;
    std::vector<InGameBuffDao> in_game_buff_list;
    std::vector<DamageRecordDao> damage_record_list;

    RECORD(SoldierModelDao, accu, soldier_list, currentLevel, sequence, currentEconomyBuffId, soldier_group_list,
           defence_tower_List, used_name_id_list, downgraded_soldier_group_id_list, extra_bond_tag_list,
           in_game_buff_list, damage_record_list)
};
