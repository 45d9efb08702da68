#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <optional>

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/files/temporary_folder.h"
#include "meta/game_at_the_menu.h"
#include "online/lossy_road.h"
#include "server/test_server.h"

// A game that can be killed and restarted.
template <typename Game = GameAtTheMenu>
struct RestartedGame : testing::Test {
    // Ends the game like a crash: the next start finds only what is on the disk now.
    void Kill() {
        std::filesystem::remove_all(disk.Path());
        CopyFolder(game->kept.Path(), disk.Path());
        game.reset();
    }
    // Writes all preferences, then ends the game.
    void Quit() {
        game->app.template Need<Preferences>().Flush();
        Kill();
    }

    TestServer server;
    LossyRoad road{server.Port()};
    TemporaryFolder disk;
    std::optional<Game> game;
};
