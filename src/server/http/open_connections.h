#pragma once

#include <cstddef>
#include <cstdint>
#include <list>
#include <mutex>
#include <string>
#include <unordered_map>

// Closes a connection when there are too many from one remote network, or in total. Prefers one that was long silent.
class OpenConnections {
public:
    explicit OpenConnections(size_t most) : _most(most) {}

    void Opened(int socket, const std::string& network);
    void Heard(int socket);
    void Closing(int socket);  // Call it before the socket's number is reused.

private:
    struct Connection {
        int socket = 0;
        int64_t heardAt = 0;  // Counts the events of all sockets, not seconds.
    };
    using Connections = std::list<Connection>;
    struct Place {
        std::string network;
        Connections::iterator connection;
    };

    void Close(int socket);
    void Forget(int socket);

    const size_t _most;
    std::mutex _mutex;
    int64_t _heard = 0;
    std::unordered_map<std::string, Connections> _longestSilentFirst;  // By network. No list is empty.
    std::unordered_map<int, Place> _places;
};
