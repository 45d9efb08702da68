#include <functional>
#include <map>
#include <stdexcept>

#include "online/accounts/password/password_rules.h"
#include "online/accounts/password_fixture.h"
#include "online/platform/kit/frequent_check_util.h"
#include "online/scripted_peer.h"
#include "sim/data/localization.h"

// Password flows against a scripted server. password_journeys_test.cpp tests them against the real one.
namespace account_sdk_controller_test {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

struct PasswordFlows : PasswordFixture {
    static inline const std::string Code = "123456";

    void StartAtPeer(const std::string& distribution = "phone", const AccountApp::Adjust& adjust = AllowBothKinds) {
        StartAt(peer.Url(), distribution, adjust);
        const auto keep = [this](const AccountGenericResult& result) {
            if (!result.IsOk()) failure = result.Error();
        };
        app->Need<SdkEvents>().LoginResultAction.Listen(*this, keep);
        app->Need<SdkEvents>().SignUpResultAction.Listen(*this, keep);
    }
    void SignIn() {
        app->Manager().Login(UniversalSdkType::Phone,
                             {.Session = UserAuthService::SessionInfoLite{.Token = "token"},
                              .User = UserAuthService::UserProfile{.Id = 1, .Phone = PhoneNumber}});
    }
    void RefuseWith(int error) {
        peer.On("", PeerAnswer::Status(400, fmt::format(R"({{"error":{},"msg":"no"}})", error)));
    }

    ScriptedPeer peer;
    AccountFailure failure;  // The last failure of a login or registration.
};

TEST_F(PasswordFlows, BadInputIsToldAndNeverSent) {
    StartAtPeer("phone", {});
    AccountSdkController& flows = Flows();
    const auto expect = [&](const AccountFlow& flow, const std::string& text, const std::string& reason = "") {
        SCOPED_TRACE(text + reason);
        EXPECT_EQ(Await(flow), Refused(text));
        const Lines seen = app->Seen();
        ASSERT_EQ(seen.size(), reason.empty() ? 1u : 2u);
        EXPECT_EQ(seen.back(), "toast " + text);
        EXPECT_EQ(std::exchange(failure.Error.ErrMsg, ""), reason);
    };
    const std::string noAccount = "账号格式不正确", noNumber = "手机号格式不正确，请输入正确的手机号格式",
                      noAddress = "邮箱格式不正确，请输入正确的邮箱格式", noCode = "请输入您收到的六位数字验证码",
                      weak = "密码不少于八个字符，必须包含字母和数字", differ = "两次输入密码不一致，请检查密码";
    int mismatches = 0;
    app->Need<CloudSaveUiUtil>().PasswordDiffAction.Listen(*this, [&] { ++mismatches; });

    expect(flows.EmailOrPhoneLogin("ann", "密码密码密"), "密码长度过短，至少需要6位", "InvalidAccount&Password");
    expect(flows.EmailOrPhoneLogin("ann", std::string(32, 'a')), noAccount, "InvalidAccount");
    expect(flows.EmailOrPhoneLogin("ann", "abc de"), noAccount, "InvalidAccount");
    expect(flows.EmailOrPhoneLogin(Address, std::string(33, 'a')), "密码长度过长，不能超过32位", "InvalidPassword");
    expect(flows.EmailOrPhoneLogin(PhoneNumber, "       "), "密码格式错误，请确保密码中不含空格", "InvalidPassword");
    EXPECT_EQ(failure.Error.SdkType, UniversalSdkType::Phone);

    expect(flows.EmailRegiste("a b@c.com", "", "short", "short"), noAddress, "InvalidEmail");
    EXPECT_EQ(failure.Details["account"], "a b@c.com");
    expect(flows.EmailRegiste(Address, "", "short", "short"), weak, "InvalidPassword");
    expect(flows.PhoneRegiste("138", Code, Password, Password), noAccount, "InvalidAccount");
    expect(flows.PhoneRegiste("138", Code, "short", "short"), weak, "InvalidAccount&Password");
    expect(flows.PhoneRegiste(Address, Code, Password, Password), noNumber);
    expect(flows.PhoneRegiste(PhoneNumber, Code, Password, NewPassword), differ, "PasswordDifferent");
    EXPECT_THROW(Await(flows.CommonRegiste("ann", Code, Password, Password)), std::logic_error);

    expect(flows.SendSmsCode(Address), noNumber);
    expect(flows.SendEmailCode(PhoneNumber), "邮箱格式错误，请输入正确的邮箱格式");
    expect(flows.VerifySmsCode("138", Code), noNumber);
    expect(flows.VerifySmsCode(PhoneNumber, "12345"), noCode);

    expect(flows.CommonChangePassword(Address, Password, Password, Code), noAccount);
    expect(flows.EmailChangePassword(PhoneNumber, Password, Password), noAddress);
    expect(flows.PhoneChangePassword("138", "a", "b", ""), noNumber);
    expect(flows.PhoneChangePassword(PhoneNumber, "a", "b", ""), noCode);
    expect(flows.PhoneChangePassword(PhoneNumber, "a", "b", Code), differ);
    expect(flows.PhoneChangePassword(PhoneNumber, "a", "a", Code), weak);

    expect(flows.CommonChangeAccount(PhoneNumber, Password, Code), "您尚未登录，请先登录");
    expect(flows.EmailAccountBindPhone(PhoneNumber, Password, Code), "您尚未登录，请先登录");
    SignIn();
    expect(flows.CommonChangeAccount("", Password, Code), noNumber);
    expect(flows.CommonChangeAccount(PhoneNumber, Password, Code), "请修改不同的手机号");
    expect(flows.EmailChangeAccount("ann", Password, Code), "该邮箱被占用，请更换邮箱");
    expect(flows.EmailChangeAccount(Address, "", "1"), noCode);
    expect(flows.EmailChangeAccount(Address, "", Code), "密码不能为空");
    expect(flows.EmailAccountBindPhone(Address, Password, Code), noNumber);

    EXPECT_EQ(Await(Service().BaseRegister(Address, "", Password)), Refused("当前配置不支持此账号类型进行注册"));
    EXPECT_EQ(mismatches, 2);
    EXPECT_THAT(peer.Requests(), IsEmpty());
    using namespace AccountThrottles;
    for (const char* tag : {LOGINTAG, REGISTETAG, CLICKFORGETPASSWORDTAG, SENDSMSCODETAG, VERIFYSMSCODETAG})
        EXPECT_THAT(app->Need<FrequentCheckUtil>().GetDateCache(tag), IsEmpty()) << tag;
}

TEST_F(PasswordFlows, TheRulesOfANewPassword) {
    const Accounts::Localization& texts = Start().Need<Accounts::Localization>();
    const auto complaint = [&](const std::string& password, bool isComplex) {
        std::string message = "stale";
        const bool valid = Accounts::ValidatePassword(texts, {.UseComplexPasswordCheck = isComplex}, password, message);
        EXPECT_EQ(valid, message.empty());
        return message;
    };
    const std::string simple = texts.Text("account/password_len_invalid"),
                      complex = texts.Text("account/password_special_invalid"),
                      blank = texts.Text("cloudsave/password_cannot_contain_blank"),
                      tooLong = texts.Text("cloudsave/pass_long");
    const struct {
        std::string password, whenSimple, whenComplex;
    } cases[] = {{"abcdefg1", "", complex},
                 {"Abcdefg1", "", ""},
                 {"Abcdef1", simple, complex},
                 {"Ab1密码密码", simple, complex},
                 {"", simple, complex},
                 {"Abc defg", simple, complex},
                 {"Abc\tdef1", blank, blank},
                 {"Ab" + std::string(30, '1'), "", ""},
                 {"Ab" + std::string(31, '1'), tooLong, tooLong},
                 {"Abcdefg1\xFF", simple, complex}};
    for (const auto& [password, whenSimple, whenComplex] : cases) {
        EXPECT_EQ(complaint(password, false), whenSimple) << password;
        EXPECT_EQ(complaint(password, true), whenComplex) << password;
    }

    std::string special;
    for (char last = '!'; last <= '~'; ++last) {
        if (complaint(std::string("Abcdefg") + last, true).empty()) special += last;
    }
    EXPECT_EQ(special, "!\"#$%&'()*+,-./0123456789:;<=>?@[]^_`{|}~");
}

TEST_F(PasswordFlows, NoPasswordCanBeChosenThatSigningInRefuses) {
    const Accounts::Localization& texts = Start().Need<Accounts::Localization>();
    std::string password = "abcdefg1", message;
    for (int emojis = 0; emojis <= 24; ++emojis, password += "😀") {
        EXPECT_EQ(Accounts::ValidatePassword(texts, {}, password, message), emojis <= 12) << emojis;
        EXPECT_EQ(Flows().CheckLoginPasswordValid(password, message), emojis <= 12) << emojis;
    }
}

TEST_F(PasswordFlows, SigningOutShowsNothingWhileNobodyIsSignedIn) {
    StartAtPeer();
    EXPECT_EQ(Flows().LogoutAll(), Done("退出登录成功"));
    EXPECT_THAT(app->Seen(), IsEmpty());

    SignIn();
    Flows().LogoutAll();
    EXPECT_THAT(app->Seen(), ElementsAre("loading 1", "account ended", "logout", "hide", "toast 退出登录成功"));

    SignIn();
    Flows().ExternalLogout();
    EXPECT_THAT(app->Seen(), ElementsAre("account ended", "toast 退出登录成功"));
}

TEST_F(PasswordFlows, TheThirdTapInFiveSecondsIsRefusedWithAGrowingPause) {
    const ExpectedLog refusals(" failed");
    StartAtPeer();
    RefuseWith(1);
    const std::function<AccountFlow()> taps[] = {
        [&] { return Flows().EmailOrPhoneLogin(PhoneNumber, Password); },
        [&] { return Flows().EmailRegiste(Address, "", Password, Password); },
        [&] { return Flows().EmailChangePassword(Address, Password, Password); },
        [&] { return Flows().VerifySmsCode(PhoneNumber, Code); }};
    for (const auto& tap : taps) {
        Lines verdicts;
        for (const auto pause : {0s, 1s, 1s, 1s, 5s}) {
            Pass(pause);
            const size_t sent = peer.Requests().size();
            const bool tooOften = Await(tap()) == Refused("操作频繁，请稍后重试");
            const Lines seen = app->Seen();
            EXPECT_EQ(peer.Requests().size(), sent + !tooOften);
            const bool isTold = std::exchange(failure.Error.ErrMsg, "") == "FrequentClick";
            EXPECT_EQ(isTold, tooOften && &tap < taps + 2) << "logins and registrations have an event";
            verdicts.push_back(tooOften ? seen.front() : "pass");
        }
        EXPECT_THAT(verdicts, ElementsAre("pass", "pass", "loading 5", "loading 5.1", "pass"));
    }
}

TEST_F(PasswordFlows, CodesOfBothKindsShareOneAMinute) {
    StartAtPeer();
    peer.On("", PeerAnswer::Ok());
    EXPECT_TRUE(Await(Flows().SendEmailCode(Address)).ok);
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "toast 已发送邮件到绑定的邮箱，请在邮箱中确认修改操作", "hide",
                                         "toast 验证码已发送"));
    Pass(30s);
    EXPECT_FALSE(Await(Flows().SendEmailCode(Address)).ok);
    EXPECT_THAT(app->Seen(), ElementsAre(testing::MatchesRegex("loading (1|1\\..*|2)"), "toast 操作频繁，请稍后重试"));
    Pass(65s);
    EXPECT_TRUE(Await(SendSmsAndConfirm(PhoneNumber)).ok);
    for (const auto pause : {30s, 31s}) {  // Even a refused tap restarts the wait of a minute.
        Pass(pause);
        EXPECT_FALSE(Await(SendSmsAndConfirm(PhoneNumber)).ok);
    }
    EXPECT_EQ(peer.Requests().size(), 2u);
}

TEST_F(PasswordFlows, OnlyTheFirstTapOnTheNumbersDialogCounts) {
    StartAtPeer();
    peer.On("", PeerAnswer::Ok());
    const AccountFlow cancelled = Flows().SendSmsCode(PhoneNumber);
    EXPECT_FALSE(cancelled.Done());
    app->dialog.onCancel();
    app->dialog.onConfirm();
    EXPECT_EQ(Await(cancelled), Refused("取消发送"));

    const AccountFlow sent = SendSmsAndConfirm(PhoneNumber);
    app->dialog.onConfirm();
    app->dialog.onCancel();
    EXPECT_TRUE(Await(sent).ok);
    EXPECT_EQ(peer.Requests().size(), 1u);

    Flows().SendSmsCode(PhoneNumber);
    const DialogRequest leftOpen = app->dialog;
    app.reset();
    leftOpen.onConfirm();
    EXPECT_EQ(peer.Requests().size(), 1u);
}

TEST_F(PasswordFlows, EachCallHasItsBodyAndItsOwnErrorNumbers) {
    const ExpectedLog refusals("A password call failed");
    StartAtPeer();
    SignIn();
    PasswordAuthService& service = Service();
    const std::string number = "13900000001", address = "a@b.cn",
                      check = R"("doubleCheck":{"password":"pw",)"
                              R"("verificationBy":0,"verificationCode":"7"})";
    const std::string wrongCode = "验证码错误，请重新获取验证码", unregistered = "该账号未注册，请注册后重试",
                      unreachable = "无法连接到服务器，请稍后重试", numberTaken = "该手机号被占用，请更换手机号";
    const struct {
        std::function<AccountFlow()> call;
        std::string request;
        std::map<int, std::string> texts;
        std::string otherwise;
    } cases[] = {
        {[&] { return service.RegisterByEmail(address, "pw"); },
         R"(/UserAuth/RegisterByEmail {"email":"a@b.cn","password":"pw"})",
         {{1, "该账号已经被注册了"}, {3, unreachable}},
         "注册失败:未知错误"},
        {[&] { return service.RegisterByPhone(number, "7", "pw"); },
         R"(/UserAuth/RegisterByPhone {"phone":"13900000001","password":"pw","verification_code":"7"})",
         {{1, "该账号已经被注册了"}, {2, wrongCode}, {3, unreachable}},
         "注册失败:未知错误"},
        {[&] { return service.SendSmsCode(number); },
         R"(/UserAuth/SendVerificationCode {"type":2,"account":"13900000001"})",
         {},
         "未知错误"},
        {[&] { return service.SendEmailVerificationCode(address); },
         R"(/UserAuth/SendVerificationCode {"type":1,"account":"a@b.cn"})",
         {},
         "未知错误"},
        {[&] { return service.VerifySmsCode(number, "7"); },
         R"(/UserAuth/ValidateVerificationCode {"account":"13900000001","code":"7"})",
         {},
         wrongCode},
        {[&] { return service.ResetPasswordByEmail(address, "pw"); },
         R"(/UserAuth/ResetPasswordByEmail {"email":"a@b.cn","password":"pw"})",
         {{1, unregistered}, {2, "重置密码失败：系统邮件无法送达到该邮箱，请联系客服人员"}},
         "重置密码失败:未知错误"},
        {[&] { return service.ResetPasswordByPhone(number, "pw", "7"); },
         R"(/UserAuth/ResetPasswordByPhone {"phone":"13900000001","password":"pw","code":"7"})",
         {{1, unregistered}, {2, "手机重置密码失败"}, {3, "重置密码失败：验证码错误"}},
         "重置密码失败:未知错误"},
        {[&] { return service.BaseChangeAccount(number, "pw", "7"); },
         R"(/UserProfile/UpdatePasswordAuthInfo {"updateInput":{"phone":"13900000001"},)" + check + "}",
         {{4, wrongCode}, {5, "密码错误"}, {8, numberTaken}},
         "修改账户失败:未知错误"},
        {[&] { return service.BaseChangeAccount("ann", "pw", "7"); },
         R"(/UserProfile/UpdatePasswordAuthInfo {"updateInput":{},)" + check + "}",
         {{4, wrongCode}, {5, "密码错误"}, {8, ""}},
         "修改账户失败:未知错误"},
        {[&] { return service.EmailAccountBindPhone(number, "pw", "7"); },
         R"(/UserProfile/UpdatePasswordAuthInfo {"updateInput":{"phone":"13900000001"},)" + check + "}",
         {{4, wrongCode}, {5, "密码错误"}, {8, numberTaken}},
         "绑定手机号失败:未知错误"},
    };
    for (const auto& [call, request, texts, otherwise] : cases) {
        SCOPED_TRACE(request);
        for (const int error : {0, 1, 2, 3, 4, 5, 8}) {
            RefuseWith(error);
            EXPECT_EQ(Await(call()), Refused(texts.contains(error) ? texts.at(error) : otherwise)) << error;
        }
        EXPECT_EQ(peer.Requests().back().target + " " + peer.Requests().back().body, request);
        peer.On("", PeerAnswer::Status(400, R"({"error":10009,"errordetails":{"localizedDetail":"Wait"}})"));
        EXPECT_EQ(Await(call()), Refused("Wait"));
        peer.On("", PeerAnswer::Closing());
        EXPECT_EQ(Await(call()), Refused(unreachable));
    }
}

TEST_F(PasswordFlows, ARegistrationThatEndsAfterALoginLeavesThePlayerSignedIn) {
    StartAtPeer();
    peer.On("", PeerAnswer::Ok("{}"));
    const AccountFlow byPhone = Service().BaseRegister(PhoneNumber, Code, Password);
    const AccountFlow byEmail = Service().BaseRegister(Address, "", Password);
    EXPECT_EQ(app->State().Status, LoginStatus::Registing);
    SignIn();
    EXPECT_TRUE(Await(byPhone).ok);
    EXPECT_TRUE(Await(byEmail).ok);
    EXPECT_EQ(app->State().Status, LoginStatus::LoggedIn);
}

TEST_F(PasswordFlows, AReplyThatCannotBeReadKeepsItsTokenOutOfTheLog) {
    StartAtPeer();
    peer.On("", PeerAnswer::Ok(R"({"session":{"token":"s3cret","expire":"soon"}})"));
    const ExpectedLog failed("A password call failed");
    EXPECT_FALSE(Await(Service().BaseRegister(PhoneNumber, Code, Password)).ok);
    EXPECT_THAT(failed.Lines(), ElementsAre(testing::Not(testing::HasSubstr("s3cret"))));
    EXPECT_EQ(failure.Error.SdkType, UniversalSdkType::Phone);
}

TEST_F(PasswordFlows, SpeaksEnglish) {
    StartAtPeer();
    app->Need<Localization>().Load(PackedDataFolder() / Localization::StaticFile);
    app->Sdk().SwitchLanguage("English");
    RefuseWith(10000);
    const ExpectedLog refusal("A password call failed");
    EXPECT_EQ(Await(Service().RegisterByEmail(Address, Password)), Refused("Could not register: Unknown error"));
    Flows().SendSmsCode(PhoneNumber);
    EXPECT_EQ(app->dialog.content, "We will send a code to +86 13800000000");
}

}  // namespace account_sdk_controller_test
