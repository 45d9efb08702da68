#pragma once

#include <map>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/base/scope.h"
#include "engine/net/udp_socket.h"
#include "engine/task/event.h"
#include "online/multiplayer/room_protocol.h"

class MainThread;
class ScaledTime;

struct RoomRefusal : std::runtime_error {
    explicit RoomRefusal(ErrorCode code) : std::runtime_error(EnumName(code)), code(code) {}
    ErrorCode code;
};

// The connection to a room server. It has its own thread. Events are raised on the main thread.
class KcpWebServices : public Owner {
public:
    // Uses the scope's ScaledTime if there is one, otherwise real time.
    explicit KcpWebServices(Scope& app);
    ~KcpWebServices();

    // Replaces an earlier connection. False if the server does not answer within three seconds.
    Task<bool> Start(UdpAddress server, int64_t playerId);
    void Close();

    // Throws RoomRefusal, MalformedMessage or TimeOutError.
    template <typename Reply, typename Message>
    Task<Reply> RpcCall(MessageKey key, Message message);

    // Without a connection, these messages are lost.
    template <typename Message>
    void Tell(MessageKey key, const Message& message);
    void SendSyncMessage(int64_t roomId, std::span<const SyncCommand> commands);
    void RequestGrabFrameSyncData(const RoomProtocol::FrameRequest& request);

    Event<> OnDisconnected;  // The server is lost. Not raised by Close.
    Event<> OnStartGame;
    Event<FrameData> OnFrame;
    Event<std::vector<FrameData>> OnMissedFrames;
    Event<SyncCommand> OnPlayerMessage;

    // In milliseconds; -1 without a connection, and before its first echo.
    int GetRtt() const;

private:
    using Bytes = std::vector<uint8_t>;
    using Answer = TaskAnswer<std::optional<Bytes>>;  // Nullopt when the connection ends.
    class Connection;

    Task<Bytes> Call(MessageKey key, Bytes body);
    int16_t TakeCallingTag();
    void Send(Bytes message);
    void Take(const Bytes& message);
    void TakePlayerMessage(std::span<const uint8_t> body);
    void TakeReply(const Bytes& message);

    MainThread& _mainThread;
    const ScaledTime& _time;
    std::unique_ptr<Connection> _connection;
    int16_t _callingTag = 0;
    std::map<int16_t, std::shared_ptr<Answer>> _waitingCalls;  // By tag.
};

template <typename Reply, typename Message>
Task<Reply> KcpWebServices::RpcCall(MessageKey key, Message message) {
    const Bytes reply = co_await Call(key, RoomProtocol::ToBody(message));
    co_return RoomProtocol::FromBody<Reply>(reply);
}

template <typename Message>
void KcpWebServices::Tell(MessageKey key, const Message& message) {
    Send(RoomProtocol::WriteTagged(key, TakeCallingTag(), RoomProtocol::ToBody(message)));
}
