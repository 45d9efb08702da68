#include <libwebsockets.h>

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/while_alive.h"
#include "online/webrtc/web_rtc.h"

namespace {

// Has its own thread. Raises its events on the main thread, unless the socket has ended by then.
class LwsSocket : public WebSocket, public Owner {
public:
    LwsSocket(MainThread& mainThread, std::string url) : _mainThread(mainThread), _url(std::move(url)) {
        lws_context_creation_info info{};
        info.port = CONTEXT_PORT_NO_LISTEN;
        info.protocols = Protocols;
        info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
        info.user = this;
        lws_set_log_level(LLL_ERR, nullptr);
        _context = lws_create_context(&info);
        _thread = std::thread([this] { Run(); });
    }
    ~LwsSocket() override {
        _isEnding = true;
        if (_context) lws_cancel_service(_context);
        _thread.join();
        if (_context) lws_context_destroy(_context);
    }

    bool IsOpen() const override { return _isOpen; }

    void Send(std::string text, std::function<void(bool)> back) override {
        const std::lock_guard lock(_mutex);
        _outgoing.push_back({std::move(text), std::move(back)});
        lws_cancel_service(_context);
    }

private:
    struct Outgoing {
        std::string text;
        std::function<void(bool)> back;
    };

    static int OnEvent(lws* socket, lws_callback_reasons reason, void*, void* data, size_t size) {
        auto* self = static_cast<LwsSocket*>(lws_context_user(lws_get_context(socket)));
        return self ? self->Answer(socket, reason, static_cast<const char*>(data), size) : 0;
    }
    static constexpr lws_protocols Protocols[] = {{"signaling", OnEvent, 0, 65536, 0, nullptr, 0}, {}};

    void Run() {
        std::string url = _url;  // A copy, because lws_parse_uri changes it.
        const char *scheme = nullptr, *host = nullptr, *path = nullptr;
        int port = 0;
        if (!_context || lws_parse_uri(url.data(), &scheme, &host, &port, &path))
            return Tell([this] { OnError.Raise("the address is not understood: " + _url); });
        const std::string target = std::string("/") + path;
        lws_client_connect_info info{};
        info.context = _context;
        info.address = info.host = info.origin = host;
        info.port = port;
        info.path = target.c_str();
        info.ssl_connection = std::string_view(scheme) == "wss" ? LCCSCF_USE_SSL : 0;
        info.protocol = Protocols[0].name;
        info.pwsi = &_socket;
        lws_client_connect_via_info(&info);
        while (!_isEnding && lws_service(_context, 0) >= 0) {
        }
    }

    int Answer(lws* socket, lws_callback_reasons reason, const char* data, size_t size) {
        switch (reason) {
            case LWS_CALLBACK_CLIENT_ESTABLISHED:
                _isOpen = true;
                Tell([this] { OnOpen.Raise(); });
                break;
            case LWS_CALLBACK_CLIENT_RECEIVE:
                _incoming.append(data, size);
                if (!lws_is_final_fragment(socket) || lws_remaining_packet_payload(socket) > 0) break;
                Tell([this, text = std::exchange(_incoming, {})] { OnMessage.Raise(text); });
                break;
            case LWS_CALLBACK_EVENT_WAIT_CANCELLED:
                if (_isOpen && _socket) lws_callback_on_writable(_socket);
                break;
            case LWS_CALLBACK_CLIENT_WRITEABLE:
                return SendNext(socket);
            case LWS_CALLBACK_WS_PEER_INITIATED_CLOSE:
                if (size < 2) break;
                _close = {uint8_t(data[0]) << 8 | uint8_t(data[1]), std::string(data + 2, size - 2)};
                break;
            case LWS_CALLBACK_CLIENT_CONNECTION_ERROR:
                Tell([this, text = std::string(data ? data : "no connection")] { OnError.Raise(text); });
                break;
            case LWS_CALLBACK_CLIENT_CLOSED:
                _isOpen = false;
                Tell([this, close = _close] { OnClose.Raise(close); });
                break;
            default:
                break;
        }
        return 0;
    }

    int SendNext(lws* socket) {
        Outgoing next;
        {
            const std::lock_guard lock(_mutex);
            if (_outgoing.empty()) return 0;
            next = std::move(_outgoing.front());
            _outgoing.pop_front();
            if (!_outgoing.empty()) lws_callback_on_writable(socket);
        }
        std::string buffer = std::string(LWS_PRE, 0) + next.text;
        auto* text = reinterpret_cast<unsigned char*>(buffer.data()) + LWS_PRE;
        const bool wasSent = lws_write(socket, text, next.text.size(), LWS_WRITE_TEXT) >= int(next.text.size());
        Tell([back = std::move(next.back), wasSent] { back(wasSent); });
        return wasSent ? 0 : -1;
    }

    void Tell(std::function<void()> action) { _mainThread.Post(WhileAlive(_self, std::move(action))); }

    MainThread& _mainThread;
    const OwnerRef _self{*this};
    const std::string _url;
    lws_context* _context = nullptr;
    lws* _socket = nullptr;
    std::atomic<bool> _isEnding = false, _isOpen = false;
    std::string _incoming;
    WebSocketClose _close{1006, ""};  // The default if the other end sends no close code.
    std::mutex _mutex;                // Guards _outgoing.
    std::deque<Outgoing> _outgoing;
    std::thread _thread;
};

}  // namespace

std::unique_ptr<WebSocket> OpenWebSocket(MainThread& mainThread, const std::string& url) {
    return std::make_unique<LwsSocket>(mainThread, url);
}
