/*
 * Turns one wave row into a plan of sequences and releases them one by one. The constructor fixes
 * the buffs and the plan; OnMonoFixedUpdate waits for the interval, and CheckGenerateEnemy spawns
 * the sequence at _dao.current_sequence and advances it. This number is the progress kept in a
 * save: a restored generator plans anew, from the row and the buffs of that moment, and goes on
 * from there.
 */
#include "sim/units/enemies/enemy_generator.h"

#include <algorithm>
#include <numeric>

#include "engine/base/log.h"
#include "engine/record/json.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/core/state_hash.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/mono_enemies.h"

namespace {

constexpr int SpawnScatter = 100;  // In thousandths of a tile, in each direction.

int SequencesFor(int count, int each) { return (count + each - 1) / each; }

// Ordinary kinds are scaled, rounded up and kept at 1 or more: 10 enemies at a rate of 0.25 give
// 12.5, so 13. Elites get a flat addition and may drop to 0. The counts stay in line with
// enemy_id_list, on which SpawnEnemyByIdCountList relies.
std::vector<int> BuffedEnemyCounts(const EnemyGenerateConfig& wave, const EnemyBuffInfo& buffs) {
    std::vector<int> counts;
    for (size_t kind = 0; kind < std::min(wave.enemy_id_list.size(), wave.enemy_count_list.size()); ++kind) {
        const int count = wave.enemy_count_list[kind];
        counts.push_back(wave.enemy_id_list[kind] >= EnemyGenerateConfig::Elite
                             ? std::max(0, count + buffs.ExtraEliteEnemy)
                             : std::max(1, Mathd::CeilToInt((1 + buffs.EnemyAmountRate) * count)));
    }
    return counts;
}

}  // namespace

// Each sequence gets an even share, and remainders are spread at wide strides. Counts {7, 2} with
// room for 3 start as three times {2, 0}. The seventh enemy fills the first sequence, so the
// second kind goes to the others: {3, 0}, {2, 1}, {2, 1}. Counts must not be negative.
EnemySequences PlanEnemySequences(const std::vector<int>& counts, int generateCount) {
    const int room = std::max(1, generateCount);
    const int total = SequencesFor(std::reduce(counts.begin(), counts.end()), room);
    if (total == 0) return {};

    std::vector<int> evenShare = counts;
    for (int& count : evenShare) count /= total;
    EnemySequences sequences(size_t(total), evenShare);
    for (size_t kind = 0; kind < counts.size(); ++kind) {
        for (int left = counts[kind] % total; left > 0;) {
            const int stride = SequencesFor(total, left);
            // Each pass places at least one enemy, because total * room is no less than the sum of
            // all counts. So the outer loop ends.
            for (int place = 0; place < total && left > 0;) {
                std::vector<int>& sequence = sequences[size_t(place)];
                const bool hasRoom = std::reduce(sequence.begin(), sequence.end()) < room;
                sequence[kind] += hasRoom;
                left -= hasRoom;
                place += hasRoom ? stride : 1;
            }
        }
    }
    return sequences;
}

// _dao and _scatter read the member _task, not the moved-from parameter, so _task must stay
// declared before them. bossId in the seed gives the generators of one wave different offsets.
EnemyGenerator::EnemyGenerator(Scope& match, EnemyGeneratorTask task)
    : _model(match.Need<EnemyModel>()),
      _spawner(match.Need<EnemySpawnerSystem>()),
      _monoEnemies(match.Need<MonoEnemies>()),
      _task(std::move(task)),
      _dao{.day_count = _task.indexGenerator->GetDayCount(),
           .current_sequence = std::max(0, _task.currentSequence),
           .config_id = _task.generateConfig.id,
           .generated_boss = !_task.bringsBoss,
           .current_generate_index = _task.generateConfig.id},
      _scatter(Mathd::FloorToInt(match.Need<GameTimer>().CurrentTime() * 100) + _task.bossId) {
    // Read only once: a buff that changes later does not touch this generator.
    const EnemyBuffInfo& buffs = match.Need<GameBuffController>().EnemyBuff();
    _buffComponent = {.AttackRate = 1 + buffs.EnemyAtkRate,
                      .ExpRate = 1 + buffs.EnemyExpRate,
                      .MovingSpeedRate = 1 + buffs.EnemySpeedRate};
    _sequences =
        PlanEnemySequences(BuffedEnemyCounts(_task.generateConfig, buffs), _task.generateConfig.generate_count);
    LogTrace("generate_enemy:\n{}, \nBuff: {}", WriteJson(_task.generateConfig), WriteJson(_buffComponent));
}

void EnemyGenerator::OnMonoFixedUpdate(Fix currentTime) {
    if (_generateFinished || _lastGenerateTime + _task.generateConfig.generate_interval > currentTime) return;
    // The next wait counts from this release, so a delay is not made up for.
    _lastGenerateTime = currentTime;
    CheckGenerateEnemy();
}

void EnemyGenerator::CheckGenerateEnemy() {
    const int total = int(_sequences.size());
    _generateFinished = _dao.current_sequence >= total;
    if (_generateFinished) return;
    SpawnEnemyByIdCountList(_sequences[size_t(_dao.current_sequence++)]);
    // Of 5 sequences the third brings the boss (3 > 2); a single sequence brings it at once (1 >
    // 0).
    if (_dao.current_sequence > total / 2 && !_dao.generated_boss) SpawnBoss();
}

void EnemyGenerator::SpawnEnemyByIdCountList(const std::vector<int>& counts) {
    _task.indexGenerator->Reset();
    for (size_t kind = 0; kind < counts.size(); ++kind) {
        const int enemyId = _task.generateConfig.enemy_id_list[kind];
        for (int left = counts[kind]; left > 0; --left) {
            if (enemyId >= EnemyGenerateConfig::Elite) {
                SpawnEliteEnemy(NextPosition());
                continue;
            }
            EnemySpawnTask enemy = TaskFor(enemyId, NextPosition());
            enemy.Idle = _task.idleEnemy;
            _spawner.SpawnEnemyById(enemy);
        }
    }
}

void EnemyGenerator::SpawnBoss() {
    // Set before the test, so that a missing boss config is not looked up again with each
    // sequence.
    _dao.generated_boss = true;
    const MonoEnemyConfig* boss = _model.GetBossConfig();
    if (!boss) return;
    _monoEnemies.Spawn(
        *boss,
        {.Position = NextPosition(), .WaveId = _dao.config_id, .BossId = _task.bossId, .MapIndex = _task.bornIndex});
}

void EnemyGenerator::SpawnEliteEnemy(Vector3d position) {
    const MonoEnemyConfig* boss = _model.GetBossConfig();
    if (!_model.CanSpawnEliteEnemy() || !boss) return;
    // The day gives each direction its own seed: at time 30, day 2 gets 3002.
    if (!_eliteRandom) _eliteRandom.emplace(Mathd::FloorToInt(_lastGenerateTime * 100 + _dao.day_count));
    // Must not be empty, because its size is the divisor below.
    const std::vector<int>& elites = boss->carrying_enemies;
    _monoEnemies.SpawnLargeOrSmall(TaskFor(elites[size_t(_eliteRandom->Next()) % elites.size()], position));
}

// Adds a small random offset, because enemies on exactly the same spot would never separate.
Vector3d EnemyGenerator::NextPosition() {
    const auto aside = [this] { return Fix(_scatter.Next(-SpawnScatter, SpawnScatter + 1)) / 1000; };
    // Drawn in two declarators to fix their order. As arguments of one call, the order of the
    // draws would be unspecified, and positions could differ between builds.
    const Fix x = aside(), z = aside();
    return _task.indexGenerator->Next() + Vector3d(x, 0, z);
}

EnemySpawnTask EnemyGenerator::TaskFor(int enemyId, Vector3d position) const {
    return {.EnemyId = enemyId,
            .WaveId = _dao.config_id,
            .Position = position,
            .Buff = _buffComponent,
            .MapIndex = _task.bornIndex};
}

void EnemyGenerator::AddToHash(StateHash& hash) const {
    hash.Shared(_dao);
    hash.Shared(_buffComponent);
    hash.Shared("sequences", _sequences);
    hash.Shared("lastGenerateTime", _lastGenerateTime);
    hash.Shared("generateFinished", _generateFinished);
}
