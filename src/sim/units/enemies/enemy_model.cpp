#include "sim/units/enemies/enemy_model.h"

#include <algorithm>

#include "engine/random/seeded_random.h"
#include "sim/data/lookups/difficulty_lookups.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/map_rows.h"
#include "sim/map/map_model.h"

namespace {

const MonoEnemyConfig* IfBoss(const MonoEnemyConfig* row) { return row && row->IsBoss() ? row : nullptr; }
const MonoEnemyConfig* UnlessBoss(const MonoEnemyConfig* row) { return IfBoss(row) ? nullptr : row; }

}  // namespace

// Uses the local player's tables, because all players have the same enemies and waves.
EnemyModel::EnemyModel(Scope& match)
    : ModelBasic(match, "save.json", "enemy_model"),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _waves(_tables.Get<EnemyGenerateConfig>()) {
    const auto& setup = match.Need<MatchSetup>();
    if (const MapConfig* map = _tables.Get<MapConfig>().At(setup.mapId)) _boss = GetEnemyBossConfigByKey(map->boss);
    if (setup.mapType != GameMapType::EndlessMap) ReadDifficultySelections(setup);
    if (!IsRestored()) DrawDirections(match.Need<MapModel>().Data().seed);

    // The list of waves may have been longer when the run was saved.
    _dao.current_generating_id = std::clamp(_dao.current_generating_id, -1, GetMaxEnemyWaveCount() - 1);
    std::erase_if(_dao.active_wave_list, [](int waveId) { return waveId < 0; });
}

void EnemyModel::ReadDifficultySelections(const MatchSetup& setup) {
    _selections = GetDifficultySelectionsByDifficulty(_tables, setup.difficulty, setup.mode);
    for (const DifficultySelectionConfig* selection : _selections) {
        _bossSkill |= selection->key == "boss_skill";
        _eliteEnemy |= selection->key == "elite_enemy";
        _economySystem |= selection->key == "economy_sys";
    }
}

void EnemyModel::DrawDirections(int seed) {
    SeededRandom random(seed);
    for (int wave = 0; wave < GetMaxEnemyWaveCount(); ++wave) _dao.generate_directions.push_back(random.Next(0, 4));
}

const MonoEnemyConfig* EnemyModel::GetEnemyBossConfigByKey(std::string_view key) const {
    return IfBoss(_tables.Get<MonoEnemyConfig>().Find(key));
}

const MonoEnemyConfig* EnemyModel::GetEnemyBossConfigById(int id) const {
    return IfBoss(_tables.Get<MonoEnemyConfig>().At(id));
}

const MonoEnemyConfig* EnemyModel::GetMonoEnemyConfigByKey(std::string_view key) const {
    return UnlessBoss(_tables.Get<MonoEnemyConfig>().Find(key));
}

const MonoEnemyConfig* EnemyModel::GetMonoEnemyConfigById(int id) const {
    return UnlessBoss(_tables.Get<MonoEnemyConfig>().At(id));
}

const MonoEnemyConfig* EnemyModel::GetMonoEnemyConfigOf(int enemyId) const {
    const EnemyConfig* enemy = GetEnemyConfigById(enemyId);
    return enemy ? GetMonoEnemyConfigByKey(enemy->key) : nullptr;
}

const EnemyGenerateConfig* EnemyModel::GetStartedLastWave() const {
    return _dao.current_generating_id + 1 == GetMaxEnemyWaveCount() ? _waves.At(_dao.current_generating_id) : nullptr;
}

void EnemyModel::SetCurrentEnemyGenerateId(int id) {
    _dao.current_generating_id = id;
    _dao.active_wave_list.push_back(id);
    MarkDirtyData();
}

void EnemyModel::OnEnemyWaveEnd(int waveId) {
    if (std::erase(_dao.active_wave_list, waveId) > 0) MarkDirtyData();
}

void EnemyModel::SetBossEventId(int waveId) {
    _dao.boss_event_id = waveId;
    MarkDirtyData();
}

void EnemyModel::SetGeneratedEndEnemy() {
    _dao.generated_end_enemies = true;
    MarkDirtyData();
}
