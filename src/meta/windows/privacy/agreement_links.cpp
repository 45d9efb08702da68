/*
 * Turns the names of agreements in a text into link markup, and opens or fetches the pages behind
 * the links. Both parsers consume the text from the front: a linked name goes through
 * LinkMarkupOf, and the rest is escaped. Open cleans the address with ProcessLink and hands it to
 * the web view client.
 */
#include "meta/windows/privacy/agreement_links.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/text/regex.h"
#include "engine/text/rich_text.h"
#include "engine/text/uri.h"
#include "online/platform/kit/storage/json_helper.h"
#include "online/services/service_core.h"
#include "online/services/web_view/web_view_client.h"

namespace {

// Escapes blanks and ">", which would end the address too early.
std::string LinkMarkupOf(const Agreement& agreement) {
    std::string address;
    for (const char character : agreement.Url) {
        // Only these characters are escaped. A percent sign passes unchanged, so an address that
        // is escaped already is not escaped twice.
        const bool endsAddress = std::string_view("> \t\r\n\f\v").find(character) != std::string_view::npos;
        address += endsAddress ? EscapeUriData({&character, 1}) : std::string(1, character);
    }
    return fmt::format(R"(<a href="{}">{}</a>)", address, Miscs::EscapeMarkup(agreement.Name));
}

// Returns the longest match, because one name may be the start of another.
const Agreement* AgreementNamedAtStart(std::string_view text, const std::vector<Agreement>& agreements) {
    const Agreement* longest = nullptr;
    for (const Agreement& agreement : agreements) {
        const size_t length = longest ? longest->Name.size() : 0;
        // The name must be strictly longer than the best so far. Of equal names the first wins,
        // and an empty name never matches, which would leave the caller's loop without progress.
        if (agreement.Name.size() > length && text.starts_with(agreement.Name)) longest = &agreement;
    }
    return longest;
}

void LogUnlinkedName(std::string_view name, const Agreement* agreement, const std::vector<Agreement>& agreements) {
    if (agreement) return LogError("出现在授权展示弹窗中的{}的isAuthorized属性被设置为了false,请检查", name);
    LogWarning("在jsonAsset中，未找到{}的相关配置，jsonAsset为{}", name, JsonHelper::ToJson(agreements));
}

}  // namespace

std::string AgreementLinks::ParseTextToHyperLinkText(std::string_view text, const std::vector<Agreement>& agreements) {
    std::string linked;
    while (!text.empty()) {
        const Agreement* named = AgreementNamedAtStart(text, agreements);
        linked += named ? LinkMarkupOf(*named) : Miscs::EscapeMarkup(text.substr(0, 1));
        // Skips the whole name after a link, so a shorter name inside it is not linked again;
        // otherwise moves on by one byte.
        text.remove_prefix(named ? named->Name.size() : 1);
    }
    return linked;
}

std::string AgreementLinks::ParseTextToHyperLinkTextOld(std::string_view text,
                                                        const std::vector<Agreement>& agreements) {
    // Needs at least one character between the marks, so an empty 《》 stays plain text.
    static const Regex quotedName("《[^》]+》");
    std::string linked;
    for (auto match = quotedName.Match(text); !match.empty(); match = quotedName.Match(text)) {
        const std::string_view name = match.front();
        // The match is a view into text, so the pointer difference is its offset. It must be taken
        // before remove_prefix moves the start.
        const size_t start = name.data() - text.data();
        // The name still has its marks 《》, so an agreement is found only if its Name has them too.
        const auto found = std::ranges::find(agreements, name, &Agreement::Name);
        const Agreement* agreement = found == agreements.end() ? nullptr : &*found;
        const bool isLink = agreement && agreement->IsAuthorized;
        if (!isLink) LogUnlinkedName(name, agreement, agreements);
        linked += Miscs::EscapeMarkup(text.substr(0, start));
        linked += isLink ? LinkMarkupOf(*agreement) : Miscs::EscapeMarkup(name);
        text.remove_prefix(start + name.size());
    }
    return linked + Miscs::EscapeMarkup(text);
}

std::string AgreementLinks::ProcessLink(std::string link) {
    // An empty link is only logged; it still goes back to the caller, and from Open on to the web
    // view.
    if (link.empty()) LogError("错误，链接为空");
    std::erase(link, '"');
    return link;
}

void AgreementLinks::Open(Scope& app, const std::string& link, WebviewOrientation orientation, bool useHttpDns) {
    const std::string address = ProcessLink(link);
    app.Get<WebViewClient>().ShowOrCreateWebview(
        address, OverrideWebviewSetting{.OpenPdns = useHttpDns, .WebviewOrientation = orientation});
    LogInfo("android url{}", address);
}

Task<std::optional<std::string>> AgreementLinks::GetHTMLString(Scope& app, std::string address) {
    HttpRequest request{.url = std::move(address)};
    const HttpOutcome outcome = co_await app.Need<PandrelServiceCore>().Http().Send(std::move(request));
    // The outcome is tested before its data is read.
    if (!outcome.IsOk() || outcome.Data().status != 200) co_return std::nullopt;
    co_return outcome.Data().body;
}
