#pragma once

#include <functional>
#include <unordered_map>

#include "engine/base/scope.h"
#include "sim/core/command_message.h"
#include "sim/core/frame_sync_service.h"
#include "sim/core/match_setup.h"
#include "sim/core/player_commands.h"

// No input changes the match directly. It is sent as a command, comes back in a frame, and is handled in that frame's
// tick on every peer alike.
//
//     commands.Handle<RemoveNaturalResource>([this](const auto& command) { OnInputRemove(command.index); });
//     commands.Send(RemoveNaturalResource{.index = tile});
class Commands {
public:
    explicit Commands(Scope& match) : _setup(match.Need<MatchSetup>()), _frames(match.Need<FrameSyncService>()) {}

    // Sends a command of the local player. False when it is not taken: while missed frames are caught up, and once the
    // commands are stopped.
    template <typename Command>
    bool Send(Command command) {
        if constexpr (requires { command.playerId; }) command.playerId = _setup.localPlayerId;
        return Route({Command::Id, CommandMessage::ToBytes(command)});
    }

    // Calls `handler` for each such command, whoever sent it. The sender plays this match; all else comes from outside:
    // the handler refuses foreign things, unknown ids, counts below one and tiles off the map, on every peer alike.
    template <typename Command>
    void Handle(std::function<void(const Command&)> handler);

    // Nothing more leaves this device. Frames still arrive.
    void Stop() { _isStopped = true; }

    // For the tick: the commands of a frame.
    void Apply(const std::vector<SyncCommand>& commands);

private:
    bool Route(const SyncCommand& command);
    bool TravelsInFrames(SyncMessage message) const;
    void Call(const SyncCommand& command);

    const MatchSetup& _setup;
    FrameSyncService& _frames;
    std::unordered_map<SyncMessage, std::function<void(const SyncCommand&)>> _handlers;
    bool _isStopped = false;
};

template <typename Command>
void Commands::Handle(std::function<void(const Command&)> handler) {
    _handlers[Command::Id] = [this, handler = std::move(handler)](const SyncCommand& message) {
        const std::optional<Command> command = CommandMessage::FromBytes<Command>(message.args);
        if (!command) throw std::invalid_argument("malformed");
        if constexpr (requires { command->playerId; }) {
            if (!_setup.FindPlayer(command->playerId)) throw std::invalid_argument("sender does not play");
        }
        handler(*command);
    };
}
