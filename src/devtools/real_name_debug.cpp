/*
 * Runs a debug panel that shows the state of the identity check and writes a tester's changes into
 * its services. Started calls Show, and so does Updated about once a second. Many handlers change
 * a service and then call Show too, so that the display follows at once. Show does not only read:
 * through ShowValues it also saves the typed age and playing time while their toggles are on. The
 * clock is steered through fixedNow in RealNameSundry, which is set by the handlers for dates,
 * pausing and continuing, and by OnTick.
 */
#include "devtools/real_name_debug.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/app/app.h"
#include "engine/files/files.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/text/numbers.h"
#include "engine/time/frame_clock.h"
#include "engine/time/time_util.h"
#include "engine/ui/core/image.h"
#include "meta/windows/realname/addition_info_view.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/net/base_api.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

// Returns 0 if the text is not a number.
template <typename T>
T TypedIn(const InputField& field) {
    T number;
    TypeParse::TryParse(field.Text(), number);
    return number;
}

// Shows a value in a field, unless the tester is typing there.
void ShowIn(InputField& field, int value) {
    if (!field.IsFocused()) field.SetText(fmt::format("{}", value));
}

// Midnight of the same day, `years` earlier.
DateTime YearsBefore(DateTime time, int years) {
    using namespace std::chrono;
    const year_month_day today{floor<days>(time)};
    const year_month_day day = today - std::chrono::years(years);
    // The same day may not exist in the earlier year. One year before 29 February 2024 would be 29
    // February 2023, which is not ok(), so the last day of that month, the 28th, is used.
    return local_days(day.ok() ? day : year_month_day(day.year() / day.month() / last));
}

// A file that cannot be read is shown as empty text.
std::string ContentOf(const std::filesystem::path& file) { return ReadFile(file).value_or(""); }

}  // namespace

void RealNameDebug::OpenOverTheGame(Scope& app) {
    auto& scenes = app.Need<Scenes>();
    // A tool that is already under the kept root is left as it is, so repeated calls do not stack
    // up copies.
    if (scenes.KeptRoot().GetWithin<RealNameDebug>()) return;
    app.Need<Templates>().Instantiate("tool_realname", scenes.KeptRoot())->Get<RealNameDebug>()->followsSettings = true;
}

template <typename T>
T& RealNameDebug::Service() const {
    // Services are looked up in the App, not in the scope of this component.
    return GetScope().Need<App>().Get<T>();
}

std::string RealNameDebug::Text(std::string_view chinese, const Localization::Arguments& arguments) const {
    return GetScope().Need<Localization>().Translate(chinese, arguments);
}

void RealNameDebug::Started() {
    _shownAt = GetScope().Need<FrameClock>().RealTime();
    Show();
}

void RealNameDebug::Updated() {
    // The cast drops the fraction, and only whole seconds are added to _shownAt below. If 2.7
    // seconds have passed, 2 are handled now and 0.7 count towards the next refresh, so the custom
    // clock does not fall behind.
    const auto elapsed = std::chrono::seconds(int64_t(GetScope().Need<FrameClock>().RealTime() - _shownAt));
    if (elapsed.count() < 1) return;
    _shownAt += double(elapsed.count());
    // The clock moves before Show, so that the panel displays the new time. It also moves while
    // the tool is hidden.
    if (continueCustomTime) OnTick(elapsed);
    Show();
}

void RealNameDebug::Show() {
    const bool isWanted = !followsSettings || Service<RealNameSettings>().Config().OpenDebugWindow;
    controls->SetActive(isWanted);
    panel->SetActive(isWanted && isShowDebug);
    // A hidden tool stops here, so it does not apply typed values either.
    if (!isWanted) return;

    ShowValues();
    debug->Get<Image>()->SetSprite(Service<EasyRealNameAgent>().IsInit() ? "button" : "button_danger");
    unverified->SetActive(!Service<PlayerBirthNameDatas>().IsVerified());
    ShowRemainTime();
    // The steps above also run while the panel is closed. A forced age or playing time therefore
    // stays in force after the tester closes the panel.
    if (!isShowDebug) return;
    ShowClock();
    ShowServers();
    ShowFiles();
}

void RealNameDebug::ShowRemainTime() {
    const RealNameConfig& config = Service<RealNameSettings>().Config();
    // The countdown needs all three settings and a player who is not an adult. Otherwise canPlay
    // is not refreshed and keeps its last answer.
    const bool isCounting = config.IsOpenRealNameTotalFunction && config.IsOpenPlayTimeAddition &&
                            config.IsShowCountDown && !Service<PlayerBirthNameDatas>().IsAdult();
    remain->SetActive(isCounting);
    if (!isCounting) return;
    canPlay = Service<EasyRealNameAgent>().CanPlay();
    remainTime->SetText(Text("剩余时间：{0}", {Service<RealNameMessages>().ReadableTime(canPlay.secondsLeft)}));
}

// Shows the player's age, status and playing time. If the toggle of a value is on, saves the typed value.
void RealNameDebug::ShowValues() {
    auto& player = Service<PlayerBirthNameDatas>();
    if (!setAge->IsOn()) ShowIn(*age, player.Age());
    // Waits until the tester leaves the field, because a refresh while 18 is being typed could
    // save an age of 1.
    if (setAge->IsOn() && !age->IsFocused()) SetAge(TypedIn<int>(*age));
    // Set without notifying, so that a refresh does not count as a switch made by the tester.
    pending->SetIsOnWithoutNotify(player.IsPending());

    auto& history = Service<PlayTimePurchaseDatas>();
    const int played = history.GetDailyPlayTime();
    if (!setPlayTime->IsOn()) return ShowIn(*playTime, played);
    const int forced = TypedIn<int>(*playTime);
    // While the toggle is on, each refresh puts the typed time back if the stored time has moved
    // on. Equal values are not written again.
    if (!playTime->IsFocused() && forced != played) history.SetPlayTime(forced);
}

void RealNameDebug::ShowClock() {
    using namespace std::chrono;
    const DateTime now = Service<RealNameSundry>().Now();
    const year_month_day day{floor<days>(now)};
    // Splits the time since the start of the day and drops fractions: 13:05:09.7 is shown as 13, 5
    // and 9.
    const hh_mm_ss time{floor<seconds>(now - TimeUtil::StartOfDay(now))};
    // This order must match the order of the fields under `dates`. OnDateEdited reads them by the
    // same positions.
    const std::array parts = {int(day.year()),           int(unsigned(day.month())),  int(unsigned(day.day())),
                              int(time.hours().count()), int(time.minutes().count()), int(time.seconds().count())};
    // Typing in one field holds back all six. Otherwise the running clock would change the other
    // parts of a date that is only half entered.
    const bool isTyping = std::ranges::any_of(
        dates->Children(), [](const Ref<Object>& field) { return field->Get<InputField>()->IsFocused(); });
    for (size_t part = 0; part < parts.size(); ++part) {
        InputField& field = *dates->Child(int(part))->Get<InputField>();
        // A date can be typed only while the clock does not follow real time.
        field.interactable = !normalRunTime;
        if (!isTyping) ShowIn(field, parts[part]);
    }
    clockMode->SetText(Text(continueCustomTime ? "设定流动时间：" : normalRunTime ? "当前时间：" : "暂停时间："));
    runTime->GetWithin<Label>()->SetText(Text(normalRunTime ? "暂停时间" : "正常流动时间"));
    continueTime->SetIsOnWithoutNotify(continueCustomTime);
    speed->SetActive(continueCustomTime);
}

void RealNameDebug::ShowServers() {
    const auto& calls = Service<BaseApi>();
    const RealNameAccount account = Service<RealNameSundry>().AccountId();
    std::string text;
    // The line for the login server is left out if there is none, while the line for the sdk
    // server stays, with an empty address.
    if (calls.LoginSvr) text = Text("当前连接登陆服：{0}", {calls.LoginSvr->ToString()}) + "\n";
    text += Text("sdk服：{0}", {calls.SdkSvr ? calls.SdkSvr->ToString() : ""}) + "\n";
    text += Text("账户类型{0}", {fmt::format("({}, {})", EnumName(account.accountFrom), account.id)});
    servers->SetText(text);
    pause->GetWithin<Label>()->SetText(Text(_isPausing ? "继续实名逻辑" : "暂停实名逻辑"));
}

// Reads both data files again on each call, so the panel follows changes that were saved since the
// last refresh.
void RealNameDebug::ShowFiles() {
    auto& common = Service<CommonAgent>();
    const CommonConfig& game = common.Config();
    birthData->SetText(fmt::format("{}\n{}\n{}{}\n{}{}\n{}{}\n{}{}", Text("实名数据："),
                                   ContentOf(Service<PlayerBirthNameDatas>().AllDataPath()), Text("设备码："),
                                   common.Wrapper().ChannelName_DeviceId(), Text("渠道名："), game.ChannelName,
                                   Text("游戏名："), game.GameName, Text("版本号："), game.GameVersion));
    playTimePurchaseData->SetText(
        fmt::format("{}\n{}", Text("游戏时间和购买数据："), ContentOf(Service<PlayTimePurchaseDatas>().AllDataPath())));
}

void RealNameDebug::OnDebugClicked() {
    isShowDebug = !isShowDebug;
    Show();
}

void RealNameDebug::OnStatusClicked() {
    Scope& app = GetScope().Need<App>();
    const bool isOpen = bool(app.Get<VantorRealNameUiUtil>().FindView<AdditionInfoView>());
    // The cast to void gives both branches the same type, which the conditional operator needs
    // here.
    isOpen ? AdditionInfoView::HideInfo(app) : void(AdditionInfoView::ShowInfo(app, "debug"));
}

void RealNameDebug::OnPurchaseClicked() {
    const auto amount = TypedIn<float>(*payAmount);
    // Stops for zero, negative, infinite and NaN amounts, and so also for text that is not a
    // number, which is read as 0.
    if (!std::isfinite(amount) || amount <= 0) return;
    auto& agent = Service<EasyRealNameAgent>();
    auto& log = Service<KitLog>();
    const PurchasePermission answer = agent.CanPurchase(amount, true);
    log.Log(fmt::format("支付结果：({}, {}, {})", answer.allowed, answer.message, answer.amountLeft));
    payResult->SetText(Text(answer.allowed ? "支付成功" : "支付被拒绝"));
    // A refused purchase is logged and shown but not recorded.
    if (!answer.allowed) return;
    agent.AddPurchase(amount);
    log.Log(fmt::format("增加消费 {}", amount));
    Show();
}

// Stores a birth date instead of an age, counted back from the clock of the identity check. With
// that clock on 10 May 2024, an age of 18 gives midnight on 10 May 2006.
void RealNameDebug::SetAge(int years) {
    auto& player = Service<PlayerBirthNameDatas>();
    const int64_t birth = years < 1 ? PlayerBirthNameData::DefaultBirthUnix
                                    : RealNameSundry::Unix(YearsBefore(Service<RealNameSundry>().Now(), years));
    // ShowValues calls this on each refresh while the toggle is on. Without this check, the data
    // would be saved about once a second.
    if (player.Data().BirthUnix == birth) return;
    player.Data().BirthUnix = birth;
    player.Save();
}

void RealNameDebug::OnPendingSwitched(bool isPending) {
    auto& player = Service<PlayerBirthNameDatas>();
    player.Data().PendingData.isPending = isPending;
    player.Save();
}

void RealNameDebug::OnClearIdentitiesClicked() {
    Service<PlayerBirthNameDatas>().Clear();
    Show();
}

void RealNameDebug::OnClearChangesClicked() { Service<RealNameSundry>().SetLocalCheckChangedCount(0); }

void RealNameDebug::OnClearMaxAgeClicked() {
    Service<PlayerBirthNameDatas>().SetMaxCacheAge(0);
    Show();
}

void RealNameDebug::OnClearPlayClicked() {
    Service<PlayTimePurchaseDatas>().Clear();
    Show();
}

// Switches between real time, where fixedNow is empty, and a clock that stands still at the
// present moment. Going back to real time also ends the custom run, because the two flags must not
// both be true.
void RealNameDebug::OnRunTimeClicked() {
    auto& calendar = Service<RealNameSundry>();
    normalRunTime = !normalRunTime;
    if (normalRunTime) continueCustomTime = false;
    calendar.fixedNow = normalRunTime ? std::nullopt : std::optional(calendar.Now());
    Show();
}

void RealNameDebug::OnContinueSwitched(bool on) {
    auto& calendar = Service<RealNameSundry>();
    continueCustomTime = on;
    if (on) normalRunTime = false;
    // Switching on starts the run from the time shown now, and switching off leaves the clock
    // standing there. If real time is running and stays on, fixedNow is not touched.
    if (!normalRunTime) calendar.fixedNow = calendar.Now();
    Show();
}

void RealNameDebug::OnTick(std::chrono::seconds elapsed) {
    auto& calendar = Service<RealNameSundry>();
    // An empty, zero or negative speed counts as 1. With a speed of 60, one real second moves the
    // clock by a minute.
    calendar.fixedNow = calendar.Now() + elapsed * std::max(TypedIn<int>(*timeSpeed), 1);
}

// Sets the clock to the typed date and time. Ignores dates such as 31 February.
void RealNameDebug::OnDateEdited(const std::string& /*typed*/) {
    using namespace std::chrono;
    if (normalRunTime) return;
    std::array<int, 6> typed{};
    for (size_t part = 0; part < typed.size(); ++part)
        typed[part] = std::max(TypedIn<int>(*dates->Child(int(part))->Get<InputField>()), 0);
    const auto [year, month, day, hour, minute, second] = typed;
    // Values that are too large wrap round, and 0 becomes 1: month 14 gives 1, month 13 gives 0
    // and then 1, and day 35 gives 3. The number of days in the month is checked only by ok()
    // below.
    const auto typedMonth = unsigned(std::max(month % 13, 1)), typedDay = unsigned(std::max(day % 32, 1));
    const bool isDay = year >= 1 && (std::chrono::year(year) / int(typedMonth) / int(typedDay)).ok();
    if (isDay)
        Service<RealNameSundry>().fixedNow =
            MakeDateTime(year, typedMonth, typedDay, hour % 24, minute % 60, second % 60);
    // Also needed after a rejected date, to put the real values back into the fields once none of
    // them has the focus.
    Show();
}

void RealNameDebug::OnAcceptTimeClicked() {
    Service<EasyRealNameAgent>().SetLastLocalTime(Service<RealNameSundry>().Now());
}

void RealNameDebug::OnCloseWindowClicked() { Service<RealNameUiUtil>().HideRealNameWindow(); }

// Sets the typed login server first and then asks for the address of the sdk server. Text without
// a usable address changes nothing, and an empty answer keeps the present sdk server. After the
// wait, only `calls` and the answer are used, not the members of this tool.
Task<> RealNameDebug::SetLoginSvrFetchSdkSvr() {
    const auto login = IPUtil::ParseToIP_Port(loginServer->Text());
    if (!login || login->ip.empty()) co_return;
    auto& calls = Service<BaseApi>();
    calls.SetSvrData(ServerType::login, login);
    const BaseApi::Address sdk = co_await calls.GetSvrIpFromLogin(ServerType::sdk);
    if (sdk) calls.SetSvrData(ServerType::sdk, sdk);
}

// Pauses or resumes the identity check. Does not end pauses that others have requested.
void RealNameDebug::OnPauseClicked() {
    auto& agent = Service<EasyRealNameAgent>();
    _isPausing = !_isPausing;
    // Both calls pass this component, which tells the agent whose pause begins or ends.
    _isPausing ? agent.PauseLogic(*this) : agent.ResumeLogic(*this);
    Show();
}
