/*
 * Runs a KCP session with a room server on its own thread and offers calls and events on the main
 * thread. Outgoing messages go through a locked queue to that thread, which sends them, beats and
 * reads datagrams. Received messages other than heartbeats are posted to the main thread, where
 * Take raises an event or hands a reply to the waiting Call with the same tag. Start closes an
 * earlier connection first. Close joins the thread and ends the waiting calls, and it also runs
 * when the server is lost.
 */
#include "online/multiplayer/kcp_web_services.h"

#include <array>
#include <atomic>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/base/log.h"
#include "engine/net/kcp_session.h"
#include "engine/task/main_thread.h"
#include "engine/task/waiting.h"
#include "engine/time/scaled_time.h"
#include "engine/time/wall_clock.h"
#include "online/multiplayer/connection_pulse.h"
#include "online/multiplayer/messages.pb.h"

namespace {

constexpr double LostDuration = 5;  // Seconds that a call waits for its reply.
constexpr int16_t LastTag = 32766;

const ScaledTime& TimeOf(const Scope& app) {
    // Static, because the function returns a reference that must stay valid after it returns.
    static const ScaledTime RealTime;
    const auto* given = app.Find<ScaledTime>();
    return given ? *given : RealTime;
}

}  // namespace

// The session with its socket and thread. Created and destroyed on the main thread.
class KcpWebServices::Connection {
public:
    Connection(KcpWebServices& services, UdpAddress server, int64_t playerId)
        : _services(services),
          _server(server),
          _session(uint32_t(MemberNumber(playerId)), [this](auto datagram) { _socket.Send(_server, datagram); }),
          _thread([this] { Run(); }) {}

    // The flag is set before Wake, so that the thread sees it when its wait ends. After join, the
    // thread no longer uses the members that are about to be destroyed.
    ~Connection() {
        _isClosing = true;
        _socket.Wake();
        _thread.join();
        // Without this, a caller of Start would wait forever if the connection closed before the
        // first echo. Answers still posted by the thread do not run any more, because _life has
        // expired by then.
        if (!_hasAnswered->Done()) Answer(false);
        LogInfo("old kcp stop finished!");
    }

    void Send(Bytes message) {
        {
            const std::lock_guard lock(_mutex);
            _outgoing.push_back(std::move(message));
        }
        // Ends the thread's current wait, so the message goes out now. The lock is already
        // released, so the thread does not have to wait for it.
        _socket.Wake();
    }

    Task<bool> HasAnswered() const { return Task<bool>(_hasAnswered); }
    int RoundTrip() const { return _roundTrip; }

private:
    void Run() {
        // The session runs on scaled time but the socket waits in real time, so the wait shrinks
        // as the speed grows: at speed 2 it is half of UpdateInterval. The minimum of 1 keeps the
        // loop from spinning without a pause.
        const int wait = std::max(1, int(KcpSession::UpdateInterval / _services._time.Speed()));
        while (!_isClosing && KeepBeating()) {
            // An exception that leaves a thread's function terminates the program, so it is caught
            // and logged here.
            Guard([this] { SendOutgoing(); });
            _session.Update(uint32_t(Now()));
            _socket.Wait(wait);
            ReceiveDatagrams();
        }
    }

    // Sends a heartbeat when it is due. False once the connection is over.
    bool KeepBeating() {
        switch (_pulse.Next(Now())) {
            case ConnectionPulse::Step::Wait:
                return true;
            case ConnectionPulse::Step::Beat:
                // The beat carries its own send time, which TakeMessage reads from the echo. No
                // list of sent beats is needed.
                _session.Send(RoomProtocol::WriteHeartBeat(Now()), uint32_t(Now()));
                return true;
            case ConnectionPulse::Step::NobodyAnswers:
                // Posted, because Start's task must be finished on the main thread. Returning
                // false ends only the thread's loop; the object remains until Close.
                Post([this] { Answer(false); });
                return false;
            case ConnectionPulse::Step::ServerIsLost:
                LogWarning("Disconnected!!!!!!");
                // Captures the services instead of `this`, because Close destroys this connection
                // before the event is raised.
                Post([&services = _services] {
                    services.Close();
                    services.OnDisconnected.Raise();
                });
                return false;
        }
        return false;
    }

    void SendOutgoing() {
        std::vector<Bytes> messages;
        {
            const std::lock_guard lock(_mutex);
            // Takes the whole queue at once, so the lock is not held while the session works and
            // Send is not held up on the main thread.
            messages.swap(_outgoing);
        }
        for (const Bytes& message : messages) _session.Send(message, uint32_t(Now()));
    }

    void ReceiveDatagrams() {
        std::array<uint8_t, 2048> buffer;
        // A KCP message can span several datagrams, so all that have arrived are read before
        // messages are taken out.
        while (const auto received = _socket.Receive(buffer)) {
            if (received->from == _server) _session.Receive(received->datagram, uint32_t(Now()));
        }
        while (std::optional<Bytes> message = _session.NextMessage()) {
            // Each message has its own guard, so after a malformed one the next ones still get
            // through.
            Guard([&] { TakeMessage(std::move(*message)); });
        }
    }

    void TakeMessage(Bytes message) {
        // Echoes are timed on this thread, so a busy main thread does not lengthen the round trip.
        // Other messages are posted with a guard of their own, because the guard around
        // TakeMessage has ended when the action runs.
        if (RoomProtocol::ReadKey(message) != MessageKey::HEART_BEAT)
            return Post([this, message = std::move(message)] { Guard([&] { _services.Take(message); }); });
        const bool isFirst = _pulse.TakeEcho(RoomProtocol::ReadHeartBeat(message), Now());
        _roundTrip = _pulse.AverageRoundTrip();
        if (isFirst) Post([this] { Answer(true); });
    }

    void Answer(bool isThere) {
        _hasAnswered->value = isThere;
        TaskState::Finish(_hasAnswered);
    }

    // Logs the action's exceptions instead of passing them on.
    template <typename Action>
    static void Guard(Action action) {
        try {
            action();
        } catch (const std::exception& error) {
            LogWarning("kcp exception: {}", error.what());
        }
    }

    // Runs the action on the main thread, unless the connection has ended by then.
    void Post(std::function<void()> action) {
        // The check runs on the main thread, where the connection is also destroyed, so the
        // connection cannot end between the check and the action.
        _services._mainThread.Post([life = std::weak_ptr(_life), action = std::move(action)] {
            if (!life.expired()) action();
        });
    }

    // Unix time in milliseconds. Unaffected if the device's clock is changed meanwhile.
    int64_t Now() const { return _startDate + int64_t(1000 * (_services._time.Seconds() - _startTime)); }

    KcpWebServices& _services;
    const UdpAddress _server;
    const UdpSocket _socket;
    // Now adds the scaled time since _startTime to this date. With a date of 1000000 and 2.5
    // seconds passed, it returns 1002500.
    const int64_t _startDate = WallClock().UtcNow().UnixMilliseconds();
    const double _startTime = _services._time.Seconds();
    KcpSession _session;
    // Must be declared after _startDate, which it starts from.
    ConnectionPulse _pulse{_startDate};
    std::shared_ptr<TaskAnswer<bool>> _hasAnswered = std::make_shared<TaskAnswer<bool>>();
    // Its value has no meaning. Post watches it through a weak pointer that expires with the
    // connection.
    const std::shared_ptr<bool> _life = std::make_shared<bool>();
    // Atomic, because the thread writes it while GetRtt reads it on the main thread.
    std::atomic<int> _roundTrip = -1;
    std::atomic<bool> _isClosing = false;
    std::mutex _mutex;  // Guards _outgoing.
    std::vector<Bytes> _outgoing;
    std::thread _thread;  // The last member, because it uses all the others.
};

KcpWebServices::KcpWebServices(Scope& app) : _mainThread(app.Need<MainThread>()), _time(TimeOf(app)) {}

// Defined here because Connection must be a complete type when its owner is destroyed.
KcpWebServices::~KcpWebServices() = default;

Task<bool> KcpWebServices::Start(UdpAddress server, int64_t playerId) {
    Close();
    _connection = std::make_unique<Connection>(*this, server, playerId);
    // The task gives true at the first echo, and false if none comes within FirstEchoTime or the
    // connection closes earlier.
    return _connection->HasAnswered();
}

void KcpWebServices::Close() {
    _connection.reset();
    _callingTag = 0;
    // The exchange empties the map first, because a finished call may resume and begin another
    // call, which would change the map during the loop.
    for (auto& [tag, call] : std::exchange(_waitingCalls, {})) {
        // Sets the outer optional but leaves the inner one empty, which Call turns into a
        // TimeOutError.
        call->value.emplace();
        TaskState::Finish(std::move(call));
    }
}

void KcpWebServices::SendSyncMessage(int64_t roomId, std::span<const SyncCommand> commands) {
    Send(RoomProtocol::WriteUpload(roomId, commands));
}

void KcpWebServices::RequestGrabFrameSyncData(const RoomProtocol::FrameRequest& request) {
    Send(RoomProtocol::WriteFrameRequest(request));
}

int KcpWebServices::GetRtt() const { return _connection ? _connection->RoundTrip() : -1; }

Task<KcpWebServices::Bytes> KcpWebServices::Call(MessageKey key, Bytes body) {
    // Replies are matched by tag, so a tag must not be reused while its call still waits. The tags
    // repeat after 32767 calls.
    if (_waitingCalls.contains(_callingTag)) throw std::runtime_error("calling tag loop error!");
    const int16_t tag = TakeCallingTag();
    const auto answer = std::make_shared<Answer>();
    // Without a connection nothing is sent, and the check below throws TimeOutError without
    // waiting.
    if (_connection) {
        _waitingCalls[tag] = answer;
        Send(RoomProtocol::WriteTagged(key, tag, body));
        const Task<std::optional<Bytes>> reply(answer);
        co_await AnyOf(reply, _mainThread.Delay(LostDuration));
        const auto waiting = _waitingCalls.find(tag);
        // TakeReply or Close may have removed the entry already. Close also restarts the tags at
        // 0, so the same tag may now belong to a newer call, and comparing the answers keeps that
        // call's entry.
        if (waiting != _waitingCalls.end() && waiting->second == answer) _waitingCalls.erase(waiting);
    }
    // The outer value is missing if no reply came within LostDuration, and the inner one if Close
    // ended the call.
    if (!answer->value || !*answer->value) throw TimeOutError();
    const RoomProtocol::TaggedMessage reply = RoomProtocol::ReadTagged(**answer->value);
    if (reply.key == MessageKey::RPC_ERROR_CALL)
        throw RoomRefusal(ErrorCode(RoomProtocol::FromBody<room_protocol::WrongCallRet>(reply.body).errorcode()));
    co_return Bytes(reply.body.begin(), reply.body.end());
}

int16_t KcpWebServices::TakeCallingTag() {
    // Returns the current tag and advances the counter: 5 is followed by 6, and 32766 by 0, so it
    // stays within int16_t and is not negative.
    return std::exchange(_callingTag, _callingTag == LastTag ? int16_t(0) : int16_t(_callingTag + 1));
}

void KcpWebServices::Send(Bytes message) {
    // Without a connection the message is dropped, not kept for a later Start.
    if (_connection)
        _connection->Send(std::move(message));
    else
        LogWarning("Client not start yet!");
}

void KcpWebServices::Take(const Bytes& message) {
    switch (RoomProtocol::ReadKey(message)) {
        case MessageKey::FRAME_SYNC:
            return OnFrame.Raise(RoomProtocol::ReadFrame(message));
        case MessageKey::GRAB_FRAME_SYNC_DATA_PARTS:
            return OnMissedFrames.Raise(RoomProtocol::ReadFrames(message));
        case MessageKey::START_GAME:
            return OnStartGame.Raise();
        case MessageKey::ON_PLAYER_MSG:
            return TakePlayerMessage(RoomProtocol::ReadTagged(message).body);
        // A key without a case of its own is treated as the reply to a Call.
        default:
            return TakeReply(message);
    }
}

void KcpWebServices::TakePlayerMessage(std::span<const uint8_t> body) {
    constexpr int NumberSize = 4;
    // Keeps its own copy of the text, because `begin` and the span below point into it.
    const std::string bytes = RoomProtocol::FromBody<room_protocol::OnPlayerMsgArg>(body).msg();
    const auto* begin = reinterpret_cast<const uint8_t*>(bytes.data());
    const std::optional<SyncCommand> told = FromWire({begin, bytes.size()}, NumberSize);
    // Ends in the guard around Take, which logs it, so OnPlayerMessage is not raised.
    if (!told) throw MalformedMessage("a player's message has no number");
    OnPlayerMessage.Raise(*told);
}

// Hands a reply to the call that waits for it. Drops a reply that comes too late.
void KcpWebServices::TakeReply(const Bytes& message) {
    const auto call = _waitingCalls.find(RoomProtocol::ReadTagged(message).tag);
    if (call == _waitingCalls.end()) return;
    // The answer is moved out and its entry erased before the call is finished, because the
    // resumed call may change the map.
    std::shared_ptr<Answer> answer = std::move(call->second);
    _waitingCalls.erase(call);
    answer->value.emplace(message);
    TaskState::Finish(std::move(answer));
}
