#pragma once

#include <cstddef>
#include <cstdint>
#include <list>
#include <mutex>
#include <string>
#include <unordered_map>

// The sockets of a listener, by the caller's network. When there are too many, the one that has been silent longest
// makes room for the newcomer: one of the network that has most, if any has more than a tenth of all. So connections
// that send nothing, or drip, cannot keep others out, nor close theirs, whether they come from one network or from
// hundreds. Each may hold an answer that nobody reads, so no network but this machine's own keeps more than that tenth.
class OpenConnections {
public:
    explicit OpenConnections(size_t most) : _most(most) {}

    void Opened(int socket, const std::string& network);
    void Heard(int socket);
    void Closing(int socket);  // Before its number is free for another.

private:
    struct Connection {
        int socket = 0;
        int64_t heardAt = 0;  // Counted in what was heard of all.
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
    std::unordered_map<std::string, Connections> _longestSilentFirst;  // By network. None is empty.
    std::unordered_map<int, Place> _places;
};
