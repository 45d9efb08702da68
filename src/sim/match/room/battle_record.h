#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/player_commands.h"
#include "sim/commands/sync_command.h"

// What the frames of a battle tell of one player: whether his headquarters stands, and when he was last heard of. Games
// and server keep the same one, so that they agree on who has lost.
class BattleRecord {
public:
    static constexpr int SilenceOfTheFallen = 21;  // In frames. Then a player without a headquarters has lost.

    // Whether all look in this frame who has lost.
    static bool IsCheckedAt(int frame) { return frame >= 30 && frame % 10 == 0; }

    void Note(const SyncCommand& ownCommand, int frame);  // Of any kind.
    void Note(const BuildingAdded& building, int frame);
    void Note(const BuildingListRemoved& removed, int frame);
    void Note(const BuildingDamaged& damaged, int frame);
    void Note(const BuildingRecovered& recovered, int frame);
    void Note(const HeartBeat& heartBeat, int frame);

    // The frame in which his headquarters fell; nullopt while it stands. It can fall only after it was told of.
    std::optional<int> FellAt() const { return _state == State::Stands ? std::nullopt : std::optional(_fellAt); }
    bool KnowsHeadquarters() const { return _headquarters.has_value(); }

    // For the server, which hears of him only here. With the longest silence that is forgiven, in frames; 0: any.
    bool IsLostAt(int frame, int longestSilence) const;

private:
    enum class State { Stands, Damaged, Removed };

    std::optional<TileIndex> _headquarters;
    State _state = State::Stands;
    int _fellAt = 0;
    int64_t _lastHeartBeat = 0;  // The frame at which it was sent.
    bool _hasLeft = false;

public:
    RECORD(BattleRecord, _headquarters, _state, _fellAt, _lastHeartBeat, _hasLeft)
};
