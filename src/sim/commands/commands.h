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

// Raised just before any player's command is handled.
struct COMMAND_ARRIVED : EventWith<const SyncCommand> {};

// Sends the player's orders as commands. All peers handle a command in the same tick:
//
//     commands.Handle<RemoveNaturalResource>([this](const auto& command) { OnInputRemove(command.index); });
//     commands.Send(RemoveNaturalResource{.index = tile});
//
// In a battle, commands for the player's own town stay on this device. They are often handled before Send returns.
class Commands {
public:
    explicit Commands(Scope& match);

    // Sends a command of the local player. False if it can't be sent now.
    template <typename Command>
    bool Send(Command command) {
        return SendPacked(Pack(std::move(command)));
    }

    // The two steps of Send, for callers that must recognise the command when it arrives.
    template <typename Command>
    SyncCommand Pack(Command command) const {
        command.playerId = _setup.localPlayerId;
        return {Command::Id, CommandMessage::ToBytes(command)};
    }
    bool SendPacked(const SyncCommand& command);

    // Sends a message outside the frames, to one player of the room, or to all if `playerId` is -1.
    template <typename Message>
    void Tell(Message message, int64_t playerId = -1) {
        if (!_isStopped) _room.SendRoomMessage(playerId, Pack(std::move(message)));
    }

    // Handles all commands of this type. `handler` must refuse invalid arguments, in the same way on all peers.
    template <typename Command>
    void Handle(std::function<void(const Command&)> handler);

    // For a command without arguments. The handler does not learn who sent it.
    void HandleBare(SyncMessage message, std::function<void()> handler);

    bool IsHandled(SyncMessage message) const { return _handlers.contains(message); }

    // From now on, Send fails and Tell does nothing. Frames still arrive.
    void Stop() { _isStopped = true; }

    // Handles the commands of a frame, at the start of its tick.
    void Apply(const std::vector<SyncCommand>& commands);
    // Handles the commands that stay on this device, at the end of the tick.
    void ApplyOwn();

    // Called by the room with a player's message. The server has checked the sender.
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
    std::deque<SyncCommand> _waiting;  // Commands that stay on this device and are not handled yet.
    bool _isBusy = false;              // New commands must wait.
    bool _isStopped = false;
};

template <typename Command>
void Commands::Handle(std::function<void(const Command&)> handler) {
    Enter(Command::Id, [this, handler = std::move(handler)](const SyncCommand& message) {
        Guarded(typeid(Command), [&] {
            std::optional<Command> command = CommandMessage::FromBytes<Command>(message.args);
            if (!command) throw std::invalid_argument("malformed");
            // Other clients name no sender when they order a soldier.
            const bool isNameless = Command::Id == SyncMessage::SetSoldierTarget && command->playerId == 0;
            if (!isNameless && !_setup.FindPlayer(command->playerId))
                throw std::invalid_argument("its sender does not play");
            handler(*command);
        });
    });
}
