#pragma once

#include <functional>
#include <string>

#include "engine/base/scope.h"
#include "meta/windows/accounts/login_window.h"
#include "meta/windows/kit/focus_actions.h"
#include "meta/windows/kit/view_manager.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/accounts/screens/account_ui.h"
#include "view/ui/framework/screens/eui_base_view.h"

class AccountStateManager;
class CommonPhoneVerifyView;

// The accounts' windows, each a template of that name.
namespace AccountWindows {
inline constexpr const char *Login = "AccountLoginView", *PhoneRegistration = "PhoneRegisteView",
                            *EmailLoginAndRegistration = "EmailLoginRegisteView", *ChangeEmail = "ChangeEmailView",
                            *Information = "AccountInformationView", *ChangePassword = "AccountChangePasswordView",
                            *PhoneVerification = "CommonPhoneVerifyView", *CloudSave = "CloudSaveInfoView";
}

// Opens the windows of the accounts on a canvas of their own, which outlives the scenes, and answers all that the
// accounts ask of their screens. A window is made anew each time, so its fields begin empty; what has to outlive it is
// kept here. The app has one, and lends it as its AccountScreens.
class AccountSdkUIFacade : public AccountScreens, public Owner {
public:
    explicit AccountSdkUIFacade(Scope& app);

    void InstallUiActions() override;
    Ref<Object> GetCloudSaveCanvas() override;
    void SetCanvasSortingOrder(int order) override;

    // All windows together. Those that are hidden while open come back open.
    void ShowView() override { Window().GetObject().SetActive(true); }
    void HideView() override { Window().GetObject().SetActive(false); }

    void ShowPasswordLoginUI() override;
    void ClickDataBtn() override;
    void ClickInfoBtn() override;
    void ShowRightBottom() override;
    void HideRightBottom() override;
    void SetAccountInformationBtnActive(bool active) override;
    bool GetAccountisActiveAndEnabled(bool isIgnorerightbottombtn);

    // By the layout that the distribution wants.
    const char* GetLoginView() const;
    const char* GetRegisteView() const;

    void Close(const char* window);
    void OpenLoginView(const std::string& account);
    void AddUsedAccount(const std::string& account);

    // The two uses of the phone's form. The facade makes the call itself, for the form may close before the answer.
    void OpenChangePhoneView();
    void OpenBindPhoneView(const std::function<void()>& closed = {});

    bool IsRegistrationOff();  // Tells the player if it is.

    // What one window leaves for the next. Nobody types his account twice before he is signed in.
    std::string typedAccount;
    std::string suggestedAccount, suggestedPhone;  // To be registered: the latest of any kind, and the latest number.

    // The game may rewrite what the window of the account's information shows. An empty answer leaves it.
    std::function<std::string(AccountSdkController::DataType, const std::string&)> FixDataString;

private:
    Ref<EUIBaseView> Open(const char* window);  // In place of an open one of that name.
    LoginWindow& Window();
    Ref<EUIBaseView> Find(const char* window) const;
    AccountStateManager& State() const;

    void AnswerRequests();
    void FollowEvents();
    void LogOut(bool logoutSuccess);

    using PhoneAction = AccountFlow (AccountSdkController::*)(std::string phone, std::string password,
                                                              std::string code);
    Ref<CommonPhoneVerifyView> OpenPhoneForm(PhoneAction action);
    Task<> ActOnPhone(PhoneAction action, Ref<CommonPhoneVerifyView> form, std::string phone, std::string password,
                      std::string code);

    Scope& _app;
    FocusActions _focusActions;
    ViewManager _views;
    Ref<Object> _canvas;
    Ref<LoginWindow> _window;
};
