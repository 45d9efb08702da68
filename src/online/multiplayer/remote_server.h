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

struct MatchLostArg {
    bool wasElsewhere = false;  // The player had entered the match from another device, where it may have ended.
};
// The server no longer has the player in the match. Raised each second, on the app's bus.
struct ON_MATCH_LOST : EventWith<MatchLostArg> {};

// The player has entered the match from another device. Raised each second, on the app's bus.
struct ON_MATCH_MOVED : EventWithout {};

// Connects an online match to its room, and reconnects after a lost connection. Commands wait meanwhile, and those that
// were lost are sent again.
class RemoteServer : public RoomLink, public Owner {
public:
    RemoteServer(Scope& app, RoomInfo room, int64_t playerId);
    ~RemoteServer() override;

    const RoomInfo& Room() const { return _room; }
    bool IsInRoom() const { return _isInRoom; }
    // Failed attempts to join the room since the player was last in it.
    int FailedAttempts() const { return _failedAttempts; }

    // How far a member has loaded the match.
    struct Progress {
        int64_t playerId = 0;
        int percent = 0;
    };
    // Sends the player's own progress and returns that of all members. Empty if the server does not answer.
    Task<std::vector<Progress>> ReportLoading(int percent);

    // Whether this player has loaded the match and it has begun. It may begin before a slow player has loaded it.
    bool HasStarted() const { return _hasStarted; }
    bool IsRunning() const { return _hasStarted || !_frames.empty(); }  // Whether the match has begun for any player.

    void Update(double seconds) override;
    void Deliver(FrameSyncService& frames) override;
    void DeliverMessages(Commands& commands) override;
    void SendCommand(const SyncCommand& command) override;
    void SendRoomMessage(int64_t playerId, const SyncCommand& message) override;
    void RequestFrames(int first, int last) override;

private:
    // Missing frames. They arrive in pieces and are delivered all together.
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
    Task<> CallBackend(int number);

    void SendCommands();
    void SendMessages();
    void ForgetReturned(const FrameData& frame);
    void AskForMissing();
    void TakeMissed(const std::vector<FrameData>& frames);

    Scope& _app;
    MainThread& _mainThread;
    KcpWebServices& _services;
    const RoomInfo _room;
    const int64_t _playerId;
    bool _isInRoom = false, _hasStarted = false;
    bool _isOver = false;       // The server no longer has the player in the match.
    bool _wasHere = false;      // The server has confirmed that the player is on this device.
    bool _isElsewhere = false;  // The player has since entered the match from another device.
    int _newestAnswer = 0;      // The number of the newest call that the backend has answered.
    int _failedAttempts = 0;
    std::optional<UdpAddress> _address;  // The address that worked last.

    double _secondsSinceSending = 0;
    std::vector<SyncCommand> _commands;      // Not back in a frame yet. The oldest first.
    size_t _sent = 0;                        // How many of them are sent.
    std::vector<RoomMessage> _roomMessages;  // Not sent yet.

    std::vector<FrameData> _frames;  // Received, but not delivered yet.
    bool _isUpToDate = false;        // Whether all frames are here since the player joined. Commands wait until then.
    std::vector<SyncCommand> _playerMessages;
    std::optional<MissingFrames> _missing;
};
