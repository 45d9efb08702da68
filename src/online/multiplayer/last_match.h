#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/room_messages.h"
#include "online/backend/server_utils.h"

struct GameMatchClient;

// The last match that began with the player. While it runs without him, RoomLobby can lead him back into it.
class LastMatch : public Owner {
public:
    explicit LastMatch(Scope& account);

    // The match that the player can go back to, as found by the last look.
    const std::optional<RoomInfo>& Running() const { return _running; }
    Event<> OnChanged;  // Running() may have changed.

    // Whether the player finds his town again if he goes back into the match. False for a battle that he played on
    // another device.
    bool KeepsTownOf(const RoomInfo& match) const;

    bool HasRejoined() const { return _hasRejoined; }  // Whether the player went back into his current match.

    void Forget();  // Call it when the match is over.

    // The player has entered another room or the queue instead of going back. The argument is the match's seed.
    Event<int> OnGivenUp;

    // The match has ended without the player. Raised once, with his place if it was a battle.
    Event<std::optional<UserBattleInfo>> OnMissed;

    // For RoomLobby, which leads into matches:

    Task<std::optional<RoomInfo>> Look();  // The match, if it still runs. Reports a lost battle to the backend.

    // True if the player's match runs in another room than `roomId`, and no look has found it before.
    Task<bool> LookElsewhere(int64_t roomId = -1);

    int64_t RoomId() const;                        // -1 without a match.
    void Begin(int64_t roomId);                    // Another match has begun with the player.
    void Enter(const RoomInfo& room, bool isNew);  // The player enters this match.
    void GiveUp();

private:
    Task<> TellThatItIsMissed(int64_t roomId);

    Scope& _account;
    ServerUtils& _server;
    const GameMatchClient& _client;
    std::optional<RoomInfo> _running;
    bool _hasRejoined = false;
};
