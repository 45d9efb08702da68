#pragma once

#include <chrono>
#include <thread>

#include "engine/app/played_app.h"
#include "online/backend/error_kind.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/scripted_peer.h"

class TestBackend : public ScriptedPeer {
public:
    explicit TestBackend(PlayedApp& game)
        : _game(game), _http(game.app.Get<HttpStack>(), game.app.Need<Device>(), Url()) {
        game.app.Make<GameClient>(_http);
        game.app.Make<GameMatchClient>(_http);
    }

    static PeerAnswer Refusal(ErrorKind error) {
        return PeerAnswer::Status(400, "{\"error\":" + std::to_string(int(error)) + "}");
    }

    // Runs frames until the condition holds, for 20 seconds at most.
    template <typename Condition>
    bool WaitFor(Condition condition) {
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition() && std::chrono::steady_clock::now() < deadline) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            _game.Frame();
        }
        return condition();
    }

private:
    PlayedApp& _game;
    HttpClient _http;
};
