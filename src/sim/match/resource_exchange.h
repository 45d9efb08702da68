#pragma once

#include <map>
#include <optional>
#include <string>

#include "sim/commands/commands.h"
#include "sim/core/controller_basic.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"

class Configurator;
class OnlinePlayerInfoManager;
class ResourceController;
class SentOrders;

// The one open request of a match for resources.
struct AskForResourceRecord {
    int64_t PlayerId = 0;  // Who asks.
    std::string Key;
    int Count = 0;
    Fix StartTime;
    std::map<int64_t, bool> PlayerState;  // Who has answered, and whether he gives.
    RECORD(AskForResourceRecord, PlayerId, Key, Count, StartTime, PlayerState)
};

// A cue for the player who asked.
struct RefusedRequestArg {
    int64_t playerId = 0;
};
struct ON_RESOURCE_REQUEST_REFUSED : EventWith<RefusedRequestArg> {};

// Players of a cooperative match ask each other for resources and give them. Whoever is away gets nothing: he may never
// come back for it.
class ResourceExchange : public ControllerBasic {
public:
    explicit ResourceExchange(Scope& match);

    // The local player asks, answers, or gives without a request. What cannot be is refused with a hint and not sent:
    // false.
    void InputAskForResource(const std::string& key, int count) const;
    bool InputReplyAskForResource(int64_t targetPlayerId, bool give) const;
    bool InputGiveResource(int64_t targetPlayerId, const std::string& key, int count) const;

    const std::optional<AskForResourceRecord>& CurrentRequest() const { return _request; }
    int SecondsUntilNextRequest() const { return SecondsUntilNextRequest(PlayerId()); }  // Of the local player.

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    void OnAsk(const AskForResource& request);
    void OnReply(const ReplyAskForResource& reply);
    void OnGive(const GiveResource& gift);
    template <typename Command>
    bool SendGift(Command gift, const std::string& key, int count) const;
    void Give(int64_t fromPlayerId, int64_t toPlayerId, const std::string& key, int count);

    int SecondsUntilNextRequest(int64_t playerId) const;

    // Why a player may not, as a hint for him; nullopt if he may.
    std::optional<HintArg> WhyNotAsk(int64_t playerId) const;
    std::optional<HintArg> WhyNotReply(int64_t playerId, int64_t targetPlayerId) const;
    std::optional<HintArg> WhyNotGive(int64_t toPlayerId) const;
    bool RefuseIf(const std::optional<HintArg>& whyNot, int64_t playerId) const;
    bool IsAmount(const std::string& key, int count) const;

    Commands& _commands;
    SentOrders& _orders;
    Cues& _cues;
    const GameTimer& _timer;
    const Configurator& _configurator;
    ResourceController& _resources;
    const OnlinePlayerInfoManager* const _players;  // Null where there are no others.
    std::optional<AskForResourceRecord> _request;
    std::map<int64_t, Fix> _lastAskTimes;  // By player.
};
