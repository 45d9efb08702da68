#pragma once

#include "sim/commands/player_commands.h"
#include "sim/core/controller_basic.h"

class Commands;
class Configurator;
class Cues;
class EnemyModel;
class GameBuffController;
class GameTimer;
class ResourceModel;
class SentOrders;
struct BossEventConfig;
struct EnemyGenerateConfig;

// A player has accepted one of a boss's offers. `offer` is its index in the wave's `boss_events`.
struct BossAnsweredArg {
    int64_t playerId = 0;
    int offer = 0;
};
struct ON_BOSS_ANSWERED : EventWith<BossAnsweredArg> {};

// The players' choices about the next wave. Invalid requests show a hint and return false.
class WaveChoices : public ControllerBasic {
public:
    explicit WaveChoices(Scope& match);

    bool IsBossWaiting(int waveId) const { return FindOpenOffer(waveId, 0); }

    // Accepts the offer at this index of the wave's `boss_events`. The first answer counts for all players.
    bool RequestBossEvent(int waveId, int offer) const;

    // Estimates the number of enemies in the wave if this offer is accepted. Pass -1 as `offer` for no offer.
    int EstimateEnemyCount(const EnemyGenerateConfig& wave, int offer) const;

    // The next wave of an endless run if it is near, otherwise null.
    const EnemyGenerateConfig* GetSkippableWave() const;
    // Jumps to the start of the wave.
    bool RequestSkipToBattle(int waveId) const;

private:
    const BossEventConfig* FindOpenOffer(int waveId, int offer) const;
    bool CanSkipTo(int waveId) const;
    void OnInputChooseBossEvent(const ChooseBossEvent& command);
    bool Refuse(const char* reason) const;

    const Configurator& _tables;
    GameTimer& _timer;
    GameBuffController& _buffs;
    ResourceModel& _stock;
    SentOrders& _orders;
    EnemyModel& _model;
    Commands& _commands;
    Cues& _cues;
    Fix _skipTime;
};
