#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/room_messages.h"
#include "online/backend/server_utils.h"

struct GameMatchClient;

// What the server says about a match of the player.
enum class MatchState {
    Runs,      // The player can go back.
    Missed,    // He has lost the battle while he was away, and still has to report that.
    Over,      // He is no longer in the match.
    NoAnswer,  // Decides nothing: ask again later.
};

// The player's last multiplayer match, and the way back into it. Only this class asks the server whether a match still
// runs. Only the seed identifies a match: all matches of the same room owner have the same RoomId.
class LastMatch : public Owner {
public:
    explicit LastMatch(Scope& account);

    // The state of the match with this seed. Its room may have begun another one.
    Task<MatchState> Ask(int64_t roomId, int seed, Hints hints) const;

    // The match that the player can go back to, according to the server's last answer to Find.
    const std::optional<RoomInfo>& Running() const { return _running; }
    Event<> OnChanged;  // Raised when an answer of the server has set Running().

    // Whether the player still has his town if he goes back into the match.
    bool KeepsTownOf(const RoomInfo& match) const;

    bool HasRejoined() const { return _hasRejoined; }  // Whether the player went back into his current match.

    // The player agrees that this match ends for him when he enters a room or the queue.
    void AgreeToLeave(int seed) { _agreedSeed = seed; }

    void Forget();  // Call it when the match is over.

    // The player has given up the match. The argument is its seed.
    Event<int> OnGivenUp;

    // The match is over for the player, who was away. Raised once, with the player's rank if it was a battle.
    Event<std::optional<UserBattleInfo>> OnMissed;

    // For RoomLobby:

    Task<MatchState> Find(Hints hints);  // Looks for a match that the player can go back to.

    // The match, if it can be rejoined. Reports a lost battle to the backend.
    Task<std::optional<RoomInfo>> Look(Hints hints);

    // Whether the player may enter a room or the queue. ROOM_IN_GAMING if he has a match that he has not agreed to
    // leave.
    Task<ErrorKind> MayLeave();

    // The RoomId that is stored if a battle began and was lost while the player was away.
    static constexpr int64_t UnseenBattle = 0;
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
    int _agreedSeed = -1;
};
