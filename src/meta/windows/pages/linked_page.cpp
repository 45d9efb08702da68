#include "meta/windows/pages/linked_page.h"

#include "engine/app/app.h"
#include "engine/text/rich_text.h"
#include "online/platform/http/web_origin.h"
#include "online/services/service_core.h"
#include "online/services/web_view/web_view_client.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

void OpenLinkedPage(Scope& scope, const std::string& address) {
    auto& app = scope.Need<App>();
    const auto server = WebOrigin::Of(address);
    if (!server) return HintView::ShowHint(scope, "page_without_address");
    const auto open = [&app, address] { app.Get<WebViewClient>().ShowOrCreateWebview(address); };
    const auto* services = app.Find<PandrelServiceCore>();
    if (services && services->Http().Origin() == *server) return open();
    const std::string place = Miscs::EscapeMarkup(server->HostAndPort());
    scope.Need<EUIViewManager>().ShowConfirmView(
        {.content = scope.Need<Localization>().GetLocalizedStr("page_elsewhere", {place}), .confirmCall = open});
}
