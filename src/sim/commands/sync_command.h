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

// The wire form: the command's number, little-endian, then its arguments. `numberSize` is 2 bytes in a frame and 4 in a
// message between players.
std::vector<uint8_t> ToWire(const SyncCommand& command, int numberSize = 2);
std::optional<SyncCommand> FromWire(std::span<const uint8_t> bytes, int numberSize = 2);

// The commands of one tick, the same for all players.
struct FrameData {
    int frameIndex = 0;
    std::vector<SyncCommand> syncCommands;
    std::optional<Fix> step;  // How far the tick advances the match time. Null: GameTimer::NextStep decides.
    RECORD(FrameData, frameIndex, syncCommands, step)
};
