#include "meta/screens/mall/user_help_view.h"

#include "engine/app/app.h"
#include "engine/screen/screen.h"
#include "meta/screens/mall/box_ratio_view.h"
#include "meta/windows/pages/linked_page.h"
#include "online/backend/pandrel_service.h"
#include "online/backend/server_utils.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/player/match_player.h"
#include "online/services/service_settings.h"
#include "online/services/web_view/web_view_client.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

const ProjectConfig& HelpSettings(Scope& scope) { return scope.Need<App>().Get<SdkConfigManager>().projectConfig(); }

void OpenHelpPage(Scope& scope, const std::string& url) {
    scope.Need<App>().Get<WebViewClient>().ShowOrCreateWebview(url);
}

}  // namespace

// Hides the feedback button if its page is on the server inside the game, where nobody reads feedback.
void UIUserHelpView::OnAwake() {
    const ProjectConfig& settings = HelpSettings(GetScope());
    const auto* server = GetScope().Find<ServiceSettings>();
    const bool hasReader = !settings.feedbackPage.starts_with('/') || (server && !server->IsEmbedded());
    QqGroupBtn->SetActive(!settings.chatGroupLink.empty());
    HelpBtn->SetActive(!settings.feedbackPage.empty() && hasReader);
}

void UIUserHelpView::OnQQGroupBtnClicked() {
    const ProjectConfig& settings = HelpSettings(GetScope());
    const auto& texts = GetScope().Need<Localization>();
    GetScope().Need<Screen>().SetClipboard(settings.chatGroupNumber);
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = texts.Translate("如您跳转失败，可手动加入玩家QQ群：") + settings.chatGroupNumber + "\n<i>" +
                    texts.Translate("群号已复制到剪贴板") + "</i>"});
    OpenHelpPage(GetScope(), settings.chatGroupLink);
}

// Opens the feedback page. If the settings name only a path, asks the server for the address.
Task<> UIUserHelpView::OpenFeedback() {
    constexpr float LongestWait = 10;
    Scope& scope = GetScope();
    std::string page = HelpSettings(scope).feedbackPage;
    if (!page.starts_with('/')) co_return scope.Need<App>().Get<CommonUiUtil>().OpenUlr(page);
    Scope& player = PlayerScope(scope);
    auto* services = player.Find<PandrelService>();
    if (!services) co_return HintView::ShowHint(scope, "list_no_account");
    const UILoadingScope loading(scope, LongestWait);
    const auto found = co_await player.Need<ServerUtils>().ToCommonObservable(
        services->Core.GetQuestionnaireAsync(std::move(page)), Hints::Shown);
    if (!found.Succeeded()) co_return;
    found.reply.Url ? OpenLinkedPage(scope, *found.reply.Url) : HintView::ShowHint(scope, "list_failed");
}

void UIUserHelpView::OnRatioHelpBtnClicked() { GetScope().Need<EUIViewManager>().Show<BoxRatioView>("box_ratio_view"); }
