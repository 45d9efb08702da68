#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/text/named_enum.h"

class CommonAgent;
class KitLog;
class Scope;
class UrlFixes;

ENUM(UrlProtocol, file, ftp, http, https, ed2k);

// Builds an address from its parts. Copies share their parameters.
//
//     Url::CreateUrl(app).SetHostname(host).SetPath("a/b").SetParam("id", id).ToString()
class Url {
public:
    using Parameters = OrderedMap<std::string, std::string>;

    static Url CreateUrl(Scope& app);

    UrlProtocol Protocol = UrlProtocol::http;
    std::string Hostname;
    uint16_t Port = 80;
    std::string Path;  // Without the leading "/".
    std::shared_ptr<Parameters> ParamsDic = std::make_shared<Parameters>();

    Url& SetProtcol(UrlProtocol protocol);
    Url& SetHostname(std::string hostname);
    Url& SetPort(uint16_t port);
    Url& SetPath(std::string path);
    Url& SetParam(const char* key, std::string value);  // A null key only logs an error.

    // Applies the app's fixes and always includes the port. Skips parameters without a name or value.
    std::string ToString() const;

private:
    Url(const UrlFixes& fixes, KitLog& log) : _fixes(&fixes), _log(&log) {}
    std::string WithoutParameters() const;

    const UrlFixes* _fixes;
    KitLog* _log;
};

class IUrlFix {
public:
    virtual ~IUrlFix() = default;
    virtual Url FixUrl(Url url) const = 0;
};

// Changes addresses of the hosts in HttpsHost to HTTPS.
// The setting UseHttps also changes all other HTTP addresses, and adds 10000 to their port.
class HttpsUrlFix : public IUrlFix {
public:
    explicit HttpsUrlFix(CommonAgent& common) : _common(common) {}

    std::vector<std::string> HttpsHost;  // The beginnings of host names. The game sets none yet.

    Url FixUrl(Url url) const override;

private:
    CommonAgent& _common;
};

// The fixes that each Url goes through, in order.
class UrlFixes {
public:
    explicit UrlFixes(Scope& app);

    const std::shared_ptr<HttpsUrlFix> Https;

    void AddUrlFix(std::shared_ptr<const IUrlFix> fix);  // Does nothing if it is already there.
    void RemoveUrlFix(const std::shared_ptr<const IUrlFix>& fix) { std::erase(_fixes, fix); }
    void ClearUrlFix() { _fixes.clear(); }

    Url Apply(Url url) const;

private:
    std::vector<std::shared_ptr<const IUrlFix>> _fixes{Https};
};
