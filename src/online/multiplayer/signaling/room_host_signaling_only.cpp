/*
 * Runs the host's side of connecting clients. Each join makes a peer connection with a data
 * channel and sends an offer; the client's answer and candidates come back through the signalling
 * events and reach the peer by client id. Once the channel opens, it is handed out through
 * OnClientConnected. _clientsMap owns peers and channels only while signalling lasts, so whoever
 * wants to keep a client afterwards must hold its channel.
 */
#include "online/multiplayer/signaling/room_host_signaling_only.h"

#include <utility>

#include "engine/base/log.h"

namespace {

bool IsBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

}  // namespace

RoomHostSignalingOnly::RoomHostSignalingOnly(PeerConnections& network, std::string signalingServer)
    : _network(network), _signaling(network), _signalingServer(std::move(signalingServer)) {
    _signaling.OnOpen.Listen(*this, [this] { OnConnected.Raise(); });
    _signaling.OnSignalingStop.Listen(*this, [this](const auto& reason) { stopSignaling(reason); });
    _signaling.OnRemoteJoin.Listen(*this, [this](const std::string& clientId) { AddClient(clientId); });
    _signaling.OnRemoteLeave.Listen(*this, [this](const std::string& clientId) { _clientsMap.erase(clientId); });
    _signaling.OnRemoteSDP.Listen(*this, [this](const RemoteSdp& sdp) {
        if (PeerConnection* peer = FindPeer(sdp.sender)) peer->SetRemoteDescription(sdp.description);
    });
    _signaling.OnRemoteIceCandidate.Listen(*this, [this](const RemoteIceCandidate& ice) {
        if (PeerConnection* peer = FindPeer(ice.sender)) peer->AddIceCandidate(ice.candidate);
    });
}

void RoomHostSignalingOnly::setTransportPolicy(bool relay) {
    _transportPolicy = relay ? IceTransportPolicy::Relay : IceTransportPolicy::All;
}

void RoomHostSignalingOnly::connectToRoom(std::string room, std::string clientId) {
    // Drops the previous room's clients and raises SignalingStopped without a reason, even on the
    // first connection.
    stopSignaling({});
    _signaling.Connect(_signalingServer, std::move(room), std::move(clientId), true);
}

void RoomHostSignalingOnly::disconnect() {
    // Must come before stopSignaling, which empties the map.
    for (const auto& [id, client] : _clientsMap) client.peer->Close();
    stopSignaling({});
}

void RoomHostSignalingOnly::stopAcceptingClients() { stopSignaling({}); }

void RoomHostSignalingOnly::stopSignaling(std::optional<SignalingStop> reason) {
    _signaling.Disconnect();
    _clientsMap.clear();
    // Raised last, so listeners find the socket gone and the map empty.
    SignalingStopped.Raise(reason);
}

void RoomHostSignalingOnly::AddClient(const std::string& clientId) {
    if (IsBlank(clientId)) return;
    // The first connection under an id stays untouched until that client leaves.
    if (_clientsMap.contains(clientId)) return LogInfo("duplicated client: {} joined", clientId);

    const auto peer = _network.MakePeerConnection(_transportPolicy);
    // `made` is only compared, never dereferenced. If a client leaves and joins again under the
    // same id, late candidates of the old peer are not sent as those of the new one. Capturing the
    // shared pointer would make the peer own itself through its listener.
    peer->OnIceCandidate.Listen(*this, [this, clientId, made = peer.get()](const IceCandidate& candidate) {
        const auto client = _clientsMap.find(clientId);
        if (client != _clientsMap.end() && client->second.peer.get() == made)
            _signaling.SendIceCandidate(candidate, clientId);
    });
    const auto channel = peer->CreateDataChannel("main", {});
    // A weak pointer, because a channel held by its own listener would never be freed.
    channel->OnOpen.Listen(*this, [this, clientId, opened = std::weak_ptr(channel)] {
        if (const auto open = opened.lock()) OnClientConnected.Raise({clientId, open});
    });
    // SendOffer looks for this entry once the offer is made, so it must exist before the call.
    _clientsMap[clientId] = {peer, channel};
    SendOffer(clientId, peer);
}

// Takes its arguments by value: the coroutine outlives the caller's references while it waits for
// the offer.
Task<> RoomHostSignalingOnly::SendOffer(std::string clientId, std::shared_ptr<PeerConnection> peer) {
    const SessionDescription offer = co_await peer->CreateOffer();
    const auto client = _clientsMap.find(clientId);
    if (client == _clientsMap.end() || client->second.peer != peer) co_return;  // This peer is no longer used.
    // Sent before the local description is set, because WebRTC starts gathering candidates then,
    // and these should follow the offer.
    _signaling.SendSDP(offer, clientId);
    peer->SetLocalDescription(offer);
}

// The pointer is borrowed from the map and is valid only while the client's entry exists. Null for
// an unknown id.
PeerConnection* RoomHostSignalingOnly::FindPeer(const std::string& clientId) const {
    const auto client = _clientsMap.find(clientId);
    if (client != _clientsMap.end()) return client->second.peer.get();
    IsBlank(clientId) ? LogInfo("empty clientId") : LogInfo("cannot find peer: {}", clientId);
    return nullptr;
}
