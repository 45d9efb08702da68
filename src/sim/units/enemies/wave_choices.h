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

// A boss has had his answer: by this player, and that offer of his.
struct BossAnsweredArg {
    int64_t playerId = 0;
    int offer = 0;
};
struct ON_BOSS_ANSWERED : EventWith<BossAnsweredArg> {};

// What a player can decide about the next wave: match.Read<WaveChoices>(). The requests say why they refuse, and else
// send a command.
class WaveChoices : public ControllerBasic {
public:
    explicit WaveChoices(Scope& match);

    // Whether that wave's boss still waits for an answer.
    bool IsBossWaiting(int waveId) const { return FindOpenOffer(waveId, 0); }

    // Takes the offer at that place of the wave's `boss_events`. With others, the first answer counts for all: its
    // player pays or gains.
    bool RequestBossEvent(int waveId, int offer) const;

    // How many enemies the wave will have with that offer, or without an offer for -1.
    int EstimateEnemyCount(const EnemyGenerateConfig& wave, int offer) const;

    // The next wave of an endless run when it is near, else null; and letting the clock jump to it.
    const EnemyGenerateConfig* GetSkippableWave() const;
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
