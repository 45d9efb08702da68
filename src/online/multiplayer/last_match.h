#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/room_messages.h"
#include "online/backend/server_utils.h"

struct GameMatchClient;

// The match that has counted on the player last. As long as it runs without him, RoomLobby can lead him back into it.
// The signed-in player's scope has one.
class LastMatch : public Owner {
public:
    explicit LastMatch(Scope& account);

    // The match that he can go back to, as it was found by the last look.
    const std::optional<RoomInfo>& Running() const { return _running; }
    Event<> OnChanged;  // A look has found it, or found it gone.

    // Whether the player finds his town again when he goes back into the match from this device. Not in a battle that
    // he has played on another one: the commands for a town never leave its device.
    bool KeepsTownOf(const RoomInfo& match) const;

    bool HasRejoined() const { return _hasRejoined; }  // Whether he came back to the match that he entered last.

    void Forget();  // It is over.

    // The player has entered another room instead of going back. With the match's seed.
    Event<int> OnGivenUp;

    // It has ended without him. Told once, with his place if it was a battle.
    Event<std::optional<UserBattleInfo>> OnMissed;

    // For RoomLobby, which leads into matches:

    Task<std::optional<RoomInfo>> Look();  // Whether it still runs. One that is lost is reported as such.

    // If nobody has found it yet: whether it runs elsewhere than in the room that the player is about to join.
    Task<bool> LookElsewhere(int64_t roomId = -1);

    int64_t RoomId() const;                        // -1 without a match.
    void Begin(int64_t roomId);                    // Another one counts on him from now on.
    void Enter(const RoomInfo& room, bool isNew);  // He goes into it.
    void GiveUp();

private:
    Task<> TellThatItIsMissed(int64_t roomId);

    Scope& _account;
    ServerUtils& _server;
    const GameMatchClient& _client;
    std::optional<RoomInfo> _running;
    bool _hasRejoined = false;
};
