#pragma once

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "sim/core/match_setup.h"
#include "sim/core/state_hash.h"

// The match begins: every controller has started. The second follows when all have heard the first.
struct ON_GAME_INITIALIZED : EventWithout {};
struct AFTER_GAME_INITIALIZED : EventWithout {};

// Raised in each tick that advances, after the controllers, for all that is no controller and comes and goes.
struct FixedUpdateArg {
    Fix currentTime, deltaTime;
};
struct ON_FIXED_UPDATE : EventWith<FixedUpdateArg> {};

// Base of the controllers. Each runs one domain of a match. It is made with the match's scope, asks it for what was
// made before it, its models among that, and registers for its events and commands in its constructor.
class ControllerBasic : public Owner {
public:
    explicit ControllerBasic(Scope& match) : _setup(match.Need<MatchSetup>()), _events(match.Need<EventBus>()) {}
    virtual ~ControllerBasic() = default;

    // When all controllers have been made, in the same order.
    virtual void OnStart() {}

    // One tick: the match time after its advance, and how far it advanced. Not called while the match is frozen.
    virtual void OnFixedUpdate(Fix /*currentTime*/, Fix /*deltaTime*/) {}

    // Also while it is frozen, before all controllers' OnFixedUpdate.
    virtual void OnUnscaledFixedUpdate(Fix /*currentTime*/, Fix /*deltaTime*/) {}

    // In a tick that advances, when what the units did in the last one has taken effect.
    virtual void OnTickEnd() {}

    // Adds the state that decides how the match goes on.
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
