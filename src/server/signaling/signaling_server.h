#pragma once

#include <memory>

// Not used by the game yet.
// Serves SignalingRooms over WebSockets, on loopback or on all addresses.
class SignalingServer {
public:
    explicit SignalingServer(int port, bool forAll = false);  // Throws std::runtime_error.
    ~SignalingServer();

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
