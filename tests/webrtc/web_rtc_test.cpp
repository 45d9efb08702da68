#include "online/webrtc/web_rtc.h"

#include <gmock/gmock.h>

#include <chrono>
#include <thread>

#include "online/multiplayer/signaling/room_host_signaling_only.h"
#include "server/signaling/signaling_server.h"

namespace web_rtc_test {

constexpr int Port = 17391;
const std::string Url = "ws://127.0.0.1:17391/";

struct Network : testing::Test, Owner {
    bool WaitFor(const std::function<bool()>& condition) {
        for (int i = 0; i < 1000 && !condition(); ++i) {
            mainThread.RunQueued();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return condition();
    }

    SteadyTime time;
    MainThread mainThread{time};
    const std::unique_ptr<PeerConnections> network = MakeWebRtc(mainThread);
    SignalingServer server{Port};
};

// The client that the host calls.
struct Guest : Owner {
    explicit Guest(PeerConnections& network)
        : peer(network.MakePeerConnection(IceTransportPolicy::All)), line(network) {
        line.OnRemoteSDP.Listen(*this, [this](const RemoteSdp& offer) { Answer(offer); });
        line.OnRemoteIceCandidate.Listen(*this, [this](const RemoteIceCandidate& ice) {
            EXPECT_FALSE(ice.candidate.SdpMid.empty()) << "other stacks refuse it";
            peer->AddIceCandidate(ice.candidate);
        });
        peer->OnIceCandidate.Listen(*this, [this](const IceCandidate& own) { line.SendIceCandidate(own, "host"); });
        peer->OnDataChannel.Listen(*this, [this](const std::shared_ptr<DataChannel>& made) {
            channel = made;
            channel->OnMessage.Listen(*this, [this](const std::string& text) { heard = text; });
        });
        line.Connect(Url, "hall", "guest", false);
    }
    Task<> Answer(RemoteSdp offer) {
        peer->SetRemoteDescription(offer.description);
        const SessionDescription answer = co_await peer->CreateAnswer();
        peer->SetLocalDescription(answer);
        line.SendSDP(answer, offer.sender);
    }

    std::shared_ptr<PeerConnection> peer;
    SignalingChannel line;
    std::shared_ptr<DataChannel> channel;
    std::string heard;
};

TEST_F(Network, AHostAndHisGuestTalkWithoutAServer) {
    RoomHostSignalingOnly host(*network, Url);
    std::shared_ptr<DataChannel> toGuest;
    std::string heard;
    host.OnClientConnected.Listen(*this, [&](const ConnectedClient& client) {
        toGuest = client.channel;
        toGuest->OnMessage.Listen(*this, [&](const std::string& text) { heard = text; });
    });
    host.connectToRoom("hall", "host");
    Guest guest(*network);
    ASSERT_TRUE(WaitFor([&] { return toGuest && guest.channel; }));

    host.stopAcceptingClients();
    toGuest->Send("welcome");
    guest.channel->Send("thank you");
    EXPECT_TRUE(WaitFor([&] { return guest.heard == "welcome" && heard == "thank you"; }));
}

TEST_F(Network, ASecondHostIsSentAway) {
    RoomHostSignalingOnly first(*network, Url), second(*network, Url);
    int code = 0;
    second.SignalingStopped.Listen(*this, [&](const auto& reason) { code = reason ? reason->ErrorCode : 0; });
    bool isOpen = false;
    first.OnConnected.Listen(*this, [&] { isOpen = true; });
    first.connectToRoom("hall", "first");
    ASSERT_TRUE(WaitFor([&] { return isOpen; }));
    second.connectToRoom("hall", "second");
    EXPECT_TRUE(WaitFor([&] { return code == 1008; }));
}

}  // namespace web_rtc_test
