#pragma once

#include <memory>

// Not used by the game yet.
// Answers the WebSockets of SignalingRooms, on loopback or for all.
class SignalingServer {
public:
    explicit SignalingServer(int port, bool forAll = false);  // Throws std::runtime_error.
    ~SignalingServer();

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
