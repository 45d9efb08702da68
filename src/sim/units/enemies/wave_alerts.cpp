/*
 * Compares the match time with the next wave's start on each fixed update and turns the result
 * into cues: HUD prompt, boss offer, bell ringer, spawn hints and music. OnWaveSetsOut() has to be
 * called when a wave starts, because the time it stores drives the prompt about the attack. The
 * last prompt, music key and wave ids are remembered, so that a cue goes out on a change and not
 * on every tick.
 */
#include "sim/units/enemies/wave_alerts.h"

#include <algorithm>
#include <string>

#include "sim/core/game_timer.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "sim/map/map_model.h"
#include "sim/units/enemies/enemy_model.h"

namespace {

// In seconds: how early a wave is announced, and how long the alert about its attack lasts at most.
constexpr int TextAlertTime = 120, AttackAlertTime = 40;
constexpr int FirstTroopTime = 10;  // A wave's first enemies appear within this time, in seconds.
constexpr int SpawnRingerMinTime = 35, SpawnRingerMaxTime = 40;
constexpr int SpawnRingerMinEnemyCount = 50;
constexpr int TicksBetweenWaveHints = 5;

}  // namespace

WaveAlerts::WaveAlerts(Scope& match)
    : ControllerBasic(match),
      _lesson(match.Need<LessonRules>()),
      _timer(match.Need<GameTimer>()),
      _map(match.Need<MapModel>()),
      _model(match.Need<EnemyModel>()),
      _hints(match.Need<EnemyAlertSystem>()),
      _cues(match.Need<Cues>()),
      _firstTextAlertTime(TextAlertTime) {}

// Widens the announcement window of wave 0 to all the time that is left. If it starts at 300 and
// the clock shows 20, the window becomes 280, and IsAnnounced() holds as soon as the clock moves
// on.
void WaveAlerts::OpenFirstEnemyAlert() {
    if (const EnemyGenerateConfig* first = _model.GetEnemyGenerateConfigById(0))
        _firstTextAlertTime = first->time - _timer.CurrentTime();
}

void WaveAlerts::OnWaveSetsOut(const EnemyGenerateConfig& wave) {
    _lastGenerateEnemyTime = _timer.CurrentTime();
    ShowBanner(wave);
}

void WaveAlerts::ShowBanner(const EnemyGenerateConfig& wave) {
    if (_lesson.inLesson) return;
    // Ids start at 0: of 10 waves, the one with id 9 is number 10 and leaves 0.
    const int number = wave.id + 1, left = _model.GetMaxEnemyWaveCount() - number;
    _cues.Show<SHOW_COMMON_ALERT>({left < 1 ? "第{0}波进攻！\n敌人倾巢而出！" : "第{0}波进攻！\n还剩下{1}个波次！",
                                   {std::to_string(number), std::to_string(left)}});
    // A wave beyond the maximum has a negative `left`. It still gets the final banner text above,
    // but not this warning.
    if (left == 0) _cues.Show<SHOW_WARNING_ALERT>({"最后一波！！\n敌人倾巢而出！！！"});
}

void WaveAlerts::OnFixedUpdate(Fix currentTime, Fix deltaTime) {
    // Stands before the lesson check, so the music also follows the enemy count while no waves
    // come.
    if (IsIntervalFull(1, currentTime, deltaTime)) CheckBattleMusicStatus();
    if (!_lesson.enemiesCome) return;

    const EnemyGenerateConfig* next = _model.GetNextEnemyGenerateConfig();
    // The seconds in a prompt are whole numbers, so a countdown sends a cue about once a second.
    if (const EnemyPromptArg prompt = PromptAt(currentTime, next); prompt != _prompt)
        _cues.Tell<SHOW_ENEMY_PROMPT>(_prompt = prompt);
    if (!next || next->time <= currentTime) return;
    CheckIfShouldSpawnRinger(*next, currentTime);
    if (!IsAnnounced(*next)) return;
    CheckBossEvent(*next);
    CheckEnemyHint(*next, currentTime, deltaTime);
}

bool WaveAlerts::IsAnnounced(const EnemyGenerateConfig& next) const {
    return _lesson.enemiesCome &&
           next.time - _timer.CurrentTime() < (next.id == 0 ? _firstTextAlertTime : TextAlertTime);
}

EnemyPromptArg WaveAlerts::PromptAt(Fix now, const EnemyGenerateConfig* next) const {
    const Fix since = now - _lastGenerateEnemyTime;
    // An empty field counts as beaten only after FirstTroopTime, because the wave's first enemies
    // may not have appeared before that. Later, it ends the attack prompt ahead of its 40 seconds.
    const bool isBeaten = since > FirstTroopTime && _hints.GetEnemyCount() < 1;
    if (since < AttackAlertTime && !isBeaten) return {.textKey = "enemy_attacking_alert", .withSound = next != nullptr};
    if (!next || !IsAnnounced(*next)) return {};
    return {.textKey = "enemy_generate_alert", .seconds = std::max(0, Mathd::RoundToInt(next->time - now))};
}

void WaveAlerts::CheckBossEvent(const EnemyGenerateConfig& next) {
    // Silent if this wave has been answered or its panel already shown. With an answer for wave 3
    // and a panel for wave 4, only wave 5 or later passes.
    if (next.boss_events.empty() || std::max(_model.GetBossEventId(), _lastOfferedWaveId) >= next.id) return;
    _lastOfferedWaveId = next.id;
    _cues.Tell<SHOW_BOSS_EVENT_PANEL>({next.id});
}

void WaveAlerts::CheckIfShouldSpawnRinger(const EnemyGenerateConfig& next, Fix now) {
    const Fix remaining = next.time - now;
    // Only a wave seen 35 to 40 seconds ahead gets a ringer. If the time jumps from 50 seconds
    // ahead to 20, there is none.
    if (_lastRingerConfigId >= next.id || remaining < SpawnRingerMinTime || remaining > SpawnRingerMaxTime ||
        next.EnemyCount() < SpawnRingerMinEnemyCount)
        return;
    // Set even if no start cell is found below, so each wave is tried once.
    _lastRingerConfigId = next.id;
    for (const int dayCount : next.day_list) {
        if (const std::optional<TileIndex> cell = _map.GetFirstEnemyBornIndex(dayCount)) SpawnRinger(*cell);
    }
}

void WaveAlerts::CheckEnemyHint(const EnemyGenerateConfig& next, Fix now, Fix deltaTime) {
    if (now - _lastUpdateEnemyHintTime < deltaTime * TicksBetweenWaveHints) return;
    _lastUpdateEnemyHintTime = now;
    _hintCells.clear();
    _hintGroups.clear();
    for (const int dayCount : next.day_list) {
        // NoStart fills the gap for a day without a cell, so that equal indices in both lists
        // still belong to the same day.
        _hintCells.push_back(_map.GetFirstEnemyBornIndex(dayCount).value_or(EnemyAlertSystem::NoStart));
        _hintGroups.push_back(_map.GetEnemyBornIndexByDayCount(dayCount));
    }
    _hints.UpdateAlertHintsByStartIndex(_hintCells, _hintGroups);
}

void WaveAlerts::CheckBattleMusicStatus() {
    // _music keeps this view after the call, which works because the keys are literals. A key
    // built at run time would dangle.
    const std::string_view music = _hints.GetEnemyCount() < 1 ? "bgm_game_normal" : "bgm_game_battle";
    if (music != _music) _cues.Tell<PLAY_MUSIC>({_music = music});
}
