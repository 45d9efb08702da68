#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/player_commands.h"
#include "sim/commands/sync_command.h"

// The state of one player in a battle, from the frames. The game and the server use the same class, so that they agree
// on who has lost.
class BattleRecord {
public:
    // In frames. A player without a headquarters loses after this silence.
    static constexpr int SilenceOfTheFallen = 21;

    // Whether games and server check in this frame who has lost.
    static bool IsCheckedAt(int frame) { return frame >= 30 && frame % 10 == 0; }

    void Note(const SyncCommand& ownCommand, int frame);  // Ignores all commands except those below.
    void Note(const BuildingAdded& building, int frame);
    void Note(const BuildingListRemoved& removed, int frame);
    void Note(const BuildingDamaged& damaged, int frame);
    void Note(const BuildingRecovered& recovered, int frame);
    void Note(const HeartBeat& heartBeat, int frame);

    // The frame in which his headquarters fell. Null while it stands, and before he has reported it.
    std::optional<int> FellAt() const { return _state == State::Stands ? std::nullopt : std::optional(_fellAt); }
    bool KnowsHeadquarters() const { return _headquarters.has_value(); }

    // Whether the player has lost, for the server. `longestSilence` is in frames, 0 for no limit.
    bool IsLostAt(int frame, int longestSilence) const;

private:
    enum class State { Stands, Damaged, Removed };

    std::optional<TileIndex> _headquarters;
    State _state = State::Stands;
    int _fellAt = 0;
    int64_t _lastHeartBeat = 0;  // The frame in which the heartbeat was sent.
    bool _hasLeft = false;

public:
    RECORD(BattleRecord, _headquarters, _state, _fellAt, _lastHeartBeat, _hasLeft)
};
