#pragma once

#include <memory>
#include <string>

#include "online/platform/http/certificate_pins.h"
#include "online/platform/http/http_message.h"

struct curl_slist;

// One request to one server, with all that is needed to get there.
struct HttpHop {
    HttpRequest request;
    std::string host;       // Of the request's address: the name that the certificate must have.
    std::string connectTo;  // An IP address to use for that name.
    std::string proxy;
    std::string rootsFile;                        // In place of the system's trusted roots.
    std::shared_ptr<const CertificatePins> pins;  // Null for normal validation.
};

// A hop as libcurl's easy handle, which collects the response within its limits.
class HttpTransfer {
public:
    explicit HttpTransfer(HttpHop hop);
    ~HttpTransfer();
    HttpTransfer(const HttpTransfer&) = delete;
    HttpTransfer& operator=(const HttpTransfer&) = delete;

    void* Handle() const { return _handle; }

    // Once libcurl has ended it with that code.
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
