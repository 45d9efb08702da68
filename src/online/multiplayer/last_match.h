#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/room_messages.h"
#include "online/backend/server_utils.h"

struct GameMatchClient;

// The player's last multiplayer match, and the way back into it.
class LastMatch : public Owner {
public:
    explicit LastMatch(Scope& account);

    // The match that the player can go back to. Look and LookElsewhere update it.
    const std::optional<RoomInfo>& Running() const { return _running; }
    Event<> OnChanged;  // Raised when an answer of the server has set Running().

    // Whether the player still has his town if he goes back into the match.
    bool KeepsTownOf(const RoomInfo& match) const;

    bool HasRejoined() const { return _hasRejoined; }  // Whether the player went back into his current match.

    void Forget();  // Call it when the match is over.

    // The player has given up the match. The argument is its seed.
    Event<int> OnGivenUp;

    // The match is over for the player, who was away. Raised once, with the player's rank if it was a battle.
    Event<std::optional<UserBattleInfo>> OnMissed;

    // For RoomLobby:

    Task<std::optional<RoomInfo>> Look();  // The match, if it can be rejoined. Reports a lost battle to the backend.

    // Looks for a match to rejoin, unless one is known. True if it finds one.
    Task<bool> LookElsewhere();

    int64_t RoomId() const;  // -1 without a match.
    // Remembers the match, and deletes the stored town of an earlier battle.
    void Begin(int64_t roomId);
    void Enter(const RoomInfo& room, bool isNew);  // Call it when the player enters a match.
    void GiveUp();

private:
    Task<> TellThatItIsMissed(int64_t roomId);

    Scope& _account;
    ServerUtils& _server;
    const GameMatchClient& _client;
    std::optional<RoomInfo> _running;
    bool _hasRejoined = false;
    int _enteredSeed = -1;  // The seed of the last match that the player has entered since the game started.
};
