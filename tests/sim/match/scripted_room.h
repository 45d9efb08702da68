#pragma once

#include <string>
#include <vector>

#include "engine/files/folders.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/match/match_end.h"
#include "sim/match/test_room.h"
#include "sim/script/script.h"
#include "support/source_folder.h"

// The game's own tables, but waves come earlier and enemies walk faster.
inline Configurator HurriedTables() {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    tables.Change<EnemyGenerateConfig>([](EnemyGenerateConfig& wave) {
        wave.time /= 4;
        wave.force_finish_time /= 4;
    });
    tables.Change<EnemyConfig>([](EnemyConfig& enemy) { enemy.moving_speed *= 3; });
    return tables;
}

// A match of several players. A script from content/scripts plays for each player.
struct ScriptedRoom : TestRoom {
    // Each player has better cards than the one before.
    static MatchSetup SetupOf(const Configurator& tables, GameMode mode, int playerCount, int seed) {
        MatchSetup setup{.players = {}, .mode = mode, .mapType = GameMapType::OnlineMap, .mapId = 20, .seed = seed};
        for (int player = 1; player <= playerCount; ++player)
            setup.players.push_back({.PlayerId = player, .CardList = GetDefaultCards(tables, player - 1)});
        return setup;
    }

    ScriptedRoom(const Configurator& tables, GameMode mode, const std::vector<std::string>& scriptNames, int seed = 3)
        : ScriptedRoom(SetupOf(tables, mode, int(scriptNames.size()), seed), tables, scriptNames) {}

    ScriptedRoom(MatchSetup setup, const Configurator& tables, const std::vector<std::string>& scriptNames)
        : TestRoom(std::move(setup), tables) {
        for (const std::string& name : scriptNames)
            scripts.emplace_back(SourceFolder() / "content/scripts" / (name + ".txt"));
        for (int player = 1; player <= PlayerCount(); ++player) Of(player).Start();
    }

    void Play() {
        for (int player = 1; player <= PlayerCount(); ++player) scripts[size_t(player - 1)].Run(tick, Of(player));
        Run();
        ++tick;
    }

    // Runs until the player has reached the tick of the others. Gives up after 500 frames, and returns false.
    bool CatchUp(int player) {
        const auto tickOf = [this](int one) { return Of(one).Need<FrameSyncService>().CurrentFrameIndex(); };
        for (int frame = 0; frame < 500; ++frame) {
            Run();
            if (tickOf(player) == tickOf(player == 1 ? 2 : 1)) return true;
        }
        return false;
    }

    bool IsOver(int player) { return Of(player).Need<MatchEnd>().IsGameOver(); }

    std::vector<Script> scripts;
    int tick = 0;
};
