/*
 * Carries signalling messages as JSON over one WebSocket. Connect opens the socket, the device
 * registers itself once it is open, and incoming texts become join, leave, description and
 * candidate events. Socket errors, closes and a description of the wrong kind all end in Stop,
 * which drops the socket and then tells the listeners.
 */
#include "online/multiplayer/signaling/signaling_channel.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/record/json.h"

void SignalingChannel::Connect(const std::string& server, std::string room, std::string clientId, bool isHost) {
    Disconnect();
    // The identity and role are stored before the socket exists, since its events read them.
    _roomId = std::move(room);
    _clientId = std::move(clientId);
    _isHost = isHost;
    _socket = _network.Connect(server);
    _socket->OnOpen.Listen(*this, [this] { Register(); });
    _socket->OnMessage.Listen(*this, [this](const std::string& text) { Receive(text); });
    _socket->OnError.Listen(*this, [this](const std::string& reason) {
        LogInfo("Signaling error: reason: {}", reason);
        // The reason is copied into a SignalingStop first, since Stop destroys the socket whose
        // event is still running.
        Stop(SignalingStop{reason});
    });
    _socket->OnClose.Listen(*this, [this](const WebSocketClose& close) {
        LogInfo("Signaling closed: reason: {}", close.reason);
        // WebSocket close codes start at 1000. A close with 1006 passes on its reason and code,
        // while one with 0 is reported without a reason.
        Stop(close.code >= 1000 ? std::optional(SignalingStop{close.reason, close.code}) : std::nullopt);
    });
}

// Raises no OnSignalingStop, unlike Stop. Does nothing if there is no socket.
void SignalingChannel::Disconnect() { _socket.reset(); }

void SignalingChannel::Register() {
    // Registration goes out before OnOpen is raised, so whatever listeners send comes after it.
    Send(WriteJson(RegisterMessage{.RoomId = _roomId, .ClientId = _clientId, .IsHost = _isHost}, SignalingJson),
         "failed to send message");
    OnOpen.Raise();
}

void SignalingChannel::SendSDP(const SessionDescription& desc, const std::string& targetClient) {
    Send(WriteJson(SDPMessage{.ClientId = targetClient, .Desc = desc}, SignalingJson),
         "failed to send session description");
}

void SignalingChannel::SendIceCandidate(const IceCandidate& candidate, const std::string& targetClient) {
    Send(WriteJson(SDPMessage{.ClientId = targetClient, .Candidate = candidate}, SignalingJson),
         "failed to send candidate");
}

// Without an open socket the text is dropped, neither queued nor logged. `failure` is kept as a
// bare pointer until the callback runs, so it must be a string literal or live as long.
void SignalingChannel::Send(std::string text, const char* failure) {
    if (!_socket || !_socket->IsOpen()) return;
    _socket->Send(std::move(text), [failure](bool wasSent) {
        if (!wasSent) LogInfo("{}", failure);
    });
}

void SignalingChannel::Receive(const std::string& text) {
    try {
        // Read first for its Type alone; a "msg" text is then read a second time as an SDPMessage.
        // Unreadable text is logged and the channel stays open.
        MemberChangeMessage change;
        ReadJson(text, change, SignalingJson);
        if (change.Type == "join") {
            OnRemoteJoin.Raise(change.ClientId);
        } else if (change.Type == "leave") {
            OnRemoteLeave.Raise(change.ClientId);
        } else if (change.Type == "msg") {
            SDPMessage message;
            ReadJson(text, message, SignalingJson);
            ReceiveMessage(message);
        } else {
            LogInfo("unknown message: {}", text);
        }
    } catch (const JsonError& error) {
        LogInfo("unreadable message: {}", error.what());
    }
}

void SignalingChannel::ReceiveMessage(const SDPMessage& message) {
    if (message.Desc) {
        // The type arrives as a number, which may lie outside the enum. Returning here also skips
        // a candidate in the same message.
        if (message.Desc->Type < SdpType::Offer || message.Desc->Type > SdpType::Rollback)
            return LogInfo("unreadable message: there is no such session description");
        // The host makes the offers and clients answer them, so a host refuses an offer and a
        // client refuses an answer. Either one ends signalling.
        const SdpType wrong = _isHost ? SdpType::Offer : SdpType::Answer;
        if (message.Desc->Type == wrong) return Stop(SignalingStop{"Invalid sdp message received"});
        OnRemoteSDP.Raise({message.ClientId, *message.Desc});
    }
    // Comes after the description, because WebRTC accepts candidates only once the remote
    // description is set.
    if (message.Candidate) OnRemoteIceCandidate.Raise({message.ClientId, *message.Candidate});
}

void SignalingChannel::Stop(std::optional<SignalingStop> reason) {
    // The old socket goes first, so a listener that calls Connect does not lose its new one.
    Disconnect();
    OnSignalingStop.Raise(reason);
}
