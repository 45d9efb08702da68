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

// The names of the account windows, and of their templates.
namespace AccountWindows {
inline constexpr const char *Login = "AccountLoginView", *PhoneRegistration = "PhoneRegisteView",
                            *EmailLoginAndRegistration = "EmailLoginRegisteView", *ChangeEmail = "ChangeEmailView",
                            *Information = "AccountInformationView", *ChangePassword = "AccountChangePasswordView",
                            *PhoneVerification = "CommonPhoneVerifyView", *CloudSave = "CloudSaveInfoView";
}

// Opens the account windows on a canvas that outlives the scenes.
class AccountSdkUIFacade : public AccountScreens, public Owner {
public:
    explicit AccountSdkUIFacade(Scope& app);

    void InstallUiActions() override;
    Ref<Object> GetCloudSaveCanvas() override;
    void SetCanvasSortingOrder(int order) override;

    // Shows or hides all windows together. Open windows stay open while hidden.
    void ShowView() override { Window().GetObject().SetActive(true); }
    void HideView() override { Window().GetObject().SetActive(false); }

    void ShowPasswordLoginUI() override;
    void ClickDataBtn() override;
    void ClickInfoBtn() override;
    void ShowRightBottom() override;
    void HideRightBottom() override;
    void SetAccountInformationBtnActive(bool active) override;
    bool GetAccountisActiveAndEnabled(bool isIgnorerightbottombtn);

    // The names of the login and registration windows, which differ between distributions of the game.
    const char* GetLoginView() const;
    const char* GetRegisteView() const;

    void Close(const char* window);
    void OpenLoginView(const std::string& account);
    void AddUsedAccount(const std::string& account);

    void OpenChangePhoneView();
    void OpenBindPhoneView(const std::function<void()>& closed = {});

    bool IsRegistrationOff();  // Also tells the player if the registration is off.

    // The account that the next window for signing in or changing the password puts into its input field.
    std::string typedAccount;
    // Suggestions for the registration: what the player typed when a sign-in found no account.
    std::string suggestedAccount, suggestedPhone;

    // Lets the game rewrite a value in the account information window. An empty result keeps the value.
    std::function<std::string(AccountSdkController::DataType, const std::string&)> FixDataString;

private:
    Ref<EUIBaseView> Open(const char* window);  // Closes an open window of that name first.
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
