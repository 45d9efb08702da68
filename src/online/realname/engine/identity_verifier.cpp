#include "online/realname/engine/identity_verifier.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <iterator>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/waiting.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/engine/identity_fetch.h"
#include "online/realname/engine/play_limits.h"
#include "online/realname/engine/real_name_servers.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/records/id_card.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

using Answer = RealNameMessages::Answer;

constexpr int SubmitTries = 2;
// The delay before a pending result is fetched, and the timeout of that fetch.
constexpr double PendingSeconds = 4;

struct ServerRefusal {
    Err err;
    const char *key, *chinese;
};
constexpr ServerRefusal ServerRefusals[] = {
    {Err::ConnectError, "realname/server_error", "无法连接到服务器，请稍后重试。"},
    {Err::Operate_too_often, "realname/set_real_name_Operate_too_often", "设置实名失败：操作频繁，请稍后重试。"},
    {Err::Invalid, "realname/set_real_name_fail_invalid", "设置实名失败：请使用有效的身份证信息。"},
    {Err::NRIC_not_match, "realname/set_real_name_NRIC_not_match", "设置实名失败：请使用有效的身份证信息。"},
    {Err::ThirdParty_err, "realname/set_real_name_fail_third_party_err", "设置实名失败：第三方服务异常，请稍后重试。"},
    {Err::Change_times_max, "realname/set_real_name_fail_Change_times_max", "设置实名失败：更改次数已达上限。"},
};

int YearOf(DateTime time) {
    return int(std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(time)).year());
}

// A birthday typed as "2015/6/1".
struct TypedBirthday {
    bool hasThreeParts = false;
    std::optional<DateTime> date;
};

TypedBirthday ReadBirthday(std::string_view text) {
    const std::vector<std::string_view> parts = Miscs::Split(text, '/');
    if (parts.size() != 3) return {};
    std::array<int, 3> numbers;
    for (size_t place = 0; place < numbers.size(); ++place) {
        if (!TypeParse::TryParse(parts[place], numbers[place]) || numbers[place] < 1 || numbers[place] > 9999)
            return {true};
    }
    const std::chrono::year_month_day date{std::chrono::year(numbers[0]), std::chrono::month(unsigned(numbers[1])),
                                           std::chrono::day(unsigned(numbers[2]))};
    if (!date.ok()) return {true};
    return {true, std::chrono::local_days(date)};
}

}  // namespace

IdentityVerifier::IdentityVerifier(Scope& app)
    : _identities(app.Get<PlayerBirthNameDatas>()),
      _history(app.Get<PlayTimePurchaseDatas>()),
      _limits(app.Get<PlayLimits>()),
      _fetch(app.Get<IdentityFetch>()),
      _settings(app.Get<RealNameSettings>()),
      _sundry(app.Get<RealNameSundry>()),
      _servers(app.Get<RealNameServers>()),
      _api(app.Get<RealNameApi>()),
      _messages(app.Get<RealNameMessages>()),
      _windows(app.Get<RealNameUiUtil>()),
      _common(app.Get<CommonAgent>()),
      _mainThread(app.Need<MainThread>()),
      _log(app.Get<KitLog>()) {}

Task<RealNameOutcome> IdentityVerifier::VerifyRealNameInfo(std::string name, std::string personId,
                                                           IdentifyType identifyType) {
    std::erase(name, '\n');
    std::erase(personId, '\n');
    Input input{std::move(name), std::move(personId), identifyType, _identities.DataKey()};
    const bool isBusy = _running && !_running->Done() && _runningInput.recordKey == input.recordKey;
    if (isBusy && _runningInput == input) return *_running;
    _runningInput = input;
    _running = Verify(std::move(input), isBusy ? _running : std::nullopt);
    return *_running;
}

Task<RealNameOutcome> IdentityVerifier::Verify(Input input, std::optional<Task<RealNameOutcome>> earlier) {
    const std::string recordKey = input.recordKey;
    if (earlier) co_await AnyOf(*earlier);
    if (_identities.DataKey() != recordKey) co_return RealNameOutcome{};  // The player has signed out.
    const PlayerType typeBefore = _identities.PlayerType();
    const int ageBefore = _identities.RealAge();
    const RealNameOutcome outcome = co_await ConfirmAndCheck(std::move(input));
    if (_identities.DataKey() != recordKey) co_return RealNameOutcome{};  // The player has signed out.

    if (typeBefore == PlayerType::Visitor) _limits.ReportChild();
    VerifyRealNameResultEvent.Raise(outcome);
    _messages.ShowMsg(outcome.message);
    if (!outcome.ok) co_return outcome;

    if (typeBefore != PlayerType::Visitor) ChangeRealNameEvent.Raise({ageBefore, _identities.RealAge()});
    if (_identities.IsAdult()) _history.CutOffTime();
    _identities.SetMaxCacheAge(std::max(_identities.MaxCacheAge(), _identities.RealAge()));
    co_return outcome;
}

Task<RealNameOutcome> IdentityVerifier::ConfirmAndCheck(Input input) {
    if (_settings.Config().RealNameInfoFrom == RealNameInfoFrom::Channel) {
        _windows.ShowRealNameWindow("logic");
        co_return _messages.Refused("realname/try_open_channel_realname_window", "尝试打开渠道实名界面");
    }
    const RealNameVerifyType kind = _settings.Config().RealNameVerifyType;
    _sundry.NeedConfirmIdCardLocal = kind != RealNameVerifyType::NotCheck;
    if (kind == RealNameVerifyType::ServerCheck && !_common.Wrapper().IsNetworkReachability())
        co_return _messages.Refused("realname/open_net", "请先连接互联网再进行操作");
    if (Miscs::Trim(input.name).empty())
        co_return _messages.Refused("realname/set_real_name_fail_empty_name", "设置实名失败：请填写有效的姓名。");
    if (Miscs::Trim(input.personId).empty())
        co_return _messages.Refused("realname/set_real_name_fail_empty_id", "设置实名失败：请填写有效的证件信息。");

    const RealNameOutcome again = _messages.Refused("realname/set_real_name_agin", "请重新输入实名信息");
    if (_identities.IsPending()) {
        const DialogRequest question{
            .title = _messages.Text("realname/tips", "提示"),
            .content = _messages.Text("realname/pending_rename_confirm",
                                      "当前正在实名中，建议耐心等待实名结果，确定要重新实名吗？"),
            .confirmText = _messages.Text("realname/wait_result", "等待结果"),
            .cancelText = _messages.Text("realname/rename", "重新实名")};
        const Answer answer = co_await _messages.Ask(question);
        if (answer == Answer::None) co_return again;
        if (answer == Answer::Confirm) co_return co_await WaitForPending();
    }
    if (IsChild(input.name, input.personId, input.identifyType)) {
        const bool confirmed = co_await ConfirmsMinor();
        if (!confirmed) co_return again;
    }
    if (_identities.DataKey() != input.recordKey) co_return again;
    _messages.ShowLoading();
    const RealNameOutcome outcome = co_await Check(std::move(input));
    _messages.HideLoading();
    co_return outcome;
}

Task<RealNameOutcome> IdentityVerifier::WaitForPending() {
    co_await _fetch.GetRealNameInfo(true);
    if (!_identities.IsPending()) _windows.HideRealNameWindow();
    co_return _messages.Refused("realname/waiting_result", "等待实名结果返回中。");
}

Task<bool> IdentityVerifier::ConfirmsMinor() {
    const std::string content =
        _settings.Config().CanChildrenPay
            ? _messages.Text("realname/children_verify_warn_content",
                             "\r\n实名信息一经填写不能修改，请确认填写的信息无误\r\n"
                             "按照相关规定，未成年人游玩限制如下：\r\n"
                             "<color=#fecd1a>只能在周五、周六、周日和法定节假日的20时至21时进行游戏\r\n"
                             "其他时段不可进行游戏\r\n"
                             "未满8周岁的用户不可进行游戏充值\r\n"
                             "8-15岁，单次充值限额50元，每月限额200元\r\n"
                             "16-17岁，单次充值限额100元，每月限额400元</color>\r\n")
            : _messages.Text("realname/children_verify_warn_content_cannot_pay",
                             "\r\n实名信息一经填写不能修改，请确认填写的信息无误\r\n"
                             "按照相关规定，未成年人游玩限制如下：\r\n"
                             "<color=#fecd1a>只能在周五、周六、周日和法定节假日的20时至21时进行游戏\r\n"
                             "其他时段不可进行游戏\r\n"
                             "不可进行游戏充值</color>\r\n");
    const DialogRequest warning{.title = _messages.Text("realname/tips", "提示"),
                                .content = content,
                                .confirmText = _messages.Text("realname/children_verify_warn_cancel", "重新填写"),
                                .cancelText = _messages.Text("realname/children_verify_warn_confirm", "确定")};
    const Answer answer = co_await _messages.Ask(warning);
    co_return answer == Answer::Cancel;
}

bool IdentityVerifier::IsChild(const std::string& name, const std::string& personId, IdentifyType identifyType) const {
    return NeedWarChild && IsYounger({name, personId, identifyType}, _settings.Config().AgeOfAdult);
}

bool IdentityVerifier::IsCADPAAllowed(const std::string& name, const std::string& personId,
                                      IdentifyType identifyType) const {
    return NeedWarCADPA && IsYounger({name, personId, identifyType}, _settings.Config().AgeOfCADPA);
}

bool IdentityVerifier::IsYounger(const Input& input, int age) const {
    if (input.identifyType == IdentifyType::BirthDay) {
        const std::optional<DateTime> birth = ReadBirthday(input.personId).date;
        const int years = birth ? YearOf(_sundry.Now()) - YearOf(*birth) : -1;
        return years >= 0 && years < age;
    }
    if (input.identifyType != IdentifyType::IdCard || !IdCard::IsPersonName(input.name)) return false;
    const std::optional<int64_t> birth = _sundry.GetIDCardBirthUnix(input.personId);
    return birth && _sundry.GetAge(RealNameSundry::ToDateTime(*birth)) < age;
}

Task<RealNameOutcome> IdentityVerifier::Check(Input input) {
    const RealNameVerifyType kind = _settings.Config().RealNameVerifyType;
    if (kind == RealNameVerifyType::ServerCheck) co_return co_await CheckByServer(std::move(input));
    co_return kind == RealNameVerifyType::ClientCheck ? CheckHere(input) : CheckNothing(input);
}

RealNameOutcome IdentityVerifier::CheckNothing(const Input& input) {
    if (input.identifyType == IdentifyType::BirthDay) {
        const TypedBirthday birthday = ReadBirthday(input.personId);
        if (!birthday.hasThreeParts)
            return _messages.Refused("realname/verify_fail_birth", "设置实名失败：请输入有效的出生日期。");
        if (birthday.date) return KeepBirth(*birthday.date);
    }
    if (input.identifyType == IdentifyType::IdCard && !IdCard::IsPersonName(input.name))
        return _messages.Refused("realname/set_real_name_fail_account_invalid", "设置实名失败：姓名格式错误。");
    return KeepUnknownAdult();
}

RealNameOutcome IdentityVerifier::CheckHere(const Input& input) {
    if (input.identifyType == IdentifyType::BirthDay) {
        const TypedBirthday birthday = ReadBirthday(input.personId);
        if (!birthday.hasThreeParts) return _messages.Refused();
        if (birthday.date) return KeepBirth(*birthday.date);
        return _messages.Refused("realname/verify_fail_birth", "设置实名失败：请输入有效的出生日期。");
    }
    if (input.identifyType != IdentifyType::IdCard) return KeepUnknownAdult();
    if (!IdCard::IsPersonName(input.name))
        return _messages.Refused("realname/set_real_name_fail_account_invalid", "设置实名失败：姓名格式错误。");
    const std::string problem = _sundry.CheckIdCardForm(input.personId);
    const std::optional<int64_t> birth = _sundry.GetIDCardBirthUnix(input.personId);
    if (!problem.empty() || !birth)
        return {false, _messages.Fill("{0}：{1}", {_messages.Refused().message, _messages.Fill(problem)})};
    RealNameOutcome kept = KeepBirth(RealNameSundry::ToDateTime(*birth));
    if (kept.ok) kept.message = _messages.Text("realname/verify_success", "验证成功");
    return kept;
}

// The server can only check identity cards. A typed birthday is not sent to it.
Task<RealNameOutcome> IdentityVerifier::CheckByServer(Input input) {
    _log.Log(fmt::format("ServerCheckStrategy VerifyRealName {}", int(input.identifyType)));
    if (input.identifyType == IdentifyType::BirthDay) {
        const std::optional<DateTime> birth = ReadBirthday(input.personId).date;
        if (birth && *birth <= _sundry.Now()) co_return KeepBirth(*birth);
        co_return _messages.Refused("realname/verify_fail_birth", "设置实名失败：请输入有效的出生日期。");
    }
    if (input.identifyType != IdentifyType::IdCard) co_return _messages.Refused();
    if (!IdCard::IsPersonName(input.name))
        co_return _messages.Refused("realname/set_real_name_fail_account_format_err", "设置实名失败：姓名格式错误。");
    if (!_sundry.CheckIdCardForm(input.personId).empty())
        co_return _messages.Refused("realname/set_real_name_fail_format_err", "设置实名失败：身份证格式错误。");
    co_return co_await SetPandrelRealNameInfo(input.name, input.personId, _sundry.AccountId(), input.recordKey, false);
}

// A player who may no longer change his identity can still enter the same birthday again.
RealNameOutcome IdentityVerifier::KeepBirth(DateTime birth) {
    PlayerBirthNameData& record = _identities.Data();
    if (record.GetIsVerified() && !_identities.CanChangeRealName()) {
        if (record.BirthUnix == RealNameSundry::Unix(birth)) return _messages.Accepted();
        return _messages.Refused("realname/set_real_name_fail_Change_times_max", "设置实名失败：更改次数已达上限。");
    }
    record.Name = "***";
    record.BirthUnix = RealNameSundry::Unix(birth);
    record.RealNameNetHash = 0;
    record.IsCopy = false;
    record.PendingData = {};
    _identities.AddLocalChangeCount();
    _identities.Save();
    _fetch.SolveCopy();
    return _messages.Accepted();
}

RealNameOutcome IdentityVerifier::KeepUnknownAdult() {
    const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(_sundry.Now()));
    return KeepBirth(std::chrono::local_days(today - std::chrono::years(25)));
}

Task<RealNameOutcome> IdentityVerifier::SetPandrelRealNameInfo(std::string name, std::string personId,
                                                               RealNameAccount account, std::string recordKey,
                                                               bool isForce) {
    if (_settings.Config().RealNameInfoFrom == RealNameInfoFrom::Channel) {
        _windows.ShowRealNameWindow("logic");
        co_return _messages.Refused("realname/try_open_channel_realname_window", "尝试打开渠道实名界面");
    }
    co_await _servers.Init();
    const RealNameApi::Identity answer =
        co_await _api.SetRealNameInfo(name, personId, account.id, isForce, nullptr, SubmitTries);
    if (answer.err == Err::Net_err_try_again) co_return co_await EnterPending(account, recordKey);
    if (answer.err == Err::Success) {
        _fetch.Keep(recordKey, answer);
        _fetch.SolveCopy();
        co_return _messages.Accepted();
    }
    if (answer.err == Err::Change_times_max) {
        _identities.Of(recordKey).RemainModifyTimes = answer.remainModifyTimes;
        _identities.Save();
        if (!_identities.Of(recordKey).GetIsVerified()) co_await _fetch.GetRealNameInfo(account, recordKey, false);
        _windows.HideRealNameWindow();
    }
    const auto* refusal = std::ranges::find(ServerRefusals, answer.err, &ServerRefusal::err);
    co_return refusal == std::end(ServerRefusals) ? _messages.Refused()
                                                  : _messages.Refused(refusal->key, refusal->chinese);
}

// Called if the server has no result yet. Waits a few seconds for it, and pauses the playing limits meanwhile.
Task<RealNameOutcome> IdentityVerifier::EnterPending(RealNameAccount account, std::string recordKey) {
    const int64_t now = _sundry.NowUnix();
    _identities.Of(recordKey).PendingData = {true, now, now};
    _identities.Save();
    EnterPendingEvent.Raise();

    const Owner waiting;
    _limits.PauseLogic(waiting);
    co_await _mainThread.Delay(PendingSeconds);
    const Task<RealNameOutcome> result = _fetch.GetRealNameInfo(account, recordKey, false);
    co_await AnyOf(result, _mainThread.Delay(PendingSeconds));
    _limits.ResumeLogic(waiting);
    _windows.HideRealNameWindow();

    const PlayerBirthNameData& record = _identities.Of(recordKey);
    if (record.PendingData.isPending) co_return _messages.Refused("realname/set_real_name_fail_pending", "实名认证中");
    co_return record.GetIsVerified() ? _messages.Accepted() : _messages.Refused();
}
