#pragma once

#include <string>
#include <vector>

#include "sim/buffs/buff_container.h"
#include "sim/buffs/buff_events.h"
#include "sim/buffs/global_buff_data.h"
#include "sim/core/controller_basic.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/match_tables.h"

struct GameBuffModelDao {
    std::vector<GameBuffBase> BuffList;
    int IdAccumulate = 0;  // The last UniqueId.
    RECORD(GameBuffModelDao, BuffList, IdAccumulate)
};

class GameBuffModel : public ModelBasic<GameBuffModelDao> {
public:
    explicit GameBuffModel(Scope& match) : ModelBasic(match, "save.json", "buff_model") {}
    using ModelBasic::IsRestored;

    GameBuffModelDao& Change() {
        MarkDirtyData();
        return _dao;
    }
};

// Keeps the active buffs of all players, and adds up their effects on whole towns:
//
//     buffs.AddBuff(id, playerId);
//     duration * buffs.GetGlobalBuffData(playerId).BuildingDurationRate()
class GameBuffController : public ControllerBasic {
public:
    explicit GameBuffController(Scope& match);

    // Adds the buff whose row has the id `buffId`. Returns its UniqueId, or 0 if the buff is unknown.
    int AddBuff(int buffId, int64_t playerId = LocalPlayer, std::string target = "", int waveId = -1,
                std::string tag = "");

    // Ends one of the player's buffs whose row has this id.
    void RemoveBuff(int buffId, int64_t playerId = LocalPlayer);

    // Ends the buffs that are only in `before`, then adds those that are only in `after`.
    void OnChangeBuffs(const std::vector<int>& before, const std::vector<int>& after, int64_t playerId);

    // Returns the unit's buffs after a planned change. `ending` and `beginning` are ids of buff rows.
    BuffContainer PreviewBuffs(const FightUnit& unit, const std::vector<int>& ending, const std::vector<int>& beginning,
                               const std::string& target = "") const;

    // Adds the buffs that were drawn or bought for a new run.
    void OnInitHeadquarter();

    void OnEnemyWaveEnd();

    const std::vector<GameBuffBase>& GetBuffList() const { return _model.Data().BuffList; }
    // Throws if a save has so many towers or soldiers that their copies of the buffs would fill the memory.
    void CheckSavedUnits(size_t units) const;
    const GlobalBuffData& GetGlobalBuffData(int64_t playerId = LocalPlayer) const;
    const EnemyBuffInfo& EnemyBuff() const { return _enemyBuff; }

    void OnStart() override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override { hash.Shared(_model.Data()); }

private:
    void AddLeaderBuff(const LeaderBuffConfig& config);
    void AddExtraBuffOf(const GameBuffBase& parent);
    void RestoreBuffs();
    void UpdateWeather();
    void UpdateEffects();

    const MatchTables& _tables;
    const GameTimer& _timer;
    GameBuffModel _model;
    std::vector<std::string> _weathers;
    std::vector<GlobalBuffData> _globalBuffData;  // By team.
    EnemyBuffInfo _enemyBuff;
};
