/*
 * Assembles an address from its parts and lets a chain of fixes change it just before it becomes
 * text. ToString passes a copy through UrlFixes::Apply, where each fix receives the result of the
 * one before. The protocol, host, port and path of the original stay as they were, so calling
 * ToString twice doesn't move the port twice.
 */
#include "online/platform/kit/url.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/text/uri.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"

Url Url::CreateUrl(Scope& app) { return {app.Get<UrlFixes>(), app.Get<KitLog>()}; }

Url& Url::SetProtcol(UrlProtocol protocol) {
    Protocol = protocol;
    return *this;
}

Url& Url::SetHostname(std::string hostname) {
    Hostname = std::move(hostname);
    return *this;
}

Url& Url::SetPort(uint16_t port) {
    Port = port;
    return *this;
}

Url& Url::SetPath(std::string path) {
    Path = std::move(path);
    return *this;
}

Url& Url::SetParam(const char* key, std::string value) {
    if (key) {
        (*ParamsDic)[key] = std::move(value);
    } else {
        _log->LogError(fmt::format("构建{}的时候参数的Key为空，对应value是{}。", WithoutParameters(), value));
    }
    return *this;
}

std::string Url::ToString() const {
    const Url fixed = _fixes->Apply(*this);
    std::string text = fixed.WithoutParameters() + "?";
    for (const auto& [name, value] : *fixed.ParamsDic) {
        if (name.empty() || value.empty()) {
            _log->LogWarning(fmt::format("组装到{} 有空的参数 key：{}，value：{}。", text, name, value));
        } else {
            text += fmt::format("{}={}&", name, EscapeUriData(value));
        }
    }
    // The text ends in "&" after a parameter, or in "?" if none was added, so one character too
    // many is always there: "?id=5&" becomes "?id=5".
    text.pop_back();
    return text;
}

std::string Url::WithoutParameters() const {
    return fmt::format("{}://{}:{}/{}", EnumName(Protocol), Hostname, Port, Path);
}

Url HttpsUrlFix::FixUrl(Url url) const {
    // A listed host keeps its port, because this returns before the rule below can add 10000.
    if (std::ranges::any_of(HttpsHost, [&](const std::string& host) { return url.Hostname.starts_with(host); })) {
        return url.SetProtcol(UrlProtocol::https);
    }
    // Addresses that are already HTTPS, or of another protocol such as ftp, keep their port too.
    if (!_common.Config().UseHttps || url.Protocol != UrlProtocol::http) return url;
    // For example, port 80 becomes 10080.
    return url.SetProtcol(UrlProtocol::https).SetPort(uint16_t(url.Port + 10000));
}

UrlFixes::UrlFixes(Scope& app) : Https(std::make_shared<HttpsUrlFix>(app.Get<CommonAgent>())) {}

void UrlFixes::AddUrlFix(std::shared_ptr<const IUrlFix> fix) {
    // Compares pointers, so two separate fixes of the same type can both be in the chain.
    if (std::ranges::find(_fixes, fix) == _fixes.end()) _fixes.push_back(std::move(fix));
}

Url UrlFixes::Apply(Url url) const {
    for (const auto& fix : _fixes) url = fix->FixUrl(std::move(url));
    return url;
}
