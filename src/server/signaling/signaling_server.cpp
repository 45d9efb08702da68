#include "server/signaling/signaling_server.h"

#include <libwebsockets.h>

#include <atomic>
#include <deque>
#include <map>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>

#include "engine/base/log.h"
#include "server/rooms/signaling_rooms.h"

struct SignalingServer::Parts {
    struct Connection {
        lws* socket = nullptr;
        std::string incoming;
        std::deque<std::string> outgoing;
    };

    Parts(int port, bool forAll) {
        lws_context_creation_info info{};
        info.port = port;
        info.iface = forAll ? nullptr : "lo";
        info.protocols = Protocols;
        info.user = this;
        lws_set_log_level(LLL_ERR, nullptr);
        context = lws_create_context(&info);
        if (!context) throw std::runtime_error("cannot listen for signalling");
        thread = std::thread([this] {
            while (!isEnding && lws_service(context, 0) >= 0) {
            }
        });
    }
    ~Parts() {
        isEnding = true;
        lws_cancel_service(context);
        thread.join();
        lws_context_destroy(context);
    }

    static int OnEvent(lws* socket, lws_callback_reasons reason, void* number, void* data, size_t size) {
        auto* self = static_cast<Parts*>(lws_context_user(lws_get_context(socket)));
        return self ? self->Answer(socket, reason, static_cast<int*>(number), static_cast<const char*>(data), size) : 0;
    }
    static constexpr lws_protocols Protocols[] = {{"signaling", OnEvent, sizeof(int), 65536, 0, nullptr, 0}, {}};

    int Answer(lws* socket, lws_callback_reasons reason, int* number, const char* data, size_t size) {
        switch (reason) {
            case LWS_CALLBACK_ESTABLISHED:
                *number = ++lastNumber;
                connections[*number].socket = socket;
                return 0;
            case LWS_CALLBACK_RECEIVE:
                return Receive(connections[*number], *number, {data, size});
            case LWS_CALLBACK_SERVER_WRITEABLE:
                return SendNext(connections[*number]);
            case LWS_CALLBACK_CLOSED:
                connections.erase(*number);
                Send(rooms.Leave(*number));
                return 0;
            default:
                return 0;
        }
    }

    int Receive(Connection& connection, int number, std::string_view part) {
        connection.incoming += part;
        if (connection.incoming.size() <= SignalingRooms::LongestMessage && !lws_is_final_fragment(connection.socket))
            return 0;
        try {
            Send(rooms.Receive(number, std::exchange(connection.incoming, {})));
            return 0;
        } catch (const std::invalid_argument& reason) {
            LogInfo("signalling: a device is sent away: {}", reason.what());
            std::string text = reason.what();
            lws_close_reason(connection.socket, LWS_CLOSE_STATUS_POLICY_VIOLATION,
                             reinterpret_cast<unsigned char*>(text.data()), text.size());
            return -1;
        }
    }

    void Send(std::vector<SignalingRooms::Answer> answers) {
        for (auto& answer : answers) {
            Connection& to = connections.at(answer.connection);
            to.outgoing.push_back(std::move(answer.text));
            lws_callback_on_writable(to.socket);
        }
    }

    static int SendNext(Connection& connection) {
        if (connection.outgoing.empty()) return 0;
        std::string buffer = std::string(LWS_PRE, 0) + connection.outgoing.front();
        const size_t size = buffer.size() - LWS_PRE;
        connection.outgoing.pop_front();
        if (!connection.outgoing.empty()) lws_callback_on_writable(connection.socket);
        auto* text = reinterpret_cast<unsigned char*>(buffer.data()) + LWS_PRE;
        return lws_write(connection.socket, text, size, LWS_WRITE_TEXT) < int(size) ? -1 : 0;
    }

    lws_context* context = nullptr;
    std::atomic<bool> isEnding = false;
    int lastNumber = 0;  // While `thread` runs, only `thread` uses lastNumber, connections and rooms.
    std::map<int, Connection> connections;
    SignalingRooms rooms;
    std::thread thread;
};

SignalingServer::SignalingServer(int port, bool forAll) : _parts(std::make_unique<Parts>(port, forAll)) {}
SignalingServer::~SignalingServer() = default;
