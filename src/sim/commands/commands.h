#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <unordered_map>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "sim/commands/battle_history.h"
#include "sim/commands/command_message.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/commands/player_commands.h"
#include "sim/core/match_setup.h"

// A command of any player, just before its handler.
struct COMMAND_ARRIVED : EventWith<const SyncCommand> {};

// No input changes the match directly. It is sent as a command, comes back in a frame, and is handled in that frame's
// tick on every peer alike.
//
//     commands.Handle<RemoveNaturalResource>([this](const auto& command) { OnInputRemove(command.index); });
//     commands.Send(RemoveNaturalResource{.index = tile});
//
// In a battle the commands for the own town are handled at once and stay on this device. What a tick or a handler sends
// comes after it, as it will when the player rejoins and they are taken from the history.
class Commands {
public:
    explicit Commands(Scope& match);

    // Sends a command of the local player. False when it is not taken: while missed frames are caught up, before the
    // first tick of a battle, in a mode that does not know it, and once the commands are stopped.
    template <typename Command>
    bool Send(Command command) {
        return SendPacked(Pack(std::move(command)));
    }

    // The same in two steps, to recognise it when it arrives.
    template <typename Command>
    SyncCommand Pack(Command command) const {
        command.playerId = _setup.localPlayerId;
        return {Command::Id, CommandMessage::ToBytes(command)};
    }
    bool SendPacked(const SyncCommand& command);

    // Tells another player of the room something, or all of them (-1), at once and outside the frames.
    template <typename Message>
    void Tell(Message message, int64_t playerId = -1) {
        if (!_isStopped) _room.SendRoomMessage(playerId, Pack(std::move(message)));
    }

    // Calls `handler` for each such command or message of any player. The sender plays this match; all else comes
    // from outside: the handler refuses foreign things, unknown ids, counts below one and tiles off the map, and does
    // so on every peer alike.
    template <typename Command>
    void Handle(std::function<void(const Command&)> handler);

    // For a command that has no arguments, not even a sender.
    void HandleBare(SyncMessage message, std::function<void()> handler);

    bool IsHandled(SyncMessage message) const { return _handlers.contains(message); }

    // Nothing more leaves this device. Frames still arrive.
    void Stop() { _isStopped = true; }

    // For the tick: the commands of its frame, and at its end those for the own town that it has sent, and those that
    // once followed it.
    void Apply(const std::vector<SyncCommand>& commands);
    void ApplyOwn();

    // For the room: what a player told. The room vouches for his name in it.
    void ReceiveRoomMessage(const SyncCommand& message);

private:
    using Handler = std::function<void(const SyncCommand&)>;

    void CallWaiting();
    bool TravelsInFrames(SyncMessage message) const;
    void Enter(SyncMessage message, Handler handler);
    void Call(const SyncCommand& command);

    const MatchSetup& _setup;
    const EventBus& _events;
    RoomLink& _room;
    FrameSyncService& _frames;
    BattleHistory& _history;
    std::unordered_map<SyncMessage, Handler> _handlers;
    std::deque<SyncCommand> _waiting;  // For the own town.
    bool _isBusy = false;              // With a tick or with one of those.
    bool _isStopped = false;
};

template <typename Command>
void Commands::Handle(std::function<void(const Command&)> handler) {
    Enter(Command::Id, [this, handler = std::move(handler)](const SyncCommand& message) {
        Guarded(typeid(Command), [&] {
            std::optional<Command> command = CommandMessage::FromBytes<Command>(message.args);
            if (!command) throw std::invalid_argument("malformed");
            if (!_setup.FindPlayer(command->playerId)) throw std::invalid_argument("its sender does not play");
            handler(*command);
        });
    });
}
