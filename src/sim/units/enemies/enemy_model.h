#pragma once

#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/save/model_basic.h"

struct EnemyModelDao {
    int current_generating_id = -1;  // The last wave that has started.
    bool generated_end_enemies = false;
    std::vector<int> generate_directions;  // Saved with the run, but no rule reads it.
    int boss_event_id = -1;                // The id of the last wave for which a boss event was chosen.
    std::vector<int> active_wave_list;     // Started waves that have not ended, the oldest first.
    RECORD(EnemyModelDao, current_generating_id, generated_end_enemies, generate_directions, boss_event_id,
           active_wave_list)
};

// The enemies and waves of this match. A wave's id is its position in the list. Searches return null if they find
// nothing.
class EnemyModel : public ModelBasic<EnemyModelDao> {
public:
    explicit EnemyModel(Scope& match);

    const std::vector<EnemyConfig>& GetEnemyConfigList() const { return _tables.Get<EnemyConfig>().Rows(); }
    const EnemyConfig* GetEnemyConfigById(int id) const { return _tables.Get<EnemyConfig>().At(id); }
    const BossEventConfig* GetBossEventConfigById(int id) const { return _tables.Get<BossEventConfig>().At(id); }

    const MonoEnemyConfig* GetEnemyBossConfigByKey(std::string_view key) const;
    const MonoEnemyConfig* GetEnemyBossConfigById(int id) const;
    const MonoEnemyConfig* GetBossConfig() const { return _boss; }  // The map's boss.

    // Large enemies that are not bosses.
    const MonoEnemyConfig* GetMonoEnemyConfigByKey(std::string_view key) const;
    const MonoEnemyConfig* GetMonoEnemyConfigById(int id) const;
    // The large enemy with the same key as the enemy `enemyId`.
    const MonoEnemyConfig* GetMonoEnemyConfigOf(int enemyId) const;

    const std::vector<EnemyGenerateConfig>& GetEnemyGenerateConfigList() const { return _waves.Rows(); }
    int GetMaxEnemyWaveCount() const { return int(_waves.Rows().size()); }
    const EnemyGenerateConfig* GetEnemyGenerateConfigById(int id) const { return _waves.At(id); }
    const EnemyGenerateConfig* GetNextEnemyGenerateConfig() const { return _waves.At(_dao.current_generating_id + 1); }

    // The last of all waves. Null before it has started.
    const EnemyGenerateConfig* GetStartedLastWave() const;

    int GetCurrentEnemyGenerateId() const { return _dao.current_generating_id; }
    void SetCurrentEnemyGenerateId(int id);  // Also marks the wave as active.
    int GetCurrentActiveEnemyWave() const { return _dao.active_wave_list.empty() ? -1 : _dao.active_wave_list.front(); }
    void OnEnemyWaveEnd(int waveId);

    int GetBossEventId() const { return _dao.boss_event_id; }
    void SetBossEventId(int waveId);

    bool GeneratedEndEnemy() const { return _dao.generated_end_enemies; }
    void SetGeneratedEndEnemy();

    const std::vector<const DifficultySelectionConfig*>& GetDifficultySelections() const { return _selections; }
    bool BossHasSkill() const { return _bossSkill; }
    bool CanSpawnEliteEnemy() const { return _eliteEnemy; }
    bool EconomySystem() const { return _economySystem; }

private:
    void ReadDifficultySelections(const MatchSetup& setup);
    void DrawDirections(int seed);

    const Configurator& _tables;
    const Table<EnemyGenerateConfig>& _waves;
    const MonoEnemyConfig* _boss = nullptr;
    bool _bossSkill = false, _eliteEnemy = false, _economySystem = false;
    std::vector<const DifficultySelectionConfig*> _selections;
};
