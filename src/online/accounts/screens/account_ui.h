#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "online/platform/kit/common_ui_util.h"

// All that the logic of the accounts knows of their screens. Without listeners nothing is shown.

// The screens ask each other on the app's EventBus. A text is the account that has been typed so far.
namespace NewUIEventEnum {
struct OpenPhoneRegisteView : EventWithout {};
struct OpenChangeAccountPasswordView : EventWith<const std::string> {};
struct CloseCloudSaveView : EventWithout {};
struct OpenLoginView : EventWith<const std::string> {};
struct CloseLoginView : EventWithout {};
struct OpenChangeEmailView : EventWithout {};
struct AddUseAccount : EventWith<const std::string> {};
}  // namespace NewUIEventEnum

// The screens as a whole. The real ones are lent to the app's scope before the bootstrap; this one shows nothing.
class AccountScreens {
public:
    virtual ~AccountScreens() = default;

    // Lets their widgets answer the requests of Accounts::CommonUiUtil and CloudSaveUiUtil.
    virtual void InstallUiActions() {}
    virtual Ref<Object> GetCloudSaveCanvas() { return {}; }
    virtual void SetCanvasSortingOrder(int /*order*/) {}

    virtual void ShowView() {}
    virtual void HideView() {}
    virtual void ShowPasswordLoginUI() {}
    virtual void ClickDataBtn() {}
    virtual void ClickInfoBtn() {}
    virtual void ShowRightBottom() {}
    virtual void HideRightBottom() {}
    virtual void SetAccountInformationBtnActive(bool /*active*/) {}
};

namespace Accounts {

// The accounts' own requests for loading windows, dialogs and messages.
class CommonUiUtil : public ::CommonUiUtil {
public:
    static constexpr float LoginSeconds = 15;  // After which the loading window of a login gives up.

    explicit CommonUiUtil(Scope& app);

    // Under ShowLoadingTransformParent.
    void ShowLoading(float seconds = 3) { ShowLoadingWindow({ShowLoadingTransformParent, seconds}); }
    void HideLoading() { HideLoadingWindow(ShowLoadingTransformParent); }
    void Toast(std::string text, float seconds = 4) { ShowMsg({ShowLoadingTransformParent, std::move(text), seconds}); }

    Ref<Object> ShowLoadingTransformParent;  // For signing in, registering and the account.
    Ref<Object> ShowLoadingCloudSaveParent;  // For codes and purchases.
};

}  // namespace Accounts

// What the logic and the screens tell each other.
class CloudSaveUiUtil {
    LogHelper& _log;

public:
    struct LabelTerm {
        Ref<Object> label;
        std::string term;
    };

    explicit CloudSaveUiUtil(Scope& app);

    void OnAddAccountViewAction(const std::string& account) { AddAccountViewAction.Raise(account); }
    void OnOpenBindPhoneViewAction(const std::function<void()>& closed) { OpenBindPhoneViewAction.Raise(closed); }
    void OnSetRegisteViewAccountAction(const std::string& account) { SetRegisteViewAccountAction.Raise(account); }
    void OnOpenLoginViewAction() { OpenLoginViewAction.Raise(); }
    void OnPasswordDiffAction() { PasswordDiffAction.Raise(); }
    void AddLocalize(Ref<Object> label, const std::string& term) { AddLocalizeAction.Raise({label, term}); }

    UiAction<std::string> AddAccountViewAction{_log, "AddAccountViewAction"};
    UiAction<std::function<void()>> OpenBindPhoneViewAction{_log, "OpenBindPhoneViewAction"};
    UiAction<> HideBindPhoneViewAction{_log, "HideBindPhoneViewAction"};
    UiAction<std::string> SetRegisteViewAccountAction{_log, "SetRegisteViewAccountAction"};
    UiAction<> OpenLoginViewAction{_log, "OpenLoginViewAction"};
    UiAction<> PasswordDiffAction{_log, "PasswordDiffAction"};
    UiAction<LabelTerm> AddLocalizeAction{_log, "AddLocalizeAction"};
};
