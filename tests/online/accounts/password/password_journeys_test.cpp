/*
 * Runs whole password journeys through the account flows of a game against a server: registration,
 * login, reset, change of account and binding of a phone. A step is checked by the outcome its
 * flow returns, by the events the player would see and by the state or database left behind.
 * Reading app->Seen() also empties it, so a comparison covers just what happened since the last
 * read, and helpers such as LogsIn and FetchCode discard events too. The last test runs many flows
 * in a row and then searches the files and the log for passwords, tokens, link keys and codes.
 */
#include <filesystem>
#include <map>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "online/accounts/password_fixture.h"

namespace password_journeys_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

struct PasswordJourneys : PasswordFixture {
    static inline const std::string OtherNumber = "13900000001", OtherAddress = "bea@example.org";

    // Changes just the first character, so the result has the length of the code but cannot equal
    // it: "0421" becomes "1421" and "7421" becomes "0421". The code is taken by value, so the
    // caller's string stays usable for the correct attempt.
    static std::string Mistyped(std::string code) { return code.replace(0, 1, code[0] == '0' ? "1" : "0"); }

    // The contents of all files of the game and the server, by file name.
    std::map<std::string, std::string> Files() {
        // Both stores are flushed before the folders are walked, so that the search sees their
        // current values and not older files.
        app->Need<Preferences>().Flush();
        app->Manager().Core.Cache.Flush();
        std::map<std::string, std::string> files;
        for (const std::filesystem::path& folder : {machine.Path(), app->folder.Path(), server.Folder()}) {
            for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
                // Files of the same name in different folders share one key, hence += instead of
                // an assignment that would drop the earlier content. A file that cannot be read
                // adds nothing.
                if (entry.is_regular_file()) files[entry.path().filename()] += ReadFile(entry).value_or("");
            }
        }
        return files;
    }
};

TEST_F(PasswordJourneys, RegistersByPhoneAndSignsIn) {
    Start("phone");
    // This login stays open during the whole registration. The password login further down
    // completes it, which startUp shows at the end.
    const Task<LoginGenericResult> startUp = app->Sdk().Login();
    std::vector<float> countdowns;
    // Listens before the code is requested, since the countdown is announced as part of sending.
    app->Need<Accounts::CommonUiUtil>().WaitSmsTextAction.Listen(*this,
                                                                 [&](float time) { countdowns.push_back(time); });

    EXPECT_EQ(Await(SendSmsAndConfirm(PhoneNumber)), Done("验证码已发送"));
    EXPECT_THAT(app->Seen(), ElementsAre("dialog 确认手机号码: 我们将发送验证码短信到这个号码 +86 13800000000",
                                         "loading 15", "hide", "toast 验证码已发送"));
    EXPECT_THAT(countdowns, ElementsAre(60));

    const std::string code = server.CodeFor(PhoneNumber);
    const ExpectedLog refusals("A password call failed");
    // The same code has to survive a wrong guess, a successful check and a refused registration
    // before CommonRegiste uses it. Checking a code therefore must not use it up.
    EXPECT_EQ(Await(Flows().VerifySmsCode(PhoneNumber, Mistyped(code))), Refused("验证码错误，请重新获取验证码"));
    EXPECT_EQ(Await(Flows().VerifySmsCode(PhoneNumber, code)), Done("验证成功"));
    EXPECT_FALSE(Await(Flows().PhoneRegiste(PhoneNumber, Mistyped(code), Password, Password)).ok);
    EXPECT_EQ(app->State().Status, LoginStatus::Registing);
    EXPECT_THAT(app->Seen(), ElementsAre("toast 验证码错误，请重新获取验证码", "toast 验证成功", "loading 15",
                                         "sign-up 2", "hide", "toast 验证码错误，请重新获取验证码"));

    EXPECT_EQ(Await(Flows().CommonRegiste(PhoneNumber, code, Password, Password)), Done("注册成功"));
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "sign-up ok", "hide", "toast 注册成功"));
    EXPECT_EQ(app->State().Status, LoginStatus::RegisteSuccess);
    // Registering does not sign in: there is no session token until the login that follows.
    EXPECT_EQ(app->State().Session.Token, "");

    // The blanks around the password include a no-break space and an ideographic space. The
    // account was registered without them, so the login works only if both kinds are trimmed as
    // well.
    EXPECT_EQ(Await(Flows().EmailOrPhoneLogin(PhoneNumber, " \u00A0" + Password + "\u3000 ")), Done("登录成功"));
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "login ok", "toast 登录成功", "hide"));
    EXPECT_EQ(app->Outcome(startUp), LoginErrorCode::Ok);
    EXPECT_EQ(app->State().View.LastLoginAccount, PhoneNumber);
    EXPECT_EQ(StartSignedIn("phone").State().User.Phone, PhoneNumber) << "the next start needs no password";
}

TEST_F(PasswordJourneys, AnAddressHasItsAccountOnceItsLinkIsOpened) {
    Start("email");
    std::string opened;
    app->Need<Accounts::CommonUiUtil>().OpenUrlAction.Listen(*this, [&](const std::string& url) { opened = url; });
    const std::string sent = "验证邮件已发送到邮箱：ann@gmail.com，请在1h内点击邮件中的链接完成注册";

    EXPECT_EQ(Await(Flows().CommonRegiste(Address, "", Password, Password)), Done(sent));
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "sign-up ok", "dialog 通知: " + sent, "hide", "toast " + sent));
    // The account does not exist before its link is opened, so the status goes back to UnLogin,
    // unlike the RegisteSuccess after a registration by phone.
    EXPECT_EQ(app->State().Status, LoginStatus::UnLogin);
    // Confirming the notice opens the web mail that belongs to the domain of the address, here
    // gmail.com.
    app->dialog.onConfirm();
    EXPECT_EQ(opened, "https://mail.google.com");

    const ExpectedLog unknown("login failed"), taken("A password call failed with 1");
    EXPECT_FALSE(LogsIn(Address, Password));
    EXPECT_EQ(OpenLinkFor(Address, Password), 200);
    EXPECT_TRUE(LogsIn(Address, Password));
    EXPECT_EQ(Await(Flows().EmailRegiste(Address, "", NewPassword, NewPassword)), Refused("该账号已经被注册了"));
    EXPECT_TRUE(app->Manager().HasLoggedIn()) << "a registration signs nobody out";
}

// It does not matter which reply comes first.
TEST_F(PasswordJourneys, OfTwoLoginsAtOnceTheLaterCounts) {
    Start("email");
    RegisterAddress();
    OutwaitThrottles();
    RegisterAddress(OtherAddress);
    // The initializers run from left to right, so the first login is already under way when the
    // second starts. Neither is awaited before both have begun; awaiting the first at once would
    // turn this into two logins in sequence.
    const AccountFlow first = Flows().EmailOrPhoneLogin(Address, Password),
                      second = Flows().EmailOrPhoneLogin(OtherAddress, Password);
    EXPECT_FALSE(Await(first).ok);
    EXPECT_TRUE(Await(second).ok);
    EXPECT_EQ(app->State().User.Email, OtherAddress);
    // Both logins show and hide their loading screen, but the overtaken one adds neither "login
    // ok" nor a toast. The order is left open because the replies may arrive either way round.
    EXPECT_THAT(app->Seen(),
                UnorderedElementsAre("loading 15", "loading 15", "hide", "login ok", "toast 登录成功", "hide"));
}

TEST_F(PasswordJourneys, AResetByEmailChangesNothingUntilItsLinkIsOpened) {
    Start("email");
    RegisterAddress();
    // The whole table is kept as text, so a change in any column would show in the comparison
    // after the request.
    const std::string before = server.Sql("SELECT * FROM accounts");
    const std::string sent = "已发送邮件到绑定的邮箱，请在邮箱中确认修改操作";

    // The code is empty because a reset by email is confirmed through the link instead.
    EXPECT_EQ(Await(Flows().CommonChangePassword(Address, NewPassword, NewPassword, "")), Done(sent));
    EXPECT_THAT(app->Seen(), ElementsAre("loading 10", "dialog 通知: " + sent, "hide", "toast " + sent));
    EXPECT_EQ(server.Sql("SELECT * FROM accounts"), before);
    const ExpectedLog wrong("login failed");
    EXPECT_FALSE(LogsIn(Address, NewPassword));
    EXPECT_TRUE(LogsIn(Address, Password));

    EXPECT_EQ(OpenLinkFor(Address, NewPassword), 200);
    EXPECT_FALSE(LogsIn(Address, Password));
    EXPECT_TRUE(LogsIn(Address, NewPassword));
    // No mail was sent since the last opening, so this is the same link again: it works once and
    // is then gone.
    EXPECT_EQ(OpenLinkFor(Address, NewPassword), 404);
}

TEST_F(PasswordJourneys, AResetByPhoneNeedsTheCode) {
    Start("phone");
    RegisterPhone();
    const std::string code = FetchCode(PhoneNumber);
    // Each attempt first moves the clocks on by 61 seconds. With the login in between, the code is
    // 4 * 61 = 244 seconds old when the last reset uses it, so it must stay valid at least that
    // long, and through a wrong guess.
    const auto reset = [&](const std::string& number, const std::string& typed) {
        OutwaitThrottles();
        return Await(Flows().CommonChangePassword(number, NewPassword, NewPassword, typed));
    };

    const ExpectedLog refusals("A password call failed"), wrong("login failed");
    EXPECT_EQ(reset(OtherNumber, code), Refused("该账号未注册，请注册后重试"));
    EXPECT_EQ(reset(PhoneNumber, Mistyped(code)), Refused("重置密码失败：验证码错误"));
    EXPECT_FALSE(LogsIn(PhoneNumber, NewPassword));
    EXPECT_EQ(reset(PhoneNumber, code), Done("密码修改成功"));
    EXPECT_FALSE(LogsIn(PhoneNumber, Password));
    EXPECT_TRUE(LogsIn(PhoneNumber, NewPassword));
}

TEST_F(PasswordJourneys, AResetLeavesTheGameSignedIn) {
    Start("phone", AllowBothKinds);
    // Asks for the profile through the client instead of reading HasLoggedIn, so that a session
    // which the server had ended with the reset would be noticed.
    const auto isSignedIn = [&] {
        return app->Await(app->Manager().Client.UserProfile.GetUserProfileAsync({})).IsOk();
    };
    RegisterPhone();
    ASSERT_TRUE(LogsIn(PhoneNumber, Password));
    EXPECT_TRUE(Await(Flows().CommonChangePassword(PhoneNumber, NewPassword, NewPassword, FetchCode(PhoneNumber))).ok);
    EXPECT_TRUE(isSignedIn());

    RegisterAddress();
    ASSERT_TRUE(LogsIn(Address, Password));
    EXPECT_TRUE(Await(Flows().CommonChangePassword(Address, NewPassword, NewPassword, "")).ok);
    // The password changes when the link is opened, not when the reset is requested, so the
    // session is checked after this step.
    EXPECT_EQ(OpenLinkFor(Address, NewPassword), 200);
    EXPECT_TRUE(isSignedIn());
}

TEST_F(PasswordJourneys, MovesToAnotherAddressAndSignsOutWhenTheNoticeIsRead) {
    Start("email");
    RegisterAddress("taken@example.org");
    RegisterAddress();
    ASSERT_TRUE(LogsIn(Address, Password));
    // Kept to show at the end that the new address leads to the same player and not to a new
    // account.
    const int64_t player = app->State().User.PlayerId;
    // One code, sent to OtherAddress, serves all five attempts. The refusals for the two occupied
    // addresses name the address although the code does not belong to them, so that check outranks
    // the one of the code.
    const std::string code = FetchCode(OtherAddress);
    const auto change = [&](auto... input) { return Await(Flows().CommonChangeAccount(input...)); };

    EXPECT_EQ(change(OtherAddress, NewPassword, code), Refused("密码错误"));
    EXPECT_EQ(change(OtherAddress, Password, Mistyped(code)), Refused("验证码错误，请重新获取验证码"));
    EXPECT_EQ(change("taken@example.org", Password, code), Refused("该邮箱被占用，请更换邮箱"));
    // Drops the events of the first three refusals, so that the list compared below starts with
    // the toast of the fourth.
    app->Seen();
    // The player's own current address counts as occupied too.
    EXPECT_EQ(change(Address, Password, code), Refused("该邮箱被占用，请更换邮箱"));
    EXPECT_EQ(change(OtherAddress, Password, code), Done("账户修改成功"));
    EXPECT_TRUE(app->Manager().HasLoggedIn());
    // The session outlives the change until the notice is confirmed; "account ended" and "logout"
    // follow from this call.
    app->dialog.onConfirm();
    EXPECT_THAT(app->Seen(), ElementsAre("toast 该邮箱被占用，请更换邮箱", "dialog 通知: 账户修改成功",
                                         "toast 账户修改成功", "account ended", "logout"));

    EXPECT_TRUE(LogsIn(OtherAddress, Password));
    EXPECT_EQ(app->State().User.PlayerId, player);
}

TEST_F(PasswordJourneys, ALoginWithoutARequiredPhoneIsAnnouncedAfterTheReminder) {
    Start("email", [](GameConfig& config) { AllowBothKinds(config), config.Distro.Profiles.Phone.Required = true; });
    std::function<void()> closeBindingScreen;
    // Keeps the callback instead of calling it, so that the test decides when the binding screen
    // closes.
    app->Need<CloudSaveUiUtil>().OpenBindPhoneViewAction.Listen(*this,
                                                                [&](auto& close) { closeBindingScreen = close; });
    RegisterAddress();

    EXPECT_TRUE(Await(Flows().EmailOrPhoneLogin(Address, Password)).ok);
    // The flow has already ended well and shown its toast, but "login ok" is missing: it waits for
    // the answer to the reminder.
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", HasSubstr("dialog 警告: 请在30天内"), "toast 登录成功", "hide"));
    app->dialog.onCancel();
    EXPECT_THAT(app->Seen(), ElementsAre("login ok"));

    ASSERT_TRUE(LogsIn(Address, Password));
    // Confirming opens the binding screen, which postpones "login ok" further until that screen is
    // closed. Cancelling, as above, announces the login at once.
    app->dialog.onConfirm();
    EXPECT_THAT(app->Seen(), IsEmpty());
    closeBindingScreen();
    EXPECT_THAT(app->Seen(), ElementsAre("login ok"));

    const std::string code = FetchCode(PhoneNumber);
    EXPECT_EQ(Await(Flows().EmailAccountBindPhone(PhoneNumber, Password, code)), Done("手机号绑定成功"));
    app->dialog.onConfirm();
    closeBindingScreen();
    EXPECT_EQ(app->Seen().back(), "logout") << "no login is announced while nobody is signed in";

    // Calls the flow directly because LogsIn would discard the events compared next, so the wait
    // that LogsIn includes is needed here. With the phone bound there is no reminder, and "login
    // ok" comes without a dialog.
    OutwaitThrottles();
    Await(Flows().EmailOrPhoneLogin(Address, Password));
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "login ok", "toast 登录成功", "hide"));
    EXPECT_EQ(app->State().User.Phone, PhoneNumber);
}

TEST_F(PasswordJourneys, AProtectedStoreSignsInUntilItsPasswordIsWrong) {
    // Keeps the last password in a plain member, so that the test can plant a right or a wrong one
    // and see when it is erased.
    struct ProtectedCache : SdkCache {
        using SdkCache::SdkCache;
        std::string LastLoginSuccessPassword() const override { return kept; }
        void SetLastLoginSuccessPassword(const std::string& password) override { kept = password; }
        std::string kept;
    };
    Start("phone");
    auto& cache = app->Make<ProtectedCache>(*app, "game", machine / "protected.json");
    app->Lend<SdkCache>(cache);
    RegisterPhone();
    // Only the account is remembered at this point. Without a password beside it, DefaultLogin
    // refuses for lack of cached data.
    cache.SetLastLoginSuccessAccount(PhoneNumber);
    EXPECT_EQ(Await(Flows().DefaultLogin()), Refused("默认登录失败：没有缓存数据"));
    app->Seen();

    cache.kept = Password;
    EXPECT_TRUE(Await(Flows().DefaultLogin()).ok);
    // The second toast comes from DefaultLogin itself, after the login beneath it has shown its
    // own and hidden the loading screen.
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "login ok", "toast 登录成功", "hide", "toast 登录成功"));

    cache.kept = NewPassword;
    const ExpectedLog wrong("login failed");
    EXPECT_FALSE(Await(Service().BaseLogin(PhoneNumber, NewPassword, false)).ok);
    EXPECT_THAT(app->Seen(), ElementsAre(HasSubstr("toast 登录失败"))) << "no event but for an active call";
    // The sum is empty only if both parts are: a wrong password erases the remembered account
    // along with the password.
    EXPECT_EQ(cache.LastLoginSuccessAccount() + cache.kept, "");
}

TEST_F(PasswordJourneys, AfterAllFlowsNoSecretLiesAround) {
    std::string log;
    // The listener is set up before Start, so it hears the log from the beginning, and it sits in
    // an optional so that it can be ended before the log is searched. The string it appends to is
    // declared first and thus outlives it.
    std::optional<LogListener> listener(std::in_place, [&](LogLevel, std::string_view line) { log += line; });
    const ExpectedLog wrong("login failed"), refusals("A password call failed");
    const std::string typo = "mistyped7horse";
    Lines tokens, codes, links;
    // A failed ASSERT leaves just this lambda, not the test; the token is then not recorded.
    const auto logIn = [&](const std::string& account, const std::string& password) {
        ASSERT_TRUE(LogsIn(account, password)) << account;
        tokens.push_back(app->State().Session.Token);
    };
    // Returns a copy, because a reference into codes could dangle once the vector grows.
    const auto code = [&](const std::string& recipient) { return codes.emplace_back(FetchCode(recipient)); };
    // Keeps what follows "key=": if that starts at position 30, the key runs from position 34 to
    // the end. The link must contain "key=".
    const auto keepLink = [&](const std::string& link) { links.push_back(link.substr(link.find("key=") + 4)); };

    Start("phone", AllowBothKinds);
    EXPECT_TRUE(Await(Flows().VerifySmsCode(PhoneNumber, code(PhoneNumber))).ok);
    EXPECT_TRUE(Await(Flows().PhoneRegiste(PhoneNumber, codes.back(), Password, Password)).ok);
    // The number is taken by now, so this sends a password that is refused. It must leave no trace
    // either, like the one in the failed login below.
    EXPECT_FALSE(Await(Flows().PhoneRegiste(PhoneNumber, codes.back(), typo, typo)).ok);
    EXPECT_FALSE(LogsIn(PhoneNumber, typo));
    EXPECT_TRUE(Await(Flows().PhoneChangePassword(PhoneNumber, NewPassword, NewPassword, code(PhoneNumber))).ok);
    logIn(PhoneNumber, NewPassword);
    EXPECT_TRUE(Await(Flows().CommonChangeAccount(OtherNumber, NewPassword, code(OtherNumber))).ok);
    Flows().LogoutAll();
    RegisterAddress();
    // LinkFor returns the newest link, so the one of the registration has to be kept before the
    // reset sends another.
    keepLink(server.LinkFor(Address));
    EXPECT_TRUE(Await(Flows().EmailChangePassword(Address, NewPassword, NewPassword)).ok);
    keepLink(server.LinkFor(Address));  // The link is not opened, so its password stays pending.
    logIn(Address, Password);
    // PhoneNumber is free again, since the first account has moved to OtherNumber.
    EXPECT_TRUE(Await(Flows().EmailAccountBindPhone(PhoneNumber, Password, code(PhoneNumber))).ok);
    EXPECT_TRUE(Await(Flows().EmailChangeAccount(OtherAddress, Password, code(OtherAddress))).ok);
    logIn(OtherAddress, Password);

    // The server is stopped before its files are read, and the listener ends before the log is
    // extended and searched.
    server.Stop();
    listener.reset();
    for (const std::string& line : app->Need<KitLog>().GetAllLog()) log += line;
    std::map<std::string, std::string> places = Files();
    places["the log"] = log;
    const auto placesOf = [&](const std::string& secret) {
        Lines found;
        for (const auto& [name, content] : places) {
            if (content.find(secret) != content.npos) found.push_back(name);
        }
        return found;
    };
    // Proves that the search works: the phone number must turn up in these places. Without this,
    // the empty results below could just mean that nothing was searched.
    ASSERT_THAT(placesOf(PhoneNumber), testing::IsSupersetOf({"the log", "server.db", "outbox.txt"}));
    for (const std::string& password : {Password, NewPassword, typo}) EXPECT_THAT(placesOf(password), IsEmpty());
    // The token of the current session may lie in the cache of the game and nowhere else. It is
    // then removed from the list, because the tokens of the earlier sessions must not be found at
    // all.
    EXPECT_THAT(placesOf(tokens.back()), ElementsAre("Cache.json"));
    tokens.pop_back();
    for (const std::string& token : tokens) EXPECT_THAT(placesOf(token), IsEmpty());
    for (const std::string& key : links) EXPECT_THAT(placesOf(key), ElementsAre("outbox.txt"));
    // A match counts only if no hexadecimal digit touches it on either side: for the code 482193,
    // "code 482193." would fail the test, while "a4821930" would not.
    for (const std::string& digits : codes)  // A code may occur by chance inside a longer number.
        EXPECT_THAT(log, testing::Not(testing::ContainsRegex("[^0-9a-f]" + digits + "([^0-9a-f]|$)")));
}

}  // namespace password_journeys_test
