#pragma once

#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/ecs/test_battle.h"
#include "sim/match/match_end.h"
#include "sim/units/enemies/enemy_controller.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/mono_enemies.h"

// A wave whose enemies never move. In each direction, two of them appear each second.
inline EnemyGenerateConfig StandingWave(int time, int count = 2, std::vector<int> directions = {0}) {
    return {.enemy_id_list = {BattleTables::Dummy},
            .enemy_count_list = {count},
            .time = time,
            .generate_count = 2,
            .day_list = std::move(directions)};
}

// Battle tables with the given waves, and with a map whose boss is the giant.
struct WaveTables : BattleTables {
    enum MonoId { Giant, Ogre };  // Neither moves. The giant is a boss, and the ogre is an elite enemy.
    enum { OgreBody = Dummy + 1 };

    explicit WaveTables(std::vector<EnemyGenerateConfig> waves = {}) {
        for (EnemyGenerateConfig& wave : waves) wave.mode = "very_short";
        Set(std::move(waves));
        std::vector<EnemyConfig> enemies = Get<EnemyConfig>().Rows();
        enemies.push_back({.id = OgreBody, .key = "ogre", .health = 400, .elite_enemy = true});
        Set(std::move(enemies));
        Set<MonoEnemyConfig>({{.id = Giant, .enemy_id = Dummy, .key = "giant", .carrying_enemies = {OgreBody}},
                              {.id = Ogre, .enemy_id = OgreBody, .key = "ogre"}});
        Set<MapConfig>({{.boss = "giant"}});
    }

    void SetBuffs(std::vector<GameBuffConfig> rows) {
        for (GameBuffConfig& row : rows) row.OnAfterDeserialize();
        Set(std::move(rows));
    }
    void Unlock(std::string selection) { Set<DifficultySelectionConfig>({{.key = std::move(selection)}}); }
};

struct WaveBattle : TestBattle {
    using TestBattle::TestBattle;

    // Runs until the match time is at least `time`, in seconds. Each tick raises its cues on `screen`.
    void RunTo(Fix time) {
        while (Need<GameTimer>().CurrentTime() < time) Tick();
    }
    void Tick(int ticks = 1) {
        for (; ticks > 0; --ticks) {
            Run(1);
            Need<Cues>().RaiseOn(screen);
        }
    }

    // Collects the arguments of all cues of this kind from now on.
    template <typename Event>
    std::vector<typename Event::Argument>& Hear() {
        const auto heard = std::make_shared<std::vector<typename Event::Argument>>();
        screen.Listen<Event>(listener, [heard](const auto& argument) { heard->push_back(argument); });
        return *heard;
    }

    std::vector<Entity> SmallEnemies() { return All<EnemyWaveComponent>(); }
    void RemoveSmallEnemies() {
        for (const Entity enemy : SmallEnemies()) world.Destroy(enemy);
    }
    bool IsWon() const { return Need<MatchEnd>().IsGameOver() && Need<MatchEnd>().IsGameWin(); }

    EventBus screen;
    Owner listener;
    EnemyModel& waves = Need<EnemyModel>();
    MonoEnemies& large = Need<MonoEnemies>();
};
