#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/net/udp_socket.h"
#include "engine/task/task.h"
#include "online/backend/room_messages.h"
#include "online/multiplayer/room_protocol.h"
#include "sim/commands/room_link.h"

class KcpWebServices;
class MainThread;

// The server has no match any more in which the player is, though his game plays one. On the app's bus, each second.
struct ON_MATCH_LOST : EventWithout {};

// The player has gone into the match from another device, and so left it here. On the app's bus, each second.
struct ON_MATCH_MOVED : EventWithout {};

// The room of an online match, as its match sees it. It joins the room, and again whenever the connection is lost, as
// often as it takes. Nothing that was sent is sent again; what could not be sent waits until he is back in the room.
class RemoteServer : public RoomLink, public Owner {
public:
    RemoteServer(Scope& app, RoomInfo room, int64_t playerId);
    ~RemoteServer() override;

    const RoomInfo& Room() const { return _room; }
    bool IsInRoom() const { return _isInRoom; }
    int FailedAttempts() const { return _failedAttempts; }  // To join it, since he was last in it.

    // Before the match: how far it is loaded, in percent. Gives the same of all members whom the server knows, and
    // nothing when it does not answer.
    struct Progress {
        int64_t playerId = 0;
        int percent = 0;
    };
    Task<std::vector<Progress>> ReportLoading(int percent);

    // The server lets the match begin once all have reported 100.
    bool HasStarted() const { return _hasStarted; }
    bool IsRunning() const { return _hasStarted || !_frames.empty(); }  // Perhaps without this player.

    void Update(double seconds) override;
    void Deliver(FrameSyncService& frames) override;
    void DeliverMessages(Commands& commands) override;
    void SendCommand(const SyncCommand& command) override;
    void SendRoomMessage(int64_t playerId, const SyncCommand& message) override;
    void RequestFrames(int first, int last) override;

private:
    // Frames that never came. They are asked for in pieces, and handed over when all are there.
    struct MissingFrames {
        int next, last;
        std::vector<FrameData> collected;
    };
    struct RoomMessage {
        int64_t playerId;
        SyncCommand message;
    };

    Task<> StayInRoom();
    Task<> LeaveItToOtherDevice();
    Task<bool> ConnectToKcp();
    Task<UdpAddress> FindBesideBackend(UdpAddress named);
    Task<bool> ConnectTo(UdpAddress address);
    Task<bool> EnterRoom();
    Task<> KeepRoomAlive();

    void SendCommands();
    void SendMessages();
    void AskForMissing();
    void TakeMissed(const std::vector<FrameData>& frames);

    Scope& _app;
    MainThread& _mainThread;
    KcpWebServices& _services;
    const RoomInfo _room;
    const int64_t _playerId;
    bool _isInRoom = false, _hasStarted = false;
    bool _isOver = false;       // The server no longer has the player in the match.
    bool _wasHere = false;      // The server has said that he plays it on this device.
    bool _isElsewhere = false;  // He has gone into the match from another device since.
    int _failedAttempts = 0;
    std::optional<UdpAddress> _address;  // At which the room server has answered.

    double _secondsSinceSending = 0;
    std::vector<SyncCommand> _commands;      // Not sent yet.
    std::vector<RoomMessage> _roomMessages;  // Neither.

    std::vector<FrameData> _frames;  // That have arrived.
    std::vector<SyncCommand> _playerMessages;
    std::optional<MissingFrames> _missing;
};
