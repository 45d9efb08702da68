#include "online/accounts/session/account_state_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/text/numbers.h"
#include "online/accounts/session/account_cache.h"
#include "online/platform/kit/regex_util.h"

namespace {

bool IsPhoneOrEmail(UniversalSdkType kind) {
    return kind == UniversalSdkType::Phone || kind == UniversalSdkType::Email;
}

SdkLoginView LoginViewOf(const PasswordAuthGrantType* grant) {
    if (!grant) return {};
    using Login = SdkLoginView::LoginPlane;
    using Register = SdkLoginView::RegisterPlane;
    return {grant->AllowLogin == PasswordAuthAccountType::Email ? Login::EmailOnly : Login::PhoneOrEmail,
            grant->AllowRegister.AccountType == PasswordAuthAccountType::Phone ? Register::Phone : Register::Email,
            !grant->ForceLogin};
}

std::optional<int64_t> NumberAmongDetails(const std::map<std::string, std::string>& details, const std::string& name) {
    const auto detail = details.find(name);
    int64_t number = 0;
    if (detail == details.end() || !TypeParse::TryParse(detail->second, number)) return std::nullopt;
    return number;
}

}  // namespace

bool IsPasswordKind(UniversalSdkType kind) { return IsPhoneOrEmail(kind) || kind == UniversalSdkType::AccountName; }

AccountStateManager::AccountStateManager(Scope& app, PandrelServiceCore& core, GameConfig& config)
    : State{.UniqueId = core.Context.UniqueId(), .View = LoginViewOf(config.Distro.GetPasswordAuth())},
      Events(app.Get<SdkEvents>()),
      Core(core),
      Config(config),
      Client(core.Http()),
      _app(app),
      _log(app.Get<ServicesLog>()) {
    Watch(app);
    if (const auto cached = Accounts::Cache::GetSdkStateCache(Core.Cache)) {
        State.Session = *cached->Session;
        Core.Context.SetToken(State.Session.Token);
    }
    _log.Log("AccountStateManager initialized");
}

Scope& AccountStateManager::AccountScope() {
    if (!_account) throw std::logic_error("nobody is signed in");
    return *_account;
}

void AccountStateManager::Login(UniversalSdkType kind, const UserAuthService::LoginReply& reply) {
    Login(reply, GrantInfo{kind});
}

void AccountStateManager::Login(const UserAuthService::LoginReply& reply, const GrantInfo& grant) {
    _log.Log(fmt::format("call AccountStateManager.Login reply.NativeUser is null: {}",
                         reply.NativeUser ? "False" : "True"));
    if (!reply.User || !reply.Session || !Accounts::Session::IsToken(reply.Session->Token.value_or("")))
        throw std::runtime_error("the reply has no user or no token");

    const bool accountEnded = EndAccountOfOthers(reply.User->Id);
    SignInAs(Accounts::User::From(reply));
    State.Session = Accounts::Session::From(*reply.Session);
    State.Session.LoginBy = State.CurrentLoginType = grant.LoginBy;
    Core.Context.SetToken(State.Session.Token);
    Accounts::Cache::SaveSdkStateCache(Core.Cache, {State.User, State.Session});
    if (accountEnded) Events.AccountEnded.Raise();
}

void AccountStateManager::Logout() {
    ExternalLogout();
    Events.OnLogoutAction(true);
}

void AccountStateManager::ExternalLogout() {
    const bool accountEnded = _account != nullptr;
    State.Status = LoginStatus::UnLogin;  // Set first, because objects that end with the account may read it.
    _account.reset();
    AgentLogoutWatch.EndOwned();
    State.User = {};
    State.Session = {};
    Core.Context.SetToken("");
    Accounts::Cache::ClearSdkStateCache(Core.Cache);
    if (accountEnded) Events.AccountEnded.Raise();
}

bool AccountStateManager::EndAccountOfOthers(int64_t userId) {
    if (!_account || _accountsUser == userId) return false;
    State.Status = LoginStatus::UnLogin;  // Set first, because objects that end with the account may read it.
    _account.reset();
    return true;
}

void AccountStateManager::SignInAs(Accounts::User user) {
    if (!_account) _account = std::make_unique<Scope>(&_app);
    _accountsUser = user.Id;
    State.User = std::move(user);
    State.Status = LoginStatus::LoggedIn;
    ++_signInCount;
}

Task<bool> AccountStateManager::Renew(UniversalSdkType kind) {
    const std::optional<Accounts::Session> cached = CachedSessionFor(kind);
    if (!cached) co_return false;
    const ApiResult<UserAuthService::LoginReply> reply = co_await RequestProfile();
    if (!IsCurrentToken(cached->Token)) co_return false;
    if (reply.IsOk() && reply.Data().User) {
        TakeRenewal(reply.Data(), cached->LoginBy, kind);
        co_return true;
    }

    AccountFailure failure{.Error = {cached->LoginBy, true}};
    if (reply.IsOk() || reply.Error().FailedBy(HttpFailure::Kind::Timeout)) {
        _log.LogError(reply.IsOk() ? "the reply has no user" : reply.Error().what());
    } else {
        const Errors::ErrorResponse& refusal = reply.Error().Result;
        if (refusal.Error == int(LoginErrorCode::PlayerHasBeenBanned)) HandleBanInfo(DetailsOf(reply.Error()));
        failure.Error.ErrCode = refusal.Error;
        failure.Error.ErrMsg = refusal.Msg;
    }
    Events.OnRenewResultAction(failure);
    co_return false;
}

std::optional<Accounts::Session> AccountStateManager::CachedSessionFor(UniversalSdkType kind) const {
    const std::optional<SdkStateCache> cached = Accounts::Cache::GetSdkStateCache(Core.Cache);
    if (!cached) return std::nullopt;
    const UniversalSdkType madeBy = cached->Session->LoginBy;
    return madeBy == kind || (IsPhoneOrEmail(madeBy) && IsPhoneOrEmail(kind)) ? cached->Session : std::nullopt;
}

Task<ApiResult<UserAuthService::LoginReply>> AccountStateManager::RequestProfile() const {
    return Client.UserProfile.GetUserProfileAsync({Config.GetAllGrantTypeKey()});
}

void AccountStateManager::TakeRenewal(const UserAuthService::LoginReply& reply, UniversalSdkType cachedKind,
                                      UniversalSdkType kind) {
    const bool accountEnded = EndAccountOfOthers(reply.User.value().Id);
    SignInAs(Accounts::User::From(reply));
    if (accountEnded) Events.AccountEnded.Raise();
    const AccountSuccessResult renewed{cachedKind, true};
    Events.OnRenewResultAction(renewed);
    Events.OnLoginResultAction(renewed);
    State.CurrentLoginType = kind;
}

void AccountStateManager::HandleBanInfo(const std::map<std::string, std::string>& details) {
    State.User.Banned = true;
    State.User.RemainingBanTime = NumberAmongDetails(details, "timeLeft").value_or(-1);
    State.User.Id = NumberAmongDetails(details, "uid").value_or(State.User.Id);
}

bool AccountStateManager::AcceptLoginType(UniversalSdkType kind) const {
    return Accepts(kind, [](const PasswordAuthGrantType& grant) { return grant.AllowLogin; });
}

bool AccountStateManager::AcceptRegisterType(UniversalSdkType kind) const {
    return Accepts(kind, [](const PasswordAuthGrantType& grant) { return grant.AllowRegister.AccountType; });
}

bool AccountStateManager::Accepts(UniversalSdkType kind, AllowedAccounts allowedBy) const {
    if (!IsPhoneOrEmail(kind)) {
        const auto& grants = Config.Distro.GrantTypes;
        return grants && std::ranges::count(*grants, EnumName(kind), &GrantType::Type) > 0;
    }
    const PasswordAuthGrantType* grant = Config.Distro.GetPasswordAuth();
    const auto wanted =
        kind == UniversalSdkType::Phone ? PasswordAuthAccountType::Phone : PasswordAuthAccountType::Email;
    return grant && (allowedBy(*grant) == wanted || allowedBy(*grant) == PasswordAuthAccountType::PhoneAndEmail);
}

UniversalSdkType AccountStateManager::MatchAccountTypeByAccount(std::string_view account) {
    if (RegexUtil::IsEmail(account)) return UniversalSdkType::Email;
    return RegexUtil::IsPhoneNumber(account) ? UniversalSdkType::Phone : UniversalSdkType::Unknown;
}
