#pragma once

#include <cstddef>
#include <list>
#include <mutex>
#include <unordered_map>

// The sockets of a listener, by how long ago each was heard. When there are too many, the one that has been silent
// longest makes room for the newcomer: so connections that send nothing, or drip, cannot keep others out.
class OpenConnections {
public:
    explicit OpenConnections(size_t most) : _most(most) {}

    void Opened(int socket);
    void Heard(int socket);
    void Closing(int socket);  // Before its number is free for another.

private:
    const size_t _most;
    std::mutex _mutex;
    std::list<int> _longestSilentFirst;
    std::unordered_map<int, std::list<int>::iterator> _places;
};
