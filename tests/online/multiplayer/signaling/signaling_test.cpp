#include <gmock/gmock.h>

#include "engine/record/json.h"
#include "engine/task/main_thread.h"
#include "online/multiplayer/signaling/room_host_signaling_only.h"

namespace signaling_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Channel : DataChannel {
    void Send(std::string) override {}
};

struct Peer : PeerConnection {
    explicit Peer(IceTransportPolicy policy) : policy(policy) {}

    void Close() override { isClosed = true; }
    std::shared_ptr<DataChannel> CreateDataChannel(std::string_view label, DataChannelInit init) override {
        EXPECT_TRUE(label == "main" && init.ordered && init.maxRetransmits == -1);
        return channel = std::make_shared<Channel>();
    }
    Task<SessionDescription> CreateOffer() override { co_return SessionDescription{SdpType::Offer, "an offer"}; }
    Task<SessionDescription> CreateAnswer() override { co_return SessionDescription{SdpType::Answer, "an answer"}; }
    void SetLocalDescription(const SessionDescription& description) override {
        told.push_back("own " + description.Sdp);
    }
    void SetRemoteDescription(const SessionDescription& description) override { told.push_back(description.Sdp); }
    void AddIceCandidate(const IceCandidate& candidate) override { told.push_back(candidate.Candidate); }

    const IceTransportPolicy policy;
    bool isClosed = false;
    std::shared_ptr<Channel> channel;
    std::vector<std::string> told;
};

// Plays the signalling server. Keeps the sent messages and the peer connections.
struct Network : PeerConnections {
    struct Socket : WebSocket {
        explicit Socket(Network& network) : network(network) { ++network.openSockets; }
        ~Socket() override { --network.openSockets; }
        bool IsOpen() const override { return isOpen; }
        void Send(std::string text, std::function<void(bool)> back) override {
            network.sent.push_back(std::move(text));
            back(true);
        }
        Network& network;
        bool isOpen = false;
    };

    std::unique_ptr<WebSocket> Connect(const std::string&) override {
        auto made = std::make_unique<Socket>(*this);
        socket = made.get();
        return made;
    }
    std::shared_ptr<PeerConnection> MakePeerConnection(IceTransportPolicy policy) override {
        peers.push_back(std::make_shared<Peer>(policy));
        return peers.back();
    }

    void Open() {
        socket->isOpen = true;
        socket->OnOpen.Raise();
    }
    void Say(const std::string& text) { socket->OnMessage.Raise(text); }

    Socket* socket = nullptr;
    int openSockets = 0;
    std::vector<std::string> sent;
    std::vector<std::shared_ptr<Peer>> peers;
};

struct Signaling : testing::Test, Owner {
    Signaling() {
        host.OnClientConnected.Listen(*this,
                                      [this](const ConnectedClient& client) { connected.push_back(client.clientId); });
        host.SignalingStopped.Listen(*this,
                                     [this](const auto& reason) { stops.push_back(reason ? reason->ErrorCode : -1); });
        host.connectToRoom("hall", "me");
        network.Open();
        stops.clear();
    }

    Network network;
    RoomHostSignalingOnly host{network, "ws://server"};
    std::vector<std::string> connected;
    std::vector<int> stops;
};

TEST_F(Signaling, ConnectsWhoeverJoins) {
    EXPECT_THAT(network.sent, ElementsAre(R"({"type":"register","roomId":"hall","clientId":"me","isHost":true})"));
    network.Say(R"({"type":"join","clientId":"ann"})");
    EXPECT_EQ(network.sent.back(),
              R"({"type":"msg","clientId":"ann","desc":{"type":0,"sdp":"an offer"},"candidate":null})");
    network.peers[0]->OnIceCandidate.Raise(IceCandidate{"here", "0", 0});
    EXPECT_THAT(network.sent.back(), HasSubstr(R"("candidate":{"candidate":"here","sdpMid":"0","sdpMLineIndex":0})"));

    network.Say(R"({"type":"msg","clientId":"ann","desc":{"type":2,"sdp":"an answer"},"candidate":null})");
    network.Say(
        R"({"type":"msg","clientId":"ann","desc":null,"candidate":{"candidate":"there","sdpMid":"0","sdpMLineIndex":null}})");
    EXPECT_THAT(network.peers[0]->told, ElementsAre("own an offer", "an answer", "there"));
    network.peers[0]->channel->OnOpen.Raise();
    EXPECT_THAT(connected, ElementsAre("ann"));

    host.setTransportPolicy(true);
    network.Say(R"({"type":"join","clientId":"bob"})");
    EXPECT_EQ(network.peers[0]->policy, IceTransportPolicy::All);
    EXPECT_EQ(network.peers[1]->policy, IceTransportPolicy::Relay);
}

TEST_F(Signaling, ANewPeerForWhoeverComesAgain) {
    network.Say(R"({"type":"join","clientId":"ann"})");
    network.Say(R"({"type":"join","clientId":"ann"})");
    network.Say(R"({"type":"join","clientId":" "})");
    EXPECT_EQ(network.peers.size(), 1u);
    network.Say(R"({"type":"leave","clientId":"ann"})");
    EXPECT_EQ(network.peers[0].use_count(), 1) << "nobody has taken its channel";
    network.sent.clear();
    network.peers[0]->OnIceCandidate.Raise(IceCandidate{"late"});
    EXPECT_THAT(network.sent, IsEmpty());
    network.Say(R"({"type":"join","clientId":"ann"})");
    EXPECT_EQ(network.peers.size(), 2u);
    host.disconnect();
    EXPECT_TRUE(network.peers[1]->isClosed);
    EXPECT_EQ(network.openSockets, 0) << "its room could have no other host";
}

TEST_F(Signaling, EndsWithItsSocketAndAtNonsense) {
    network.Say("no JSON");
    network.Say(R"({"type":"weather"})");
    network.Say(R"({"type":"msg","clientId":"stranger","desc":{"type":2,"sdp":""},"candidate":null})");
    EXPECT_THAT(stops, IsEmpty());
    network.Say(R"({"type":"join","clientId":"ann"})");
    network.Say(R"({"type":"msg","clientId":"ann","desc":{"type":99,"sdp":""},"candidate":null})");
    EXPECT_THAT(network.peers[0]->told, ElementsAre("own an offer"));
    EXPECT_THAT(stops, IsEmpty());
    network.Say(R"({"type":"msg","clientId":"ann","desc":{"type":0,"sdp":""},"candidate":null})");
    EXPECT_THAT(stops, ElementsAre(0)) << "a client makes no offers";

    const std::vector<std::pair<int, int>> closes = {{1000, 1000}, {999, -1}};
    for (const auto& [code, told] : closes) {
        host.connectToRoom("hall", "me");
        network.Open();
        network.socket->OnClose.Raise({code, ""});
        EXPECT_EQ(stops.back(), told);
    }
}

}  // namespace signaling_test
