#pragma once

#include <cstdint>
#include <optional>

#include "sim/commands/sync_command.h"
#include "sim/math/vectord.h"

// What the frames of a battle tell of one member: whether his headquarters stands, and when he was last heard of.
class BattleRecord {
public:
    void Note(const SyncCommand& ownCommand, int frame);

    // With the longest silence that is forgiven, in frames; 0: any. Peers ask the same at the same frames.
    bool IsLostAt(int frame, int longestSilence) const;

    // The frame in which his headquarters fell; nullopt while it stands.
    std::optional<int> FellAt() const { return _state == State::Stands ? std::nullopt : std::optional(_fellAt); }

private:
    // It changes as in the record that each peer keeps: a ruin that is reported as new stays a ruin.
    enum class State { Stands, Damaged, Removed };

    std::optional<TileIndex> _headquarters;  // The member's first building.
    State _state = State::Stands;
    int _fellAt = 0;
    int64_t _lastHeartBeat = 0;  // The frame at which it was sent.
    bool _hasLeft = false;
};
