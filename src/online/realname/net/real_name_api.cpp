/*
 * Stores and fetches players' identity records and played time on the sdk server. Each public
 * request writes its values in a fixed order, and ThenGame adds the game's name behind them.
 * AskForIdentity sends identity requests and has ReadIdentity decode the reply, while Tell sends
 * requests whose reply is not read. BaseApi repeats attempts that throw or are refused. An error
 * code inside a reply counts as an answer, so it is returned or ignored but not repeated.
 */
#include "online/realname/net/real_name_api.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "engine/base/scope.h"
#include "engine/cipher/hashes.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/net/time_fixer.h"

namespace {

std::string IdForLog(const std::string& id) {
    return fmt::format("{} {}", id, RealNameApi::GetAccountIdOrDeviceIdHash(id));
}

}  // namespace

// Both limits are allowed. Births before 1970 are negative, so a check for negative numbers would
// reject valid ones.
bool RealNameApi::IsPossibleBirth(int64_t birthUnix, int64_t now) {
    constexpr int64_t StartOf1900 = -2'208'988'800;
    return birthUnix >= StartOf1900 && birthUnix <= now;
}

RealNameApi::RealNameApi(Scope& app)
    : _calls(app.Get<BaseApi>()),
      _common(app.Get<CommonAgent>()),
      _clock(app.Get<TimeFixer>()),
      _log(app.Get<KitLog>()) {}

Task<RealNameApi::Identity> RealNameApi::SetRealNameInfo(std::string name, std::string identyNumber,
                                                         std::string accountIdOrDeviceId, bool isForce, Failed failed,
                                                         int tries) {
    // Nothing is sent if a value is missing, and `failed` is not called.
    if (identyNumber.empty() || name.empty() || accountIdOrDeviceId.empty() || _common.Config().GameName.empty())
        co_return Identity{.err = Err::Unknow_error, .birthUnix = NoBirth};
    // The number goes before the name, unlike in the parameter list. The lambda holds copies,
    // because it runs again for each attempt.
    const auto write = [=](NetPack& request) {
        request.WriteString(identyNumber);
        request.WriteString(name);
        request.WriteString(accountIdOrDeviceId);
        request.WriteBool(isForce);
    };
    const Identity identity =
        co_await AskForIdentity(RpcEnum::Rpc_center_nric_set, ThenGame(write), std::move(failed), tries);
    _log.Log("SetRealNameInfo:" + EnumName(identity.err));
    co_return identity;
}

Task<RealNameApi::Identity> RealNameApi::GetRealNameInfo(std::string accountIdOrDeviceId, Failed failed, int tries) {
    _log.Log("GetRealNameInfo accountId:" + IdForLog(accountIdOrDeviceId));
    const auto write = [=](NetPack& request) { request.WriteString(accountIdOrDeviceId); };
    const Identity identity =
        co_await AskForIdentity(RpcEnum::Rpc_center_nric_birthday, ThenGame(write), std::move(failed), tries);
    _log.Log(fmt::format("GetRealNameInfo {} result: {}", IdForLog(accountIdOrDeviceId), EnumName(identity.err)));
    co_return identity;
}

Task<RealNameApi::Identity> RealNameApi::SetRealNameInfoByAccountIdOrDeviceId(std::string from, std::string to,
                                                                              Failed failed, int tries) {
    _log.Log(fmt::format("SetRealNameInfoByHash:老帐号:{},哈希:{};新账号:{},哈希:{}", from,
                         GetAccountIdOrDeviceIdHash(from), to, GetAccountIdOrDeviceIdHash(to)));
    // The order tells the server the direction: the record of `from` is copied to `to`.
    const auto write = [=](NetPack& request) {
        request.WriteString(from);
        request.WriteString(to);
    };
    const Identity identity =
        co_await AskForIdentity(RpcEnum::Rpc_nric_copy_to, ThenGame(write), std::move(failed), tries);
    _log.Log("SetRealNameInfoByAccountIdOrDeviceId result:" + EnumName(identity.err));
    co_return identity;
}

Task<> RealNameApi::SetPlayedTime(std::string accountIdOrDeviceId, PlayedTime played, Failed failed, int tries) {
    _log.Log(fmt::format("SetPlayedTime accountId:{} hash:{} date{} playedTime{} purchase{}", accountIdOrDeviceId,
                         GetAccountIdOrDeviceIdHash(accountIdOrDeviceId), played.day, played.playedSeconds,
                         played.purchaseAmount));
    const BaseApi::Write upToGame = ThenGame([=](NetPack& request) {
        request.WriteString(accountIdOrDeviceId);
        request.WriteInt32(played.day);
        request.WriteInt32(played.playedSeconds);
    });
    // The amount belongs behind the game's name, so it can't be written in the inner lambda.
    // Without a positive amount the packet ends with the game's name.
    const auto write = [upToGame, amount = played.purchaseAmount](NetPack& request) {
        upToGame(request);
        if (amount > 0) request.WriteFloat(amount);
    };
    return Tell(RpcEnum::Rpc_nric_online_time_set, write, std::move(failed), tries);
}

Task<RealNameApi::PlayedTime> RealNameApi::GetPlayedTime(std::string accountIdOrDeviceId, Failed failed, int tries) {
    _log.Log("GetPlayedTime accountId:" + IdForLog(accountIdOrDeviceId));
    const auto write = [=](NetPack& request) { request.WriteString(accountIdOrDeviceId); };
    const auto ask = [this, request = ThenGame(write)] {
        return _calls.SdkSvrRpc(RpcEnum::Rpc_nric_online_time_get, request);
    };
    const auto read = [this, accountIdOrDeviceId](NetPack& reply) {
        const Err code = _calls.GetErrCode(reply);
        _log.Log(fmt::format("GetPlayedTime {} result: {}", IdForLog(accountIdOrDeviceId), EnumName(code)));
        // An error code gives -1 for the day and the seconds and is not asked again. Without any
        // answer, the caller gets a default PlayedTime instead.
        if (code != Err::Success) return PlayedTime{-1, -1, 0};
        // The reads are separate statements to fix their order: day, seconds, amount. The amount
        // is expected even if it is 0. If it is missing, ReadReply throws and the attempt counts
        // as failed.
        PlayedTime played{reply.ReadInt32()};
        played.playedSeconds = reply.ReadInt32();
        played.purchaseAmount = reply.ReadFloat();
        return played;
    };
    const std::optional<PlayedTime> played = co_await _calls.ReCallRpc(ask, read, std::move(failed), tries);
    co_return played.value_or(PlayedTime());
}

Task<> RealNameApi::HeartBeat(std::string accountIdOrDeviceId, Failed failed, int tries) {
    _log.Log("HeartBeat accountId:" + IdForLog(accountIdOrDeviceId));
    const auto write = [=](NetPack& request) { request.WriteString(accountIdOrDeviceId); };
    return Tell(RpcEnum::Rpc_game_heart_beat, ThenGame(write), std::move(failed), tries);
}

// Returns an empty text for an id of digits only: "10086" gives "", while "a10086" gives its hash
// in decimal.
std::string RealNameApi::GetAccountIdOrDeviceIdHash(const std::string& accountIdOrDeviceId) {
    // The check for an empty id is needed because the search finds no other character in it
    // either, which would make it count as a number.
    const bool isNumber =
        !accountIdOrDeviceId.empty() && accountIdOrDeviceId.find_first_not_of("0123456789") == accountIdOrDeviceId.npos;
    return isNumber ? "" : std::to_string(StringHash::Hash(accountIdOrDeviceId));
}

// Copies the game's name now, so all attempts of one request send the same name. `write` must not
// be empty, because it is called without a check.
BaseApi::Write RealNameApi::ThenGame(BaseApi::Write write) const {
    return [write, game = _common.Config().GameName](NetPack& request) {
        write(request);
        request.WriteString(game);
    };
}

Task<RealNameApi::Identity> RealNameApi::AskForIdentity(RpcEnum rpcId, BaseApi::Write write, Failed failed, int tries) {
    const auto ask = [this, rpcId, write] { return _calls.SdkSvrRpc(rpcId, write); };
    const auto read = [this, rpcId](NetPack& reply) { return ReadIdentity(rpcId, reply); };
    const std::optional<Identity> identity = co_await _calls.ReCallRpc(ask, read, std::move(failed), tries);
    // A default Identity stands for no usable answer after all attempts. An error code from the
    // server arrives in `err` instead.
    co_return identity.value_or(Identity());
}

// Reads the fields in the order in which the server sends them, which depends on the operation. A
// wrong condition here would shift all later fields. When this throws, ReCall counts a failed
// attempt and tries again.
RealNameApi::Identity RealNameApi::ReadIdentity(RpcEnum rpcId, NetPack& reply) const {
    Identity identity{.err = _calls.GetErrCode(reply), .birthUnix = NoBirth};
    // With this error, only the reply to setting an identity also tells how many changes remain.
    if (identity.err == Err::Change_times_max && rpcId == RpcEnum::Rpc_center_nric_set)
        identity.remainModifyTimes = reply.ReadUInt8();
    if (identity.err != Err::Success) return identity;

    identity.birthUnix = reply.ReadInt64();
    identity.remainModifyTimes = reply.ReadUInt8();
    // The reply to a copy has no hash, so reading one would take bytes from the name.
    if (rpcId != RpcEnum::Rpc_nric_copy_to) identity.hashResult = reply.ReadUInt32();
    // The name is read only to reach what follows it, and its text is dropped. Callers get a
    // placeholder.
    reply.ReadString();
    identity.personName = "***";
    if (rpcId == RpcEnum::Rpc_center_nric_birthday) identity.isPending = reply.ReadBool();
    // A pending identity may have no birthday yet, which the server marks with the largest int64.
    // That number lies after the present and would fail the check below. Without the pending flag
    // it is still rejected.
    const bool hasNoneYet = identity.isPending && identity.birthUnix == std::numeric_limits<int64_t>::max();
    if (!hasNoneYet && !IsPossibleBirth(identity.birthUnix, _clock.Time().UnixSeconds()))
        throw std::runtime_error("nobody is born then");
    return identity;
}

// Succeeds on any reply without looking at its result code, so the callers don't learn of an error
// that the server reports there.
Task<> RealNameApi::Tell(RpcEnum rpcId, BaseApi::Write write, Failed failed, int tries) {
    // The type is spelled out so that ReCall can deduce NetPack as its T.
    const std::function<BaseApi::Reply()> send = [this, rpcId, write] { return _calls.SdkSvrRpc(rpcId, write); };
    co_await _calls.ReCall(send, std::move(failed), tries);
}
