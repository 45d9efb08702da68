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

// Draws the match's weapons. A flight is known from its launch on, so between two ticks a weapon is shown on its way to
// the next. Its hit is told one tick after its end: its flight is drawn that much longer, and it is seen until then.
class FlyingWeapons : public Component {
public:
    explicit FlyingWeapons(Scope& scene);

private:
    // What the weapons of a row look like.
    struct Look {
        const Model* model = nullptr;  // Null for a blow.
        bool burns = false;            // It has a spot "lamp".
        float trailLength = 0, trailWidth = 0;
        Color trailColor;
    };
    // What the screen keeps beside a weapon.
    struct Shot {
        Entity entity;
        const Look* look = nullptr;  // Null while it is not in flight.
        Fix pace = 1;                // Of its flight as drawn.
        Vector3 muzzleOffset;        // From where the match starts it to where it is seen to leave.
        float roll = 0;              // Degrees about the vertical, so that no two that fall or lie look alike.
        Quaternion heading;
        TrailComponentData trail;
        Entity firer;
        bool belongsToOtherPlayer = false;

        // Its state after the last tick in which it existed.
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

    Fix _time;  // Of the match, as it is shown.
    Random _random;
    std::unordered_map<const WeaponConfig*, Look> _looks;
    std::vector<Shot> _shots;     // By the entity's number.
    std::vector<size_t> _flying;  // Indices into `_shots`.
    ObjectCrowd _crowd;
    TrailSystem _trails;
};
