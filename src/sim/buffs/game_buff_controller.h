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

// Keeps the active buffs of all players, ends them in time, and adds up what they change for whole towns:
//
//     buffs.AddBuff(id, playerId);
//     duration * buffs.GetGlobalBuffData(playerId).BuildingDurationRate()
class GameBuffController : public ControllerBasic {
public:
    explicit GameBuffController(Scope& match);

    // Adds a buff by its row in the player's table. Gives its UniqueId, or 0 when there is no such row. `target` is for
    // buffs whose player chose the unit; `waveId` for those that end when all enemies of that wave have come;
    // `tag` for one that gives a tag.
    int AddBuff(int buffId, int64_t playerId = LocalPlayer, std::string target = "", int waveId = -1,
                std::string tag = "");

    // Ends one of the player's buffs of that row, with the next buff tick.
    void RemoveBuff(int buffId, int64_t playerId = LocalPlayer);

    // Ends the rows that only the first list has, then adds those that only the second has.
    void OnChangeBuffs(const std::vector<int>& before, const std::vector<int>& after, int64_t playerId);

    // What will help a unit once one buff of each row of the first list has ended, and those of the second have begun.
    // `target` is as for AddBuff.
    BuffContainer PreviewBuffs(const FightUnit& unit, const std::vector<int>& ending, const std::vector<int>& beginning,
                               const std::string& target = "") const;

    // Adds what was drawn or bought before a new run. Its first headquarters stands by then, and makes no more for it.
    void OnInitHeadquarter();

    // For the buffs that act after each wave.
    void OnEnemyWaveEnd();

    const std::vector<GameBuffBase>& GetBuffList() const { return _model.Data().BuffList; }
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
    std::vector<std::string> _weathers;           // Those that there are now.
    std::vector<GlobalBuffData> _globalBuffData;  // By the players' places.
    EnemyBuffInfo _enemyBuff;
};
