/*
 * Shows the consent text with its links and carries out the player's answer. Show reads the
 * document from PrivacyViewManager, opens the window and calls Init, which offers agree and refuse
 * before consent, cancel and reset after it. Agreeing stores a preference and tells the flow,
 * while refusing erases the preference and tells the flow. Resetting first asks in a warning
 * dialog, and only then withdraws the consent.
 */
#include "meta/windows/privacy/privacy_pop_window.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/base/guarded.h"
#include "engine/files/preferences.h"
#include "engine/text/rich_text.h"
#include "engine/ui/paint/theme.h"
#include "engine/ui/text/text_keys.h"
#include "meta/windows/kit/common_ui_utils.h"
#include "meta/windows/privacy/agreement_links.h"
#include "meta/windows/privacy/privacy_window.h"
#include "online/platform/agents/agent_hub.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "sim/core/consts.h"

namespace {

PrivacyModalConfig ConsentTextsOf(const AgreementInfo& document) {
    // A document without these texts gives empty ones, which Show treats as a bad document.
    return PrivacyDocument::ModalConfigOf(document).value_or(PrivacyModalConfig());
}

// An empty text keeps the template's caption.
void CaptionButton(const Ref<Object>& button, const std::string& text, bool isShown) {
    if (!text.empty()) button->FindWithin("label")->Get<Label>()->SetText(text);
    button->SetActive(isShown);
}

void RefuseConsent(Scope& app) {
    app.Need<Preferences>().Erase(Consts::AgreePrivacyPolicyKey);
    app.Need<PrivacyViewManager>().OnRefuseBtnClick();
}

void WithdrawConsent(Scope& app) {
    // Withdrawing is a refusal that the agents hear of first.
    app.Need<AgentHub>().recvDisAgreePrivacy("");
    RefuseConsent(app);
}

}  // namespace

void PrivacyPopWindow::Show(Scope& scope, int sortingOrder, std::function<void()> closed) {
    auto& flow = scope.Need<PrivacyViewManager>();
    const AgreementInfo document = flow.GetAssetJObject().value_or(AgreementInfo());
    // Checked before the window opens. On this path no window appears, and the closed callback is
    // dropped without a call.
    if (ConsentTextsOf(document).text.empty()) return flow.TellBadDocument();
    const auto window = OpenPrivacyWindow<PrivacyPopWindow>(scope, "PrivacyPopWindow", sortingOrder, std::move(closed));
    // Takes the place of the theme's link colour. This relies on OnAwake having run by now, or the
    // theme's colour would overwrite it.
    if (flow.hyperLinkColor) window->SetHyperLinkColor(*flow.hyperLinkColor);
    window->Init(document, flow.GetLocalGrantState());
}

void PrivacyPopWindow::OnAwake() {
    SetHyperLinkColor(GetScope().Need<Theme>().ColorOf("link"));
    text->onHrefClick.Listen(*this, [this](const auto& link) { OpenLink(link.linkUrl); });
    GetScope().Need<TextKeys>().languageChanged.Listen(*this, [this] {
        const auto& flow = GetScope().Need<PrivacyViewManager>();  // It already has the document in the new language.
        if (const auto document = flow.GetAssetJObject()) Init(*document, flow.GetLocalGrantState());
    });
}

// Runs again at each change of language, so it only sets texts and visibility and attaches no
// listeners.
void PrivacyPopWindow::Init(const AgreementInfo& document, bool isGranted) {
    _texts = ConsentTextsOf(document);
    title->SetText(_texts.title);
    text->SetText(AgreementLinks::ParseTextToHyperLinkText(_texts.text, document.Agreements));
    language->SetActive(!isGranted);
    // The names do not match one to one: refuseButton takes the text exitButton, and resetButton
    // takes disagreeButton.
    CaptionButton(agreeButton, _texts.agreeButton, !isGranted);
    CaptionButton(refuseButton, _texts.exitButton, !isGranted);
    CaptionButton(cancelButton, _texts.cancelButton, isGranted);
    CaptionButton(resetButton, _texts.disagreeButton, isGranted);
}

void PrivacyPopWindow::OpenLink(const std::string& link) {
    Scope& app = GetScope().Need<App>();
    const bool useHttpDns = app.Get<SdkConfigManager>().gameConfig().Distro.BuildConfig.usePDns;
    AgreementLinks::Open(app, link, WebviewOrientation::Portrait, useHttpDns);
}

void PrivacyPopWindow::OnAgreeBtnClick() {
    // Once one button has closed the window, further presses are ignored, so a window gives one
    // answer at most.
    if (IsClosed()) return;
    Close();
    auto& preferences = GetScope().Need<Preferences>();
    preferences.SetInt(Consts::AgreePrivacyPolicyKey, 1);
    // Only the flush is wrapped, so that a failed write does not keep the flow from hearing of the
    // consent.
    Guarded("Preferences are not saved", [&] { preferences.Flush(); });
    // Stores the consent. If the game is killed before this, it asks again at the next start.
    GetScope().Need<PrivacyViewManager>().OnAgreeBtnClick();
}

void PrivacyPopWindow::OnRefuseBtnClick() {
    if (IsClosed()) return;
    Close();
    RefuseConsent(GetScope().Need<App>());
}

void PrivacyPopWindow::OnResetClick() {
    if (IsClosed()) return;
    Close();
    // The window is already closed when the player answers the warning, so the callback captures
    // the app's scope and not this window.
    Scope& app = GetScope().Need<App>();
    // The roles are swapped here: the confirm side carries the cancel text and does nothing, and
    // the cancel side withdraws the consent.
    app.Get<CommonUIUtils>().ShowWindowTwoButton(
        Miscs::EscapeMarkup(_texts.warningTitle), Miscs::EscapeMarkup(_texts.warningDesc),
        Miscs::EscapeMarkup(_texts.cancelButton), Miscs::EscapeMarkup(_texts.resetAndExitButton), {},
        [&app] { WithdrawConsent(app); });
}
