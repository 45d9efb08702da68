#include "sim/match/summary_controller.h"

#include "sim/core/cues.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"

SummaryController::SummaryController(Scope& match) : ControllerBasic(match) {
    ListenEvent<ON_ENEMY_WAVE_END>([this, &cues = match.Need<Cues>()](const EnemyWaveArg& wave) {
        if (_setup.mapType == GameMapType::FreeMap && wave.Value == 0)
            cues.Tell<ON_FREE_MAP_USED_UP>({_setup.difficulty, _setup.difficultyLevel});
    });
}
