#include "meta/windows/realname/real_name_program.h"

#include <fmt/format.h>

#include <memory>
#include <utility>
#include <vector>

#include "engine/base/guarded.h"
#include "engine/object/scenes.h"
#include "engine/task/waiting.h"
#include "meta/windows/realname/common_addition_tips.h"
#include "meta/windows/realname/host_wrappers.h"
#include "meta/windows/realname/real_name_guide_view.h"
#include "meta/windows/realname/vantor_simple_localization.h"
#include "meta/windows/realname/verify_real_name_view.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/loading/loading_manager.h"
#include "online/payments/payment.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/platform/kit/err.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/engine/real_name_messages.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/engine/vantor_real_name.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_config_manager.h"
#include "view/ui/framework/screens/unasked_screens.h"

void RealNameProgram::InitCommon() {
    if (std::exchange(_isInitCommon, true)) return;
    auto& common = _app.Get<CommonAgent>();
    common.Init(_app.Get<SdkConfigManager>().gameConfig().Distro.Id);
    common.SetWrapper(std::make_unique<VantorCommonWrapper>(_app));
    _app.Get<RealNameHost>().SetWrapper(std::make_unique<VantorRealNameWrapper>(_app));
}

void RealNameProgram::LoadSettings() {
    InitCommon();
    _app.Get<RealNameConfigManager>().SetNetConfigFromCache(false);
    GuardPurchases();
    if (!_fetching || _fetching->Done()) _fetching = FetchSettings();
}

// Fetches the settings of the identity check and applies them.
Task<> RealNameProgram::FetchSettings() {
    const Task<> fetching = _app.Get<RealNameConfigManager>().DownloadNetConfig();
    co_await fetching;
    const bool hasGoneOn = _startedFor && _app.Need<Scenes>().Name() != StartSceneName;
    if (!hasGoneOn || _app.Get<RealNameSettings>().IsOn()) co_return TakeOverSettings();
    // Applies the settings later, when no window is open in the menu.
    _app.Get<UnaskedScreens>().Add([this] {
        TakeOverSettings();
        return Ref<EUIBaseView>(_app.Get<VantorRealNameUiUtil>().FindView<RealNameGuideView>());
    });
}

void RealNameProgram::TakeOverSettings() {
    _app.Get<RealNameConfigManager>().SetNetConfigFromCache(true);
    if (!_startedFor || !_app.Get<RealNameSettings>().IsOn()) return;
    ExplainRules();
    _app.Get<EasyRealNameAgent>().Start();
}

Task<> RealNameProgram::Start(std::string uid) {
    InitCommon();  // Usually the splash scene has done this, but developer tools skip that scene.
    auto& agent = _app.Get<EasyRealNameAgent>();
    auto& host = _app.Get<RealNameHost>();
    host.Wrapper().SetUid(uid);
    const bool isFirst = !std::exchange(_isInit, true);
    isFirst ? Init() : TakeOverSettings();
    ExplainRules();
    if (_app.Get<RealNameSettings>().IsOn() && agent.PlayerType() != PlayerType::Adult) {
        const Task<> asking = isFirst ? agent.Start() : Ask();
        co_await asking;
    }
    if (host.Wrapper().Uid() != uid) co_return;  // The player has signed out meanwhile.
    agent.ResumeLogic(*this);
    _startedFor = uid;
}

bool RealNameProgram::LetsPlay() const {
    if (_startedFor != _app.Get<RealNameHost>().Wrapper().Uid()) return false;
    auto& settings = _app.Get<RealNameSettings>();
    if (!settings.IsOn() || settings.Config().RealNameInfoFrom == RealNameInfoFrom::Channel) return true;
    auto& agent = _app.Get<EasyRealNameAgent>();
    return !_app.Get<VantorRealNameUiUtil>().FindView<RealNameGuideView>() && !agent.IsAsking() &&
           agent.CanPlayWithCADPA().allowed;
}

// Called once, when the first player signs in.
void RealNameProgram::Init() {
    ConnectWindows();
    FollowEvents();
    ImportTexts();
    _app.Need<Scenes>().KeptRoot().AddChild("VantorRealName")->Add<VantorRealName>()->Init();
    _app.Get<RealNameConfigManager>().SetNetConfigFromCache(false);
    if (_app.Get<RealNameSettings>().Config().OpenDebugWindow) OpenDebugWindow.Raise();
}

void RealNameProgram::ExplainRules() {
    auto& settings = _app.Get<RealNameSettings>();
    if (settings.IsOn() && settings.Config().IsOpenPlayTimeAddition) RealNameGuideView::ShowGuideView(_app);
}

// Fetches the player's identity. If he is still not verified then, asks him for it.
Task<> RealNameProgram::Ask() {
    constexpr double Patience = 8;  // Seconds.
    auto& agent = _app.Get<EasyRealNameAgent>();
    const Task<RealNameOutcome> fetching = agent.GetRealNameInfo(false);
    co_await AnyOf(fetching, _app.Need<MainThread>().Delay(Patience));
    if (fetching.Done()) agent.CheckCADPALimit(fetching.Answer(), false);
    if (!_app.Get<PlayerBirthNameDatas>().IsVerified()) ShowRealNameWindow("logic");
}

void RealNameProgram::ConnectWindows() {
    auto& agent = _app.Get<EasyRealNameAgent>();
    agent.ShowLoadingTransformParent = agent.ShowLoadingRealNameParent =
        _app.Get<VantorRealNameUiUtil>().GetRealNameCanvas();
    auto& requests = _app.Get<RealNameUiUtil>();
    requests.ShowRealNameWindowEvent.Listen(*this, [this](const std::string& from) { ShowRealNameWindow(from); });
    requests.HideRealNameWindowEvent.Listen(*this, [this] { VerifyRealNameView::HideRealNameView(_app); });
    requests.ShowPlayAdditionWindowEvent.Listen(
        *this, [this](const std::string& tip) { CommonAdditionTips::ShowTips(_app, tip, true); });
    requests.ShowPurchaseAdditionWindowEvent.Listen(
        *this, [this](const std::string& tip) { CommonAdditionTips::ShowTips(_app, tip, false); });
}

void RealNameProgram::ShowRealNameWindow(const std::string& calledFrom) {
    const RealNameConfig& config = _app.Get<RealNameSettings>().Config();
    if (_app.Get<RealNameSettings>().HasOwnSource()) {
        const bool isAnyoneIn = _app.Get<RealNameHost>().Wrapper().PandrelAccountHasLogin();
        return isAnyoneIn ? VerifyRealNameView::ShowRealNameView(_app, calledFrom) : void();
    }
    const auto& messages = _app.Get<RealNameMessages>();
    if (!config.CanChannelPullRealNameWindow)
        _app.Get<RealNameMessages>().ShowMsg(messages.Fill("请前往对应渠道账号进行实名登记后再进入游戏"));
}

// Never log anything that identifies the player.
void RealNameProgram::FollowEvents() {
    auto& agent = _app.Get<EasyRealNameAgent>();
    auto& log = _app.Get<KitLog>();
    agent.AdditionEvent.Listen(*this, [&log] { log.Log("EventAddition"); });
    agent.RemindMinuteEvent.Listen(*this,
                                   [&log](int minutes) { log.Log(fmt::format("EventRemindMinute {}", minutes)); });
    agent.VerifyRealNameResultEvent.Listen(*this, [this, &log](const RealNameOutcome& outcome) {
        log.Log(fmt::format("EventVerifyRealNameResult {} {}", outcome.ok, outcome.message));
        if (outcome.ok) ReportChild();
    });
    agent.GetRealNameEvent.Listen(*this, [&log](const EasyRealNameAgent::FetchedRealName& fetched) {
        log.Log(fmt::format("GetRealNameEventResult {} {}", int(fetched.account.accountFrom), fetched.ok));
    });
    agent.EnterPendingEvent.Listen(*this, [this] { ReportChild(); });
    _app.Get<SdkEvents>().AccountEnded.Listen(*this, [this] { EndAccount(); });
}

// Lets the identity check refuse purchases and count them.
void RealNameProgram::GuardPurchases() {
    using namespace PaymentService;
    _app.Get<RealNameStateManager>().SetCanPurchaseFunc([this](double price) { return CanPurchase(price); });
    if (auto* payments = _app.Find<Payment>())
        payments->OnPurchaseResolved().Listen(*this, [this](const Order& order) { AddPurchase(order); });
}

// Makes sure that a minor's paid orders all count towards his monthly payments. False if they cannot be listed.
Task<bool> RealNameProgram::CountOrders() {
    using namespace PaymentService;
    auto* payments = _app.Find<Payment>();
    const bool isLimited =
        _app.Get<RealNameSettings>().IsOn() && _app.Get<EasyRealNameAgent>().PlayerType() == PlayerType::Children;
    if (!payments || !isLimited) co_return true;
    const ListOrderResult listed = co_await payments->ListOrder();
    if (!listed.IsOk()) co_return false;
    std::vector<PurchaseData> paid;
    for (const auto& [order, isReceived] : listed.Data()) {
        if (order.Status != OrderStatus::Claimed && order.Status != OrderStatus::Paid) continue;
        _countedOrders.insert(order.Id);
        paid.push_back({float(order.Charged) / 100, order.Created_at.UnixSeconds()});
    }
    _app.Get<PlayTimePurchaseDatas>().RaiseMonthPay(paid);
    co_return true;
}

// Counts a purchase, unless CountOrders has counted it.
void RealNameProgram::AddPurchase(const PaymentService::Order& order) {
    if (!_countedOrders.insert(order.Id).second) return;
    // Sets the player's id, because an interrupted purchase can arrive before Start has set it.
    const int64_t user = _app.Need<AccountStateManager>().State.User.Id;
    _app.Get<RealNameHost>().Wrapper().SetUid(std::to_string(user));
    _app.Get<EasyRealNameAgent>().AddPurchase(float(order.Charged) / 100);
}

Task<PaymentService::CheckCanPurchase> RealNameProgram::CanPurchase(double price) {
    using namespace PaymentService;
    const bool isCounted = co_await CountOrders();
    if (!isCounted) {
        auto& messages = _app.Get<RealNameMessages>();
        const std::string problem = messages.Fill(ErrCodeLocalize::GetMessage(Err::Net_err_try_again));
        messages.ShowMsg(problem);
        co_return CanPurchaseError{.RawMessage = problem, .LocalizationMessage = problem};
    }
    const PurchasePermission answer = _app.Get<EasyRealNameAgent>().CanPurchase(float(price), true);
    if (answer.allowed) co_return CanPurchaseResult{.RemainingAmount = answer.amountLeft};
    co_return CanPurchaseError{.RawMessage = answer.message, .LocalizationMessage = answer.message};
}

// CanPlay also reports a minor's playing time to the server. Its answer is not needed here.
void RealNameProgram::ReportChild() {
    if (_app.Get<PlayerBirthNameDatas>().CanChangeRealName()) _app.Get<EasyRealNameAgent>().CanPlay();
}

void RealNameProgram::ImportTexts() {
    const auto& files = _app.Get<DataHelper>();
    const std::filesystem::path file = files.ReadOnlyPath("RealName/RealNameLocalization.csv");
    auto& texts = _app.Get<NetLocalization>();
    texts.Inject(std::make_shared<VantorSimpleLocalization>());
    if (!files.Exists(file)) return;
    Guarded("Texts of the identity check",
            [&] { texts.Import_CSV(files.ReadFile(file), LocalizationUpdateMode::Merge); });
}

// Pauses the check until the next player is known, and closes the last player's windows.
void RealNameProgram::EndAccount() {
    _app.Get<EasyRealNameAgent>().PauseLogic(*this);
    _app.Get<RealNameHost>().Wrapper().SetUid("");
    _startedFor.reset();
    _app.Get<VantorRealNameUiUtil>().HideAll();
}
