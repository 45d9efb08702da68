#include "online/platform/http/http_transfer.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <openssl/ssl.h>

#include <algorithm>

#include "engine/text/strings.h"
#include "online/platform/http/certificate_chain.h"

namespace {

constexpr size_t MaxResponseHeaderBytes = 64 << 10;
// In seconds. libcurl rounds down, so it reuses connections that were idle for less than three.
// After a change of the device's network, each idle connection is dead, and its next request times out.
constexpr long LongestIdleTime = 2;

HttpFailure::Kind KindOfCurlError(int code) {
    using Kind = HttpFailure::Kind;
    switch (code) {
        case CURLE_URL_MALFORMAT:
            return Kind::BadAddress;
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY:
            return Kind::NameResolution;
        case CURLE_COULDNT_CONNECT:
            return Kind::Connect;
        case CURLE_PEER_FAILED_VERIFICATION:
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_SSL_CACERT_BADFILE:
            return Kind::Untrusted;
        case CURLE_SEND_ERROR:
            return Kind::Send;
        case CURLE_RECV_ERROR:
        case CURLE_GOT_NOTHING:
        case CURLE_PARTIAL_FILE:
            return Kind::Receive;
        case CURLE_OPERATION_TIMEDOUT:
            return Kind::Timeout;
        default:
            return Kind::Malformed;
    }
}

}  // namespace

struct HttpTransfer::Callbacks {
    static size_t HeaderLine(char* line, size_t, size_t size, void* transfer) {
        return static_cast<HttpTransfer*>(transfer)->TakeHeaderLine({line, size}) ? size : 0;
    }

    static size_t Body(char* bytes, size_t, size_t size, void* transfer) {
        return static_cast<HttpTransfer*>(transfer)->TakeBody({bytes, size}) ? size : 0;
    }

    static CURLcode PrepareTls(CURL*, void* context, void* hop) {
        // Forbids later handshakes on the connection, because they would use `hop`, which may be gone by then.
        SSL_CTX_set_options(static_cast<SSL_CTX*>(context), SSL_OP_NO_RENEGOTIATION);
        SSL_CTX_set_cert_verify_callback(static_cast<SSL_CTX*>(context), CheckChain, hop);
        return CURLE_OK;
    }

    static int CheckChain(X509_STORE_CTX* handshake, void* argument) {
        const auto& hop = *static_cast<const HttpHop*>(argument);
        const bool accepted = hop.pins->Accept(hop.host, ExamineChain(handshake));
        X509_STORE_CTX_set_error(handshake, accepted ? X509_V_OK : X509_V_ERR_APPLICATION_VERIFICATION);
        return accepted;
    }
};

HttpTransfer::HttpTransfer(HttpHop hop) : _hop(std::move(hop)), _handle(curl_easy_init()) {
    SetRequest();
    SetHeaders();
    SetConnection();
    curl_easy_setopt(_handle, CURLOPT_ACCEPT_ENCODING, "gzip, deflate");
    curl_easy_setopt(_handle, CURLOPT_HEADERFUNCTION, Callbacks::HeaderLine);
    curl_easy_setopt(_handle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(_handle, CURLOPT_WRITEFUNCTION, Callbacks::Body);
    curl_easy_setopt(_handle, CURLOPT_WRITEDATA, this);
}

HttpTransfer::~HttpTransfer() {
    curl_easy_cleanup(_handle);
    curl_slist_free_all(_headerLines);
    curl_slist_free_all(_connectTo);
}

void HttpTransfer::SetRequest() {
    const HttpRequest& request = _hop.request;
    curl_easy_setopt(_handle, CURLOPT_URL, request.url.c_str());
    // At least 1, because 0 would mean no limit.
    curl_easy_setopt(_handle, CURLOPT_TIMEOUT_MS, std::max<long>(request.timeout.count(), 1));
    if (request.method == HttpMethod::Get) return;

    curl_easy_setopt(_handle, CURLOPT_CUSTOMREQUEST, std::string(HttpMethodName(request.method)).c_str());
    curl_easy_setopt(_handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    curl_easy_setopt(_handle, CURLOPT_POSTFIELDS, request.body.data());
    if (request.readsOnly) return;

    curl_easy_setopt(_handle, CURLOPT_FRESH_CONNECT, 1L);
    curl_easy_setopt(_handle, CURLOPT_FORBID_REUSE, 1L);
    _hop.request.headers.Set("Connection", "close");  // The server needn't wait for another request.
}

void HttpTransfer::SetHeaders() {
    const auto add = [&](const std::string& line) { _headerLines = curl_slist_append(_headerLines, line.c_str()); };
    // For libcurl, "Name;" is a header with an empty value.
    for (const auto& [name, value] : _hop.request.headers) add(value.empty() ? name + ";" : name + ": " + value);
    for (const std::string name : {"Accept", "Content-Type", "Expect"}) {
        if (!_hop.request.headers.First(name)) add(name + ":");  // Removes a header that libcurl would add itself.
    }
    curl_easy_setopt(_handle, CURLOPT_HTTPHEADER, _headerLines);
}

void HttpTransfer::SetConnection() {
    curl_easy_setopt(_handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(_handle, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
    curl_easy_setopt(_handle, CURLOPT_MAXAGE_CONN, LongestIdleTime);
    curl_easy_setopt(_handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(_handle, CURLOPT_QUICK_EXIT, 1L);  // Otherwise, cancelling waits for a hanging DNS server.

    // Also set if empty, so that libcurl ignores the environment's settings.
    curl_easy_setopt(_handle, CURLOPT_PROXY, _hop.proxy.c_str());
    curl_easy_setopt(_handle, CURLOPT_NOPROXY, "");

    if (!_hop.connectTo.empty()) {
        _connectTo = curl_slist_append(nullptr, fmt::format("::{}:", _hop.connectTo).c_str());
        curl_easy_setopt(_handle, CURLOPT_CONNECT_TO, _connectTo);
    }

    // Without a folder of trusted roots, libcurl keeps the loaded roots for later connections.
    curl_easy_setopt(_handle, CURLOPT_CAPATH, static_cast<const char*>(nullptr));
    if (!_hop.rootsFile.empty()) curl_easy_setopt(_handle, CURLOPT_CAINFO, _hop.rootsFile.c_str());
    if (_hop.pins) {
        curl_easy_setopt(_handle, CURLOPT_SSL_SESSIONID_CACHE, 0L);  // A resumed session would skip the check.
        curl_easy_setopt(_handle, CURLOPT_SSL_CTX_FUNCTION, Callbacks::PrepareTls);
        curl_easy_setopt(_handle, CURLOPT_SSL_CTX_DATA, &_hop);
    }
}

bool HttpTransfer::TakeHeaderLine(std::string_view line) {
    _headerBytes += line.size();
    _tooLarge = _headerBytes > MaxResponseHeaderBytes;
    if (line.starts_with("HTTP/")) {
        _response.headers = {};  // Drops the headers of an interim response.
    } else if (const size_t colon = line.find(':'); colon != std::string_view::npos) {
        _response.headers.Add(line.substr(0, colon), Miscs::Trim(line.substr(colon + 1)));
    }
    return !_tooLarge;
}

bool HttpTransfer::TakeBody(std::string_view bytes) {
    _tooLarge = bytes.size() > _hop.request.maxResponseBytes - _response.body.size();
    if (!_tooLarge) _response.body += bytes;
    return !_tooLarge;
}

HttpOutcome HttpTransfer::TakeOutcome(int code) {
    if (_tooLarge) return HttpFailure{HttpFailure::Kind::TooLarge, _hop.host + ": the response is too large"};
    if (code != CURLE_OK) {
        return HttpFailure{KindOfCurlError(code), _hop.host + ": " + curl_easy_strerror(CURLcode(code))};
    }
    long status = 0;
    curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
    _response.status = int(status);
    _response.headers.Remove("Content-Encoding");  // The body is already unpacked.
    return std::move(_response);
}
