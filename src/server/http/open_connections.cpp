#include "server/http/open_connections.h"

#include <sys/socket.h>

void OpenConnections::Opened(int socket) {
    const std::lock_guard lock(_mutex);
    _places[socket] = _longestSilentFirst.insert(_longestSilentFirst.end(), socket);
    if (_places.size() <= _most) return;

    shutdown(_longestSilentFirst.front(), SHUT_RDWR);  // Its thread notices, and closes it.
    _places.erase(_longestSilentFirst.front());
    _longestSilentFirst.pop_front();
}

void OpenConnections::Heard(int socket) {
    const std::lock_guard lock(_mutex);
    if (const auto place = _places.find(socket); place != _places.end())
        _longestSilentFirst.splice(_longestSilentFirst.end(), _longestSilentFirst, place->second);
}

void OpenConnections::Closing(int socket) {
    const std::lock_guard lock(_mutex);
    if (const auto place = _places.extract(socket)) _longestSilentFirst.erase(place.mapped());
}
