/*
 * Shows the player's real-name state and offers to change, refresh or clear it. ShowInfo gets the
 * view, fills it through RefleshData and attaches the gestures; Updated repeats RefleshData at an
 * interval, so the text follows a check that ends while the view is open. Where the settings allow
 * it, rapid taps on the background offer to fetch the identity again, and a long touch offers to
 * clear it. Both gestures ask for confirmation before they change anything.
 */
#include "meta/windows/realname/addition_info_view.h"

#include <fmt/format.h>

#include "engine/app/app.h"
#include "engine/time/frame_clock.h"
#include "online/platform/kit/frequent_check_util.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "settings.h"

namespace {

constexpr char ForceFetchRealNameDataTag[] = "ForceFetchRealNameData";

std::string RegistrationText(Scope& app) {
    auto& identities = app.Get<PlayerBirthNameDatas>();
    const auto& messages = app.Get<RealNameMessages>();
    const std::string kind = messages.Fill(identities.IsAdult() ? "成年" : "未成年");
    const std::string& name = identities.Data().Name;
    // The name and the real age appear only in a debug build that knows the name; otherwise the
    // text is just adult or minor.
    if (!Settings::DebugBuild || name.empty()) return kind;
    return messages.Fill("内网：{0}({1}周岁)  外网：{2}", {name, std::to_string(identities.RealAge()), kind});
}

// Used only for verified minors. The play time of the day depends on a setting, while the month's
// spending and the permitted hours are always listed.
std::string LimitsText(Scope& app) {
    const auto& messages = app.Get<RealNameMessages>();
    auto& history = app.Get<PlayTimePurchaseDatas>();
    std::string text;
    if (app.Get<RealNameSettings>().Config().IsOpenPlayTimeAddition)
        text += messages.Fill("今日累计时间：{0}\n", {messages.ReadableTime(history.GetDailyPlayTime())});
    text += messages.Fill("本月累计消费：{0}元\n", {fmt::format("{}", history.GetMonthPay())});
    return text + messages.Fill("未成年用户，只能在周五、周六、周日和法定节假日的20时至21时进行游戏");
}

std::string InfoText(Scope& app) {
    auto& identities = app.Get<PlayerBirthNameDatas>();
    const auto& messages = app.Get<RealNameMessages>();
    // Tested first, so a check that is still running is reported even if the player also counts as
    // verified.
    if (identities.IsPending()) return messages.Fill("实名认证中，请耐心等待实名结果。");
    if (identities.IsVerified()) {
        const std::string heading = messages.Fill("实名信息：{0}\n", {RegistrationText(app)});
        return heading + (identities.IsAdult() ? messages.Fill("正常") : LimitsText(app));
    }
    const std::string text = messages.Fill("限制内容：您尚未进行实名认证，不能进行游戏体验、充值和付费消费。");
    // Without an own source, a red line is added that sends the player to the channel's user
    // centre.
    if (app.Get<RealNameSettings>().HasOwnSource()) return text;
    return text + "\n<color=#ec4646>" + messages.Fill("请前往渠道用户中心进行实名认证") + "</color>";
}

// Any answer other than Confirm counts as no.
Task<bool> Confirms(RealNameMessages& messages, std::string question) {
    const DialogRequest dialog{.title = messages.Text("realname/I_mul_tip6", "警告"), .content = std::move(question)};
    co_return co_await messages.Ask(dialog) == RealNameMessages::Answer::Confirm;
}

}  // namespace

Ref<AdditionInfoView> AdditionInfoView::ShowInfo(Scope& app, const std::string& calledFrom) {
    const auto view = app.Get<VantorRealNameUiUtil>().GetView<AdditionInfoView>();
    // Kept for OnClickChangeRealName, which passes it on to the agent.
    view->_calledFrom = calledFrom;
    view->RefleshData();
    view->ListenToGestures();
    return view;
}

void AdditionInfoView::HideInfo(Scope& app) { app.Get<VantorRealNameUiUtil>().HideView<AdditionInfoView>(); }

// An empty text means that the real name cannot be changed, and RefleshData then hides the button.
std::string AdditionInfoView::ChangeTextOf(Scope& app) {
    auto& identities = app.Get<PlayerBirthNameDatas>();
    if (!identities.CanChangeRealName()) return "";
    return app.Get<RealNameMessages>().Fill(identities.IsVerified() ? "重新实名认证" : "实名认证");
}

void AdditionInfoView::RefleshData() {
    Scope& app = GetScope().Need<App>();
    DecribeText->SetText(InfoText(app));
    const std::string changeText = ChangeTextOf(app);
    changeLabel->SetText(changeText);
    ReVerifyRealNameBtn->SetActive(!changeText.empty());
}

void AdditionInfoView::Updated() {
    _time += GetScope().Need<FrameClock>().DeltaTime();
    if (_time <= RefleshUIInterval) return;
    // Starting again from 0 drops the time beyond the interval, so a very long frame causes one
    // refresh and not several.
    _time = 0;
    RefleshData();
}

void AdditionInfoView::OnClickChangeRealName() {
    Close();
    GetScope().Need<App>().Get<EasyRealNameAgent>().ChangeRealName(_calledFrom);
}

void AdditionInfoView::ListenToGestures() {
    Scope& app = GetScope().Need<App>();
    const RealNameConfig& config = app.Get<RealNameSettings>().Config();
    // Without an own source neither gesture is attached, whatever the two options below say.
    if (!app.Get<RealNameSettings>().HasOwnSource()) return;
    if (config.CanRefreshRealNameByInfoView) {
        auto& taps = app.Get<FrequentCheckUtil>();
        // Sets the limits under the same tag that the tap handler checks; with different tags they
        // would not apply to these taps.
        taps.FreshFreezeTime(
            ForceFetchRealNameDataTag,
            {.FreezeTime = 2, .Factorial = 0.1f, .ThrottleMillSeconds = 5000, .CheckLockCount = 10, .CacheCount = 20});
        DescribeBgBtn->onClick.Listen(*this, [this, &taps] {
            // The frequency check works the other way round here: taps that come too often open
            // the question, and slower ones do nothing.
            if (!taps.CheckFrequent(ForceFetchRealNameDataTag).tooOften) return;
            // Forgets the recorded taps, so that the next single tap does not ask again at once.
            taps.GetDateCache(ForceFetchRealNameDataTag).clear();
            OfferToRefresh();
        });
    }
    if (config.CanClearCacheByInfoView) {
        longTouch->touchSeconds = 10;
        longTouch->onLongTouch.Listen(*this, [this](bool isHeld) {
            if (isHeld) OfferToClear();
        });
    }
}

Task<> AdditionInfoView::OfferToRefresh() {
    Scope& app = GetScope().Need<App>();
    auto& messages = app.Get<RealNameMessages>();
    if (!co_await Confirms(messages, messages.Text("realname/need_refresh_realname", "请问是否要刷新实名信息？")))
        co_return;
    const RealNameOutcome outcome = co_await app.Get<EasyRealNameAgent>().GetRealNameInfo(true);
    // Done before the outcome is tested, so the view shows the current identity after a failed
    // fetch too.
    RefleshData();
    if (!outcome.ok) co_return messages.ShowMsg(messages.Text("realname/refresh_name_fail", "刷新实名失败"));

    auto& identities = app.Get<PlayerBirthNameDatas>();
    // Verification is tested before age, so an unverified player is reported as such whatever
    // IsAdult returns.
    const std::string kind = !identities.IsVerified() ? messages.Text("realname/not_verify", "未认证")
                             : identities.IsAdult()   ? messages.Text("realname/adult", "成年人")
                                                      : messages.Text("realname/children", "未成年");
    messages.ShowMsg(messages.Fill("{0}：{1}", {messages.Text("realname/refresh_name_suc", "刷新实名成功"), kind}));
}

// Asks whether to delete the player's identity from this device. Other players' identities are kept.
Task<> AdditionInfoView::OfferToClear() {
    Scope& app = GetScope().Need<App>();
    auto& messages = app.Get<RealNameMessages>();
    const std::string question =
        messages.Text("realname/clean_cache", "是否要清空本地实名数据？重启游戏后会再次尝试获取实名数据。");
    if (!co_await Confirms(messages, question)) co_return;
    auto& identities = app.Get<PlayerBirthNameDatas>();
    // Only the current identity is passed to ClearData. Save has to follow, or the deletion would
    // not be stored.
    identities.ClearData(identities.Data());
    identities.Save();
    messages.ShowMsg(messages.Text("realname/clean_cache_suc", "实名数据清空成功"));
    // Updates the view at once instead of waiting for the next interval in Updated.
    RefleshData();
}
