#include <gmock/gmock.h>

#include <future>

#include "engine/device/device.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/kit_app.h"
#include "online/platform/kit/languages.h"
#include "online/platform/kit/localize_manager.h"
#include "online/platform/kit/loom.h"
#include "online/platform/kit/net_localization.h"
#include "online/platform/kit/readable_time.h"
#include "online/platform/kit/redundancy_manager.h"
#include "online/platform/kit/regex_util.h"
#include "online/platform/kit/state_context.h"
#include "online/platform/kit/url.h"
#include "sim/data/localization.h"
#include "support/expected_log.h"

namespace utilities_test {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

struct KitUtilities : testing::Test, KitMachine {
    std::function<void()> Note(std::string what) {
        return [this, what] { noted.push_back(what); };
    }

    std::vector<std::string> noted;
    KitApp app{*this};
};

TEST_F(KitUtilities, AddressesAreEncodedAndMovedToHttps) {
    app.Get<CommonAgent>().SetConfig(CommonConfig());
    Url url = Url::CreateUrl(app).SetHostname("h").SetPath("a/b").SetParam("empty", "");
    EXPECT_EQ(url.ToString(), "http://h:80/a/b");
    EXPECT_THAT(app.Logged(), ElementsAre("组装到http://h:80/a/b? 有空的参数 key：empty，value：。"));
    Url(url).SetParam("a", "1").SetParam("b", "x y&");
    app.Get<CommonAgent>().Config().UseHttps = true;
    EXPECT_EQ(url.SetPort(60000).ToString(), "https://h:4464/a/b?a=1&b=x%20y%26");
    app.Get<UrlFixes>().Https->HttpsHost = {"h"};
    EXPECT_THAT(url.ToString(), HasSubstr("https://h:60000/"));
    app.Get<UrlFixes>().ClearUrlFix();
    EXPECT_THAT(url.ToString(), HasSubstr("http://h:60000/"));
}

TEST(RegexUtil, ChecksWhatPlayersType) {
    for (const char* email : {"张三@例子.cn", "a@b.com]", "a.b-c@[1.2.3.4]", "o'a+b@c.com", "a@b.technology"})
        EXPECT_TRUE(RegexUtil::IsEmail(email)) << email;
    for (const char* email : {"a b@c.com", "a@b.c", "a@localhost", "a@b.com\n", ""})
        EXPECT_FALSE(RegexUtil::IsEmail(email)) << email;
    EXPECT_TRUE(RegexUtil::IsPhoneNumber("13800138000"));
    EXPECT_FALSE(RegexUtil::IsPhoneNumber("1,800138000"));
    EXPECT_EQ(RegexUtil::EmailToLowerCase("Ann@Mail.COM"), "Ann@mail.com");
    EXPECT_EQ(EmailUtil::GetEmailMainUrl("a@outlook.com"), EmailUtil::GetEmailMainUrl("a@hotmail.com"));
    EXPECT_THAT(EmailUtil::GetEmailMainUrl("qq@a&b.co.uk"), testing::EndsWith("/s?wd=a%26b.co"));
}

TEST_F(KitUtilities, APasswordIsRefusedInThePlayersLanguage) {
    auto& texts = app.Get<Localization>();
    texts.Load(PackedDataFolder() / Localization::StaticFile);
    texts.SetLanguage(Localization::English);
    const std::pair<std::string, const char*> cases[] = {{"abcdef", "two of these"},
                                                         {"abc12", "at least 6"},
                                                         {std::string(33, 'a'), "at most 32"},
                                                         {"abc 123", "spaces"},
                                                         {"", "spaces"}};
    std::string message;
    for (const auto& [password, reason] : cases) {
        EXPECT_FALSE(RegexUtil::ValidatePassword(app.Get<NetLocalization>(), password, message));
        EXPECT_THAT(message, HasSubstr(reason));
    }
    EXPECT_TRUE(RegexUtil::ValidatePassword(app.Get<NetLocalization>(), "abcde]", message));
    EXPECT_EQ(message, "");
    EXPECT_EQ(TimeUtil::ToReadableString(texts, 3661s), "1 h 1 min");
}

TEST(ReadableTime, RoundsMinutesAndShowsSecondsOnlyAlone) {
    const Localization chinese;
    const std::pair<int, const char*> spans[] = {{0, "0秒"},
                                                 {90, "1分钟"},
                                                 {91, "2分钟"},
                                                 {3585, "60分钟"},
                                                 {3645, "1小时"},
                                                 {-90, "-1分钟"},
                                                 {93'790, "1天2小时3分钟"}};
    for (const auto& [seconds, text] : spans) EXPECT_EQ(TimeUtil::ToReadableString(chinese, 1s * seconds), text);
    const std::pair<int, const char*> units[] = {{-5, "0分钟"}, {59, "1分钟"}, {86'399, "23小时"}, {90'000, "1日"}};
    for (const auto& [seconds, text] : units)
        EXPECT_EQ(TimeUtil::GetTimeMaxUnitFromDay2MinuteStr(chinese, 1s * seconds), text);
}

TEST_F(KitUtilities, TextsAndLanguagesFollowTheDevice) {
    struct Abroad : Device {
        std::string language = "vi";
        std::string Language() const override { return language; }
        std::string Region() const override { return "CN"; }
    };
    auto& device = app.Make<Abroad>();
    app.Lend<Device>(device);
    EXPECT_THAT(LanguageIdTransformer::AcceptLanguages("Chinese", device), ElementsAre("zh-Hans-CN", "vi-CN"));
    EXPECT_THAT(LanguageIdTransformer::AcceptLanguages("FarsiIran", device), ElementsAre("fa-IR", "vi-CN"));
    EXPECT_THAT(LanguageIdTransformer::AcceptLanguages("Elvish", device), ElementsAre("vi-CN"));
    EXPECT_EQ(ClientLanguage2ServerLanguage("chinesetraditional"), ServerLanguage::Zh_Hant);
    EXPECT_EQ(ClientLanguage2ServerLanguage("99"), ServerLanguage::En);

    const ExpectedLog fallback("language:ja"), missing("字体ID10不存在！");
    const auto& texts = app.Get<LocalizeManager>();
    EXPECT_EQ(texts.GetLocalTextById(6), "Thử lại");
    device.language = "ja";
    EXPECT_EQ(texts.GetLocalTextById(13), "The privacy api exception,Error Code:");
    EXPECT_EQ(texts.GetLocalTextById(10), "");
    EXPECT_EQ(ErrCodeLocalize::GetMessage(Err(6)), "该操作过于频繁，请稍后再试");
    EXPECT_EQ(ErrCodeLocalize::GetMessage(Err(150)), "NRIC_not_match");
    EXPECT_EQ(ErrCodeLocalize::GetMessage(Err(77)), "77");
}

TEST_F(KitUtilities, RequestsForTheScreenContainTheirFailures) {
    auto& ui = app.Get<CommonUiUtil>();
    const Owner first, second;
    ui.FixDialogTextEvent.Listen(first, [](const std::string& text) { return text + "1"; });
    ui.FixDialogTextEvent.Listen(second, [](const std::string& text) { return text + "2"; });
    ui.ShowDialogAction.Listen(first, [](const DialogRequest&) { throw std::runtime_error("broken"); });
    ui.ShowDialogAction.Listen(second, [&](const DialogRequest& dialog) { noted = {dialog.title, dialog.content}; });
    ui.ShowDialogWindow({.title = "title", .content = "text"});

    ui.FixMsgTextEvent.Listen(first, [](const std::string&) -> std::string { throw std::runtime_error("no text"); });
    ui.ShowMsgAction.Listen(first, [&](const MessageRequest&) { noted.push_back("message"); });
    ui.ShowMsg({.msg = "hello"});
    ui.ApplicationQuit.Listen(first, Note("quit"));
    ui.OnApplicationQuit();
    EXPECT_THAT(noted, ElementsAre("title", "text2", "quit"));
    EXPECT_THAT(app.Logged(), ElementsAre("ShowDialogAction Get Err:broken", "ShowMsg Get Err:no text"));
}

TEST_F(KitUtilities, TheLoomWaitsInScaledTimeAndGoesOnAfterAFailure) {
    const ExpectedLog failure("broken");
    auto& loom = app.Get<Loom>();
    std::promise<void> queued;
    loom.QueueOnMainThread(Note("late"), 1);
    loom.QueueOnMainThread([] { throw std::runtime_error("broken"); });
    loom.RunAsync([&] {
        loom.QueueOnMainThread(Note("from a worker"));
        queued.set_value();
    });
    queued.get_future().wait();
    app.Need<FrameClock>().SetScale(0.5f);
    time.Advance(1.5);
    app.RunFrame();
    EXPECT_THAT(noted, ElementsAre("from a worker"));
    time.Advance(0.5);
    app.RunFrame();
    EXPECT_THAT(noted, ElementsAre("from a worker", "late"));
}

TEST_F(KitUtilities, ADelayThatEndsWithinAFrameRunsInTheNext) {
    const ExpectedLog failure("broken");
    auto& loom = app.Get<Loom>();
    loom.QueueOnMainThread([] { throw std::runtime_error("broken"); }, 0.01f);
    loom.QueueOnMainThread(Note("first"), 0.02f);
    loom.QueueOnMainThread(Note("second"), 0.01f);
    loom.QueueOnMainThread(Note("at once"));
    time.Advance(0.03);
    app.RunFrame();
    EXPECT_THAT(noted, ElementsAre("at once", "first", "second"));
    app.RunFrame();
    EXPECT_EQ(noted.size(), 3u);
}

Routine EveryFrame(std::function<void()> step) {
    for (;; co_await NextFrame()) step();
}

TEST_F(KitUtilities, TheLoomKeepsTheFirstRoutineOfAnId) {
    auto& loom = app.Get<Loom>();
    loom.AddTask(EveryFrame(Note("first")), 1);
    loom.ClearAllTask();
    loom.AddTaskAndStart(EveryFrame(Note("second")), 1);
    app.RunFrame();
    loom.CancelTask(1);
    app.RunFrame();
    EXPECT_THAT(noted, ElementsAre("first", "first"));
}

Task<int> Failing() {
    throw std::runtime_error("broken");
    co_return 1;
}

Task<> FailingWithoutAnswer() { co_await Failing(); }

TEST_F(KitUtilities, AFailedTaskGoesToItsCallback) {
    const auto onFailure = [&](const std::exception_ptr&) { noted.push_back("failed"); };
    EXPECT_EQ(AsyncUtil::RunAndReturnMainThread(Failing(), onFailure).Answer(), 0);
    AsyncUtil::SafeFireAndForget(FailingWithoutAnswer(), onFailure);
    EXPECT_THAT(noted, ElementsAre("failed", "failed"));
    EXPECT_THROW(AsyncUtil::RunAndReturnMainThread(Failing()).Answer(), std::runtime_error);
}

TEST_F(KitUtilities, AnActionIsRepeatedAsOftenAsItsCountAllows) {
    auto& manager = app.Get<RedundancyManager>();
    manager.AddAction({"a", 2, 2, Note("run")});
    manager.AddAction({"a", 2, 2, Note("twin")});
    for (int report = 0; report < 4; ++report) manager.SetCallback(NetReCallback("a"));
    EXPECT_THAT(noted, ElementsAre("run", "run", "run"));
    EXPECT_THAT(app.Logged(),
                ElementsAre("fail add reaction tag: a", HasSubstr("no attempts"), "fail solve callback a"));
}

TEST(StateContext, StartsAndEndsAStateOnce) {
    struct Noting : StateContext::State {
        std::string steps;
        void Start() override { steps += 's'; }
        void Update() override { steps += 'u'; }
        void End() override { steps += 'e'; }
        bool Request() override { return steps.ends_with('u'); }
    } state;
    StateContext context;
    for (int twice = 0; twice < 2; ++twice) context.SetState(&state), context.Update();
    context.SetState(nullptr);
    EXPECT_EQ(state.steps, "sue");
    EXPECT_FALSE(state.Context);
}

}  // namespace utilities_test
