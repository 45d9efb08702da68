#pragma once

#include "sim/commands/sync_command.h"

class Commands;
class FrameSyncService;

// The way out of a match: takes the commands of this device and brings the frames. It is a room of players, the local
// server, or a record that is played again.
class RoomLink {
public:
    virtual ~RoomLink() = default;

    // Once a rendered frame, with the real time since the last one.
    virtual void Update(double seconds) = 0;

    // Hands over what has arrived. Asked again after each tick: a server in this process can answer with what it sent.
    virtual void Deliver(FrameSyncService& frames) = 0;

    // Hands over what players of the room have told each other, between two ticks (Commands::ReceiveRoomMessage).
    virtual void DeliverMessages(Commands& /*commands*/) {}

    // Whether the frames come from a record. What is commanded meanwhile is lost.
    virtual bool IsPlayBack() const { return false; }

    // For one of the next frames.
    virtual void SendCommand(const SyncCommand& command) = 0;

    // At once and outside the frames; to -1: to all players of the room.
    virtual void SendRoomMessage(int64_t playerId, const SyncCommand& message) = 0;

    // Frames never came. The room answers with ReceiveMissedFrames, after a lost connection as soon as it can.
    virtual void RequestFrames(int first, int last) = 0;
};
