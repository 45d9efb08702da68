#pragma once

#include <vector>

#include "sim/buffs/buff_container.h"
#include "sim/core/match_setup.h"
#include "sim/math/vectord.h"

enum class BuildingStateType : int {
    NOT_BUILDING,  // Placed, but still waiting for a worker.
    BUILDING,
    BUILD_FINISHED,
    WAIT_UPGRADING,
    UPGRADING,
    WAIT_REBUILDING,
    REBUILDING,
};

struct BuildingDao {
    int64_t player_id = Everybody;
    TileIndex index;  // The building's middle tile.
    int config_id = 0;
    Fix build_start_time, upgrade_start_time, rebuild_start_time, repair_start_time;
    Fix last_update_health_time, last_buff_recover_time, damaged_time;
    int health = 0;
    bool damaged = false;  // The building is a ruin.
    bool working = false;
    BuildingStateType building_state = BuildingStateType::NOT_BUILDING;

    // The buffs that the building gives while it works.
    std::vector<int> game_buff_list;

    // The storage capacity that the building adds while it works.
    std::vector<ResourceKeyPair> capacity_list;
    // The resources that the building gave when it was finished.
    std::vector<ResourceKeyPair> real_resource_add_list;
    // The extra static resources, such as population, that the building gives because of its neighbours.
    std::vector<ResourceKeyPair> buff_resource_modification_list;
    std::vector<ResourceKeyPair> paid_list;  // The price that the player has paid.
    std::vector<ResourceKeyPair> upgrade_paid_list;
    bool was_free_build = false;

    const BuildingConfig* config = nullptr;  // The row in its owner's table.
    BuffContainer buffs;                     // Only towers have buffs.
    int64_t helper_id = Everybody;           // The player whose worker is at the building.

    bool BelongToSamePlayer(int64_t playerId) const {
        return player_id == Everybody || playerId == Everybody || player_id == playerId;
    }
    bool IsHeadquarter() const { return config->building_type == BuildingTypeType::HEADQUARTER; }

    // The middle of its ground. With an even width, this is the corner of a tile.
    Vector3d GetBuildingPos() const {
        const Fix shift = config->width % 2 == 0 ? Fix::Half : Fix::Zero;
        return {index.x + shift, 1, index.y + shift};
    }

    int MaxHealth() const { return buffs.GetMaxHp(config->health_max); }
    void SetHealth(int value) { health = std::clamp(value, 0, MaxHealth()); }

    bool IsWaitingForWorker() const {
        using enum BuildingStateType;
        return building_state == NOT_BUILDING || building_state == WAIT_REBUILDING ||
               (building_state == WAIT_UPGRADING && !damaged);
    }
    bool HasWorker() const {
        using enum BuildingStateType;
        return building_state == BUILDING || building_state == UPGRADING || building_state == REBUILDING;
    }

    // Construction sites can always be attacked, even if the finished building cannot.
    bool Attackable() const {
        using enum BuildingStateType;
        return config->property_config.attackable || building_state == NOT_BUILDING || building_state == BUILDING ||
               building_state == REBUILDING;
    }

    RECORD(BuildingDao, player_id, index, config_id, build_start_time, upgrade_start_time, rebuild_start_time,
           repair_start_time, last_update_health_time, last_buff_recover_time, damaged_time, health, damaged, working,
           building_state, real_resource_add_list, buff_resource_modification_list, paid_list, upgrade_paid_list,
           was_free_build, game_buff_list, capacity_list)
};
