#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/record/record.h"
#include "sim/commands/sync_message.h"
#include "sim/math/fix.h"

// An encoded command. `args` is a message of syncCommand.proto.
struct SyncCommand {
    SyncMessage message = {};
    std::vector<uint8_t> args;

    bool operator==(const SyncCommand&) const = default;
    RECORD(SyncCommand, message, args)
};

// The wire form of a command: its number, little-endian, then its arguments. The number takes two bytes in a frame, and
// four in a message between players.
std::vector<uint8_t> ToWire(const SyncCommand& command, int numberSize = 2);
std::optional<SyncCommand> FromWire(std::span<const uint8_t> bytes, int numberSize = 2);

// The commands of one tick, the same for all players.
struct FrameData {
    int frameIndex = 0;
    std::vector<SyncCommand> syncCommands;
    std::optional<Fix> step;  // How far the tick advanced. Null until the frame has run.
    RECORD(FrameData, frameIndex, syncCommands, step)
};
