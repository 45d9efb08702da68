#pragma once

#include "sim/commands/sync_command.h"

class Commands;
class FrameSyncService;

// Connects a match to its server: a room with other players, or a LocalServer.
class RoomLink {
public:
    virtual ~RoomLink() = default;

    // Lets `seconds` pass. To be called once for each rendered frame.
    virtual void Update(double seconds) = 0;

    // Passes on the frames that have arrived.
    virtual void Deliver(FrameSyncService& frames) = 0;

    // Passes on the players' messages (Commands::ReceiveRoomMessage). Called between two ticks.
    virtual void DeliverMessages(Commands& /*commands*/) {}

    // Whether the frames come from a record. Commands are ignored meanwhile.
    virtual bool IsPlayBack() const { return false; }

    // Sends a command, which comes back in one of the next frames.
    virtual void SendCommand(const SyncCommand& command) = 0;

    // Sends a message outside the frames, with the next upload. `playerId` -1: all players of the room.
    virtual void SendRoomMessage(int64_t playerId, const SyncCommand& message) = 0;

    // Asks for the missing frames [first, last], which arrive in ReceiveMissedFrames.
    virtual void RequestFrames(int first, int last) = 0;
};
