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

// An address from its parts. Copies share their parameters.
//
//     Url::CreateUrl(app).SetHostname(host).SetPath("a/b").SetParam("id", id).ToString()
class Url {
public:
    using Parameters = OrderedMap<std::string, std::string>;

    static Url CreateUrl(Scope& app);

    UrlProtocol Protocol = UrlProtocol::http;
    std::string Hostname;
    uint16_t Port = 80;
    std::string Path;  // Without the first "/".
    std::shared_ptr<Parameters> ParamsDic = std::make_shared<Parameters>();

    Url& SetProtcol(UrlProtocol protocol);
    Url& SetHostname(std::string hostname);
    Url& SetPort(uint16_t port);
    Url& SetPath(std::string path);
    Url& SetParam(const char* key, std::string value);  // A null key is logged and changes nothing.

    // After the app's fixes, always with its port. A parameter without a name or a value is logged and left out.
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

// Moves an address to HTTPS: on its own port for the listed hosts, else 10000 above it if the configuration asks for
// it.
class HttpsUrlFix : public IUrlFix {
public:
    explicit HttpsUrlFix(CommonAgent& common) : _common(common) {}

    std::vector<std::string> HttpsHost;  // How their names begin. Set by the code that names the servers.

    Url FixUrl(Url url) const override;

private:
    CommonAgent& _common;
};

// What every address of the app goes through, in this order. At first that is the HTTPS fix alone.
class UrlFixes {
public:
    explicit UrlFixes(Scope& app);

    const std::shared_ptr<HttpsUrlFix> Https;

    void AddUrlFix(std::shared_ptr<const IUrlFix> fix);  // Unless it is there already.
    void RemoveUrlFix(const std::shared_ptr<const IUrlFix>& fix) { std::erase(_fixes, fix); }
    void ClearUrlFix() { _fixes.clear(); }

    Url Apply(Url url) const;

private:
    std::vector<std::shared_ptr<const IUrlFix>> _fixes{Https};
};
