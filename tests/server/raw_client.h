/*
 * Speaks HTTP/1.1 to a server on this machine through blocking sockets, with a fresh connection
 * for each request. RawClient formats the request, sends it through a RawConnection, reads until
 * the server closes, and hands the whole text to RawAnswer, which cuts it into status, head and
 * body. TypedAnswer adds the step from a JSON body to a reply type. The token and headers held by
 * a RawClient go into its later requests, so a test logs in once with Keep and then simply calls.
 */
#pragma once

#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <string_view>
#include <type_traits>

#include "online/accounts/clients/user_auth_messages.h"
#include "online/services/error_messages.h"
#include "online/services/operation.h"

// Sends arbitrary bytes to a port of this machine, from any address in 127.0.0.0/8.
class RawConnection {
public:
    explicit RawConnection(int port, uint32_t ownHost = INADDR_LOOPBACK)
        : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        const int on = 1;  // Without this option, each bind would reserve a port until none is left.
        setsockopt(_socket, IPPROTO_IP, IP_BIND_ADDRESS_NO_PORT, &on, sizeof on);
        // Port 0 fixes only the source address; with the option above, the kernel picks the port
        // at connect.
        const sockaddr_in own{AF_INET, 0, {htonl(ownHost)}};
        (void)!bind(_socket, reinterpret_cast<const sockaddr*>(&own), sizeof own);
        const sockaddr_in server{AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}};
        (void)!connect(_socket, reinterpret_cast<const sockaddr*>(&server), sizeof server);
    }
    ~RawConnection() { close(_socket); }
    // A copy would close the same descriptor a second time, when its number may already belong to
    // another socket.
    RawConnection(const RawConnection&) = delete;
    RawConnection& operator=(const RawConnection&) = delete;

    // MSG_NOSIGNAL turns writing to a closed connection into an error instead of a SIGPIPE that
    // ends the test program.
    void Send(std::string_view bytes) { send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    // Closes one direction only: the server sees the end of the input, and Receive still gets its
    // answer.
    void EndSending() { shutdown(_socket, SHUT_WR); }

    // Waits for the next bytes. Empty if the server has closed the connection.
    std::string Receive() {
        char piece[4096];
        const ssize_t size = recv(_socket, piece, sizeof piece, 0);
        // An error (-1) also becomes an empty string, so ReceiveAll ends at a reset connection and
        // keeps what came before.
        return size > 0 ? std::string(piece, size_t(size)) : "";
    }
    std::string ReceiveAll() {
        std::string received;
        for (std::string piece; !(piece = Receive()).empty();) received += piece;
        return received;
    }

private:
    const int _socket;
};

struct RawAnswer {
    int status = 0;  // 0 if there was no answer.
    std::string head, body;

    RawAnswer() = default;
    explicit RawAnswer(const std::string& bytes) {
        const size_t gap = bytes.find("\r\n\r\n");
        if (gap == bytes.npos) return;
        // Skips nine characters; from "404 Not Found" stoi then takes 404 and stops at the space.
        status = std::stoi(bytes.substr(std::string_view("HTTP/1.1 ").size()));
        // The 2 keeps the line end of the last header, so each line in head is complete; the 4
        // below skips the blank line too.
        head = bytes.substr(0, gap + 2);
        body = bytes.substr(gap + 4);
    }

    Errors::ErrorResponse Refused() const {
        // Starts as Accepted and is overwritten from the body only if the status is not 200, so
        // one comparison with Error() covers success and refusal.
        Errors::ErrorResponse refusal{.Error = Accepted};
        if (status != 200) ReadJson(body, refusal, WireJson);
        return refusal;
    }
    int Error() const { return Refused().Error; }

    static constexpr int Accepted = -1;
};

template <typename Reply>
struct TypedAnswer : RawAnswer {
    Reply Value() const {
        // Puts status and body into the exception, so a failed test shows what the server said
        // instead.
        if (status != 200) throw std::runtime_error(fmt::format("no reply, but {} {}", status, body));
        Reply reply{};
        ReadJson(body, reply, WireJson);
        return reply;
    }
};

// A blocking HTTP client. It uses the game's message types, but not the game's own HTTP client.
struct RawClient {
    int port = 0;
    std::string token;
    std::string headers;  // Additional headers, each with its line end.
    uint32_t host = INADDR_LOOPBACK;

    RawAnswer Request(std::string_view method, std::string_view target, std::string_view body = "") const {
        RawConnection connection(port, host);
        // The last \r\n before the body makes the blank line that ends the head. Without
        // "Connection: close", ReceiveAll could wait for an end that does not come.
        connection.Send(fmt::format(
            "{} {} HTTP/1.1\r\nHost: 127.0.0.1:{}\r\nConnection: close\r\nContent-Length: {}\r\n{}{}\r\n{}", method,
            target, port, body.size(), token.empty() ? "" : "Authorization: Bearer " + token + "\r\n", headers, body));
        return RawAnswer(connection.ReceiveAll());
    }

    // Get and Post also accept a whole address, and use its path.
    RawAnswer Get(std::string_view address) const { return Request("GET", PathOf(address)); }
    RawAnswer Post(std::string_view address, std::string_view form) const {
        return Request("POST", PathOf(address), form);
    }

    // type_identity_t keeps the body out of type deduction: Body follows from the operation alone,
    // and callers can pass plain braces such as {number, name}.
    template <typename Body, typename Reply>
    TypedAnswer<Reply> Call(const Operation<Body, Reply>& operation,
                            const std::type_identity_t<Body>& body = {}) const {
        std::string json;
        if constexpr (!std::is_same_v<Body, Nothing>) json = WriteJson(body, WireJson);
        return {Request(HttpMethodName(operation.method), operation.path, json)};
    }

    TypedAnswer<UserAuthService::LoginReply> CallAsGuest(std::string device, std::string guestId = "") const {
        // The credential is turned into JSON first and travels as a string inside the JSON of the
        // login.
        const UserAuthService::GuestCredential credential{std::move(device), std::move(guestId)};
        return Call(UserAuthService::Login,
                    {.LoginType = UniversalSdkType::Guest, .Credential = WriteJson(credential)});
    }

    // Makes all further calls as this player.
    UserAuthService::LoginReply Keep(const TypedAnswer<UserAuthService::LoginReply>& login) {
        // Value throws if the login was refused, and the old token then stays in place.
        UserAuthService::LoginReply reply = login.Value();
        token = reply.Session.value().Token.value();
        return reply;
    }

private:
    static std::string_view PathOf(std::string_view address) {
        return address.starts_with("http://") ? address.substr(address.find('/', 7)) : address;
    }
};
