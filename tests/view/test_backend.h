#pragma once

#include "engine/app/played_app.h"
#include "online/backend/error_kind.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/scripted_peer.h"

class TestBackend : public ScriptedPeer {
public:
    explicit TestBackend(PlayedApp& game) : _http(game.app.Get<HttpStack>(), game.app.Need<Device>(), Url()) {
        game.app.Make<GameClient>(_http);
        game.app.Make<GameMatchClient>(_http);
    }

    static PeerAnswer Refusal(ErrorKind error) {
        return PeerAnswer::Status(400, "{\"error\":" + std::to_string(int(error)) + "}");
    }

private:
    HttpClient _http;
};
