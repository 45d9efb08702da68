#pragma once

#include <cstdint>
#include <string>
#include <utility>

// A TCP socket that is bound and listens.
class ListeningSocket {
public:
    // Port 0 takes a free port. Throws std::runtime_error.
    ListeningSocket(const std::string& address, int port);
    ~ListeningSocket();
    ListeningSocket(const ListeningSocket&) = delete;
    ListeningSocket& operator=(const ListeningSocket&) = delete;

    int Port() const { return _port; }
    uint32_t Host() const { return _host; }  // The socket's own address as a number. See OwnHost.
    bool IsLoopback() const { return _isLoopback; }
    bool IsOnAllAddresses() const { return _isOnAllAddresses; }

    // The descriptor, which the caller has to close from now on.
    int Release() { return std::exchange(_descriptor, -1); }

private:
    void ReadOwnAddress();

    int _descriptor = -1;
    int _port = 0;
    uint32_t _host = 0;
    bool _isLoopback = false, _isOnAllAddresses = false;
};
