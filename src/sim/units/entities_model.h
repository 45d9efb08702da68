#pragma once

#include <stdexcept>

#include "sim/ecs/enemies/enemy_dao.h"
#include "sim/save/model_basic.h"

struct EnemyGeneratorDao {
    int day_count = 0;         // Determines where the enemies come from.
    int current_sequence = 0;  // The next sequence to release.
    int config_id = 0;
    bool generated_boss = false;
    int current_generate_index = 0;
    RECORD(EnemyGeneratorDao, day_count, current_sequence, config_id, generated_boss, current_generate_index)
};

// A large enemy or a boss.
struct MonoEnemyDao {
    struct Place {
        float x = 0, y = 0, z = 0;
        RECORD(Place, x, y, z)
    };
    Place Position;
    int Health = 0;
    int ConfigId = 0;
    int WaveId = 0;
    int BossId = 0;
    int MapIndex = 0;
    bool Invincible = false;
    RECORD(MonoEnemyDao, Position, Health, ConfigId, WaveId, BossId, MapIndex, Invincible)
};

struct EntitiesSavingDao {
    std::vector<EnemyDao> enemy_dao_list;
    std::vector<EnemyGeneratorDao> enemy_generator_list;
    std::vector<MonoEnemyDao> mono_enemy_dao_list;
    RECORD(EntitiesSavingDao, enemy_dao_list, enemy_generator_list, mono_enemy_dao_list)
};

struct ASYNC_MEMORY_SAVE_ENEMIES_STATUS : EventWith<EntitiesSavingDao> {};

// The enemies in the run's save. A continued match creates them again from Data().
class EntitiesModel : public ModelBasic<EntitiesSavingDao> {
public:
    explicit EntitiesModel(Scope& match)
        : ModelBasic(match, "entities.json", "entities_dao"), _events(match.Need<EventBus>()) {
        if (_dao.enemy_dao_list.size() > MostEnemies || _dao.mono_enemy_dao_list.size() > MostLargeEnemies)
            throw std::runtime_error("the save has too many enemies");
    }

private:
    static constexpr size_t MostEnemies = 100'000, MostLargeEnemies = 1'000;  // With more, a tick takes seconds.

    void OnSyncSave() override {
        _dao = _events.Ask<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>();
        MarkDirtyData();
        ModelBasic::OnSyncSave();
    }

    const EventBus& _events;
};
