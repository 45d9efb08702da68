/*
 * Fetches the identity of an account or a device, stores it under that record's key, and passes
 * identities between the two records. A server answer goes through Apply and, on success, Keep,
 * while a channel answer is written by the listener of the host's event. After a login,
 * DealDeviceAndAccountRealName fetches what is needed and then either lets the account take over
 * the device's identity or evens out the two. Accounts and keys are read before a wait, because
 * the player can change during it.
 */
#include "online/realname/engine/identity_fetch.h"

#include <optional>

#include "engine/base/scope.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/engine/play_limits.h"
#include "online/realname/engine/real_name_servers.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

constexpr int FetchTries = 2;

}  // namespace

IdentityFetch::IdentityFetch(Scope& app)
    : _identities(app.Get<PlayerBirthNameDatas>()),
      _limits(app.Get<PlayLimits>()),
      _settings(app.Get<RealNameSettings>()),
      _sundry(app.Get<RealNameSundry>()),
      _host(app.Get<RealNameHost>()),
      _servers(app.Get<RealNameServers>()),
      _api(app.Get<RealNameApi>()),
      _messages(app.Get<RealNameMessages>()),
      _windows(app.Get<RealNameUiUtil>()),
      _common(app.Get<CommonAgent>()),
      _log(app.Get<KitLog>()) {}

Task<RealNameOutcome> IdentityFetch::GetRealNameInfo(bool isShowMsg) {
    return GetRealNameInfo(_sundry.AccountId(), _identities.DataKey(), isShowMsg);
}

Task<RealNameOutcome> IdentityFetch::GetDeviceRealNameInfo(bool isShowMsg) {
    return GetRealNameInfo({AccountFrom::DeviceId, _common.Wrapper().ChannelName_DeviceId()},
                           _identities.DeviceRealNameDataKey(), isShowMsg);
}

// The account and key are passed by value because the coroutine still needs them after its
// caller's variables may be gone.
Task<RealNameOutcome> IdentityFetch::GetRealNameInfo(RealNameAccount account, std::string recordKey, bool isShowMsg) {
    RealNameOutcome outcome;
    Fetched fetched{.account = account};
    if (!_settings.IsOn()) {
        outcome = {false, _messages.Text("realname/get_real_name_fail", "获取实名失败")};
    } else if (_settings.Config().RealNameInfoFrom == RealNameInfoFrom::Channel) {
        // This path leaves the birth date and change count in the event unset. The channel's birth
        // date is in the identity record.
        outcome = AskChannel();
    } else {
        if (isShowMsg) _messages.ShowLoading();
        co_await _servers.Init();
        const RealNameApi::Identity answer = co_await _api.GetRealNameInfo(account.id, nullptr, FetchTries);
        outcome = Apply(recordKey, answer);
        if (outcome.ok) {
            fetched.birthUnix = answer.birthUnix;
            fetched.remainModifyTimes = answer.remainModifyTimes;
        }
        if (isShowMsg) _messages.HideLoading();
    }
    if (isShowMsg) _messages.ShowMsg(outcome.message);
    fetched.ok = outcome.ok;
    // Raised after failures too, so listeners have to look at ok first.
    GetRealNameEvent.Raise(fetched);
    co_return outcome;
}

// If the channel has not answered yet, its answer comes later as an event of RealNameHost.
RealNameOutcome IdentityFetch::AskChannel() {
    RealNameWrapper& player = _host.Wrapper();
    if (player.IsHasChannelRealNameData)
        return {true, _messages.Text("realname/already_get_channel_realname", "已经获取渠道实名信息")};
    player.RequesetChannelRealName();
    return {false, _messages.Text("realname/getting_channel_realname", "正在获取渠道实名信息")};
}

RealNameOutcome IdentityFetch::Apply(const std::string& recordKey, const RealNameApi::Identity& answer) {
    _log.Log("GetRealNameInfo " + EnumName(answer.err));
    // Read now, because Keep and ClearData below may change the record.
    const bool wasPending = _identities.Of(recordKey).PendingData.isPending;
    if (answer.err == Err::Success) {
        Keep(recordKey, answer);
        // Speaks up when a pending identity has been confirmed. One that is still pending stays
        // silent.
        if (wasPending && !answer.isPending)
            _messages.ShowMsg(_messages.Text("realname/pending_suc", "实名中信息认证成功"));
        return {true, _messages.Text("realname/get_real_name_success", "获取实名成功")};
    }
    // For a pending record, this answer means that the identity was turned down, so it is cleared.
    // Otherwise the record stays, and the caller decides by isUnknown.
    if (answer.err == Err::Not_found && wasPending) {
        _identities.ClearData(_identities.Of(recordKey));
        _identities.Save();
        _messages.ShowMsg(_messages.Text("realname/pending_fail_rename", "实名中信息认证失败，请重新进行实名认证。"));
    }
    return {.message = _messages.Text("realname/get_real_name_fail", "获取实名失败"),
            .wasUnreachable = answer.err == Err::ConnectError,
            .isUnknown = answer.err == Err::Not_found};
}

void IdentityFetch::Keep(const std::string& recordKey, const RealNameApi::Identity& identity) {
    PlayerBirthNameData& record = _identities.Of(recordKey);
    const int64_t now = _sundry.NowUnix();
    record.Name = identity.personName;
    record.BirthUnix = identity.birthUnix;
    record.RealNameNetHash = identity.hashResult;
    record.RemainModifyTimes = identity.remainModifyTimes;
    record.DataFrom = DataFrom::PandrelServer;
    record.IsCopy = false;
    record.PendingData.isPending = identity.isPending;
    // Both times start now: the next question about a pending identity waits a full interval, and
    // the age of the stored identity counts from here.
    record.PendingData.lastRequestUnix = now;
    record.OriginUnix = now;
    _identities.Save();
}

Task<RealNameOutcome> IdentityFetch::SetRealNameInfoByAccountIdOrDeviceId(std::string fromAccountIdOrDeviceId) {
    const std::string account = _sundry.AccountId().id, recordKey = _identities.DataKey();
    co_await _servers.Init();
    const RealNameApi::Identity answer =
        co_await _api.SetRealNameInfoByAccountIdOrDeviceId(fromAccountIdOrDeviceId, account, nullptr, FetchTries);
    const bool ok = answer.err == Err::Success;
    // A refusal leaves the account's record as it was.
    if (ok) Keep(recordKey, answer);
    RealNameOutcome outcome = ok ? _messages.Accepted() : _messages.Refused();
    _messages.ShowMsg(outcome.message);
    co_return outcome;
}

bool IdentityFetch::CanCopy() const {
    const RealNameConfig& config = _settings.Config();
    return _settings.HasOwnSource() && config.IsOpenRealNameTotalFunction && !config.LimitRealNameDataCopy &&
           _host.Wrapper().PandrelAccountHasLogin();
}

Task<> IdentityFetch::DealDeviceAndAccountRealName() {
    if (!CanCopy()) co_return;
    const RealNameAccount account = _sundry.AccountId();
    const bool isAdult = _identities.IsVerified() && _identities.IsAdult();
    std::optional<Task<RealNameOutcome>> ofAccount, ofDevice;  // Both run at the same time.
    if (!isAdult) ofAccount = GetRealNameInfo(false);
    if (!isAdult || !_identities.DeviceRealNameData().GetIsVerified()) ofDevice = GetDeviceRealNameInfo(false);
    // If the account needs no request, this stays ok, so a verified adult goes on to SolveCopy.
    RealNameOutcome outcome{.ok = true};
    if (ofAccount) outcome = co_await *ofAccount;
    if (ofDevice) co_await *ofDevice;
    // The answers were stored under the keys they were asked for, but the steps below act on the
    // current account, which is now another one.
    if (_sundry.AccountId() != account) co_return;

    if (outcome.ok) {
        _windows.HideRealNameWindow();
        SolveCopy();
    } else if (!outcome.wasUnreachable) {
        co_await TrySolveDeviceRealName2Account();
    }
    co_await _limits.GetHistoryPlayTimePurchaseData();
}

Task<> IdentityFetch::TrySolveDeviceRealName2Account() {
    const PlayerBirthNameData device = _identities.DeviceRealNameData();
    if (!CanCopy() || !device.GetIsVerified()) co_return;
    // An identity known to the server is handed over by the server, so that the account has it
    // there too. A locally checked one is just copied on this device. A pending server identity or
    // one from the channel is left alone.
    if (device.DataFrom == DataFrom::PandrelServer && !device.PendingData.isPending) {
        const RealNameOutcome outcome =
            co_await SetRealNameInfoByAccountIdOrDeviceId(_identities.DeviceRealNameDataKey());
        _log.Log(std::string("The account takes over the device's identity: ") + (outcome.ok ? "done" : "refused"));
    } else if (device.DataFrom == DataFrom::Local) {
        _log.Log("实名年龄：没有账号实名，有本地验证的账号实名，覆盖账号实名制信息");
        CopyIdentity(device, _identities.DataKey());
    }
}

void IdentityFetch::SolveCopy() {
    if (!CanCopy()) return;
    const PlayerBirthNameData account = _identities.Data(), device = _identities.DeviceRealNameData();
    // The smaller BirthUnix belongs to the older person, and the older identity wins. An account
    // born at the start of 1980 (315532800) replaces a device identity from 2010 (1262304000). The
    // other direction needs its own setting, and equal dates on a verified device change nothing.
    if (!device.GetIsVerified() || account.BirthUnix < device.BirthUnix) {
        _log.Log("实名年龄：账号比设备大，覆盖设备实名制信息");
        CopyIdentity(account, _identities.DeviceRealNameDataKey());
    } else if (device.BirthUnix < account.BirthUnix && _settings.Config().IsSolveDeviceWithAccountCopy) {
        _log.Log("实名年龄：设备比账号大，覆盖账号实名制信息");
        CopyIdentity(device, _identities.DataKey());
    }
}

// Copies the person, not the whole record: DataFrom, the hash, the change count and the pending
// state of the target stay. OriginUnix comes along, so a copy is as old as its source and doesn't
// put off the next refresh.
void IdentityFetch::CopyIdentity(const PlayerBirthNameData& from, const std::string& toKey) {
    PlayerBirthNameData& to = _identities.Of(toKey);
    to.Name = from.Name;
    to.BirthUnix = from.BirthUnix;
    to.IsCopy = true;
    to.OriginUnix = from.OriginUnix;
    _identities.Save();
}
