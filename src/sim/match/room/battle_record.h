#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/player_commands.h"
#include "sim/commands/sync_command.h"

// The state of one player in a battle. The server uses this class, too.
class BattleRecord {
public:
    // A player whose headquarters has fallen loses after this many frames without a heartbeat.
    static constexpr int SilenceOfTheFallen = 21;

    // The games and the server check only in these frames who has lost.
    static bool IsCheckedAt(int frame) { return frame >= 30 && frame % 10 == 0; }

    void Note(const SyncCommand& ownCommand, int frame);  // Ignores commands without an overload below.
    void Note(const BuildingAdded& building, int frame);
    void Note(const BuildingListRemoved& removed, int frame);
    void Note(const BuildingDamaged& damaged, int frame);
    void Note(const BuildingRecovered& recovered, int frame);
    void Note(const HeartBeat& heartBeat, int frame);

    // The frame in which the player's headquarters fell. Null if the headquarters is intact or not reported yet.
    std::optional<int> FellAt() const { return _state == State::Stands ? std::nullopt : std::optional(_fellAt); }
    bool KnowsHeadquarters() const { return _headquarters.has_value(); }

    // For the server: whether the player loses in this frame. `longestSilence` is in frames, and 0 means no limit.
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
