#pragma once

#include <vector>

#include "sim/buffs/buff_container.h"
#include "sim/core/vectord.h"

enum class BuildingStateType : int {
    NOT_BUILDING,  // Placed; nobody works on it yet.
    BUILDING,
    BUILD_FINISHED,
    WAIT_UPGRADING,
    UPGRADING,
    WAIT_REBUILDING,
    REBUILDING,
};

// One building of a match.
struct BuildingDao {
    int64_t player_id = 0;  // 0: everybody's.
    TileIndex index;        // The tile in its middle.
    int config_id = 0;
    Fix build_start_time, upgrade_start_time, rebuild_start_time, repair_start_time;
    Fix last_update_health_time, last_buff_recover_time, damaged_time;
    int health = 0;
    bool player_stopped = false;
    bool damaged = false;
    bool working = false;
    BuildingStateType building_state = BuildingStateType::NOT_BUILDING;

    // What it gave when it was finished, and what its neighbours add to the static resources among that.
    std::vector<ResourceKeyPair> real_resource_add_list;
    std::vector<ResourceKeyPair> buff_resource_modification_list;

    bool env_stopped = false;
    const BuildingConfig* config = nullptr;  // The row in its owner's table.
    BuffContainer buffs;

    bool BelongToSamePlayer(int64_t playerId) const { return player_id == 0 || playerId == 0 || player_id == playerId; }

    RECORD(BuildingDao, player_id, index, config_id, build_start_time, upgrade_start_time, rebuild_start_time,
           repair_start_time, last_update_health_time, last_buff_recover_time, damaged_time, health, player_stopped,
           damaged, working, building_state, real_resource_add_list, buff_resource_modification_list)
};
