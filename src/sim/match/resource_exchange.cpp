#include "sim/match/resource_exchange.h"

#include <algorithm>

#include "sim/building/resource_controller.h"
#include "sim/building/sent_orders.h"
#include "sim/core/player_names.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/room/online_player_info_manager.h"

ResourceExchange::ResourceExchange(Scope& match)
    : ControllerBasic(match),
      _commands(match.Need<Commands>()),
      _orders(match.Need<SentOrders>()),
      _cues(match.Need<Cues>()),
      _timer(match.Need<GameTimer>()),
      _configurator(match.Need<Configurator>()),
      _resources(match.Need<ResourceController>()),
      _players(match.Find<OnlinePlayerInfoManager>()) {
    _commands.Handle<AskForResource>([this](const auto& request) { OnAsk(request); });
    _commands.Handle<ReplyAskForResource>([this](const auto& reply) { OnReply(reply); });
    _commands.Handle<GiveResource>([this](const auto& gift) { OnGive(gift); });
}

void ResourceExchange::InputAskForResource(const std::string& key, int count) const {
    if (!RefuseIf(WhyNotAsk(PlayerId()), PlayerId())) _commands.Send(AskForResource{.key = key, .count = count});
}

bool ResourceExchange::InputReplyAskForResource(int64_t targetPlayerId, bool give) const {
    if (RefuseIf(WhyNotReply(PlayerId(), targetPlayerId), PlayerId())) return false;
    const ReplyAskForResource reply = {.targetPlayerId = targetPlayerId, .give = give};
    return give ? SendGift(reply, _request->Key, _request->Count) : _orders.Send(reply, {});
}

bool ResourceExchange::InputGiveResource(int64_t targetPlayerId, const std::string& key, int count) const {
    return SendGift(GiveResource{.targetPlayerId = targetPlayerId, .key = key, .count = count}, key, count);
}

// Refuses a gift that the stock does not cover, even if buffs allow an overdraft.
template <typename Command>
bool ResourceExchange::SendGift(Command gift, const std::string& key, int count) const {
    std::optional<HintArg> whyNot = WhyNotGive(gift.targetPlayerId);
    if (!whyNot && _orders.GetLeft(key, false) < count) whyNot = HintArg{"资源不足"};
    return !RefuseIf(whyNot, PlayerId()) && _orders.Send(std::move(gift), {{{{key, -count}}}});
}

void ResourceExchange::OnFixedUpdate(Fix currentTime, Fix) {
    if (!_request) return;
    const bool isOver = currentTime - _request->StartTime > Fix(_configurator.GetParameters().ASK_FOR_RESOURCE_CD);
    const bool allAnswered = _request->PlayerState.size() + 1 >= _setup.players.size();
    if (!isOver && !allAnswered) return;
    if (_request->PlayerState.empty() && IsSelf(_request->PlayerId)) _cues.Tell<SHOW_HINT>({"没有人回应您的索要请求"});
    _request.reset();
}

void ResourceExchange::AddToHash(StateHash& hash) const {
    hash.Shared("request", _request);
    hash.Shared("lastAskTimes", _lastAskTimes);
}

void ResourceExchange::OnAsk(const AskForResource& request) {
    if (!IsAmount(request.key, request.count) || RefuseIf(WhyNotAsk(request.playerId), request.playerId)) return;
    _request = {request.playerId, request.key, request.count, _timer.CurrentTime(), {}};
    _lastAskTimes[request.playerId] = _timer.CurrentTime();
}

void ResourceExchange::OnReply(const ReplyAskForResource& reply) {
    if (RefuseIf(WhyNotReply(reply.playerId, reply.targetPlayerId), reply.playerId)) return;
    if (reply.give && RefuseIf(WhyNotGive(_request->PlayerId), reply.playerId)) return;
    _request->PlayerState[reply.playerId] = reply.give;
    if (reply.give) {
        Give(reply.playerId, _request->PlayerId, _request->Key, _request->Count);
    } else if (IsSelf(_request->PlayerId)) {
        _cues.Tell<ON_RESOURCE_REQUEST_REFUSED>({reply.playerId});
    }
}

void ResourceExchange::OnGive(const GiveResource& gift) {
    if (!IsAmount(gift.key, gift.count) || RefuseIf(WhyNotGive(gift.targetPlayerId), gift.playerId)) return;
    Give(gift.playerId, gift.targetPlayerId, gift.key, gift.count);
}

void ResourceExchange::Give(int64_t fromPlayerId, int64_t toPlayerId, const std::string& key, int count) {
    if (fromPlayerId == toPlayerId || !_setup.FindPlayer(toPlayerId)) return;
    if (IsSelf(toPlayerId)) _resources.OnReceiveGiveResource(fromPlayerId, key, count);
    if (IsSelf(fromPlayerId)) _resources.OnGiveOutResource(toPlayerId, key, count);
}

int ResourceExchange::SecondsUntilNextRequest(int64_t playerId) const {
    const auto last = _lastAskTimes.find(playerId);
    if (last == _lastAskTimes.end()) return 0;
    const Fix left = Fix(_configurator.GetParameters().ASK_FOR_RESOURCE_CD) + last->second - _timer.CurrentTime();
    return std::max(Mathd::CeilToInt(left), 0);
}

std::optional<HintArg> ResourceExchange::WhyNotAsk(int64_t playerId) const {
    if (_request) return HintArg{"同一时间只能存在一个资源索要请求"};
    const int left = SecondsUntilNextRequest(playerId);
    if (left == 0) return {};
    return HintArg{"需等待{0}秒后才能再次索要资源", {std::to_string(left)}};
}

std::optional<HintArg> ResourceExchange::WhyNotReply(int64_t playerId, int64_t targetPlayerId) const {
    if (!_request || _request->PlayerId != targetPlayerId || playerId == targetPlayerId)
        return HintArg{"索要请求已失效"};
    if (_request->PlayerState.contains(playerId)) return HintArg{"已经处理过该索要请求"};
    return {};
}

std::optional<HintArg> ResourceExchange::WhyNotGive(int64_t toPlayerId) const {
    if (!_players || !_players->IsPlayerTempLostConnection(toPlayerId)) return {};
    const char* reason = _players->HasPlayerLeftForGood(toPlayerId) ? "{0}离开了对局" : "{0}暂时不在，收不到资源";
    return HintArg{reason, {ColoredNameOfPlayer(_setup, toPlayerId)}};
}

bool ResourceExchange::RefuseIf(const std::optional<HintArg>& whyNot, int64_t playerId) const {
    if (whyNot && IsSelf(playerId)) _cues.Tell<SHOW_HINT>(*whyNot);
    return whyNot.has_value();
}

bool ResourceExchange::IsAmount(const std::string& key, int count) const {
    return count > 0 && _configurator.Get<ResourceConfig>().Find(key);
}
