#pragma once

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "sim/core/match_setup.h"
#include "sim/core/state_hash.h"

// Raised in this order when a match begins, after all controllers have started.
struct ON_GAME_INITIALIZED : EventWithout {};
struct AFTER_GAME_INITIALIZED : EventWithout {};

// Raised in each tick that advances the match time, after most controllers' OnFixedUpdate.
struct FixedUpdateArg {
    Fix currentTime, deltaTime;
};
struct ON_FIXED_UPDATE : EventWith<FixedUpdateArg> {};

// Base of the controllers. Each controller runs one domain of a match. Its constructor can use earlier controllers.
class ControllerBasic : public Owner {
public:
    explicit ControllerBasic(Scope& match) : _setup(match.Need<MatchSetup>()), _events(match.Need<EventBus>()) {}
    virtual ~ControllerBasic() = default;

    // Called when all controllers exist, in the order in which they were made.
    virtual void OnStart() {}

    // Called in each tick that advances the match time, with the new time and the length of the tick.
    virtual void OnFixedUpdate(Fix /*currentTime*/, Fix /*deltaTime*/) {}

    // Called in every tick, even while the match time is frozen, before any OnFixedUpdate.
    virtual void OnUnscaledFixedUpdate(Fix /*currentTime*/, Fix /*deltaTime*/) {}

    // Called when all controllers have finished their OnFixedUpdate.
    virtual void OnTickEnd() {}

    // Adds all state that affects how the match continues.
    virtual void AddToHash(StateHash& /*hash*/) const {}

protected:
    int64_t PlayerId() const { return _setup.localPlayerId; }
    bool IsSelf(int64_t playerId) const { return _setup.IsSelf(playerId); }

    template <typename Event>
    void ListenEvent(typename Event::Callback callback) {
        _events.Listen<Event>(*this, std::move(callback));
    }

    const MatchSetup& _setup;
    EventBus& _events;
};
