#include "wave_report.h"

#include <fmt/format.h>

#include <utility>

#include "sim/building/building_events.h"
#include "sim/core/game_timer.h"
#include "sim/data/rows/building_rows.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/ecs/soldiers/soldier_events.h"
#include "sim/match/match.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/progress/level_up_model.h"

WaveReport::WaveReport(Match& match) : _match(match), _killsBefore(match.Need<LevelUpModel>().GetKillCount()) {
    const auto& waves = match.Need<EnemyModel>();
    const int active = waves.GetCurrentActiveEnemyWave();  // A resumed run may be in the middle of a wave.
    _nextWaveId = active >= 0 ? active : waves.GetCurrentEnemyGenerateId() + 1;

    auto& events = match.Need<EventBus>();
    events.Listen<ON_ENEMY_WAVE_END>(*this, [this, &waves](const EnemyWaveArg& wave) {
        if (wave.Value == _nextWaveId && wave.Value + 1 < waves.GetMaxEnemyWaveCount()) PrintNext();
    });
    events.Listen<ON_SOLDIER_DEAD>(*this, [this](const SoldierDeadArg&) { ++_soldiersLost; });
    events.Listen<ON_BUILDING_DAMAGED>(*this, [this](const BuildingArg& building) {
        const BuildingConfig& config = *_match.Need<Configurator>().Get<BuildingConfig>().At(building.configId);
        _buildingsLost += config.building_type != BuildingTypeType::WALL;
    });
}

void WaveReport::Finish() {
    while (_nextWaveId <= _match.Need<EnemyModel>().GetCurrentEnemyGenerateId()) PrintNext();
}

// The printed number of enemies is that of the table row. Buffs may have changed the real number.
void WaveReport::PrintNext() {
    const EnemyGenerateConfig& wave = *_match.Need<EnemyModel>().GetEnemyGenerateConfigById(_nextWaveId++);
    const int kills = _match.Need<LevelUpModel>().GetKillCount();
    fmt::print("wave {}: enemies {}, kills {}, soldiers lost {}, buildings lost {}, at {} s\n", wave.id + 1,
               wave.EnemyCount() * int(wave.day_list.size()) + wave.boss_count,
               kills - std::exchange(_killsBefore, kills), std::exchange(_soldiersLost, 0),
               std::exchange(_buildingsLost, 0), int(_match.Need<GameTimer>().CurrentTime()));
}
