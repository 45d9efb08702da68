#include "sim/match/summary_controller.h"

#include "sim/building/building_events.h"
#include "sim/core/cues.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"

SummaryController::SummaryController(Scope& match) : ControllerBasic(match), _cues(match.Need<Cues>()) {
    if (_setup.mapType != GameMapType::FreeMap) return;
    ListenEvent<ON_ENEMY_WAVE_END>([this](const EnemyWaveArg& wave) {
        if (wave.Value == 0) TellThatMapIsUsedUp();
    });
    ListenEvent<ON_GAME_OVER>([this](const GameOverArg&) { TellThatMapIsUsedUp(); });
}

void SummaryController::TellThatMapIsUsedUp() {
    _cues.Tell<ON_FREE_MAP_USED_UP>({_setup.difficulty, _setup.difficultyLevel});
}
