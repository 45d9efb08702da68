/*
 * Runs the course of a match's waves. OnFixedUpdate drops the waves whose generators are all done,
 * starts the next due wave, sends the invincible end enemies and looks for a moment to back up the
 * run. The generators are driven apart from that, by the ON_FIXED_UPDATE event, and CheckGameOver
 * decides on victory at the end of the tick. Scheduled waves live in _generatingWaves, which is
 * saved and is rebuilt in OnStart; _otherGenerators is not saved, yet both lists count for
 * SpawnerCount and the hash.
 */
#include "sim/units/enemies/enemy_controller.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/base/log.h"
#include "engine/record/json.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/map/map_grid.h"
#include "sim/map/map_model.h"
#include "sim/math/math_util.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/mono_enemies.h"
#include "sim/units/enemies/wave_alerts.h"

namespace {

constexpr int EndEnemyDirections = 4;
constexpr size_t Stragglers = 5;  // Up to this number, enemies are no danger to a town.

// Throws if a generator is saved twice. It would release the enemies of its wave again.
void RequireDifferent(const std::vector<EnemyGeneratorDao>& generators) {
    // A generator is known by its wave and day together: two days of wave 3 pass, but wave 3 with
    // day 1 twice throws.
    std::set<std::pair<int, int>> known;
    for (const EnemyGeneratorDao& saved : generators) {
        if (!known.emplace(saved.current_generate_index, saved.day_count).second)
            throw JsonError("the save has a generator of enemies twice");
    }
}

int CountRunning(const std::list<EnemyGenerator>& generators) {
    return int(std::ranges::count(generators, false, &EnemyGenerator::GenerateFinished));
}

}  // namespace

EnemyController::EnemyController(Scope& match)
    : ControllerBasic(match),
      _match(match),
      _lesson(match.Need<LessonRules>()),
      _timer(match.Need<GameTimer>()),
      _land(match.Need<MapGrid>()),
      _map(match.Need<MapModel>()),
      _counts(match.Need<EnemySpaceDivisionSystem>()),
      _enemies(match.Need<EnemyGrid>()),
      _buildings(match.Need<BuildingModel>()),
      _buffs(match.Need<GameBuffController>()),
      _model(match.Need<EnemyModel>()),
      _monoEnemies(match.Need<MonoEnemies>()),
      _alerts(match.Need<WaveAlerts>()),
      _cues(match.Need<Cues>()) {
    RequireDifferent(match.Need<EntitiesModel>().Data().enemy_generator_list);
    ListenEvent<ON_FIXED_UPDATE>([this](const FixedUpdateArg& update) { RunGenerators(update.currentTime); });
    ListenEvent<GRAB_CURRENT_ACTIVE_ENEMY_WAVE>(
        [this](EnemyWaveArg& wave) { wave.Value = _model.GetCurrentActiveEnemyWave(); });
    ListenEvent<ON_ENEMY_WAVE_END>([this](const EnemyWaveArg& wave) { OnEnemyWaveEnd(wave.Value); });
    ListenEvent<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>([this](EntitiesSavingDao& save) { SaveGenerators(save); });
}

void EnemyController::AddGenerator(EnemyGeneratorTask task) {
    // The banner needs the config, so it comes before the task is moved into the generator.
    _alerts.ShowBanner(task.generateConfig);
    _otherGenerators.emplace_back(_match, std::move(task));
}

int EnemyController::SpawnerCount() const {
    int count = CountRunning(_otherGenerators);
    for (const GeneratingWave& wave : _generatingWaves) count += CountRunning(wave.generators);
    return count;
}

bool EnemyController::EnemyEconomySystem() const { return _model.EconomySystem(); }

void EnemyController::OnStart() {
    RecoverGenerators();
    const bool gameHasWaves = !_match.Need<Configurator>().Get<EnemyGenerateConfig>().Rows().empty();
    // Without any wave, CheckGameOver finds no started last wave and returns each time, so no
    // victory can come.
    if (gameHasWaves && _lesson.enemiesCome && _model.GetMaxEnemyWaveCount() == 0)
        LogError("No wave is made for this mode and map generator {}: the match cannot be won", _setup.generatorIndex);
}

void EnemyController::OnFixedUpdate(Fix currentTime, Fix deltaTime) {
    // Comes before CheckGenerateEnemy, so a new wave stays listed until the next tick, even if
    // none of its days could get a generator.
    CheckWaveEnemyGenerateFinish();
    CheckGenerateEnemy(currentTime);
    CheckGenerateInvincibleEnemy(currentTime);
    if (_backupDueSince && IsIntervalFull(1, currentTime, deltaTime)) CheckBackup(currentTime);
}

void EnemyController::CheckWaveEnemyGenerateFinish() {
    // Goes from the newest wave to the oldest. erase returns the wave behind the erased one, and
    // the next --wave steps back over the gap: of A, B and C with B done, it visits C, B, then A.
    // A wave without generators counts as done too.
    for (auto wave = _generatingWaves.end(); wave != _generatingWaves.begin();) {
        if (CountRunning((--wave)->generators) > 0) continue;
        // The id is copied because erase destroys the wave. Listeners hear of the end when the
        // wave has already left the list.
        WaveArg generated = {wave->config->id};
        wave = _generatingWaves.erase(wave);
        _events.Dispatch<ON_GENERATE_ENEMY_FINISH>(generated);
        LogTrace("Wave {} Generate Enemy Finished!", generated.Value);
    }
    _otherGenerators.remove_if([](const EnemyGenerator& generator) { return generator.GenerateFinished(); });
}

// Starts at most one wave per tick, even if several are due.
void EnemyController::CheckGenerateEnemy(Fix now) {
    const EnemyGenerateConfig* next = _model.GetNextEnemyGenerateConfig();
    if (_lesson.enemiesCome && next && next->time <= now) GenerateEnemyByConfig(*next);
}

void EnemyController::GenerateEnemyByConfig(const EnemyGenerateConfig& config) {
    // Must stay ahead of SetCurrentEnemyGenerateId, so that the backup is requested before the new
    // wave counts as started.
    CheckLull();
    _model.SetCurrentEnemyGenerateId(config.id);
    GeneratingWave& wave = _generatingWaves.emplace_back(GeneratingWave{.config = &config});
    // The first boss_count days of day_list bring a boss. With boss_count 2 and three days,
    // bossesLeft is 2, 1, 0 when tested, so generated_boss becomes false, false, true; true means
    // here that there is no boss to bring. Without a boss config, all days get true.
    int bossesLeft = _model.GetBossConfig() ? config.boss_count : 0;
    for (const int dayCount : config.day_list)
        AddGeneratorTo(wave, {.day_count = dayCount, .generated_boss = bossesLeft-- <= 0});
    _alerts.OnWaveSetsOut(config);

    EnemyWaveArg started = {config.id};
    _events.Dispatch<ON_ENEMY_WAVE_START>(started);
    _cues.Tell<ON_ENEMY_WAVE_START>(started);
    LogTrace("Wave Start: {}", config.id);
}

// Serves new and restored waves alike; `state` holds the progress to resume from. A day without
// spawn cells gets no generator, while the wave goes on with its other days.
void EnemyController::AddGeneratorTo(GeneratingWave& wave, const EnemyGeneratorDao& state) {
    const std::vector<TileIndex>& cells = _map.GetEnemyBornIndicesListByDayCount(state.day_count);
    if (cells.empty()) return LogError("The map has no place where the enemies of day {} set out", state.day_count);
    // bossId is the generator's place in its wave. SaveGenerators keeps this order and the
    // finished generators, so a restored wave is numbered as before unless one is left out.
    wave.generators.emplace_back(
        _match, EnemyGeneratorTask{
                    .generateConfig = *wave.config,
                    .indexGenerator = std::make_unique<GameEnemyIndexGeneratorFromMap>(_land, cells, state.day_count),
                    .bringsBoss = !state.generated_boss,
                    .bossId = int(wave.generators.size()),
                    .bornIndex = _map.GetEnemyBornIndexByDayCount(state.day_count),
                    .currentSequence = state.current_sequence});
}

void EnemyController::RunGenerators(Fix now) {
    for (GeneratingWave& wave : _generatingWaves) {
        for (EnemyGenerator& generator : wave.generators) generator.OnMonoFixedUpdate(now);
    }
    for (EnemyGenerator& generator : _otherGenerators) generator.OnMonoFixedUpdate(now);
}

// Sends the end enemies once, counting from the last wave's scheduled time: with time 600 and
// end_enemy_time 120, they come from 720 on. An end_enemy_time below 1 turns them off.
void EnemyController::CheckGenerateInvincibleEnemy(Fix now) {
    const EnemyGenerateConfig* last = _model.GetStartedLastWave();
    if (_model.GeneratedEndEnemy() || !last || last->end_enemy_time < 1 || now < last->time + last->end_enemy_time)
        return;
    const int enemyId = _match.Need<Configurator>().GetParameters().INVINCIBLE_ENEMY_ID;
    const int mapIndex = _model.GetMonoEnemyConfigOf(enemyId) ? -1 : 0;
    for (int dayCount = 0; dayCount < EndEnemyDirections; ++dayCount) {
        const std::optional<TileIndex> cell = _map.GetFirstEnemyBornIndex(dayCount);
        if (!cell) continue;
        _monoEnemies.SpawnLargeOrSmall({.EnemyId = enemyId,
                                        .WaveId = last->id + 1,
                                        .Position = Standing(*cell),
                                        .Buff = {.HitFlyRate = 0},
                                        .MapIndex = mapIndex,
                                        .Invincible = true});
    }
    // Set even if no direction had a cell, so that the loop is not tried again.
    _model.SetGeneratedEndEnemy();
}

void EnemyController::OnEnemyWaveEnd(int waveId) {
    _model.OnEnemyWaveEnd(waveId);
    _buffs.OnEnemyWaveEnd();
    // If a backup is still due from an earlier wave, the earlier time stays, so the wait that
    // HarmlessCount measures does not start afresh.
    if (!_backupDueSince) _backupDueSince = _timer.CurrentTime();
    LogTrace("Wave end: {} at {}", waveId, _timer.CurrentTime().ToString());
}

// Backs up the run before a wave if no enemy is near. CheckBackup waits for the end of a wave, which may never come.
void EnemyController::CheckLull() {
    constexpr int FarTiles = 40;
    if (CountEnemiesNearTown(FarTiles) == 0) _events.Dispatch<ASYNC_WRITE_SAVE_BACKUP>();
}

// Backs up the run after a wave, as soon as few enemies are near.
void EnemyController::CheckBackup(Fix now) {
    constexpr int Tiles = 20;  // Most enemies need ten seconds or more for this distance.
    if (IsHallBesieged() || CountEnemiesNearTown(Tiles) > HarmlessCount(now - *_backupDueSince)) return;
    _backupDueSince.reset();
    _events.Dispatch<ASYNC_WRITE_SAVE_BACKUP>();
}

// Whether more than a few small enemies, or any large one, are near the hall.
bool EnemyController::IsHallBesieged() const {
    constexpr int Tiles = 10;
    const BuildingDao* hall = _buildings.GetHeadquarter(LocalPlayer);
    // Without a hall, only the count around the other buildings decides.
    if (!hall) return false;
    const auto isNear = [hall](const auto& enemy) {
        return MathUtil::XYInDistance(TileAt(OnGround(enemy->CurrentPosition())), hall->index, Tiles);
    };
    return CountEnemiesAround(hall->index, Tiles) > Stragglers || std::ranges::any_of(_monoEnemies.All(), isNear);
}

// The highest number of enemies near the town at which the run may be backed up. It may rise after a minute's wait.
size_t EnemyController::HarmlessCount(Fix waited) const {
    constexpr size_t SmallPart = 10;
    constexpr int Patience = 60;
    // After a wait of 50 the limit is 5. After 61 it is a tenth of all enemies, but at least 5: 20
    // of 200, and still 5 of 30.
    return waited > Patience ? std::max(Stragglers, _enemies.All().size() / SmallPart) : Stragglers;
}

size_t EnemyController::CountEnemiesNearTown(int tiles) const {
    size_t most = 0;
    for (const BuildingDao* building : _buildings.GetBuildingList())
        most = std::max(most, CountEnemiesAround(building->index, tiles));
    return most;
}

size_t EnemyController::CountEnemiesAround(TileIndex middle, int tiles) const {
    size_t count = 0;
    // Covers a square, not a circle: 41 columns for 20 tiles. For a building near the map's edge
    // the bounds lie outside the map, so Cells must accept such values.
    for (int x = middle.x - tiles; x <= middle.x + tiles; ++x)
        count += _enemies.Cells(x, middle.y - tiles, middle.y + tiles).size();
    return count;
}

void EnemyController::CheckGameOver() {
    const EnemyGenerateConfig* last = _model.GetStartedLastWave();
    if (!last) return;
    // A force_finish_time of 0 means no limit. With time 900 and force_finish_time 300, the match
    // is won after 1200 even if enemies are left.
    const bool outOfTime = last->force_finish_time > 0 && _timer.CurrentTime() > last->time + last->force_finish_time;
    GameOverArg won = {.win = true};
    // An empty field alone is not enough, because a generator may be waiting between two
    // sequences.
    if (outOfTime || (_counts.EnemyCount() == 0 && SpawnerCount() == 0)) _events.Dispatch<SET_GAME_OVER>(won);
}

// Also saves finished generators, because they must still end the buffs of their wave.
void EnemyController::SaveGenerators(EntitiesSavingDao& save) const {
    for (const GeneratingWave& wave : _generatingWaves) {
        for (const EnemyGenerator& generator : wave.generators) save.enemy_generator_list.push_back(generator.Dao());
    }
}

// Sorts the saved generators back into waves by their config row: wave 3 with days 0 and 1 becomes
// one GeneratingWave with two generators. ON_ENEMY_WAVE_START is not raised again, since the wave
// started before the save.
void EnemyController::RecoverGenerators() {
    for (const EnemyGeneratorDao& saved : _match.Need<EntitiesModel>().Data().enemy_generator_list) {
        const EnemyGenerateConfig* config = _model.GetEnemyGenerateConfigById(saved.current_generate_index);
        if (!config || std::ranges::count(config->day_list, saved.day_count) == 0) {
            LogWarning("A saved generator of wave {} is left out: its row is gone", saved.current_generate_index);
            continue;
        }
        auto wave = std::ranges::find(_generatingWaves, config, &GeneratingWave::config);
        if (wave == _generatingWaves.end()) {
            wave = _generatingWaves.insert(wave, {.config = config});
            _alerts.OnWaveSetsOut(*config);
        }
        AddGeneratorTo(*wave, saved);
    }
}

void EnemyController::AddToHash(StateHash& hash) const {
    hash.Shared(_model.Data());
    // Runs on across both lists, so that no two generators share a section name.
    int number = 0;
    const auto add = [&](const EnemyGenerator& generator) {
        const StateHash::Section section = hash.Enter("generators[{}]", number++);
        generator.AddToHash(hash);
    };
    for (const GeneratingWave& wave : _generatingWaves) std::ranges::for_each(wave.generators, add);
    std::ranges::for_each(_otherGenerators, add);
}
