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

// A game that is killed and started again, at a server behind a road that loses what it should.
template <typename Game = GameAtTheMenu>
struct RestartedGame : testing::Test {
    // What is on the disk by now is all that the next start finds.
    void Kill() {
        std::filesystem::remove_all(disk.Path());
        CopyFolder(game->kept.Path(), disk.Path());
        game.reset();
    }
    // The same with all preferences written.
    void Quit() {
        game->app.template Need<Preferences>().Flush();
        Kill();
    }

    TestServer server;
    LossyRoad road{server.Port()};
    TemporaryFolder disk;
    std::optional<Game> game;
};
