#include "view/ui/widgets/basic/label_link_handler.h"

#include <charconv>
#include <string_view>
#include <utility>

#include "engine/app/app.h"
#include "engine/device/device.h"
#include "online/services/web_view/web_view_client.h"

void LabelLinkHandler::SetLinks(std::vector<std::string> links, bool useInAppBrowser) {
    _links = std::move(links);
    _useInAppBrowser = useInAppBrowser;
}

bool LabelLinkHandler::Takes(PointerEvent event, const PointerData& pointer) const {
    return event == PointerEvent::Click && UrlAt(pointer.position);
}

void LabelLinkHandler::OnPointer(PointerEvent event, const PointerData& pointer) {
    if (!Takes(event, pointer)) return;
    const std::string url = *UrlAt(pointer.position);
    auto& app = GetScope().Need<App>();
    if (!_useInAppBrowser) {
        app.Need<Device>().OpenLink(url);
        return;
    }
    app.Get<WebViewClient>().ShowOrCreateWebview(url);
}

void LabelLinkHandler::Created() {
    _target = GetObject().Get<Label>();
    _target->raycastTarget = true;
}

const std::string* LabelLinkHandler::UrlAt(Vector2 pixel) const {
    constexpr std::string_view Prefix = "link_";
    const MarkedText::Link* link = _target->LinkAt(pixel);
    if (!link || !link->id.starts_with(Prefix)) return nullptr;
    const char* end = link->id.data() + link->id.size();
    size_t number = 0;
    const auto [last, error] = std::from_chars(link->id.data() + Prefix.size(), end, number);
    return error == std::errc() && last == end && number < _links.size() ? &_links[number] : nullptr;
}
