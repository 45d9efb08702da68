#include "meta/windows/accounts/account_sdk_ui_facade.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/object/get_or_add.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "engine/ui/core/canvas.h"
#include "meta/windows/accounts/account_term.h"
#include "meta/windows/accounts/common_phone_verify_view.h"
#include "meta/windows/kit/ui_temp_msg.h"
#include "meta/windows/kit/ui_window_dialog.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/accounts/session/account_texts.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/regex_util.h"
#include "online/platform/kit/storage/sdk_cache.h"
#include "view/ui/framework/screens/ui_loading.h"

namespace {

// Shows markup in the title and the content as plain text.
UIWindowDialog::Question PlainQuestionOf(const DialogRequest& request) {
    UIWindowDialog::Question question = UIWindowDialog::QuestionOf(request);
    question.title = Miscs::EscapeMarkup(question.title);
    question.content = Miscs::EscapeMarkup(question.content);
    return question;
}

}  // namespace

AccountSdkUIFacade::AccountSdkUIFacade(Scope& app) : _app(app), _focusActions(app) {}

void AccountSdkUIFacade::InstallUiActions() {
    AnswerRequests();
    FollowEvents();
}

void AccountSdkUIFacade::AnswerRequests() {
    auto& requests = _app.Get<Accounts::CommonUiUtil>();
    requests.ShowLoadingAction.Listen(*this, [](const LoadingRequest& request) {
        UILoading::ShowLoadingWindow(*request.owner, request.destoryTime, UILoading::PlainWindow);
    });
    requests.HideLoadingAction.Listen(*this, [](const Ref<Object>& parent) {
        if (parent) UILoading::HideLoadingWindow(*parent, UILoading::PlainWindow);
    });
    requests.ShowDialogAction.Listen(
        *this, [](const DialogRequest& request) { UIWindowDialog::Show(*request.owner, PlainQuestionOf(request)); });
    requests.ShowNewDialogAction.Listen(*this, [](const DialogRequest& request) {
        UIWindowDialog::Question question = PlainQuestionOf(request);
        question.hideConfirm = question.confirmText.empty();
        question.hideCancel = question.cancelText.empty();
        UIWindowDialog::Show(*request.owner, std::move(question));
    });
    requests.ShowMsgAction.Listen(*this, [](const MessageRequest& request) {
        if (!request.msg.empty())
            UITempMsg::ShowTmpMsg(*request.owner, Miscs::EscapeMarkup(request.msg), request.seconds, "account_message");
    });
    requests.FocusCheckAction.Listen(*this, [this](const auto& action) { _focusActions.Add(action); });
}

void AccountSdkUIFacade::FollowEvents() {
    auto& bus = _app.Need<EventBus>();
    bus.Listen<NewUIEventEnum::OpenPhoneRegisteView>(*this, [this] { Open(AccountWindows::PhoneRegistration); });
    bus.Listen<NewUIEventEnum::OpenChangeAccountPasswordView>(*this, [this](const std::string& account) {
        typedAccount = account;
        Open(AccountWindows::ChangePassword);
    });
    bus.Listen<NewUIEventEnum::CloseCloudSaveView>(*this, [this] { Close(GetLoginView()); });
    bus.Listen<NewUIEventEnum::OpenLoginView>(*this, [this](const std::string& account) { OpenLoginView(account); });
    bus.Listen<NewUIEventEnum::CloseLoginView>(*this, [this] { Close(GetLoginView()); });
    bus.Listen<NewUIEventEnum::OpenChangeEmailView>(*this, [this] { Open(AccountWindows::ChangeEmail); });
    bus.Listen<NewUIEventEnum::AddUseAccount>(*this, [this](const std::string& account) { AddUsedAccount(account); });
    bus.Listen<ON_SCENE_LOADED>(*this, [this](const SceneLoadedArg&) {
        if (_window) HideView();
    });

    auto& screens = _app.Get<CloudSaveUiUtil>();
    screens.AddAccountViewAction.Listen(*this, [this](const std::string& account) { AddUsedAccount(account); });
    screens.SetRegisteViewAccountAction.Listen(*this, [this](const std::string& account) {
        suggestedAccount = account;
        if (RegexUtil::IsPhoneNumber(account)) suggestedPhone = account;
    });
    screens.OpenLoginViewAction.Listen(*this, [this] { OpenLoginView(""); });
    screens.OpenBindPhoneViewAction.Listen(*this,
                                           [this](const std::function<void()>& closed) { OpenBindPhoneView(closed); });
    screens.AddLocalizeAction.Listen(*this, [](const CloudSaveUiUtil::LabelTerm& bound) {
        GetOrAddComponent<AccountTerm>(*bound.label)->SetTerm(bound.term);
    });

    SdkEvents& events = State().Events;
    events.LogoutAction.Listen(*this, [this](bool loggedOut) { LogOut(loggedOut); });
    events.LoginResultAction.Listen(*this, [this](const AccountGenericResult& result) {
        _app.Get<ServicesLog>().Log(result.IsOk() ? "OnLoginResult True" : "OnLoginResult False");
        if (!result.IsOk()) return;
        typedAccount.clear();
        const std::string& account = State().State.View.LastLoginAccount;
        if (!account.empty()) AddUsedAccount(account);
    });
}

Ref<Object> AccountSdkUIFacade::GetCloudSaveCanvas() {
    if (!_canvas) _canvas = _app.Need<Templates>().Instantiate("AccountsCanvas", _app.Need<Scenes>().KeptRoot());
    return _canvas;
}

void AccountSdkUIFacade::SetCanvasSortingOrder(int order) {
    GetCloudSaveCanvas()->Get<Canvas>()->SetSortingOrder(order);
}

// Opens the login window if nobody is signed in and players can sign in by password.
void AccountSdkUIFacade::ShowPasswordLoginUI() {
    const bool loggedIn = State().HasLoggedIn();
    _app.Get<ServicesLog>().Log(loggedIn ? "InitChildView True" : "InitChildView False");
    if (!loggedIn && State().OnlyLoginByOAuth()) HideRightBottom();
    Close(AccountWindows::Login);
    Close(AccountWindows::EmailLoginAndRegistration);
    if (!loggedIn) OpenLoginView("");

    if (!State().State.User.Banned) return;
    constexpr float Seconds = 2;
    const auto& texts = _app.Get<Accounts::Localization>();
    _app.Get<Accounts::CommonUiUtil>().Toast(texts.GetErrorCodeLocalization(LegacyErrCode::Account_forbidden), Seconds);
}

void AccountSdkUIFacade::ClickDataBtn() {
    Close(AccountWindows::CloudSave);
    Open(AccountWindows::Information);
}

void AccountSdkUIFacade::ClickInfoBtn() {
    Close(AccountWindows::Information);
    Open(AccountWindows::CloudSave);
}

void AccountSdkUIFacade::ShowRightBottom() {
    Window().CloudSaveInfoBtn->SetActive(State().Config.Distro.AdditionalRules.ShowCloudInfoButton);
    SetAccountInformationBtnActive(true);
}

void AccountSdkUIFacade::HideRightBottom() {
    Window().CloudSaveInfoBtn->SetActive(false);
    SetAccountInformationBtnActive(false);
}

void AccountSdkUIFacade::SetAccountInformationBtnActive(bool active) {
    Window().AccountInformationBtn->SetActive(active);
}

bool AccountSdkUIFacade::GetAccountisActiveAndEnabled(bool isIgnorerightbottombtn) {
    const auto isShown = [](const Ref<Object>& button) { return button->IsActiveItself(); };
    return !_views.ShowingViews.IsEmpty() ||
           (!isIgnorerightbottombtn && (isShown(Window().CloudSaveInfoBtn) || isShown(Window().AccountInformationBtn)));
}

Ref<EUIBaseView> AccountSdkUIFacade::Open(const char* window) {
    Close(window);
    const Ref<EUIBaseView> view = _app.Need<Templates>().Instantiate(window, *Window().views)->Get<EUIBaseView>();
    view->Key = window;
    _views.ShowingViews.Push(*view);
    return view;
}

void AccountSdkUIFacade::Close(const char* window) {
    if (const Ref<EUIBaseView> view = Find(window)) view->Close();
}

void AccountSdkUIFacade::OpenLoginView(const std::string& account) {
    if (State().OnlyLoginByOAuth()) return;
    if (!account.empty()) typedAccount = account;
    Open(GetLoginView());
}

void AccountSdkUIFacade::AddUsedAccount(const std::string& account) {
    SdkCache& cache = State().Core.Cache;
    std::vector<std::string>& accounts = cache.UsedAccounts();
    std::erase(accounts, account);
    accounts.insert(accounts.begin(), account);
    cache.SaveUsedAccounts();
    typedAccount.clear();  // The login window then begins with the latest used account.
}

void AccountSdkUIFacade::OpenChangePhoneView() {
    const Ref<CommonPhoneVerifyView> form = OpenPhoneForm(&AccountSdkController::PhoneChangeAccount);
    form->SetTitleGa(form->changePicture)
        .SetTitleText("cloudsave/change_phone_number")
        .SetGuideText("cloudsave/phone_change_account", State().State.User.Phone);
}

void AccountSdkUIFacade::OpenBindPhoneView(const std::function<void()>& closed) {
    const Ref<CommonPhoneVerifyView> form = OpenPhoneForm(&AccountSdkController::EmailAccountBindPhone);
    form->SetTitleGa(form->bindPicture)
        .SetTitleText("cloudsave/bind_phone")
        .SetGuideText("cloudsave/phone_bind_account", State().State.User.Email);
    if (closed) form->OnCloseAction.Listen(*this, closed);
}

Ref<CommonPhoneVerifyView> AccountSdkUIFacade::OpenPhoneForm(PhoneAction action) {
    const Ref<CommonPhoneVerifyView> form =
        Open(AccountWindows::PhoneVerification)->GetObject().Get<CommonPhoneVerifyView>();
    form->VerifyPhoneResult.Listen(*this, [this, action, form](const CommonPhoneVerifyView::Typed& typed) {
        ActOnPhone(action, form, typed.phone, typed.password, typed.code);
    });
    return form;
}

Task<> AccountSdkUIFacade::ActOnPhone(PhoneAction action, Ref<CommonPhoneVerifyView> form, std::string phone,
                                      std::string password, std::string code) {
    const AccountOutcome outcome = co_await (_app.Get<AccountSdkController>().*action)(phone, password, code);
    LogInfo("The new phone number: {}", outcome.ToString());
    if (!outcome.ok) co_return;
    AddUsedAccount(phone);
    if (form) form->Close();
}

bool AccountSdkUIFacade::IsRegistrationOff() {
    constexpr float Seconds = 2;
    const PasswordAuthGrantType* grant = State().Config.Distro.GetPasswordAuth();
    if (!grant || !grant->AllowRegister.Disabled) return false;
    const std::string& warning = grant->AllowRegister.DisabledWarning;
    const std::string usual = _app.Get<Accounts::Localization>().Text("注册功能暂时关闭");
    _app.Get<Accounts::CommonUiUtil>().Toast(warning.empty() ? usual : warning, Seconds);
    return true;
}

LoginWindow& AccountSdkUIFacade::Window() {
    if (!_window) {
        _window = _app.Need<Templates>().Instantiate("LoginWindow", *GetCloudSaveCanvas())->Get<LoginWindow>();
        _window->GetObject().SetActive(false);
        ShowRightBottom();
    }
    return *_window;
}

Ref<EUIBaseView> AccountSdkUIFacade::Find(const char* window) const {
    for (const Ref<ScreenBase>& screen : _views.ShowingViews.All()) {
        const Ref<EUIBaseView> view = ScreenAs<EUIBaseView>(screen);
        if (view->Key == window) return view;
    }
    return {};
}

const char* AccountSdkUIFacade::GetLoginView() const {
    const bool byEmailOnly = State().State.View.LoginPlaneType == SdkLoginView::LoginPlane::EmailOnly;
    return byEmailOnly ? AccountWindows::EmailLoginAndRegistration : AccountWindows::Login;
}

const char* AccountSdkUIFacade::GetRegisteView() const {
    const bool byPhone = State().State.View.RegisterPlaneType == SdkLoginView::RegisterPlane::Phone;
    return byPhone ? AccountWindows::PhoneRegistration : AccountWindows::EmailLoginAndRegistration;
}

AccountStateManager& AccountSdkUIFacade::State() const { return _app.Need<AccountStateManager>(); }

void AccountSdkUIFacade::LogOut(bool logoutSuccess) {
    if (!logoutSuccess) return;
    Close(AccountWindows::PhoneRegistration);
    if (State().OnlyLoginByOAuth() && _window) HideView();
}
