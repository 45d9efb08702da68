#pragma once

#include <string_view>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/core/cues.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/math/vectord.h"

class EnemyAlertSystem;
class EnemyModel;
class GameTimer;
class MapModel;
struct EnemyGenerateConfig;

// A cue: the alert about waves in the HUD has changed.
struct EnemyPromptArg {
    std::string_view textKey;  // Empty: no alert.
    int seconds = 0;           // Seconds until the next wave, for texts that show them.
    bool withSound = true;

    bool operator==(const EnemyPromptArg&) const = default;
};
struct SHOW_ENEMY_PROMPT : EventWith<EnemyPromptArg> {};

struct SHOW_COMMON_ALERT : EventWith<HintArg> {};
struct SHOW_WARNING_ALERT : EventWith<HintArg> {};

// A cue: the player can accept a boss's offer before this wave. WaveChoices sends the answer.
struct SHOW_BOSS_EVENT_PANEL : EventWith<EnemyWaveArg> {};

// A cue: a bell ringer starts at `bornCell` and runs to the town, to announce a large wave.
struct RingerArg {
    TileIndex bornCell;
};
struct SPAWN_RINGER : EventWith<RingerArg> {};

struct MusicArg {
    std::string_view key;
};
struct PLAY_MUSIC : EventWith<MusicArg> {};

// Tells the player when waves are near and when they have started.
class WaveAlerts : public ControllerBasic {
public:
    explicit WaveAlerts(Scope& match);

    // Announces the first wave now, even if it comes much later.
    void OpenFirstEnemyAlert();

    // Whether it is time to announce the next wave.
    bool IsAnnounced(const EnemyGenerateConfig& next) const;

    void OnWaveSetsOut(const EnemyGenerateConfig& wave);
    void ShowBanner(const EnemyGenerateConfig& wave);
    void SpawnRinger(TileIndex bornCell) { _cues.Show<SPAWN_RINGER>({bornCell}); }

    void OnStart() override { CheckBattleMusicStatus(); }
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;

private:
    EnemyPromptArg PromptAt(Fix now, const EnemyGenerateConfig* next) const;
    void CheckBossEvent(const EnemyGenerateConfig& next);
    void CheckIfShouldSpawnRinger(const EnemyGenerateConfig& next, Fix now);
    void CheckEnemyHint(const EnemyGenerateConfig& next, Fix now, Fix deltaTime);
    void CheckBattleMusicStatus();

    const LessonRules& _lesson;
    const GameTimer& _timer;
    const MapModel& _map;
    const EnemyModel& _model;
    EnemyAlertSystem& _hints;
    Cues& _cues;

    Fix _firstTextAlertTime;
    Fix _lastGenerateEnemyTime = -100;
    Fix _lastUpdateEnemyHintTime;
    int _lastRingerConfigId = -1, _lastOfferedWaveId = -1;
    EnemyPromptArg _prompt;
    std::string_view _music;
    std::vector<TileIndex> _hintCells;  // Reused to avoid allocations, like the next list.
    std::vector<int> _hintGroups;
};
