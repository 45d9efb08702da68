#include <fmt/format.h>

#include "engine/text/strings.h"
#include "engine/text/uri.h"
#include "server/accounts/account_routes.h"
#include "server/accounts/links.h"
#include "server/accounts/outbox.h"
#include "server/accounts/passwords.h"
#include "server/accounts/sessions.h"
#include "server/accounts/verification_codes.h"
#include "server/calls/html_page.h"
#include "server/calls/secrets.h"

namespace UserAuthService {
namespace {

// The error numbers differ between operations.
enum class RegistrationError { Taken = 1, WrongCode = 2 };
enum class ResetError { NotRegistered = 1, WrongCode = 3 };

constexpr const char* RegistrationLink = "/confirm-registration";
constexpr const char* ResetLink = "/confirm-password";

void SendCodeTo(ServerCall& call, const SendVerificationCodeArgs& args) {
    const std::string account = args.Account.value_or("");
    if (args.Type != VerificationKind::Email && args.Type != VerificationKind::Phone)
        throw Refusal::Invalid("no such kind of code");
    SendCode(call, args.Type == VerificationKind::Email ? CheckedEmail(account) : CheckedPhone(account));
}

void ValidateCode(ServerCall& call, const VerifyCodeArgs& args) {
    if (!IsRightCode(call, Miscs::ToLower(args.Account.value_or("")), args.Code.value_or("")))
        throw Refusal(RegistrationError::WrongCode, "wrong code");
}

LoginReply RegisterPhone(ServerCall& call, const RegisterByPhoneArgs& args) {
    const std::string phone = CheckedPhone(args.Phone.value_or(""));
    const std::string hash = HashNewPassword(call, args.Password.value_or(""));
    if (FindPlayer(call, phone)) throw Refusal(RegistrationError::Taken, "the number is taken");
    if (!TakeCode(call, phone, args.Verification_code.value_or("")))
        throw Refusal(RegistrationError::WrongCode, "wrong code");

    const int64_t player = CreateAccount(call);
    call.db.Run("UPDATE accounts SET phone = ?, password_hash = ? WHERE player = ?", phone, hash, player);
    LoginReply reply = OpenSession(call, player);
    reply.IsNewUser = true;
    return reply;
}

void ResetByPhone(ServerCall& call, const ResetPasswordByPhoneArgs& args) {
    const std::string phone = CheckedPhone(args.Phone.value_or(""));
    const std::string hash = HashNewPassword(call, args.Password.value_or(""));
    const std::optional<int64_t> player = FindPlayer(call, phone);
    if (!player) throw Refusal(ResetError::NotRegistered, "no such account");
    if (!TakeCode(call, phone, args.Code.value_or(""))) throw Refusal(ResetError::WrongCode, "wrong code");
    SetPassword(call, *player, hash, DigestOfSecret(call.SentToken()));
}

// Writes a link into the outbox. The change is made once the recipient opens the link and enters the chosen password.
void SendLink(ServerCall& call, const char* path, const ParkedChange& change) {
    PostToOutbox(call, *change.email, "link",
                 fmt::format("{}{}?key={}", call.site.url, path, ParkChange(call, change)));
}

void AskToRegisterEmail(ServerCall& call, const RegisterByEmailArgs& args) {
    const std::string email = CheckedEmail(args.Email.value_or(""));
    const std::string hash = HashNewPassword(call, args.Password.value_or(""));
    if (FindPlayer(call, email)) throw Refusal(RegistrationError::Taken, "the address is taken");
    SendLink(call, RegistrationLink, {LinkPurpose::Registration, std::nullopt, email, hash, std::nullopt});
}

void AskToResetByEmail(ServerCall& call, const ResetPasswordByEmailArgs& args) {
    const std::string email = CheckedEmail(args.Email.value_or(""));
    const std::string hash = HashNewPassword(call, args.Password.value_or(""));
    const std::optional<int64_t> player = FindPlayer(call, email);
    if (!player) throw Refusal(ResetError::NotRegistered, "no such account");
    SendLink(call, ResetLink, {LinkPurpose::PasswordReset, player, email, hash, DigestOfSecret(call.SentToken())});
}

HttpAnswer LinkPage(const ServerCall& call, const std::string& text, int status = 200) {
    return HtmlPage(call, call.Text("account")).Paragraph(call.Text(text)).Answer(status);
}

HttpAnswer AskForPassword(const ServerCall& call, const std::string& text) {
    return HtmlPage(call, call.Text("account"))
        .Paragraph(call.Text(text))
        .Form(fmt::format("{}?key={}", call.request.path, EscapeUriData(call.request.query["key"])),
              {{"password", call.Text("chosen_password"), true}}, call.Text("confirm"))
        .Answer();
}

// Changes nothing, because mail programs open links for a preview.
template <LinkPurpose Purpose>
HttpAnswer ShowLink(ServerCall& call) {
    if (!FindParkedChange(call, Purpose, call.request.query["key"])) return LinkPage(call, "link_unknown", 404);
    return AskForPassword(call, "link_why");
}

template <LinkPurpose Purpose, HttpAnswer (*Confirm)(ServerCall&, const ParkedChange&)>
HttpAnswer OpenLink(ServerCall& call, const NamedValues& form) {
    const std::string_view key = call.request.query["key"];
    const auto parked = FindParkedChange(call, Purpose, key);
    if (!parked) return LinkPage(call, "link_unknown", 404);
    try {
        if (!MatchesHash(call, form["password"], *parked->passwordHash, parked->player))
            return AskForPassword(call, "not_chosen_password");
    } catch (const Refusal&) {
        return AskForPassword(call, "wait_a_while");
    }
    const auto change = TakeParkedChange(call, Purpose, key);
    return change ? Confirm(call, *change) : LinkPage(call, "link_unknown", 404);
}

HttpAnswer ConfirmRegistration(ServerCall& call, const ParkedChange& change) {
    if (FindPlayer(call, *change.email)) return LinkPage(call, "email_taken", 409);
    const int64_t player = CreateAccount(call);
    call.db.Run("UPDATE accounts SET email = ?, password_hash = ? WHERE player = ?", change.email, change.passwordHash,
                player);
    return LinkPage(call, "registered");
}

HttpAnswer ConfirmReset(ServerCall& call, const ParkedChange& change) {
    if (FindPlayer(call, *change.email) != change.player) return LinkPage(call, "link_unknown", 404);
    SetPassword(call, *change.player, *change.passwordHash, change.keptSession.value_or(""));
    return LinkPage(call, "password_changed");
}

}  // namespace
}  // namespace UserAuthService

void AddRegistrationRoutes(Routes& routes) {
    using namespace UserAuthService;
    routes.Open(SendVerificationCode, SendCodeTo);
    routes.Open(ValidateVerificationCode, ValidateCode);
    routes.Open(RegisterByPhone, RegisterPhone);
    routes.Open(ResetPasswordByPhone, ResetByPhone);
    routes.Open(RegisterByEmail, AskToRegisterEmail);
    routes.Open(ResetPasswordByEmail, AskToResetByEmail);
    routes.Plain(HttpMethod::Get, RegistrationLink, ShowLink<LinkPurpose::Registration>);
    routes.Form(RegistrationLink, OpenLink<LinkPurpose::Registration, ConfirmRegistration>);
    routes.Plain(HttpMethod::Get, ResetLink, ShowLink<LinkPurpose::PasswordReset>);
    routes.Form(ResetLink, OpenLink<LinkPurpose::PasswordReset, ConfirmReset>);
}
