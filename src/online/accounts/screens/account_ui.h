#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "online/platform/kit/common_ui_util.h"

// Events between the account screens.
namespace NewUIEventEnum {
struct OpenPhoneRegisteView : EventWithout {};
struct OpenChangeAccountPasswordView : EventWith<const std::string> {};
struct CloseCloudSaveView : EventWithout {};
struct OpenLoginView : EventWith<const std::string> {};
struct CloseLoginView : EventWithout {};
struct OpenChangeEmailView : EventWithout {};
struct AddUseAccount : EventWith<const std::string> {};
}  // namespace NewUIEventEnum

// The account windows. This base class shows none: put a subclass into the app's scope before AccountSdk::Bootstrap.
class AccountScreens {
public:
    virtual ~AccountScreens() = default;

    // AccountSdk calls this once, so that the windows can listen to events.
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

class CommonUiUtil : public ::CommonUiUtil {
public:
    static constexpr float LoginSeconds = 15;  // The loading window of a login closes after this time at the latest.

    explicit CommonUiUtil(Scope& app);

    void ShowLoading(float seconds = 3) { ShowLoadingWindow({ShowLoadingTransformParent, seconds}); }
    void HideLoading() { HideLoadingWindow(ShowLoadingTransformParent); }
    void Toast(std::string text, float seconds = 4) { ShowMsg({ShowLoadingTransformParent, std::move(text), seconds}); }

    Ref<Object> ShowLoadingTransformParent;  // The canvas of the accounts' screens.
    Ref<Object> ShowLoadingCloudSaveParent;  // Also the canvas of the accounts' screens.
};

}  // namespace Accounts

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
