/*
 * Runs the consent flow of PrivacyViewManager and reports whether the game may go on. AwaitConsent
 * first gets PlatformWindows, which listens to the flow's events and shows its dialogs, loading
 * sign and agreement list, and then awaits the flow. Where a DesktopLayer exists, PlatformWindows
 * answers that layer's requests as well.
 */
#include "meta/windows/privacy/privacy_consent.h"

#include "engine/base/log.h"
#include "meta/windows/kit/common_ui_utils.h"
#include "meta/windows/privacy/agreement_list_window.h"
#include "meta/windows/privacy/privacy_pop_window.h"
#include "online/platform/desktop/desktop_layer.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "sim/data/localization.h"

namespace {

// Shows the windows of the consent flow. On a desktop, also shows the windows that a phone's system would show.
class PlatformWindows : public Owner {
public:
    explicit PlatformWindows(Scope& app) : _app(app), _windows(app.Get<CommonUIUtils>()) {
        auto& flow = app.Need<PrivacyViewManager>();
        flow.ShowDialog.Listen(*this, [this](const auto& dialog) { ShowDialog(dialog); });
        flow.ShowLoading.Listen(*this, [this](bool shown) { shown ? _windows.ShowLoading() : _windows.HideLoading(); });
        flow.ShowAgreementList.Listen(*this, [&app](const PrivacyViewManager::PageRequest& request) {
            PrivacySumWindow::Show(app, request.sortingOrder, request.closed);
        });
        // Without a DesktopLayer, only the three events above are answered.
        if (auto* platform = app.Find<DesktopLayer>()) Answer(*platform);
    }

private:
    void Answer(DesktopLayer& platform) {
        constexpr float ToastSeconds = 2;
        platform.ShowPrivacy.Listen(*this, [this] { PrivacyPopWindow::Show(_app); });
        platform.Toast.Listen(*this, [this](const std::string& text) {
            _app.Get<CommonUiUtil>().ShowMsg({.msg = text, .seconds = ToastSeconds});
        });
        // The text that comes with the request is ignored in favour of a translated question. Only
        // the confirm side reaches ConfirmExit; the cancel side has an empty callback.
        platform.ShowExitDialog.Listen(*this, [this, &platform](const std::string&) {
            const auto& texts = _app.Need<Localization>();
            _windows.ShowWindowTwoButton("", texts.GetLocalizedStr("exit_question"), texts.GetLocalizedStr("menu_quit"),
                                         "", [&platform] { platform.ConfirmExit(); }, {});
        });
    }

    void ShowDialog(const PrivacyViewManager::Dialog& dialog) {
        // An empty cancelText marks a dialog with a single button, and its onCancel is then not
        // used.
        if (dialog.cancelText.empty()) {
            _windows.ShowWindowOneButton(dialog.title, dialog.content, dialog.confirmText, dialog.onConfirm);
        } else {
            _windows.ShowWindowTwoButton(dialog.title, dialog.content, dialog.confirmText, dialog.cancelText,
                                         dialog.onConfirm, dialog.onCancel);
        }
    }

    Scope& _app;
    CommonUIUtils& _windows;
};

}  // namespace

Task<bool> AwaitConsent(Scope& app) {
    // Called for its effect: the constructor attaches the listeners, which must be in place before
    // the flow raises its events.
    app.Get<PlatformWindows>();
    auto& flow = app.Need<PrivacyViewManager>();
    // This result stands if the flow is not ready or there is no DesktopLayer; otherwise the
    // result of FetchWithRetries replaces it.
    PrivacyResult consent = co_await flow.InitWithCommonHttpClient();
    // Asks for consent on a desktop. On a phone, native code has asked before the game began.
    if (flow.HasReady() && app.Find<DesktopLayer>()) consent = co_await flow.FetchWithRetries();
    LogInfo("授权状态：{}{}", consent.isOK ? "True" : "False", consent.extra);
    co_return consent.isOK;
}
