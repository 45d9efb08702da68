#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "online/multiplayer/signaling/peer_connections.h"

// The reason why signalling has ended. Not used by the game yet.
struct SignalingStop {
    std::string Message;
    int ErrorCode = 0;  // The socket's close code; 0 for another error.
};

struct RemoteSdp {
    std::string sender;
    SessionDescription description;
};
struct RemoteIceCandidate {
    std::string sender;
    IceCandidate candidate;
};

// One device's line to the signalling server, through which the members of a room find each other.
class SignalingChannel : public Owner {
public:
    explicit SignalingChannel(PeerConnections& network) : _network(network) {}

    // Joins a room, as its host or as a client of the host.
    void Connect(const std::string& server, std::string room, std::string clientId, bool isHost);
    void Disconnect();

    void SendSDP(const SessionDescription& desc, const std::string& targetClient);
    void SendIceCandidate(const IceCandidate& candidate, const std::string& targetClient);

    Event<> OnOpen;
    Event<std::optional<SignalingStop>> OnSignalingStop;
    Event<RemoteSdp> OnRemoteSDP;
    Event<RemoteIceCandidate> OnRemoteIceCandidate;
    Event<std::string> OnRemoteJoin;
    Event<std::string> OnRemoteLeave;

private:
    void Register();
    void Receive(const std::string& text);
    void ReceiveMessage(const SDPMessage& message);
    void Stop(std::optional<SignalingStop> reason);
    void Send(std::string text, const char* failure);

    PeerConnections& _network;
    std::unique_ptr<WebSocket> _socket;  // May be destroyed during its own events.
    std::string _roomId, _clientId;
    bool _isHost = false;
};
