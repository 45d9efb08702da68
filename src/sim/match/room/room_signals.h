#pragma once

#include <map>

#include "sim/commands/player_commands.h"
#include "sim/core/controller_basic.h"

class Commands;
class Cues;
class GameTimer;
struct MapGrid;

// A cue: a player points at a tile.
struct SendRoomSignalArg {
    int64_t PlayerId = 0;
    int SignalId = 0;
    TileIndex Index;
};
struct SEND_ROOM_SIGNAL : EventWith<SendRoomSignalArg> {};

// The four marks that players of a cooperative match set on the map for each other.
class RoomSignals : public ControllerBasic {
public:
    static constexpr int SignalCount = 4;

    explicit RoomSignals(Scope& match);

    // Sends a signal. Each kind can be sent only once every 5 seconds. If it is too early, shows a hint instead.
    void InputSendRoomSignal(int signalId, TileIndex index) const;

private:
    bool IsSignal(int signalId, TileIndex index) const;

    Commands& _commands;
    Cues& _cues;
    const GameTimer& _timer;
    const MapGrid& _grid;
    mutable std::map<int, Fix> _lastSendTimes;  // By signal.
};
