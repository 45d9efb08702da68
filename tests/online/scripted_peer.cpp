#include "online/scripted_peer.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <string_view>

#include "engine/text/bytes.h"
#include "engine/text/strings.h"

namespace scripted_peer {

int BindFreePort(int socket) {
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(socket, any, size) != 0 || getsockname(socket, any, &size) != 0) throw std::runtime_error("no free port");
    return ntohs(address.sin_port);
}

bool SendAll(int socket, std::string_view bytes) {
    return send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) == ssize_t(bytes.size());
}

bool ReceiveMore(int socket, std::string& bytes) {
    char chunk[16384];
    const ssize_t size = recv(socket, chunk, sizeof chunk, 0);
    if (size > 0) bytes.append(chunk, size_t(size));
    return size > 0;
}

// Returns nothing if the connection ends before the request is complete.
std::optional<PeerRequest> ReceiveRequest(int socket) {
    std::string bytes;
    while (bytes.find("\r\n\r\n") == std::string::npos) {
        if (!ReceiveMore(socket, bytes)) return std::nullopt;
    }
    const size_t headEnd = bytes.find("\r\n\r\n");
    PeerRequest request{.body = bytes.substr(headEnd + 4)};
    std::istringstream head(bytes.substr(0, headEnd));
    std::string line;
    std::getline(head >> request.method >> request.target, line);
    while (std::getline(head, line)) {
        const size_t colon = line.find(':');
        request.headers.Add(line.substr(0, colon), Miscs::Trim(std::string_view(line).substr(colon + 1)));
    }
    while (request.body.size() < std::stoul(request.headers.First("Content-Length").value_or("0"))) {
        if (!ReceiveMore(socket, request.body)) return std::nullopt;
    }
    return request;
}

}  // namespace scripted_peer

PeerAnswer PeerAnswer::Status(int status, const std::string& body, const HttpHeaders& headers) {
    std::string head = fmt::format("HTTP/1.1 {} Scripted\r\nContent-Length: {}\r\n", status, body.size());
    for (const auto& [name, value] : headers) head += name + ": " + value + "\r\n";
    return {head + "\r\n" + body};
}

PeerAnswer PeerAnswer::Dripping() { return {"HTTP/1.1 200 OK\r\nContent-Length: 1000000\r\n\r\n", Then::Drips}; }
PeerAnswer PeerAnswer::CutOff() { return {"HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\n{}", Then::Closes}; }
PeerAnswer PeerAnswer::Rubbish() { return {"\x16\x03\xFF no protocol at all\r\n\r\n", Then::Closes}; }

PeerAnswer PeerAnswer::GzipBomb() {
    static const std::string bomb = Miscs::Gzip(Miscs::Gzip(std::string(32 << 20, ' ')));
    return Status(200, bomb, {{"Content-Encoding", "gzip, gzip"}});
}

ScriptedPeer::ScriptedPeer() : _listener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    _port = scripted_peer::BindFreePort(_listener);
    listen(_listener, SOMAXCONN);
    On("", PeerAnswer::Status(404));
    _accepting = std::thread(&ScriptedPeer::Accept, this);
}

ScriptedPeer::~ScriptedPeer() {
    shutdown(_listener, SHUT_RDWR);
    _accepting.join();
    {
        const std::lock_guard lock(_mutex);
        for (const int socket : _open) shutdown(socket, SHUT_RDWR);
    }
    for (std::thread& thread : _serving) thread.join();
    close(_listener);
}

void ScriptedPeer::On(const std::string& path, Script script) {
    const std::lock_guard lock(_mutex);
    _scripts[path] = std::move(script);
}

void ScriptedPeer::On(const std::string& path, const PeerAnswer& answer) {
    On(path, [answer](const PeerRequest&) { return answer; });
}

std::vector<PeerRequest> ScriptedPeer::Requests() const {
    const std::lock_guard lock(_mutex);
    return _requests;
}

void ScriptedPeer::Accept() {
    for (int socket; (socket = accept4(_listener, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
        const std::lock_guard lock(_mutex);
        _open.insert(socket);
        _serving.emplace_back(&ScriptedPeer::Serve, this, socket, int(_serving.size()));
    }
}

void ScriptedPeer::Serve(int socket, int connection) {
    AnswerRequests(socket, connection);
    for (std::string rest; scripted_peer::ReceiveMore(socket, rest);) rest.clear();  // Until the client has gone.
    const std::lock_guard lock(_mutex);
    _open.erase(socket);
    close(socket);
}

void ScriptedPeer::AnswerRequests(int socket, int connection) {
    using Then = PeerAnswer::Then;
    while (std::optional<PeerRequest> request = scripted_peer::ReceiveRequest(socket)) {
        request->connection = connection;
        const PeerAnswer answer = AnswerTo(*request);
        scripted_peer::SendAll(socket, answer.bytes);
        if (answer.then == Then::Hangs) return;
        while (answer.then == Then::Drips && scripted_peer::SendAll(socket, " ")) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        if (answer.then != Then::Listens) break;
    }
    shutdown(socket, SHUT_WR);
}

PeerAnswer ScriptedPeer::AnswerTo(const PeerRequest& request) {
    std::unique_lock lock(_mutex);
    _requests.push_back(request);
    const std::string path = request.target.substr(0, request.target.find('?'));
    const Script script = _scripts[_scripts.contains(path) ? path : ""];
    lock.unlock();
    return script(request);
}

RefusingPeer::RefusingPeer() : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    _port = scripted_peer::BindFreePort(_socket);
}

RefusingPeer::~RefusingPeer() { close(_socket); }
