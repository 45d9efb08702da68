/*
 * Plays strikes and calls back when a blow lands and when it ends. Attack stores both moments in
 * game time, and Updated collects the entities with a due moment and lets Reach fire them.
 */
#include "view/units/attacker.h"

#include <algorithm>
#include <utility>

#include "engine/app/scene_world.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"

AttackerSystem::AttackerSystem(Scope& scene)
    : _world(scene.Need<SceneWorld>().entities),
      _clock(scene.Need<FrameClock>()),
      _timer(scene.Need<MatchView>().Read<GameTimer>()),
      _attackers(_world) {}

void AttackerSystem::Attack(Entity attacker, Vector3 target, std::function<void()> onHit,
                            std::function<void()> onFinish) {
    auto& walker = _world.Get<Walker>(attacker);
    walker.SetTrigger("attack", _clock.Time());
    walker.TurnTo(target);
    // Takes over the wanted heading at once, so that the strike does not start during a turn.
    walker.heading = walker.wantedHeading;

    auto& blow = _world.Get<Attacker>(attacker);
    // With the default values, the hit comes 0.4 after the current time and the finish 0.8 after
    // it.
    blow.hit = {_timer.CurrentTime() + blow.atk_hit * blow.atk_duration, std::move(onHit)};
    blow.finish = {_timer.CurrentTime() + blow.atk_duration, std::move(onFinish)};
}

// The callbacks may create and destroy entities, so they run after the loop.
void AttackerSystem::Updated() {
    const Fix now = _timer.CurrentTime();
    _due.clear();
    _attackers.ForEach([&](const Entity entity, Walker& walker, const Attacker& blow) {
        // A walker that already plays another clip is left alone.
        if (blow.finish.time <= now && walker.clip == "attack") walker.SetTrigger("idle", _clock.Time());
        if (std::min(blow.hit.time, blow.finish.time) <= now) _due.push_back(entity);
    });
    for (const Entity entity : _due) {
        Reach(entity, &Attacker::hit);
        Reach(entity, &Attacker::finish);
    }
}

void AttackerSystem::Reach(Entity entity, Attacker::Moment Attacker::*moment) {
    // An earlier callback may have destroyed this entity or started a new attack, so both are
    // checked again.
    Attacker* blow = _world.TryGet<Attacker>(entity);
    if (!blow || (blow->*moment).time > _timer.CurrentTime()) return;
    // Resets the moment before the call, so that an Attack started by the callback is not
    // overwritten.
    const Attacker::Moment reached = std::exchange(blow->*moment, {});
    if (reached.callback) reached.callback();
}
