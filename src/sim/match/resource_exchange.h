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

// The open request for resources. A match has only one at a time.
struct AskForResourceRecord {
    int64_t PlayerId = 0;
    std::string Key;
    int Count = 0;
    Fix StartTime;
    std::map<int64_t, bool> PlayerState;  // The players who have answered, and whether they give.
    RECORD(AskForResourceRecord, PlayerId, Key, Count, StartTime, PlayerState)
};

// A cue for the player who asked for resources: `playerId` has refused.
struct RefusedRequestArg {
    int64_t playerId = 0;
};
struct ON_RESOURCE_REQUEST_REFUSED : EventWith<RefusedRequestArg> {};

// Players of a cooperative match ask each other for resources and give them.
class ResourceExchange : public ControllerBasic {
public:
    explicit ResourceExchange(Scope& match);

    // If the player can't ask, reply or give now, these show a hint and send nothing.
    void InputAskForResource(const std::string& key, int count) const;
    bool InputReplyAskForResource(int64_t targetPlayerId, bool give) const;
    bool InputGiveResource(int64_t targetPlayerId, const std::string& key, int count) const;

    const std::optional<AskForResourceRecord>& CurrentRequest() const { return _request; }
    int SecondsUntilNextRequest() const { return SecondsUntilNextRequest(PlayerId()); }  // For the local player.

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

    // The hint to show if a player can't ask, reply or receive a gift. Otherwise null.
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
    const OnlinePlayerInfoManager* const _players;  // Null in GameMode::Alone.
    std::optional<AskForResourceRecord> _request;
    std::map<int64_t, Fix> _lastAskTimes;  // By player.
};
