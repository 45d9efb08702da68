#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/task/event.h"
#include "online/multiplayer/signaling/signaling_messages.h"

// Not used by the game yet. Connects devices. All events are raised on the main thread.

struct WebSocketClose {
    int code = 0;
    std::string reason;
};

class WebSocket {
public:
    virtual ~WebSocket() = default;  // Closes the socket.

    virtual bool IsOpen() const = 0;
    virtual void Send(std::string text, std::function<void(bool wasSent)> back) = 0;

    Event<> OnOpen;
    Event<std::string> OnMessage;
    Event<std::string> OnError;  // The reason.
    Event<WebSocketClose> OnClose;
};

// A channel to the other end of a PeerConnection. It keeps the connection alive.
class DataChannel {
public:
    virtual ~DataChannel() = default;
    virtual void Send(std::string text) = 0;

    Event<> OnOpen;
    Event<std::string> OnMessage;
};

struct DataChannelInit {
    bool ordered = true;
    int maxRetransmits = -1;  // How often a lost message is sent again. -1: until it arrives.
};

class PeerConnection {
public:
    virtual ~PeerConnection() = default;
    virtual void Close() = 0;

    virtual std::shared_ptr<DataChannel> CreateDataChannel(std::string_view label, DataChannelInit init) = 0;
    virtual Task<SessionDescription> CreateOffer() = 0;
    virtual Task<SessionDescription> CreateAnswer() = 0;
    virtual void SetLocalDescription(const SessionDescription& description) = 0;
    virtual void SetRemoteDescription(const SessionDescription& description) = 0;
    virtual void AddIceCandidate(const IceCandidate& candidate) = 0;

    Event<IceCandidate> OnIceCandidate;
    Event<std::shared_ptr<DataChannel>> OnDataChannel;  // Channels made by the other end.
};

enum class IceTransportPolicy { All, Relay };

class PeerConnections {
public:
    virtual ~PeerConnections() = default;
    virtual std::unique_ptr<WebSocket> Connect(const std::string& url) = 0;
    virtual std::shared_ptr<PeerConnection> MakePeerConnection(IceTransportPolicy policy) = 0;
};
