#define GST_USE_UNSTABLE_API
#include "online/webrtc/web_rtc.h"

#include <gst/gst.h>
#include <gst/sdp/sdp.h>
#include <gst/webrtc/webrtc.h>

#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/while_alive.h"

namespace {

template <typename T>
struct GObjectDeleter {
    void operator()(T* object) const { g_object_unref(object); }
};
template <typename T>
using GObjectPtr = std::unique_ptr<T, GObjectDeleter<T>>;

struct DescriptionDeleter {
    void operator()(GstWebRTCSessionDescription* description) const {
        gst_webrtc_session_description_free(description);
    }
};
using Description = std::unique_ptr<GstWebRTCSessionDescription, DescriptionDeleter>;

constexpr std::pair<SdpType, GstWebRTCSDPType> SdpTypes[] = {{SdpType::Offer, GST_WEBRTC_SDP_TYPE_OFFER},
                                                             {SdpType::Pranswer, GST_WEBRTC_SDP_TYPE_PRANSWER},
                                                             {SdpType::Answer, GST_WEBRTC_SDP_TYPE_ANSWER},
                                                             {SdpType::Rollback, GST_WEBRTC_SDP_TYPE_ROLLBACK}};

SessionDescription FromNative(const GstWebRTCSessionDescription& native) {
    SessionDescription description;
    for (const auto& [type, nativeType] : SdpTypes) {
        if (nativeType == native.type) description.Type = type;
    }
    char* text = gst_sdp_message_as_text(native.sdp);
    description.Sdp = text;
    g_free(text);
    return description;
}

Description ToNative(const SessionDescription& description) {
    GstSDPMessage* sdp = nullptr;
    if (gst_sdp_message_new_from_text(description.Sdp.c_str(), &sdp) != GST_SDP_OK)
        throw std::runtime_error("the session description cannot be read");
    return Description(gst_webrtc_session_description_new(SdpTypes[size_t(description.Type)].second, sdp));
}

// The ids of the media sections, in order. A candidate names its section by this id.
std::vector<std::string> MidsOf(const GstSDPMessage& sdp) {
    std::vector<std::string> mids;
    for (guint line = 0; line < gst_sdp_message_medias_len(&sdp); ++line) {
        const char* mid = gst_sdp_media_get_attribute_val(gst_sdp_message_get_media(&sdp, line), "mid");
        mids.emplace_back(mid ? mid : "");
    }
    return mids;
}

// GStreamer calls from its own threads. Tell runs an action on the main thread, unless this object has ended.
class Teller : public Owner {
public:
    explicit Teller(MainThread& mainThread) : _mainThread(mainThread) {}

    void Tell(std::function<void()> action) const { _mainThread.Post(WhileAlive(_self, std::move(action))); }

private:
    MainThread& _mainThread;
    const OwnerRef _self{*this};
};

class Peer;

class Channel : public DataChannel, Teller {
public:
    Channel(MainThread& mainThread, std::shared_ptr<Peer> peer, GstWebRTCDataChannel* native)
        : Teller(mainThread), _peer(std::move(peer)), _native(native) {
        g_signal_connect(native, "on-open", G_CALLBACK(Opened), this);
        g_signal_connect(native, "on-message-string", G_CALLBACK(Received), this);
    }
    ~Channel() override { g_signal_handlers_disconnect_by_data(_native.get(), this); }

    void Send(std::string text) override { gst_webrtc_data_channel_send_string(_native.get(), text.c_str()); }

private:
    static void Opened(GObject*, Channel* self) {
        self->Tell([self] { self->OnOpen.Raise(); });
    }
    static void Received(GObject*, const char* text, Channel* self) {
        self->Tell([self, message = std::string(text ? text : "")] { self->OnMessage.Raise(message); });
    }

    const std::shared_ptr<Peer> _peer;  // Keeps the connection alive.
    const GObjectPtr<GstWebRTCDataChannel> _native;
};

class Peer : public PeerConnection, Teller, public std::enable_shared_from_this<Peer> {
public:
    Peer(MainThread& mainThread, IceTransportPolicy policy) : Teller(mainThread), _mainThread(mainThread) {
        _webrtc = gst_element_factory_make("webrtcbin", nullptr);
        if (!_webrtc) throw std::runtime_error("GStreamer has no webrtcbin");
        g_object_set(_webrtc, "bundle-policy", GST_WEBRTC_BUNDLE_POLICY_MAX_BUNDLE, "ice-transport-policy",
                     policy == IceTransportPolicy::Relay ? GST_WEBRTC_ICE_TRANSPORT_POLICY_RELAY
                                                         : GST_WEBRTC_ICE_TRANSPORT_POLICY_ALL,
                     nullptr);
        gst_bin_add(GST_BIN(_pipeline.get()), _webrtc);
        g_signal_connect(_webrtc, "on-ice-candidate", G_CALLBACK(FoundCandidate), this);
        g_signal_connect(_webrtc, "on-data-channel", G_CALLBACK(GotChannel), this);
        gst_element_set_state(_pipeline.get(), GST_STATE_PLAYING);
    }
    ~Peer() override {
        g_signal_handlers_disconnect_by_data(_webrtc, this);
        Close();
    }

    void Close() override { gst_element_set_state(_pipeline.get(), GST_STATE_NULL); }

    std::shared_ptr<DataChannel> CreateDataChannel(std::string_view label, DataChannelInit init) override {
        GstStructure* options = gst_structure_new("options", "ordered", G_TYPE_BOOLEAN, gboolean(init.ordered),
                                                  "max-retransmits", G_TYPE_INT, init.maxRetransmits, nullptr);
        GstWebRTCDataChannel* native = nullptr;
        g_signal_emit_by_name(_webrtc, "create-data-channel", std::string(label).c_str(), options, &native);
        gst_structure_free(options);
        if (!native) throw std::runtime_error("no data channel can be made");
        return Adopt(native);
    }

    Task<SessionDescription> CreateOffer() override { return Create("create-offer", "offer"); }
    Task<SessionDescription> CreateAnswer() override { return Create("create-answer", "answer"); }

    void SetLocalDescription(const SessionDescription& description) override {
        const Description native = ToNative(description);
        _mids = MidsOf(*native->sdp);
        g_signal_emit_by_name(_webrtc, "set-local-description", native.get(), nullptr);
    }
    void SetRemoteDescription(const SessionDescription& description) override {
        g_signal_emit_by_name(_webrtc, "set-remote-description", ToNative(description).get(), nullptr);
    }
    void AddIceCandidate(const IceCandidate& candidate) override {
        g_signal_emit_by_name(_webrtc, "add-ice-candidate", guint(candidate.SdpMLineIndex.value_or(0)),
                              candidate.Candidate.c_str());
    }

private:
    static void FoundCandidate(GstElement*, guint line, const char* text, Peer* self) {
        self->Tell([self, line, candidate = std::string(text)] {
            self->OnIceCandidate.Raise({candidate, line < self->_mids.size() ? self->_mids[line] : "", int(line)});
        });
    }
    static void GotChannel(GstElement*, GstWebRTCDataChannel* native, Peer* self) {
        g_object_ref(native);
        self->Tell([self, native] { self->OnDataChannel.Raise(self->Adopt(native)); });
    }

    // A request that GStreamer has not answered yet.
    struct Wait {
        const Teller& teller;
        const char* member;
        std::shared_ptr<Event<SessionDescription>> done = std::make_shared<Event<SessionDescription>>();
    };

    Task<SessionDescription> Create(const char* signal, const char* member) {
        auto* wait = new Wait{*this, member};
        const auto done = wait->done;
        const Task<SessionDescription> answer = done->Next();
        GstPromise* promise = gst_promise_new_with_change_func(
            [](GstPromise* kept, gpointer data) {
                const auto* asked = static_cast<Wait*>(data);
                GstWebRTCSessionDescription* native = nullptr;
                const GstStructure* reply = gst_promise_get_reply(kept);
                if (!reply ||
                    !gst_structure_get(reply, asked->member, GST_TYPE_WEBRTC_SESSION_DESCRIPTION, &native, nullptr))
                    return;
                const SessionDescription description = FromNative(*Description(native));
                asked->teller.Tell([told = asked->done, description] { told->Raise(description); });
            },
            wait, [](gpointer data) { delete static_cast<Wait*>(data); });
        g_signal_emit_by_name(_webrtc, signal, nullptr, promise);
        co_return co_await answer;
    }

    std::shared_ptr<DataChannel> Adopt(GstWebRTCDataChannel* native) {
        return std::make_shared<Channel>(_mainThread, shared_from_this(), native);
    }

    MainThread& _mainThread;
    const GObjectPtr<GstElement> _pipeline{GST_ELEMENT(gst_object_ref_sink(gst_pipeline_new(nullptr)))};
    GstElement* _webrtc = nullptr;  // Owned by the pipeline.
    std::vector<std::string> _mids;
};

class WebRtc : public PeerConnections {
public:
    explicit WebRtc(MainThread& mainThread) : _mainThread(mainThread) { gst_init(nullptr, nullptr); }

    std::unique_ptr<WebSocket> Connect(const std::string& url) override { return OpenWebSocket(_mainThread, url); }
    std::shared_ptr<PeerConnection> MakePeerConnection(IceTransportPolicy policy) override {
        return std::make_shared<Peer>(_mainThread, policy);
    }

private:
    MainThread& _mainThread;
};

}  // namespace

std::unique_ptr<PeerConnections> MakeWebRtc(MainThread& mainThread) { return std::make_unique<WebRtc>(mainThread); }
