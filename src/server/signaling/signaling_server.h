#pragma once

#include <memory>

// Serves SignalingRooms over WebSockets, on loopback or on all addresses. Not used by the game yet.
class SignalingServer {
public:
    explicit SignalingServer(int port, bool forAll = false);  // Throws std::runtime_error.
    ~SignalingServer();

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
