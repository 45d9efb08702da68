#include "online/multiplayer/remote_server.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/net/host_lookup.h"
#include "engine/task/main_thread.h"
#include "engine/task/waiting.h"
#include "online/backend/game_match_client.h"
#include "online/backend/server_utils.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/messages.pb.h"
#include "online/platform/http/no_main_thread_runner.h"
#include "online/services/service_settings.h"
#include "sim/commands/commands.h"

namespace {

constexpr double UpdateInterval = 0.1;  // Seconds between two uploads of commands.
constexpr double PauseAfterFailure = 2;
constexpr size_t LargestUpload = 16 * 1024;

}  // namespace

RemoteServer::RemoteServer(Scope& app, RoomInfo room, int64_t playerId)
    : _app(app),
      _mainThread(app.Need<MainThread>()),
      _services(app.Need<KcpWebServices>()),
      _room(std::move(room)),
      _playerId(playerId) {
    _services.OnStartGame.Listen(*this, [this] { _hasStarted = true; });
    _services.OnFrame.Listen(*this, [this](const FrameData& frame) { _frames.push_back(frame); });
    _services.OnMissedFrames.Listen(*this, [this](const std::vector<FrameData>& frames) { TakeMissed(frames); });
    _services.OnPlayerMessage.Listen(*this, [this](const SyncCommand& message) { _playerMessages.push_back(message); });
    StayInRoom();
    KeepRoomAlive();
}

// Closes the connection first, while this object's tasks can still catch the resulting errors.
RemoteServer::~RemoteServer() {
    _services.Close();
    EndOwned();
    _services.Close();  // A task may have tried the next address.
}

// Joining

Task<> RemoteServer::StayInRoom() {
    while (!_isOver) {
        const bool isThere = co_await ConnectToKcp();
        if (isThere) {
            LogInfo("FRAME_SYNC_SERVICE: joined room");
            _isInRoom = true;
            _isUpToDate = false;
            _frames.clear();  // Those of the old connection are fetched again, with all that are missing.
            _failedAttempts = 0;
            AskForMissing();
            co_await _services.OnDisconnected.Next();
            _isInRoom = false;
        } else if (!_isOver) {
            ++_failedAttempts;  // After a few failures, the loading scene gives up.
            co_await _mainThread.Delay(PauseAfterFailure);
        }
        co_await LeaveItToOtherDevice();
        LogInfo("FRAME_SYNC_SERVICE: try reconnecting");
    }
}

// Waits while the match is on the player's other device. Joining would disconnect that device.
Task<> RemoteServer::LeaveItToOtherDevice() {
    for (; _isElsewhere && !_isOver; co_await _mainThread.Delay(1)) _app.Need<EventBus>().Dispatch<ON_MATCH_MOVED>();
}

// Tries up to two addresses of the room server.
Task<bool> RemoteServer::ConnectToKcp() {
    const std::optional<UdpAddress> named = UdpAddress::Parse(_room.TurnUrl);
    if (!named) co_return false;
    const UdpAddress first = _address.value_or(*named);
    const bool isThere = co_await ConnectTo(first);
    if (isThere) co_return true;
    // If the server's own address has just failed, tries the backend's host instead.
    const UdpAddress next = first == *named ? co_await FindBesideBackend(*named) : *named;
    if (next == first) co_return false;
    co_return co_await ConnectTo(next);
}

// Returns the backend's IP address with the port of `named`, or `named` itself if no address is found in three seconds.
Task<UdpAddress> RemoteServer::FindBesideBackend(UdpAddress named) {
    constexpr double LongestLookup = 3;
    const auto* client = _app.Find<GameMatchClient>();
    if (!client) co_return named;
    NoMainThreadRunner thread(_mainThread);
    thread.Init();
    const auto findHosts = [host = client->Http().Origin().host] { return FindHosts(host); };
    const Task<std::vector<uint32_t>> lookup = thread.RunAsync(findHosts);
    co_await AnyOf(lookup, _mainThread.Delay(LongestLookup));
    if (lookup.Done() && !lookup.Answer().empty()) named.host = lookup.Answer().front();
    co_return named;
}

// Connects and enters the room. Never throws, even after a malformed reply.
Task<bool> RemoteServer::ConnectTo(UdpAddress address) {
    try {
        const bool isThere = co_await _services.Start(address, _playerId);
        const bool hasEntered = isThere && co_await EnterRoom();
        if (hasEntered) _address = address;
        if (!isThere) LogWarning("connecting failed!");
        co_return hasEntered;
    } catch (const std::exception& error) {
        LogWarning("KCP Enter Room Rpc Call Error: {}", error.what());
    }
    co_return false;
}

Task<bool> RemoteServer::EnterRoom() {
    using namespace room_protocol;
    VerifyPass pass;
    pass.set_token(_app.Find<ServiceSettings>() ? _app.Need<ServiceSettings>().roomToken : ServiceSettings().roomToken);
    const auto verified = co_await _services.RpcCall<VerifyPassRet>(MessageKey::VERIFY_TOKEN, pass);
    if (const auto error = ErrorCode(verified.errorcode()); error != ErrorCode::SUCCESS) {
        LogWarning("KCP Server Verify Error: {}", EnumName(error));
        co_return false;
    }
    room_protocol::EnterRoom room;
    room.set_roomid(_room.RoomId);
    room.set_roommembercount(int(_room.PlayerList.size()));
    const auto entered = co_await _services.RpcCall<EnterRoomRet>(MessageKey::ENTER_ROOM, room);
    if (const auto error = ErrorCode(entered.errorcode()); error != ErrorCode::SUCCESS) {
        LogWarning("Enter Room Failed: {}", EnumName(error));
        co_return false;
    }
    co_return true;
}

// Calls the backend each second, because the player can rejoin only from the address of his last call. Does not wait
// for the answers: after a change of his address, calls over old connections are never answered.
Task<> RemoteServer::KeepRoomAlive() {
    for (int number = 1; _app.Find<GameMatchClient>() && !_isOver; ++number) {
        co_await _mainThread.Delay(1);
        CallBackend(number);
    }
    for (const auto* events = _app.Find<EventBus>(); events && _isOver; co_await _mainThread.Delay(1))
        events->Ask<ON_MATCH_LOST>({_isElsewhere});  // Repeated, because the match's screen may not be open yet.
}

Task<> RemoteServer::CallBackend(int number) {
    const auto beat = co_await _app.Need<ServerUtils>().ToCommonObservable(
        _app.Need<GameMatchClient>().HeartBeatAsync(_room.RoomId), Hints::Hidden);
    // The reply is true if the player is on this device. Some servers always send false.
    if (beat.Succeeded() && number > _newestAnswer) {
        _newestAnswer = number;
        _isElsewhere = _wasHere && !beat.reply;
        _wasHere |= beat.reply;
    }
    // Before the match starts, only the loading scene can give it up.
    _isOver |= _hasStarted && beat.error == ErrorKind::NO_ROOM;
    if (!beat.Succeeded() && !_isOver) LogWarning("The room's heartbeat failed: {}", EnumName(beat.error));
}

Task<std::vector<RemoteServer::Progress>> RemoteServer::ReportLoading(int percent) {
    std::vector<Progress> members;
    if (!_isInRoom) co_return members;
    room_protocol::LoadingReport report;
    report.set_progress(percent);
    try {
        const auto loaded =
            co_await _services.RpcCall<room_protocol::LoadingReportRet>(MessageKey::LOADING_REPORT, report);
        for (int i = 0; i < std::min(loaded.userlist_size(), loaded.progresslist_size()); ++i)
            members.push_back({PlayerOfMember(loaded.userlist(i)), loaded.progresslist(i)});
    } catch (const TimeOutError&) {  // The next report may be answered.
    } catch (const std::exception&) {
        LogWarning("rpc call error!");
    }
    co_return members;
}

// Sending

void RemoteServer::Update(double seconds) {
    _secondsSinceSending += seconds;
    if (!_isInRoom || _secondsSinceSending < UpdateInterval) return;
    _secondsSinceSending = 0;
    SendCommands();
    SendMessages();
}

void RemoteServer::SendCommands() {
    while (_isUpToDate && _sent < _commands.size()) {
        const size_t first = _sent;
        for (size_t size = 0; _sent < _commands.size() && size < LargestUpload; ++_sent)
            size += RoomProtocol::SizeOf(_commands[_sent]);
        _services.SendSyncMessage(_room.RoomId, std::span(_commands).subspan(first, _sent - first));
    }
}

void RemoteServer::SendMessages() {
    constexpr int NumberSize = 4;
    for (const auto& [playerId, message] : std::exchange(_roomMessages, {})) {
        const std::vector<uint8_t> bytes = ToWire(message, NumberSize);
        room_protocol::RoomMessageArg argument;
        argument.set_toplayerid(playerId < 0 ? AllMembers : MemberNumber(playerId));
        argument.set_msg(bytes.data(), bytes.size());
        _services.Tell(MessageKey::SEND_ROOM_MSG, argument);
    }
}

void RemoteServer::SendCommand(const SyncCommand& command) {
    if (command.args.size() < LargestUpload)
        _commands.push_back(command);
    else
        LogError("{} is too long for a frame", ToString(command.message));
}

void RemoteServer::SendRoomMessage(int64_t playerId, const SyncCommand& message) {
    _roomMessages.push_back({playerId, message});
}

// Receiving

void RemoteServer::Deliver(FrameSyncService& frames) {
    std::vector<FrameData> arrived = std::exchange(_frames, {});
    for (FrameData& frame : arrived) {
        ForgetReturned(frame);
        frames.ReceiveFrame(std::move(frame));
    }
    if (_missing && _missing->next > _missing->last) {
        std::vector<FrameData> missed = std::move(_missing->collected);
        _missing.reset();  // Reset first, because the frames may lead to another request.
        for (const FrameData& frame : missed) ForgetReturned(frame);
        frames.ReceiveMissedFrames(std::move(missed));
    }
    // Commands that no frame has brought back were lost with the old connection. Sends them again.
    if (!arrived.empty() && !_missing && !std::exchange(_isUpToDate, true)) _sent = 0;
}

// Forgets the player's commands in this frame. The server keeps their order, so it has refused any older ones.
void RemoteServer::ForgetReturned(const FrameData& frame) {
    for (const SyncCommand& command : frame.syncCommands) {
        const auto end = _commands.begin() + ptrdiff_t(_sent), own = std::find(_commands.begin(), end, command);
        if (own == end) continue;
        _sent -= size_t(own + 1 - _commands.begin());
        _commands.erase(_commands.begin(), own + 1);
    }
}

void RemoteServer::DeliverMessages(Commands& commands) {
    for (const SyncCommand& message : std::exchange(_playerMessages, {})) commands.ReceiveRoomMessage(message);
}

void RemoteServer::RequestFrames(int first, int last) {
    _missing = {first, last, {}};
    AskForMissing();
}

void RemoteServer::AskForMissing() {
    if (_isInRoom && _missing && _missing->next <= _missing->last)
        _services.RequestGrabFrameSyncData({_room.RoomId, _missing->next, _missing->last});
}

// Adds the next missing frames from the server. The server may leave out frames without commands.
void RemoteServer::TakeMissed(const std::vector<FrameData>& frames) {
    if (!_missing) return;
    for (const FrameData& frame : frames) {
        if (frame.frameIndex >= _missing->next && frame.frameIndex <= _missing->last)
            _missing->collected.push_back(frame);
    }
    const int covered = frames.empty() ? _missing->last : std::min(frames.back().frameIndex, _missing->last);
    _missing->next = std::max(_missing->next, covered + 1);
    AskForMissing();
}
