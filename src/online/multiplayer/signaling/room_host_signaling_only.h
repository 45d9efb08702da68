#pragma once

#include <map>

#include "online/multiplayer/signaling/signaling_channel.h"

struct ConnectedClient {
    std::string clientId;
    std::shared_ptr<DataChannel> channel;
};

// Not used by the game yet. Lets this device be the host of a room.
class RoomHostSignalingOnly : public Owner {
public:
    RoomHostSignalingOnly(PeerConnections& network, std::string signalingServer);

    void setTransportPolicy(bool relay);  // For clients who join from now on.
    void connectToRoom(std::string room, std::string clientId);
    void disconnect();
    void stopAcceptingClients();  // Connected clients stay as long as the caller keeps their channels.

    Event<ConnectedClient> OnClientConnected;
    Event<> OnConnected;
    Event<std::optional<SignalingStop>> SignalingStopped;

private:
    struct Client {
        std::shared_ptr<PeerConnection> peer;
        std::shared_ptr<DataChannel> channel;
    };

    void stopSignaling(std::optional<SignalingStop> reason);
    void AddClient(const std::string& clientId);
    Task<> SendOffer(std::string clientId, std::shared_ptr<PeerConnection> peer);
    PeerConnection* FindPeer(const std::string& clientId) const;

    PeerConnections& _network;
    SignalingChannel _signaling;
    const std::string _signalingServer;
    std::map<std::string, Client> _clientsMap;
    IceTransportPolicy _transportPolicy = IceTransportPolicy::All;
};
