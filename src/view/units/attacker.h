#pragma once

#include <functional>
#include <vector>

#include "view/units/walker.h"

class GameTimer;

// A walker that can strike, but only for show: its blows hurt nobody. Not used by the game yet.
struct Attacker {
    Fix atk_duration = Fix(0.8);
    Fix atk_hit = Fix::Half;  // The part of the duration after which the blow lands.

    struct Moment {
        Fix time = Fix::MaxValue;  // Never.
        std::function<void()> callback;
    };
    Moment hit, finish;  // Of the current blow.
};

class AttackerSystem : public System {
public:
    explicit AttackerSystem(Scope& scene);

    // The attacker faces the target and strikes. Callbacks still due from his last blow are dropped.
    void Attack(Entity attacker, Vector3 target, std::function<void()> onHit, std::function<void()> onFinish);

    void SetReadyToFight(Entity attacker, bool ready) { _world.Get<Walker>(attacker).SetBattleStance(ready); }

private:
    void Updated() override;
    void Reach(Entity entity, Attacker::Moment Attacker::*moment);

    World& _world;
    const FrameClock& _clock;
    const GameTimer& _timer;
    Query<const Entity, Walker, const Attacker> _attackers;
    std::vector<Entity> _due;
};
