#pragma once

#include <atomic>
#include <memory>

#include "online/backend/backend_operation.h"
#include "online/backend/error_kind.h"
#include "online/scripted_peer.h"
#include "server/raw_client.h"

// Forwards the game's requests to a server. It can lose some, or answer them itself.
class LossyRoad {
public:
    enum class Loses { Nothing, Requests, Replies };

    explicit LossyRoad(int serverPort) : _port(serverPort) { Restore(""); }

    std::string Url() const { return _peer.Url(); }

    void Lose(const OperationInfo& operation, Loses what) {
        _peer.On(std::string(operation.path), [this, what](const PeerRequest& request) {
            if (what == Loses::Requests) return PeerAnswer::Closing();
            const PeerAnswer answer = Forward(request);
            return what == Loses::Replies ? PeerAnswer::Closing() : answer;
        });
    }
    // Loses all requests. Operations that were passed to Answer, Lose or a similar function keep their behaviour.
    void Cut() { _peer.On("", PeerAnswer::Closing()); }

    // The next request for this operation gets no answer.
    void HangOnce(const OperationInfo& operation) {
        const auto hasHung = std::make_shared<std::atomic<bool>>(false);
        _peer.On(std::string(operation.path), [this, hasHung](const PeerRequest& request) {
            return hasHung->exchange(true) ? Forward(request) : PeerAnswer::Hanging();
        });
    }
    void Restore(const std::string& path) {
        _peer.On(path, [this](const PeerRequest& request) { return Forward(request); });
    }

    template <typename Request, typename Reply, typename Query>
    void Answer(const Operation<Request, Reply, Query>& operation, const std::type_identity_t<Reply>& reply) {
        _peer.On(std::string(operation.path), PeerAnswer::Ok(WriteJson(reply, BackendJson)));
    }
    void Refuse(const OperationInfo& operation, ErrorKind error) {
        _peer.On(std::string(operation.path), PeerAnswer::Status(400, fmt::format(R"({{"error":{}}})", int(error))));
    }
    void On(const std::string& path, const PeerAnswer& answer) { _peer.On(path, answer); }
    void On(const OperationInfo& operation, ScriptedPeer::Script script) {
        _peer.On(std::string(operation.path), std::move(script));
    }

    int CountRequests(const OperationInfo& operation) const {
        int count = 0;
        for (const PeerRequest& request : _peer.Requests())
            count += request.target.substr(0, request.target.find('?')) == operation.path;
        return count;
    }

    // Sends the request to the server and returns its answer. Scripts for On can call this.
    PeerAnswer Forward(const PeerRequest& request) const {
        std::string bytes = request.method + ' ' + request.target + " HTTP/1.1\r\nConnection: close\r\n";
        for (const auto& [name, value] : request.headers) {
            if (name != "Connection") bytes += name + ": " + value + "\r\n";
        }
        RawConnection connection(_port);
        connection.Send(bytes + "\r\n" + request.body);
        return {connection.ReceiveAll(), PeerAnswer::Then::Closes};
    }

private:
    const int _port;
    ScriptedPeer _peer;
};
