#include "server/http/open_connections.h"

#include <sys/socket.h>

#include <algorithm>
#include <utility>

#include "server/http/socket_hosts.h"

void OpenConnections::Opened(int socket, const std::string& network) {
    const std::lock_guard lock(_mutex);
    Connections& ofNetwork = _longestSilentFirst[network];
    _places[socket] = {network, ofNetwork.insert(ofNetwork.end(), {socket, ++_heard})};
    if (network != OwnNetwork && ofNetwork.size() > _most / 10) return Close(ofNetwork.front().socket);
    if (_places.size() <= _most) return;

    const auto largest = std::ranges::max_element(_longestSilentFirst, {}, [&](const auto& entry) {
        return std::pair(std::max(entry.second.size(), _most / 10), -entry.second.front().heardAt);
    });
    Close(largest->second.front().socket);
}

void OpenConnections::Close(int socket) {
    const linger atOnce{.l_onoff = 1, .l_linger = 0};  // Makes the kernel drop unsent data.
    setsockopt(socket, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    shutdown(socket, SHUT_RDWR);  // The connection's thread notices, and closes the socket.
    Forget(socket);
}

void OpenConnections::Heard(int socket) {
    const std::lock_guard lock(_mutex);
    const auto found = _places.find(socket);
    if (found == _places.end()) return;
    const auto& [network, connection] = found->second;
    connection->heardAt = ++_heard;
    Connections& ofNetwork = _longestSilentFirst[network];
    ofNetwork.splice(ofNetwork.end(), ofNetwork, connection);
}

void OpenConnections::Closing(int socket) {
    const std::lock_guard lock(_mutex);
    Forget(socket);
}

void OpenConnections::Forget(int socket) {
    const auto place = _places.extract(socket);
    if (!place) return;
    const auto ofNetwork = _longestSilentFirst.find(place.mapped().network);
    ofNetwork->second.erase(place.mapped().connection);
    if (ofNetwork->second.empty()) _longestSilentFirst.erase(ofNetwork);
}
