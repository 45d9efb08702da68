#pragma once

#include <unordered_map>
#include <vector>

#include "engine/random/random.h"
#include "sim/ecs/base/weapon_components.h"
#include "view/battle/match_query.h"
#include "view/battle/shots/trail_system.h"
#include "view/objects/object_crowd.h"

class Buildings;
class FrameClock;
class GameTimer;
class LampMap;

// Draws the match's weapons, and moves them smoothly between ticks.
class FlyingWeapons : public Component {
public:
    explicit FlyingWeapons(Scope& scene);

private:
    // How the weapons of one table row look.
    struct Look {
        const Model* model = nullptr;  // Null for close combat.
        bool burns = false;            // Whether the weapon gives light: its model has a spot "lamp".
        float trailLength = 0, trailWidth = 0;
        Color trailColor;
    };
    struct Shot {
        Entity entity;
        const Look* look = nullptr;  // Null if the entry is unused.
        Fix pace = 1;                // Slows down the drawn flight, because the hit waits for the next tick.
        Vector3 muzzleOffset;        // From the flight's start in the match to the muzzle of the drawn tower.
        float roll = 0;              // Degrees about the vertical.
        Quaternion heading;
        TrailComponentData trail;
        Entity firer;
        bool belongsToOtherPlayer = false;

        // The weapon's state after the last tick in which it existed.
        int tick = 0;
        WeaponDataComponent weapon;
        Vector3d position;
    };

    void Started() override;
    void Updated() override;

    void AdvanceTime();
    void ReadWeapons(int tick);
    const Look& LookOf(const WeaponConfig& config);
    Shot Launch(Entity entity, const WeaponDataComponent& weapon, const WeaponSourceComponent& source);
    Vector3 PositionAt(const Shot& shot, Fix time) const;
    void Show(Shot& shot);

    const FrameClock& _clock;
    const MatchView& _match;
    const GameTimer& _timer;
    Buildings& _buildings;
    LampMap& _lamps;
    MatchQuery<Entity, WeaponDataComponent, WeaponSourceComponent, FixedPosition> _weapons;

    Fix _time;  // The match time at which the weapons are drawn.
    Random _random;
    std::unordered_map<const WeaponConfig*, Look> _looks;
    std::vector<Shot> _shots;     // By the entity's index.
    std::vector<size_t> _flying;  // Indices into `_shots`.
    ObjectCrowd _crowd;
    TrailSystem _trails;
};
