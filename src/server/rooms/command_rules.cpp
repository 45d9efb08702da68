#include "server/rooms/command_rules.h"

#include <algorithm>
#include <array>
#include <span>

#include "sim/commands/command_message.h"
#include "sim/commands/command_sender.h"
#include "sim/commands/player_commands.h"

namespace {

enum class Mode { Together, Battle, Both };

struct Range {
    int first, last;
    Mode mode;
    bool isForDevelopers = false;
};

constexpr std::array InFrames = {
    Range{0, 199, Mode::Together}, Range{200, 202, Mode::Together, true}, Range{1000, 1006, Mode::Battle},
    Range{2001, 2002, Mode::Both}, Range{3002, 3002, Mode::Both},  // 3002 is SyncTotalExp, a player's experience.
};
constexpr std::array ToMembers = {
    Range{3000, 3000, Mode::Together},
    Range{3001, 3001, Mode::Battle},
    Range{3002, 3002, Mode::Both},  // Only other clients send SyncTotalExp as a message.
    Range{3003, 3003, Mode::Together},
};

bool IsAmong(std::span<const Range> ranges, const CommandSender& sender, SyncMessage message) {
    return std::ranges::any_of(ranges, [&](const Range& range) {
        return int(message) >= range.first && int(message) <= range.last &&
               (range.mode == Mode::Both || sender.isInBattle == (range.mode == Mode::Battle)) &&
               (sender.isForDevelopers || !range.isForDevelopers);
    });
}

// True if the command names the sender himself, or is a debug command without arguments.
bool IsFromHimself(const CommandSender& sender, const SyncCommand& command) {
    if (command.message == SyncMessage::Debug || command.message == SyncMessage::DebugTestFrameSync)
        return command.args.empty();
    return SenderOf(command) == sender.playerId;
}

// True for a heartbeat that cannot be read, or whose frame number is negative or in the future.
bool IsFalseHeartBeat(const CommandSender& sender, const SyncCommand& command) {
    if (command.message != SyncMessage::HeartBeat) return false;
    const auto heartBeat = CommandMessage::FromBytes<HeartBeat>(command.args);
    // Frame -1 is a farewell, which only the server may send.
    return !heartBeat || heartBeat->frameIndex < 0 || heartBeat->frameIndex > sender.newestFrame;
}

}  // namespace

void NameSender(const CommandSender& sender, SyncCommand& command) {
    if (command.message != SetSoldierTarget::Id) return;
    auto order = CommandMessage::FromBytes<SetSoldierTarget>(command.args);
    if (!order || order->playerId != 0) return;
    order->playerId = sender.playerId;
    command.args = CommandMessage::ToBytes(*order);
}

bool MayCommand(const CommandSender& sender, const SyncCommand& command) {
    return IsAmong(InFrames, sender, command.message) && IsFromHimself(sender, command) &&
           !IsFalseHeartBeat(sender, command);
}

bool MayTell(const CommandSender& sender, const SyncCommand& message) {
    return IsAmong(ToMembers, sender, message.message) && IsFromHimself(sender, message);
}
