/*
 * Checks who the player is and then judges again and again whether he may go on playing. Start
 * runs one shared identity check, which fills the identity and play records from the server or
 * asks the channel for them. StartLogic then opens the gate that IsJudging tests, and from there
 * Update either refuses further play or reminds the player and counts his time. Events from the
 * host write to the same records, so an answer that arrives late still affects the next judgement.
 */
#include "online/realname/engine/easy_real_name_agent.h"

#include <fmt/format.h>

#include <vector>

#include "engine/base/scope.h"
#include "engine/task/waiting.h"
#include "engine/time/time_util.h"
#include "online/accounts/session/player_key.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/engine/real_name_servers.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/net/time_fixer.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

constexpr const char* LastHeartTimeKey = "_LastHeartTime";
constexpr double LongestStart = 15;
constexpr int HeartBeatTries = 2;

// Also true if the clock was set back.
bool IsDue(int64_t now, int64_t last, int minutes) { return now < last || now - last >= minutes * 60; }

}  // namespace

EasyRealNameAgent::EasyRealNameAgent(Scope& app)
    : AskingEvent(app.Get<LimitDialogs>().AskingEvent),
      NeedUpdateLog(app.Get<PlayLimits>().NeedUpdateLog),
      ShowLoadingTransformParent(app.Get<RealNameMessages>().parent),
      EnterPendingEvent(app.Get<IdentityVerifier>().EnterPendingEvent),
      VerifyRealNameResultEvent(app.Get<IdentityVerifier>().VerifyRealNameResultEvent),
      ChangeRealNameEvent(app.Get<IdentityVerifier>().ChangeRealNameEvent),
      GetRealNameEvent(app.Get<IdentityFetch>().GetRealNameEvent),
      SetPlayTimePurchaseDataEvent(app.Get<PlayLimits>().SetPlayTimePurchaseDataEvent),
      GetPlayTimePurchaseDataEvent(app.Get<PlayLimits>().GetPlayTimePurchaseDataEvent),
      _mainThread(app.Need<MainThread>()),
      _device(app.Get<WallClock>()),
      _clock(app.Get<TimeFixer>()),
      _data(app.Get<DataHelper>()),
      _lastLocalTimeKey(ServerKey(app, "_LastLocalTime")),
      _common(app.Get<CommonAgent>()),
      _log(app.Get<KitLog>()),
      _settings(app.Get<RealNameSettings>()),
      _sundry(app.Get<RealNameSundry>()),
      _host(app.Get<RealNameHost>()),
      _api(app.Get<RealNameApi>()),
      _servers(app.Get<RealNameServers>()),
      _messages(app.Get<RealNameMessages>()),
      _windows(app.Get<RealNameUiUtil>()),
      _identities(app.Get<PlayerBirthNameDatas>()),
      _history(app.Get<PlayTimePurchaseDatas>()),
      _limits(app.Get<PlayLimits>()),
      _dialogs(app.Get<LimitDialogs>()),
      _fetch(app.Get<IdentityFetch>()),
      _verifier(app.Get<IdentityVerifier>()) {
    // Listening begins before Start can ask the channel for an identity, so an early answer is not
    // missed.
    ListenToHost();
    VerifyRealNameResultEvent.Listen(*this, [this](const Outcome& result) { AfterVerifyRealNameResultEvent(result); });
}

Task<> EasyRealNameAgent::Start() {
    // This leaves _check empty, which is how Update notices later that a real check has yet to
    // begin.
    if (!IsOn()) co_return StartLogic();
    if (!_check) {
        _startLogic = false;  // An earlier start may have set it while the identity check was off.
        _check = CheckRealName();
    }
    const Task<> check = *_check;
    co_await AnyOf(check, _mainThread.Delay(LongestStart));
    if (check.Done()) Guarded("The identity check could not start as usual", [&] { check.Answer(); });
    // Reached without the flag after a timeout, or when the check ended before its own call of
    // StartLogic.
    if (!_startLogic) StartLogic();
    RefreshChangeCount();
}

void EasyRealNameAgent::StartLogic() {
    // The flag is set before the event, so a listener that calls IsInit gets true. After a
    // timeout, the check can still arrive here and raise the event again.
    _startLogic = true;
    InitResultEvent.Raise();
}

Task<> EasyRealNameAgent::CheckRealName() {
    _log.Log("RealNameAgent init  start");
    // The clock starts alongside the requests below. Its task is awaited further down for a minor,
    // so other players don't wait for it.
    const Task<bool> clock = _clock.Start();
    co_await _servers.Init();
    if (HasOwnSource()) {
        co_await AskServers();
    } else if (_settings.Config().NeedRequestRealNameOnInit && !_host.Wrapper().IsHasChannelRealNameData) {
        _host.Wrapper().RequesetChannelRealName();
    }
    if (PlayerType() == ::PlayerType::Children) co_await clock;  // A minor's playing hours depend on the server's time.
    CheckCADPALimit({.ok = true}, true);
    StartLogic();
    // Comes after StartLogic, so that fetching an old identity again doesn't hold up the start.
    co_await RefreshLocalCache();

    const bool canVerify = HasOwnSource() || _host.Wrapper().IsHasChannelRealNameData;
    if (canVerify && !_identities.IsVerified()) _windows.ShowRealNameWindow("logic");

    // Old identities go first, so that their keys are missing from the list that is passed to the
    // play records.
    _identities.RemoveOldData();
    if (!_identities.IsRead()) co_return;  // Without the identities, it is unknown whose play records may be deleted.
    std::vector<std::string> keys;
    for (const auto& [key, record] : _identities.AllData()) keys.emplace_back(key);
    _history.RemoveOldData(keys);
}

// Fetches the player's identity, and a minor's playing time and payments. Does nothing for a known adult.
Task<> EasyRealNameAgent::AskServers() {
    if (_identities.IsAdult()) co_return;
    // The player can change during the requests below. The device's identity is offered to the
    // account only if it is still this one.
    const RealNameAccount account = _sundry.AccountId();
    const Outcome outcome = co_await _fetch.GetRealNameInfo(false);
    // Without a connection, the stored records stay in use and the remaining requests are skipped.
    if (outcome.wasUnreachable) co_return;
    if (_host.Wrapper().PandrelAccountHasLogin() && !_identities.IsVerified()) {
        if (!_identities.GetIsAdult(_identities.DeviceRealNameData())) co_await _fetch.GetDeviceRealNameInfo(false);
        if (_sundry.AccountId() == account) co_await _fetch.TrySolveDeviceRealName2Account();
    }
    co_await _limits.GetHistoryPlayTimePurchaseData();
}

// Fetches an adult's identity again if it is too old. Until the answer arrives, the old one is used.
Task<> EasyRealNameAgent::RefreshLocalCache() {
    const auto& cache = _settings.Config().LimitPlayerBirthDataMaxCache;
    const PlayerBirthNameData& record = _identities.Data();
    const int64_t age = _sundry.NowUnix() - record.OriginUnix;
    // With a limit of 30 days, a record is old after 2592000 seconds. An OriginUnix of 0 means
    // that no time was noted, so such a record isn't refreshed here.
    const bool isOld = cache.limit && record.OriginUnix != 0 && age > cache.maxCacheDays * int64_t(86400);
    if (isOld && _identities.GetIsAdult(record)) co_await ForceRefreshLocalCache();
}

Task<> EasyRealNameAgent::ForceRefreshLocalCache() {
    if (!HasOwnSource() || !_common.Wrapper().IsNetworkReachability()) co_return;
    // Taken before the wait. If the player changes meanwhile, the record that gets cleared is
    // still the one that was asked about.
    const std::string recordKey = _identities.DataKey();
    const Outcome outcome = co_await _fetch.GetRealNameInfo(false);
    // The server answered that it has no such identity, so the stored one is dropped. Other
    // failures keep it.
    if (outcome.isUnknown) {
        _identities.ClearData(_identities.Of(recordKey));
        _identities.Save();
    }
    if (_sundry.AccountId().accountFrom == AccountFrom::PandrelUid) co_await _fetch.GetDeviceRealNameInfo(false);
    _fetch.SolveCopy();
}

void EasyRealNameAgent::ListenToHost() {
    _host.OnAccountLoginSuccess.Listen(*this, [this](const std::string& uid) {
        // The uid is stored first, because the fetch works on the current account.
        _host.Wrapper().SetUid(uid);
        _fetch.DealDeviceAndAccountRealName();
    });
    _host.OnDownloadSuccess.Listen(*this, [this] { _fetch.DealDeviceAndAccountRealName(); });
    _host.OnChannelLoginSuccess.Listen(
        *this, [this](const std::string& channelUid) { _host.Wrapper().SetChannelUid(channelUid); });
    _host.OnFetchChannelRealNameDataSuccess.Listen(
        *this, [this](const RealNameHost::ChannelRealName& fetched) { TakeChannelRealName(fetched); });
    _host.OnChannelVisitorAddition.Listen(*this, [this] {
        _history.SetPlayTime(3601);  // The channel lets guests play for an hour, and this hour is over.
        _windows.ShowPlayAdditionWindow(_messages.Text("realname/play_after_verify", "请先实名再进行游戏"));
    });
    _host.OnChannelPlayedTime.Listen(*this, [this](int playSeconds) { _history.SetPlayTime(playSeconds); });
}

void EasyRealNameAgent::TakeChannelRealName(const RealNameHost::ChannelRealName& fetched) {
    // Set for an unverified player as well: it says that the channel has answered, not that the
    // player is verified. IsJudging waits for it when the channel is the source.
    _host.Wrapper().IsHasChannelRealNameData = true;
    PlayerBirthNameData& record = _identities.Data();
    if (fetched.isVerified) {
        record.Name = "***";
        record.BirthUnix = fetched.birthUnix;
        record.DataFrom = DataFrom::Channel;
    } else {
        _identities.ClearData(record);
    }
    _identities.Save();
    if (_limits.AreBinding()) _limits.GetHistoryPlayTimePurchaseData();
}

bool EasyRealNameAgent::HasPlayer() const {
    const RealNameWrapper& host = _host.Wrapper();
    return !HasOwnSource() || host.PandrelAccountHasLogin() || host.PlaysSignedOut();
}

// One round of checks, whose order matters. A clock that was set back ends the round before play
// is judged, and a refusal ends it before time is counted. With a dialog open or NeedCheckFakeTime
// off, the round goes on despite the wrong clock.
void EasyRealNameAgent::Update(int /*passSeconds*/) {
    if (!IsOn() || !HasPlayer()) return;
    if (!_check) return void(Start());  // The server's settings have just turned the check on.
    CheckHeartBeat();
    const bool isFakeTime = IsFakeTime();
    if (isFakeTime && NeedCheckFakeTime && !IsAsking()) return TellFakeTime();
    SolvePending();
    RefreshChangeCount();
    _limits.KeepTotals();
    if (!IsJudging()) return;

    const PlayPermission answer = CanPlayWithCADPA();
    if (NeedUpdateLog)
        _log.Log(fmt::format("CanPlay {} Result {} {}", int(PlayerType()), answer.allowed, answer.secondsLeft));
    if (!answer.allowed) return Refuse(answer.message);
    Remind(answer.secondsLeft);
    _limits.CountPlay();
}

bool EasyRealNameAgent::IsJudging() const {
    return _startLogic && !IsPauseLogic() && (HasOwnSource() || _host.Wrapper().IsHasChannelRealNameData);
}

void EasyRealNameAgent::CheckHeartBeat() {
    const auto& heartBeat = _settings.Config().HeartBeatData;
    const int64_t now = _sundry.NowUnix(), last = _data.GetInt(LastHeartTimeKey);
    // With an interval of 5 minutes and a last beat at 1000, the next is due at 1300.
    if (!heartBeat.needHeartBeat || !IsDue(now, last, heartBeat.intervalMinute)) return;
    _log.Log("执行心跳，上次心跳" + FormatDateTime(RealNameSundry::ToDateTime(last), "%Y-%m-%d %H:%M:%S"));
    _api.HeartBeat(_sundry.AccountId().id, {}, HeartBeatTries);
    // Noted when the beat is sent, whatever the answer, so a failed beat waits for the next
    // interval.
    _data.SetInt(LastHeartTimeKey, int(now));
    _data.Save();
}

DateTime EasyRealNameAgent::LastLocalTime() const {
    return RealNameSundry::ToDateTime(_data.GetInt(_lastLocalTimeKey));
}

void EasyRealNameAgent::SetLastLocalTime(DateTime time) {
    _data.SetInt(_lastLocalTimeKey, int(RealNameSundry::Unix(time)));
}

// Whether the clock was set back. Ignores up to 10 seconds, because clocks are sometimes corrected.
bool EasyRealNameAgent::IsFakeTime() {
    constexpr std::chrono::seconds LargestCorrection(10);
    if (!IsOn() || !HasOwnSource() || _identities.IsAdult()) return false;
    const DateTime now = _sundry.Now(), last = LastLocalTime();
    // A proven clock may also move the noted time back, which removes a note made while the clock
    // was ahead.
    if (now > last || _clock.IsProven()) {
        SetLastLocalTime(now);
        return false;
    }
    // With 12:00:00 noted, 11:59:50 still passes and 11:59:49 counts as set back. In both cases
    // the note stays, so small steps back can't add up unnoticed.
    return now + LargestCorrection < last;
}

// Asks the player to set the clock right or to enter his identity.
void EasyRealNameAgent::TellFakeTime() {
    FakeTimeEvent.Raise();
    // The player compares this with his own clock, so the noted time is converted to the device's
    // time.
    const DateTime onDevice = TimeUtil::ToDateTime(_device, RealNameSundry::Unix(LastLocalTime()));
    const std::string last = FormatDateTime(onDevice, "%Y-%m-%d %H:%M:%S");
    _messages.ShowMsg(_messages.Text("realname/time_invalid_can_rn",
                                     "检测到时间异常，请输入实名信息或者将系统时间恢复到上个记录时间：{0}", {last}));
    _windows.ShowRealNameWindow("logic");
}

void EasyRealNameAgent::SolvePending() {
    PlayerBirthNameData::Pending& pending = _identities.Data().PendingData;
    const int64_t now = _sundry.NowUnix();
    if (!pending.isPending || !IsDue(now, pending.lastRequestUnix, _settings.Config().PendingRequestInterval)) return;
    // Saved before the request, so that the next rounds wait a full interval, in minutes, even if
    // no answer comes.
    pending.lastRequestUnix = now;
    _identities.Save();
    _fetch.GetRealNameInfo(false);
}

// Restores the number of times that a minor may still change his identity.
void EasyRealNameAgent::RefreshChangeCount() {
    if (!HasOwnSource() || _identities.CanChangeRealName() || _identities.IsAdult()) return;
    PlayerBirthNameData& record = _identities.Data();
    // With 3 changes allowed and 1 used, 2 are left. Zero or less returns below, so the cast to
    // unsigned keeps the value.
    const int left = _settings.Config().LocalCheckThreshold.maxCount - _sundry.LocalCheckChangedCount();
    if (record.RemainModifyTimes > 0 || record.DataFrom != DataFrom::Local || left <= 0) return;
    record.RemainModifyTimes = uint32_t(left);
    _identities.Save();
}

void EasyRealNameAgent::Remind(int64_t secondsLeft) {
    // The list is copied, so a listener that changes the settings can't disturb the loop.
    const std::vector<RealNameConfig::RemindMark> marks = _settings.Config().RemindMinutes;
    for (const RealNameConfig::RemindMark& mark : marks) {
        // A mark fires when the remaining time crosses it. The mark for 10 minutes lies at 630
        // seconds: going from 640 to 625 shows "10", and the next round is silent because 625 is
        // already below it. The extra 30 seconds keep the rounded-down minutes from showing 9 when
        // rounds are seconds apart.
        const int64_t seconds = mark.remindMinutes * int64_t(60) + 30;
        if (!mark.enable || secondsLeft > seconds || lastRemainSecond < seconds) continue;
        _messages.ShowMsg(_messages.Text("realname/remain_time_warn", "还剩余{0}分钟游戏时间，请合理安排游戏时间。",
                                         {std::to_string(secondsLeft / 60)}),
                          6);
        RemindMinuteEvent.Raise(mark.remindMinutes);
    }
    // Starts at 0, so the first round after the start shows no reminder and just sets the value to
    // compare with.
    lastRemainSecond = secondsLeft;
}

void EasyRealNameAgent::Refuse(const std::string& message) {
    _log.Log(fmt::format("Check {} PlayTimeAdditon {}", int(PlayerType()), message));
    AdditionEvent.Raise();
    if (!_identities.IsVerified()) _windows.ShowRealNameWindow("logic");
    _windows.ShowPlayAdditionWindow(message);
}

void EasyRealNameAgent::OnApplicationPause(bool pauseStatus) {
    if (!IsJudging()) return;
    pauseStatus ? _limits.StopCounting() : _limits.CountPlay();
}

void EasyRealNameAgent::Destroy() {
    if (_limits.AreBinding()) _limits.StopCounting(CanPlay().allowed);
}

EasyRealNameAgent::CurrectData EasyRealNameAgent::GetCurrectData() {
    // Asks about a payment of 0 without a window, to read the amount that is left.
    return {PlayerType(), CanPlay().secondsLeft, CanPurchase(0, false).amountLeft};
}

void EasyRealNameAgent::CheckCADPALimit(const Outcome& result, bool isCalledInternel) {
    // The result matters for outside callers. An internal call goes ahead whatever it says.
    if (IsOn() && (result.ok || isCalledInternel) && _identities.IsVerified() && HasPlayer())
        _dialogs.ShowLimits(false);
}

void EasyRealNameAgent::AfterVerifyRealNameResultEvent(const Outcome& result) {
    if (!result.ok) return;
    // Moves the noted time to the present, so a player who entered his identity because of a wrong
    // clock isn't stopped again by the old note.
    SetLastLocalTime(_sundry.Now());
    _data.Save();
    if (HasPlayer()) _dialogs.ShowLimits(true);
}
