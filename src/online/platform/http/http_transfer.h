#pragma once

#include <memory>
#include <string>

#include "online/platform/http/certificate_pins.h"
#include "online/platform/http/http_message.h"

struct curl_slist;

// One request to one server, with its connection settings.
struct HttpHop {
    HttpRequest request;
    std::string host;       // The host in the URL, which the certificate must match.
    std::string connectTo;  // If not empty, the host name or IP address to connect to.
    std::string proxy;
    std::string rootsFile;                        // Replaces the system's trusted roots.
    std::shared_ptr<const CertificatePins> pins;  // Null for the usual validation.
};

// Sets up a libcurl handle for one request and collects the response. TransferThread runs the handle.
class HttpTransfer {
public:
    explicit HttpTransfer(HttpHop hop);
    ~HttpTransfer();
    HttpTransfer(const HttpTransfer&) = delete;
    HttpTransfer& operator=(const HttpTransfer&) = delete;

    void* Handle() const { return _handle; }

    // Call it when libcurl has finished the transfer with this result code.
    HttpOutcome TakeOutcome(int code);

private:
    struct Callbacks;

    void SetRequest();
    void SetHeaders();
    void SetConnection();
    bool TakeHeaderLine(std::string_view line);
    bool TakeBody(std::string_view bytes);

    HttpHop _hop;
    void* _handle;
    curl_slist* _headerLines = nullptr;
    curl_slist* _connectTo = nullptr;
    HttpResponse _response;
    size_t _headerBytes = 0;
    bool _tooLarge = false;
};
