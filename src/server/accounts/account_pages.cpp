#include <fmt/format.h>

#include "engine/text/base64.h"
#include "engine/text/strings.h"
#include "engine/text/uri.h"
#include "server/accounts/account_routes.h"
#include "server/accounts/passwords.h"
#include "server/accounts/sessions.h"
#include "server/accounts/verification_codes.h"
#include "server/calls/html_page.h"

namespace {

constexpr const char* BindingPath = "/bind-email";
constexpr const char* BindingCodePath = "/bind-email/code";
constexpr const char* DeletionPath = "/new-logoff-account";

bool SignInByCookie(PlayerCall& call) {
    try {
        Authenticate(call, call.request.cookies["session"]);
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

// Shows `page` to a signed-in player. Asks other callers to open the page from the game.
template <typename Page>
auto WithCookie(Page page) {
    return [page](PlayerCall& call, const auto&... form) {
        if (SignInByCookie(call)) return page(call, form...);
        return HtmlPage(call, call.Text("account"))
            .Paragraph(call.Text("open_from_game"))
            .GoOnTo(ScriptMessage("refresh-token"))
            .CloseLink()
            .Answer();
    };
}

// This page reloads until it has a session cookie. The game sets the cookie after the first load.
HttpAnswer LoadingPage(PlayerCall& call) {
    const std::string_view wanted = call.request.query["redirectTo"];
    const std::string path(wanted.substr(0, wanted.find('?')));
    if (path != BindingPath && path != DeletionPath) throw Refusal::Invalid("no such page");
    if (SignInByCookie(call)) return HttpAnswer::Redirect(path);
    return HtmlPage(call, call.Text("loading")).GoOnTo("/loading?redirectTo=" + path, 1).CloseLink().Answer();
}

HtmlPage BindingPage(const ServerCall& call, const std::string& text) {
    HtmlPage page(call, call.Text("bind_email"));
    page.Paragraph(call.Text(text));
    return page;
}

HttpAnswer AddressForm(const ServerCall& call, const std::string& text) {
    return BindingPage(call, text)
        .Form(BindingPath, {{"email", call.Text("email")}}, call.Text("send_code"))
        .CloseLink()
        .Answer();
}

// A player with a password must enter it, too, because a bound address can reset the password.
HttpAnswer CodeForm(PlayerCall& call, const std::string& email, const std::string& text) {
    std::vector<HtmlPage::Input> inputs = {{"code", call.Text("code")}};
    if (ReadAccount(call, call.player).passwordHash) inputs.push_back({"password", call.Text("password"), true});
    return BindingPage(call, text)
        .Form(fmt::format("{}?email={}", BindingCodePath, EscapeUriData(email)), inputs, call.Text("bind"))
        .CloseLink()
        .Answer();
}

struct BoundEmail {
    std::string email;
    RECORD(BoundEmail, email)
};

HttpAnswer BindingOutcome(const ServerCall& call, const std::string& email, bool succeeded) {
    const std::string message =
        fmt::format("send-message?action-name=bind-email-{}&data={}", succeeded ? "success" : "failure",
                    EncodeBase64Url(WriteJson(BoundEmail{email})));
    return BindingPage(call, succeeded ? "email_bound" : "email_taken")
        .GoOnTo(ScriptMessage(message))
        .CloseLink()
        .Answer();
}

const char* TextOfRefusal(const Refusal& refusal) {
    return refusal.error == int(UserAuthService::LoginErrorKind::LoginAttemptThrottled) ? "wait_a_while"
                                                                                        : "not_an_email";
}

HttpAnswer TakeAddress(PlayerCall& call, const NamedValues& form) try {
    const std::string email = CheckedEmail(Miscs::Trim(form["email"]));
    if (FindPlayer(call, email)) return BindingOutcome(call, email, false);
    SendCode(call, email);
    return CodeForm(call, email, "code_sent");
} catch (const Refusal& refusal) {
    return AddressForm(call, TextOfRefusal(refusal));
}

HttpAnswer TakeAddressCode(PlayerCall& call, const NamedValues& form) try {
    const std::string email = CheckedEmail(call.request.query["email"]);
    if (ReadAccount(call, call.player).passwordHash && !IsRightPassword(call, call.player, form["password"]))
        return CodeForm(call, email, "wrong_password");
    if (FindPlayer(call, email)) return BindingOutcome(call, email, false);
    if (!TakeCode(call, email, Miscs::Trim(form["code"]))) return CodeForm(call, email, "wrong_code");
    call.db.Run("UPDATE accounts SET email = ? WHERE player = ?", email, call.player);
    return BindingOutcome(call, email, true);
} catch (const Refusal& refusal) {
    return AddressForm(call, TextOfRefusal(refusal));
}

HttpAnswer DeletionForm(PlayerCall& call) {
    return HtmlPage(call, call.Text("delete_account"))
        .Paragraph(call.Text("deletion_warning"))
        .Form(DeletionPath, {}, call.Text("delete_account"))
        .CloseLink()
        .Answer();
}

HttpAnswer AskForDeletion(PlayerCall& call) {
    call.db.Run("UPDATE accounts SET deletion_asked_at = ?, deletion_day = ?, deletion_days = 0 WHERE player = ?",
                call.now, call.now / SecondsInADay, call.player);
    call.db.Run("DELETE FROM sessions WHERE player = ?", call.player);
    return HtmlPage(call, call.Text("delete_account"))
        .Paragraph(call.Text("deletion_asked"))
        .GoOnTo(ScriptMessage("logoff-finished"))
        .CloseLink()
        .Answer();
}

}  // namespace

void AddAccountPages(Routes& routes) {
    routes.Plain(HttpMethod::Get, "/loading", LoadingPage);
    routes.Plain(HttpMethod::Get, BindingPath,
                 WithCookie([](PlayerCall& call) { return AddressForm(call, "bind_email_why"); }));
    routes.Form(BindingPath, WithCookie(TakeAddress));
    routes.Form(BindingCodePath, WithCookie(TakeAddressCode));
    routes.Plain(HttpMethod::Get, DeletionPath, WithCookie(DeletionForm));
    routes.Plain(HttpMethod::Get, "/logoff-account", WithCookie(DeletionForm));
    routes.Plain(HttpMethod::Post, DeletionPath, WithCookie(AskForDeletion));
}
